// What the market sells, gives and refuses, as the backend decides it.
#include "backend/rewards/gift_codes.h"
#include "backend/simulated_player.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/text/log.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/store/limited_shops.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/reward_worth.h"
#include "game/economy/store/shops.h"
#include "game/meta/match/active_modifiers.h"
#include "game/meta/store/vip.h"
#include "game/publisher/scripted_store.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"
#include "game/userdata/store/shop_histories.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include <unistd.h>

namespace backend {
namespace {

// Everything is open, and there is enough of all to pay with.
const Function s_BecomeRich(
    "Test.becomeRich",
    [](Call& call) {
        call.state.SetStatistic("Exp", 1000000);
        call.state.SetStatistic("TotPlayedBattles", 50);
        // ChangeBalance adds, so the difference is passed: a balance of 120 gets 4880. Each
        // balance ends at exactly 5000 whatever it was before, and the tests below count from that
        // number.
        for (const Currency::Kind each : Currency::c_Balances)
            call.player.ChangeBalance(each, 5000 - call.player.Balance(each));
        // Fame has its own record and is set there directly.
        call.state.Get<PUD_Fame>().Change([](Fame& o_Fame) { o_Fame.value = 5000; });
        call.state.Get<PUD_UnlockedTiers>().Change([](auto& o_Tiers) { o_Tiers.highestUnlockedTier = 1; });
    },
    Function::Caller::Developer);

// Gives each test a backend in memory, a folder of its own for files, and one rich player who is
// logged in. LivePlayer reads the state that the backend works on, so a purchase shows in it at
// once. GamePlayFab::Get reads the client's copy, which follows after player.Load. A test that
// looks at the copy has to load first.
class Market : public testing::Test {
protected:
    Market() {
        // The process id is in the name so that tests running side by side don't write into the
        // same folder. It has to be set before the login and before any host's file is written.
        folder = (std::filesystem::temp_directory_path() / ("market_test_" + std::to_string(getpid()))).string();
        Files::SetPersistentData(folder);
        backend->AllowDevelopers();
        LogIn("device");
    }
    ~Market() override {
        // The path is given up before the folder goes, so nothing later is sent to a folder that
        // no longer exists.
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
    }
    // Also serves to bring in a second account within a test. The load comes last, so that the
    // client sees the balances just set.
    void LogIn(const char* i_Device) {
        player.Login(i_Device);
        player.Do("Test.becomeRich");
        player.Load();
    }
    // Empty if the backend refuses, so the tests can use the result as a yes or no. The name of
    // the parameter differs from function to function.
    std::optional<Json> Buy(const char* i_Function, const char* i_Parameter, const std::string& i_Id) {
        return player.Do(i_Function, Json::Object({{i_Parameter, i_Id}}));
    }
    // A refused code is not a failed call: the answer arrives and carries the reason under
    // "refused", which is empty if the code was accepted. The answer is therefore taken for
    // granted here.
    std::string Redeem(const char* i_Code) {
        return (*player.Do("RedeemGiftCode", Json::Object({{"code", i_Code}})))["refused"].AsText();
    }
    // Moves the clock by full days of 86400 seconds without waiting. What depends on time is
    // judged by player.now.
    void Pass(int64_t i_Days) { player.now = player.now.AddSeconds(double(i_Days * 86400)); }
    static int Gold() { return LivePlayer().Balance(Currency::Gold); }

