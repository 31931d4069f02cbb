// The one manager of behaviour trees. It lives as long as the process, and ticks nothing by itself: each aircraft ticks its
// own tree in the fixed steps of the simulation.
#pragma once

#include "engine/behaviour/tree.h"
#include "framework/runtime/physics_manager.h"
#include "game/common/namespace.h"

namespace game {

class GameBehaviorManager final : public BehaviorManager, public framework::IZoPhysicsObject {
public:
    static void MakeOnce(); // the start-up does; where there is none, the first tree
    void Init() { ZoPhysicsManager::RegisterObjectMain(this); }

    // Nothing happens without a tree or a manager.
    static void EnableBehaviorMain(BehaviorTree* i_Tree) {
        if (i_Tree && instance()) instance()->EnableBehavior(*i_Tree);
    }
    static void DisableBehaviorMain(BehaviorTree* i_Tree, bool i_bPaused = false) {
        if (i_Tree && instance()) instance()->DisableBehavior(*i_Tree, i_bPaused);
    }
    static void TickMain() {
        if (instance()) instance()->Tick();
    }
    static void TickMain(BehaviorTree* i_Tree) {
        if (i_Tree && instance()) instance()->Tick(*i_Tree);
    }
};

} // namespace game
