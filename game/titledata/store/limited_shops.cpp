/*
 * Reads the goods of the limited shops and tells which of them a player may see. A salvage coins
 * good is parsed like the others and then loses its limits in time.
 */
#include "game/titledata/store/limited_shops.h"

namespace game {

void LimitedShopEntry::Parse(const Json& i_Json) {
    *this = {};
    id = i_Json["id"].AsText();
    translationKey = i_Json["translationKey"].AsText();
    // A good is visible unless the document says otherwise, so a missing key must not be read as
    // false.
    if (i_Json.Has("visible")) bVisible = i_Json["visible"].AsBool();
    if (i_Json["tierRange"].IsObject()) tierRange = FromJson<IntRange>(i_Json["tierRange"]);
    if (i_Json["dateRange"].IsObject()) dateRange = FromJson<DateRange>(i_Json["dateRange"]);
    cost = i_Json["cost"].AsInt();
    limit = i_Json["limit"].AsInt();
    everySeasons = i_Json["everySeasons"].AsInt();
    seasonTurn = i_Json["seasonTurn"].AsInt();
    if (i_Json["reward"].IsObject()) reward.Parse(i_Json["reward"]);
}
void PTD_SalvageCoinsShopEntry::Parse(const Json& i_Json) {
    LimitedShopEntry::Parse(i_Json);
    dateRange.reset();
    everySeasons = 0;
    // An unset range would let all tiers through in IsVisibleFor, so a default one takes its
    // place.
    if (!tierRange) tierRange = IntRange{};
}
void SalvageCoinsConfig::Rarity::Visit(Fields& v) {
    v("id", id);
    v("multiplier", multiplier);
}
void SalvageCoinsConfig::Visit(Fields& v) {
    v("cardsMultiplier", cardsMultiplier);
    v("rarities", rarities);
}
// Looks at the flag, the tiers and the dates; the weekly limit and the season's turn are not asked
// here.
bool LimitedShopEntry::IsVisibleFor(int32_t i_Tier, DateTime i_Date) const {
    return bVisible && (!tierRange || tierRange->IsCompatibleWith(i_Tier)) &&
           (!dateRange || dateRange->IsCompatibleWith(i_Date));
}

} // namespace game
