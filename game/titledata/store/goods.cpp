/*
 * Reads packs of consumables, custom currencies and the tables for random draws. Records with a
 * Visit describe their fields once for both directions, while AircraftPack and OldDrop are only
 * parsed, as their stored form differs from the record. Both of these empty their lists first, so
 * parsing into a used record leaves nothing old behind.
 */
#include "game/titledata/store/goods.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_ConsumablesStoreEntry::Visit(Fields& v) {
    v("id", id);
    v("visible", bVisible, FlagAsText{});
    v("priceVcp", priceVcp);
    v("availableWithAds", bAvailableWithAds, FlagAsText{});
    counts.Visit(v, &ConsumableKind::inPack);
}
void PTD_CustomCurrency::Visit(Fields& v) {
    v("id", id, LowerCase{});
    v("assetKey", assetKey);
}
void Drop::Visit(Fields& v) {
    v("id", id);
    v("translationKey", translationKey);
    v("mode", mode);
    v("aircraftPackId", aircraftPackId);
}
void AircraftPack::Parse(const Json& i_Json) {
    id = i_Json["rarity"].AsText(); // packs began as lists of one rarity
    aircraftIds.clear();
    // Empty names are left out, so the pack may be shorter than its list in the document.
    for (const Json& aircraft : i_Json["aircrafts"].elements())
        if (!aircraft.AsText().empty()) aircraftIds.push_back(aircraft.AsText());
}
void OldDrop::Parse(const Json& i_Json) {
    id = i_Json["id"].AsText();
    translationKey = i_Json["translationKey"].AsText();
    randomMode = i_Json["randomMode"].AsText();
    minPerPlane = i_Json["minPerPlane"].AsInt();
    // Three lists side by side: where one is shorter, its candidates are not complete.
    const auto ids = ZoPlayFabUtils::ReadList<std::string>(i_Json["randomIds"].AsText());
    // Each list is stored as one text, which ReadList takes apart.
    const auto weights = ZoPlayFabUtils::ReadList<int32_t>(i_Json["randomWeights"].AsText());
    const auto shares = ZoPlayFabUtils::ReadList<int32_t>(i_Json["minPercentages"].AsText());
    candidates.clear();
    // Ids, weights and shares belong together by position, so four ids with three weights give at
    // most three candidates. A negative weight becomes 0, which keeps the candidate in the list.
    for (size_t i = 0; i < std::min({ids.size(), weights.size(), shares.size()}); ++i)
        candidates.push_back({ids[i], std::max(weights[i], 0), Percent{}.In(shares[i])});
}

} // namespace game

template struct framework::Document<game::PTD_AircraftPacks>;
template struct framework::Document<game::PTD_CardsDrops>;
template struct framework::Document<game::PTD_BlueprintsDrops>;
