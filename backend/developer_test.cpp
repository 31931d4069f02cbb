// What a developer may do to himself and to his next match, and that nobody else may.
#include "backend/simulated_player.h"
#include "engine/files/files.h"
#include "engine/text/log.h"
#include "framework/backend/faulty_transport.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/upgrades.h"
#include "game/menu/settings/developer/own_answers.h"
#include "game/meta/events/battle_pass.h"
#include "game/player/debug_data.h"
#include "game/records/cloudscript_response.h"
#include "game/requests/functions/events.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/store.h"
#include "game/results/match/matchmaking_players.h"
#include "game/titledata/backend_config.h"
#include "game/titledata/events/leagues.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/store/limited_shops.h"
#include "game/userdata/events/battle_pass.h"
#include "game/userdata/events/leagues.h"
#include "game/userdata/events/milestone_events.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/skills.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"
#include "game/userdata/store/shop_histories.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Calls the functions by which a developer changes his own account and checks what the client's
// documents hold afterwards. The fixture logs a simulated player in to an in-memory backend that
// allows developers; Do sends a call that should succeed, Ask one whose refusal or answer is
// examined, and the results are read through GamePlayFab::Get. Some tests set up a host without
// AllowDevelopers and expect the same wishes to be refused or ignored there. OwnAnswers,
// BackEndConfig and FaultyTransport are tested beside this, the last two without any backend.
class Developer : public testing::Test {
protected:
    Developer() {
        backend->AllowDevelopers();
        player.Login("device");
    }
    // Sends the wishes for bots and aircraft along with an ordinary request for opponents and
    // returns the bots of the answer. NumberOfUser is 5 whatever i_Pilots says; that number goes
    // to FillHangars alone.
    std::vector<MmBot> Order(const char* i_Function, const DebugData::Side& i_Side, int i_Pilots, const Json& i_Bots) {
        const auto answer = player.Do(
            i_Function, Json::Object({{"GameModeId", "gm_dogfight"},
                                      {"NumberOfUser", 5},
                                      {"DebugAi", i_Bots},
                                      {"DebugAircraft", DebugData::ToJson(DebugData::FillHangars(i_Side, i_Pilots))}}));
        std::vector<MmBot> bots;
        for (const Json& bot : (*answer)["bots"].elements()) bots.push_back(engine::FromJson<MmBot>(bot));
        return bots;
    }
    // Members are built in this order: the log is captured before the backend starts, and the
    // backend exists before the player takes it.
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(Developer, HasWhatHeAsksForAndBeginsAfresh) {
    player.Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "all"}}));
    for (const auto& aircraft : backend->content().Get<PTD_AircraftsPurchase>())
        EXPECT_TRUE(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->GetById(aircraft->id)) << aircraft->id;
    player.Do("DebugChangeFame", Json::Object({{"amount", 70}}));
    EXPECT_EQ(GamePlayFab::Get<PUD_Fame>()->value, 70);
    player.Do("Player.Debug.beginAfresh", Json::Object({{"document", "Fame"}}));
    EXPECT_EQ(GamePlayFab::Get<PUD_Fame>()->value, 0);
    EXPECT_TRUE(player.Ask("Player.Debug.beginAfresh", Json::Object({{"document", "Hangar"}})).exception);
    player.Do("DebugUnlockSkin", Json::Object({{"aircraftId", "fumk2"}, {"skinId", "arctic"}}));
    ASSERT_TRUE(GamePlayFab::Get<PUD_AircraftsSkins>()->GetById("fumk2")->Owns("arctic"));
    player.Do("Player.Debug.beginAfresh", Json::Object({{"document", "AircraftsSkins"}}));
    // A reset document is not an empty one: the paint unlocked above is gone, but the default skin
    // is still owned.
    const auto paints = GamePlayFab::Get<PUD_AircraftsSkins>()->GetById("fumk2");
    EXPECT_FALSE(paints->Owns("arctic"));
    EXPECT_TRUE(paints->Owns(PUD_AircraftsSkins::c_DefaultSkin));

    // The same device logs in again after the deletion, so only another id proves that a new
    // account was made. The count below shows that the aircraft unlocked above did not come along.
    const std::string before = ZoPlayFabManager::currentUserPlayFabIdMain();
    player.Do("DeleteUser");
    player.Login("device");
    EXPECT_NE(ZoPlayFabManager::currentUserPlayFabIdMain(), before);
    EXPECT_LT(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->count(), 5);
}

