// The pages of skills and traits as players see them, in out/gallery/skills: look there after a change.
#include "backend/gallery.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/aircraft/skill_tree_screen.h"
#include "game/menu/aircraft/tech_tree_screen.h"
#include "game/menu/aircraft/traits_screen.h"
#include "game/menu/events/trophies_screen.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/tiers.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// The members are built in the order they stand in: the log is caught before the backend starts,
// and the player needs the backend made just above him.
class GalleryOfSkills : public testing::Test {
protected:
    // Preferences go first, as a page remembers there that it was explained, and a leftover would
    // change what a first visit shows. Developers are allowed before the level-up, which is a
    // debug command.
    GalleryOfSkills() {
        Preferences::DeleteAll();
        backend->AllowDevelopers();
        player.Login("device");
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
        DrawnTests::OpenWindow();
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
    }
    ~GalleryOfSkills() override { Preferences::DeleteAll(); }
    // Takes a page in two shapes: Save("tree_new") leaves skills/tree_new at 1600 by 900 and
    // skills/tree_new_narrow at 1200 by 900. The window stays narrow afterwards; the next call
    // widens it again before its first picture.
    void Save(const std::string& i_Name) {
        player.Run(1);
        if (auto* explanation = UIManager::GetVisibleContentMain<UIContent_Popup_Common>(false))
            explanation->HideImmediate(); // it lies over a page at the first visit
        for (const auto& [shape, width] : {std::pair("", 1600), {"_narrow", 1200}}) {
            Window::SetSize(width, 900);
            player.Run(4);
            Gallery::Save("skills/" + i_Name + shape);
        }
    }
    void Grant(const char* i_Type, const std::string& i_Id, int i_Amount) {
        const Json reward = Json::Object({{"type", i_Type}, {"id", i_Id}, {"amount", i_Amount}});
        player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({reward})}}));
    }
    LogCapture silence;
    UIManagerSettings settings;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(GalleryOfSkills, TheTree) {
    auto* screen = Gallery::Load<UIContent_SkillTree_Tree>();
    ASSERT_TRUE(screen);
    screen->Choose(0, "");
    screen->ShowImmediate();
    Save("tree_new");
    player.UnlockSkill(0, "wep");
    player.Fly(true);
    screen->Choose(0, "wep");
    Save("tree_unlocked");
    // The numbers of this draw are made up here, so the picture does not depend on chance. Thirty
    // steps of 0.04 carry it on by 1.2 before it is taken.
    screen->ShowDraw(screen->tier(), "wep", {2, 2.5f});
    player.Run(30, 0.04);
    Save("tree_drawn");
    Grant("SpecificSkillToken", "0", 20);
    Grant("Currency", "vcs", 100000);
    // One pass in the order of the nodes: a skill that comes after another opens only if that one
    // stands earlier in the list. Refusals are ignored, as for wep, which is open already.
    for (const auto& skill : SkillTreeUtility::GetTree(0)->nodes) player.UnlockSkill(0, skill.id);
    for (int i = 0; i < 100; ++i) player.DrawSkill(0, "cool", 1);
    screen->Choose(0, "cool");
    Save("tree_full");
    // The button is known by its name. If that changes, nothing is clicked and the picture below
    // shows the tree again.
    for (auto* button : screen->GetComponentsInChildren<PushButton>(false))
        if (button->name() == "List") button->OnClick();
    Save("list");
}

// The player's documents are filled in on the game's side, which spares the way to a later tier.
// Tiers count from zero: tier 2 here is the third, as the picture is called.
TEST_F(GalleryOfSkills, TheTreeOfALaterTierAndTraits) {
    Json documents = Json::Object({{"highestUnlockedTier", 2}});
    GamePlayFab::Get<PUD_UnlockedTiers>()->Parse(documents);
    auto* screen = Gallery::Load<UIContent_SkillTree_Tree>();
    GamePlayFab::Get<PUD_SkillTokens>()->Parse(R"([{"tier":2,"amount":9}])");
    GamePlayFab::Get<PUD_SkillTrees>()->Parse(
        R"([{"tier":2,"unlockedSkills":[{"id":"wep","absValue":3},{"id":"cool","absValue":20},{"id":"reach","absValue":5}]}])");
    ASSERT_TRUE(screen);
    screen->Choose(2, "height");
    screen->ShowImmediate();
    Save("tree_tier_3");
    screen->HideImmediate();

    AircraftCurrencyUtility::AddAircraft("p51d", LivePlayer());
    GamePlayFab::Get<PUD_AircraftsTraits>()->Parse(
        R"([{"id":"p51d","traits":[{"id":"speed","absValue":2.25,"freeRerollAmount":2}]}])");
    auto* traits = Gallery::Load<UIContent_Aircraft_TraitsLine>();
    ASSERT_TRUE(traits);
    traits->SetAircraftId("p51d", "speed");
    traits->ShowImmediate();
    Save("traits");
    traits->Choose(1);
    Save("traits_locked");
    traits->HideImmediate();
}

