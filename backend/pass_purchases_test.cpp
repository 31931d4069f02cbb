// What the pass sells, as a player buys it: on its page in the running menu.
#include "backend/simulated_game.h"
#include "engine/files/files.h"
#include "framework/runtime/localization.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/events/battle_pass_screen.h"
#include "game/meta/store/reward_display.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// The constructor plays the way to the page: the first battle counts as done, the level is raised
// to 16, the activities are refreshed, and then the button of the home screen is used as a player
// would. Each test gets a game of its own that has come this far.
struct PassPage : SimulatedGame {
    PassPage() : SimulatedGame("Client_Menu", true) {
        server->AllowDevelopers();
        // The clock stands still at one moment, so what depends on the date does not change with
        // the day on which the tests run.
        SetClock([] { return DateTime(2027, 3, 10, 12); });
        Preferences::SetInt("first_battle_already_done", 1);
        EXPECT_FALSE(RunToPopup());
        KnowAllFeatures();
        Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 16}}));
        Do("Activities.refresh");
        const HomeButton* button = HomeButton::Find("battle_pass");
        // A missing or closed button is no failure here; the page then stays away, which a test
        // finds out by asserting Page() before it uses it.
        if (button && button->IsOpen()) button->options().open(Menu());
        for (int i = 0; i < 100 && !Page(); ++i) world.Run(1);
    }
    bool IsThere() override { return UIManager::GetVisibleContentMain<UIContent>(false) && Menu().bRunning(); }
    static Menu_MainMenu& Menu() { return *FindComponent<Menu_MainMenu>(); }
    static UIContent_BattlePass* Page() { return UIManager::GetVisibleContentMain<UIContent_BattlePass>(true); }
    static const BattlePass& Own() { return *GamePlayFab::Get<PUD_BattlePass>(); }
    static int Gold() { return LivePlayer().Balance(Currency::Gold); }
    // The difference is booked, not the sum, and it may be negative: from 1000 to 100 it adds
    // -900. The assertion leaves only this function, so the test itself goes on after a failure.
    void SetGold(int i_Gold) {
        Do("Currencies.Debug.add", Json::Object({{"currencyId", "vcp"}, {"amount", i_Gold - Gold()}}));
        ASSERT_EQ(Gold(), i_Gold);
    }
    // What the popup said that the button brought; it is answered.
    std::string Buy(const char* i_Button, const char* i_Answer) {
        // An empty answer means that no popup came within the patience. The text has to be
        // gathered before the answer is pressed, because that ends the popup; the turns afterwards
        // give its consequences time to happen.
        Press(*Page(), i_Button);
        for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
        std::string said;
        if (!VisiblePopup()) return said;
        // Each label ends with a line break, so a caller can look for a whole line and not just
        // for a part of one.
        for (TextLabel* label : VisiblePopup()->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
        Press(*VisiblePopup(), i_Answer);
        for (int i = 0; i < 30; ++i) world.Run(1);
        return said;
    }
};

TEST_F(PassPage, SaysWhatTheExtendedSideSaves) {
    ASSERT_TRUE(Page());
    auto sticker = [](const std::string& i_Button) {
        return Page()->object().Find("Screen/Room/Rewards/Row/" + i_Button + "/Sticker");
    };
    const int premium = BattlePassUtility::GetPremiumPrice(false), extended = BattlePassUtility::GetPremiumPrice(true);
    // One step is taken to be as large as the first reward demands.
    const int steps = BattlePassUtility::GetStepsAhead() * BattlePassUtility::GetSegment()->rewards[0].pointsToUnlock;
    const int apart = premium + BattlePassUtility::ConvertPointsToVcp(steps);
    // The price is rounded up so that the saving is rounded down. With 120 for premium, 200 for
    // extended and, say, 150 for the steps, apart is 270: (20000 + 269) / 270 gives 75, so 25 is
    // expected where the exact saving is 25.9.
    const std::string saved = std::to_string(100 - (100 * extended + apart - 1) / apart); // rounded down
    ASSERT_TRUE(sticker("Extended")->activeInHierarchy());
    EXPECT_NE(sticker("Extended")->Find("Label")->GetComponent<TextLabel>()->text().find(saved), std::string::npos);
    EXPECT_FALSE(sticker("Premium")->activeSelf()) << "it saves nothing";
}

TEST_F(PassPage, SellsAllThatItOffersAndAsksFirst) {
    ASSERT_TRUE(Page());
    SetGold(1000);
    // All three are refused first, and the balance must stay at 1000 each time; so the purchases
    // below start from a known sum.
    for (const char* button : {"Next", "Premium", "Extended"}) {
        EXPECT_NE(Buy(button, "Negative"), "") << button << " spends gold without a question";
        EXPECT_EQ(Gold(), 1000) << button;
    }
    // The price has to be read before the purchase, which moves the points on and with them the
    // distance to the next reward.
    const int next = BattlePassUtility::ConvertPointsToVcp(BattlePassUtility::GetPointsToNextReward());
    ASSERT_GT(next, 0);
    const std::string step =
        RewardDisplay::GetNameAndAmount(UIReward(*BattlePassUtility::GetSegment()->rewards[0].freeReward));
    EXPECT_NE(Buy("Next", "Positive").find(step), std::string::npos) << step;
    EXPECT_EQ(Gold(), 1000 - next);
    EXPECT_EQ(Own().points, BattlePassUtility::GetSegment()->rewards[0].pointsToUnlock);

    // A copy is kept, as it is needed after the popup has been answered.
    const Reward first = *BattlePassUtility::GetSegment()->rewards[0].premiumReward;
    const std::string said = Buy("Premium", "Positive");
    EXPECT_NE(said.find(RewardDisplay::GetNameAndAmount(UIReward(first))), said.npos) << said;
    EXPECT_EQ(Gold(), 1000 - next - 120);
    EXPECT_TRUE(Own().IsPremium());

    // Both numbers are taken while only the premium side is owned, since the purchase of the
    // extended one changes what can be claimed.
    const int reached = BattlePassUtility::GetNumRewardsToClaim();
    const size_t promised = BattlePassUtility::GetRewardsOfPremium(true).size();
    EXPECT_GT(promised, 3u);
    Buy("Extended", "Positive");
    // Premium has cost 120 already, so the extended side takes only 80 more: 120 + 80 = 200 for
    // both together.
    EXPECT_EQ(Gold(), 1000 - next - 200) << "the rest of its price";
    EXPECT_GE(BattlePassUtility::GetNumRewardsToClaim(), reached + 6);
}

