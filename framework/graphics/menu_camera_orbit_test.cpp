/*
 * Leads the orbiting camera with a simulated mouse, frame by frame, and compares its angles and
 * place before, during and after a drag. The objects carry no Camera component, so the shape of
 * the picture does not alter their distance. Position comes before EnableCamera throughout,
 * because the starting angles are read from it.
 */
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

    // The first round is the press and merely notes the place; the nine after it lead by 50 pixels
    // each, which is 81 degrees in a window 1080 high.
    for (int i = 0; i < 10; ++i) {
        Input::SetMouse({100 + 50 * float(i), 500}, true);
        world.Run();
    }
    const float led = camera->yaw();
    EXPECT_GT(led, 30);
    Input::SetMouse({550, 500}, false);
    world.Run(2);
    EXPECT_GT(camera->yaw(), led) << "it glides on";
    // Long enough for the glide to fall below its cut and become exactly 0; with no drift set, the
    // yaw can then be compared for equality.
    world.Run(500);
    const float before = camera->yaw();
    world.Run(10);
    EXPECT_EQ(camera->yaw(), before);
    EXPECT_NEAR(Distance(camera->transform().position(), pivot->transform().position()), start.magnitude(), 1e-3f);

    camera->SetVerticalClamp(true, -10, 30);
    // Turn acts at once, without a frame in between. 5000 units ask for 500 degrees, so the pitch
    // must end on its limit.
    camera->Turn({0, -5000});
    EXPECT_EQ(camera->pitch(), 30);
    camera->Turn({0, 5000});
    EXPECT_EQ(camera->pitch(), -10);
}
TEST(MenuCameraOrbit, StandsStillInTheHandAndGlidesBothWaysOnlyWhenItIsThrown) {
    TestWorld world;
    SceneObject* pivot = SceneObject::Make("Pivot");
    auto* camera = SceneObject::Make("Camera")->AddComponent<MenuCameraOrbit>();
    camera->transform().SetPosition({0, 2, -10});
    camera->EnableCamera(&pivot->transform());
    Vector2 hand(100, 800);
    auto drag = [&] {
        for (int i = 0; i < 5; ++i) {
            Input::SetMouse(hand += Vector2(40, -30), true);
            world.Run();
        }
    };
    drag();
    Vector2 led(camera->yaw(), camera->pitch());
    // A second of holding still feeds a speed of 0 into the glide, whose memory is 0.05 seconds,
    // so next to nothing is left at release.
    for (int i = 0; i < 60; ++i) {
        Input::SetMouse(hand, true);
        world.Run();
    }
    EXPECT_EQ(Vector2(camera->yaw(), camera->pitch()), led) << "held still";
    Input::SetMouse(hand, false);
    world.Run(60);
    EXPECT_LT(Distance(Vector2(camera->yaw(), camera->pitch()), led), 0.1f) << "it had come to rest";

    drag();
    led = {camera->yaw(), camera->pitch()};
    Input::SetMouse(hand, false);
    world.Run(60);
    EXPECT_GT(camera->yaw(), led.x + 5);
    EXPECT_GT(camera->pitch(), led.y + 2);
}
TEST(MenuCameraOrbit, TheRightButtonLeadsItToo) {
    TestWorld world;
    SceneObject* pivot = SceneObject::Make("Pivot");
    auto* camera = SceneObject::Make("Camera")->AddComponent<MenuCameraOrbit>();
    camera->transform().SetPosition({0, 2, -10});
    camera->EnableCamera(&pivot->transform());
    int placed = 0;
    // Subscribed after EnableCamera, which places the camera once itself; so the count below is
    // one for each of the five frames.
    camera->onCameraUpdatedEvent().Subscribe([&] { ++placed; });
    for (int i = 0; i < 5; ++i) {
        Input::SetMouse({100 + 50 * float(i), 500}, false, true);
        world.Run();
    }
    Input::SetMouse({300, 500}, false, false);
    EXPECT_GT(camera->yaw(), 15);
    EXPECT_EQ(placed, 5);
}
