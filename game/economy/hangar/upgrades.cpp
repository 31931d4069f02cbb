/*
 * Counts the upgrade steps of an aircraft, how many of them are done, and looks for a next step
 * that the player can pay. Both counts walk the same item lines, so they meet when everything is
 * complete; the percentage and the maxed check are built on them. The search answers for one
 * place, and the search over the whole aircraft repeats it line by line until one has an offer.
 */
#include "game/economy/hangar/upgrades.h"

#include "game/economy/hangar/equipment_utility.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

using ItemType = ItemData::ItemType;

// Two marks of 5 levels each make 1 + 4 + 4 = 9 steps. A line without ids is passed over, since
// its size less one would take a step away.
int UpgradesUtility::GetTotalUpgrades(const std::string& i_AircraftId, PlayerState& p) {
    int total = 0;
    for (const ItemLine& line : ItemLines::Of(i_AircraftId, p)) {
        if (line.ids.empty()) continue;
        total += int(line.ids.size()) - 1;
        for (const std::string& id : line.ids) total += std::max(ItemLines::MaxLevel(line.type, id, p) - 1, 0);
    }
    return total;
}
int UpgradesUtility::GetCurrentUpgrades(const std::string& i_AircraftId, PlayerState& p) {
    const AircraftDepot& depot = p.Depot(i_AircraftId);
    int done = 0;
    if (!depot.IsValid()) return done;
    for (const ItemLine& line : ItemLines::Of(i_AircraftId, p))
        for (const std::string& id : line.ids) {
            const int level = ItemLines::OwnedLevel(depot, line.type, id, line.socketId);
            // The first item of a line gets no step for being owned, only for its levels above 1;
            // a later one counts level 1 too. Two complete marks of 5 levels give 4 + 5 = 9, the
            // same as the total. The test of the level keeps a first item that is not owned at 0
            // instead of -1.
            done += level > 0 && id == line.ids.front() ? level - 1 : level;
        }
    return done;
}
float UpgradesUtility::GetUpgradePercentage(const std::string& i_AircraftId, PlayerState& p) {
    const int total = GetTotalUpgrades(i_AircraftId, p);
    // Without any steps the aircraft counts as complete, which also avoids a division by zero.
    return total < 1 ? 1 : float(GetCurrentUpgrades(i_AircraftId, p)) / float(total);
}
bool UpgradesUtility::HasMaxedAircraft(const std::string& i_AircraftId) {
    return GetCurrentUpgrades(i_AircraftId) >= GetTotalUpgrades(i_AircraftId);
}

// One line of marks offers one thing at a time: the next level of the mark that is owned, or the mark after a complete one.
// What improves on the item that is mounted comes before anything else that can be paid.
static bool FindAction(const AircraftDepot& i_Depot, const AircraftEquip& i_Equip, const ItemLine& i_Line,
                       UpgradesUtility::AircraftItemAction& o_Action) {
    using Action = UpgradesUtility::AircraftItemAction;
    const std::string mounted = EquipmentUtility::GetEquippedItemId(i_Equip, i_Line.type, i_Line.socketId);
    const auto mountedLevel = mounted.empty() ? nullptr : ItemLines::Find(i_Line.type, mounted, 1);
    int group = 0;
    bool bGroupHasOffer = false;
    for (const std::string& id : i_Line.ids) {
        const auto first = ItemLines::Find(i_Line.type, id, 1);
        // Marks of one group must stand together in the line, the earlier first, because only the
        // group looked at last is remembered. Once it has an offer its later marks are skipped,
        // even when that offer could not be paid.
        if (!first || (bGroupHasOffer && first->markGroup == group)) continue;
        group = first->markGroup;
        const int owned = ItemLines::OwnedLevel(i_Depot, i_Line.type, id, i_Line.socketId);
        // An item at its last level has no next one, so the group stays open and the following
        // mark gets its turn.
        bGroupHasOffer = ItemLines::Find(i_Line.type, id, owned + 1) != nullptr;
        if (!bGroupHasOffer || !ItemLines::CanPay(i_Depot.id, ItemLines::Cost(i_Line.type, id, owned, owned + 1)))
            continue;
        const Action action = owned > 0 ? Action::Upgrade : first->markIndex == 0 ? Action::Buy : Action::Promote;
        const bool bImprovesMounted =
            !mountedLevel || id == mounted ||
            (first->markGroup == mountedLevel->markGroup && first->markIndex >= mountedLevel->markIndex);
        // The first payable action is kept as a fallback, and one that improves the mounted item
        // replaces it and ends the search. This relies on o_Action being None on entry, which the
        // caller sees to.
        if (o_Action == Action::None || bImprovesMounted) o_Action = action;
        if (bImprovesMounted) return true;
    }
    return o_Action != Action::None;
}
bool UpgradesUtility::HasFeasibleAction(const std::string& i_AircraftId, ItemType i_Type, const std::string& i_SocketId,
                                        AircraftItemAction& o_Action) {
    o_Action = AircraftItemAction::None;
    PlayerState& p = LivePlayer();
    const AircraftDepot& depot = p.Depot(i_AircraftId);
    if (i_AircraftId.empty() || !depot.IsValid()) return false;
    for (const ItemLine& line : ItemLines::Of(i_AircraftId))
        if (line.type == i_Type && line.socketId == i_SocketId)
            return FindAction(depot, p.Equip(i_AircraftId), line, o_Action);
    return false;
}
bool UpgradesUtility::HasFeasibleAction(const std::string& i_AircraftId) {
    AircraftItemAction action;
    for (const ItemLine& line : ItemLines::Of(i_AircraftId))
        if (HasFeasibleAction(i_AircraftId, line.type, line.socketId, action)) return true;
    return false;
}

} // namespace game
