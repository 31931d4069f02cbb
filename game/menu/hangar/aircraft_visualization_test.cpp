/*
 * Checks with rays from above that a loaded aircraft can be hit on its body and wing but not in
 * the gap before the tail. The aircraft is moved and turned first, so the touch areas must have
 * followed the model.
 */
#include "game/menu/hangar/aircraft_visualization.h"

#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"

#include <gtest/gtest.h>

namespace game {

TEST(AircraftModelVisualization, IsTouchedWhereItIsSeen) {
    TestWorld world;
    SceneObject* aircraft = nullptr;
    AircraftModelVisualizationLoader().LoadAircraft("fumk2", "default", [&](SceneObject* i_Made) { aircraft = i_Made; },
                                                    {});
    ASSERT_TRUE(aircraft);
    aircraft->SetActive(true);
    const Vector3 place(30, 0, 10);
    aircraft->transform().SetPose(place, Quaternion::Euler({0, 90, 0}));
    world.Run(2);
    // Turned by 90 degrees, the aircraft points along +x and its right side along -z. So 5 to the
    // right and 4 back becomes an offset of -4 in x and -5 in z.
    auto fromAbove = [&](float i_Right, float i_Forward) {
        RayHit hit;
        return Physics::Raycast(place + Vector3(i_Forward, 20, -i_Right), {0, -1, 0}, 100, hit,
                                1u << LayerAircraftColliders);
    };
    EXPECT_TRUE(fromAbove(0, 0));
    EXPECT_TRUE(fromAbove(4, 0)) << "its wing";
    EXPECT_FALSE(fromAbove(5, -4)) << "between wing and tail there is nothing";
}

} // namespace game
