// Whatever breaks while something is bought: player and backend agree afterwards, without a restart, and it was paid once.
#include "backend/both_sides.h"
#include "backend/player/function.h"
#include "backend/simulated_game.h"
#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/aircraft_data_utility.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/events/daily_deal.h"
#include "game/meta/store/chests.h"
#include "game/requests/equipment_calls.h"
#include "game/requests/functions/events.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/profile.h"
#include "game/requests/functions/store.h"
#include "game/requests/request_builder.h"
#include "game/results/events/league_results.h"
#include "game/results/events/task_results.h"
#include "game/results/hangar/draw_results.h"
#include "game/results/store/chest_results.h"
#include "game/results/store/offer_results.h"
#include "game/results/store/shop_results.h"
#include "game/results/store/trade_shop_results.h"
#include "game/results/store/wheel_results.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/events/achievements.h"
#include "game/titledata/events/activities.h"
#include "game/titledata/events/leagues.h"
#include "game/titledata/events/trade_shop.h"
#include "game/titledata/events/wheel.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/profile/daily_tasks.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/store/offers.h"
#include "game/userdata/events/achievements.h"
#include "game/userdata/events/battle_pass.h"
#include "game/userdata/events/leagues.h"
#include "game/userdata/events/retention_calendar.h"
#include "game/userdata/events/trade_shop.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/profile/inbox.h"
#include "game/userdata/store/ad_placements.h"
#include "game/userdata/store/chests.h"
#include "game/userdata/store/currencies.h"
#include "game/userdata/store/fame.h"
#include "game/userdata/store/offers.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;
using ItemType = ItemData::ItemType;

constexpr int c_Level = 6; // the leagues are open, and what comes before them

// Makes the player's documents what a test wants, as somebody else might: no rule is asked.
const Function s_Become(
    "Test.become",
    [](Call& call) {
        // Each member is a document as text under the key where the player keeps it. Documents
        // that are not named stay as they are.
        for (const auto& [key, text] : call.parameters["documents"].members())
            call.player.WriteText(key, text.AsText());
        // A balance can be changed but not set, so the difference is added: from 99,950 it is 50.
        // Whatever was bought before, each test run begins with 100,000 of every currency.
        for (const Currency::Kind each : Currency::c_Balances)
            call.player.ChangeBalance(each, 100000 - call.player.Balance(each));
        call.player.SetStatistic("TotPlayedBattles", 2); // nobody buys a place before, and the market is closed
        call.player.SetStatistic("Exp", 1000000);        // VIP days, wheel and offers come with the levels
    },
    Function::Caller::Developer);

// One thing to buy. The function is the name under which the line is broken, and begin starts the
// purchase as a screen does. Where the price is not known, the runs are not compared by what was
// paid.
struct Purchase {
    const char* function;
    std::function<void()> begin;
    bool bPriceIsKnown = true; // a chest may hold silver or gold
};

