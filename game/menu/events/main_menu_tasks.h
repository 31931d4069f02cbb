// The state of the menu that shows the tasks, takes their rewards and changes them.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/menu/base/purchase.h"
#include "game/menu/base/queued_work.h"

namespace game {

class MainMenu_Tasks : public ZoFsmState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Collect(const std::string& i_TaskId);
    void Change(const std::string& i_TaskId);
    void WatchFilm(const std::string& i_TaskId);
    void Redeem(const std::string& i_AchievementId);
    Listening m_WhileHere;
    PurchasePage m_Page;
};

// Asks for the next task when the time of an empty place has come. It runs in the hangar and with the tasks.
class FsmStateDecorator_SyncTasks : public QueuedWork {
protected:
    void OnStateStep(float) override;

private:
    void Ask();
    double m_NextLook = 0;
};

} // namespace game