TEST_F(Developer, GetsAnswersThatTheBackendNeverGave) {
    // The settings are handed over by address, so they have to live until UninitializeMain at the
    // end of the test.
    GameTimeSettings timeSettings;
    GameTime::InitializeMain(&timeSettings);
    const int64_t before = DateTime::UtcNow().unixSeconds();
    // Takes an answer made by OwnAnswers through the parser for cloud script responses, so a
    // refusal shows up as answer.exception, as one from a backend would.
    auto ask = [&](const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
        CloudScriptGenericResponse answer;
        CloudScriptGenericResponse::TryParse(OwnAnswers::Make(i_Function.name, i_Parameters), answer);
        return answer;
    };
    namespace Calls = PlayFabHandlers::Main;
    // Picks the first reward in the lines that is not seasonal, so the test does not depend on a
    // certain id in the title data.
    const std::string reward = [&] {
        for (const auto& line : LivePlayer().Title<PTD_LeaguesRewardLines>())
            for (const auto& any : line->rewards)
                if (!any.bSeasonal) return any.id;
        return std::string();
    }();
    const auto claimed = ask(Calls::ClaimTrophiesReward, Json::Object({{"rewardId", reward}}));
    EXPECT_EQ(claimed.resObject["AccountTrophiesRewards"].size(), 1u);
    EXPECT_EQ(claimed.resObject["GrantedRewards"].size(), 0u);
    EXPECT_EQ(GamePlayFab::Get<PUD_TrophiesRewards>()->count(), 0) << "only the answer says so";
    // For a reward it does not know, Make gives null and no answer with an exception; a purchase
    // that cannot be paid gets the exception instead, as the next call shows.
    EXPECT_TRUE(OwnAnswers::Make(Calls::ClaimTrophiesReward.name, Json::Object({{"rewardId", "none"}})).IsNull());

    const Json good = Json::Object({{"entryId", "fame_cards"}});
    EXPECT_TRUE(ask(Calls::BuyFameShopEntry, good).exception) << "he has no fame";
    player.Do("DebugChangeFame", Json::Object({{"amount", 100000}}));
    const int32_t limit = LivePlayer().Title<PTD_FameShop>().GetEntryById("fame_cards")->limit;
    ASSERT_GT(limit, 0);
    // Making an answer leaves the player's documents as they are, so each FameShopHistory is
    // parsed into his own before the next purchase, and current can climb to limit.
    for (int i = 0; i < limit; ++i) {
        const auto bought = ask(Calls::BuyFameShopEntry, good);
        ASSERT_FALSE(bought.exception);
        GamePlayFab::Get<PUD_FameShopHistory>()->Parse(bought.resObject["FameShopHistory"]);
    }
    const auto* history = GamePlayFab::Get<PUD_FameShopHistory>()->GetPurchaseEntryById("fame_cards");
    ASSERT_TRUE(history && history->nextReset);
    EXPECT_EQ(history->current, limit);
    // The reset is expected about 19 seconds after the start; anything from 14 to 24 passes, which
    // leaves room for the time the purchases take.
    EXPECT_NEAR(history->nextReset->unixSeconds() - before, 19, 5);

    const auto drawn = ask(Calls::AircraftTraitsReroll,
                           Json::Object({{"aircraftId", "p51d"}, {"traitIndex", 0}, {"rerollPriceIndex", 0}}));
    EXPECT_EQ(drawn.resObject["draws"].size(), 1u);
    EXPECT_GT(drawn.resObject["spentPrice"]["amount"].AsInt(), 0);
    GameTime::UninitializeMain();
}

TEST_F(Developer, GetsTiersAndFinishedAircraft) {
    const Json attacker = Json::Object({{"aircraftId", "ad1"}}); // bombs and rockets share its places
    EXPECT_TRUE(player.Ask("DebugUpgradeAircraft", attacker).exception) << "he has none";
    player.Do("DebugUnlockAircraft", attacker);
    player.Do("DebugUpgradeAircraft", attacker);
    EXPECT_FLOAT_EQ(UpgradesUtility::GetUpgradePercentage("ad1"), 1);
    // The order matters: if the call simply set the highest tier, asking for 1 after 3 would lower
    // it.
    player.Do("DebugUnlockTier", Json::Object({{"tier", 3}}));
    player.Do("DebugUnlockTier", Json::Object({{"tier", 1}}));
    EXPECT_GE(AircraftTierUtility::GetHighestUnlockedTier(), 3) << "what is open stays so";
    EXPECT_TRUE(player.Ask("DebugUnlockTier", Json::Object({{"tier", 99}})).exception);
}

