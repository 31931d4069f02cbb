#include "game/menu/base/price_sign.h"

#include "engine/objects/constants.h"
#include "framework/core/strings.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/meta/store/chests.h"
#include "game/titledata/store/goods.h"

namespace game {

static std::string OfItsOwn(const std::string& i_CurrencyId) { // named like its pictures
    if (i_CurrencyId == ChestsUtility::c_VoucherCurrency) return "icon clock";
    if (i_CurrencyId == "rerollvoucher") return "icon roll";
    const auto currency = GamePlayFab::Get<PTD_CustomCurrencies>()->GetEntryById(i_CurrencyId);
    return "icon " + (currency ? currency->assetKey : "coin");
}
std::string PriceSign::IconOf(const Price& i_Price) {
    if (PriceUtility::IsCurrencyCustom(i_Price)) return OfItsOwn(i_Price.id);
    return i_Price.type == Price::Type::SkillToken       ? "icon skill"
           : i_Price.type == Price::Type::Fame           ? "icon star"
           : PriceUtility::IsCurrencySoft(i_Price)       ? "icon coin"
           : PriceUtility::IsCurrencyConversion(i_Price) ? "icon cards"
                                                         : "icon gold";
}
static const char* ColorOf(const std::string& i_Icon) {
    return i_Icon == "icon coin" || i_Icon.starts_with("icon silver") ? "$silver"
           : i_Icon == "icon gold"                                    ? "$gold"
                                                                      : "$accentHover";
}
void PriceSign::Put(AtlasImage* o_Sign, const std::string& i_Icon, const std::string& i_Color) {
    if (!o_Sign) return;
    o_Sign->SetShape(i_Icon);
    const std::string color = i_Color.empty() ? ColorOf(i_Icon) : i_Color;
    o_Sign->SetColor(ZoColorFunctionLibrary::HexToColor(engine::ExpandConstants(color)));
}
void PriceSign::Show(const Price& i_Price, TextLabel* o_Amount, AtlasImage* o_Sign) {
    UIBinder::Bind(o_Amount, AppUtils::PrintAmount(i_Price.amount));
    Put(o_Sign, IconOf(i_Price));
}

} // namespace game
