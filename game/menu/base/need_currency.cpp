#include "game/menu/base/need_currency.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/market_utility.h"

namespace game {

void UIContent_Popup_NeedCurrency::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("switch", m_Switch);
    v("amount", m_Amount);
}

void NeedCurrency::Show(const std::string& i_Kind, int64_t i_Missing) {
    constexpr std::pair<std::string_view, const char*> c_Pages[] = {
        {"silver", "silver"}, {"gold", "gold"}, {"coins", "conversion"}, {"fame", "fame"}};
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_NeedCurrency>();
    if (!popup) return;
    popup->m_Currency = i_Kind;
    std::string page = "chests";
    for (const auto& [kind, name] : c_Pages)
        if (kind == i_Kind) page = name;
    const bool bLeads = MarketUtility::ShownPage() != page && MarketUtility::IsOpen(page);
    UIBinder::Bind(popup->m_Switch, "default", i_Kind);
    UIBinder::Bind(popup->m_Amount, AppUtils::PrintAmount(i_Missing));
    using Option = UIContent_Popup_Message::Option;
    const Option ok(QLocalization::Get("popup_ui_generic_ok"), {});
    const Option more(QLocalization::Get("missing_get_more"), [page] { MarketUtility::Show(page); });
    popup->Init({QLocalization::Get("missing_title_" + i_Kind),
                 QLocalization::Format("missing_text_" + i_Kind, AppUtils::PrintAmount(i_Missing)),
                 bLeads ? more : ok,
                 {},
                 bLeads ? ok : Option()});
    popup->Show();
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_error").get(), 0.8f);
}
static const char* KindOf(const Price& i_Price) {
    return i_Price.type == Price::Type::Fame             ? "fame"
           : i_Price.type == Price::Type::SkillToken     ? "skilltokens"
           : PriceUtility::IsCurrencySoft(i_Price)       ? "silver"
           : PriceUtility::IsCurrencyConversion(i_Price) ? "coins"
           : PriceUtility::IsCurrencyCustom(i_Price)     ? "custom"
                                                         : "gold";
}
bool NeedCurrency::ShowIfMissing(const Price& i_Price) {
    int32_t missing = 0;
    if (PriceUtility::CanPay(i_Price, &missing)) return false;
    Show(KindOf(i_Price), missing);
    return true;
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_NeedCurrency>;