TEST_F(Developer, NeedsNoWeeksForPassEventAndSkills) {
    // The steps below need a pass with task groups and an event with stages; the level and the
    // refresh come first, and the ASSERTs stop the test before it reads from an empty list.
    player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
    player.Do("Activities.refresh");
    // A reference to the client's own document, so each check reads what the last call has made of
    // it.
    const BattlePass& pass = *GamePlayFab::Get<PUD_BattlePass>();
    ASSERT_FALSE(pass.tasksGroups.empty());
    player.Do("BattlePass.Debug.addPoints", Json::Object({{"pointsToAdd", 250}}));
    EXPECT_EQ(pass.points, 250);
    player.Do("BattlePass.Debug.completeTasksGroup", Json::Object({{"tasksGroupId", pass.tasksGroups[0].id}}));
    EXPECT_GT(pass.points, 250);
    for (const BattlePass::Task& task : pass.tasksGroups[0].tasks) EXPECT_GT(task.task.completions, 0) << task.task.id;

    const auto event = GamePlayFab::Get<PUD_MilestoneEvents>()->GetByIndex(0);
    ASSERT_TRUE(event && !event->stages.empty());
    const Json stage = Json::Object({{"eventId", event->id}, {"stageId", event->stages[0].id}});
    player.Do("MilestoneEvents.Debug.completeStage", stage);
    EXPECT_GT(GamePlayFab::Get<PUD_MilestoneEvents>()->GetByIndex(0)->currentPoints, 0);

    // 99 lies beyond what the skill can reach, so it is cut to the best value; relativeValue gives
    // the place in the range, where 1 is the top.
    player.Do("SkillTrees.Debug.debugSetSkill", Json::Object({{"tier", 0}, {"skill", "wep"}, {"targetAbsValue", 99}}));
    const auto* skill = GamePlayFab::Get<PUD_SkillTrees>()->GetByTier(0)->GetUnlockedSkillById("wep");
    ASSERT_TRUE(skill);
    EXPECT_FLOAT_EQ(skill->relativeValue, 1) << "no more than its best";
}

TEST_F(Developer, SetsPartsOfWhatIsCounted) {
    player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
    player.Do("Activities.refresh");
    const BattlePass& pass = *GamePlayFab::Get<PUD_BattlePass>();
    bool bPart = false;
    // The loop walks through a copy, because progressTask changes the document behind pass in the
    // middle of it. The temporary lives until the loop ends, since tasksGroups is a direct member
    // of it.
    for (const BattlePass::TasksGroup& group : BattlePass(pass).tasksGroups)
        for (const BattlePass::Task& own : group.tasks) {
            // Looks for one task that a single step cannot finish: with a progressToComplete of 1
            // the step would complete it and could bring points, which would spoil the checks
            // below. After the first hit bPart makes the loop skip the others.
            const auto* known = BattlePassUtility::GetTask(group.id, own.task.id);
            if (bPart || !known || known->task.progressToComplete < 2 || known->task.GetConditionByType("OneMatch"))
                continue;
            bPart = true;
            const Json step =
                Json::Object({{"tasksGroupId", group.id}, {"taskId", own.task.id}, {"progressToApply", 1}});
            player.Do("BattlePass.Debug.progressTask", step);
        }
    ASSERT_TRUE(bPart);
    // Summed over all tasks, so a step booked to a second task would show as well. One step and no
    // points means that progress alone pays nothing.
    int32_t progress = 0;
    for (const BattlePass::TasksGroup& group : pass.tasksGroups)
        for (const BattlePass::Task& own : group.tasks) progress += own.task.progress;
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(pass.points, 0);

    const auto event = GamePlayFab::Get<PUD_MilestoneEvents>()->GetByIndex(0);
    ASSERT_TRUE(event && !event->stages.empty() && !event->stages[0].tasks.empty());
    Json task = Json::Object({{"eventId", event->id},
                              {"stageId", event->stages[0].id},
                              {"taskId", event->stages[0].tasks[0].id},
                              {"progressToApply", 1}});
    player.Do("MilestoneEvents.Debug.progressTask", task);
    EXPECT_EQ(GamePlayFab::Get<PUD_MilestoneEvents>()->GetByIndex(0)->stages[0].tasks[0].progress, 1);
    task.Set("taskId", "none");
    EXPECT_TRUE(player.Ask("MilestoneEvents.Debug.progressTask", task).exception);

    const Json trophies = Json::Object({{"aircraftId", "fumk2"}, {"amountDelta", 70}});
    player.Do("DebugUpdateAircraftTrophies", trophies);
    EXPECT_EQ(GamePlayFab::Get<PUD_Trophies>()->GetAircraftTrophiesByAircraftId("fumk2")->value, 70);

    player.Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "p51d"}}));
    Json trait = Json::Object({{"aircraftId", "p51d"}, {"traitIndex", 0}, {"targetAbsValue", 99}});
    EXPECT_TRUE(player.Ask("Traits.Debug.debugSetTrait", trait).exception) << "it is not unlocked";
    player.Do("Traits.Debug.debugUnlockAllTraits", Json::Object({{"aircraftId", "p51d"}}));
    auto held = [] { return GamePlayFab::Get<PUD_AircraftsTraits>()->GetById("p51d")->traits[0]; };
    // Unlocking gives the trait at its best value. A target of 0 then ends at the bottom of the
    // range, relative 0, and 99 is cut back to best, so targets outside the range are moved to its
    // ends.
    const float best = held().absoluteValue;
    trait.Set("targetAbsValue", 0);
    player.Do("Traits.Debug.debugSetTrait", trait);
    EXPECT_LT(held().absoluteValue, best);
    EXPECT_FLOAT_EQ(held().relativeValue, 0);
    trait.Set("targetAbsValue", 99);
    player.Do("Traits.Debug.debugSetTrait", trait);
    EXPECT_FLOAT_EQ(held().absoluteValue, best);
}

