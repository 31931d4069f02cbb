// Invitations to a lobby: who has asked whom into which one.
#pragma once

#include "backend/player/function.h"
#include "game/records/squadron_lobby.h"

namespace backend::Invitations {

std::vector<game::SquadronLobbyInvitation> Of(Call& call); // of this player

} // namespace backend::Invitations