// A game in its menu with a backend behind it. The constructor writes nothing to the player: it
// collects documents in which each purchase of the table is possible, and Become puts them in
// place before each run. So the purchases can't spoil each other's start.
struct Purchases : SimulatedGame {
    Purchases() : SimulatedGame("Client_Menu", true) {
        Preferences::SetInt("first_battle_already_done", 1);
        // Test.become is a function for developers and would be refused otherwise.
        server->AllowDevelopers();
        SetClock([] {                                                                    // the wheel turns at weekends
            constexpr int64_t c_Day = 86400, c_Week = 7 * c_Day, c_Saturday = 2 * c_Day; // 1970 began with a Thursday
            const int64_t now = DateTime::UtcNow().unixSeconds();
            // The remainder is the time since Thursday, 0:00 UTC. Taking it away and adding the
            // rest gives noon on the Saturday of the following week, at whatever moment this is
            // called: 9.5 days ahead on a Thursday at 0:00, and 2.5 days at the end of a
            // Wednesday. It is never in the past.
            return DateTime::UtcNow().AddSeconds(double(c_Week + c_Saturday + c_Day / 2 - now % c_Week));
        });
        // No popup may have come up on the way into the menu: the tests take the first one they
        // see for the answer to a purchase.
        EXPECT_FALSE(RunToPopup());
        world.Run(20);
        // All marks but the last level of one engine are there, a chest waits, another one is on its way, and a tier is new.
        PlayerState& p = LivePlayer();
        // Lays a document aside as text, under the player's key or, for the chests, under a name
        // that Become replaces.
        auto keep = [&](const std::string& i_Key, const ZoGamePlayFabPlayerDataEntry& i_Document) {
            documents.Set(i_Key, i_Document.ToJson().Write());
        };
        // Each call overwrites the one before, so the last pair remains.
        ForEachMark([&](const ItemPlace& i_Before, const ItemPlace& i_Next) { promoted = {i_Before, i_Next}; });
        PUD_AircraftDepot depot;
        // A copy, so the player himself is not changed while his documents are prepared.
        depot.CopyFrom(p.Depot(c_Aircraft));
        const auto& [before, next] = promoted;
        // PromoteItem will be asked for the mark after this one, so this one is put at its last
        // level. A gun is found by its socket as well; the last branch is for armor, since
        // ForEachMark leaves armament out.
        const int last = ItemLines::MaxLevel(before.type, before.itemId);
        if (before.type == ItemType::GUN)
            depot.UpdateGun({before.itemId, before.socketId, last});
        else if (before.type == ItemType::ENGINE)
            depot.UpdateEngine({before.itemId, last});
        else if (before.type == ItemType::FUSELAGE)
            depot.UpdateFuselage({before.itemId, last});
        else
            depot.UpdateArmor({before.itemId, last});
        keep(std::string(c_Aircraft) + "_Depot", depot);
        keep(std::string(c_Aircraft) + "_Equip", p.Equip(c_Aircraft));
        // One aircraft in place 0, so that place 1 is the next to be bought.
        PUD_Hangar hangar;
        hangar.Add({0, c_Aircraft});
        keep(PUD_Hangar::c_Key, hangar);
        PUD_AircraftCurrencies cards;
        cards.CopyFrom(p.Get<PUD_AircraftCurrencies>());
        // Sets both, the general tokens and the cards of this aircraft, to 5,000.
        cards.tokens = cards.GetOrAdd(c_Aircraft).cards = 5000;
        keep(PUD_AircraftCurrencies::c_Key, cards);
        PUD_CustomCurrencies vouchers;
        vouchers.ChangeAmount(ChestsUtility::c_VoucherCurrency, 50);
        const auto shop = GamePlayFab::Get<PTD_TradeShopEvents>()->GetEntryByIndex(1); // the first is over
        tradeShop = shop->id;
        // The event has a currency of its own, named in its entry; the id of the event goes into
        // the parameters of the purchases.
        vouchers.ChangeAmount(shop->customCurrencyId, 500);
        keep(PUD_CustomCurrencies::c_Key, vouchers);
        PUD_TradeShops shops;
        // Enough progress for TradeShop.openSuperChest, which is asked without buying chests
        // before.
        shops.Add({.id = tradeShop, .superChestProgress = 10});
        keep(PUD_TradeShops::c_Key, shops);
        wheel = GamePlayFab::Get<PTD_WheelEvents>()->GetEntryByIndex(0)->id;
        PUD_Offers offers;
        Offer offer;
        offer.rewards = {Reward(c_Aircraft, Reward::Type::SpecificAircraftCard, 20)};
        offer.priceTag = PTD_OfferPrices::c_Gold + 50;
        offer.endTime = GameTime::utcNowMain().AddSeconds(86400);
        // One offer under two ids. The epoch as time of buying means not yet, so 7 is there to be
        // bought and 8 to be claimed.
        for (const int id : {7, 8}) { // the second one is paid
            offer.offerId = offer.chainId = id;
            offer.buyTime = id == 8 ? GameTime::utcNowMain() : DateTime::Epoch();
            offers.list.push_back(offer);
        }
        keep(PUD_Offers::c_Key, offers);
        PUD_Chests chests;
        // Two states of the same chests, kept under names that are no documents of the player.
        // Become takes one of them.
        chests.slots = {{1, "chest_big"}, {2, "chest_big"}};
        keep("resting", chests);
        // Slots count from 1 in the calls, so this is slot 2. Its 8,900 s are 24 steps of 360 s
        // and 260 s more: game and backend still reckon the same price while their clocks are less
        // than 260 s apart.
        chests.slots[1].bIsUnlockStarted = true;
        // Its price falls every 360 s: not just now, since the game's clock may be seconds ahead of the backend's.
        chests.slots[1].endTimestamp = chests.slots[1].endTimestampUnscaled = ChestsUtility::Now().unixSeconds() + 8900;
        keep("unlocking", chests);
        keep("Fame", [] {
            PUD_Fame fame;
            fame.value = 1000;
            return fame;
        }());
        // Empty histories are documents too: they take back what an earlier run has used up, as do
        // the paints below, which lose the one that was bought.
        keep("RewardedAdPlacements", PUD_AdPlacements());
        keep("FameShopHistory", PUD_FameShopHistory());
        keep("SalvageCoinsShopHistory", PUD_SalvageCoinsShopHistory());
        keep(PUD_AircraftsSkins::c_Key, p.Get<PUD_AircraftsSkins>());
        keep(PUD_UnlockedTiers::c_Key, [] {
            // Tier 2 is unlocked and no tier is rewarded yet, so the reward of tier 1 waits to be
            // claimed.
            PUD_UnlockedTiers tiers;
            tiers.highestUnlockedTier = 2;
            return tiers;
        }());
        keep(PUD_RewardedTiers::c_Key, PUD_RewardedTiers());
        PUD_SkillTokens tokens;
        tokens.ChangeAmount(0, 50);
        keep(PUD_SkillTokens::c_Key, tokens);
        PUD_SkillTrees skills;
        // One skill is there at its lowest value and can be drawn again. The other one that the
        // table asks for is missing, so it can be unlocked.
        skills.Put(0, {"cool", 0, SkillTreeUtility::GetTree(0)->GetNodeById("cool")->minValue});
        keep(PUD_SkillTrees::c_Key, skills);
        PUD_SkillBattleRewards battles;
        // The date lies so far ahead that it can't pass while the tests run.
        battles.Update({5, DateTime(2099, 1, 1), {}, {}});
        keep(PUD_SkillBattleRewards::c_Key, battles);
        KeepWhatLearns(keep);
        KeepWhatCanBeClaimed(keep);
    }
    // An aircraft with all upgrades: one of its traits is unlocked, the others can be.
    template <class F>
    void KeepWhatLearns(F i_Keep) {
        PlayerState& p = LivePlayer();
        const auto known = p.Title<PTD_AircraftsPurchase>().GetEntryById(c_Learner);
        AircraftDepot depot =
            AircraftDataUtility::MakeBaseDepot(*known, p.Title<PTD_GunSockets>(), p.Title<PTD_ArmamentSockets>());
        PUD_AircraftEquip equip;
        // Made from the depot before it is upgraded, so the aircraft wears what it came with,
        // while the better items lie beside it.
        equip.Update(AircraftDataUtility::MakeEquip(depot));
        for (const ItemLine& line : ItemLines::Of(c_Learner))
            for (const std::string& id : line.ids) {
                // Each item gets the last level that it has. Armament is left as it came, and a
                // gun with the id "*" is passed over.
                const int last = ItemLines::MaxLevel(line.type, id);
                if (line.type == ItemType::ENGINE) depot.UpdateEngine({id, last});
                if (line.type == ItemType::FUSELAGE) depot.UpdateFuselage({id, last});
                if (line.type == ItemType::ARMOR) depot.UpdateArmor({id, last});
                if (line.type == ItemType::GUN && id != "*") depot.UpdateGun({id, line.socketId, last});
            }
        PUD_AircraftDepot full;
        full.Update(depot);
        i_Keep(std::string(c_Learner) + "_Depot", full);
        i_Keep(std::string(c_Learner) + "_Equip", equip);
        PUD_OwnedAircraftsInfo owned;
        // Added to the aircraft that he has, which would be gone if the list began empty.
        owned.CopyFrom(p.Get<PUD_OwnedAircraftsInfo>());
        owned.Add({c_Learner});
        i_Keep(PUD_OwnedAircraftsInfo::c_Key, owned);
        PUD_AircraftsTraits traits;
        // The first trait of its line, at the lowest value, stands at index 0 and is the one to
        // reroll. Index 1 is free for Traits.unlockTrait.
        traits.Change(c_Learner, [&](PUD_AircraftTraits& o_Traits) {
            const std::string id =
                p.Title<PTD_AircraftTraitsLines>().GetEntryById(known->traitsLine)->keypoints[0].traitId;
            o_Traits.traits = {{id, 0, p.Title<PTD_AircraftTraits>().GetEntryById(id)->minValue, 0}};
        });
        i_Keep(PUD_AircraftsTraits::c_Key, traits);
    }
    // Of each kind one that is reached; and a task that nobody has begun.
    template <class F>
    void KeepWhatCanBeClaimed(F i_Keep) {
        PlayerState& p = LivePlayer();
        PUD_DailyTasks tasks;
        // Takes the first two tasks that cost something to change, suit the level and can be done
        // now. If the content has fewer, the check below fails and the rest of this function is
        // left out.
        for (const auto& task : p.Title<PTD_DailyTasks>()) {
            if (tasks.tasks.size() < 2 && task->vcpChangeCost.min > 0 && task->level.min <= c_Level &&
                DailyTasksUtility::CanBeDone(*task, p, GameTime::utcNowMain()))
                tasks.tasks.push_back({.id = task->id});
        }
        ASSERT_EQ(tasks.tasks.size(), 2u);
        // Far beyond its goal, so this one is done and can be collected. The second has no
        // progress and can be exchanged.
        tasks.tasks[0].progress = {1000000};
        doneTask = tasks.tasks[0].id;
        openTask = tasks.tasks[1].id;
        i_Keep(PUD_DailyTasks::c_Key, tasks);
        i_Keep(PUD_RetentionCalendar::c_Key, PUD_RetentionCalendar());
        PUD_Inbox inbox;
        inbox.messages = {{.id = "letter",
                           .type = InboxMessage::Type::Reward,
                           .date = GameTime::utcNowMain(),
                           .rewards = {Reward(c_Aircraft, Reward::Type::SpecificAircraftCard, 20)}}};
        i_Keep(PUD_Inbox::c_Key, inbox);
        // The progress is that of its last step, so the claim does not fail for want of progress.
        const auto achievement = p.Title<PTD_Achievements>().GetEntryByIndex(0);
        PUD_Achievements achievements;
        achievements.Add({.id = achievement->id, .progress = achievement->steps.back().progressToClaim});
        reachedAchievement = achievement->id;
        i_Keep(PUD_Achievements::c_Key, achievements);
        PUD_BattlePass pass;
        // The ranges of the activities are compared with a time that has no zone. Nothing runs if
        // no battle pass is active at this moment, and then passId stays empty.
        const DateTime now = GameTime::utcNowMain().As(DateTime::Kind::Unspecified);
        for (const auto& activity : p.Title<PTD_Activities>()) // one that is over would end with the first purchase
            if (activity->type == ActivityType::BattlePass && activity->activeRange.IsCompatibleWith(now))
                pass.id = passId = activity->id;
        pass.points = 100; // the first step is reached, and the next one can be bought
        i_Keep(PUD_BattlePass::c_Key, pass);
        PUD_Trophies trophies;
        // Trophies for the league rewards and for the mastery of this aircraft. The two documents
        // of what was claimed are empty, so the steps up to there are open.
        trophies.Apply({.trophiesDelta = 10000, .aircrafts = {{c_Aircraft, 500}}});
        i_Keep(PUD_AircraftMasteries::c_Key, PUD_AircraftMasteries());
        i_Keep(PUD_Trophies::c_Key, trophies);
        i_Keep(PUD_TrophiesRewards::c_Key, PUD_TrophiesRewards());
        // The first reward that does not belong to a season. Later ones are passed over, since the
        // id is no longer empty.
        for (const auto& line : p.Title<PTD_LeaguesRewardLines>())
            for (const PTD_LeaguesReward& reward : line->rewards)
                if (reachedTrophies.empty() && !reward.bSeasonal) reachedTrophies = reward.id;
    }
    // Hands over each pair of neighbours in a line of which the second is a later mark of the
    // first. With a, its mark b and then c of another group this is (a, b) and not (b, c). Lines
    // with a single id give nothing.
    template <class F>
    static void ForEachMark(F i_Take) {
        for (const ItemLine& line : ItemLines::Of(c_Aircraft))
            for (size_t i = 1; i < line.ids.size(); ++i) {
                // An id may have no entry; then both pairs that it belongs to are skipped.
                const auto before = ItemLines::Find(line.type, line.ids[i - 1], 1),
                           next = ItemLines::Find(line.type, line.ids[i], 1);
                // Armament has no place in the branches of the constructor and would be taken for
                // armor there.
                if (before && next && next->markIndex > 0 && next->markGroup == before->markGroup &&
                    line.type != ItemType::ARMAMENT)
                    i_Take(ItemPlace{c_Aircraft, line.type, line.ids[i - 1], line.socketId},
                           ItemPlace{c_Aircraft, line.type, line.ids[i], line.socketId});
            }
    }
    // Calls a function without a screen and runs the world until something comes back, for 600
    // steps at most. An error counts as an answer too, so the caller has to look at the result
    // where it matters.
    void Ask(const char* i_Function, const Json& i_Parameters) {
        bool bAnswered = false;
        auto done = [&](const auto&) { bAnswered = true; };
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(i_Function, i_Parameters, done, done);
        for (int i = 0; i < 600 && !bAnswered; ++i) world.Run(1);
        ASSERT_TRUE(bAnswered) << i_Function;
    }
    // Puts the player back to the prepared state, with the chests either resting or unlocking. It
    // works on a clone, because the prepared documents are needed again for the next run.
    void Become(const char* i_Chests) {
        Json wanted = documents.Clone();
        wanted.Set(PUD_Chests::c_Key, wanted[i_Chests]);
        // These two are names of the test, and the function would write them as documents of the
        // player.
        wanted.Remove("resting");
        wanted.Remove("unlocking");
        Ask("Test.become", Json::Object({{"documents", wanted}}));
    }
    // Gives back a start and not a request: each run needs a new one, built at the moment of
    // buying. Function and parameters are copied, since those in the table are temporaries and
    // gone by then.
    template <class T>
    static std::function<void()> Standard(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
        return [=] { ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<T>(i_Function, i_Parameters, {})); };
    }
    // Looks for the sentence that leaves open whether the purchase was done. The beginning is
    // compared, as the label may go on after it.
    static bool SaysThatNobodyKnows(Popup& i_Popup) {
        const std::string sentence = QLocalization::Get("popup_ui_err_purchase_message");
        return std::ranges::any_of(i_Popup.GetComponentsInChildren<TextLabel>(false),
                                   [&](const TextLabel* i_Label) { return i_Label->text().starts_with(sentence); });
    }
    static constexpr const char *c_Aircraft = "fumk2", *c_Learner = "p51d";
    // Picked from the content while the documents are made, and then used as parameters in the
    // table.
    std::string doneTask, openTask, reachedAchievement, passId, reachedTrophies;
    Json documents = Json::Object();
    std::pair<ItemPlace, ItemPlace> promoted; // a mark, and the one after it
    std::string tradeShop, wheel;             // that are open
};

