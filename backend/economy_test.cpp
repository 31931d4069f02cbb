// The player as the running game has him, and as the backend does: whatever he does, both must agree.
#include "backend/simulated_player.h"
#include "engine/objects/asset.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/events/achievement_rules.h"
#include "game/player/hangar.h"
#include "game/player/novelties.h"
#include "game/player/statistics.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/match/safe_match.h"
#include "game/userdata/profile/daily_tasks.h"
#include "game/userdata/profile/inbox.h"
#include "game/userdata/profile/player.h"
#include "game/userdata/store/chests.h"
#include "game/userdata/store/currencies.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

namespace backend {
namespace {

// Plays through the economy and checks that the client's copy of the player and the backend's own
// come out alike. The first test lets a seeded random player act 1800 times; after each step
// Holdings writes down what the client expects, Load fetches the backend's state, and Holdings is
// taken again to compare. The smaller tests look at single rules, some with title data parsed from
// a few lines of JSON in the test itself. Two tests that need other content in the backend as well
// build their own from a temporary folder, without the fixture.
class Economy : public testing::Test {
protected:
    // The tests below use Debug functions to give gold, cards and levels, and a backend without
    // AllowDevelopers would refuse them.
    Economy() {
        backend->AllowDevelopers();
        player.Login("device");
    }

