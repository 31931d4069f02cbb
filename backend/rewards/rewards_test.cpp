// Whatever anybody is promised arrives: each reward that the content names, chests of which there are several, and what lies in
// letters that an older version has written.
#include "game/economy/store/rewards.h"
#include "backend/letters/letters.h"
#include "backend/simulated_player.h"
#include "engine/text/log.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/shops.h"
#include "game/meta/store/reward_display.h"
#include "game/records/stored_forms.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/store/chests.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/profile/inbox.h"
#include "game/userdata/profile/player.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

#include <unistd.h>

namespace backend {
namespace {

class Rewards : public testing::Test {
protected:
    Rewards() {
        backend->AllowDevelopers();
        player.Login("device");
        player.LoadTitleData(); // of his day
    }
    // Alters the state that the backend keeps and then loads it, since the tests read the game's
    // own copy through LivePlayer.
    void Change(const std::function<void(PlayerState&)>& i_Change) {
        backend->ChangePlayer(ZoPlayFabManager::currentUserPlayFabIdMain(), i_Change);
        player.Load();
    }
    void BecomeOld() { // everything is open to him
        Change([](PlayerState& p) {
            p.SetStatistic("Exp", 1000000);
            p.SetStatistic("TotPlayedBattles", 50);
            p.Get<PUD_UnlockedTiers>().SetHighestUnlockedTier(3);
        });
        player.RefreshActivities(); // a pass begins
    }
    // Sends a list with this one reward and returns the answer, or nothing when the backend
    // refuses. What has really been given stands in the answer's "grantedRewards", which may
    // differ in kind from what was asked.
    std::optional<Json> Grant(const Reward& i_Reward) {
        return player.Do("Rewards.Debug.debugGrantRewards",
                         Json::Object({{"rewards", Json::Array({i_Reward.ToJson()})}}));
    }
    static int Silver() { return LivePlayer().Balance(Currency::Silver); }

    // How much of it lies in the player's own documents.
    int64_t Held(const Reward& i_Reward) const;
    // Whatever can stand there, by its kind and id: what a chest brings is only known afterwards.
    std::map<std::pair<Reward::Type, std::string>, int64_t> HeldOfAll() const;

