// Assets stay once they are loaded, so that the next one who wants them has them at once. This lets those go that no Ref
// holds: whoever wants one again loads it again.
#pragma once

#include "engine/objects/asset.h"

namespace engine {

// Gives their paths. Who is asked may keep what is held in other ways, or soon wanted again.
std::vector<std::string> UnloadUnused(const std::function<bool(const Asset&)>& i_bMayGo);

} // namespace engine
