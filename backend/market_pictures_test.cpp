// The pages of the market as players see them, in out/gallery/market: look there after a change.
#include "backend/gallery.h"
#include "backend/picture_language.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/summary_screen.h"
#include "game/menu/store/film_screen.h"
#include "game/menu/store/gift_codes_popup.h"
#include "game/menu/store/market.h"
#include "game/menu/store/offers.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Draws the market's pages, offers, films and rewards into picture files, using a simulated player
// on a backend that keeps its data in memory. Where a test needs riches or special offers, it
// allows developers, runs a backend function made for it, and loads the player again so that the
// client knows of the change. Then it shows a screen and calls Save, which lets the screen settle
// first. Language and preferences are global, so the constructor sets them and the destructor puts
// them back. The destructor also fails a test whose log says that something could not be loaded.
class GalleryOfTheMarket : public testing::Test {
protected:
    explicit GalleryOfTheMarket(SystemLanguage i_Language = SystemLanguage::English) {
        // What an earlier test stored must not show in the pictures. The language is chosen before
        // the localization is set up a few lines below, which needs to know it.
        Preferences::DeleteAll();
        ApplicationLanguage::SetGameLanguage(PictureLanguage(i_Language));
        player.Login("device");
        DrawnTests::OpenWindow();
        Window::SetSize(1600, 900);
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
    }
    ~GalleryOfTheMarket() override {
        // npos means that the words were not found. The check runs after the test's body, so it
        // covers what was logged while the pictures were made.
        for (const LogLine& line : silence.lines)
            EXPECT_EQ(line.text.find("could not be loaded"), line.text.npos) << line.text;
        ApplicationLanguage::SetGameLanguage(SystemLanguage::English);
        Preferences::DeleteAll();
    }
    void Save(const std::string& i_Name) {
        player.Run(30); // until what fades in is there
        Gallery::Save("market/" + i_Name);
    }
    // Declared first, so it is built before the backend and the player and destroyed after them,
    // and catches what they log.
    LogCapture silence;
    UIManagerSettings settings;
    GameTimeSettings time;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    // Takes the backend, so it has to stay declared after it: members are built in the order of
    // their declaration.
    SimulatedPlayer player{backend};
};

TEST_F(GalleryOfTheMarket, AFilm) {
    // Stays empty until the film gives its answer, which keeps "no answer yet" apart from "not
    // watched".
    std::optional<bool> watched;
    Ads::Watch(AdsPlacementType::Chests, [&](bool i_bWatched) { watched = i_bWatched; });
    // 100 steps of 0.04 come to 4, which is in the middle of the film. The 200 steps further down
    // add 8 more and bring it to its end.
    player.Run(100, 0.04);
    Save("film");
    // An optional counts as false while it is empty, so this says that the callback hasn't run,
    // not that it said no.
    EXPECT_FALSE(watched);
    player.Run(200, 0.04);
    EXPECT_EQ(watched, true);
}

// Rich in everything, and a VIP.
const Function s_ReadyForAll(
    "Test.readyForAll",
    [](Call& call) {
        call.state.SetStatistic("Exp", 1000000);
        call.state.SetStatistic("TotPlayedBattles", 50);
        // ChangeBalance takes a difference, so these amounts come on top of what the account
        // already has.
        call.player.ChangeBalance(Currency::Gold, 12345);
        call.player.ChangeBalance(Currency::SalvageCoins, 150);
        call.state.Get<PUD_Fame>().Change([](Fame& o_Fame) { o_Fame.value = 180; });
        call.state.Get<PUD_UnlockedTiers>().Change([](auto& o_Tiers) { o_Tiers.highestUnlockedTier = 1; });
        VipUtility::Grant("vip_7", call.state, call.now);
    },
    Function::Caller::Developer);

