/*
 * Fills the ad records from their documents and answers which unit a place uses. Parse and Visit
 * move the fields, and UnitOf looks a place up in the map that Parse has built. Patch changes
 * single units later, by putting a new record into the list.
 */
#include "game/titledata/store/ads.h"

#include "game/records/stored_forms.h"

namespace game {

const std::string& AdsUnitsOfPlaces::UnitOf(AdsPlacementType i_Place) const {
    // The answer is a reference, so the empty one has to outlive the call.
    static const std::string s_None;
    const auto found = unitIds.find(i_Place);
    return found == unitIds.end() ? s_None : found->second;
}
void AdsUnitsOfPlaces::Parse(const Json& i_Json) {
    unitIds.clear();
    // Goes by the names of the enum, so keys that are no known place are ignored.
    for (const EnumName& place : EnumNames(AdsPlacementType()))
        unitIds[AdsPlacementType(place.value)] = i_Json["adUnits"][place.name].AsText();
}

void PTD_AdUnit::Visit(Fields& v) {
    v("id", id);
    v("adPlacementId", adPlacementId);
    v("androidAdUnit", androidAdUnit);
    v("iosAdUnit", iosAdUnit);
}
void AdUnitPatch::Visit(Fields& v) {
    v("id", id);
    v("adPlacementId", adPlacementId);
    v("androidAdUnit", androidAdUnit);
    v("iosAdUnit", iosAdUnit);
}
void PTD_AdUnits::Patch(const AdUnitPatch& i_Patch) {
    if (i_Patch.id.empty()) return;
    const Record known = GetEntryById(i_Patch.id);
    // The changes go into a copy, so that whoever still holds the known record sees it unchanged.
    auto unit = std::make_shared<PTD_AdUnit>(known ? *known : PTD_AdUnit());
    unit->id = i_Patch.id;
    if (i_Patch.adPlacementId) unit->adPlacementId = *i_Patch.adPlacementId;
    if (i_Patch.androidAdUnit) unit->androidAdUnit = *i_Patch.androidAdUnit;
    if (i_Patch.iosAdUnit) unit->iosAdUnit = *i_Patch.iosAdUnit;
    if (!known) return m_List.Add(unit->id, unit);
    // Compares the records themselves, not their ids: where two units share an id, only the one
    // that was copied is replaced.
    for (int i = entriesCount() - 1; i >= 0; --i)
        if (GetEntryByIndex(i) == known) return m_List.Replace(i, unit);
}
void PTD_AdPlacement::Parse(const Json& i_Json) {
    id = i_Json["id"].AsText();
    rewardsLimit = i_Json["rewardsLimit"].AsInt();
    limitResetDurationInSeconds = ZoPlayFabUtils::ReadTimeSpan(i_Json, "limitResetDuration");
}
void PTD_AdsBattleRewardsEntry::Visit(Fields& v) {
    v("property", property, ExactName<Property>{});
    v("amount", percent, NotNegative{});
}

} // namespace game