    // Everything that the economy changes.
    static std::map<std::string, std::string> Holdings() {
        // Reads whatever the live player holds at the moment: the client's own reckoning before
        // Load, the backend's state after it.
        PlayerState& p = LivePlayer();
        std::map<std::string, std::string> all;
        for (const Currency::Kind each : Currency::c_Balances)
            all[Currency::BalanceCode(each)] = std::to_string(p.Balance(each));
        for (const char* name : Player::c_Statistics) all[name] = std::to_string(p.Statistic(name));
        // A document is compared as a whole, by its written JSON, so a field that one side forgets
        // shows up under the document's key. A document that is not added here is not compared.
        auto add = [&](const std::string& i_Key, const ZoGamePlayFabPlayerDataEntry& i_Document) {
            all[i_Key] = i_Document.ToJson().Write();
        };
        add("hangar", p.Get<PUD_Hangar>());
        add("owned", p.Get<PUD_OwnedAircraftsInfo>());
        add("currencies", p.Get<PUD_AircraftCurrencies>());
        add("custom", p.Get<PUD_CustomCurrencies>());
        add("consumables", p.Get<PUD_Consumables>());
        add("tiers", p.Get<PUD_UnlockedTiers>());
        add("rewarded", p.Get<PUD_RewardedTiers>());
        add("chests", p.Get<PUD_Chests>());
        add("trophies", p.Get<PUD_Trophies>());
        add("summary", p.Get<PUD_MatchesSummary>());
        add("skins", p.Get<PUD_AircraftsSkins>());
        add("figures", p.Get<PUD_AircraftsStatistics>());
        add("fights", p.Get<PUD_FightStats>());
        add("wheels", p.Get<PUD_WheelEvents>());
        add("offers", p.Get<PUD_Offers>());
        add("trade", p.Get<PUD_TradeShops>());
        add("tasks", p.Get<PUD_DailyTasks>());
        add("achievements", p.Get<PUD_Achievements>());
        add("gifts", p.Get<PUD_RetentionCalendar>());
        add("pass", p.Get<PUD_BattlePass>());
        add("safe match", p.Get<PUD_SafeMatch>());
        add("letters", p.Get<PUD_Inbox>());
        add("avatars", p.Get<PUD_Avatars>());
        // Runs over the price list and not over the owned aircraft, so a depot changed for an
        // aircraft he lacks is noticed too.
        for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>()) {
            add(aircraft->id + " depot", p.Depot(aircraft->id));
            add(aircraft->id + " equip", p.Equip(aircraft->id));
        }
        return all;
    }
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(Economy, ThePlayerIsTheSameOnBothSidesWhateverHeDoes) {
    Random random(12); // in whose year everything happens
    std::map<std::string, int> done;
    auto anyAircraft = [&] { // also ones that he lacks
        const auto& all = *GamePlayFab::Get<PTD_AircraftsPurchase>();
        return all.GetEntryByIndex(random.Range(0, all.entriesCount()))->id;
    };
    // Does one action and returns its name and whether it was carried out. Refused actions matter
    // as much, since both sides must then still agree. The choices made here come from the one
    // Random, so an added or removed draw changes the steps after it.
    auto act = [&](int i_Action) -> std::pair<std::string, bool> {
        data::Hangar& hangar = ApplicationContext::userMain()->hangar();
        const int slot = random.Range(0, 6);
        if (i_Action < 3) {
            player.Fly(random.Range(0, 3) > 0);
            return {"fly", true};
        }
        if (i_Action < 7) {
            const std::string aircraft = anyAircraft();
            const auto lines = ItemLines::Of(aircraft);
            const ItemLine& line = lines[size_t(random.Range(0, int(lines.size())))];
            const std::string id = line.ids[size_t(random.Range(0, int(line.ids.size())))];
            // Level 0 means he does not own the item: then the target is level 1. Otherwise it is
            // one or two levels higher, so from 3 he asks for 4 or 5.
            const int owned = ItemLines::OwnedLevel(LivePlayer().Depot(aircraft), line.type, id, line.socketId);
            return {owned ? "upgrade" : "buy",
                    player.Improve({aircraft, line.type, id, line.socketId}, owned + (owned ? random.Range(1, 3) : 1))};
        }
        if (i_Action == 7) return {"start chest", player.StartChest(slot)};
        if (i_Action == 8) {
            // Moves the clock by up to 7999 seconds, so that chests can become ready. Only a slot
            // that cannot be claimed yet is opened at once for its price, and that in one case of
            // four.
            player.now = player.now.AddSeconds(random.Range(0, 8000));
            const bool bNow =
                !ChestsUtility::IsSlotClaimable(slot, LivePlayer(), player.now) && random.Range(0, 4) == 0;
            return {bNow ? "open chest now" : "open chest", player.OpenChest(slot, bNow)};
        }
        if (i_Action == 9) return {"slot", player.BuySlot(slot, random.Range(0, 2) == 0)};
        if (i_Action == 10) return {"tier", player.ClaimTier(random.Range(0, 4))};
        if (i_Action == 11) return {"voucher", player.UseVouchers(slot, random.Range(0, 3))};
        if (i_Action == 12) return {"spin", player.SpinWheel(random.Range(-1, 2))};
        if (i_Action == 13) return {"offer", player.TakeOffer()};
        if (i_Action == 14) {
            constexpr const char* c_Chests[] = {"", "trade_small", "trade_medium", "trade_big"};
            return {"trade", player.BuyTradeShopChest(c_Chests[random.Range(0, 4)])};
        }
        if (i_Action == 15) return {"deal tasks", player.DealTasks()};
        if (i_Action < 18) {
            const std::vector<PUD_DailyTask>& tasks = GamePlayFab::Get<PUD_DailyTasks>()->tasks;
            const std::string id = tasks.empty() ? "" : tasks[size_t(random.Range(0, int(tasks.size())))].id;
            const bool bDone = DailyTasksUtility::IsDailyTaskCompleted(id);
            return bDone ? std::pair("take task", player.TakeTask(id))
                         : std::pair("change task", player.ChangeTask(id));
        }
        if (i_Action == 18) {
            const auto& all = *GamePlayFab::Get<PTD_Achievements>();
            return {"achievement",
                    player.ClaimAchievement(all.GetEntryByIndex(random.Range(0, all.entriesCount()))->id)};
        }
        if (i_Action == 19) return {"gift", player.ClaimGift()};
        if (i_Action == 20) return {"activities", player.RefreshActivities()};
        if (i_Action == 21)
            return {"pass", player.ClaimOfPass(Format("step_{0}", random.Range(1, 12)), random.Range(0, 2))};
        if (i_Action == 22) return {"premium pass", player.BuyPass(random.Range(0, 2))};
        const std::string aircraft = anyAircraft();
        // Serves the placing at the end, the action for number 27, which none of the ifs takes: he
        // can place an aircraft that he owns and that stands in no slot yet.
        const bool bCan = hangar.GetAircraftById(aircraft) && !hangar.GetSlotIdByAircraft(aircraft);
        if (i_Action == 23) {
            const auto goods = player.GoodsOnSale();
            return {"good", !goods.empty() && player.Buy(goods[size_t(random.Range(0, int(goods.size())))])};
        }
        if (i_Action == 24) {
            constexpr const char* c_Paints[] = {"arctic", "desert", "squadron", "mastery"};
            const std::string painted = hangar.GetAircraftById(aircraft) ? aircraft : "fumk2"; // most he lacks
            return {"paint", player.BuyPaint(painted, c_Paints[random.Range(0, 4)])};
        }
        if (i_Action == 25) {
            if (random.Range(0, 3) == 0) // no chest gives cards that nobody needs
                player.Do("Rewards.Debug.debugGrantRewards",
                          Json::Object({{"rewards", Json::Array({Reward("fumk2", Reward::Type::SpecificAircraftCard,
                                                                        random.Range(100, 1000))
                                                                     .ToJson()})}}));
            return {"salvage", player.SalvageCards()};
        }
        if (i_Action == 26) {
            player.ReadLetters();
            const std::vector<InboxMessage>& letters = GamePlayFab::Get<PUD_Inbox>()->messages;
            const std::string id = letters.empty() ? "" : letters[size_t(random.Range(0, int(letters.size())))].id;
            return {"letter", player.ClaimLetter(id)};
        }
        if (bCan) player.Place(random.Range(0, hangar.slotCount()), aircraft);
        return {"place", bCan};
    };
    player.now = DateTime(2030, 1, 4, 12).As(DateTime::Kind::Utc); // a weekend begins
    for (int step = 0; step < 1800; ++step) {
        if (step % 20 == 0) player.LoadTitleData(); // each day has its own shops
        // Six times in 1800 steps, at 0, 300 and so on to 1500, which makes 2400 gold in all.
        if (step % 300 == 0)                        // the dear things need more than luck
            player.Do("Currencies.Debug.add", Json::Object({{"currencyId", "vcp"}, {"amount", 400}}));
        // Of 28 numbers three fly and four buy or upgrade, so in 1800 steps about 190 are flights
        // and 260 purchases or upgrades, while an action with one number gets about 64.
        const auto [action, bDone] = act(random.Range(0, 28));
        ++done[action + (bDone ? "" : ", refused")];
        // Has to be taken before Load, which replaces the client's state; afterwards the backend
        // would be compared with itself. The ASSERT ends the test at the first difference, because
        // later ones could merely follow from it.
        const auto here = Holdings();
        player.Load();
        for (const auto& [key, value] : Holdings())
            ASSERT_EQ(here.at(key), value) << "step " << step << ": " << action << ", " << key;
    }
    // The run proves little about an action that never happened. When a change to the rules or the
    // draws makes one of these miss, both sides may still agree: the steps have then taken another
    // path.
    for (const char* action : {"fly",
                               "upgrade",
                               "upgrade, refused",
                               "buy",
                               "buy, refused",
                               "start chest",
                               "start chest, refused",
                               "open chest",
                               "open chest, refused",
                               "open chest now",
                               "slot",
                               "slot, refused",
                               "tier",
                               "tier, refused",
                               "place",
                               "spin",
                               "spin, refused",
                               "offer",
                               "offer, refused",
                               "trade",
                               "trade, refused",
                               "take task",
                               "change task",
                               "achievement",
                               "achievement, refused",
                               "gift",
                               "gift, refused",
                               "pass",
                               "pass, refused",
                               "premium pass",
                               "paint",
                               "paint, refused",
                               "salvage",
                               "salvage, refused",
                               "letter",
                               "letter, refused"}) // vouchers are luck
        EXPECT_GT(done[action], 0) << action;
}

TEST_F(Economy, WhoAsksAgainPaysOnce) {
    // callId is what makes both requests one and the same; the second is answered like the first,
    // without an exception, but costs nothing more.
    const Json parameters = Json::Object({{"aircraftId", "fumk2"},
                                          {"type", "engines"},
                                          {"itemId", "fumk2_engine_1"},
                                          {"targetLevel", 2},
                                          {"callId", "one and the same"}});
    const ItemCost cost = ItemLines::Cost(ItemData::ItemType::ENGINE, "fumk2_engine_1", 1, 2);
    const int32_t before = LivePlayer().Balance(Currency::Silver);
    const auto first = player.Ask("UpgradeItem", parameters), second = player.Ask("UpgradeItem", parameters);
    EXPECT_FALSE(first.exception || second.exception);
    player.Load();
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), before - cost.soft);
    EXPECT_EQ(LivePlayer().Depot("fumk2").engines.at(0).level, 2);
}

