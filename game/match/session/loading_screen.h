// The page that hides a match while it loads: how far it is, and what is being done. Without a display there is none.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::LoadingScreen {

void Show();
void Hide(); // that of the game's start too
void Tell(const std::string& i_TextKey, float i_Progress,
          const std::string& i_Count = {}); // does not show a hidden page
// Says for which mode the page loads, so that it names what the player is on his way to. Without a mode it names none.
void Prepare(bool i_bProgressIsKnown, const std::string& i_GameModeId = {});

} // namespace game::LoadingScreen
