// These notes are kept from one match to the next choice of opponents: whether the last one went badly, and whether the
// player has said how he steers.
#pragma once

#include "game/common/namespace.h"

namespace game {

namespace MenuCommon {
void SetHadTroubleLastMatchPlayerPrefs(bool i_bHadTrouble);
bool TryGetHadTroubleLastMatchPlayerPrefs(bool& o_bHadTrouble);
bool IsInputModeSet();
void NotifyInputModeSet();
} // namespace MenuCommon

} // namespace game