// Three matches are collected together; the summary shows one of them. The higher level is told when all have been seen.
TEST_F(Economy, ExperienceIsToldOnceItsMatchesWereShown) {
    data::Statistics& statistics = ApplicationContext::userMain()->statistics();
    int told = 0;
    Listening listening;
    listening.To(statistics.onExpIncreasedEvent(), [&] { ++told; });
    for (int i = 1; i <= 3; ++i) {
        PUD_Redeem redeem;
        redeem.matchStartTS = i;
        statistics.PushPendingRedeem(redeem);
    }
    // The level rises at once in the statistics, but the event waits: told stays 0 through the
    // taking of a redeem until UpdateUserStatsWithRewards is called.
    player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 3}}));
    EXPECT_EQ(statistics.Level(), 3);
    EXPECT_TRUE(statistics.TakePendingRedeem(2));
    EXPECT_FALSE(statistics.TakePendingRedeem(2));
    EXPECT_EQ(told, 0);
    statistics.UpdateUserStatsWithRewards();
    EXPECT_EQ(told, 1);
    // No experience was added since the last call, so the event must not come a second time.
    statistics.UpdateUserStatsWithRewards();
    EXPECT_EQ(told, 1);
}

TEST_F(Economy, ThereIsOnePriceForEverything) {
    for (const auto& slot : *GamePlayFab::Get<PTD_HangarSlots>()) EXPECT_FALSE(slot->vcs > 0 && slot->vcp > 0);
    auto check = [](const auto& i_Items) {
        for (const std::string& id : i_Items.GetIdList()) {
            // Looks at all levels of an item together: silver for level 1 and gold for level 2
            // would fail too, not just both prices at one level.
            bool bSilver = false, bGold = false;
            for (const auto& level : i_Items.GetItemsByID(id)) {
                bSilver = bSilver || level->vcs > 0;
                bGold = bGold || level->vcp > 0;
            }
            EXPECT_FALSE(bSilver && bGold) << id;
        }
    };
    check(*GamePlayFab::Get<PTD_EnginesPurchase>());
    check(*GamePlayFab::Get<PTD_FuselagesPurchase>());
    check(*GamePlayFab::Get<PTD_ArmorsPurchase>());
    check(*GamePlayFab::Get<PTD_GunsPurchase>());
    check(*GamePlayFab::Get<PTD_BombsPurchase>());
    check(*GamePlayFab::Get<PTD_RocketsPurchase>());
}

