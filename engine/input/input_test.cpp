#include "engine/input/input.h"
#include "engine/objects/loop.h"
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
    world.Run();
    EXPECT_FALSE(Input::IsKeyHeld("Space"));
    EXPECT_TRUE(Input::IsActionReleased("Gameplay/MachineGunFire"));
    world.Run();
    EXPECT_FALSE(Input::IsActionReleased("Gameplay/MachineGunFire"));
}

TEST(Input, ActionsAddUpTheirBindings) {
    TestWorld world;
    for (const char* key : {"W", "Up", "A"}) Input::SetKey(key, true);
    world.Run();
    EXPECT_EQ(Input::ActionVector("Gameplay/Move"), Vector2(-1, 1)) << "two keys for the same do not double it";
    EXPECT_EQ(Input::ActionVector("Gameplay/Nothing"), Vector2());
    EXPECT_EQ(Input::acceleration(), Vector3(0, 0, -1));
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
    EXPECT_EQ(touches[1].position, Vector2(0.5f * float(Window::width()), 0.75f * float(Window::height())));
    finger(SDL_FINGERMOTION, 1001, 0.25f, 0);
    finger(SDL_FINGERMOTION, 1001, 0.5f, 0);
    finger(SDL_FINGERDOWN, 1002, 0.5f, 0.25f);
    world.Run();
    ASSERT_EQ(touches.size(), 3u);
    EXPECT_EQ(touches[0].phase, TouchPhase::Moved);
    EXPECT_EQ(touches[0].deltaPosition.x, 0.5f * float(Window::width())) << "both moves";
    EXPECT_EQ(touches[1].phase, TouchPhase::Ended);
    EXPECT_EQ(touches[2].tapCount, 2);
    world.Run();
    ASSERT_EQ(touches.size(), 2u);
    EXPECT_EQ(touches[0].phase, TouchPhase::Stationary);
    EXPECT_EQ(touches[0].deltaPosition, Vector2());
}
