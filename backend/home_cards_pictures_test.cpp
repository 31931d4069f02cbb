// Draws what only a host's calendar and settings bring together: several events at home beside the sign for VIP days, several
// wheels, and a trade shop that sells its coins. Into out/gallery/host; look there after a change.
#include "backend/gallery.h"
#include "backend/picture_language.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/season_end_screen.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/home/offer_preview.h"
#include "game/menu/profile/talk_screen.h"
#include "game/menu/store/market.h"
#include "game/menu/store/trade_shop_screen.h"
#include "game/menu/store/wheel_screen.h"
#include "game/player/activities.h"
#include "game/publisher/scripted_store.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/profile/player.h"
#include "game/userdata/store/chests.h"
#include "game/userdata/store/offers.h"

namespace backend {
namespace {
using namespace framework;

// Logs a simulated player into an embedded backend at a fixed date, opens menu screens one after
// another and saves a picture of each, checking between them what the pages and the wallet say.
// The fixture's constructor sets up backend, clock, language and store for one View, and the test
// body runs once for each of the two views at the end. All steps share one player and one set of
// title data, so order counts: data is changed just before the page that reads it is opened, and
// the change stays for the steps after it.
struct View {
    const char* name;
    SystemLanguage language;
    int width, height;
};

class HostPages : public testing::TestWithParam<View> {
protected:
    // Runs once before the first view, so both views draw into the same window and the constructor
    // only has to resize it.
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
    HostPages() {
        GameTime::InitializeMain(&timeSettings);
        // Has to come before the Debug call below: a backend that has not allowed developers
        // leaves such calls without effect, as home_test.cpp shows for currencies.
        backend->AllowDevelopers();
        backend->ServeContent();
        player.now = DateTime(2027, 3, 13, 12);
        player.Login("device");
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
        // Alternates true and false, so six of the twelve matches are flown each way.
        for (int match = 0; match < 12; ++match) player.Fly(match % 2 == 0);
        const auto running =
            CloudScriptResult::Build<ActivitiesRefreshResult>(player.Ask("Activities.refresh").resObject);
        player.LoadTitleData();
        player.Load();
        activities = *running;
        Window::SetSize(GetParam().width, GetParam().height);
        ApplicationLanguage::SetGameLanguage(PictureLanguage(GetParam().language));
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
        // The override is a distance, not a date: from the real clock to the player's, in
        // milliseconds, hence the factor 1000. If the real clock were one hour behind player.now,
        // it would be 3600000.
        GameTime::instance()->EnableOverride((player.now - DateTime::UtcNow()).totalSeconds() * 1000);
        PlatformStore::Set(std::make_unique<ScriptedStore>());
    }
    // Takes back what reaches beyond this object, namely the store, the game time and the
    // preferences, so that the next view does not start with what this one left.
    ~HostPages() override {
        PlatformStore::Set(nullptr);
        GameTime::UninitializeMain();
        Preferences::DeleteAll();
    }
    static void Write(const char* i_Document, const std::string& i_Text) {
        CurrentTitleData()->GetEntry(ZoName(i_Document))->Parse(i_Text);
    }
    // Shows the page at once and lets eight steps of 0.2 pass, so that it has settled before
    // anyone presses or draws. A page that cannot be loaded comes back as null, which is why the
    // callers assert the result first.
    template <class T>
    T* Open() {
        T* page = Gallery::Load<T>();
        if (page) page->ShowImmediate();
        player.Run(8, 0.2);
        return page;
    }
    // Eight more steps let the last change reach the screen before it is drawn. The view's name
    // ends the file name, so "home" becomes host/home_wide or host/home_narrow and the views do
    // not overwrite each other.
    void Save(const std::string& i_Name, const Component* i_Page) {
        player.Run(8, 0.1);
        Gallery::Save("host/" + i_Name + "_" + GetParam().name, i_Page);
    }
    // A button is found by its own name and its parent's together, because names such as "Buy" say
    // too little alone. The first match is clicked and ends the search; without a match the test
    // is marked as failed but goes on.
    void Press(UIContent& i_Page, const char* i_Parent, const char* i_Button) {
        for (PushButton* button : i_Page.GetComponentsInChildren<PushButton>(false))
            if (button->name() == i_Button && button->transform().parent()->object().name() == i_Parent)
                return button->OnClick();
        ADD_FAILURE() << "no button " << i_Parent << "/" << i_Button;
    }
    // Members are built from top to bottom and destroyed in reverse, so the log capture outlasts
    // the others, and the backend has to stand before the player that is made from it.
    LogCapture silence;
    UIManagerSettings settings;
    GameTimeSettings timeSettings;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    ActivitiesRefreshResult activities;
};

TEST_P(HostPages, AreReadable) {
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    Write("VIPData", R"([{"showAsOffer": true, "offerAssetKey": "vip", "mods": "vip_silver|vip_chests|vip_time"}])");
    // The count is taken before the loop because the loop appends to the same list. The copies are
    // active milestone events too, so a loop up to the growing size would copy its own copies
    // without end.
    const size_t own = activities.statuses.size();
    for (size_t i = 0; i < own; ++i)
        for (const char* other : {"ships_90", "duels_90"}) {
            // A copy and not a reference, since push_back may move the list's storage. An active
            // milestone event ends up in the list three times: as itself, as ships_90 and as
            // duels_90.
            Activity activity = activities.statuses[i];
            if (activity.type != ActivityType::MilestoneEvent || activity.state != ActivityState::Active) continue;
            activity.id = other;
            activities.statuses.push_back(activity);
        }
    ApplicationContext::userMain()->activities().Take(activities);
    auto* home = Open<UIContent_MainMenu>();
    ASSERT_TRUE(home);
    Save("home", home);
    Offer offer{.offerId = 5, .chainId = 5, .translationKey = "blueprints"};
    offer.hangarPreviewUrl = "assets/offers/none.jpg";
    offer.priceTag = PTD_OfferPrices::c_Free;
    // The offer began a minute ago and lasts two more hours, so it is running at the player's
    // time.
    offer.startTime = player.now.AddSeconds(-60);
    offer.endTime = player.now.AddSeconds(7200);
    offer.color = Color(0.5f, 0.77f, 1);
    GamePlayFab::Get<PUD_Offers>()->Update({.list = {offer}});
    // The home screen is already open, so it has to be told to look at the new offer.
    home->Refresh();
    const auto* card = home->GetComponentInChildren<UIElement_OfferPreview>(true);
    EXPECT_TRUE(card && card->object().activeSelf());
    Save("home_offer", home);
    home->HideImmediate();

    const int64_t now = player.now.unixSeconds();
    Chests held;
    // One slot for each state: a chest not yet started, one being unlocked with 7000 seconds to
    // go, one whose time ran out 9 seconds ago, and an empty place.
    held.slots = {{.slot = 1, .chestId = "chest_small", .playerTierWhenReceived = 1},
                  {.slot = 2,
                   .chestId = "chest_big",
                   .playerTierWhenReceived = 2,
                   .endTimestamp = now + 7000,
                   .timeScale = 0.75f,
                   .bIsUnlockStarted = true},
                  {.slot = 3, .chestId = "chest_small", .endTimestamp = now - 9, .bIsUnlockStarted = true},
                  {.slot = 4}};
    GamePlayFab::Get<PUD_Chests>()->Update(held);
    auto* chests = Open<UIContent_Chests>();
    ASSERT_TRUE(chests);
    Press(*chests, "Screen", "B");
    Save("chests", chests);
    chests->HideImmediate();

    // After the last free spin the button with a price stands under the same cursor.
    auto* weekend = Open<UIContent_WheelOfFortune>();
    ASSERT_TRUE(weekend);
    // Clicks, then waits until the purchase is through and the disc stands still. The limit of 400
    // steps of 0.1 keeps a wheel that does not stop from hanging the test.
    auto spin = [&](const char* i_Parent, const char* i_Button) {
        Press(*weekend, i_Parent, i_Button);
        const auto* disc = weekend->GetComponentInChildren<UIElement_WheelOfFortune>(true);
        for (int i = 0; i < 400 && (Purchase::IsRunning() || disc->IsSpinning()); ++i) player.Run(1, 0.1);
    };
    for (int i = 0; i < 3; ++i) spin("Buttons", "Free");
    const int32_t gold = LivePlayer().Balance(Currency::Gold);
    // Comes straight after the last of the three free spins, with no time between, so it must cost
    // nothing.
    spin("One", "Buy");
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), gold) << "that click meant a free one";
    // After 0.6 more the same button counts as meant. The two clicks that follow have no step
    // between them, and the balance may fall by 15 once, not by 30.
    player.Run(6, 0.1);
    Press(*weekend, "One", "Buy");
    spin("One", "Buy"); // a double click
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), gold - 15);
    Save("wheel_won", weekend);
    weekend->HideImmediate();

    Json wheels = Json::Array();
    // All six wheels began an hour ago and end one to six days from now, so they run at the same
    // time and differ in id, priority and end.
    for (int i = 0; i < 6; ++i)
        wheels.Append(Json::Object(
            {{"id", "wheel_" + std::to_string(i)},
             {"translationKey", "weekend"},
             {"priority", i},
             {"dateRange", DateRange(player.now.AddSeconds(-3600), player.now.AddSeconds(86400.0 * (i + 1))).ToJson()},
             {"segments", Json::Array({Json::Object(
                              {{"tierRange", Json::Object({{"from", 0}, {"to", 10}})}, {"rewardsId", "weekend"}})})}}));
    Write("WheelEvents", wheels.Write());
    for (const auto& content : *GamePlayFab::Get<PTD_WheelRewards>())
        const_cast<PTD_WheelRewardsEntry&>(*content).specialReward.reward = Reward(Currency::Silver, 25000);
    auto* wheel = Open<UIContent_WheelOfFortune>();
    ASSERT_TRUE(wheel);
    Press(*wheel, "Toggles", "B");
    Save("wheels", wheel);
    wheel->HideImmediate();

    // The market does not lead to chests that nobody may buy.
    auto leadsToChests = [] {
        const std::vector<const MarketPage*> pages = MarketPage::Open();
        const auto gold = std::ranges::find(
            pages, "gold", [](const MarketPage* i_Page) { return std::string(i_Page->options().name); });
        return gold != pages.end() && std::ranges::any_of((*gold)->options().goods(), [](const MarketGood& i_Good) {
                   return i_Good.title == QLocalization::Get("market_gold_chests");
               });
    };
    EXPECT_TRUE(leadsToChests());
    // Level 99 is far above the level 12 that the player was raised to, so the feature is closed
    // to him.
    GamePlayFab::Get<PTD_FeaturesFlags>()->Patch("ChestsShop", {}, FeatureConditions{.minLevel = 99});
    EXPECT_FALSE(leadsToChests());

    // Longer lists than the game's own.
    const std::string eventId = GamePlayFab::Get<PUD_MilestoneEvents>()->GetByIndex(0)->id;
    auto& stages = const_cast<MilestoneEvent::Segment*>(MilestoneEventsUtility::GetSegment(eventId))->stages;
    while (stages.size() < 6) stages.push_back(stages[stages.size() % 3]);
    // Not through Open, which would show the page before it knows its event.
    auto* page = Gallery::Load<UIContent_MilestoneEvent>();
    page->SetMilestoneEventId(eventId);
    page->ShowImmediate();
    Save("stages", page);
    page->HideImmediate();

    auto season = std::make_shared<PUD_LeaguesSeason>(PUD_LeaguesSeason{.id = "merlin_1", .bEnded = true});
    season->end = {.rankTrophies = 130, .fame = 140};
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        if (season->end->aircrafts.size() < 10) season->end->aircrafts.push_back({aircraft->id, 140, 126});
    // A single step brings the page up; it is then looked up among the visible ones, since Tell
    // does not hand it out.
    UIContent_LeaguesSeasonEnd::Tell(season).Step();
    Save("season_end", UIManager::GetVisibleContentMain<UIContent_LeaguesSeasonEnd>(true));
    UIContent_LeaguesSeasonEnd::Dismiss();

    // More chests than the page has places for.
    auto& event = const_cast<PTD_TradeShopEvent&>(*TradeShopUtility::GetCurrent()->event);
    event.chests.push_back(event.chests.back());
    auto* shop = Open<UIContent_TradeShop>();
    ASSERT_TRUE(shop);
    // One good more than there are chests, however many the document lists.
    EXPECT_EQ(shop->GetComponentsInChildren<UIElement_MarketGood>(false).size(), event.chests.size() + 1);
    Save("shop", shop);
    Press(*shop, "Big", "Details");
    Save("shop_details", shop);
    EXPECT_TRUE(shop->ClosePanel());
    Press(*shop, "Coins", "More");
    Save("shop_coins", shop);
    EXPECT_TRUE(shop->ClosePanel());
    // The panel was closed by the call before, so there is nothing left to close and the answer is
    // false.
    EXPECT_FALSE(shop->ClosePanel());
    shop->HideImmediate();

    GamePlayFab::Get<PUD_VipChat>()->Update({VipChatStatus::Requested});
    auto* talk = Open<UIContent_Inbox_VipChat>();
    ASSERT_TRUE(talk);
    Press(*talk, "Asked", "Read");
    Save("talk_terms", talk);
    EXPECT_TRUE(talk->ContentBackNavigation());
    talk->HideImmediate();
}
// The view's name also becomes the end of the test's name, so it must be unique and made of
// letters, digits or underscores. The pair covers 16:9 in English and 4:3 in German.
INSTANTIATE_TEST_SUITE_P(Screens, HostPages,
                         testing::Values(View{"wide", SystemLanguage::English, 1920, 1080},
                                         View{"narrow", SystemLanguage::German, 1440, 1080}),
                         [](const auto& i_View) { return i_View.param.name; });

} // namespace
} // namespace backend
