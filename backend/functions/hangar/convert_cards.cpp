// Cards that are left over become coins. The game says how many it expects; what is really there counts.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/hangar/salvage.h"

namespace backend {

using namespace game;

static const Function s_ConvertOne("ConvertExtraCards", [](Call& call) {
    const std::string aircraft = call.parameters["aircraftId"].AsText();
    Expect(!aircraft.empty(), "Of which aircraft?");
    call.result.Set("grantedRewards", GrantAll({SalvageCoinsUtility::ConvertCards(aircraft, call.state)}, call));
});
static const Function s_ConvertAll("AircraftCurrencies.convertAllExtraParts", [](Call& call) {
    call.result.Set("grantedRewards", GrantAll({SalvageCoinsUtility::ConvertCards("", call.state)}, call));
});

} // namespace backend
