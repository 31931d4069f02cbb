// Novelties knows what is new to the player: aircraft that have just become his, and paints he has won. Each is kept
// for himself alone. Whoever brings his account along to a machine knows all that he owns.
#pragma once

#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

namespace Novelties {
// At the login. What was won when this game was no longer there to hear of it is new; at his first login here nothing is.
void FindSinceLastTime();
} // namespace Novelties

namespace NewAircrafts { // each is celebrated once, and new until it was looked at
void Mark(const std::string& i_AircraftId);
std::vector<std::string> All();
bool IsNew(const std::string& i_AircraftId);
void Forget(const std::string& i_AircraftId); // it was looked at
std::string NextToCelebrate();                // the latest one; empty: none
void Celebrated(const std::string& i_AircraftId);
} // namespace NewAircrafts

namespace NewPaints { // they wear a mark until they were looked at
void MarkAsSeen(const std::string& i_AircraftId, const std::string& i_SkinId);
bool IsNew(const std::string& i_AircraftId, const std::string& i_SkinId);
bool HasNew(const std::string& i_AircraftId);
} // namespace NewPaints

} // namespace game
