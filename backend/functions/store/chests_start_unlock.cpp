// Begins to unlock a battle chest.
#include "backend/player/function.h"
#include "game/meta/store/chests.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

static const Function s_StartUnlock("ChestsStartUnlock", [](Call& call) {
    ChestsUtility::StartUnlock(call.parameters["slot"].AsInt(), call.state, call.now);
    call.result.Set("Chests", call.state.Get<PUD_Chests>().ToJson());
});

} // namespace backend
