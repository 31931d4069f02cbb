/*
 * Checks the order of the steps, the step back and the recovery from a failing step. The steps
 * write their letters into one shared string, which each test clears first.
 */
#include "game/startup/startup.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"

#include <gtest/gtest.h>

using namespace game;

static std::string s_Order;

template <char Name>
class NamedStep : public StartupFunction {
    void Run() override { s_Order += Name; }
};
class DoubtfulStep : public StartupRoutine { // sends the row one step back the first time
    engine::Routine Routine() override {
        s_Order += '?';
        // On the first run the only question mark is both first and last, so false is raised; on
        // the second run the two positions differ and the row goes forward.
        RaiseCompletedEvent(s_Order.find("?") != s_Order.rfind("?"));
        co_return;
    }
};

class DamagedStep : public StartupRoutine {
    engine::Routine Routine() override {
        // The wait puts the exception in a later frame, when Execute has already returned.
        co_await NextFrame{};
        throw std::runtime_error("this service cannot start");
    }
};

TEST(Startup, OneStepThatFailsDoesNotHoldUpTheGame) {
    TestWorld world;
    s_Order.clear();
    SceneObject* object = SceneObject::Make("Startup");
    SceneObject::Make("First", object)->AddComponent<DamagedStep>();
    SceneObject::Make("Second", object)->AddComponent<NamedStep<'a'>>();
    object->AddComponent<Startup>()->SetSceneToLoad("");
    world.Run(4);
    EXPECT_EQ(s_Order, "a");
}

TEST(Startup, StepsRunByChildAndPriority) {
    TestWorld world;
    s_Order.clear();
    SceneObject* object = SceneObject::Make("Startup");
    SceneObject* first = SceneObject::Make("First", object);
    first->AddComponent<NamedStep<'a'>>()->SetGroupPriority(1);
    first->AddComponent<NamedStep<'b'>>()->SetGroupPriority(1);
    first->AddComponent<NamedStep<'c'>>();
    SceneObject* second = SceneObject::Make("Second", object);
    second->AddComponent<NamedStep<'d'>>()->SetGroupPriority(-5);
    second->AddComponent<DoubtfulStep>();
    auto* startup = object->AddComponent<Startup>();
    startup->SetSceneToLoad("");
    world.Run(3);
    // The first child gives "cba" by exchange, the second "d?" by priority -5 before 0; the step
    // back then adds "d?" again.
    EXPECT_EQ(s_Order, "cbad?d?");
    EXPECT_TRUE(startup->bCompleted());
}
