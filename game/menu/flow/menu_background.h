// This decorator works in the background while the menu is open: the backend's time is asked for now and then, and
// content that the player is likely to need next is fetched.
#pragma once

#include "framework/runtime/asset_bundles.h"
#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class FsmStateDecorator_SyncTime : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override;
    void OnStateExit() override { m_Routine.Stop(); }

private:
    Routine Run();
    RoutineHandle m_Routine;
};

class FsmStateDecorator_Memory
    : public ZoFsmStateDecorator { // gives it back now and then, if the client settings want it
protected:
    void OnStateEnter() override;
    void OnStateExit() override { m_Routine.Stop(); }

private:
    Routine Run();
    RoutineHandle m_Routine;
};

class FsmStateDecorator_BundleQueue : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override; // only if the title data want it
    void OnStateExit() override;

private:
    static std::vector<std::string> FindBundles(); // the soonest needed first
    Routine Run();
    RoutineHandle m_Routine;
    std::vector<std::string> m_Queue; // the next one last
    bool m_bFilled = false;
    framework::AssetBundleRequestHandle m_Request;
};

} // namespace game