TEST_F(GalleryOfTheMarket, AllPages) {
    // Test.readyForAll is for developers, so they have to be allowed before it is called.
    backend->AllowDevelopers();
    GameTime::InitializeMain(&time);
    // The player's clock is taken from the game's, which must be set up first. Otherwise what runs
    // out would be judged by two different times.
    player.now = GameTime::utcNowMain();
    player.LoadTitleData();
    auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>();
    struct : Tracked {
    } ears;
    bar->onFeatureSelectedEvent().Subscribe(&ears, [](const HomeButton&) {});
    bar->ShowImmediate();
    // The beginner comes first, because the riches given in the second round are not taken back.
    for (const char* state : {"beginner", "rich"}) {
        // One side is made a string so that the texts are compared and not two pointers.
        if (state == std::string("rich")) {
            player.Do("Test.readyForAll");
            player.Load();
        }
        // Asked anew in each round, as the pages that are open may depend on the account.
        for (const MarketPage* page : MarketPage::Open()) {
            MarketUtility::Show(page->options().name);
            Save(std::string(state) + "_" + page->options().name);
        }
    }
    // The height stays the same, so the widths give ratios of about 1.33 and 2.22, on either side
    // of the usual 1.78.
    for (const auto& [width, height] : {std::pair(1200, 900), std::pair(2000, 900)}) { // narrow and wide screens
        Window::SetSize(width, height);
        player.Run(3);
        for (const char* page : {"conversion", "gold"}) {
            MarketUtility::Show(page);
            Save(std::string(page) + "_" + std::to_string(width));
        }
    }
    Window::SetSize(1600, 900);
    player.Run(3);
    // The account has 180 fame from Test.readyForAll, so 400 leaves 220 missing and the popup has
    // a reason to appear.
    NeedCurrency::ShowIfMissing({Currency::Fame, 400});
    Save("missing");
    // Taken away at once, or it would still be in the picture of the gift code popup.
    if (auto* popup = UIManager::GetVisibleContentMain<UIContent_Popup_NeedCurrency>(false)) popup->HideImmediate();
    UIContent_GiftCodes_Popup::Ask();
    Save("code");
}

// One as the game makes it, and one with all that a host can put on it.
const Function s_Offers(
    "Test.offers",
    [](Call& call) {
        Offer plain;
        plain.offerId = plain.chainId = 1;
        plain.translationKey = "cards";
        plain.startTime = call.now;
        plain.endTime = call.now.AddSeconds(86400);
        plain.rewards = {Reward("fumk2", Reward::Type::SpecificAircraftCard, 40)};
        plain.bIsFirstRewardHighlighted = true;
        // The tag is a base that stands for the currency plus the amount, here 50.
        plain.priceTag = PTD_OfferPrices::c_Gold + 50;
        plain.offerDiscount = 45;
        plain.stickerPosition = OfferStickerPosition::Right;
        plain.buttonColorSetId = "button_green";
        // Starts as a copy, so what isn't set again stays as in the plain offer, such as the
        // discount of 45. Rewards are added to the copied ones: one card entry, two currencies and
        // one consumable make four.
        Offer full = plain;
        full.offerId = full.chainId = 2;
        for (const Currency::Kind kind : {Currency::Silver, Currency::Gold}) full.rewards.emplace_back(kind, 300);
        full.rewards.emplace_back("pack_mixed", Reward::Type::Consumable, 1);
        full.offerValue = 3;
        full.stickerPosition = OfferStickerPosition::Left;
        full.stickerScale = 1.2f;
        full.stickerPercentage = 50;
        Offer chain = plain; // longer than the game's own, and in the middle
        chain.offerId = 31;
        chain.chainId = 30;
        chain.bannerTranslationKey = "offers_blueprints_name";
        chain.color = Color(0.5f, 0.77f, 1);
        // The steps get the ids 30 to 34 and the items step_0 to step_4. The third alone has a
        // sticker discount, so both looks are in one picture.
        for (int i = 0; i < 5; ++i) {
            Offer step = chain;
            step.offerId = 30 + i;
            step.ostrelItemId = "step_" + std::to_string(i);
            step.stickerDiscount = i == 2 ? 60 : 0;
            chain.chain.push_back(step);
        }
        // Matches the second step, as the offer's id 31 does too. That step is therefore the one
        // on sale, which the test expects to be selected.
        chain.ostrelItemId = "step_1";
        // Replaces the whole list, so offers that the account had before don't get into the
        // pictures.
        call.state.Get<PUD_Offers>().Change([&](Offers& o_Offers) { o_Offers.list = {plain, full, chain}; });
    },
    Function::Caller::Developer);

