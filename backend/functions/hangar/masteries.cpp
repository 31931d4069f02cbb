// Rewards for the trophies won with an aircraft.
#include "game/meta/hangar/masteries.h"

#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/userdata/hangar/aircraft.h"

namespace backend {

using namespace game;

// Both functions end here and differ only in where the step comes from. The masteries are read
// after the claim, so the game sees the step as taken.
static void Claim(const std::string& i_StepId, Call& call) {
    const Reward reward = MasteriesUtility::Claim(call.parameters["aircraftId"].AsText(), i_StepId, call.state);
    call.result.Set("grantedRewards", GrantAll({reward}, call));
    call.result.Set("aircraftMasteries", call.state.Get<PUD_AircraftMasteries>().ToJson());
}
static const Function s_Claim("AircraftMastery.claimReward",
                              [](Call& call) { Claim(call.parameters["masteryStepId"].AsText(), call); });
// The game names only the aircraft; the step is a fixed id that the rules know.
static const Function s_ClaimLast("AircraftMastery.claimLast",
                                  [](Call& call) { Claim(MasteriesUtility::c_LastStepId, call); });

} // namespace backend
