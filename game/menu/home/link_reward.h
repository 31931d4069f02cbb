// Fetches the present of a link that brought the player here. It is shown like all rewards.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

// Fetches the present while the hangar is shown.
class FsmStateDecorator_DeepLinks : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override { m_bAsked = false; }
    void OnStateStep(float) override;

private:
    bool m_bAsked = false; // who gave up is asked again at the next visit
};

} // namespace game
