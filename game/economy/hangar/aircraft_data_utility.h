// An aircraft's depot and equipment, made from what the title data says of it. The backend and the game use the same rules.
#pragma once

#include "game/userdata/hangar/aircraft.h"

namespace game {

struct PTD_GunSockets;
struct PTD_ArmamentSockets;
struct PTD_AircraftPurchase;

namespace AircraftDataUtility {

// The first item of everything that the aircraft supports, at level 1.
AircraftDepot MakeBaseDepot(const PTD_AircraftPurchase& i_Aircraft, const PTD_GunSockets& i_GunSockets,
                            const PTD_ArmamentSockets& i_ArmamentSockets);
// The first engine, fuselage and armor of the depot, and for each socket the last that it lists.
AircraftEquip MakeEquip(const AircraftDepot& i_Depot);

std::vector<std::string> GetAllAircraftIdsByTierAndTag(DateTime i_When, int i_Tier,
                                                       const std::vector<std::string>& i_Tags);

} // namespace AircraftDataUtility

} // namespace game
