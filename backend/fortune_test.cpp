// Wheel, offers and trade shop, as a player uses them over days: what they cost and bring, and when they end.
#include "backend/player/function.h"
#include "backend/simulated_player.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/store/reward_worth.h"
#include "game/menu/store/offers.h"
#include "game/meta/events/delayed_dates.h"
#include "game/meta/store/offer_rules.h"
#include "game/meta/store/trade_shop.h"
#include "game/meta/store/wheel.h"
#include "game/player/pending_rewards.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/events/activities_delay.h"
#include "game/userdata/profile/player.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

namespace backend {
namespace {

// Runs an embedded backend on an in-memory database and plays against it as one simulated player,
// calling backend functions by name and checking both their answers and the state the client then
// holds. Time passes only when a test moves player.now, so day limits, closing times and delays
// are checked without waiting. Calls return an empty optional when the backend refuses, which the
// helpers turn into true or false. The fixture is built anew for each test, so purchases, coins
// and spins do not carry over.
class Fortune : public testing::Test {
protected:
    // Developer calls are allowed first, because the level-up below and Give go through Debug
    // functions. The clock is set before the login, so the account's first day is this Saturday at
    // noon.
    Fortune() {
        backend->AllowDevelopers();
        player.now = DateTime(2030, 1, 5, 12).As(DateTime::Kind::Utc); // a Saturday
        player.Login("device");
        player.LoadTitleData();
        player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 10}}));
    }
    // Also goes backwards, as the wheel test does. Title data is read again after the call, so
    // that what the client knows of events fits the new moment.
    void GoTo(DateTime i_Moment) {
        player.now = i_Moment.As(DateTime::Kind::Utc);
        player.Do("Handlers.forceProcessNotifications"); // the day begins with the first call
        player.LoadTitleData();
    }
    // Takes wheel tickets and shop coins as well as gold and silver. A negative amount takes away.
    void Give(const std::string& i_Id, int i_Amount) {
        player.Do("Currencies.Debug.add", Json::Object({{"currencyId", i_Id}, {"amount", i_Amount}}));
    }
    int Gold() const { return LivePlayer().Balance(Currency::Gold); }
    // The step picks an entry of the wheel's price list: here step 0 turns once and step 1 ten
    // times. With i_bTicket the spin is paid by ticket instead of gold.
    bool Spin(int i_Step, bool i_bTicket = false) {
        return player
            .Do("spinWheel", Json::Object({{"id", WheelId()}, {"step", i_Step}, {"isAlternativePrice", i_bTicket}}))
            .has_value();
    }
    bool SpinFree() { return player.Do("spinWheelFree", Json::Object({{"id", WheelId()}})).has_value(); }
    // Falls back to the last wheel seen when none is open. Without that, a spin after closing time
    // would send an empty id, and its refusal would prove nothing about the closed wheel.
    std::string WheelId() {
        const auto wheel = WheelOfFortune::GetCurrent(LivePlayer(), player.now);
        if (wheel) m_Wheel = wheel->event->id;
        return m_Wheel;
    }
    std::string m_Wheel;
    LogCapture silence;
    // Must stay above player, whose initializer uses it: members are built in the order of their
    // declaration.
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

// A host may let a player's calendar run behind that of others.
const Function s_Delay(
    "Test.delay",
    [](Call& call) {
        // Two days are enough here: a wheel that opened yesterday then opens tomorrow, so it is
        // shut on Saturday noon and open on Sunday noon.
        call.state.Get<PUD_ActivitiesDelay>().Parse(Json::Object({{"value", "2d"}}));
    },
    Function::Caller::Developer);

