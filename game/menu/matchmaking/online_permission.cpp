/*
 * Decides whether a match may be played online and reports the decision to analytics. WhyOffline
 * goes from the mode through settings and ping to the player's level and returns the first
 * obstacle; WhyOfflineAlone adds those that concern solo players. CountPermission is handed the
 * finished reason and does not check again.
 */
#include "game/menu/matchmaking/online_permission.h"

#include "engine/web/web.h"
#include "game/common/analytics.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/matchmaking/latency.h"
#include "game/meta/events/event_words.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/match/safe_match.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/publisher/tamblor.h"
#include "game/titledata/profile/progress.h"

namespace game {

MatchmakingUtility::Settings MatchmakingUtility::GetMatchmakingSettings() {
    const auto& settings = *GamePlayFab::Get<PTD_MatchmakingSettings>();
    const auto* tier = settings.GetTierSettingsByTier(AircraftTierUtility::GetHighestUnlockedTier());
    // An unknown tier yields neither pointer, so callers need just one test for both.
    if (!tier) return {};
    return {&settings.sharedSettings, &tier->data};
}

ForceOfflineReason MatchmakingUtility::WhyOffline(const std::string& i_GameModeId) {
    if (!GameModesUtility::AllowOnline(i_GameModeId)) return ForceOfflineReason::GameModeForcedOffline;
    const Settings settings = GetMatchmakingSettings();
    const auto user = ApplicationContext::userMain();
    // This test must precede the lines below, which dereference both settings.
    if (user->playerPlayFabId().empty() || !settings) return ForceOfflineReason::Unknown;
    if (!settings.shared->bAllowOnlineMatches) return ForceOfflineReason::OnlineDisabledForAll;
    if (!settings.tier->bAllowOnlineMatches) return ForceOfflineReason::OnlineDisabledForTier;
    if (settings.shared->bOnlineMatchesPingCheck) {
        const GameLiftServerPing* best = GameLiftAdvancedPing::GetBestPingMain();
        // The limit itself still passes: with a maximum of 150, a ping of 150 is allowed and 151
        // is not. A missing measurement is judged by its own setting.
        if (best && best->value() > settings.shared->onlineMatchesMaxPing) return ForceOfflineReason::HighGameLiftPing;
        if (!best && !settings.shared->bOnlineMatchesAllowedWithInvalidPing)
            return ForceOfflineReason::InvalidGameLiftPing;
    }
    const auto level = GamePlayFab::Get<PTD_LevelsInfo>()->GetLevelInfoByLevel(user->statistics().Level());
    // A level without an entry counts as not allowed.
    return level && level->bAllowOnlineMatches ? ForceOfflineReason::None : ForceOfflineReason::OnlineDisabledForLevel;
}
ForceOfflineReason MatchmakingUtility::WhyOfflineAlone(const std::string& i_GameModeId) {
    const ForceOfflineReason reason = WhyOffline(i_GameModeId);
    if (reason != ForceOfflineReason::None) return reason;
    // Asked before SafeMatch, so this reason is the one returned when both apply.
    if (SafeMatchUtility::GetForcedOfflineBattles() > 0) return ForceOfflineReason::BackendForcedOffline;
    return SafeMatchUtility::IsEnabled() ? ForceOfflineReason::SafeMatch : ForceOfflineReason::None;
}

static bool IsSettings(ForceOfflineReason i_Reason) { // else the line is to blame, or nobody knows
    using Reason = ForceOfflineReason;
    // Written as exclusions: a reason newly added to the enum counts as a setting unless it is
    // listed here.
    return i_Reason != Reason::None && i_Reason != Reason::Unknown && i_Reason != Reason::InvalidGameLiftPing &&
           i_Reason != Reason::HighGameLiftPing;
}
static std::string DescribePing() { // in steps of 10 ms
    const GameLiftServerPing* best = GameLiftAdvancedPing::GetBestPingMain();
    const int ping = best ? best->value() : 0;
    // Rounded up and capped: 87 gives "Ping90", 90 stays "Ping90", 291 and 450 both give
    // "Ping300". No measurement counts as 0 and so as invalid.
    return ping < 1 ? "PingInvalid" : "Ping" + std::to_string(std::min((ping + 9) / 10 * 10, 300));
}
void MatchmakingUtility::CountPermission(const std::string& i_GameModeId, ForceOfflineReason i_Reason) {
    constexpr const char* c_Connections[] = {"None", "WiFi", "Cellular"};
    // The value is used as an index, so the names must keep the order of the reachability values.
    const std::string connection = c_Connections[int(Web::reachability())];
    const std::string root = GAUtility::GetGameModeEventRoot(i_GameModeId);
    const bool bSettings = IsSettings(i_Reason);
    const std::string word = i_Reason == ForceOfflineReason::None ? "Online"
                             : bSettings                          ? "OfflineSettings"
                                                                  : "Offline";
    // A bad or missing ping is not named here; such a case shows "None" beside the word "Offline".
    const std::string detail = bSettings ? std::string(NameOf(i_Reason)) : "None";
    GA::NewDesignEventMain({"AMAZON", word, connection, DescribePing()});
    GA::NewDesignEventMain({root, "StartMatchmaking", GAUtility::GetPlayerLevel()});
    GA::NewDesignEventMain({root, word, connection});
    const auto* best = GameLiftAdvancedPing::GetBestPingMain();
    // -1 tells the receiver that there is no measurement.
    Tamblor::SendPingEstimationEvent(best ? best->value() : -1, TrackedConnection(Web::reachability()),
                                     i_Reason == ForceOfflineReason::None);
    GA::NewDesignEventMain({"ONLINEvsOFFLINE", word, detail, connection});
}

} // namespace game
