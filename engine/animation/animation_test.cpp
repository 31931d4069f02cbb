/*
 * Runs animators frame by frame in a TestWorld and checks states, blending and the values that
 * reach the objects. One test plays the page controller from the assets, the other builds clips
 * and a controller in code to get at triggers, fades and broken names. The expected numbers rest
 * on frames of 0.02 s.
 */
#include "engine/animation/animator.h"
#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "engine/ui/pane.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
// The clips move light alone; color is there to show that a field without a track keeps its value.
struct Lamp : Component {
    float light = 0.25f;
    int32_t color = 7;
    void Visit(Fields& v) override {
        v("light", light);
        v("color", color);
    }
};
} // namespace

TEST(Animation, APageOpensAndCloses) {
    TestWorld world;
    SceneObject* page = SceneObject::Make("Page");
    Pane* content = SceneObject::Make("Content", page)->AddComponent<Pane>();
    auto* animator = page->AddComponent<Animator>();
    animator->SetController(Assets::Load<AnimatorController>("animations/page"));
    ASSERT_TRUE(animator->controller());

    constexpr int32_t c_Open = Animator::Hash("Open"), c_Opened = Animator::Hash("Opened"),
                      c_Closed = Animator::Hash("Closed");
    EXPECT_TRUE(animator->IsInState(c_Closed));
    EXPECT_TRUE(animator->HasParameter(c_Open, AnimatorParameterKind::Bool));
    EXPECT_FALSE(animator->SetTrigger(c_Open)) << "another kind";
    EXPECT_FALSE(animator->SetBool(c_Opened, true)) << "no parameter";

    EXPECT_TRUE(animator->SetBool(c_Open, true));
    // The first frame takes the transition; the new state begins at time 0 and moves on from the
    // next frame.
    world.Run();
    EXPECT_TRUE(animator->IsInState(c_Opened));
    EXPECT_LT(animator->stateTime(), 1);
    EXPECT_FLOAT_EQ(animator->clipLength(), 0.2f);
    // Five frames are 0.1 s, half of the 0.2 s clip; the six after them carry it past its end.
    world.Run(5);
    EXPECT_NEAR(content->alpha(), 0.5f, 0.01f);
    world.Run(6);
    EXPECT_GE(animator->stateTime(), 1);
    EXPECT_EQ(content->alpha(), 1);
    animator->CrossFade(c_Closed);
    EXPECT_EQ(content->alpha(), 1) << "closing begins where open is";
    EXPECT_TRUE(animator->IsInState(c_Closed));
}

TEST(Animation, StatesBlendAndClipsEnd) {
    TestWorld world;
    auto clip = [](const char* i_Property, const char* i_Curve) {
        auto made = std::make_unique<AnimationClip>();
        made->tracks.push_back({"", i_Property, {}});
        EXPECT_TRUE(FromText(i_Curve, made->tracks[0].curve));
        // Sets the length to 0.1 from the last key, as no loader does it here.
        made->OnLoaded();
        return made;
    };
    auto high = clip("position.y", "0 10, 0.1 10"), low = clip("Lamp.light", "0 1, 0.1 1");
    AnimatorController controller;
    controller.parameters = {{"Go", AnimatorParameterKind::Trigger}, {"Speed", AnimatorParameterKind::Float}};
    controller.layers.resize(1);
    controller.layers[0].states = {{"High", high.get()}, {"Low", low.get()}, {"End", nullptr}};
    // The first transition needs both conditions at once. The second has none, so it waits for the
    // end of Low's clip.
    controller.layers[0].transitions = {{"High", "Low", "Go, Speed > 2", 0.1f}, {"Low", "End", ""}};
    // Resolves the names of states and parameters, so it has to come before the animator uses the
    // controller.
    controller.OnLoaded();

    SceneObject* object = SceneObject::Make("Object");
    auto* lamp = object->AddComponent<Lamp>();
    auto* animator = object->AddComponent<Animator>();
    animator->SetController(&controller);
    // No frame has run yet: SetController itself shows the first state.
    EXPECT_EQ(object->transform().localPosition().y, 10);
    animator->SetTrigger(Animator::Hash("Go"));
    world.Run();
    // The trigger is not used up by this attempt; it is still set when Speed is raised.
    EXPECT_FALSE(animator->IsInTransition()) << "too slow yet";
    animator->SetFloat(Animator::Hash("Speed"), 3);
    world.Run(); // it begins
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_EQ(animator->GetParameter(Animator::Hash("Go")), 0) << "taken back";
    world.Run(2);
    EXPECT_NEAR(object->transform().localPosition().y, 6, 0.01f); // 0.04 of 0.1 s
    // Low has a share of 0.4 and moves light to 1. High does not touch light, so its 0.6 goes to
    // the authored 0.25, which gives 0.55. The height above is 10 * 0.6 in the same way, with 0
    // for the rest.
    EXPECT_NEAR(lamp->light, 0.25f * 0.6f + 0.4f, 0.01f);
    world.Run(4);
    EXPECT_TRUE(animator->IsInState(Animator::Hash("End"))) << "the clip of the one before has ended";
    EXPECT_EQ(lamp->light, 0.25f) << "as it was authored";
    EXPECT_EQ(lamp->color, 7);

    LogCapture log;
    EXPECT_FALSE(AnimatedValue::Find(*object, "", "Lamp.nothing"));
    EXPECT_FALSE(AnimatedValue::Find(*object, "Missing", "active"));
    controller.layers[0].transitions[0].when = "Nothing";
    EXPECT_THROW(controller.OnLoaded(), std::runtime_error);
}
