// The ways into the player's account, as the account page offers them: networks with which he signs in, and his other machines.
// Each is linked or unlinked with questions on the way; a row says how things stand.
#pragma once

#include "engine/objects/routine.h"
#include "game/common/namespace.h"

namespace game {

struct LoginNetwork;

namespace AccountLinks {
Routine Link(const LoginNetwork& i_Network);
Routine Unlink(const LoginNetwork& i_Network);

int CountOtherMachines(); // that may play with this account; known since the login
void AskToUnlinkOtherMachines();
void ShowCode();     // for another machine
Routine EnterCode(); // from another machine
} // namespace AccountLinks

} // namespace game