TEST_F(Developer, BeginsAgainWithWhatIsDone) {
    player.Do("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
    player.Do("Activities.refresh");
    const BattlePass& pass = *GamePlayFab::Get<PUD_BattlePass>();
    ASSERT_FALSE(pass.tasksGroups.empty());
    const Json group = Json::Object({{"tasksGroupId", pass.tasksGroups[0].id}});
    // A copy, unlike pass: it keeps the group as it was dealt, so the group after the reset can be
    // compared with it.
    const BattlePass::TasksGroup dealt = pass.tasksGroups[0];
    player.Do("BattlePass.Debug.completeTasksGroup", group);
    EXPECT_NE(pass.tasksGroups[0], dealt);
    player.Do("BattlePass.Debug.resetTasksGroup", group);
    EXPECT_EQ(pass.tasksGroups[0], dealt);

    // Enough points for the first reward of the pass; the claim is paid once, refused the second
    // time and open again after unclaimAll.
    player.Do("BattlePass.Debug.addPoints", Json::Object({{"pointsToAdd", 1000}}));
    const std::string first = BattlePassUtility::GetSegment()->rewards[0].id;
    const Json claim = Json::Object({{"battlePassId", pass.id}, {"rewardId", first}, {"isPremium", false}});
    player.Do("BattlePass.claimRewards", claim);
    EXPECT_TRUE(player.Ask("BattlePass.claimRewards", claim).exception);
    player.Do("BattlePass.Debug.unclaimAll");
    player.Do("BattlePass.claimRewards", claim);

    player.Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "p51d"}}));
    const Json aircraft = Json::Object({{"aircraftId", "p51d"}});
    player.Do("Traits.Debug.debugUnlockAllTraits", aircraft);
    player.Do("Traits.Debug.debugLockAllTraits", aircraft);
    EXPECT_TRUE(GamePlayFab::Get<PUD_AircraftsTraits>()->GetById("p51d")->traits.empty());

    const Json paint = Json::Object({{"aircraftId", "p51d"}, {"skinId", "arctic"}});
    player.Do("DebugUnlockSkin", paint);
    player.Do("DebugUnlockSkin", paint); // a second one would be paid out in silver
    EXPECT_TRUE(GamePlayFab::Get<PUD_AircraftsSkins>()->GetById("p51d")->Owns("arctic"));

    player.Do("MilestoneEvents.Debug.clearAll");
    EXPECT_EQ(GamePlayFab::Get<PUD_MilestoneEvents>()->count(), 0);
}

