// The strip above the screens of the menu: who the player is, what he owns, and the way to the settings. Each state of the menu
// says what of it is shown:
//
//   UIContent_TopBar::State state;                  // silver and gold
//   state.bPlayerProfile = state.bSettings = true;
//   topBar->SetState(state);
#pragma once

#include "framework/ui/handles.h"
#include "framework/ui/ui_content.h"
#include "game/common/namespace.h"

namespace engine {
class Gauge;
}

namespace game {

class UIContent_TopBar : public UIContent {
public:
    struct State {
        bool bPlayerProfile = false, bSettings = false;
        bool bSoftCurrency = true, bPremiumCurrency = true;
    };
    void SetState(const State& i_State);
    const State& currentState() const { return m_CurrentState; }
    EventPort<>& onSettingsSelectedEvent() { return m_OnSettingsSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void UpdateUI();
    State m_CurrentState;
    Ref<SceneObject> m_PlayerProfile, m_VcsCurrency, m_VcpCurrency;
    Ref<TextLabel> m_PlayerName, m_PlayerLevel, m_VcsLabel, m_VcpLabel;
    Ref<ZoNGUIButtonHandle> m_SettingsButton;
    Ref<FlowTable> m_Table;
    Event<> m_OnSettingsSelectedEvent;
};

} // namespace game