    LogCapture silence;
    // Declared before the player, who is built from it. It lives in memory, so each test begins
    // with an empty database.
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

// Every object of the documents that says what kind of reward it is, once for each kind and id.
void FindRewards(const Json& i_Json, std::map<std::pair<std::string, std::string>, Reward>& o_Rewards) {
    // Goes down into elements and members before it looks at the object itself, so rewards inside
    // of rewards are found too.
    for (const Json& element : i_Json.elements()) FindRewards(element, o_Rewards);
    for (const auto& [key, value] : i_Json.members()) FindRewards(value, o_Rewards);
    Reward::Type type{};
    // A reward that is a range has no "amount"; its lower end stands in for it.
    const char* amount = i_Json.Has("amount") ? "amount" : "minAmount";
    // Much in the documents has a "type" that is no kind of reward. Such objects are passed over,
    // as are those without an amount.
    if (!i_Json.IsObject() || !FromExactName(i_Json["type"].AsText(), type) || !i_Json.Has(amount)) return;
    const Reward reward(i_Json["id"].AsText(), type, i_Json[amount].AsInt());
    // The first amount found for a kind and id stays: with 100 silver in one place and 500 in a
    // later one, 100 is granted.
    o_Rewards.emplace(std::pair(i_Json["type"].AsText(), reward.id), reward);
}

// Counts in the unit that a reward of this kind has, so that the difference before and after a
// grant equals its amount. Kinds without a place of their own, such as chests or random cards,
// give 0.
int64_t Rewards::Held(const Reward& i_Reward) const {
    using Type = Reward::Type;
    PlayerState& p = LivePlayer();
    const std::string& id = i_Reward.id;
    switch (i_Reward.type) {
        case Type::Currency:
            return PriceUtility::Held(i_Reward.currency(), p);
        case Type::Consumable: {
            const auto pack = p.Title<PTD_ConsumablesStore>().GetEntryById(id);
            // A reward counts packs, the document counts pieces: with 5 pieces to a pack, 15 held
            // are 3. The first kind that the pack contains speaks for the whole pack.
            for (const ConsumableKind& kind : ConsumableKind::All())
                if (const int32_t each = pack->counts[kind.type])
                    return p.Get<PUD_Consumables>()[kind.type].count / each;
            return 0;
        }
        case Type::SpecificAircraftCard:
            return AircraftCurrencyUtility::GetAircraftCards(id);
        case Type::SpecificAircraftBlueprint:
            return AircraftCurrencyUtility::GetAircraftBlueprints(id);
        case Type::SpecificSkillToken:
            return SkillTokensUtility::GetAmount(SkillTokensUtility::TierFromReward(i_Reward));
        // Owned or not, so 1 or 0; a skin's id holds both the aircraft and the skin.
        case Type::AircraftSkin: {
            const auto [aircraft, skin] = SkinsUtility::Parse(id);
            return SkinsUtility::IsSkinOwned(aircraft, skin);
        }
        case Type::Avatar:
            return p.Get<PUD_Avatars>().IsUnlocked(id);
        case Type::Vip:
            // What remains of the time, in whole lengths of this VIP: with one day to each and two
            // days left, 2.
            return VipUtility::GetActiveVipDuration(p, player.now) /
                   int64_t(p.Title<PTD_VIPs>().GetEntryById(id)->duration);
        default:
            return 0;
    }
}
std::map<std::pair<Reward::Type, std::string>, int64_t> Rewards::HeldOfAll() const {
    using Type = Reward::Type;
    PlayerState& p = LivePlayer();
    std::map<std::pair<Type, std::string>, int64_t> all;
    // The amount of 1 has no meaning here, since Held looks at the type and id alone.
    const auto add = [&](Type i_Type, const std::string& i_Id) { all[{i_Type, i_Id}] = Held(Reward(i_Id, i_Type, 1)); };
    for (const char* money : {"vcp", "vcs", "vcc"}) add(Type::Currency, money);
    for (const auto& currency : p.Title<PTD_CustomCurrencies>()) add(Type::Currency, currency->id);
    for (const auto& pack : p.Title<PTD_ConsumablesStore>()) add(Type::Consumable, pack->id);
    for (const auto& avatar : p.Title<PTD_Avatars>()) add(Type::Avatar, avatar->id);
    for (const auto& vip : p.Title<PTD_VIPs>()) add(Type::Vip, vip->id);
    for (const auto& tier : p.Title<PTD_AircraftTiers>()) add(Type::SpecificSkillToken, std::to_string(tier->id));
    for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>()) {
        add(Type::SpecificAircraftCard, aircraft->id);
        add(Type::SpecificAircraftBlueprint, aircraft->id);
    }
    // Joined by a dot, the form that Held hands to SkinsUtility::Parse.
    for (const auto& aircraft : p.Title<PTD_AircraftsSkins>())
        for (const auto& skin : aircraft->skins) add(Type::AircraftSkin, aircraft->aircraftId + "." + skin.id);
    return all;
}

TEST_F(Rewards, EachThatTheContentNamesIsGivenAndStandsInTheDocuments) {
    BecomeOld();
    std::map<std::pair<std::string, std::string>, Reward> rewards;
    for (const auto& [key, text] : backend->content().texts()) FindRewards(Json::Parse(text), rewards);
    FindRewards(backend->content().letters(), rewards);
    FindRewards(backend->content().giftCodes(), rewards);
    // Three lists side by side make up the rewards here, so line i of each is put together into an
    // object that FindRewards understands. The ids and amounts must be at least as long as the
    // types.
    for (const auto& content :
         backend->content().Get<PTD_ChestsContents>()) // the chests of matches: lists, line by line
        for (size_t i = 0; i < content->rewardTypes.size(); ++i)
            FindRewards(Json::Object({{"type", content->rewardTypes[i]},
                                      {"id", content->rewardIds[i]},
                                      {"amount", content->rewardMaxAmounts[i]}}),
                        rewards);
    // Without this a renamed field could leave nothing to find, and the loop below would pass
    // without having tested anything.
    EXPECT_GT(rewards.size(), 40u);
    for (const auto& [name, reward] : rewards) {
        SCOPED_TRACE(name.first + " " + name.second);
        EXPECT_TRUE(RewardUtility::CanBeGiven(reward));
        // Counted anew for every reward, as the grants before it have changed what he holds.
        auto expected = HeldOfAll();
        const auto answer = Grant(reward);
        if (!answer) continue;
        const Json& granted = (*answer)["grantedRewards"];
        EXPECT_GT(granted.size(), 0u);
        const auto now = HeldOfAll();
        // Judged by what the answer says was given, not by what was asked for: a chest turns into
        // other rewards, which must then stand in the documents.
        for (const Json& json : granted.elements()) {
            const auto one = FromJson<Reward>(json);
            const std::pair kind(one.type, one.id);
            ASSERT_TRUE(expected.contains(kind)) << json.Write() << " is kept nowhere";
            // Expects an answer to name each kind and id once. Were 100 and 50 of the same listed
            // apart, 150 would already be held when the first line expects 100.
            EXPECT_EQ(now.at(kind), expected[kind] += one.amount) << json.Write();
        }
    }
}

// A goal that paid the same for ever would be worth nothing in the last tier.
void ExpectSilverToGrow(const Json& i_Json, const std::string& i_Document) {
    for (const Json& element : i_Json.elements()) ExpectSilverToGrow(element, i_Document);
    for (const auto& [key, value] : i_Json.members()) ExpectSilverToGrow(value, i_Document);
    // Silver with a fixed "amount" is meant; a range that has just "minAmount" is passed over.
    if (i_Json["type"].AsText() == "Currency" && i_Json["id"].AsText() == "vcs" && i_Json.Has("amount")) {
        EXPECT_TRUE(i_Json["grows"].AsBool()) << i_Document << " " << i_Json.Write();
    }
}
TEST_F(Rewards, SilverOfGoalsGrowsWithPricesAndOnce) {
    // Tiers say what they pay themselves; what is bought, or lies in chests, always grows.
    const std::set<std::string> others{"AircraftTiers", "SkillBattleRewards", "TradeShopRewards", "WheelRewards"};
    for (const auto& [key, text] : backend->content().texts())
        if (!others.contains(key)) ExpectSilverToGrow(Json::Parse(text), key);

    BecomeOld();
    Reward promised(Currency::Silver, 400);
    promised.bGrows = true;
    // Worked out while his highest tier is 3; the end of the test compares it with what tier 4
    // pays.
    const int32_t shown = UIReward(promised).minAmount, factor = int32_t(Shops::SilverFactor());
    // With a factor of 1, silver that grows could not be told from silver that does not.
    ASSERT_GT(factor, 1);
    EXPECT_EQ(shown, 400 * factor);
    Reward paid = promised;
    // The first round grants the promise, the second grants what the first has paid. With a factor
    // of 3, 400 becomes 1200 in both; if the paid reward still grew, the second round would bring
    // 3600.
    for (const char* which : {"promised", "paid"}) { // whoever hands on what was granted adds nothing
        const int before = Silver();
        paid = FromJson<Reward>((*Grant(paid))["grantedRewards"][0]);
        EXPECT_EQ(Silver(), before + shown) << which;
        EXPECT_EQ(UIReward(paid).minAmount, shown) << which;
    }

    Change([&](PlayerState& p) { // what is kept grows when it is taken
        p.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) {
            o_Inbox.messages = {
                {.id = "kept", .type = InboxMessage::Type::Reward, .date = player.now, .rewards = {promised}}};
        });
        // The tier rises after the letter has been written, so an amount fixed at writing would
        // differ from the one due at claiming.
        p.Get<PUD_UnlockedTiers>().SetHighestUnlockedTier(4);
    });
    const int before = Silver();
    EXPECT_TRUE(player.ClaimLetter("kept"));
    // The promise is worked out again here, under the new tier, and must match what the claim has
    // paid.
    EXPECT_EQ(Silver(), before + UIReward(promised).minAmount);
    EXPECT_GT(Silver(), before + shown);
}

