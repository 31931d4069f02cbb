// Keeps the selected mode one that can be played: promotions and modes begin and end while somebody sits in the menu.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class FsmStateDecorator_UpdateSelectedGameMode : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override { m_NextLook = 0; }
    void OnStateStep(float) override;

private:
    double m_NextLook = 0;
};

} // namespace game