// A host may sell the premium side only together with its steps, or not at all.
TEST_F(PassPage, UnlocksAPremiumTaskWithWhatIsSold) {
    ASSERT_TRUE(Page());
    // It stops at the first group with a locked task and leaves that group open, so that the
    // button of the task can be pressed afterwards. The result tells whether this button has a
    // text, that is, whether something is offered.
    auto showLockedTask = [&] {
        Press(*Page(), "Tasks");
        for (auto* group : Page()->GetComponentsInChildren<UIElement_TaskGroupToggle>(false)) {
            group->GetComponent<PushButton>()->OnClick();
            world.Run(3);
            for (auto* row : Page()->GetComponentsInChildren<UIElement_Task>(false))
                if (row->data().interactionState == UIElement_Task::InteractionState::Unaccessible)
                    return !row->data().lockedButtonText.empty();
        }
        // Without this failure the last check of the test, which expects false, would also pass
        // when no locked task was found at all.
        ADD_FAILURE() << "no task needs the premium side";
        return false;
    };
    BattlePassConfig& config = *GamePlayFab::Get<PTD_BattlePassConfig>();
    // A price of 0 takes the premium side alone off sale, so the task must offer the extended one.
    // The popup is answered with no, which keeps the task locked for the second half.
    config.premiumPrice = 0;
    ASSERT_TRUE(showLockedTask());
    const std::string extended = QLocalization::Format("battle_pass_extended", BattlePassUtility::GetStepsAhead());
    EXPECT_NE(Buy("Button", "Negative").find(extended), std::string::npos);
    config.extendedPremiumPrice = 0;
    EXPECT_FALSE(showLockedTask());
}

TEST_F(PassPage, SaysThatGoldIsMissingAndEscapeOnlyCloses) {
    ASSERT_TRUE(Page());
    // The premium side costs 120, so 20 are missing; this is the number that the second popup must
    // name.
    SetGold(100);
    const std::string offered = Buy("Premium", "Positive"); // also who lacks the gold learns what it would bring
    EXPECT_NE(offered.find(QLocalization::Get("battle_pass_store_rewards_line")), offered.npos) << offered;
    for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    auto* missing = UIManager::GetVisibleContentMain<UIContent_Popup_NeedCurrency>(true);
    ASSERT_TRUE(missing);
    std::string said;
    for (TextLabel* label : missing->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
    // The line breaks on both sides demand a label that says 20 and nothing else; a price of 120
    // would not do.
    EXPECT_NE(said.find("\n20\n"), said.npos) << said;
    missing->ContentBackNavigation();
    world.Run(10);
    EXPECT_FALSE(VisiblePopup());
    EXPECT_EQ(MarketUtility::ShownPage(), "");
    EXPECT_EQ(Gold(), 100);
}

TEST_F(PassPage, APublisherHearsWhyOneGoesToTheMarket) {
    // These settings name only this very machine as the receiver, and the messages are read from
    // the outbox below.
    const std::string settings = Files::Join(Files::persistentData(), "publisher.xml");
    Files::Write(settings,
                 "<PublisherSettings><environments><environment id=\"tracking\" appName=\"air\" "
                 "url=\"http://127.0.0.1:1/\"/></environments></PublisherSettings>");
    Publisher::UseSettings(settings);
    Publisher::SetConsent(true);
    Outbox::Wait();
    server->ChangePlayer(ApplicationContext::userMain()->playerPlayFabId(),
                         [](PlayerState& p) { p.SetStatistic("TotPlayedBattles", 5); }); // the market is open
    Do("Handlers.forceProcessNotifications");
    SetGold(100);
    Buy("Premium", "Positive");
    for (Patience patience(100); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    ASSERT_TRUE(VisiblePopup());
    // The second popup, about the missing gold, is the one that leads on to the market.
    Press(*VisiblePopup(), "Positive");
    for (int i = 0; i < 100 && MarketUtility::ShownPage().empty(); ++i) world.Run(1);
    EXPECT_EQ(MarketUtility::ShownPage(), "gold");
    std::vector<int> windows;
    // The messages are only read here: the callback notes the window of each click and returns
    // false.
    Outbox::ChangeEach([&](Json& io_Message) {
        for (const Json& column : io_Message["params"]["event"][1]["col"].elements())
            if (column["n"].AsText() == "ui_click_window_id") windows.push_back(column["v"].AsInt());
        return false;
    });
    // Outbox and publisher are shared by the whole process, so messages, settings and consent are
    // put back before the result is checked.
    Outbox::ForgetAll();
    Publisher::UseSettings("content/settings/publisher.xml"); // the next player is not asked
    Publisher::SetConsent(false);
    // Number and order count too: first the popup without gold, then the store that was reached
    // from it.
    EXPECT_EQ(windows,
              (std::vector{int(UiClickWindow::NoCurrencyPopupHC), int(UiClickWindow::StoreFromNoCurrencyPopupHC)}));
}

} // namespace
} // namespace backend
