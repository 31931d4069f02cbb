#include "game/menu/flow/battle.h"

#include "engine/objects/scenes.h"
#include "framework/core/tags.h"
#include "framework/ui/page_manager.h"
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
    FrameLimit::Set(60);
    Scenes::Load("match");
}

} // namespace game
