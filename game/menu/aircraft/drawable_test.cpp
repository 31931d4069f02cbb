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
    data.offers[1] = {1, 5, {Currency::Gold, 5}, true};
    widget->SetData(data);
    world.Run();
    EXPECT_EQ(price->text(), "5");
    widget->ShowDraw({4});
    data.held = 4;
    data.offers[1] = {1, 5, {Currency::Silver, 400}, false};
    widget->SetData(data);
    ASSERT_TRUE(widget->IsTurning());
    EXPECT_EQ(price->text(), "400");
}

} // namespace game
