// Traits of an aircraft: unlocked when it is upgraded far enough, and drawn for gold or vouchers.
#include "backend/player/function.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/results/hangar/draw_results.h"

namespace backend {

using namespace game;

static const Function s_UnlockTrait("Traits.unlockTrait", [](Call& call) {
    AircraftTraitsUtility::Unlock(call.parameters["aircraftId"].AsText(), call.parameters["index"].AsInt(-1),
                                  call.state);
});

static const Function s_RerollTrait("Traits.rerollTrait", [](Call& call) {
    const Json& p = call.parameters;
    const auto drawn = AircraftTraitsUtility::Reroll(p["aircraftId"].AsText(), p["traitIndex"].AsInt(-1),
                                                     p["rerollPriceIndex"].AsInt(-2), call.state);
    DrawResult result;
    for (float value : drawn.values) result.values.push_back(value * 100);
    result.spentPrice = drawn.spent;
    call.result = engine::ToJson(result);
});

} // namespace backend
