/*
 * Loads an aircraft into a test world and checks that the trail below VapourLeft starts to emit
 * once bWepActive is set.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "game/match/aircraft/aircraft_physics.h"

#include "engine/render/particles.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(DamageableParts, WingtipsLeaveVapourInEmergencyPower) {
    TestWorld world;
    SceneObject* aircraft = Instantiate("aircraft/spmk5b/aircraft");
    ASSERT_TRUE(aircraft);
    world.Run(2);
    Trail* trail = aircraft->Find("VapourLeft")->GetComponentInChildren<Trail>();
    ASSERT_TRUE(trail);
    // Without this check, a trail that emits all the time would pass as well.
    EXPECT_FALSE(trail->bEmitting);
    aircraft->GetComponent<AircraftPhysics>()->aircraftState().inputExtra.bWepActive = true;
    world.Run();
    EXPECT_TRUE(trail->bEmitting);
}

} // namespace
} // namespace game
