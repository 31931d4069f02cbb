// VIP days that were bought while the clock was wrong are used now, and nobody has paid for nothing.
#include "backend/activities/activity_kinds.h"
#include "game/meta/store/vip.h"

namespace backend {

static const ActivityKind s_VipDays("vip_days", [](ActivityNews&, Call& call) {
    game::VipUtility::SetRight(call.state, call.now);
});

} // namespace backend
