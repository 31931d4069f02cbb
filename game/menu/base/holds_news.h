// Beside a popup or page in its template: no news, gift or offer of the menu opens over it from the moment it appears until it has
// gone.
#pragma once

#include "framework/ui/screens/content_decorator.h"
#include "game/requests/scheduler.h"

namespace game {

class UIContentDecorator_RequestsSchedulerPauser : public UIContentDecorator {
protected:
    void OnWillAppear() override { m_Pause = RequestsScheduler::PauseMain(); }
    void OnDidDisappear() override { m_Pause = {}; }

private:
    RequestsScheduler::Pause m_Pause; // ends with this, should the screen be destroyed while it is shown
};

} // namespace game