TEST_F(Rewards, SeveralChestsAreSeveral) {
    const int before = Silver();
    const auto chest = LivePlayer().Title<PTD_RewardChests>().GetEntryById("reward_small");
    // The amount read next counts as silver only if the chest's first reward is silver.
    ASSERT_EQ(chest->rewards.front().id, "vcs");
    // The least that one chest brings. The content is drawn, so the checks below ask for at least
    // three times this, not for an exact sum.
    const int each = chest->rewards.front().minAmount;
    Grant(Reward("reward_small", Reward::Type::Chest, 3));
    EXPECT_GE(Silver(), before + 3 * each);

    BecomeOld();
    const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment();
    ASSERT_TRUE(segment && segment->loopReward);
    // Fills the pass to its end and three steps beyond: with 1000 points at the end and 200 to a
    // step, 1600. BecomeOld has to come first, as it begins the pass.
    Change([&](PlayerState& p) {
        BattlePassUtility::AddPoints(segment->GetLastPoints() + 3 * segment->loopReward->pointsPerStep, p);
    });
    const int silver = Silver();
    player.Do("BattlePass.claimLoopReward",
              Json::Object({{"battlePassId", GamePlayFab::Get<PUD_BattlePass>()->id}, {"expectedStepsToClaim", 3}}));
    // Rests on a step of the loop being worth at least the silver of one small chest.
    EXPECT_GE(Silver(), silver + 3 * each);
}

