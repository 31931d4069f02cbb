// Small choices of the player ride on any call: what is mounted, which aircraft stands in which slot. Each is checked here
// and written, or refused; the answer of an earlier call stands.
#pragma once

#include "backend/player/function.h"
#include "game/records/cloudscript_response.h"

namespace backend {

std::vector<game::BeNotificationResult> ProcessNotifications(Call& io_Call, const Json& i_Entries);

} // namespace backend
