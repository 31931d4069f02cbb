// AircraftTexts has what screens say of an aircraft: names, and how far it has come.
#pragma once

#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {
class ItemData;
}

namespace game::AircraftTexts {

std::string Name(const std::string& i_AircraftId);
std::string ShortName(const std::string& i_AircraftId);
std::string Kind(const std::string& i_AircraftId); // "Light fighter"
int Level(const std::string&
              i_AircraftId); // of the player's own: 1 as it came, and one more for each step of what it carries
std::string TierAndLevel(const std::string& i_AircraftId); // "III · Fighter · Level 4"
std::string ItemName(const ItemData& i_Item);              // "Engine Mk II", "8 × 7.7 mm"
int ItemLevel(const ItemData& i_Item); // as players count it: a later mark goes on where the one before it ended

} // namespace game::AircraftTexts
