// For whom a host has set a delay, events, wheels and modes begin and end later. The host's settings say which of them.
#pragma once

#include "game/titledata/client_settings.h"

#include <string_view>

namespace game::DelayedDates {

// Whether the document with this key has dates that are shifted for such a player.
bool AreIn(std::string_view i_Key, const ClientSettings& i_Settings);
void Shift(ZoGamePlayFabTitleDataEntry& io_Document, int32_t i_Seconds); // once after each reading
void ShiftAll(); // for the player of this game, in all documents

} // namespace game::DelayedDates
