// Before a match both teams are shown, over the page that loads it, for as long as it takes to read them. Beginners and those
// who fly against waves are spared.
#pragma once

#include "game/common/namespace.h"

namespace game {

class NC_MatchConfig;

namespace ShowDown {
void Show(const NC_MatchConfig& i_Match);
bool MustBeRead(); // it was not there long enough yet
void Hide();
} // namespace ShowDown

} // namespace game
