#include "game/menu/matchmaking/online_permission.h"

#include "game/economy/tiers.h"
#include "game/menu/matchmaking/latency.h"
#include "game/meta/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/profile/progress.h"

namespace game {

MatchmakingUtility::Settings MatchmakingUtility::GetMatchmakingSettings() {
    const auto& settings = *GamePlayFab::Get<PTD_MatchmakingSettings>();
    const auto* tier = settings.GetTierSettingsByTier(AircraftTierUtility::GetHighestUnlockedTier());
    if (!tier) return {};
    return {&settings.sharedSettings, &tier->data};
}

ForceOfflineReason MatchmakingUtility::WhyOffline(const std::string& i_GameModeId) {
    if (!GameModesUtility::AllowOnline(i_GameModeId)) return ForceOfflineReason::GameModeForcedOffline;
    const Settings settings = GetMatchmakingSettings();
    const auto user = ApplicationContext::userMain();
    if (user->playerPlayFabId().empty() || !settings) return ForceOfflineReason::Unknown;
    if (!settings.shared->bAllowOnlineMatches) return ForceOfflineReason::OnlineDisabledForAll;
    if (!settings.tier->bAllowOnlineMatches) return ForceOfflineReason::OnlineDisabledForTier;
    if (settings.shared->bOnlineMatchesPingCheck) {
        const GameLiftServerPing* best = GameLiftAdvancedPing::GetBestPingMain();
        if (best && best->value() > settings.shared->onlineMatchesMaxPing) return ForceOfflineReason::HighGameLiftPing;
        if (!best && !settings.shared->bOnlineMatchesAllowedWithInvalidPing)
            return ForceOfflineReason::InvalidGameLiftPing;
    }
    const auto level = GamePlayFab::Get<PTD_LevelsInfo>()->GetLevelInfoByLevel(user->statistics().Level());
    return level && level->bAllowOnlineMatches ? ForceOfflineReason::None : ForceOfflineReason::OnlineDisabledForLevel;
}

} // namespace game
