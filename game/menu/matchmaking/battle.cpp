/*
 * Takes the player from the menu into the game scene: the loading page is opened over the menu,
 * the sound is switched to the match, then the scene is loaded. It also decides whether a new
 * player skips the hangar and goes straight into a prepared offline battle.
 */
#include "game/menu/matchmaking/battle.h"

#include "engine/files/preferences.h"
#include "engine/objects/scenes.h"
#include "framework/backend/function_queue.h"
#include "framework/core/tags.h"
#include "framework/ui/screens/page_manager.h"
#include "game/app/audio_system.h"
#include "game/app/match_modules.h"
#include "game/common/game_definitions.h"
#include "game/common/game_time.h"
#include "game/match/session/offline_preparation.h"
#include "game/menu/matchmaking/menu_keys.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/session_data.h"
#include "game/startup/loading_pages.h"
#include "game/startup/map_picture.h"
#include "game/titledata/client_settings.h"

namespace game {

static void HideMenu() {
    // Without a loading page the sound still changes and the scene still loads. A missing mode
    // leaves the title empty, and a missing map leaves the picture as it was.
    if (auto* page = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(ZoName(LoadingPages::c_Game))) {
        const auto* mode = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>();
        page->SetLoadingTitle(mode ? GameModesUtility::GetLoadingTitle(mode->gameModeId) : "");
        page->SetMatchmakingTimerVisible(false);
        page->SetStopMatchmakingVisible(false);
        page->SetProgressBarVisible(false);
        page->SetLoadingCircleVisible(true);
        if (const auto* map = ZoGameModulesManager::GetModuleMain<OfflineMatchMapModule>())
            MapPicture::Show(map->mapId);
        page->OpenImmediate();
    }
    AudioSystem::ApplyMixerSnapshotMain("Match");
}
void LoadGame() {
    MenuCommon::SetHadTroubleLastMatchPlayerPrefs(true); // until its result says otherwise: it may never end
    HideMenu();
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Game));
}

// Missing statistics count as no first battle. The mark is tested for its presence, not its value,
// and the battle count also rules out players who fought before but have no mark here.
bool IsFirstBattle() {
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    return GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bSkipHangarForFirstBattle &&
           !AccountPreferences::Has(PlayerPrefsKey::firstBattleDone) && statistics &&
           statistics->TotPlayedBattles() == 0 &&
           !ApplicationContext::userMain()->sessionData().IsServerUnderMaintenance(GameTime::utcNowMain());
}
void ForgetFirstBattle() {
    Preferences::Delete(PlayerPrefsKey::firstBattleDone);
    Preferences::Save();
}
// Preparation comes first because LoadGame shows the mode and map of the offline match. The mark
// is set at the start, not the end, so a first battle that is broken off is not offered again.
void StartFirstBattle() {
    OfflineMatchPreparation::PrepareFirstMatch();
    AccountPreferences::SetInt(PlayerPrefsKey::firstBattleDone, 1);
    LoadGame();
}

} // namespace game