TEST_F(Economy, WaitingForAChestHasItsPrice) {
    // One hour costs 60 gold, which is one for each minute begun: 1801 seconds are 30 minutes and
    // a second, hence 31, and a single second still costs 1.
    GamePlayFab::Get<PTD_Chests>()->Parse(
        R"([{"id":"hour","unlockTime":3600,"openNowVcpCost":60},{"id":"free","unlockTime":3600}])");
    auto price = [&](const char* i_Chest, int i_SecondsLeft) {
        Chests chests;
        chests.slots = {{1, i_Chest}};
        if (i_SecondsLeft) {
            chests.slots[0].bIsUnlockStarted = true;
            chests.slots[0].endTimestamp = player.now.unixSeconds() + i_SecondsLeft;
        }
        GamePlayFab::Get<PUD_Chests>()->CopyFrom(chests);
        return ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(1, LivePlayer(), player.now);
    };
    EXPECT_EQ(price("hour", 0), 60);
    EXPECT_EQ(price("hour", 1801), 31);
    EXPECT_EQ(price("hour", 1), 1);
    EXPECT_EQ(price("free", 0), 0);
    // Without a price in the title data the chest costs nothing before its unlocking starts, but
    // once the time runs it costs at least 1.
    EXPECT_EQ(price("free", 100), 1);
}

