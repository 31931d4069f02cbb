// Title data that a developer tries without touching those that ship: VirtualEnvs/NAME beside the game. In its folder "documents"
// lie those that are different, a file for each; without it they come from the one file "TitleData" that a host would serve.
#pragma once

#include <map>
#include <string>

namespace backend::Environments {

// By key; nothing for a folder that is not there, or has a name that none can have.
std::map<std::string, std::string> Read(const std::string& i_Folder, const std::string& i_Name);

} // namespace backend::Environments
