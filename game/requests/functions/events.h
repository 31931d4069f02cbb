// Functions of the backend for tasks, passes, events, leagues and masteries.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
// Names the backend's functions for progress and rewards as constants in PlayFabHandlers::Main,
// built on the key type of function_key.h. They hold no state and need no order of calls; a
// request takes the name from the key, and the error word has to be read separately.
inline constexpr CloudScriptFunctionKey AchievementsClaimStep{"Achievements.claimStep", "ERR_ACHIEVEMENTS_CLAIM"};
inline constexpr CloudScriptFunctionKey GetDailyTasks{"GetDailyTasks", "ERR_DAILYTASKS_GETTASK"};
inline constexpr CloudScriptFunctionKey CollectDailyTasksRewards{"CollectDailyTasksRewards", "ERR_DAILYTASKS_COLLECT"};
inline constexpr CloudScriptFunctionKey SpeedUpDailyTaskProgress{"SpeedUpDailyTaskProgress", "ERR_DAILYTASKS_SPEEDUP"};
// Carries the general ERR_PURCHASE, as BattlePassProgressWithVcp and BattlePassBuyPremium do, so
// these three fail with one text instead of that of their feature.
inline constexpr CloudScriptFunctionKey ChangeDailyTask{"ChangeDailyTask", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey DoubleDailyTaskRewardWithAd{"DoubleTaskRewardWithAd",
                                                                    "ERR_DAILYTASKS_DOUBLEREWARD"};
inline constexpr CloudScriptFunctionKey GetActiveModifiers{"GetActiveModifiers", "ERR_VIP"};
inline constexpr CloudScriptFunctionKey StartLeagueSeason{"StartLeagueSeason", "ERR_LEAGUE_SEASON"};
inline constexpr CloudScriptFunctionKey EndLeagueSeason{"EndLeagueSeason", "ERR_LEAGUES"};
inline constexpr CloudScriptFunctionKey ClaimTrophiesReward{"ClaimAccountTrophiesReward", "ERR_CLAIM_TROPHIES_REWARD"};
// Seasonal in the constant is League in the sent name; the plain trophy claim above has neither.
inline constexpr CloudScriptFunctionKey ClaimSeasonalTrophiesReward{"ClaimLeagueAccountTrophiesReward",
                                                                    "ERR_CLAIM_SEASONAL_TROPHIES_REWARD"};
inline constexpr CloudScriptFunctionKey GetLeagueSeasonLeaderboard{"GetLeagueSeasonLeaderboard"};
inline constexpr CloudScriptFunctionKey GetRankLeaderboard{"GetRankLeaderboard"};
inline constexpr CloudScriptFunctionKey StartMilestoneEvents{"MilestoneEvents.startAll", "ERR_EVENTS"};
inline constexpr CloudScriptFunctionKey EndMilestoneEvents{"MilestoneEvents.endAll", "ERR_EVENTS"};
inline constexpr CloudScriptFunctionKey GetMilestoneEventLeaderboard{"MilestoneEvents.getLeaderboard"};
// Sent as getHeroRanking under MilestoneEvents, so look for that name, not for the constant's, on
// the backend's side.
inline constexpr CloudScriptFunctionKey GetSquadronWarLeaderboard{"MilestoneEvents.getHeroRanking"};
inline constexpr CloudScriptFunctionKey BattlePassClaimRewards{"BattlePass.claimRewards", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey BattlePassClaimLoopReward{"BattlePass.claimLoopReward", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey BattlePassProgressWithVcp{"BattlePass.progressWithVcp", "ERR_PURCHASE"};
// Of the five battle pass keys, this and the one above use ERR_PURCHASE; the other three keep
// ERR_BATTLEPASS. A new key has to choose between the two texts.
inline constexpr CloudScriptFunctionKey BattlePassBuyPremium{"BattlePass.buyPremium", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey BattlePassCompleteTaskWithAd{"BattlePass.completeTaskWithAd", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey ActivitiesRefresh{"Activities.refresh", "ERR_ACTIVITIES"};
inline constexpr CloudScriptFunctionKey AircraftMasteryClaimReward{"AircraftMastery.claimReward", "ERR_PLANE_MASTERY"};
inline constexpr CloudScriptFunctionKey AircraftMasteryClaimLast{"AircraftMastery.claimLast", "ERR_PLANE_MASTERY"};
// Gives no error word, like the other leaderboards here, while both mastery claims share
// ERR_PLANE_MASTERY.
inline constexpr CloudScriptFunctionKey AircraftMasteryGetLeaderboard{"AircraftMastery.getAircraftMasteryLeaderboard"};
} // namespace Main

} // namespace game::PlayFabHandlers
