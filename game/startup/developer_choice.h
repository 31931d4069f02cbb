// With which title data a developer plays, and what each call of his carries besides. He chooses before the game begins (client
// --developer --choose) or on a page of the settings, and his last choice counts until he makes another.
#pragma once

#include "game/titledata/backend_config.h"

#include <functional>

namespace game::DeveloperChoice {

// The name of a folder of VirtualEnvs; empty: what ships. Counts from the next login on. False: no folder can have this name.
bool SetEnvironment(const std::string& i_Name, int i_Revision = 0);
std::string GetEnvironment();

// "appVersion=0.0.1; a=b": whatever the backend is to read.
void SetParameters(const std::string& i_Text);
std::string GetParameters();

void Apply();      // at the beginning
int GetRevision(); // of the backend's functions; 0: as the host says

// Which configurations there are. It may come later; without a file there are none.
void FetchConfig(std::function<void(BackEndConfig i_Config)> i_OnConfig);

} // namespace game::DeveloperChoice