TEST_F(Rewards, WhatCannotBeUsedYetComesInMoney) {
    // Taken from a player who has not gone through BecomeOld; that he is new is the reason why the
    // VIP is exchanged for gold.
    const int gold = LivePlayer().Balance(Currency::Gold), silver = Silver();
    Grant(Reward("vip_1", Reward::Type::Vip, 2));
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold),
              gold + 2 * LivePlayer().Title<PTD_VIPs>().GetEntryById("vip_1")->vcpCost)
        << "his days would run out before he may be a VIP";
    Grant(Reward("fumk2", Reward::Type::SpecificAircraftBlueprint, 5)); // he has this one
    EXPECT_GT(Silver(), silver);
    // The last has an id that is granted elsewhere; its amount of zero is what gets it refused.
    for (const Reward& none : {Reward("vip_2", Reward::Type::Vip, 1), Reward("chest_small", Reward::Type::Chest, 1),
                               Reward("gold", Reward::Type::Currency, 5), Reward(Currency::Gold, 0)})
        EXPECT_FALSE(Grant(none)) << none.id;
}

// A host tells his players what will come; nobody has it before its day.
TEST_F(Rewards, NoAircraftComesBeforeItsDay) {
    // The rows as the content has them, kept aside so that the second announcement starts from
    // these and not from the first one's dates.
    const Json written = Json::Parse(backend->content().texts().at("Aircrafts_Purchase"));
    auto announce = [&](const char* i_From) { // all that he has not
        Json rows = Json::Array();
        for (Json row : written.elements()) {
            // The date is set on a clone, which leaves the kept rows as they are for the next
            // call.
            row = row.Clone();
            // Aircraft he owns keep their own day, so what changes is confined to those he could
            // still get.
            if (!ApplicationContext::userMain()->IsOwnedAircraft(row["id"].AsText())) row.Set("aF", i_From);
            rows.Append(row);
        }
        backend->ChangeDocument("Aircrafts_Purchase", rows);
        // The shops are asked on the game's side, which knows the new rows only once it has loaded
        // them.
        player.LoadTitleData();
    };
    // Looks into the chests on sale for random blueprints, which have no place there while no
    // aircraft can come of them.
    auto sellsBlueprints = [] {
        return std::ranges::any_of(Shops::Chests(), [](const auto& i_Chest) {
            return std::ranges::any_of(i_Chest->rewards, [](const Reward& i_Reward) {
                return i_Reward.type == Reward::Type::RandomAircraftBlueprints;
            });
        });
    };
    const int before = ApplicationContext::userMain()->GetOwnedAircraftsCount(), silver = Silver();
    const Reward any("any", Reward::Type::RandomAircraftBlueprints, 500),
        one("hurmk1", Reward::Type::SpecificAircraftBlueprint, 500);
    announce("01/01/2100 12:00");
    Grant(any);
    Grant(one);
    EXPECT_EQ(ApplicationContext::userMain()->GetOwnedAircraftsCount(), before);
    EXPECT_GT(Silver(), silver) << "they are paid in money, as for somebody who has all aircraft";
    EXPECT_FALSE(sellsBlueprints());
    EXPECT_FALSE(Shops::IsOfUse(one, LivePlayer()));

    // This day must lie before the simulated player's present for the aircraft to be open.
    announce("01/01/2026 12:00");
    EXPECT_TRUE(sellsBlueprints());
    // The same 500 blueprints that became money before are now enough for the aircraft itself.
    Grant(one);
    EXPECT_TRUE(ApplicationContext::userMain()->IsOwnedAircraft("hurmk1"));
}

