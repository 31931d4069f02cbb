// Offers and chests under a real hand: what a click at home leads to, and what a film that was cut short or not paid leaves behind.
#include "backend/hands_on_menu.h"
#include "game/common/game_time.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/matchmaking/matchmaking_screen.h"
#include "game/menu/store/film_screen.h"
#include "game/menu/store/market.h"
#include "game/menu/store/offers.h"
#include "game/player/squadron_local.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/store/offers.h"

namespace backend {
namespace {
using namespace framework;
using namespace game;

// Drives the offers, chest and film screens as a player would, by pressing named buttons and
// letting the simulated world run on, then checks which screens and buttons remain. The helpers
// hold the steps that tests share: opening the offers from the home button, opening a chest up to
// its rewards, and losing the line while a film is to be paid. Offers are written straight into
// PUD_Offers, so a test decides which there are. Screens need world.Run after a press before their
// state can be read.
struct MarketHands : HandsOnMenu {
    void OpenOffersFromHome() {
        // The button is looked up by name at each call and runs its own open action, so the choice
        // between a popup and the market page stays with the game.
        HomeButton::Find("offers")->options().open(*Menu());
        world.Run(5);
    }
    // The start lies a minute back, so the offer is already running, and the end is counted from
    // now: 20 hours give now plus 72000 seconds. The same id serves as offer and as chain, so each
    // offer made here stands alone.
    static Offer FreeOffer(int64_t i_Id, const char* i_Kind, double i_Hours) {
        const DateTime now = GameTime::utcNowMain();
        Offer made{.offerId = i_Id, .chainId = i_Id, .translationKey = i_Kind};
        made.priceTag = PTD_OfferPrices::c_Free;
        made.startTime = now.AddSeconds(-60);
        made.endTime = now.AddSeconds(i_Hours * 3600);
        return made;
    }
    // Gives null if no chest could be started, so callers assert on the result before they use it.
    // The long run at the end gives the rewards time to play out before the film button is looked
    // for.
    UIContent_Rewards* OpenChest() {
        auto* chests = StartChest();
        if (!chests) return nullptr;
        Press(*chests, "A");
        Press(*chests, "OpenNow");
        auto* rewards = Await<UIContent_Rewards>();
        world.Run(300);
        return rewards;
    }
    static bool HasFilm(const UIContent_Rewards& i_Rewards) {
        // activeSelf is the object's own switch, whatever its parents are set to.
        return i_Rewards.object().Find("Screen/Film")->activeSelf();
    }
    bool LosesTheLineAfterAFilm(UIContent_Rewards& i_Rewards) { // and is asked whether to try again
        Press(i_Rewards, "Film");
        // Set once the film has begun and before it ends, so that the claim that follows it finds
        // no line.
        line->Break("ApplyChestAdsRewardsBonus", FaultyTransport::Fault::NoLine, 4); // the game repeats by itself
        // Up to 2000 steps of 0.1 let the film play out. The loop stops at the first popup, and
        // the return value tells that apart from running out of steps.
        for (int i = 0; i < 2000 && !VisiblePopup(); ++i) world.Run(1, 0.1);
        return VisiblePopup();
    }
};

TEST_F(MarketHands, TheOffersAtHomeHideNoneOfThem) {
    GoHome();
    // The offer that ends later stands first in the list, so the order expected below can't come
    // from the list itself.
    GamePlayFab::Get<PUD_Offers>()->Update({.list = {FreeOffer(901, "vip", 300), FreeOffer(902, "cards", 20)}});
    for (int64_t expected : {902, 901}) { // the one that can't wait comes first
        // The time on the button has to belong to the offer that the next click opens: first 902,
        // then 901.
        EXPECT_EQ(HomeButton::Find("offers")->options().ends(),
                  GamePlayFab::Get<PUD_Offers>()->GetById(expected)->endTime);
        OpenOffersFromHome();
        auto* popup = UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true);
        ASSERT_TRUE(popup);
        // The mark is kept per offer id: after the first round 902 has one, and 901 is next.
        EXPECT_TRUE(AccountPreferences::IsMarked("offers_seen", std::to_string(expected)));
        popup->ContentBackNavigation();
        world.Run(5);
    }
    OpenOffersFromHome();
    EXPECT_EQ(MarketUtility::ShownPage(), "offers") << "both were kept for later: there he chooses";
}

TEST_F(MarketHands, AFilmForMoreOfAChestIsSeenOnce) {
    auto* rewards = OpenChest();
    ASSERT_TRUE(rewards);
    auto film = [] { return UIManager::GetVisibleContentMain<UIContent_Film>(true); };
    ASSERT_TRUE(HasFilm(*rewards));
    Press(*rewards, "Film");
    ASSERT_TRUE(film());
    // Leaving the film before its end must neither pay nor use it up.
    film()->ContentBackNavigation();
    world.Run(5);
    EXPECT_TRUE(HasFilm(*rewards)) << "he may begin it again";

    ASSERT_TRUE(LosesTheLineAfterAFilm(*rewards));
    EXPECT_FALSE(film());
    // Declining to try again keeps the claim open, as nothing was granted yet.
    Press(*VisiblePopup(), "Negative");
    world.Run(10);
    EXPECT_TRUE(HasFilm(*rewards));
    // The second press has to settle the claim for the film already watched, without playing
    // another, and then the button goes.
    Press(*rewards, "Film");
    world.Run(60);
    EXPECT_FALSE(film()) << "he has seen it";
    EXPECT_FALSE(HasFilm(*rewards));
}

TEST_F(MarketHands, AFilmForMoreOfAChestIsNotOfferedWithOtherRewards) {
    auto* rewards = OpenChest();
    ASSERT_TRUE(rewards);
    ASSERT_TRUE(LosesTheLineAfterAFilm(*rewards));
    // Other rewards take over the same screen while the question about the lost claim is still
    // open.
    UIContent_Rewards::ShowRewards("", {Reward(Currency::Silver, 10)}, {});
    // Declined only now, when bringing the film button back would put it beside rewards that it
    // doesn't belong to.
    Press(*VisiblePopup(), "Negative");
    world.Run(10);
    EXPECT_FALSE(HasFilm(*rewards));
}

TEST_F(MarketHands, NothingOfTheMarketStaysBeforeTheSearchWithAFriend) {
    GoHome();
    GamePlayFab::Get<PUD_Offers>()->Update({.list = {FreeOffer(901, "vip", 300)}});
    MarketUtility::Show("offers");
    UIContent_Offers_Popup_Advanced::Open(901);
    world.Run(5);
    ASSERT_TRUE(UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true));
    // The lobby and its ticket are put in directly, so no second player is needed before the match
    // is requested.
    ApplicationContext::userMain()->squadron().UpdateLobby(SquadronLobbyInfo{.id = "lobby", .ticketId = "ticket"});
    Menu()->RequestLobbyMatch();
    ASSERT_TRUE(Await<UIContent_Matchmaking>());
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true));
    EXPECT_EQ(MarketUtility::ShownPage(), "");
}