    std::string folder;
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(Market, AChestForAFilmIsThereSoOftenADay) {
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Buy("BuyShopChestFree", "chestId", "shop_film"));
    // Each chest holds 5 gold, so three of them make 5015.
    EXPECT_EQ(Gold(), 5000 + 3 * 5);
    EXPECT_FALSE(Buy("BuyShopChestFree", "chestId", "shop_film"));
    // A full day always reaches past the start of the next one, whatever the hour was.
    Pass(1);
    EXPECT_TRUE(Buy("BuyShopChestFree", "chestId", "shop_film"));
}

const Function s_OwnAllAircraft(
    "Test.ownAllAircraft",
    [](Call& call) {
        call.state.Get<PUD_UnlockedTiers>().Change([](auto& o_Tiers) { o_Tiers.highestUnlockedTier = 4; });
        for (const auto& aircraft : call.state.Title<PTD_AircraftsPurchase>())
            if (!call.state.Get<PUD_OwnedAircraftsInfo>().GetById(aircraft->id))
                AircraftCurrencyUtility::AddAircraft(aircraft->id, call.state);
    },
    Function::Caller::Developer);

TEST_F(Market, ChestsAreWorthTheirPriceAndSomeAreForWhoHasAllAircraft) {
    // Collects the chests sold for gold and checks each on the way: the worth of its contents,
    // counted in gold, must be within a tenth of the price. A chest for 100 may hold between 90
    // and 110.
    auto forGold = [] {
        std::vector<std::string> ids;
        for (const auto& chest : Shops::Chests()) {
            // Chests without a price in gold are left out, which also keeps the division below
            // from dividing by zero.
            if (chest->vcpCost < 1) continue;
            ids.push_back(chest->id);
            double worth = 0;
            for (const Reward& reward : Shops::ContentsOf(*chest)) worth += RewardWorth::InGold(reward);
            EXPECT_NEAR(worth / chest->vcpCost, 1, 0.1) << chest->id;
        }
        return ids;
    };
    EXPECT_EQ(forGold().size(), 4u);
    player.Do("Test.ownAllAircraft");
    player.Load();
    const std::vector<std::string> left = forGold();
    // Of the four chests, two are still sold to somebody who has all aircraft.
    ASSERT_EQ(left.size(), 2u);
    const auto bought = Buy("BuyShopChest", "chestId", left[0]);
    ASSERT_TRUE(bought);
    // The cards may be spread over several rewards, so their amounts are added up before they are
    // compared.
    int cards = 0;
    for (const Json& reward : (*bought)["ChestRewards"].elements())
        if (reward["type"].AsText() == "SpecificAircraftCard") cards += reward["amount"].AsInt();
    EXPECT_EQ(cards, 60);
}

TEST_F(Market, VipDaysAddUpAndEnd) {
    EXPECT_FALSE(Buy("BuyShopChest", "chestId", "shop_vip")) << "that chest is for VIPs";
    EXPECT_TRUE(Buy("BuyVip", "vipId", "vip_1"));
    EXPECT_TRUE(Buy("BuyVip", "vipId", "vip_7"));
    // One day costs 25 and seven cost 120, which leaves 4855. The refused chest before them cost
    // nothing.
    EXPECT_EQ(Gold(), 5000 - 25 - 120);
    // The second purchase is added to the time that is still running: 1 + 7 days.
    EXPECT_EQ(VipUtility::GetActiveVipDuration(LivePlayer(), player.now), 8 * 86400);
    EXPECT_TRUE(Buy("BuyShopChest", "chestId", "shop_vip"));
    EXPECT_FALSE(Buy("BuyShopChest", "chestId", "shop_vip")) << "one a day";
    // After 7 of the 8 days one is left. Two more bring it to day 9, and the VIP time is over.
    Pass(7);
    EXPECT_TRUE(VipUtility::IsVipActive(LivePlayer(), player.now));
    Pass(2);
    EXPECT_FALSE(VipUtility::IsVipActive(LivePlayer(), player.now));
    EXPECT_TRUE(Buy("BuyVip", "vipId", "vip_1")) << "and he may begin anew";
    // Exactly one day: a new start counts from now and not from the old end.
    EXPECT_EQ(VipUtility::GetActiveVipDuration(LivePlayer(), player.now), 86400);
}

TEST_F(Market, BecomingAVipMakesNoChestDearer) {
    PlayerState& p = LivePlayer();
    Chests chests;
    chests.slots = {{1, "chest_big"}};
    // The chest is put straight into the live state, so no match has to be flown for it.
    p.Get<PUD_Chests>().CopyFrom(chests);
    ChestsUtility::StartUnlock(1, p, player.now);
    for (const int part : {100, 50}) { // of the wait
        // One percent of the wait is taken as 36 seconds. With 100 left it is still now, and with
        // 50 left it is 1800 seconds later.
        const DateTime then = player.now.AddSeconds(36 * (100 - part));
        const int before = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(1, p, then);
        // Keeps the modifiers from before the grant. They are put back at the end of the round, or
        // the second one would begin with a VIP and compare two equal states.
        PUD_ActiveModifiers none;
        none.CopyFrom(p.Get<PUD_ActiveModifiers>());
        VipUtility::Grant("vip_1", p, then, 1);
        EXPECT_TRUE(VipUtility::IsVipActive(p, then));
        // Equal is asked for, so becoming a VIP makes the chest neither dearer nor cheaper at that
        // moment.
        EXPECT_EQ(ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(1, p, then), before) << part;
        p.Get<PUD_ActiveModifiers>().CopyFrom(none);
    }
}

// As an account is after an update has added levels.
const Function s_NeedNoCards(
    "Test.needNoCards",
    [](Call& call) {
        call.state.Get<PUD_AircraftCurrencies>().Change([](AircraftCurrencies& o_Currencies) {
            // With no cards remaining, no aircraft seems to need any, which is the case that the
            // test below is about.
            for (PUD_AircraftCurrency& aircraft : o_Currencies.aircrafts) aircraft.remainingCards = 0;
        });
    },
    Function::Caller::Developer);

TEST_F(Market, CardsComeForLevelsThatCameLater) {
    player.Do("Test.needNoCards");
    // Random cards must still become cards of particular aircraft, although the account says that
    // none are needed.
    const Json cards = Reward("any", Reward::Type::RandomAircraftCards, 12).ToJson();
    const auto granted =
        player.Do("Rewards.Debug.debugGrantRewards", Json::Object({{"rewards", Json::Array({cards})}}));
    ASSERT_TRUE(granted);
    for (const Json& reward : (*granted)["grantedRewards"].elements())
        EXPECT_EQ(reward["type"].AsText(), "SpecificAircraftCard");
    // The counts are put right by a login, so the same device logs in again before the client's
    // copy is loaded and read.
    player.Login("device");
    player.Load();
    for (const PUD_AircraftCurrency& aircraft : GamePlayFab::Get<PUD_AircraftCurrencies>()->aircrafts)
        EXPECT_GT(aircraft.remainingCards, 0) << aircraft.aircraftId;
}

TEST_F(Market, EveryPriceIsInACurrencyThatThereIs) {
    int seen = 0;
    // A std::function, because the lambda calls itself by name to go down into the document.
    const std::function<void(const Json&, const std::string&)> look = [&](const Json& i_Json,
                                                                          const std::string& i_Where) {
        // Elements of a list keep the path of the list, while members add their key to it. The
        // path is there to tell where a bad price stands.
        for (const Json& element : i_Json.elements()) look(element, i_Where);
        for (const auto& [key, value] : i_Json.members()) {
            const std::string where = i_Where + "/" + std::string(key);
            // A price is known by its shape: the key contains "price" in any case of letters, and
            // the value has a "type" that is text. A plain number under such a key is not looked
            // at as a price.
            const bool bPrice = engine::ToLower(key).find("price") != std::string::npos && value["type"].IsText();
            const Price price = bPrice ? FromJson<Price>(value) : Price{};
            // A true comparison adds one, so prices of zero are not counted.
            seen += price.amount > 0;
            EXPECT_TRUE(price.amount < 1 || PriceUtility::IsKnown(price.currency)) << where;
            look(value, where);
        }
    };
    // Texts that are not valid JSON are passed over.
    for (const auto& [key, text] : backend->content().texts())
        if (Json document; Json::TryParse(text, document)) look(document, key);
    // Without a least number the test would also pass if it recognized no price at all.
    EXPECT_GT(seen, 20);
}

TEST_F(Market, WhatIsLimitedComesBackOnMonday) {
    player.now = DateTime(2030, 1, 7, 5, 59).As(DateTime::Kind::Utc); // a Monday, before the day of the game begins
    // One minute before six the new week is still ahead, on the same day. At six exactly the
    // answer is already the Monday after, so the moment itself belongs to the new week.
    EXPECT_EQ(LimitedShops::NextWeek(player.now), DateTime(2030, 1, 7, 6).As(DateTime::Kind::Utc));
    EXPECT_EQ(LimitedShops::NextWeek(DateTime(2030, 1, 7, 6).As(DateTime::Kind::Utc)),
              DateTime(2030, 1, 14, 6).As(DateTime::Kind::Utc));
    for (const auto& [function, good] :
         {std::pair("buyFameShopEntry", "fame_cards"), {"BuySalvageCoinsShopEntry", "salvage_boosts"}}) {
        // Each good can be bought three times a week, and the fourth try is refused.
        for (int i = 0; i < 3; ++i) EXPECT_TRUE(Buy(function, "entryId", good));
        EXPECT_FALSE(Buy(function, "entryId", good));
    }
    // The fourth try took nothing: 3 times 80 fame leaves 4760, and 3 times 20 coins leave 4940.
    EXPECT_EQ(LivePlayer().Get<PUD_Fame>().value, 5000 - 3 * 80);
    EXPECT_EQ(LivePlayer().Balance(Currency::SalvageCoins), 5000 - 3 * 20);
    // From 5:59 to 6:00, the moment computed above, and the limit starts again.
    player.now = player.now.AddSeconds(60);
    EXPECT_TRUE(Buy("buyFameShopEntry", "entryId", "fame_cards"));
}

TEST_F(Market, WhoSpentHisLastCoinBeforeThatWasNotedKeepsTheShop) {
    EXPECT_TRUE(Buy("BuySalvageCoinsShopEntry", "entryId", "salvage_boosts"));
    PlayerState& p = LivePlayer();
    // Makes the account look as it did before the flag existed. With the coins gone as well, the
    // purchase above is the trace that is left of the shop having been open.
    p.Get<PUD_SalvageCoinsShop>().Change([](SalvageCoinsShop& o_Shop) { o_Shop.bUnlocked = false; });
    p.ChangeBalance(Currency::SalvageCoins, -p.Balance(Currency::SalvageCoins));
    EXPECT_TRUE(LimitedShops::IsOpen(LimitedShop::SalvageCoins));
}

TEST_F(Market, TwoGoodsForFameChangeWithTheSeason) {
    // Sets are sorted, which set_intersection below relies on.
    std::set<std::string> now, later;
    player.LoadTitleData(); // as it is on the day of the first login
    for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::Fame, LivePlayer(), player.now))
        now.insert(good.entry->id);
    Pass(28);
    player.Do("Handlers.forceProcessNotifications"); // another day: the calendar is written anew
    player.LoadTitleData();
    for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::Fame, LivePlayer(), player.now))
        later.insert(good.entry->id);
    EXPECT_EQ(now.size(), 6u);
    EXPECT_EQ(later.size(), 6u);
    std::vector<std::string> stayed;
    std::set_intersection(now.begin(), now.end(), later.begin(), later.end(), std::back_inserter(stayed));
    // Six goods both times and four of them in common, so two have changed.
    EXPECT_EQ(stayed.size(), 4u);
}