TEST_F(Fortune, ADelayedPlayerTurnsHisWheelLater) {
    // Kept from before the delay, so that the backend can be asked for exactly this wheel while
    // the client no longer sees it.
    const std::string wheel = WheelId(); // since yesterday
    backend->ChangeDocument(PTD_ClientSettings::c_Key,
                            Json::Object({{"liveOps", Json::Object({{"applyActivityDelayToWheelEvents", true}})}}));
    ASSERT_TRUE(player.Do("Test.delay"));
    // The delay is in the player's own documents and the setting is in title data, so both are
    // fetched again before the dates are shifted.
    player.Load();
    player.LoadTitleData();
    DelayedDates::ShiftAll();
    EXPECT_FALSE(WheelOfFortune::GetCurrent(LivePlayer(), player.now));
    EXPECT_FALSE(player.Do("spinWheelFree", Json::Object({{"id", wheel}}))) << "the backend knows it too";
    player.now = player.now.AddSeconds(86400);
    // The same id shows that his own wheel came later, and not that another one took its place.
    EXPECT_EQ(WheelId(), wheel);
    EXPECT_TRUE(SpinFree());
}

// --- the wheel ---

TEST_F(Fortune, TheWheelStopsAsOftenAsItsPageSays) {
    const Wheel wheel = *WheelOfFortune::GetCurrent(LivePlayer(), player.now);
    const std::vector<double> chances = WheelOfFortune::GetChances(*wheel.content);
    constexpr int c_Spins = 100000;
    std::vector<int> stops(chances.size());
    double worth = 0, gold = 0;
    for (int i = 0; i < c_Spins; ++i) {
        // One uniform random value decides each stop, so the counts below test StopAt together
        // with the chances that GetChances derives.
        const int slice = WheelOfFortune::StopAt(chances, double(Random::Shared().Value()));
        ++stops[size_t(slice)];
        for (const Reward& reward : RewardWorth::ForPlayer(wheel.content->slices[size_t(slice)].reward)) {
            worth += RewardWorth::InGold(reward);
            if (reward.id == "vcp") gold += reward.amount;
        }
    }
    double all = 0;
    for (size_t i = 0; i < chances.size(); ++i) {
        all += chances[i];
        // Standard deviation of a binomial count. A chance of 0.1 gives 10000 expected stops and a
        // deviation of about 95, so up to about 474 either way passes. Five deviations make a
        // chance failure very rare, and a slice with chance 0 must not come up at all.
        const double deviation = std::sqrt(chances[i] * (1 - chances[i]) * c_Spins);
        EXPECT_NEAR(stops[i], chances[i] * c_Spins, 5 * deviation) << i;
    }
    EXPECT_NEAR(all, 1, 1e-9);
    // The special reward is not drawn but earned by count, so its share is added afterwards: if it
    // took ten spins, 100000 spins would bring it 10000 times.
    for (const Reward& reward : RewardWorth::ForPlayer(wheel.content->specialReward.reward)) // one in so many spins
        worth += RewardWorth::InGold(reward) * c_Spins / wheel.content->specialReward.requiredSpins;
    // Checked for each step, because a bundle may lower the price of a single spin. If ten spins
    // cost 900, one costs 90: the average spin must then bring less than 45 in gold and less than
    // 94.5 in total worth.
    for (const auto& cost : wheel.content->spinCosts) {
        const double each = double(cost.price.amount) / cost.spinsAmount;
        EXPECT_LT(gold / c_Spins, each / 2) << "gold comes from gold";
        EXPECT_LT(worth / c_Spins, each * 1.05);
    }
}