// A failed ASSERT leaves only this function, so the caller still goes on to the next page.
template <class T>
static void ExpectExplainedOnce(SimulatedPlayer& io_Player, const char* i_Popup) {
    auto* screen = Gallery::Load<T>();
    ASSERT_TRUE(screen);
    // Answers and clears away: it reads the state first, then hides the popup, so that one left
    // from an earlier check cannot pass for a new one. Looking it up may load it, hence its being
    // there proves nothing and the target state decides.
    auto isExplained = [&] {
        io_Player.Run(3);
        auto* popup = UIManager::GetOrLoadContentByTypeMain(Classes::Find(i_Popup));
        const bool bShown = popup && popup->currentTargetState() == UIContent::TargetState::Visible;
        if (bShown) popup->HideImmediate();
        return bShown;
    };
    screen->ShowImmediate();
    EXPECT_TRUE(isExplained()) << screen->name();
    screen->HideImmediate();
    screen->ShowImmediate();
    EXPECT_FALSE(isExplained()) << screen->name() << " at the second visit";
    for (auto* button : screen->template GetComponentsInChildren<PushButton>(false))
        if (button->name() == "Info") button->OnClick();
    EXPECT_TRUE(isExplained()) << screen->name() << " by its button";
    screen->HideImmediate();
}
TEST_F(GalleryOfSkills, PagesExplainThemselvesAtTheFirstVisitAndByTheirButton) {
    if (auto* traits = Gallery::Load<UIContent_Aircraft_TraitsLine>()) traits->SetAircraftId("p51d", "speed");
    ExpectExplainedOnce<UIContent_SkillTree_Tree>(player, "UIContent_Popup_Common");
    ExpectExplainedOnce<UIContent_Aircraft_TraitsLine>(player, "UIContent_Popup_Common");
    ExpectExplainedOnce<UIContent_TechTree>(player, "UIContent_TechTree_Popup");
    ExpectExplainedOnce<UIContent_Leagues_Trophies>(player, "UIContent_Leagues_ExplanationPopup");

    // The record of visits is gone, but the player's progress stays in the backend. With a skill
    // unlocked the tree keeps quiet even at what looks like a first visit.
    Preferences::DeleteAll(); // on another machine, for somebody who knows it all
    player.UnlockSkill(0, "wep");
    auto* tree = Gallery::Load<UIContent_SkillTree_Tree>();
    tree->Choose(0, "wep");
    tree->ShowImmediate();
    player.Run(3);
    auto* popup = UIManager::GetContentMain<UIContent_Popup_Common>(true);
    EXPECT_FALSE(popup && popup->currentTargetState() == UIContent::TargetState::Visible);
}

// What only the title data of a host have.
TEST_F(GalleryOfSkills, ADiscountAndPricesInTokens) {
    const Json all = Json::Parse(backend->content().TitleDataFile());
    auto write = [&](const char* i_Document, const std::string& i_Before, const std::string& i_After) {
        // Writing it anew gives the text one form of spacing, which the search relies on.
        std::string text = Json::Parse(all[i_Document].AsText()).Write();
        // The search goes on behind the new text, because that holds the old one: with 19
        // characters put before the quantity, it would otherwise find the same place for ever. A
        // quantity of 50 matches too and keeps its last digit.
        for (size_t at = 0; (at = text.find(i_Before, at)) != std::string::npos; at += i_After.size())
            text.replace(at, i_Before.size(), i_After);
        CurrentTitleData()->GetEntry(ZoName(i_Document))->Parse(text);
    };
    write(PTD_AircraftTraitsLines::c_Key, R"("quantity":5)", R"("discountLabel":10,"quantity":5)");
    const Json written = Json::Parse(all[PTD_EnginesPurchase::c_Key].AsText());
    Json levels = Json::Array();
    for (Json level : written.elements()) {
        level.Set("t", 5);
        // Level 2 alone gets a cs of 0; the others keep theirs. The first picture of the item and
        // the one after Plus show the two cases.
        if (level["lv"].AsInt() == 2) level.Set("cs", 0);
        levels.Append(level);
    }
    CurrentTitleData()->GetEntry(ZoName(PTD_EnginesPurchase::c_Key))->Parse(levels.Write());
    AircraftCurrencyUtility::AddAircraft("p51d", LivePlayer());
    GamePlayFab::Get<PUD_AircraftsTraits>()->Parse(R"([{"id":"p51d","traits":[{"id":"speed","absValue":2.25}]}])");
    auto* traits = Gallery::Load<UIContent_Aircraft_TraitsLine>();
    ASSERT_TRUE(traits);
    traits->SetAircraftId("p51d", "speed");
    traits->ShowImmediate();
    Save("traits_discount");
    traits->HideImmediate();
    auto* items = Gallery::Load<UIContent_AircraftEquipment>();
    ASSERT_TRUE(items);
    items->SetData("fumk2", ItemLines::Of("fumk2").front());
    items->ShowImmediate();
    Save("item_for_tokens");
    for (PushButton* button : items->GetComponentsInChildren<PushButton>(false))
        if (button->name() == "Plus") button->OnClick();
    Save("item_for_silver_and_tokens");
}

} // namespace
} // namespace backend
