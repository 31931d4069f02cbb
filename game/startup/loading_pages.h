// These pages are seen while the player waits. They outlive all scenes; menu and match find them by their tags:
//
//   ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingGame>(LoadingPages::c_Game)
//
// Whoever opens one feeds it. While one is open all time goes into loading: no frame waits, and no world is drawn behind it.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "framework/ui/screens/page.h"
#include "framework/ui/widgets/handles.h"
#include "game/common/namespace.h"

#include <memory>

namespace game {

namespace LoadingPages {
inline constexpr const char *c_Login = "uipage_loadinglogin", *c_Game = "uipage_loadinggame";
void CloseAll();
} // namespace LoadingPages

class LoadingPage : public ZoNGUIPage {
protected:
    void OnOpen() override;
    void OnClose() override { Uncover(); }
    void OnDestroyCallback() override { Uncover(); }
    void SetHurry(bool i_bHurry); // pass false while the page only waits for others

private:
    void Uncover();
    std::shared_ptr<const void> m_Hurry;
    bool m_bCovers = false;
};

// The page of start, login and restart: a bar, and what is being done.
class UIPage_LoadingLogin : public LoadingPage {
public:
    void SetProgress(float i_Value);
    void SetInfo(const std::string& i_Text);
    void AppendInfo(const std::string& i_Text); // in place of what was appended before
    void SetLabel(const std::string& i_Text);
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;

private:
    Ref<Gauge> m_ProgressBar;
    Ref<TextLabel> m_Label;
    std::string m_Info;
};

// The page on the way into a match, and back.
class UIPage_LoadingGame : public LoadingPage {
public:
    void SetLoadingTitle(const std::string& i_Text);
    void SetMatchmakingTimerVisible(bool i_bVisible);
    void SetMatchmakingTimerTitle(const std::string& i_Text);
    void SetMatchmakingTimer(float i_Seconds);
    void SetNote(const std::string& i_Text); // what else is to be said about this match, until the page closes
    void SetProgressBarVisible(bool i_bVisible);
    void SetProgressBarValue(float i_Value);
    void SetProgressBarLabel(const std::string& i_Text);
    void SetLoadingCircleVisible(bool i_bVisible);
    void SetStopMatchmakingVisible(bool i_bVisible);
    EventPort<>& onStopMatchmakingSelectedEvent() { return m_OnStopMatchmakingSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnClose() override;

private:
    void OnStopSelected() { m_OnStopMatchmakingSelectedEvent.Raise(); }
    Ref<TextLabel> m_LoadingTitle, m_MatchmakingTimerTitleLabel, m_MatchmakingTimerLabel, m_ProgressBarLabel, m_Note,
        m_StopMatchmakingLabel;
    Ref<SceneObject> m_MatchmakingTimerLayoutRoot, m_ProgressBarLayoutRoot, m_LoadingCircleLayoutRoot,
        m_StopMatchmakingButtonContainerGO;
    Ref<Gauge> m_ProgressBar;
    Ref<ZoNGUIButtonHandle> m_StopMatchmakingButton;
    Event<> m_OnStopMatchmakingSelectedEvent;
};

} // namespace game
