// The one question whether a publisher may hear what the player does. The first start asks it, and the settings again whenever he
// likes; a no also forgets what still waits to be sent.
#pragma once

#include "game/common/namespace.h"

#include <functional>

namespace game {

void AskForConsent(std::function<void()> i_OnAnswer = {});

} // namespace game
