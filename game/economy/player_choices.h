// Small choices that a player makes without paying: what is mounted, which aircraft stands in which slot, a skin, an avatar.
// Each takes one change as it travels to the backend. Game and backend decide by the same rules; what the rules forbid is
// answered with false, and leaves everything as it was.
#pragma once

#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/profile/player.h"

namespace game::PlayerChoices {

bool Equip(const Json& i_Change, const AircraftDepot& i_Depot, AircraftEquip& io_Equip);
bool PlaceAircraft(const Json& i_Change, const PUD_OwnedAircraftsInfo& i_Owned, PUD_Hangar& io_Hangar);
bool PutOnSkin(const Json& i_Change, PUD_AircraftsSkins& io_Skins);
bool ShowAvatar(const Json& i_Change, PUD_Avatars& io_Avatars);

} // namespace game::PlayerChoices
