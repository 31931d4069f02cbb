// Tells the game how things are with all that runs for a while, and ends what is over.
#include "backend/activities/activity_kinds.h"
#include "backend/letters/letters.h"

namespace backend {

static const Function s_ActivitiesRefresh("Activities.refresh", [](Call& call) {
    call.result = ActivityKind::RefreshAll(call).result.ToJson();
    Letters::WriteDue(call); // a season may have begun
});

} // namespace backend