TEST_F(Developer, OrdersWhoFliesInHisNextMatch) {
    // Each entry names an aircraft, its level and how many of them, as text. The first asks for
    // two and the second for one; the third has no number and adds nothing, so three aircraft are
    // ordered in all.
    DebugData::Side side;
    side[0] = {"spmk5b", DebugData::c_Max, "2"};
    side[1] = {DebugData::c_Mix, DebugData::c_Min, "1"};
    side[2] = {"fumk2", DebugData::c_Min, "many"}; // no number: nobody
    const Json skill = Json::Object({{"skill", 0.9}, {"performance", 0.1}});
    const auto bots = Order("GetOpponents", side, DebugData::c_Opponents, skill);
    ASSERT_EQ(bots.size(), 5u);
    // The three ordered aircraft sit in the first two hangars, two and one. The engine levels tell
    // them apart: above 4 where c_Max was asked for, 1 where it was c_Min.
    ASSERT_EQ(bots[0].playerData.aircrafts.size(), 2u);
    ASSERT_EQ(bots[1].playerData.aircrafts.size(), 1u);
    EXPECT_EQ(bots[1].playerData.aircrafts[0].equip.equip.id, "spmk5b");
    EXPECT_GT(bots[0].playerData.aircrafts[0].equip.equip.engine.level, 4);
    EXPECT_EQ(bots[0].playerData.aircrafts[1].equip.equip.engine.level, 1);
    EXPECT_FALSE(bots[2].playerData.aircrafts.empty());
    EXPECT_FLOAT_EQ(bots[4].playerData.additionalData.botAiParams->skill, 0.9f);
    EXPECT_FLOAT_EQ(bots[4].playerData.additionalData.botAiParams->performance, 0.1f);

    // Elsewhere weak opponents would be easy money.
    EmbeddedBackend host(":memory:", "content/documents");
    Json found;
    std::string ticket;
    // The host is spoken to without a SimulatedPlayer. Send has to call back before it returns,
    // because the next request already uses the ticket.
    host.Send("LoginWithCustomID", "", Json::Object({{"CustomId", "somebody"}, {"CreateAccount", true}}),
              [&](const Json& i_Result, PlayFabErrorPtr) { ticket = i_Result["SessionTicket"].AsText(); });
    auto ask = [&](const char* i_Function, const Json& i_Parameters) {
        host.Send("ExecuteCloudScript", ticket,
                  Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}),
                  [&](const Json& i_Result, PlayFabErrorPtr) { found = i_Result["FunctionResult"]; });
    };
    ask("InitPlayer", Json::Object());
    // Asks for the same skill of 0.9 as above, but a host without developers gives its own value,
    // below 0.5.
    ask("GetOpponents", Json::Object({{"NumberOfUser", 2}, {"DebugAi", skill}}));
    ASSERT_EQ(found["resultObj"]["bots"].size(), 2u);
    EXPECT_NE(found.Write().find("\"bots\""), std::string::npos);
    EXPECT_LT(engine::FromJson<MmBot>(found["resultObj"]["bots"][0]).playerData.additionalData.botAiParams->skill,
              0.5f);
}

TEST_F(Developer, PlaysWithTitleDataOfHisOwn) {
    const std::string folder = testing::TempDir() + "/VirtualEnvs";
    // Two levels are fewer than the shipped list has, so the count alone tells which title data is
    // in use.
    Files::Write(folder + "/mine/documents/Levels.json", R"([{"level":1,"exp":0},{"level":2,"exp":7}])");
    backend->ServeEnvironments(folder);
    auto levels = [&](const char* i_Environment) {
        player.Ask("InitPlayer", Json::Object({{"vEnv", i_Environment}}));
        return backend->content().Get<PTD_Levels>().levelCount();
    };
    const int shipped = levels("");
    EXPECT_GT(shipped, 2);
    EXPECT_EQ(levels("mine"), 2);
    EXPECT_EQ(levels("../mine"), shipped); // no name
    // Goes back to mine after the refused name and then to the shipped data, so no call leaves a
    // choice behind that the next one cannot change.
    EXPECT_EQ(levels("mine"), 2);
    EXPECT_EQ(levels(""), shipped);
}

