// With these commands whoever hosts asks his running host (build/backend --ask): the machines that lead matches for
// him, the matches that run there, and the searches of players.
//
//   ./build/backend --ask DescribeGameSessions west ACTIVE 10
#pragma once

#include "engine/json/json.h"

#include <string>
#include <vector>

namespace backend {

class Matchmaking;

namespace HostCommands {
std::vector<std::string> Names(); // with the values that each takes
// Null: there is no such command, or it lacks a value.
engine::Json Run(Matchmaking& io_Matchmaking, const std::string& i_Command, const std::vector<std::string>& i_Values);
} // namespace HostCommands

} // namespace backend
