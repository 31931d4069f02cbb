// States of the menu that show one screen until the player goes back.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MainMenu_GameModeSelection : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};

class MainMenu_Settings : public ZoFsmState {
public:
    void AskForAccount() { m_bAccount = true; } // the next time it opens on that page

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    bool m_bAccount = false;
    Listening m_WhileHere;
};

} // namespace game
