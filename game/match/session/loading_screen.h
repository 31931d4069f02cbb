// The page that hides a match while it loads: how far it is, and what is being done. Without a display there is none.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::LoadingScreen {

void Show();
void Hide();                                                       // that of the game's start too
void Tell(const std::string& i_TextKey, float i_Progress);         // opens nothing
void Prepare(const std::string& i_Title, bool i_bProgressIsKnown); // else something turns in its place

} // namespace game::LoadingScreen