TEST_F(Market, ACodeIsUsedOnceByEachAndSoOftenByAll) {
    // Written before the first code is tried. The entries cover a code for one use, three whose
    // rewards don't exist, and one whose last day has passed.
    Files::Write(
        GiftCodes::HostsFile(),
        R"([{"code": "Sun-Day", "uses": 1, "lastDay": "2030-01-02", "rewards": [{"type": "Currency", "id": "vcp", "amount": 30}]},
                     {"code": "TYPO1", "rewards": [{"type": "Currency", "id": "gold", "amount": 30}]},
                     {"code": "TYPO2", "rewards": [{"type": "Vip", "id": "vip_2", "amount": 1}]},
                     {"code": "TYPO3", "rewards": [{"type": "Consumable", "id": "turbos", "amount": 1}]},
                     {"code": "OLD", "lastDay": "2029-12-31", "rewards": [{"type": "Currency", "id": "vcp", "amount": 30}]}])");
    EXPECT_EQ(Redeem("nonsense"), "wrong");
    // Found although the file has it in capitals. A code that has run out is told apart from one
    // that never was.
    EXPECT_EQ(Redeem("old"), "over");
    for (const char* typo : {"typo1", "typo2", "typo3"})
        EXPECT_EQ(Redeem(typo), "wrong") << "or it would be used up for nothing";
    // Spaces, hyphens and the case of letters don't matter, so this is the file's "Sun-Day".
    EXPECT_EQ(Redeem(" sun day"), "");
    // The single use is gone too, but the player hears first that he himself has used the code.
    EXPECT_EQ(Redeem("SUNDAY"), "used");
    // Accepting a code doesn't pay yet. The gold comes when it is claimed.
    EXPECT_EQ(Gold(), 5000);
    // The game ends here. The next login finds it waiting, and claims it once.
    EXPECT_EQ((*player.Do("InitPlayer"))["NumGiftCodesToClaim"].AsInt(), 1);
    // The second claim must add nothing: 30 gold once, not 60.
    for (int i = 0; i < 2; ++i) player.Do("ClaimGiftCode", Json::Object({{"code", ""}}));
    EXPECT_EQ(Gold(), 5030);
    LogIn("another");
    // The other account never used the code, so here it is the limit for everybody that answers.
    EXPECT_EQ(Redeem("sunday"), "over");
    // Not in the file written above, so the host's codes are added to others and don't replace
    // them.
    EXPECT_EQ(Redeem("firstlight"), "");
}

