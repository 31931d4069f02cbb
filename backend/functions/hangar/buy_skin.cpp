// Sells a paint for an aircraft.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/hangar/paints.h"

namespace backend {

using namespace game;

static const Function s_BuySkin("AircraftsSkins.buySkin", [](Call& call) {
    const Reward paint =
        SkinsUtility::Buy(call.parameters["aircraftId"].AsText(), call.parameters["skinId"].AsText(), call.state);
    // GrantAll takes and returns lists; one paint went in, so its only entry is taken out and the
    // game gets no list here.
    call.result.Set("grantedReward", GrantAll({paint}, call)[0]);
});

} // namespace backend