TEST_F(Fortune, SpinsCostWhatIsLeftOfThemAndTheTenthBringsAChest) {
    Give("vcp", 2000);
    Give(WheelOfFortune::c_Ticket, 1);
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(SpinFree());
    EXPECT_FALSE(SpinFree());
    const int before = Gold();
    EXPECT_TRUE(Spin(0, true));
    // Not an exact match, because the slice that comes up may itself bring gold.
    EXPECT_GE(Gold(), before) << "a ticket pays";
    EXPECT_FALSE(Spin(0, true));
    EXPECT_FALSE(Spin(7));
    // Three free spins and one by ticket came before, so these ten are the fifth to the
    // fourteenth.
    const auto answer = player.Do("spinWheel", Json::Object({{"id", WheelId()}, {"step", 1}}));
    ASSERT_TRUE(answer);
    int specials = 0, won = 0;
    for (const Json& spin : (*answer)["results"].elements()) {
        // spinIndex counts from zero within this answer, so index 5 is the sixth spin here and,
        // after the four before it, the tenth of all.
        specials += (*answer)["results"][5]["spinIndex"].AsInt() == 5 && spin["specialGrantedRewards"].size() > 0;
        for (const Json& reward : spin["grantedRewards"].elements())
            won += reward["id"].AsText() == "vcp" ? reward["amount"].AsInt() : 0;
    }
    EXPECT_EQ((*answer)["results"].size(), 10u);
    EXPECT_EQ(specials, 1); // spins 5 to 14
    EXPECT_EQ((*answer)["results"][5]["specialGrantedRewards"].size() > 0, true) << "the tenth of all";
    EXPECT_EQ((*answer)["data"]["numOfSpins"].AsInt(), 14);
    // Forty more make 54. Another ten would exceed the sixty, while a single spin still fits.
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(Spin(1));
    EXPECT_FALSE(Spin(1)) << "six are left of sixty";
    EXPECT_TRUE(Spin(0));
}

TEST_F(Fortune, TheWheelTurnsUntilMondayMorning) {
    GoTo(DateTime(2030, 1, 7, 5, 59));
    EXPECT_TRUE(SpinFree());
    GoTo(DateTime(2030, 1, 7, 6));
    EXPECT_FALSE(SpinFree());
    EXPECT_FALSE(WheelOfFortune::GetCurrent(LivePlayer(), player.now));
    // Friday's wheel has its own count, so the free spin used on the last one does not matter
    // here.
    GoTo(DateTime(2030, 1, 11, 6)); // the next one counts anew
    EXPECT_TRUE(SpinFree());
    GoTo(DateTime(2030, 1, 7, 5, 59)); // the clock was ahead
    // Back on the first wheel, one of three free spins is used already: two succeed and the third
    // is refused. Turning the later wheel has not reset the count.
    for (int left = 2; left >= 0; --left) EXPECT_EQ(SpinFree(), left > 0);
}

// --- offers ---

