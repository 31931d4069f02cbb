#include "framework/graphics/menu_camera_orbit.h"

#include "engine/input/input.h"
#include "engine/objects/loop.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace framework;

TEST(MenuCameraOrbit, BeginsWhereItStandsAndComesToRest) {
    TestWorld world;
    auto* camera = SceneObject::Make("Camera")->AddComponent<MenuCameraOrbit>();
    SceneObject* pivot = SceneObject::Make("Pivot");
    const Vector3 start(0, 2, -10); // straight before it
    camera->transform().SetPosition(start);
    camera->EnableCamera(&pivot->transform());
    world.Run();
    EXPECT_LT(Distance(camera->transform().position(), start), 1e-3f);

    for (int i = 0; i < 10; ++i) {
        Input::SetMouse({100 + 150 * float(i), 500}, true);
        world.Run();
    }
    Input::SetMouse({1450, 500}, false);
    world.Run(2);
    float before = camera->polar();
    world.Run(2);
    EXPECT_NE(camera->polar(), before) << "it glides on";
    Input::SetMouse({1450, 500}, true); // a click that turns nothing
    world.Run();
    Input::SetMouse({1450, 500}, false);
    world.Run(500);
    before = camera->polar();
    world.Run(10);
    EXPECT_EQ(camera->polar(), before);
}
