/*
 * Checks what the widget and its wheel show and raise around a draw: the price during a turn,
 * clicks too soon after another, the part of a price that is kept, and when the wheel stands. The
 * widgets come from the real templates, so the tests also need the names of the objects inside
 * them. World.Run moves time on between the steps; a short run leaves a button resting, a long one
 * lets it wake.
 */
#include "game/menu/aircraft/drawable.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"

#include <gtest/gtest.h>

namespace game {

// Vouchers pay before silver does. The last one may be drawn with while the player is about to press again.
TEST(UIElement_Drawable, SaysWhatTheNextDrawCostsAlsoWhileItsWheelTurns) {
    TestWorld world;
    auto* widget =
        Instantiate(Assets::Load<Template>("ui/hangar/drawable")->root())->GetComponent<UIElement_Drawable>();
    auto* price = widget->object().Find("Several/Label")->GetComponent<TextLabel>();
    UIElement_Drawable::Data data;
    data.id = "skill";
    data.state = UIElement_Drawable::State::Unlocked;
    data.ladder = ValueLadder(1, 9, 1);
    data.held = 2;
    // Only the second place is filled, so the price is read from the "Several" button.
    data.offers[1] = {1, 5, {Currency::Gold, 5}, true};
    widget->SetData(data);
    world.Run();
    EXPECT_EQ(price->text(), "5");
    // The draw is shown before the new data arrives. SetData then meets a turning wheel, and
    // UpdateUI gets no further than the prices.
    widget->ShowDraw({4});
    data.held = 4;
    data.offers[1] = {1, 5, {Currency::Silver, 400}, false};
    widget->SetData(data);
    ASSERT_TRUE(widget->IsTurning());
    EXPECT_EQ(price->text(), "400");

    // The trees of all tiers have the same skills.
    data.owner = "another tier";
    // The id is still "skill"; the other owner alone makes SetData finish the wheel.
    widget->SetData(data);
    EXPECT_FALSE(widget->IsTurning());
}

TEST(UIElement_Drawable, TheSecondHalfOfADoubleClickBuysNoDraw) {
    TestWorld world;
    auto* widget =
        Instantiate(Assets::Load<Template>("ui/hangar/drawable")->root())->GetComponent<UIElement_Drawable>();
    int draws = 0;
    widget->onDrawEvent().Subscribe([&](auto&, const auto&) { ++draws; });
    auto show = [&](const char* i_Id, UIElement_Drawable::State i_State) {
        UIElement_Drawable::Data data;
        data.id = i_Id;
        data.state = i_State;
        data.ladder = ValueLadder(1, 9, 1);
        // Without an offer a click on "Once" raises nothing, whatever the button does.
        if (i_State == UIElement_Drawable::State::Unlocked) data.offers[0] = {0, 1, {Currency::Gold, 5}};
        widget->SetData(data);
        world.Run();
        widget->object().Find("Once")->GetComponent<PushButton>()->OnClick();
    };
    show("new", UIElement_Drawable::State::Open);
    // Going from Open to Unlocked puts the draw buttons to rest, so the click at the end of show
    // is lost although there is an offer now.
    show("new", UIElement_Drawable::State::Unlocked);
    EXPECT_EQ(draws, 0);
    world.Run(30);
    // The state stays Unlocked, so SetData starts no new rest and this click counts.
    show("new", UIElement_Drawable::State::Unlocked);
    EXPECT_EQ(draws, 1);
    widget->ShowDraw({4});
    show("new", UIElement_Drawable::State::Unlocked);
    EXPECT_EQ(draws, 1) << "a double click on a draw is one draw";
    world.Run(30);
    show("new", UIElement_Drawable::State::Unlocked);
    EXPECT_EQ(draws, 2) << "also while the wheel turns";
}

TEST(UIElement_Drawable, TellsWhatWasKeptOfThePriceOnlyWhenDrawsWereLeftOut) {
    const UIElement_Drawable::Offer offer{1, 5, {Currency::Silver, 402}}; // one costs 80
    DrawResult result;
    result.values = {3, 4, 5, 6, 7};
    result.spentPrice = {Currency::Silver, 400};
    // 400 of 402 were spent, yet all five draws were made: the 2 are no kept draw.
    EXPECT_EQ(offer.KeptAfter(result), Price());
    result.values = {9};
    result.spentPrice.amount = 80;
    // One draw of five was made, so 402 - 80 = 322 stay with the player.
    EXPECT_EQ(offer.KeptAfter(result), (Price{Currency::Silver, 322}));
}

TEST(UIElement_ValueWheel, SpinsUntilItHearsWhatWasDrawn) {
    TestWorld world;
    auto* wheel =
        Instantiate(Assets::Load<Template>("ui/hangar/value_wheel")->root())->GetComponent<UIElement_ValueWheel>();
    int finished = 0;
    wheel->onFinishedEvent().Subscribe([&] { ++finished; });
    wheel->Show(ValueLadder(1, 9, 1), 2);
    wheel->Spin();
    // However long it runs, a spin without values doesn't end by itself.
    world.Run(300);
    EXPECT_TRUE(wheel->IsTurning());
    wheel->Turn({4});
    wheel->StopSpinning(); // the answer is there: too late
    EXPECT_TRUE(wheel->IsTurning());
    world.Run(300);
    EXPECT_FALSE(wheel->IsTurning());
    wheel->Spin();
    wheel->StopSpinning();
    EXPECT_FALSE(wheel->IsTurning());
    // One finish comes from the turn to 4, the other from StopSpinning, which raises the event too
    // although nothing was drawn.
    EXPECT_EQ(finished, 2);
}

} // namespace game