TEST_F(Economy, TiersOpenOneAfterTheOther) {
    using namespace AircraftTierUtility;
    // Tier 0 asks for all of its aircraft, while the others ask for nothing and therefore open as
    // soon as the one below them is open.
    GamePlayFab::Get<PTD_AircraftTiers>()->Parse(
        R"([{"id":0,"completitionAircraftPercentage":100},{"id":1},{"id":2},{"id":3},{"id":4}])");
    EXPECT_FALSE(IsTierUnlocked(1)); // two of four aircraft
    EXPECT_FALSE(IsTierUnlocked(4)) << "an empty tier below it opens nothing while it is locked itself";
    // Tier 0 is still unfinished after this. An aircraft owned from tier 1 opens that tier by
    // itself, and 2, 3 and 4 follow in the same check.
    PUD_OwnedAircraftsInfo more;
    more.Add({"b25c"}); // of tier 1
    LivePlayer().Get<PUD_OwnedAircraftsInfo>().Update(more);
    EXPECT_TRUE(CheckUnlockedTiers(LivePlayer()));
    EXPECT_EQ(GetHighestUnlockedTier(), 4); // tiers that ask for nothing
    EXPECT_EQ(PlayerPref_GetNewUnlockedTier(), 4);
    // The check reports only what has newly opened, so a second one right after has nothing to
    // say.
    EXPECT_FALSE(CheckUnlockedTiers(LivePlayer()));
    PlayerPref_ConsumeNewUnlockedTier();
    for (int tier : {1, 2, 3, 4}) { // all that opened at once are celebrated, one after the other
        // GetTierToReward moves on to the next tier when the last one has been claimed, and ends
        // with c_InvalidTier.
        EXPECT_EQ(GetTierToReward(), tier);
        ClaimTierRewards(tier, LivePlayer());
    }
    EXPECT_EQ(GetTierToReward(), c_InvalidTier);
}

TEST_F(Economy, ANewAircraftIsCelebratedOnceAndNewUntilItWasSeen) {
    // Clears away what the login may have left to celebrate. Celebrated has to be called for each,
    // as NextToCelebrate alone would return the same one for ever.
    for (std::string old; !(old = NewAircrafts::NextToCelebrate()).empty();) NewAircrafts::Celebrated(old);
    NewAircrafts::Mark("b25c");
    NewAircrafts::Mark("i16t24");
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "i16t24") << "the latest one first";
    NewAircrafts::Celebrated("i16t24");
    EXPECT_EQ(NewAircrafts::NextToCelebrate(), "b25c");
    // Celebrating and being new are kept apart: i16t24 has been celebrated and is still new, while
    // b25c stops being new by Forget without having been celebrated.
    EXPECT_TRUE(NewAircrafts::IsNew("b25c"));
    NewAircrafts::Forget("b25c");
    EXPECT_FALSE(NewAircrafts::IsNew("b25c"));
    EXPECT_TRUE(NewAircrafts::IsNew("i16t24"));
}

