// Some players are asked whether a session of theirs may be recorded, so that the makers see where a player gets stuck. The backend
// says who, a service and a recorder have to be there, and the player says yes to this alone.
#pragma once

#include "engine/services/services.h"
#include "game/common/namespace.h"

#include <optional>

namespace game::Recording {

// None: without a key there is no recording. More than ten pictures a second no service takes.
std::optional<SessionRecorder::Options> Plan(const std::string& i_Key, const std::string& i_User,
                                             int i_FramesPerSecond);
void BeginIfWanted(); // once he is in the menu; asks at the first time
void End();

} // namespace game::Recording