TEST_F(GalleryOfTheMarket, Offers) {
    backend->AllowDevelopers();
    GameTime::InitializeMain(&time);
    player.now = GameTime::utcNowMain();
    player.LoadTitleData();
    player.Do("Test.offers");
    player.Load();
    for (const int id : {1, 2}) {
        UIContent_Offers_Popup_Advanced::Open(id);
        Save("offer_" + std::to_string(id));
        auto* popup = UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true);
        ASSERT_TRUE(popup);
        // The popup is closed and given a few steps to go, so that the next offer is drawn without
        // it.
        popup->HideImmediate();
        player.Run(3);
    }
    // A chain can be looked at step by step, and its button leads back to the one on sale.
    UIContent_Offers_Popup_Advanced::Open(31);
    player.Run(3);
    auto* popup = UIManager::GetVisibleContentMain<UIContent_Offers_Popup_Advanced>(true);
    ASSERT_TRUE(popup);
    // Hidden children are left out, so the count below is of the steps that have a place on the
    // screen.
    const auto steps = popup->GetComponentsInChildren<UIElement_OfferStep>(false);
    ASSERT_EQ(steps.size(), 5u) << "all steps have a place";
    auto isSelected = [&](size_t i_Step) { return steps[i_Step]->object().Find("Selected")->activeSelf(); };
    EXPECT_TRUE(isSelected(1));
    steps[4]->GetComponent<PushButton>()->OnClick();
    EXPECT_TRUE(isSelected(4));
    Save("offer_chain");
    // While another step is looked at, the button doesn't buy but returns to the step on sale, as
    // the check after it shows.
    for (PushButton* button : popup->GetComponentsInChildren<PushButton>(false))
        if (button->name() == "Buy") button->OnClick();
    EXPECT_TRUE(isSelected(1));
    popup->HideImmediate();
    player.Do("Test.readyForAll");
    player.Load();
    MarketUtility::Show("offers");
    Save("offers");
}

// A fixture is built without arguments, so a test can't choose its language itself. It has to go
// through the base's constructor, which needs it before the localization starts.
struct GalleryOfTheMarketInGerman : GalleryOfTheMarket {
    GalleryOfTheMarketInGerman() : GalleryOfTheMarket(SystemLanguage::German) {}
};
TEST_F(GalleryOfTheMarketInGerman, Pages) {
    backend->AllowDevelopers();
    GameTime::InitializeMain(&time);
    player.now = GameTime::utcNowMain();
    player.LoadTitleData();
    player.Do("Test.readyForAll");
    player.Load();
    for (const char* page : {"chests", "gold", "vip", "conversion", "fame"}) {
        MarketUtility::Show(page);
        Save(std::string("german_") + page);
    }
    UIContent_GiftCodes_Popup::Ask();
    Save("german_code");
}

TEST_F(GalleryOfTheMarket, FilmsAfterAMatchAndOnAnOpenedChest) {
    player.Fly(true);
    const auto& matches = *GamePlayFab::Get<PUD_Redeems>();
    auto* summary = UIManager::GetOrLoadContentByTypeMain<UIContent_Summary>();
    // The newest result is the last one: after a single match, count is 1 and the index is 0.
    summary->SetData(nullptr, *matches.GetByIndex(matches.count() - 1));
    summary->ShowImmediate();
    player.Run(60);
    Save("summary");
    summary->HideImmediate();
    // The handler does nothing. It is passed so that these rewards have a film to offer, without a
    // real chest behind them.
    UIContent_Rewards::ShowRewards("Big chest", {Reward(Currency::Silver, 1200)}, {}, {.onFilm = [] {}});
    Save("opened_chest");
}

} // namespace
} // namespace backend
