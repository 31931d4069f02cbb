// An account goes some days after its owner has asked for it: nobody loses one by a slip, or to somebody at his machine.
#include "backend/functions/function.h"
#include "game/userdata/profile/account.h"

namespace backend {

static constexpr double c_SecondsToThink = 14 * 86400;

static const Function s_StartDeletePlayer("StartDeletePlayer", [](Call& call) {
    call.bRepeatable = true;
    call.state.Get<game::PUD_PlayerDeletion>().Change([&](game::PlayerDeletion& o) {
        if (!o.IsDeletionRequested()) o = {call.now, call.now.AddSeconds(c_SecondsToThink)};
    });
});
static const Function s_CancelDeletePlayer("CancelDeletePlayer", [](Call& call) {
    call.bRepeatable = true;
    call.player.Drop(game::PUD_PlayerDeletion::c_Key);
});

} // namespace backend
