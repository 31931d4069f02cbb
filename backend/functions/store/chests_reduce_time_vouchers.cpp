// Shortens the wait for a battle chest for vouchers.
#include "backend/player/function.h"
#include "game/meta/store/chests.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

static const Function s_ReduceTimeVouchers("ChestsReduceTimeVouchers", [](Call& call) {
    ChestsUtility::UseVouchers(call.parameters["slot"].AsInt(), call.parameters["amount"].AsInt(), call.state,
                               call.now);
    call.result.Set("Chests", call.state.Get<PUD_Chests>().ToJson());
});

} // namespace backend
