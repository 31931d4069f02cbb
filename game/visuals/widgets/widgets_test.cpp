/*
 * Checks how the nonlinear bar maps values, how the number label counts, and which layout the
 * notification mark picks. The two widget tests build their objects in a TestWorld and read the
 * result from the labels and active flags.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/ui/widgets/nonlinear_bar.h"
#include "game/visuals/widgets/notification_counter.h"
#include "game/visuals/widgets/number_label.h"

#include <gtest/gtest.h>

using namespace game;

TEST(NonLinearProgressBar, EachStepIsAsLongAsAnyOther) {
    UINonLinearProgressBarData data;
    // Added out of order, yet the bar must run 0, 10, 100, 1000, a third for each step: 55 is
    // halfway from 10 to 100, so 1/3 + 1/6 = 0.5. Values outside stop at the ends.
    for (float key : {1000.f, 0.f, 100.f, 10.f}) data.AddKeyValue(key);
    const std::pair<float, float> cases[] = {{-5, 0}, {5, 1 / 6.f}, {10, 1 / 3.f}, {55, 0.5f}, {1000, 1}, {2000, 1}};
    for (auto [value, filled] : cases)
        EXPECT_NEAR(UINonLinearProgressBarUtility::FromValueToProgressBar(data, value), filled, 1e-5f) << value;
    EXPECT_NEAR(UINonLinearProgressBarUtility::FromProgressBarToValue(data, 0.5f), 55, 1e-3f);
    EXPECT_EQ(UINonLinearProgressBarUtility::FromProgressBarToValue(data, 1), 1000);
}

TEST(AnimatedNumberLabel, ArrivesAtLargeNumbersExactly) {
    TestWorld world;
    SceneObject* object = SceneObject::Make("Silver");
    auto* label = object->AddComponent<TextLabel>();
    auto* number = object->AddComponent<AnimatedNumberLabel>();
    // This is 2^24 + 1, the first whole number a float cannot hold.
    number->Set(16777217, 1);
    world.Run(25);
    // Half of the goal, give or take about 0.024 s of the one-second count.
    EXPECT_NEAR(number->shownValue(), 8388608, 400000);
    world.Run(40);
    EXPECT_EQ(label->text(), "16777217");
}

TEST(NotificationCounter, ShowsANumberBeforeADot) {
    TestWorld world;
    SceneObject* object = Instantiate("ui/notification");
    ASSERT_TRUE(object);
    auto* counter = object->GetComponent<UIElement_NotificationCounter>();
    struct Case {
        int newItems, items;
        const char *layout, *text;
    };
    for (const Case& c :
         {Case{3, 0, "Dot", ""}, {0, 9, "Compact", "9"}, {5, 10, "Wide", "10"}, {0, 100, "Wide", "99+"}}) {
        SCOPED_TRACE(c.text);
        counter->SetCounters(c.newItems, c.items);
        EXPECT_TRUE(object->activeSelf());
        for (const char* layout : {"Dot", "Compact", "Wide"})
            EXPECT_EQ(object->Find(layout)->activeSelf(), layout == std::string_view(c.layout)) << layout;
        // The label under Wide is read even while another layout shows, so "9" must reach it
        // although Compact is the active one.
        EXPECT_EQ(object->Find("Wide")->GetComponentInChildren<TextLabel>(true)->text(), c.text);
    }
    counter->SetCounters(0, 0);
    EXPECT_FALSE(object->activeSelf());
}
