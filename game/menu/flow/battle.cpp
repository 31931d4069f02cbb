/*
 * Takes the player from the menu into a match. The loading page is set up and opened first, if
 * there is one, then frame rate and sound are changed. The scene comes last, when the offline
 * module already holds the selected mode.
 */
#include "game/menu/flow/battle.h"

#include "engine/objects/scenes.h"
#include "framework/core/tags.h"
#include "framework/ui/page_manager.h"
#include "game/app/audio_system.h"
#include "game/app/quality.h"
#include "game/match/rules/game_modes_utility.h"
#include "game/match/session/match_modules.h"
#include "game/startup/frame_limit.h"
#include "game/startup/loading_pages.h"

namespace game {

void StartBattle() {
    if (auto* page = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(ZoName(LoadingPages::c_Game))) {
        page->SetLoadingTitle("");
        page->SetMatchmakingTimerVisible(false);
        page->SetStopMatchmakingVisible(false);
        page->SetProgressBarVisible(false);
        page->SetLoadingCircleVisible(true);
        page->OpenImmediate();
    }
    const Quality* quality = QualityController::qualityMain();
    // There may be no quality object; the limit is then 60.
    FrameLimit::Set(quality ? quality->matchFrameRate() : 60);
    AudioSystem::ApplyMixerSnapshotMain("Match");
    if (auto* module = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>())
        module->gameModeId = GameModesUtility::GetSelectedGameModeId();
    Scenes::Load("match");
}

} // namespace game
