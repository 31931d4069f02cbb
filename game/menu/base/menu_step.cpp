#include "game/menu/base/menu_step.h"

namespace game {

void MenuStep::OnEnterState() {
    m_bCompleted = false;
    m_Routine.Stop();
    StartRoutine(Guard(), m_Routine);
}
Routine MenuStep::Guard() {
    try {
        co_await Run();
    } catch (const std::exception& error) { // what this step would have brought is missing, but the menu comes
        Log::Exception(error, "menu state " + name());
    }
    m_bCompleted = true;
}
void MenuStep::OnStepState(float) {
    if (std::exchange(m_bCompleted, false)) m_OnCompletedEvent.Raise();
}

} // namespace game
