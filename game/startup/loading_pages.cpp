/*
 * Fills the widgets of the two waiting pages and keeps count of the pages that cover the picture.
 * LoadingPage does the counting: opening adds one to the shared Picture::covers and takes a handle
 * from FrameLimit, while closing or destruction gives both back. Where a derived page has its own
 * OnOpen or OnClose, the base OnOpen runs first and the base OnClose last. Values reach the
 * widgets through small helpers that pass over a reference which is not set.
 */
#include "game/startup/loading_pages.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/renderer.h"
#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/common/formats.h"
#include "game/startup/frame_limit.h"

#include <algorithm>

namespace game {

static void SetText(const Ref<TextLabel>& i_Label, const std::string& i_Text) {
    if (i_Label) i_Label->SetText(i_Text);
}
static void SetSeen(const Ref<SceneObject>& i_Object, bool i_bVisible) {
    if (i_Object) i_Object->SetActive(i_bVisible);
}
static void SetBar(const Ref<Gauge>& i_Bar, float i_Value) {
    // A value of 1.2 shows a full bar, and -0.1 an empty one.
    if (i_Bar) i_Bar->Set(std::clamp(i_Value, 0.f, 1.f));
}

void LoadingPages::CloseAll() {
    for (const char* tag : {c_Login, c_Game})
        ZoNGUIFunctionLibrary::ClosePageImmediate(ZoTagSystem::GetObjectOfTypeWithTagMain<LoadingPage>(ZoName(tag)));
}

void LoadingPage::OnOpen() {
    // A second call while the page already covers ends here, so one page counts once. The flag is
    // set before SetHurry(true), which would otherwise find a page that does not cover and take no
    // handle.
    if (std::exchange(m_bCovers, true)) return;
    SetHurry(true);
    ++Picture::covers;
}
void LoadingPage::SetHurry(bool i_bHurry) {
    // Overwriting the handle gives up the former one. A page that does not cover gets none even
    // when asked, so a late SetMatchmakingTimerVisible(false) on a closed page lifts nothing.
    m_Hurry = i_bHurry && m_bCovers ? FrameLimit::Lift() : nullptr;
}
void LoadingPage::Uncover() {
    m_Hurry = nullptr;
    // OnClose and OnDestroyCallback both lead here; the exchange lets only the first of them take
    // back what OnOpen added.
    if (std::exchange(m_bCovers, false)) --Picture::covers;
}

void UIPage_LoadingLogin::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("progressBar", m_ProgressBar);
    v("label", m_Label);
}
void UIPage_LoadingLogin::OnOpen() {
    LoadingPage::OnOpen();
    SetProgress(0);
    SetInfo("");
}
void UIPage_LoadingLogin::SetProgress(float i_Value) {
    SetBar(m_ProgressBar, i_Value);
}
void UIPage_LoadingLogin::SetInfo(const std::string& i_Text) {
    m_Info = i_Text;
    SetLabel(m_Info);
}
void UIPage_LoadingLogin::AppendInfo(const std::string& i_Text) {
    // m_Info stays as SetInfo left it: after SetInfo("Step "), AppendInfo("1") and AppendInfo("2")
    // show "Step 1" and then "Step 2", not "Step 12".
    SetLabel(m_Info + i_Text);
}
void UIPage_LoadingLogin::SetLabel(const std::string& i_Text) {
    SetText(m_Label, i_Text);
}

void UIPage_LoadingGame::Visit(Fields& v) {
    ZoNGUIPage::Visit(v);
    v("title", m_LoadingTitle);
    v("timer", m_MatchmakingTimerLayoutRoot);
    v("timerTitle", m_MatchmakingTimerTitleLabel);
    v("timerLabel", m_MatchmakingTimerLabel);
    v("note", m_Note);
    v("progress", m_ProgressBarLayoutRoot);
    v("progressBar", m_ProgressBar);
    v("progressLabel", m_ProgressBarLabel);
    v("circle", m_LoadingCircleLayoutRoot);
    v("stop", m_StopMatchmakingButtonContainerGO);
    v("stopButton", m_StopMatchmakingButton);
    v("stopLabel", m_StopMatchmakingLabel);
}
void UIPage_LoadingGame::OnOpen() {
    LoadingPage::OnOpen();
    if (m_StopMatchmakingButton)
        m_StopMatchmakingButton->onClickEvent().Subscribe(this, &UIPage_LoadingGame::OnStopSelected);
    SetText(m_StopMatchmakingLabel, QLocalization::Get("matchmaking_page_stop_label"));
}
void UIPage_LoadingGame::OnClose() {
    if (m_StopMatchmakingButton)
        m_StopMatchmakingButton->onClickEvent().Unsubscribe(this, &UIPage_LoadingGame::OnStopSelected);
    SetNote("");
    LoadingPage::OnClose();
}
void UIPage_LoadingGame::SetLoadingTitle(const std::string& i_Text) {
    SetText(m_LoadingTitle, i_Text);
}
void UIPage_LoadingGame::SetMatchmakingTimerVisible(bool i_bVisible) {
    SetSeen(m_MatchmakingTimerLayoutRoot, i_bVisible);
    // While the timer shows, the page gives up its frame limit handle but still counts in
    // Picture::covers.
    SetHurry(!i_bVisible);
}
void UIPage_LoadingGame::SetMatchmakingTimerTitle(const std::string& i_Text) {
    SetText(m_MatchmakingTimerTitleLabel, i_Text);
}
void UIPage_LoadingGame::SetMatchmakingTimer(float i_Seconds) {
    // The cast cuts off the fraction: 59.9 seconds are passed on as 59.
    SetText(m_MatchmakingTimerLabel,
            AppUtils::FormatPrettyTime(int64_t(i_Seconds), AppUtils::PrettyTimeFormat::Days_Hours_Minutes_Seconds));
}
void UIPage_LoadingGame::SetNote(const std::string& i_Text) {
    SetText(m_Note, i_Text);
}
void UIPage_LoadingGame::SetProgressBarVisible(bool i_bVisible) {
    SetSeen(m_ProgressBarLayoutRoot, i_bVisible);
}
void UIPage_LoadingGame::SetProgressBarValue(float i_Value) {
    SetBar(m_ProgressBar, i_Value);
}
void UIPage_LoadingGame::SetProgressBarLabel(const std::string& i_Text) {
    SetText(m_ProgressBarLabel, i_Text);
}
void UIPage_LoadingGame::SetLoadingCircleVisible(bool i_bVisible) {
    SetSeen(m_LoadingCircleLayoutRoot, i_bVisible);
}
void UIPage_LoadingGame::SetStopMatchmakingVisible(bool i_bVisible) {
    SetSeen(m_StopMatchmakingButtonContainerGO, i_bVisible);
}

} // namespace game

template struct engine::Class<game::UIPage_LoadingLogin>;
template struct engine::Class<game::UIPage_LoadingGame>;
