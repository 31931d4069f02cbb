// Notes that the states of the menu leave for each other on the machine's blackboard.
#pragma once

#include "framework/core/name.h"
#include "game/common/namespace.h"

namespace game {

namespace MenuKeys {
inline const ZoName HangarStartsFromSettingsAccount("HangarStartsFromSettingsAccount"),
    SelectedGameModeId("SelectedGameModeId"), ServerIp("ServerIp"), ServerPort("ServerPort"),
    PlayerSession("PlayerSession");
}

namespace MenuCommon { // kept from one match to the next choice of opponents
void SetHadTroubleLastMatchPlayerPrefs(bool i_bHadTrouble);
bool TryGetHadTroubleLastMatchPlayerPrefs(bool& o_bHadTrouble);
bool IsInputModeSet();
void NotifyInputModeSet();
} // namespace MenuCommon

} // namespace game
