/*
 * Builds the starting depot and equipment of an aircraft from the title data, and lists aircraft
 * by tier and tag. MakeBaseDepot takes the first supported item for each part and socket, and
 * MakeEquip then mounts what such a depot holds. Both work only on their arguments, while the
 * listing reads the live title data.
 */
#include "game/economy/hangar/aircraft_data_utility.h"

#include "game/titledata/hangar/aircraft.h"

namespace game::AircraftDataUtility {

static std::string FirstOf(const std::vector<std::string>& i_Ids) {
    // A list that is empty or starts with "*" names no particular item, so the id stays empty.
    return i_Ids.empty() || i_Ids.front() == "*" ? "" : i_Ids.front();
}

AircraftDepot MakeBaseDepot(const PTD_AircraftPurchase& i_Aircraft, const PTD_GunSockets& i_GunSockets,
                            const PTD_ArmamentSockets& i_ArmamentSockets) {
    AircraftDepot depot;
    depot.id = i_Aircraft.id;
    depot.UpdateEngine({FirstOf(i_Aircraft.supportedEngines), 1});
    depot.UpdateFuselage({FirstOf(i_Aircraft.supportedFuselages), 1});
    depot.UpdateArmor({FirstOf(i_Aircraft.supportedArmors), 1});
    // Guns and armaments belong to a socket, so the socket's id goes along with the item; engine,
    // fuselage and armor need none.
    for (const auto& socket : i_GunSockets.GetSocketsByAircraft(depot.id))
        depot.UpdateGun({FirstOf(socket->supportedGuns), socket->id, 1});
    for (const auto& socket : i_ArmamentSockets.GetSocketsByAircraft(depot.id))
        depot.UpdateArmament({FirstOf(socket->supportedArmaments), socket->id, 1});
    return depot;
}
AircraftEquip MakeEquip(const AircraftDepot& i_Depot) {
    AircraftEquip equip;
    equip.id = i_Depot.id;
    // An empty list leaves the field as AircraftEquip sets it by default, and front() on it would
    // be undefined.
    if (!i_Depot.engines.empty()) equip.engine = i_Depot.engines.front();
    if (!i_Depot.fuselages.empty()) equip.fuselage = i_Depot.fuselages.front();
    if (!i_Depot.armors.empty()) equip.armor = i_Depot.armors.front();
    for (const auto& gun : i_Depot.guns) equip.SetGun(gun);
    for (const auto& armament : i_Depot.armaments) equip.SetArmament(armament);
    return equip;
}

std::vector<std::string> GetAllAircraftIdsByTierAndTag(DateTime i_When, int i_Tier,
                                                       const std::vector<std::string>& i_Tags) {
    std::vector<std::string> ids;
    // The tag stands in the match table, but tier, version and date stand in the purchase table,
    // so an aircraft must be in both. The result keeps the order of the match table.
    for (const auto& match : *GamePlayFab::Get<PTD_AircraftsMatch>()) {
        auto purchase =
            match->id.empty() ? nullptr : GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(match->id);
        // One matching tag is enough, and an empty tag list matches nothing. An aircraft available
        // from exactly i_When is included.
        if (purchase && purchase->tier == i_Tier &&
            std::find(i_Tags.begin(), i_Tags.end(), match->tag) != i_Tags.end() &&
            purchase->CheckAppVersion(RunningAppVersion()) && purchase->availableFrom <= i_When)
            ids.push_back(match->id);
    }
    return ids;
}

} // namespace game::AircraftDataUtility
