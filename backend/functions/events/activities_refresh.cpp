// Begins and ends what runs for a while: battle passes and milestone events. The title data names none of them so far.
#include "backend/functions/function.h"

namespace backend {

static const Function s_ActivitiesRefresh("Activities.refresh", [](Call& call) {
    call.result = Json::Object({{"statuses", Json::Array()}, {"actionResults", Json::Array()}});
});

} // namespace backend
