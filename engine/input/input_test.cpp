/*
 * Feeds made-up keys, touches and gamepad events into Input and checks what it answers once the
 * world has run on. Most tests follow one pattern: hand over events, call world.Run(), then read
 * the state of that frame. Events that come between two runs belong to the next one, which is why
 * tests of short taps and quick touches run several times in a row.
 */
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

TEST(Input, AFastTapIsSeen) {
    TestWorld world;
    Input::SetKey("Space", true);
    Input::SetKey("Space", false); // both between two frames
    world.Run();
    EXPECT_TRUE(Input::IsKeyPressed("Space") && Input::IsKeyHeld("Space"));
    EXPECT_TRUE(Input::IsActionPressed("Gameplay/MachineGunFire"));
    // The release handed over before the first Run takes effect in this one, and the third Run
    // shows that it lasts a single frame.
    world.Run();
    EXPECT_FALSE(Input::IsKeyHeld("Space"));
    EXPECT_TRUE(Input::IsActionReleased("Gameplay/MachineGunFire"));
    world.Run();
    EXPECT_FALSE(Input::IsActionReleased("Gameplay/MachineGunFire"));
}

TEST(Input, ActionsAddUpTheirBindings) {
    TestWorld world;
    // W and Up both push y by 1 and A pushes x by -1; a plain sum would be (-1, 2), but each axis
    // ends at 1.
    for (const char* key : {"W", "Up", "A"}) Input::SetKey(key, true);
    world.Run();
    EXPECT_EQ(Input::ActionVector("Gameplay/Move"), Vector2(-1, 1)) << "two keys for the same do not double it";
    EXPECT_EQ(Input::ActionVector("Gameplay/Nothing"), Vector2());
    EXPECT_EQ(Input::acceleration(), Vector3(0, 0, -1));
}

TEST(Input, WhenAGamepadIsUnpluggedTheOtherOneSteers) {
    TestWorld world;
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    // What happens to a virtual stick reaches Input as SDL events, so each change below needs this
    // call before the next Run.
    auto handle = [] {
        SDL_PumpEvents();
        for (SDL_Event e; SDL_PollEvent(&e);) Input::Handle(e);
    };
    auto plugIn = [&] {
        const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                    SDL_CONTROLLER_BUTTON_MAX, 0);
        handle();
        return index;
    };
    // The calls below address the sticks by index, and a real gamepad would shift the numbers.
    if (plugIn() != 0 || plugIn() != 1) GTEST_SKIP() << "this machine has gamepads of its own, or can have none";
    SDL_Joystick* second = SDL_JoystickOpen(1);
    SDL_JoystickSetVirtualAxis(second, SDL_CONTROLLER_AXIS_LEFTX, 32767);
    handle();
    world.Run();
    EXPECT_EQ(Input::ActionVector("Gameplay/Move").x, 0) << "one of them steers";
    // SDL's device indices close up: with the first stick gone the second one has index 0, so the
    // later detach names 0 again.
    SDL_JoystickDetachVirtual(0);
    handle();
    world.Run();
    EXPECT_GT(Input::ActionVector("Gameplay/Move").x, 0.9f);
    SDL_JoystickClose(second);
    SDL_JoystickDetachVirtual(0);
    handle();
    world.Run();
    EXPECT_EQ(Input::ActionVector("Gameplay/Move").x, 0);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

TEST(Input, TouchesKeepTheirPhasesInOrder) {
    TestWorld world;
    auto finger = [](uint32_t type, int64_t id, float x, float y) {
        SDL_Event e{};
        e.type = type;
        e.tfinger.fingerId = id;
        e.tfinger.x = x;
        e.tfinger.y = y;
        Input::Handle(e);
    };
    const auto& touches = Input::touches();
    finger(SDL_FINGERDOWN, 1001, 0, 0);
    finger(SDL_FINGERDOWN, 1000, 0.5f, 0.25f);
    finger(SDL_FINGERUP, 1000, 0.5f, 0.25f);
    world.Run();
    ASSERT_EQ(touches.size(), 2u);
    EXPECT_EQ(touches[1].phase, TouchPhase::Began) << "not yet its end, though that came too";
    // SDL gives fractions counted from the top, Input pixels counted from the bottom: y = 0.25
    // becomes 1 - 0.25 = 0.75 of the height.
    EXPECT_EQ(touches[1].position, Vector2(0.5f * float(Window::width()), 0.75f * float(Window::height())));
    finger(SDL_FINGERMOTION, 1001, 0.25f, 0);
    finger(SDL_FINGERMOTION, 1001, 0.5f, 0);
    finger(SDL_FINGERDOWN, 1002, 0.5f, 0.25f);
    world.Run();
    ASSERT_EQ(touches.size(), 3u);
    EXPECT_EQ(touches[0].phase, TouchPhase::Moved);
    EXPECT_EQ(touches[0].deltaPosition.x, 0.5f * float(Window::width())) << "both moves";
    // Touch 1000 ends one frame late, as its start took the frame before. Touch 1002 lands on the
    // same spot and counts as the second tap.
    EXPECT_EQ(touches[1].phase, TouchPhase::Ended);
    EXPECT_EQ(touches[2].tapCount, 2);
    world.Run();
    ASSERT_EQ(touches.size(), 2u);
    EXPECT_EQ(touches[0].phase, TouchPhase::Stationary);
    EXPECT_EQ(touches[0].deltaPosition, Vector2());
}

TEST(Input, TheScreenMayGoDarkSomeTimeAfterTheLastTouch) {
    TestWorld world;
    Window::Open({.title = "Timeout", .width = 64, .height = 64, .bOffscreen = true});
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    const std::unique_ptr<Template> scene =
        ReadTemplate(R"(<object name="Menu"><SetScreenTimeout mode="Custom" seconds="30"/></object>)", "menu");
    auto push = [](int i_HowFar) {
        SDL_Event e{};
        e.type = SDL_CONTROLLERAXISMOTION;
        e.caxis.value = Sint16(i_HowFar);
        Input::Handle(e);
    };
    push(30000);
    Instantiate(scene->root());
    world.Run(50 * 29);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    // If 500 counted as use, the 30 seconds would start anew here. At 50 steps a second, 29 + 2 =
    // 31 seconds have passed since the real push.
    push(500); // a stick that trembles
    world.Run(50 * 2);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    push(30000);
    world.Run();
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    Window::Close();
}
