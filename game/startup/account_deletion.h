// A player may have his account deleted. It goes some days later; until then each start of the game asks whether he has thought
// again.
//
//   AccountDeletion::Ask();             // of the settings: asks whether he is sure, tells the backend, and starts anew
#pragma once

#include "engine/text/date_time.h"
#include "framework/ui/screens/popups.h"
#include "game/startup/initialization_behavior.h"

namespace game {

namespace AccountDeletion {
void Ask();
} // namespace AccountDeletion

// The question at the start. It counts the time that is left.
class UIContent_Popup_PlayerDeletion : public UIContent_Popup_Message {
public:
    void Init(DateTime i_End, Action i_OnStop, Action i_OnQuit);

protected:
    void OnUpdate() override;

private:
    void Refresh();
    DateTime m_End;
    Action m_OnStop, m_OnQuit;
    std::string m_Told;
};

class IbDeletingUser : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
