/*
 * Puts up one page with the teams of a match and remembers until when it has to stay. Show decides
 * from the settings and the player's battle count whether a page is wanted, then fills and opens
 * it; MustBeRead reports whether that time is still running, and Hide takes the page down. They
 * share the page and its end time as statics, so there is one page at a time.
 */
#include "game/match/session/show_down.h"

#include "engine/objects/template.h"
#include "engine/time/clock.h"
#include "framework/backend/account.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/economy/features.h"
#include "game/match/hud/show_down.h"
#include "game/match/network/match_commands.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/user.h"
#include "game/titledata/client_settings.h"

namespace game {

static Ref<SceneObject> s_Shown;
static double s_ReadUntil = 0;

static bool IsWanted(const NC_MatchConfig& i_Match) {
    const auto& settings = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings;
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    // Without statistics he counts as a beginner with no battles.
    const int played = statistics ? statistics->TotPlayedBattles() : 0;
    if (settings.bSkipHangarForFirstBattle && settings.bAdvancedTutorialEnabled && played < 1) return false;
    return settings.bTeamsShowDownEnabled && played >= settings.teamsShowDownMinPlayedBattles &&
           !GameModesUtility::IsPve(i_Match.m_GameModeId);
}
void ShowDown::Show(const NC_MatchConfig& i_Match) {
    if (!IsWanted(i_Match)) return;
    const auto& settings = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings;
    // A page left from an earlier call goes first, or nothing would point to it any more.
    Hide();
    s_Shown = Instantiate("ui/match/show_down");
    auto* page = s_Shown ? s_Shown->GetComponentInChildren<UIPage_TeamsShowDown>(true) : nullptr;
    if (!page) return;
    page->PostCreated();
    page->SetTitle(GameModesUtility::GetLoadingTitle(i_Match.m_GameModeId));
    page->SetShowConsumables(settings.bTeamsShowDownConsumablesEnabled &&
                             FeaturesFlagsUtility::ComputeState(Feature::Consumables).IsVisible());
    const std::string own = ZoPlayFabManager::currentUserPlayFabIdMain();
    auto isOwn = [&](const TeamDescriptor& i_Team) {
        return std::ranges::any_of(i_Team.competitors, [&](const auto& i_Pilot) { return i_Pilot.playerId == own; });
    };
    bool bOthers = false; // two columns: his team, and the first other one
    for (const TeamDescriptor& team : i_Match.m_TeamDescriptors) {
        // The exchange lets the first foreign team through and turns down later ones: of A, his
        // own and B, the page gets A and his own.
        const bool bOwn = isOwn(team);
        if (bOwn || !std::exchange(bOthers, true)) page->SetTeam(team, bOwn);
    }
    page->OpenImmediate();
    // Unscaled time, so a slowed or paused game doesn't stretch the wait.
    s_ReadUntil = Clock::unscaledTime + double(Network::bOfflineMode() ? settings.teamsShowDownOfflineMinDuration
                                                                       : settings.teamsShowDownOnlineMinDuration);
}
bool ShowDown::MustBeRead() {
    return s_Shown && Clock::unscaledTime < s_ReadUntil;
}
void ShowDown::Hide() {
    if (s_Shown) Destroy(s_Shown);
    s_Shown = nullptr;
}

} // namespace game