TEST_F(Fortune, OffersFitThePlayerAndSayWhatTheySave) {
    Give("vcp", 100000);
    Give("vcs", -LivePlayer().Balance(Currency::Silver)); // so that silver is missing, too
    std::set<std::string> kinds;
    for (int day = 0; day < 12; ++day) {
        // Twelve steps of 21 hours cover ten and a half days, and each call comes three hours
        // earlier in the day than the one before.
        player.now = player.now.AddSeconds(21 * 3600);
        player.Do("GetOffers");
        const std::vector<Offer> active = OffersUtility::GetActive(LivePlayer(), player.now);
        ASSERT_LE(active.size(), 3u) << "two, and the present";
        ASSERT_FALSE(active.empty()) << day;
        // The present stands in front of the list, so the last entry is one of the regular offers.
        const Offer& offer = active.back();
        kinds.insert(offer.translationKey);
        // A chain is judged step by step, and a single offer as a chain of one. The loop runs over
        // a copy, which lives until the loop ends.
        for (const Offer& step : offer.HasChain() ? offer.chain : std::vector{offer}) {
            double worth = 0;
            for (const Reward& reward : step.rewards) worth += RewardWorth::InGold(reward);
            const int price = OffersUtility::GetPrice(step)->amount;
            // The free end of a chain saves everything and would fall outside the bounds below.
            if (price == 0) continue;
            EXPECT_GE(price, worth * 0.3) << step.ostrelItemId;
            EXPECT_LE(price, worth * 0.6) << step.ostrelItemId;
            // A worth of 200 sold for 90 lies within the allowed 60 to 120 and must be announced
            // as 55 percent off. The tolerance of 1 leaves room for rounding.
            EXPECT_NEAR(step.offerDiscount, 100 * (1 - price / worth), 1);
        }
        // Counted from zero, the rounds 2, 5, 8 and 11 bring a chain.
        EXPECT_EQ(offer.HasChain(), day % 3 == 2);
    }
    EXPECT_GE(kinds.size(), 2u);
}
TEST_F(Fortune, OffersMayComeFromAPublisherWithoutAQuestion) {
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    player.Do("GetOffers");
    Offers other = LivePlayer().Get<PUD_Offers>();
    // Changed in a copy, so the player can have offer 77 only if the push below was taken in.
    other.list.front().offerId = other.list.front().chainId = 77;
    const int before = pending.pendingRewardCount();
    const Json reward = Json::Object({{"type", "Currency"}, {"id", "vcs"}, {"amount", 50}});
    OfferPages::TakePushed(Json::Object({{"offers", other.ToJson()}, {"rewards", Json::Array({reward})}}));
    // An empty push must neither remove the offer just taken nor add a reward, which is why the
    // count below is exactly one higher.
    OfferPages::TakePushed(Json()); // none have come
    EXPECT_TRUE(LivePlayer().Get<PUD_Offers>().GetById(77));
    EXPECT_EQ(pending.pendingRewardCount(), before + 1);
}
TEST_F(Fortune, AnOfferIsPaidAndGivenOnceWhateverComesBetween) {
    Give("vcp", 100000);
    player.Do("GetOffers");
    const Offer offer = OffersUtility::GetActive(LivePlayer(), player.now).back();
    const Json id = Json::Object({{"offerId", offer.offerId}});
    const int price = OffersUtility::GetPrice(offer)->amount, before = Gold();
    EXPECT_TRUE(player.Do("OffersPurchase", id));
    EXPECT_EQ(Gold(), before - price);
    // The refusal must come before any payment; the unchanged balance at the end confirms that
    // gold was taken once.
    EXPECT_FALSE(player.Do("OffersPurchase", id)) << "it is his already";
    // The game was killed in between, for longer than the offer would have stood.
    player.now = player.now.AddSeconds(5 * 86400);
    EXPECT_EQ((*player.Do("InitPlayer"))["NumOffersToClaim"].AsInt(), 1);
    // GetOffers hands over what was bought but not claimed, so the explicit claim after it still
    // answers, but with no rewards.
    const auto claimed = player.Do("GetOffers");
    EXPECT_EQ((*claimed)["rewards"].size(), offer.rewards.size());
    EXPECT_EQ((*player.Do("OffersClaim", id))["rewards"].size(), 0u);
    EXPECT_EQ(Gold(), before - price);
}
TEST_F(Fortune, AChainIsBoughtStepByStepToItsFreeEnd) {
    Give("vcp", 100000);
    const Reward one("hurmk1", Reward::Type::SpecificAircraftBlueprint, 1); // of 20: what is missing has no round parts
    player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({ToJson(one)})}}));
    // Looked up anew at each use, because every purchase or claim may change the list that the
    // pointer leads into.
    auto chain = [&]() -> const Offer* {
        for (const Offer& offer : LivePlayer().Get<PUD_Offers>().list)
            if (offer.HasChain()) return &offer;
        return nullptr;
    };
    // A chain comes in every third round, so nine tries are ample.
    for (int i = 0; i < 9 && !chain(); ++i) {
        player.now = player.now.AddSeconds(21 * 3600);
        player.Do("GetOffers");
    }
    ASSERT_TRUE(chain());
    // A copy, since the live chain moves on while it is being bought.
    const std::vector<Offer> steps = chain()->chain;
    EXPECT_EQ(steps[0].rewards[0].id, one.id);
    // The first two steps share the 19 blueprints still missing. An odd number shows whether the
    // split loses or adds one.
    EXPECT_EQ(steps[0].rewards[0].amount + steps[1].rewards[0].amount, 19);
    for (int step = 0; step < 3; ++step) {
        ASSERT_TRUE(chain());
        EXPECT_EQ(chain()->IndexInChain(), step);
        EXPECT_EQ(OffersUtility::GetPrice(*chain())->amount == 0, step == 2);
        // The id is taken before buying, because the claim moves the chain on to its next step.
        const Json id = Json::Object({{"offerId", chain()->offerId}});
        EXPECT_TRUE(player.Do("OffersPurchase", id));
        EXPECT_GT((*player.Do("OffersClaim", id))["rewards"].size(), 0u);
    }
    EXPECT_FALSE(chain());
}
TEST_F(Fortune, TheFirstDayAsAVipIsAPresentOnce) {
    for (int day = 0; day < 3; ++day) {
        player.Do("GetOffers");
        const std::vector<Offer> offers = OffersUtility::GetActive(LivePlayer(), player.now);
        const bool bPresent = !offers.empty() && offers.front().translationKey == "vip";
        EXPECT_EQ(bPresent, day == 0);
        // TakeOffer runs only when the present is there. The two days after it then show that it
        // does not return.
        EXPECT_TRUE(!bPresent || player.TakeOffer());
        player.now = player.now.AddSeconds(86400);
    }
}
TEST_F(Fortune, NoOfferHasTwoPrices) { // the game would check one and pay both
    for (const auto& price : *GamePlayFab::Get<PTD_OfferPrices>()) {
        EXPECT_FALSE(price->vcp > 0 && price->vcs > 0) << price->priceTag;
        EXPECT_TRUE(price->purchaseProductId.empty()) << price->priceTag;
    }
}