TEST_F(MarketHands, TheGiftsComeAndGoWithTheTrophiesBesideThem) {
    auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>();
    bar->ShowImmediate();
    const SceneObject* gifts = nullptr;
    // The search takes in hidden children too, as the gifts may be switched off at this point.
    for (const HoverTip* tip : bar->GetComponentsInChildren<HoverTip>(true))
        if (tip->name() == "Gifts") gifts = &tip->object();
    ASSERT_TRUE(gifts);
    // The second true shows that the gifts come back after they were hidden.
    for (const bool bAtHome : {true, false, true}) {
        bar->SetState({.bTrophies = bAtHome});
        EXPECT_EQ(gifts->activeSelf(), bAtHome);
    }
}

TEST_F(MarketHands, WhoGetsAnAircraftInTheMarketFindsItsCardsOnItsPage) {
    GoHome();
    const std::string id = "p51d";
    // An aircraft owned from the start would make the unlock below prove nothing.
    ASSERT_FALSE(ApplicationContext::userMain()->IsOwnedAircraft(id));
    Menu()->OpenAircrafts(id, 0);
    world.Run(20);
    auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true);
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->currentState().aircraftId, "");
    MarketUtility::Show("silver");
    world.Run(10);
    // A copy, taken before the unlock, so that the bar's later state can be compared with it.
    const UIContent_TopBar::State inMarket = bar->currentState();
    Do("DebugUnlockAircraft", Json::Object({{"aircraftId", id}}));
    world.Run(10);
    // The aircraft's page lies under the market, and its new owner's state must not reach the bar
    // until the market closes.
    EXPECT_TRUE(bar->currentState() == inMarket);
    MarketUtility::Close();
    world.Run(10);
    EXPECT_EQ(bar->currentState().aircraftId, id);
}

} // namespace
} // namespace backend
