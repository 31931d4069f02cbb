// Deletes the account of a developer's player.
#include "backend/functions/profile/delete_player.h"
#include "backend/player/function.h"
#include "game/userdata/profile/account.h"

namespace backend {

using namespace game;

// At once, without the days in which players may think better of it.
static const Function s_DeleteUser(
    "DeleteUser",
    [](Call& call) {
        call.bRepeatable = true; // nobody is left who could remember it
        PUD_PlayerDeletion deletion;
        deletion.Update({call.now, call.now});
        call.player.Write(deletion);
        Deletions::CarryOutDue(call.player.database(), call.now);
    },
    Function::Caller::Developer);

} // namespace backend