TEST_F(Economy, WhatIsForSaleHasANameInEveryLanguage) {
    for (const std::string& language : Assets::List("Localization", ".txt")) {
        std::set<std::string> texts;
        std::ifstream file("content/" + language + ".txt");
        // Keeps the part before the first =, which is the key; a line without one is kept whole.
        // If a file cannot be opened the set stays empty and the aircraft names fail for that
        // language.
        for (std::string line; std::getline(file, line);) texts.insert(line.substr(0, line.find('=')));
        for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>()) {
            for (const char* what : {"_name", "_name_short"})
                EXPECT_TRUE(texts.contains(aircraft->id + what)) << language << " " << aircraft->id << what;
            for (const ItemLine& line : ItemLines::Of(aircraft->id))
                for (const std::string& id : line.ids)
                    EXPECT_TRUE(id == "*" || texts.contains(id + "_name")) << language << " " << id;
        }
    }
}

TEST_F(Economy, TokensForAnyAircraftNeedNoId) {
    const int32_t before = GamePlayFab::Get<PUD_AircraftCurrencies>()->tokens;
    RewardUtility::GrantRewardToUser(Reward("", Reward::Type::AircraftToken, 3), LivePlayer());
    EXPECT_EQ(GamePlayFab::Get<PUD_AircraftCurrencies>()->tokens, before + 3);
}

TEST_F(Economy, AChestInsideItselfEnds) {
    // Each chest contains the other, so a plain recursion would never return; Explode has to break
    // the circle itself.
    GamePlayFab::Get<PTD_RewardChests>()->Parse(R"([
        {"id":"outer","rewards":[{"type":"Currency","id":"vcs","minAmount":10,"maxAmount":20},{"type":"Chest","id":"inner","minAmount":1,"maxAmount":1}]},
        {"id":"inner","rewards":[{"type":"Currency","id":"vcs","minAmount":5,"maxAmount":5},{"type":"Chest","id":"outer","minAmount":1,"maxAmount":1}]}])");
    std::vector<Reward> rewards;
    RewardUtility::Explode(Reward("outer", Reward::Type::Chest, 1), rewards);
    // Rewards of the same type and id become one, so the ASSERT below can count on a single entry.
    RewardUtility::MergeRewards(rewards);
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0].amount, 15);
}

TEST(Drops, GiveOnlyWhatTheyAreFor) {
    // The process id keeps test processes that run side by side out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("drops_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    // The streams are temporaries and close at the end of their statement, so the files are
    // complete when the backend reads them.
    std::ofstream(folder / "Drops.json") << R"([{"id":"pack","mode":"AircraftPack","aircraftPackId":"one"},
                                                {"id":"lost","mode":"AircraftPack","aircraftPackId":"none"}])";
    std::ofstream(folder / "AircraftPacks.json") << R"([{"rarity":"one","aircrafts":["i16t24",5,"","p51d"]}])";
    LogCapture silence;
    const auto backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents", folder);
    // Removing the folder this early relies on the backend having read it while it was built; one
    // that read later would find nothing.
    std::filesystem::remove_all(folder);
    backend->AllowDevelopers();
    SimulatedPlayer player(backend);
    player.Login("device");
    auto grant = [&](const char* i_Drop) {
        const Json reward = Reward(i_Drop, Reward::Type::RandomAircraftCards, 12).ToJson();
        const Json all = Json::Object({{"rewards", Json::Array({reward})}});
        return player.Ask("Rewards.Debug.debugGrantRewards", all).resObject["grantedRewards"];
    };
    const Json cards = grant("pack");
    ASSERT_EQ(cards.size(), 1u);
    // Id and amount are joined to one text: i16t24 and 12 give i16t2412, so all twelve cards went
    // to one aircraft.
    EXPECT_EQ(cards[0]["id"].AsText() + std::to_string(cards[0]["amount"].AsInt()), "i16t2412");
    // This drop names a pack that the folder does not define, so there is no aircraft to draw.
    EXPECT_EQ(grant("lost")[0]["id"].AsText(), "vcs") << "silver for what nobody can get";

    player.LoadTitleData();
    SceneObject* object = Instantiate("ui/hangar/reward");
    auto* card = object->GetComponent<UIElement_Reward>();
    const SceneObject* sign = object->Find("Drop/Sign");
    card->SetReward(Reward("pack", Reward::Type::RandomAircraftCards, 12));
    EXPECT_TRUE(sign->activeSelf()) << "who gets them knows that they are not for any aircraft";
    card->SetReward(Reward("any", Reward::Type::RandomAircraftCards, 12));
    EXPECT_FALSE(sign->activeSelf());
}