// Each purchase runs four times: nothing was sent or the answer was lost, and the player tries
// once more or leaves it. A run sets the documents back, breaks the line, buys, answers the popup
// and then compares both sides and the money.
TEST_F(Purchases, EndWithBothSidesEqualWhateverBreaks) {
    const ItemPlace engine{c_Aircraft, ItemType::ENGINE, LivePlayer().Depot(c_Aircraft).engines.at(0).id, ""};
    ItemPlace gun{c_Aircraft, ItemType::GUN, "", ""};
    // Looks for a gun that can be bought outright: the first of its marks, and not owned for this
    // socket. A later mark would have to be promoted. The last one found is taken.
    for (const ItemLine& line : ItemLines::Of(c_Aircraft))
        for (const std::string& id : line.ids)
            if (const auto item = ItemLines::Find(line.type, id, 1);
                line.type == ItemType::GUN && item && item->markIndex == 0 &&
                !ItemLines::OwnedLevel(LivePlayer().Depot(c_Aircraft), line.type, id, line.socketId))
                gun = {c_Aircraft, line.type, id, line.socketId};
    // Without these the first two purchases would ask for an item with no name.
    ASSERT_FALSE(promoted.first.itemId.empty() || gun.itemId.empty());

    // The parameters fit what the constructor has prepared: slot 1 rests and slot 2 unlocks, offer
    // 7 is unpaid and 8 paid. The starts may refer to the locals above, since they run within this
    // test. A new line needs its documents there, and the name has to be that of the backend's
    // function, or the line is not broken for it.
    const Purchase purchases[] = {
        {"BuyItem", [&] { ItemsPlayfabAPI::BuyItem(gun); }},
        {"PromoteItem", [&] { ItemsPlayfabAPI::PromoteItem(promoted.second); }},
        {"UpgradeItem", [&] { ItemsPlayfabAPI::Upgrade(engine, 3); }},
        {"BuySlot", [] { HangarAircraftsPlayfabAPI::BuyHangarSlot(1, false); }},
        {"ChestsStartUnlock",
         Standard<ChestsResult>(PlayFabHandlers::Main::ChestsStartUnlock, Json::Object({{"slot", 1}}))},
        {"ChestsReduceTimeVouchers", Standard<ChestsResult>(PlayFabHandlers::Main::ChestsReduceTimeVouchers,
                                                            Json::Object({{"slot", 2}, {"amount", 1}}))},
        {"ChestsOpen",
         [] {
             // Reckoned when the purchase begins and not with the table: it depends on the chest
             // that Become has just put there, and is sent along as the price that the player saw.
             const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(2);
             Standard<ChestsOpenResult>(
                 PlayFabHandlers::Main::ChestsOpenForGold,
                 Json::Object({{"slot", 2}, {"openNow", true}, {"estimatedOpenNowPriceAmount", price}}))();
         },
         false},
        {"BuyShopSilver",
         Standard<BuyShopSilverResult>(PlayFabHandlers::Main::BuyShopSilver, Json::Object({{"entryId", "silver_1"}})),
         false},
        {"BuyShopChest",
         Standard<BuyShopChestResult>(PlayFabHandlers::Main::BuyShopChest, Json::Object({{"chestId", "shop_small"}})),
         false},
        {"BuyConsumablesPack", Standard<BuyConsumablesPackResult>(PlayFabHandlers::Main::BuyConsumablesPack,
                                                                  Json::Object({{"packId", "wep"}, {"quantity", 2}}))},
        {"OffersPurchase",
         Standard<OffersPurchaseResult>(PlayFabHandlers::Main::OffersPurchase, Json::Object({{"offerId", 7}}))},
        {"OffersClaim",
         Standard<OffersClaimResult>(PlayFabHandlers::Main::OffersClaim, Json::Object({{"offerId", 8}}))},
        {"TradeShop.buyChest",
         Standard<TradeShopChestResult>(PlayFabHandlers::Main::BuyTradeShopChest,
                                        Json::Object({{"eventId", tradeShop}, {"chestId", "trade_small"}})),
         false},
        {"TradeShop.openSuperChest",
         Standard<TradeShopChestResult>(PlayFabHandlers::Main::OpenTradeShopSuperChest,
                                        Json::Object({{"eventId", tradeShop}})),
         false},
        {"spinWheelFree", Standard<SpinsResult>(PlayFabHandlers::Main::SpinWheelFree, Json::Object({{"id", wheel}})),
         false},
        {"spinWheel",
         Standard<SpinsResult>(PlayFabHandlers::Main::SpinWheel, Json::Object({{"id", wheel}, {"step", 1}})), false},
        {"BuyShopChestFree",
         Standard<BuyShopChestResult>(PlayFabHandlers::Main::BuyShopChestFree,
                                      Json::Object({{"chestId", "shop_film"}})),
         false},
        {"BuyVip", Standard<BuyVipResult>(PlayFabHandlers::Main::BuyVip, Json::Object({{"vipId", "vip_1"}}))},
        {"buyFameShopEntry", Standard<BuyFameShopEntryResult>(PlayFabHandlers::Main::BuyFameShopEntry,
                                                              Json::Object({{"entryId", "fame_cards"}}))},
        {"BuySalvageCoinsShopEntry",
         Standard<BuySalvageCoinsShopEntryResult>(PlayFabHandlers::Main::BuySalvageCoinsShopEntry,
                                                  Json::Object({{"entryId", "salvage_voucher"}}))},
        {"ChestsReduceTimeAds",
         Standard<ChestsResult>(PlayFabHandlers::Main::ChestsReduceTimeAds, Json::Object({{"slot", 2}}))},
        {"Tiers.claimTierRewards",
         Standard<ClaimTierRewardsResult>(PlayFabHandlers::Main::ClaimTierRewards, Json::Object({{"tier", 1}}))},
        {"SkillTrees.unlockSkill", Standard<CloudScriptResult>(PlayFabHandlers::SkillTree::UnlockSkill,
                                                               Json::Object({{"tier", 0}, {"skill", "wep"}}))},
        {"SkillTrees.drawSkill",
         Standard<DrawResult>(PlayFabHandlers::SkillTree::DrawSkill,
                              Json::Object({{"tier", 0}, {"skill", "cool"}, {"drawPriceIndex", 0}}))},
        {"SkillTrees.claimBattleReward",
         Standard<SkillBattleRewardResult>(PlayFabHandlers::SkillTree::ClaimSkillBattleReward,
                                           Json::Object({{"step", 3}}))},
        {"Traits.unlockTrait", Standard<CloudScriptResult>(PlayFabHandlers::Main::UnlockTrait,
                                                           Json::Object({{"aircraftId", c_Learner}, {"index", 1}}))},
        {"Traits.rerollTrait",
         Standard<DrawResult>(PlayFabHandlers::Main::AircraftTraitsReroll,
                              Json::Object({{"aircraftId", c_Learner}, {"traitIndex", 0}, {"rerollPriceIndex", 0}}))},
        {"ChangeDailyTask",
         Standard<DailyTasksResult>(PlayFabHandlers::Main::ChangeDailyTask, Json::Object({{"id", openTask}}))},
        {"CollectDailyTasksRewards", Standard<DailyTasksResult>(PlayFabHandlers::Main::CollectDailyTasksRewards,
                                                                Json::Object({{"ids", Json::Array({doneTask})}}))},
        {"RetentionCalendar.claimStepReward",
         Standard<GrantedRewardsResult>(PlayFabHandlers::Main::RetentionCalendarClaimStepReward,
                                        Json::Object({{"stepToClaim", 0}}))},
        {"Inbox.claimRewardMessage", Standard<GrantedRewardsResult>(PlayFabHandlers::Main::ClaimInboxRewardMessage,
                                                                    Json::Object({{"id", "letter"}}))},
        {"Achievements.claimStep",
         Standard<GrantedRewardsResult>(PlayFabHandlers::Main::AchievementsClaimStep,
                                        Json::Object({{"achievementId", reachedAchievement}}))},
        {"BattlePass.claimRewards",
         Standard<GrantedRewardsResult>(
             PlayFabHandlers::Main::BattlePassClaimRewards,
             Json::Object({{"battlePassId", passId}, {"rewardId", "step_1"}, {"isPremium", false}}))},
        {"BattlePass.progressWithVcp",
         [&] {
             // As with the chest, the price follows from the points in the pass at this moment, so
             // it is asked for after Become.
             const int price = BattlePassUtility::ConvertPointsToVcp(BattlePassUtility::GetPointsToNextReward());
             Standard<GrantedRewardsResult>(
                 PlayFabHandlers::Main::BattlePassProgressWithVcp,
                 Json::Object({{"battlePassId", passId}, {"expectedVcpToNextReward", price}}))();
         }},
        {"BattlePass.buyPremium",
         [&] {
             // Asked for at the start too, and sent as the price that is expected.
             const int price = BattlePassUtility::GetPremiumPrice(false);
             Standard<GrantedRewardsResult>(
                 PlayFabHandlers::Main::BattlePassBuyPremium,
                 Json::Object({{"battlePassId", passId}, {"extended", false}, {"expectedVcp", price}}))();
         }},
        {"AircraftsSkins.buySkin",
         Standard<BuyAircraftSkinResult>(PlayFabHandlers::AircraftSkins::BuySkin,
                                         Json::Object({{"aircraftId", c_Aircraft}, {"skinId", "desert"}}))},
        {"ConvertExtraCards", Standard<GrantedRewardsResult>(PlayFabHandlers::Main::ConvertExtraCards,
                                                             Json::Object({{"aircraftId", c_Aircraft}}))},
        {"AircraftMastery.claimReward",
         Standard<GrantedRewardsResult>(PlayFabHandlers::Main::AircraftMasteryClaimReward,
                                        Json::Object({{"aircraftId", c_Aircraft}, {"masteryStepId", "trophies_30"}}))},
        {"AircraftMastery.claimLast", Standard<GrantedRewardsResult>(PlayFabHandlers::Main::AircraftMasteryClaimLast,
                                                                     Json::Object({{"aircraftId", c_Aircraft}}))},
        {"ClaimAccountTrophiesReward",
         Standard<ClaimTrophiesRewardResult>(PlayFabHandlers::Main::ClaimTrophiesReward,
                                             Json::Object({{"rewardId", reachedTrophies}}))},
    };
    // The game tries again by itself before it troubles the player. With a limit of 2 there are
    // three attempts, and all have to fail: if one fewer broke, the last would get through and no
    // popup would come.
    const int attempts = GamePlayFab::Get<PTD_ClientSettings>()->playFabSettings.autoRetryLimit + 1;
    for (const Purchase& purchase : purchases) {
        // What the purchase costs is not written in the table. The first run that is carried out
        // tells it, and the others have to pay the same.
        std::optional<int64_t> price;
        for (const Fault fault : {Fault::NoLine, Fault::AnswerLost})
            for (const char* answer : {"Positive", "Negative"}) { // once more; leave it
                SCOPED_TRACE(Format("{0}, {1}, {2}", purchase.function,
                                    fault == Fault::NoLine ? "not sent" : "answer lost", answer));
                // A chest can be started while it rests; the purchases for slot 2 want one that is
                // on its way.
                Become(purchase.function == std::string_view("ChestsStartUnlock") ? "resting" : "unlocking");
                // Silver and gold together. Whoever buys silver with gold may have more
                // afterwards, so that what is paid is below 0.
                const int64_t before = LivePlayer().Balance(Currency::Silver) + LivePlayer().Balance(Currency::Gold);
                EXPECT_EQ(before, 200000);
                // After Become, whose own call goes over the same line, and for this function
                // alone.
                line->Break(purchase.function, fault, attempts);
                purchase.begin();
                // The popup comes after the last attempt has failed, so this takes as long as the
                // retries do.
                for (Patience patience(3000); !VisiblePopup() && patience.IsLeft();) world.Run(1);
                ASSERT_TRUE(VisiblePopup());
                // Read before the button is pressed, since the popup goes with it.
                const bool bLeavesItOpen = SaysThatNobodyKnows(*VisiblePopup());
                Press(*VisiblePopup(), answer);
                // Runs the whole time without looking for an end. Something that is sent or booked
                // too often would come late, and has to be there before the comparison.
                for (int i = 0; i < 1200; ++i) world.Run(1);
                EXPECT_FALSE(VisiblePopup());
                ExpectBothSidesAgree();

                // Not sent and left alone is the one case of the four where nothing was bought. If
                // the answer was lost, the backend had carried it out with the first attempt, so
                // even giving up leaves it bought, and trying again must not do it twice.
                const bool bDone = fault == Fault::AnswerLost || answer == std::string_view("Positive");
                const int64_t paid =
                    before - LivePlayer().Balance(Currency::Silver) - LivePlayer().Balance(Currency::Gold);
                // Money may be gone only if the popup had left it open. It can't tell a lost
                // answer from a lost call, so it has to speak the same way in both cases.
                EXPECT_TRUE(paid <= 0 || bLeavesItOpen) << "it was paid, and the popup says that nothing happened";
                // The content of a chest changes the balance by an amount that differs from run to
                // run. For these the comparison of both sides above has to do.
                if (bDone && !purchase.bPriceIsKnown) continue;
                if (bDone && !price) price = paid;
                // Paid twice would show here: with a price of 300, the run would have taken 600. A
                // run in which nothing was bought must cost 0.
                EXPECT_EQ(paid, bDone ? *price : 0);
            }
        // A fatal failure within Become ends that function and not this loop, so it is asked for
        // here. Otherwise all later purchases would fail with it.
        if (testing::Test::HasFatalFailure()) return;
    }
}