TEST_F(Rewards, OlderLettersStillHaveTheirChests) {
    const Reward gold(Currency::Gold, 10);
    Change([&](PlayerState& p) {
        p.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) {
            const DateTime now = player.now;
            using Type = InboxMessage::Type;
            // Both letters hold chests, and "chest_small" is an id that a direct grant refuses in
            // a test above. The second letter is marked as claimed, though its chest has not been
            // paid out yet.
            o_Inbox.messages = {{.id = "new",
                                 .type = Type::Reward,
                                 .date = now,
                                 .rewards = {gold, {"chest_small", Reward::Type::Chest, 1}}},
                                {.id = "taken",
                                 .type = Type::Reward,
                                 .date = now,
                                 .rewards = {gold, {"chest_big", Reward::Type::Chest, 1}},
                                 .bClaimed = true}};
        });
    });
    player.ReadLetters();
    // The unclaimed letter brings its 10 gold and the chest's silver. The claimed one still owes
    // the chest but no gold, hence a gain of 0.
    for (const auto& [letter, gain] : {std::pair("new", 10), std::pair("taken", 0)}) {
        const int silver = Silver(), before = LivePlayer().Balance(Currency::Gold);
        EXPECT_TRUE(player.ClaimLetter(letter));
        EXPECT_GE(Silver(), silver + 300) << letter;
        EXPECT_EQ(LivePlayer().Balance(Currency::Gold), before + gain) << letter;
        player.ReadLetters();
        // Once the chest is paid too, nothing is left and a further claim is refused.
        EXPECT_FALSE(player.ClaimLetter(letter)) << letter;
    }
}

TEST_F(Rewards, WhoHasEverythingIsPromisedWhatHeWillGet) {
    BecomeOld();
    player.Do("DebugUnlockTier", Json::Object({{"tier", 4}}));
    player.Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "all"}}));
    player.Load();
    const std::vector<Reward> rewards = {{"any", Reward::Type::RandomAircraftCards, 7},
                                         {"any", Reward::Type::RandomAircraftBlueprints, 8}};
    // Owning every aircraft is not enough for money: cards are still of use while there is
    // something to upgrade.
    EXPECT_EQ(UIReward(rewards[0]).type, Reward::Type::RandomAircraftCards);
    for (const auto& aircraft : LivePlayer().Title<PTD_AircraftsPurchase>())
        player.Do("DebugUpgradeAircraft", Json::Object({{"aircraftId", aircraft->id}}));
    player.Load();
    for (const Reward& reward : rewards) {
        // Made before the grant, because it is the promise that the payment is measured against.
        const UIReward shown(reward);
        ASSERT_EQ(shown.type, Reward::Type::Currency);
        // The shown id may be any currency, so the balance is looked up by it instead of taking
        // silver for granted.
        const int64_t before = Held(Reward(shown.id, shown.type, 1));
        Grant(reward);
        player.Load();
        EXPECT_EQ(Held(Reward(shown.id, shown.type, 1)) - before, shown.minAmount) << shown.id;
    }
}

} // namespace
} // namespace backend
