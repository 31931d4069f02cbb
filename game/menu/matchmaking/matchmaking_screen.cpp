/*
 * Turns a loading page into the wait for a match. The page is looked up by its tag at each use and
 * not kept, and the setters do nothing while it is missing. OpenForMatchmaking brings it to a
 * neutral start, from which callers switch on clock and stop button. The page's stop button and
 * the back key raise the same event, and its listeners decide what stopping means.
 */
#include "game/menu/matchmaking/matchmaking_screen.h"
#include "game/startup/hint_viewer.h"

#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/meta/match/game_modes_utility.h"

namespace game {

UIPage_LoadingGame* UIContent_Matchmaking::Page() {
    return ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(ZoName(LoadingPages::c_Game));
}

void UIContent_Matchmaking::OpenForMatchmaking(const std::string& i_GameModeId) {
    m_bBackAvailable = false;
    UIPage_LoadingGame* page = Page();
    if (!page) return;
    page->SetLoadingTitle(GameModesUtility::GetLoadingTitle(i_GameModeId));
    page->SetMatchmakingTimerTitle(QLocalization::Get("matchmaking_page_finding_player_label"));
    page->SetMatchmakingTimer(0);
    page->SetNote("");
    page->SetProgressBarVisible(false);
    page->SetStopMatchmakingVisible(false);
    // This also shows the loading circle, which stays until a caller turns the timer on.
    SetMatchmakingTimerVisible(false);
    UIElement_HintViewer::Fill(i_GameModeId);
    ZoNGUIFunctionLibrary::OpenPage(page);
}
void UIContent_Matchmaking::SetMatchmakingStopButtonVisible(bool i_bVisible) {
    UIPage_LoadingGame* page = Page();
    if (!page) return;
    // Set only together with the button, so that the back key never stops a search whose button
    // could not be shown.
    m_bBackAvailable = i_bVisible;
    page->SetStopMatchmakingVisible(i_bVisible);
}
void UIContent_Matchmaking::SetMatchmakingTimerVisible(bool i_bVisible) {
    UIPage_LoadingGame* page = Page();
    if (!page) return;
    page->SetLoadingCircleVisible(!i_bVisible);
    page->SetMatchmakingTimerVisible(i_bVisible);
}
void UIContent_Matchmaking::SetMatchmakingTimer(float i_Seconds) {
    if (UIPage_LoadingGame* page = Page()) page->SetMatchmakingTimer(i_Seconds);
}
void UIContent_Matchmaking::SetNote(const std::string& i_Text) {
    if (UIPage_LoadingGame* page = Page()) page->SetNote(i_Text);
}
void UIContent_Matchmaking::Close() {
    ZoNGUIFunctionLibrary::ClosePage(Page());
}

void UIContent_Matchmaking::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // Subscribed only between appearing and disappearing; ContentWillDisappear must undo exactly
    // this pair of object and method.
    if (auto* page = Page()) page->onStopMatchmakingSelectedEvent().Subscribe(this, &UIContent_Matchmaking::OnStop);
}
void UIContent_Matchmaking::ContentWillDisappear() {
    if (auto* page = Page()) page->onStopMatchmakingSelectedEvent().Unsubscribe(this, &UIContent_Matchmaking::OnStop);
    UIContent::ContentWillDisappear();
}
bool UIContent_Matchmaking::ContentBackNavigation() {
    if (m_bBackAvailable) OnStop();
    return true; // the key never leads out of here by itself
}

} // namespace game

template struct engine::Class<game::UIContent_Matchmaking>;