TEST(Tiers, OpenWithWhateverMovesThePowerScore) { // a host asks for one
    const auto folder = std::filesystem::temp_directory_path() / ("tiers_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "AircraftTiers.json") << R"([{"id":0,"completitionPowerScore":300},{"id":1}])";
    LogCapture silence;
    const auto backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents", folder);
    std::filesystem::remove_all(folder);
    SimulatedPlayer player(backend);
    player.Login("device");
    // Gives the host an occasion to check the tiers. This first time nothing has opened, which
    // shows that the later change comes from the engine.
    player.Do("Handlers.forceProcessNotifications");
    EXPECT_EQ(AircraftTierUtility::GetHighestUnlockedTier(), 0);
    // Changes the player on the host's side, without a request from the client, so the host has to
    // find the open tier itself when it is next asked.
    backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), [](PlayerState& p) { // as another engine does
        p.Equip("fumk2").Change([](AircraftEquip& o_Equip) { o_Equip.engine.level = 60; });
    });
    player.Do("Handlers.forceProcessNotifications");
    EXPECT_EQ(AircraftTierUtility::GetHighestUnlockedTier(), 1);
}

TEST_F(Economy, OffersWhatCanBePaid) {
    using UpgradesUtility::AircraftItemAction;
    AircraftItemAction action;
    // The call fills in action, and the refused case has to set it back to None and not leave the
    // Upgrade of the first.
    auto offered = [&] { return UpgradesUtility::HasFeasibleAction("fumk2", ItemData::ItemType::GUN, "g1", action); };
    EXPECT_TRUE(offered());
    EXPECT_EQ(action, AircraftItemAction::Upgrade);
    // Takes away exactly what he has, so the balance is 0 and not below.
    LivePlayer().ChangeBalance(Currency::Silver, -LivePlayer().Balance(Currency::Silver));
    EXPECT_FALSE(offered());
    EXPECT_EQ(action, AircraftItemAction::None);
}

TEST_F(Economy, AnAbandonedMatchPaysNothingAndIsDone) {
    const std::string me = ZoPlayFabManager::currentUserPlayFabIdMain();
    const int32_t silver = LivePlayer().Balance(Currency::Silver);
    player.Ask("StartBattle_Client", Json::Object({{"matchId", "left"}}));
    GameModeResults results;
    results.gameModeId = "gm_dogfight";
    // Two aircraft in the hangar, one still left, and yet he has gone: by the numbers he could
    // have flown on, so it is bHasLeftGame that makes the match abandoned.
    PlayerResults& left = results.GetOrAddTeam("own").GetOrAddPlayer(me);
    left.hangarSize = 2;
    left.remainingAircrafts = 1;
    left.bHasLeftGame = true;
    player.Ask("EndBattleClient",
               Json::Object({{"matchId", "left"}, {"mST", player.now.unixSeconds()}, {"res", results.ToJson()}}));
    // The first collecting brings one redeem, the second none, so the match is done with; neither
    // brings a match to show.
    for (const size_t paid : {1u, 0u}) {
        const auto answer = player.Ask("CollectBattle");
        EXPECT_EQ(answer.resObject["redeems"].size(), paid);
        EXPECT_EQ(answer.resObject["matches"].size(), 0u);
    }
    // Load makes sure that the silver compared is the backend's. The redeem is kept under the id
    // of the match.
    player.Load();
    EXPECT_EQ(LivePlayer().Balance(Currency::Silver), silver);
    EXPECT_TRUE(GamePlayFab::Get<PUD_Redeems>()->GetRedeemByGUID("left"));
}

} // namespace
} // namespace backend