// Each function must say itself that it is for developers: one that forgets it would be everybody's.
TEST(DeveloperFunctions, AreRefusedByHosts) {
    LogCapture silence;
    const auto host = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player(host);
    player.Login("device");
    const int gold = LivePlayer().Balance(Currency::Gold),
              aircraft = GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->count();
    // This list is kept by hand: a new function for developers is covered here only when its name
    // is added, and a renamed one fails at Find.
    for (const char* name : {"AircraftMastery.Debug.unclaimAllRewards",
                             "BattlePass.Debug.addPoints",
                             "BattlePass.Debug.completeTask",
                             "BattlePass.Debug.completeTasksGroup",
                             "BattlePass.Debug.progressTask",
                             "BattlePass.Debug.resetTasksGroup",
                             "BattlePass.Debug.unclaimAll",
                             "Clock.Debug.turn",
                             "Currencies.Debug.add",
                             "DebugChangeFame",
                             "DebugForceSquadronChestInitialization",
                             "DebugReceiveChest",
                             "DebugResetAds",
                             "DebugSetCurrentSquadronChestContributedPoints",
                             "DebugUnlockAircraft",
                             "DebugUnlockSkin",
                             "DebugUpdateAircraftTrophies",
                             "DeleteUser",
                             "MilestoneEvents.Debug.clearAll",
                             "MilestoneEvents.Debug.completeStage",
                             "MilestoneEvents.Debug.completeTask",
                             "MilestoneEvents.Debug.progressTask",
                             "Player.Debug.beginAfresh",
                             "PlayerLevel.Debug.levelUpTo",
                             "Rewards.Debug.debugGrantRewards",
                             "SkillTrees.Debug.debugSetSkill",
                             "Store.Debug.payReceipt",
                             "TradeShop.Debug.clearBattleHistory",
                             "TradeShop.Debug.clearRewardsHistory",
                             "Traits.Debug.debugLockAllTraits",
                             "Traits.Debug.debugSetTrait",
                             "Traits.Debug.debugUnlockAllTraits"}) {
        const Function* function = Function::Find(name);
        ASSERT_TRUE(function) << name;
        EXPECT_EQ(function->caller, Function::Caller::Developer) << name;
    }
    // Two real calls show that the mark on the function is also obeyed. Load fetches the player
    // from the backend before the comparison, so the client's own copy cannot hide a change.
    player.Ask("Currencies.Debug.add", Json::Object({{"currencyId", "vcp"}, {"amount", 1000}}));
    player.Ask("DebugUnlockAircraft", Json::Object({{"aircraftId", "all"}}));
    player.Load();
    EXPECT_EQ(LivePlayer().Balance(Currency::Gold), gold);
    EXPECT_EQ(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->count(), aircraft);
}

TEST(BackEndConfig, FindsTheFirstOfANameAndReadsWhatItCan) {
    const BackEndConfig config = BackEndConfig::Read(R"({
        "cloudScript": {"namedRevisions": [7, {"name": "develop", "revision": -5}, {"name": "develop", "revision": 9},
                                           {"name": "next", "revision": 3.6}]},
        "configurations": {"knownConfigurations": [{"id": "", "virtualEnvironment": "x"}, {"id": "events"}]}})");
    // Of four entries the bare 7 is dropped and three stay. The first develop wins, with its
    // revision of -5 raised to 0, and 3.6 is rounded to 4.
    EXPECT_EQ(config.namedRevisions.size(), 3u);
    EXPECT_EQ(config.GetNamedRevisionByName("develop")->revision, 0);
    EXPECT_EQ(config.GetNamedRevisionByName("next")->revision, 4);
    EXPECT_FALSE(config.GetKnownConfigurationById(""));
    EXPECT_TRUE(config.GetKnownConfigurationById("events"));
    EXPECT_TRUE(BackEndConfig::Read("<html>").knownConfigurations.empty());
}

TEST(FaultyTransport, BreaksTheNextCallThatIsMeant) {
    FaultyTransport line;
    std::string heard;
    auto send = [&](const char* i_Function, int i_CallId) {
        const Json parameters = Json::Object({{"callId", i_CallId}});
        line.Send("ExecuteCloudScript", "",
                  Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", parameters}}),
                  [&](const Json& i_Result, PlayFabErrorPtr) { heard += i_Result["FunctionResult"].AsText() + "."; });
    };
    // The condition spares Poll, which leaves the first full stop in heard. BuySlot with callId 2
    // is then broken twice and comes through at the third attempt.
    line.ReplyNext(
        "broken", [](const std::string& i_Function) { return i_Function != "Poll"; }, 2);
    send("Poll", 1);
    for (int attempt = 0; attempt < 3; ++attempt) send("BuySlot", 2);
    EXPECT_EQ(heard, ".broken.broken..");
    line.ReplyNext(
        "broken", [](const std::string&) { return true; }, 2);
    heard.clear();
    // Call 3 is broken once. Call 4 is a different one and gets through, and with it the second
    // fault is dropped, so 3 passes as well when it returns.
    for (int call : {3, 4, 3}) send("BuySlot", call); // the first was not repeated
    EXPECT_EQ(heard, "broken...");
}

} // namespace
} // namespace backend
