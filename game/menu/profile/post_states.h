// Letters, news and the talk with the host, each while it is open.
#pragma once

#include "game/menu/base/state_request.h"
#include "game/menu/profile/main_menu_profile.h"

namespace game {

class Inbox_Inbox : public ProfileState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
};
class Inbox_News : public ProfileState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
};
class Inbox_VipChat : public ProfileState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnStepState(float i_DeltaTime) override;
    void OnExitState() override;

private:
    void Accept();
    void Send(const std::string& i_Text);
    Ref<StateRequest> m_Poll, m_Accept;
    double m_NextPoll = 0;
};

} // namespace game
