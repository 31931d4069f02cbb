#include "backend/player/function.h"

namespace backend {

// Every call takes the player's choices along; this one is made when too many wait.
static const Function s_ForceProcess("Handlers.forceProcessNotifications", [](Call& call) { call.bRepeatable = true; });

} // namespace backend
