// Functions of the backend for finding opponents, and battles.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
// Five functions share ERR_MM, from here to GetOpponents, so the code alone does not tell which
// step failed.
inline constexpr CloudScriptFunctionKey AwsStartMatchmaking{"AwsStartMatchmaking", "ERR_MM"};
inline constexpr CloudScriptFunctionKey AwsDescribeMatchmaking{"AwsDescribeMatchmaking", "ERR_MM"};
inline constexpr CloudScriptFunctionKey AwsStopMatchmaking{"AwsStopMatchmaking", "ERR_MM"};
inline constexpr CloudScriptFunctionKey GetTeammates{"GetTeammates", "ERR_MM"};
inline constexpr CloudScriptFunctionKey GetOpponents{"GetOpponents", "ERR_MM"};
// The answer may come in portions. While resultObj has continue set to true, the scheduled request
// of requests_test.cpp calls the function again, with a new callId for the next portion.
inline constexpr CloudScriptFunctionKey CollectBattle{"CollectBattle"};
inline constexpr CloudScriptFunctionKey GetHumanPlayers{"GetHumanPlayers"};
inline constexpr CloudScriptFunctionKey GetAiPlayers{"GetAiPlayers"};
inline constexpr CloudScriptFunctionKey EndBattleClient{"EndBattleClient"};
inline constexpr CloudScriptFunctionKey WaitForBattleResult{"WaitForBattleResult"};
// This string has an underscore before Client, the one of EndBattleClient has none.
inline constexpr CloudScriptFunctionKey StartBattleClient{"StartBattle_Client", "ERR_START_BATTLE_CLIENT"};
inline constexpr CloudScriptFunctionKey ApplyAdsBattleRewardsBonus{"ApplyAdsBattleRewardsBonus",
                                                                   "ERR_COLLECT_APPLY_REWARD_BONUS"};
} // namespace Main

} // namespace game::PlayFabHandlers
