/*
 * Drives the loading page, which is looked up by its tag at each call, so no pointer is kept that
 * could outlive it. Where the lookup finds nothing, Show, Tell and Prepare do nothing, and callers
 * need no check of their own.
 */
#include "game/match/session/loading_screen.h"

#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/match/session/show_down.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/startup/hint_viewer.h"
#include "game/startup/loading_pages.h"

namespace game {

static UIPage_LoadingGame* Page() {
    return ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(ZoName(LoadingPages::c_Game));
}
void LoadingScreen::Show() {
    if (auto* page = Page()) ZoNGUIFunctionLibrary::OpenPage(page);
}
// Needs no page: it closes whatever loading pages there are, and the show-down with them.
void LoadingScreen::Hide() {
    LoadingPages::CloseAll();
    ShowDown::Hide();
}
void LoadingScreen::Tell(const std::string& i_TextKey, float i_Progress, const std::string& i_Count) {
    auto* page = Page();
    if (!page) return;
    page->SetProgressBarValue(i_Progress);
    // Only the key is translated. The count is appended as it comes, so a separating space must be
    // part of it.
    page->SetProgressBarLabel(QLocalization::GetTextMain(i_TextKey) + i_Count);
}
void LoadingScreen::Prepare(bool i_bProgressIsKnown, const std::string& i_GameModeId) {
    auto* page = Page();
    if (!page) return;
    page->SetLoadingTitle(GameModesUtility::GetLoadingTitle(i_GameModeId));
    UIElement_HintViewer::Fill(i_GameModeId);
    page->SetMatchmakingTimerVisible(false);
    page->SetStopMatchmakingVisible(false);
    // Bar and circle exclude each other: one of the two is visible after each Prepare.
    page->SetProgressBarVisible(i_bProgressIsKnown);
    page->SetLoadingCircleVisible(!i_bProgressIsKnown);
}

} // namespace game
