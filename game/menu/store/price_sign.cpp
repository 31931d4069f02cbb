/*
 * Turns a price into what a label and an icon show: the printed amount and the name of a sprite.
 */
#include "game/menu/store/price_sign.h"

#include "framework/ui/ui_element.h"
#include "game/common/formats.h"
#include "game/economy/price_utility.h"

namespace game {

// The first match wins, so the two types are tested before the currency helpers; a price that none
// of them claims gets the gem.
const char* PriceSign::IconOf(const Price& i_Price) {
    return i_Price.type == Price::Type::SkillToken       ? "icon skill"
           : i_Price.type == Price::Type::Fame           ? "icon star"
           : PriceUtility::IsCurrencySoft(i_Price)       ? "icon coin"
           : PriceUtility::IsCurrencyCustom(i_Price)     ? "icon roll" // a voucher for a draw
           : PriceUtility::IsCurrencyConversion(i_Price) ? "icon cards"
                                                         : "icon gem";
}
void PriceSign::Show(const Price& i_Price, TextLabel* o_Amount, AtlasImage* o_Sign) {
    UIBinder::Bind(o_Amount, AppUtils::PrintAmount(i_Price.amount));
    // The sign may be null, for places that show the amount alone.
    if (o_Sign) o_Sign->SetShape(IconOf(i_Price));
}

} // namespace game
