/*
 * Reads and writes the purchases from shops with limited goods and finds the entry of one good.
 * Moments are stored as milliseconds since 1970, and ReadMoment and ToJson together keep an unset
 * moment apart from a real one.
 */
#include "game/userdata/store/shop_histories.h"

namespace game {

// A count of 0 or less means that there is no such moment, not the start of 1970.
static std::optional<DateTime> ReadMoment(const Json& i_Json) {
    const int64_t milliseconds = i_Json.AsInt64();
    return milliseconds > 0 ? std::optional(ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(milliseconds))
                            : std::nullopt;
}
void ShopHistory::Purchase::Parse(const Json& i_Json) {
    id = i_Json["id"].AsText();
    current = i_Json["current"].AsInt();
    last = ReadMoment(i_Json["lastPurchaseTimestampMs"]);
    nextReset = ReadMoment(i_Json["nextResetTimestampMs"]);
}
Json ShopHistory::Purchase::ToJson() const {
    Json json = Json::Object({{"id", id}, {"current", current}});
    // An unset moment is left out altogether instead of being written as 0.
    if (last) json.Set("lastPurchaseTimestampMs", last->unixMilliseconds());
    if (nextReset) json.Set("nextResetTimestampMs", nextReset->unixMilliseconds());
    return json;
}
void SalvageCoinsShop::Visit(Fields& v) {
    v("unlocked", bUnlocked);
}
void ShopHistory::Visit(Fields& v) {
    v("purchases", purchases);
}
// Null if the good has no entry or the id is empty.
const ShopHistory::Purchase* ShopHistory::GetPurchaseEntryById(std::string_view i_Id) const {
    for (const Purchase& purchase : purchases)
        if (!i_Id.empty() && purchase.id == i_Id) return &purchase;
    return nullptr;
}

} // namespace game
