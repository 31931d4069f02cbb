/*
 * Ties the aircraft and socket records to the short keys they are stored under, and joins two of
 * those records into one list. Order and prices of the list come from the purchase records, the
 * tag from the match records. Aircraft that ask for a newer version than the running one are left
 * out.
 */
#include "game/titledata/hangar/aircraft.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_AircraftPurchase::Visit(Fields& v) {
    v("id", id);
    v("t", tier, MinusOneIfNegative{});
    v("tRI", tierRowIndex, MinusOneIfNegative{});
    v("r", rarity);
    v("tL", traitsLine);
    v("bC", blueprintCost);
    v("mAV", minAppVersion);
    v("aF", availableFrom, BackendDate{});
    v("hBA", bHideBeforeAvailable);
    v("sE", supportedEngines, Piped{});
    v("sF", supportedFuselages, Piped{});
    v("sA", supportedArmors, Piped{});
}
void PTD_AircraftMatch::Visit(Fields& v) {
    v("id", id);
    v("tag", tag);
    v("bTmH", bombTargetMinHeight);
    v("bTMH", bombTargetMaxHeight);
    v("bTA", bombTargetAngle);
}
void EXT_Aircraft::Visit(Fields& v) {
    v("id", id);
}
void PTD_GunSocket::Visit(Fields& v) {
    v("id", id);
    v("arf", aircraft);
    v("t", bIsTurret);
    v("sG", supportedGuns, Piped{});
}
void PTD_ArmamentSocket::Visit(Fields& v) {
    v("id", id);
    v("arf", aircraft);
    v("sA", supportedArmaments, Piped{});
}

// A skipped aircraft takes no place, so an index here can differ from the one in the purchase
// document.
PTD_Aircrafts::PTD_Aircrafts(const PTD_AircraftsPurchase& i_Purchase, const PTD_AircraftsMatch& i_Match) {
    for (const auto& purchase : i_Purchase) {
        if (!purchase->CheckAppVersion(RunningAppVersion())) continue;
        PTD_Aircraft joined; // without a match record it keeps its place, and has no id
        // Replaces the default tier of -1 for an aircraft without a match; with one, the copy
        // below overwrites this 0.
        joined.tier = 0;
        if (auto match = i_Match.GetEntryById(purchase->id)) {
            static_cast<PTD_AircraftPurchase&>(joined) = *purchase;
            joined.tag = match->tag;
        }
        m_List.AddEntry(std::make_shared<const PTD_Aircraft>(std::move(joined)));
    }
}
// Compares pointers, not ids, once the id has been looked up; an unknown id gives -1 without a
// search.
int PTD_Aircrafts::GetIndexOfAircraft(const std::string& i_Id) const {
    auto wanted = GetAircraftById(i_Id);
    for (int i = 0; wanted && i < aircraftCount(); ++i)
        if (GetAircraftByIndex(i) == wanted) return i;
    return -1;
}

} // namespace game
