// Hands out the next gift of the calendar.
#include "game/meta/events/retention_calendar.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"

namespace backend {

using namespace game;

static const Function s_ClaimStepReward("RetentionCalendar.claimStepReward", [](Call& call) {
    // Without a stepToClaim the step is -1 and not 0, so a forgotten parameter doesn't pass for a
    // number that counts.
    const Reward gift =
        RetentionCalendarUtility::ClaimStep(call.parameters["stepToClaim"].AsInt(-1), call.state, call.now);
    call.result.Set("grantedRewards", GrantAll({gift}, call));
    // Read after the claim, so it shows the step as taken.
    call.result.Set("retentionCalendar", call.state.Get<PUD_RetentionCalendar>().ToJson());
});

} // namespace backend