TEST_F(Market, WhoGuessesCodesHasToWait) {
    for (int i = 0; i < 5; ++i) EXPECT_EQ(Redeem("guess"), "wrong");
    // A right code is turned away as well, so the wait is checked before the code is looked up.
    EXPECT_EQ(Redeem("firstlight"), "wait");
    // One second more than an hour.
    player.now = player.now.AddSeconds(3601);
    EXPECT_EQ(Redeem("firstlight"), "");
}

TEST_F(Market, AFilmPaysHalfOfTheLastMatchAgainOnce) {
    player.Fly(true);
    // The last entry is the match just flown.
    const auto match = GamePlayFab::Get<PUD_Redeems>()->GetByIndex(GamePlayFab::Get<PUD_Redeems>()->count() - 1);
    ASSERT_TRUE(match);
    const int before = LivePlayer().Balance(Currency::Silver);
    EXPECT_TRUE(Buy("ApplyAdsBattleRewardsBonus", "matchGuid", match->GUID));
    // A match that paid 100 silver pays 50 more.
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), before + match->vcs / 2);
    // The match is named by its GUID, and it has had its bonus.
    EXPECT_FALSE(Buy("ApplyAdsBattleRewardsBonus", "matchGuid", match->GUID));
    player.Load();
    // The record of the match is raised too, so after a load it shows the match with its bonus,
    // 150 in that example.
    EXPECT_EQ(GamePlayFab::Get<PUD_Redeems>()->GetById(match->GUID)->vcs, match->vcs + match->vcs / 2);
}

