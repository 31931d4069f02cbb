// This line says which game runs, against which data and for whom. Players read it out when they report an error.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

namespace VersionUtility {
std::string BuildVersionLabel(bool i_bIncludePlayerId = false); // "v1.0.0 | RELEASE | 12.3 | CS-LIVE | AB-1"
std::string GetTDVersion();                                     // "N.D." before there is title data
std::string GetCloudScriptRevision();
std::string GetBundlesVersion();
std::string GetPlayerId(); // "NOT_LOGGED_IN" without one; never the key to the account
} // namespace VersionUtility

} // namespace game
