// For developers who run match servers in a rented fleet instead of on machines of their own: the questions and orders that its
// command-line tool takes, by name.
//
//   Json sessions = FleetCommands::Run("DescribeGameSessionsByFleetId", {"fleet-1", "ACTIVE", "10"});
//
// Every value is one argument, whatever it contains.
#pragma once

#include "engine/json/json.h"

#include <string>
#include <vector>

namespace backend::FleetCommands {

std::vector<std::string> Names();
// What the tool answers; null: there is no such command, an id is missing, or the tool failed.
engine::Json Run(const std::string& i_Command, const std::vector<std::string>& i_Values);

} // namespace backend::FleetCommands