// --- the trade shop ---

TEST_F(Fortune, BattlesBringCoinsForChestsAndTenChestsASuperChest) {
    const std::string coin = TradeShopUtility::GetCurrent(LivePlayer(), player.now)->event->customCurrencyId;
    auto coins = [&] { return GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(coin); };
    // A win brings 15 coins and a defeat 10. Ten more wins would make 175, but the day ends at
    // 100; the next day's win counts in full again.
    player.Fly(true);
    EXPECT_EQ(coins(), 15) << "the best of his team";
    player.Fly(false);
    EXPECT_EQ(coins(), 25);
    for (int i = 0; i < 10; ++i) player.Fly(true);
    EXPECT_EQ(coins(), 100) << "no more in a day";
    player.now = player.now.AddSeconds(86400);
    player.Fly(true);
    EXPECT_EQ(coins(), 115);

    const std::string shop = TradeShopUtility::GetCurrent(LivePlayer(), player.now)->event->id;
    auto buy = [&](const char* i_Chest) {
        return player.Do("TradeShop.buyChest", Json::Object({{"eventId", shop}, {"chestId", i_Chest}})).has_value();
    };
    auto open = [&] { return player.Do("TradeShop.openSuperChest", Json::Object({{"eventId", shop}})).has_value(); };
    EXPECT_FALSE(buy("trade_big"));
    // The medium chest costs 50, leaving 65 of 115. The big one was out of reach even with all
    // 115.
    EXPECT_TRUE(buy("trade_medium"));
    EXPECT_EQ(coins(), 65);
    Give(coin, 5000);
    // This reference is held across the purchases below, so the test relies on the client updating
    // the object in place.
    const PUD_Avatars& avatars = *GamePlayFab::Get<PUD_Avatars>();
    const size_t before = avatars.unlocked.size();
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(buy("trade_big"));
    EXPECT_EQ(avatars.unlocked.size(), before);
    EXPECT_TRUE(buy("trade_big"));
    EXPECT_EQ(avatars.unlocked.size(), before + 1) << "with every fourth";
    const auto big = TradeShopUtility::GetContents(
        *TradeShopUtility::GetCurrent(LivePlayer(), player.now)->event->GetChestById("trade_big"));
    EXPECT_EQ(TradeShopUtility::SpecialOf(*big).id, "wheelticket") << "the next fourth is said to have something else";
    // One medium and four big chests make five. Four small ones make nine, which is not enough;
    // the tenth opens the super chest, and opening it uses the progress up.
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(buy("trade_small"));
    EXPECT_FALSE(open());
    EXPECT_TRUE(buy("trade_small"));
    EXPECT_TRUE(open());
    EXPECT_FALSE(open());

    const int left = coins();
    GoTo(TradeShopUtility::GetCurrent(LivePlayer(), player.now)->end.AddSeconds(2));
    // The id is still that of the closed shop, so the refusal concerns the old shop and not a lack
    // of coins.
    EXPECT_FALSE(buy("trade_small")) << "another shop is open now";
    EXPECT_EQ(coins(), left) << "they keep until its theme returns";
}
TEST_F(Fortune, ADeveloperBeginsTheTradeShopAgain) {
    const auto shop = *TradeShopUtility::GetCurrent(LivePlayer(), player.now);
    const std::string& coin = shop.event->customCurrencyId;
    auto coins = [&] { return GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(coin); };
    // Twelve wins would bring 180 coins, so the daily limit is surely reached.
    for (int i = 0; i < 12; ++i) player.Fly(true);
    const int most = coins();
    const Json id = Json::Object({{"eventId", shop.event->id}});
    player.Do("TradeShop.Debug.clearBattleHistory", id);
    player.Fly(true);
    // A full 15 on the same day shows that clearing the history lifts the limit and leaves the
    // coins already earned.
    EXPECT_EQ(coins(), most + 15);
    player.Do("TradeShop.buyChest", Json::Object({{"eventId", shop.event->id}, {"chestId", "trade_small"}}));
    auto mine = [&] { return TradeShopUtility::GetCurrent(LivePlayer(), player.now)->mine; };
    EXPECT_EQ(mine().GetOpened("trade_small"), 1);
    player.Do("TradeShop.Debug.clearRewardsHistory", id);
    EXPECT_EQ(mine().GetOpened("trade_small"), 0);
    EXPECT_EQ(mine().superChestProgress, 0);
}
TEST_F(Fortune, WhatWasEarnedInAShopIsPaidAfterItHasClosed) {
    const auto shop = *TradeShopUtility::GetCurrent(LivePlayer(), player.now);
    auto coins = [&] { return GamePlayFab::Get<PUD_CustomCurrencies>()->GetAmount(shop.event->customCurrencyId); };
    Give(shop.event->customCurrencyId, 5000);
    for (int i = 0; i < 10; ++i)
        player.Do("TradeShop.buyChest", Json::Object({{"eventId", shop.event->id}, {"chestId", "trade_small"}}));
    ASSERT_EQ(TradeShopUtility::GetCurrent(LivePlayer(), player.now)->SuperChestsToOpen(), 1);
    const int before = coins();
    player.now = shop.end.AddSeconds(-300); // the last match ends in time, and is paid in the morning
    // The match ends before the shop does but is not collected yet, so its coins are still owed
    // when the shop closes.
    player.FlyUnpaid(true);
    GoTo(shop.end.AddSeconds(60));
    ApplicationContext::userMain()->InitProfileId(ZoPlayFabManager::currentUserPlayFabIdMain());
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    const int told = pending.pendingRewardCount();
    player.Do("Activities.refresh");
    // Closing the shop's account now would come before the coins of that match, so the refresh has
    // to leave it open.
    EXPECT_EQ(pending.pendingRewardCount(), told) << "not while a match waits that belongs to it";
    player.Do("CollectBattle");
    EXPECT_EQ(coins(), before + 15);
    player.Do("Activities.refresh");
    EXPECT_GT(pending.pendingRewardCount(), told) << "the super chest";
    // Once the match is paid and the super chest handed over, the player's record of this shop is
    // gone.
    EXPECT_FALSE(GamePlayFab::Get<PUD_TradeShops>()->GetById(shop.event->id));
}

} // namespace
} // namespace backend
