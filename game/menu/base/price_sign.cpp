/*
 * Draws a price as an amount and a coloured icon; Show takes the icon from the currency, and Put
 * also serves callers that have only an icon name.
 */
#include "game/menu/base/price_sign.h"

#include "engine/objects/constants.h"
#include "framework/core/strings.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"
#include "game/menu/base/currency_info.h"

namespace game {

// Silver is matched by the beginning of the name, so its variants share the colour; gold must
// match exactly.
static const char* ColorOf(const std::string& i_Icon) {
    return i_Icon == "icon coin" || i_Icon.starts_with("icon silver") ? "$silver"
           : i_Icon == "icon gold"                                    ? "$gold"
                                                                      : "$accentHover";
}
void PriceSign::Put(AtlasImage* o_Sign, const std::string& i_Icon, const std::string& i_Color) {
    if (!o_Sign) return;
    o_Sign->SetShape(i_Icon);
    // A colour that is passed in wins over the icon's own. Either may be a "$" constant, which has
    // to be expanded before it is read as hex.
    const std::string color = i_Color.empty() ? ColorOf(i_Icon) : i_Color;
    o_Sign->SetColor(ZoColorFunctionLibrary::HexToColor(engine::ExpandConstants(color)));
}
void PriceSign::Show(const Price& i_Price, TextLabel* o_Amount, AtlasImage* o_Sign) {
    UIBinder::Bind(o_Amount, AppUtils::PrintAmount(i_Price.amount));
    Put(o_Sign, CurrencyInfo::SignOf(i_Price.currency));
}

} // namespace game