TEST_F(Market, AFilmShortensAWaitAndAddsToAChest) {
    player.Fly(true);
    player.Fly(true);
    EXPECT_TRUE(player.StartChest(2));
    // Both times are read at the same player.now, so the difference is the film's work and not
    // that of time passing.
    const float before = ChestsUtility::GetChestUnlockRemainingTimeBySlot(2, LivePlayer(), player.now);
    EXPECT_TRUE(player.Do("ChestsReduceTimeAds", Json::Object({{"slot", 2}})));
    const float after = ChestsUtility::GetChestUnlockRemainingTimeBySlot(2, LivePlayer(), player.now);
    EXPECT_LT(after, before);
    EXPECT_FALSE(player.Do("ApplyChestAdsRewardsBonus")) << "no chest was opened yet";
    // Long enough for the rest of the wait to end, so that the chest can be opened.
    player.now = player.now.AddSeconds(20000);
    EXPECT_TRUE(player.OpenChest(2, false));
    EXPECT_GT((*player.Do("ApplyChestAdsRewardsBonus"))["grantedRewardsDelta"].size(), 0u);
    // One opened chest gives one bonus, so the second claim is refused.
    EXPECT_FALSE(player.Do("ApplyChestAdsRewardsBonus"));
}

TEST_F(Market, WhatTheStoreSoldIsPaidOnceAlsoAfterAKill) {
    class Store : public ScriptedStore {
        // Throws in place of ending the process, so the purchase stops midway and the test can go
        // on to the next start.
        void KillTheGame() override { throw std::runtime_error("killed"); }
    };
    // Receipts outlast the Store object, as the second one below finds them. Clearing the
    // preferences at both ends keeps them from reaching other tests.
    Preferences::DeleteAll();
    Store store;
    std::vector<PlatformStore::Answer> answers;
    auto buy = [&] { store.Buy("gold_100", [&](PlatformStore::Answer i_Answer) { answers.push_back(i_Answer); }); };
    // The scripted store answers differently each time: bought, refused, broken off. The fourth
    // purchase ends in the kill and gives no answer.
    for (int i = 0; i < 3; ++i) buy();
    using Answer = PlatformStore::Answer;
    EXPECT_EQ(answers, (std::vector<Answer>{Answer::Bought, Answer::Refused, Answer::BrokenOff}));
    EXPECT_THROW(buy(), std::runtime_error);

    Store again; // the next start
    // Four attempts have left two receipts, and a new Store object knows them without having sold
    // anything itself.
    ASSERT_EQ(again.unpaid().size(), 2u);
    for (const PlatformStore::Receipt& receipt : again.unpaid()) {
        const Json parameters = Json::Object({{"receipt", receipt.id}, {"productId", receipt.productId}});
        // Each receipt is handed in twice, as a game would that was stopped between paying and
        // Finish. It must count once, so the gold grows by 2 times 100 and not by 400.
        for (int i = 0; i < 2; ++i) player.Do("Store.Debug.payReceipt", parameters);
        again.Finish(receipt);
    }
    EXPECT_EQ(Gold(), 5000 + 200);
    // Finished receipts stay finished for the next start as well.
    EXPECT_TRUE(Store().unpaid().empty());
    Preferences::DeleteAll();
}

TEST_F(Market, NothingBoughtForGoldHoldsAsMuchOfIt) {
    PlayerState& p = LivePlayer();
    // Looks at each reward by itself: in a chest for 100, a reward of 99 gold passes and one of
    // 100 does not.
    auto expectLess = [](const std::vector<Reward>& i_Contents, int i_Price) {
        for (const Reward& reward : i_Contents) EXPECT_FALSE(reward.id == "vcp" && reward.amount >= i_Price);
    };
    for (const auto& chest : Shops::Chests(p, true))
        if (chest->vcpCost > 0) expectLess(Shops::ContentsOf(*chest, p), chest->vcpCost);
    EXPECT_GT(Shops::Grown(1000, p), 1000) << "silver grows with the tier";
}

} // namespace
} // namespace backend
