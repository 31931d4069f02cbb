/*
 * Runs the real screen and a real card in a test world and looks at the resulting layout. One test
 * checks that rows of different length fit below the title, the other how a card deals with a
 * picture that must be downloaded.
 */
#include "game/menu/base/rewards_screen.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/ui/layout.h"
#include "engine/web/web.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/meta/store/reward_display.h"

#include <gtest/gtest.h>

namespace game {

TEST(UIContent_Rewards, ShowsAnyNumberBelowItsTitle) {
    TestWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    // The order matters, as the screen is used again: one reward after thirty shows whether
    // surplus cards are hidden and the scale returns to one.
    for (size_t count : {16, 30, 1}) {
        Reward silver;
        silver.type = Reward::Type::Currency;
        silver.id = "vcs";
        silver.amount = 100;
        UIContent_Rewards::ShowRewards("Won", std::vector<Reward>(count, silver), nullptr);
        auto* screen = UIManager::GetContentMain<UIContent_Rewards>(true);
        ASSERT_TRUE(screen);
        world.Run(2);
        Transform& table = screen->object().Find("Screen/Table")->transform();
        // Both bounds are taken in the space of the table's parent, so that they can be compared.
        const Bounds rewards = WidgetBounds(*table.parent(), table);
        const Bounds title = WidgetBounds(*table.parent(), screen->object().Find("Screen/Title")->transform());
        EXPECT_NEAR(rewards.center.x, 0, 1) << "in the middle, whatever was shown before";
        EXPECT_LE(rewards.max().y, title.min().y) << count;
        // Sixteen must still fit at full size, and thirty must be made smaller.
        EXPECT_EQ(table.localScale().x<1, count> 16) << count;
    }
}

TEST(UIContent_Rewards, ShowsPicturesThatOnlyAHostHas) {
    TestWorld world;
    const std::string base = RemoteStaticConf::StorageBaseURL();
    std::string asked;
    Web::Route(base, [&asked](const std::string& i_Name, std::string&) {
        asked = i_Name;
        // The host has nothing to give; the name asked for is all that counts.
        return false;
    });
    SceneObject* object = Instantiate("ui/hangar/reward");
    auto* reward = object->GetComponent<UIElement_Reward>();
    reward->SetPossibleReward({Reward::Type::Dummy, "cup", 1, 1});
    world.Run(3);
    EXPECT_EQ(asked, "assets/rewardDummies/icons/cup.png");
    EXPECT_TRUE(object->Find("Icon")->activeSelf()) << "he has none";
    // The same card again, now with a reward that has no remote picture, so the old one must be
    // gone.
    reward->SetPossibleReward({Reward::Type::Currency, "vcs", 1, 1});
    EXPECT_FALSE(object->Find("Picture")->activeSelf());
    Web::Route(base, "");
}

} // namespace game
