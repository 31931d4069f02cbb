#include "backend/activities/activity_kinds.h"

namespace backend {

static const Function s_ActivitiesRefresh("Activities.refresh", [](Call& call) {
    call.result = ActivityKind::RefreshAll(call).result.ToJson();
});

} // namespace backend
