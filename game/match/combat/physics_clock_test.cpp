/*
 * Plays a client's physics clock against a made-up server. The server's step count is packed into
 * a state for the observer on each sixth pass, and the client's helper must then end close to that
 * count. The largest number of steps made in one run is watched too, since correction time that
 * bred further correction would show there first.
 */
#include "game/match/combat/physics_clock.h"

#include "engine/objects/loop.h"
#include "engine/physics/physics.h"
#include "engine/text/log.h"
#include "game/match/network/network.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// Somebody who joins late is minutes behind; somebody whose machine paused, a moment.
TEST(PhysicsClock, CatchesUpInTheRecoveryTimeWithoutBreedingSteps) {
    // The -20 is a client that is ahead and has to slow down; the 100000 below ends a runaway
    // early.
    for (int behind : {20, 50, 3000, -20}) {
        TestWorld world;
        LogCapture silence;
        Physics::SetAutomatic(false);
        Network::SetRoles(false, true);
        Network::SetOfflineMode(false);
        ZoPhysicsManager::InitializeMain();
        SceneObject* object = SceneObject::Make("Clock");
        auto* helper = object->AddComponent<PhysicsHelper>();
        auto* observer = object->AddComponent<PhysicsHelperNetworkObserver>();
        world.Run(60);
        int server = helper->physicsFrame() + behind, most = 0;
        for (int i = 0; i < 600 && most < 100000; ++i) {
            const double before = Clock::fixedTime;
            if (i % 6 == 0) {
                NetDataWriter w;
                w(int32_t(server));
                NetDataReader r(w.bytes());
                observer->DeserializeState(0, Network::serverTime(), false, r);
            }
            const int had = helper->physicsFrame();
            world.Run(1);
            most = std::max(most, helper->physicsFrame() - had);
            server += int(std::lround((Clock::fixedTime - before) / ZoPhysicsManager::stepTime()));
        }
        EXPECT_NEAR(helper->physicsFrame(), server, 3) << behind;
        EXPECT_LE(most, 6) << behind;
    }
}

} // namespace
} // namespace game
