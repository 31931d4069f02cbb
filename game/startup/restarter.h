// The game begins anew without ending the process: after a change of account, when the backend has newer data, or when it has
// slept for long. Window, sound and the line to the backend stay.
//
//   ApplicationUtils::RestartApp();      // from anywhere; goes through the scene Client_Restarter
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

struct ApplicationUtils {
    static void RestartApp();
    static void RestartAppAndClearLocalData(); // settings too; the account stays
    // Before another player takes over, or all is cleared: what the present one chose a moment ago is his.
    static void SendChoicesBefore(std::function<void()> i_Next);
    static bool AtRestart(void (*i_Forget)()); // what other rooms know of the player who leaves
};

class Restarter : public Component {
protected:
    void OnStart() override;

private:
    Routine RestartRoutine();
};

// Starts the game anew after a long time in the background.
class ApplicationRestarter : public Component {
public:
    static constexpr float s_MaxInactivityTime = 600; // s, where the backend says nothing else

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnPreUnpaused(float i_Seconds, double);
};

} // namespace game
