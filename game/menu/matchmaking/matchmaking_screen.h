// The wait for a match: the page that later shows how the match loads, with a clock and a way out.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "game/startup/loading_pages.h"

namespace game {

class UIContent_Matchmaking : public UIContent {
public:
    void OpenForMatchmaking(const std::string& i_GameModeId);
    void SetMatchmakingStopButtonVisible(bool i_bVisible); // and whether the back key does the same
    void SetMatchmakingTimerVisible(bool i_bVisible);      // instead of the circle
    void SetMatchmakingTimer(float i_Seconds);
    void SetNote(const std::string& i_Text);
    void Close();
    EventPort<>& onStopButtonClicked() { return m_OnStopButtonClicked.port(); }

    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    bool ContentBackNavigation() override;

private:
    static UIPage_LoadingGame* Page();
    void OnStop() { m_OnStopButtonClicked.Raise(); }
    bool m_bBackAvailable = false;
    Event<> m_OnStopButtonClicked;
};

} // namespace game
