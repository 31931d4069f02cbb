/*
 * Checks that an arrow with no desired side takes one with room and chooses again once its target
 * has moved, and that a hint ends with its asker and not at the request of another object.
 */
#include "game/app/click_hint.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/ui_manager.h"

#include <gtest/gtest.h>

using namespace game;

// At the upper edge there is no room above, so the arrow stands below, also when the target has moved there later.
TEST(ClickHint, PointsFromWhereThereIsRoomAndGoesWithWhoAsked) {
    TestWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    SceneObject* asking = SceneObject::Make("Screen");
    asking->AddComponent<Pane>();
    auto* button = SceneObject::Make("Button", asking)->AddComponent<Frame>();
    auto* hints = UIManager::GetOrLoadContentByTypeMain<UIContent_ClickHint>();
    ASSERT_TRUE(hints);
    auto* arrow = hints->GetComponentInChildren<UIElement_ClickHint_Arrow>(true);
    ASSERT_TRUE(arrow);

    ClickHints::Show(asking, &button->transform());
    // Sets the arrow up directly, because Show uses whichever kind of hint the client settings
    // choose.
    arrow->Setup(&button->transform(), &hints->object().Find("Screen/Area")->transform(), HintPosition::None);
    world.Run(5);
    EXPECT_TRUE(arrow->object().Find("Hint/Top")->activeSelf());
    button->transform().SetLocalPosition({0, 500, 0});
    world.Run(5);
    EXPECT_FALSE(arrow->object().Find("Hint/Top")->activeSelf());
    EXPECT_TRUE(arrow->object().Find("Hint/Bottom")->activeSelf());

    const auto& dot = hints->GetComponentInChildren<UIElement_ClickHint_Dot>(true)->object();
    // The button is a child of the asking screen but did not ask itself, so this call must change
    // nothing.
    ClickHints::Hide(&button->object());
    EXPECT_TRUE(dot.activeSelf()) << "somebody else asked for it";
    // No Hide follows: switching the asking object off has to be enough.
    asking->SetActive(false);
    world.Run(5);
    EXPECT_FALSE(dot.activeSelf());
}
