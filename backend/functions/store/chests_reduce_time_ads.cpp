// Shortens the wait for a battle chest after a film.
#include "backend/player/function.h"
#include "game/meta/store/chests.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

static const Function s_ReduceTimeAds("ChestsReduceTimeAds", [](Call& call) {
    ChestsUtility::UseFilm(call.parameters["slot"].AsInt(), call.state, call.now);
    call.result.Set("Chests", call.state.Get<PUD_Chests>().ToJson());
});

} // namespace backend
