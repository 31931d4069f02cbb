// A state of the menu that does one piece of work and then tells that it is done. It tells so from the frame's step, never from
// inside the work, so that whoever listens may change states.
//
//   class Menu_LoadUI : public MenuStep { Routine Run() override { ... } };      // done when the routine ends
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MenuStep : public ZoFsmState {
public:
    EventPort<>& onCompletedEvent() { return m_OnCompletedEvent.port(); }

protected:
    virtual Routine Run() = 0;
    void OnEnterState() override;
    void OnStepState(float i_DeltaTime) override;
    void OnExitState() override { m_Routine.Stop(); }

private:
    Routine Guard();
    RoutineHandle m_Routine;
    bool m_bCompleted = false;
    Event<> m_OnCompletedEvent;
};

} // namespace game