// What the screen shows was bought already, elsewhere.
TEST_F(Purchases, ARefusalIsToldAndTheScreenIsRight) {
    const ItemPlace engine{c_Aircraft, ItemType::ENGINE, LivePlayer().Depot(c_Aircraft).engines.at(0).id, ""};
    Become("resting");
    // The upgrade to level 2 as another device would send it. It goes past the layer through which
    // the game calls, and its answer is thrown away.
    const Json parameters =
        Json::Object({{"aircraftId", c_Aircraft}, {"type", "engines"}, {"itemId", engine.itemId}, {"targetLevel", 2}});
    PlayFabClient::Call("ExecuteCloudScript",
                        Json::Object({{"FunctionName", "UpgradeItem"}, {"FunctionParameter", parameters}}),
                        [](const Json&) {}, {});
    // The backend has level 2 by now, and the game still shows the old one.
    EXPECT_EQ(LivePlayer().Depot(c_Aircraft).engines.at(0).level, 1);
    bool bHeard = false;
    // The game asks for a level that is there already, so the backend refuses, and the caller has
    // to get an exception.
    const RequestPtr request = ItemsPlayfabAPI::Upgrade(engine, 2, [&](IRequest& i_Request) {
        bHeard = true;
        EXPECT_TRUE(ResponseUtils::GetException(i_Request));
    });
    for (Patience patience(600); !VisiblePopup() && patience.IsLeft();) world.Run(1);
    ASSERT_TRUE(VisiblePopup());
    // The right state has come before the player has read the popup, so the screen behind it is no
    // longer wrong.
    EXPECT_EQ(LivePlayer().Depot(c_Aircraft).engines.at(0).level, 2);
    // The caller hears of the refusal after the popup is answered, and not while it still stands
    // there.
    EXPECT_FALSE(bHeard);
    Press(*VisiblePopup(), "Positive");
    EXPECT_TRUE(bHeard);
    ExpectBothSidesAgree();
}

// Somebody closes the screen while the answer is on its way.
TEST_F(Purchases, AnAnswerIsHeardAlsoWhenNobodyWaitsForIt) {
    Become("resting");
    // The backend carries it out, but its answer is held back until DeliverLate.
    line->Break("BuySlot", Fault::Late);
    // Cancelling takes the listener away. If he were called all the same, the screen behind him
    // would be one that is closed.
    RequestPtr request =
        HangarAircraftsPlayfabAPI::BuyHangarSlot(1, false, [](IRequest&) { ADD_FAILURE() << "this screen is gone"; });
    // Time for the call to go out: if it were cancelled before, there would be no answer to come
    // late.
    world.Run(20);
    request->Cancel();
    line->DeliverLate();
    world.Run(20);
    // The prepared hangar has one place, and the late answer brings the second. It was paid, so
    // the game has to take it in although the request was cancelled.
    EXPECT_EQ(GamePlayFab::Get<PUD_Hangar>()->count(), 2);
    ExpectBothSidesAgree();
}

} // namespace
} // namespace backend
