// A host may want that only those fly together who live near enough to each other, and to a machine that leads matches.
// Where somebody lives follows from his country alone, and nothing finer is ever known of him. Where a country or a machine has no
// place in the host's documents, nobody is kept apart.
#pragma once

#include "game/economy/player_state.h"

namespace game {

enum class CannotInviteLobbyReason : int32_t { None, ServerDistance, PlayerDistance };
ENUM_NAMES(CannotInviteLobbyReason)

namespace LobbyDistance { // for a player, by his country
bool MayOpen(const std::string& i_Country, PlayerState& p = LivePlayer());
CannotInviteLobbyReason WhyNotInvite(const std::string& i_Country, const std::string& i_Comrade,
                                     PlayerState& p = LivePlayer());
} // namespace LobbyDistance

} // namespace game
