// Home: the player's aircraft, and the way into battle and to everything else.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/titledata/events/activities.h"

namespace game {

// Turns the player's choices on the home screen into events, so that the owner of this state
// decides what follows each of them. Others reach the events through ports to subscribe to, while
// the events themselves stay private.
class HomeButton;

class MainMenu_Hangar : public ZoFsmState {
public:
    EventPort<>& onBattleSelectedEvent() { return m_OnBattleSelectedEvent.port(); }
    EventPort<>& onGameModeSelectedEvent() { return m_OnGameModeSelectedEvent.port(); }
    EventPort<>& onSettingsSelectedEvent() { return m_OnSettingsSelectedEvent.port(); }
    EventPort<const HomeButton&>& onFeatureSelectedEvent() { return m_OnFeatureSelectedEvent.port(); }
    EventPort<int>& onHangarSlotSelectedEvent() { return m_OnHangarSlotSelectedEvent.port(); }
    EventPort<ActivityType, const std::string&>& onPreviewSelectedEvent() { return m_OnPreviewSelectedEvent.port(); }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
    Event<> m_OnBattleSelectedEvent, m_OnGameModeSelectedEvent, m_OnSettingsSelectedEvent;
    // The button comes by reference, for which the forward declaration above is enough; a listener
    // that reads its members has to include its header.
    Event<const HomeButton&> m_OnFeatureSelectedEvent;
    Event<int> m_OnHangarSlotSelectedEvent;
    Event<ActivityType, const std::string&> m_OnPreviewSelectedEvent;
};

} // namespace game
