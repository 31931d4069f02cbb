// What counts for which task, and that each task of the game can be done and understood.
#include "backend/tasks/tasks.h"

#include "backend/simulated_player.h"
#include "backend/tasks/match_deeds.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "game/economy/features.h"
#include "game/meta/events/achievement_rules.h"
#include "game/meta/events/daily_deal.h"
#include "game/meta/events/task_words.h"
#include "game/meta/events/tasks.h"
#include "game/titledata/events/milestone_event.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <gtest/gtest.h>

#include <set>

namespace backend {
namespace {

PlayerTask Task(const char* i_Type, std::vector<PlayerTask::Condition> i_Conditions = {}) {
    PlayerTask task;
    task.type = i_Type;
    task.conditions = std::move(i_Conditions);
    return task;
}

// Gives each test a freshly logged in player whose backend keeps its data in memory, so no test
// sees the progress of another. The log capture is declared before the player and therefore exists
// before he is built and until he is gone.
class CountedTasks : public testing::Test {
protected:
    CountedTasks() { player.Login("device"); }
    // Sets the experience to what the level table names for that level, without any battle being
    // flown.
    void Reach(int i_Level) {
        LivePlayer().SetStatistic("Exp", GamePlayFab::Get<PTD_Levels>()->GetByIdAndLevel("player", i_Level)->exp);
    }
    LogCapture silence;
    SimulatedPlayer player{std::make_shared<EmbeddedBackend>(":memory:", "content/documents")};
};

TEST_F(CountedTasks, EachTaskOfTheGameCanBeCountedAndIsSaidInEachLanguage) {
    std::vector<PlayerTask> tasks;
    for (const auto& achievement : *GamePlayFab::Get<PTD_Achievements>()) tasks.push_back(achievement->task);
    for (const auto& daily : *GamePlayFab::Get<PTD_DailyTasks>())
        tasks.push_back(DailyTasksUtility::AsPlayerTask(*daily));
    // Achievements and daily tasks together must number 150, so adding or removing one in either
    // table means changing this sum too.
    EXPECT_EQ(tasks.size(), 30u + 3 * 40);
    const Content content("content/documents");
    for (const auto& [key, text] : content.texts()) {
        if (!key.starts_with("MilestoneEvents_")) continue;
        for (const auto& segment : content.Get<PTD_MilestoneEvent>(key).segments)
            for (const auto& stage : segment.stages) tasks.insert(tasks.end(), stage.tasks.begin(), stage.tasks.end());
    }
    // The stages of the milestone events must have brought more than 30 tasks on top of the 150;
    // otherwise the loop above found too few texts with that prefix.
    EXPECT_GT(tasks.size(), 180u);
    for (const SystemLanguage language : {SystemLanguage::German, SystemLanguage::English}) {
        ApplicationLanguage::SetGameLanguage(language);
        QLocalization::InitializeMain();
        for (PlayerTask& task : tasks) {
            const std::string text = TasksUtility::GetTaskDescription(task);
            // A text of eight characters or fewer, or one with an underscore, is taken for a key
            // or a gap instead of a sentence.
            EXPECT_TRUE(text.size() > 8 && text.find('_') == text.npos) << text;
            // OneMatch speaks of how amounts add up and is no fact of a deed, so it is taken out
            // before the words are checked.
            std::erase_if(task.conditions, [](const auto& i_One) { return i_One.type == "OneMatch"; });
            EXPECT_EQ(TaskWords::FindFault(task), "") << text;
        }
    }
    // The counterproof: a kind of target that does not go with the word, a condition that does not
    // go with it, and an unknown word must each be reported.
    EXPECT_NE(TaskWords::FindFault(Task("DestroyUnit", {{"Target", "bomber"}})), "");
    EXPECT_NE(TaskWords::FindFault(Task("UpgradeItem", {{"GameMode", "gm_koth"}})), "");
    EXPECT_NE(TaskWords::FindFault(Task("Dance")), "");
}

TEST_F(CountedTasks, AMatchMovesWhatItShouldAndNothingElse) {
    FlownMatch flown;
    flown.ended = player.now.unixSeconds();
    flown.bCounts = flown.bWon = true;
    flown.gameModeId = "gm_koth";
    flown.place = 1;
    // The totals exceed what the two aircraft account for below: 300 of the damage, one of the
    // four destroyed aircraft and both captured points belong to neither. They must still count
    // for tasks that name no aircraft.
    flown.counts = {.damageDealt = 5000, .destroyedAircrafts = 4, .destroyedUnits = 3, .numBombs = 6};
    flown.counts.damageTaken = 300;
    flown.counts.controlPointsConquered = 2;
    flown.aircrafts = {{.aircraftId = "fumk2"}, {.aircraftId = "ju87d1"}}; // multirole, attacker
    flown.aircrafts[0].counts = {
        .damageDealt = 4000, .destroyedAircrafts = 3, .destroyedAircraftIds = {"blmk4", "i16t24", "blmk4"}};
    flown.aircrafts[1].counts = {
        .damageDealt = 700, .destroyedUnits = 3, .destroyedUnitIds = {"destroyer", "flak", "truck"}, .numBombs = 6};
    // Only the second aircraft was hit. The match as a whole is therefore not unhurt, while the
    // kills of the first one are.
    flown.aircrafts[1].counts.damageTaken = 300;

    const Deeds deeds = DeedsOfMatch(flown, LivePlayer());
    struct Case {
        const char* word;
        std::vector<PlayerTask::Condition> conditions;
        int64_t amount;
    };
    // Two values of one condition are alternatives, so naming both game modes still gives 1,
    // whereas different conditions must all hold. Unhurt gives 3 of the 4 destroyed aircraft,
    // because the fourth has no aircraft of the player's behind it and so no such fact. The bomber
    // row gives 2 because two of the three ids are bombers; its OneMatch is passed over here.
    for (const Case& c : {Case{"PlayBattle", {}, 1},
                          {"PlayBattle", {{"AircraftClass", "attacker"}, {"GameMode", "gm_koth"}}, 1},
                          {"PlayBattle", {{"AircraftClass", "bomber"}}, 0},
                          {"PlayBattle", {{"GameMode", "gm_dogfight"}}, 0},
                          {"PlayBattle", {{"GameMode", "gm_dogfight"}, {"GameMode", "gm_koth"}}, 1},
                          {"WinBattle", {{"Place", "2"}}, 1},
                          {"WinBattle", {{"Place", "1"}}, 0},
                          {"WinBattle", {{"Unhurt", "true"}}, 0},
                          {"WinBattle", {{"Comrade", "true"}}, 0},
                          {"DestroyAircraft", {}, 4},
                          {"DestroyAircraft", {{"AircraftClass", "multirole"}}, 3},
                          {"DestroyAircraft", {{"Target", "bomber"}, {"OneMatch", "true"}}, 2},
                          {"DestroyAircraft", {{"Unhurt", "true"}}, 3},
                          {"DestroyUnit", {{"Target", "ship"}, {"AircraftClass", "attacker"}}, 1},
                          {"DestroyUnit", {{"AircraftClass", "multirole"}}, 0},
                          {"DealDamage", {}, 5000},
                          {"DealDamage", {{"AircraftClass", "attacker"}}, 700},
                          {"UseArmament", {{"Armament", "bomb"}}, 6},
                          {"UseArmament", {{"Armament", "rocket"}}, 0},
                          {"CapturePoint", {{"GameMode", "gm_koth"}}, 2},
                          {"UpgradeItem", {}, 0}})
        EXPECT_EQ(deeds.AmountFor(Task(c.word, c.conditions)), c.amount)
            << TasksUtility::GetTaskDescription(Task(c.word, c.conditions));
}

TEST_F(CountedTasks, AnAchievementIsClaimedStepByStepAndOnce) {
    // Every second flight is a win, so ten flights make 10 battles and 5 wins. The 20 kills below
    // rest on two in each flight of the simulated player.
    for (int i = 0; i < 10; ++i) player.Fly(i % 2);
    player.Load();
    EXPECT_EQ(AchievementsUtility::GetPlayerAchievement("battles").progress, 10);
    EXPECT_EQ(AchievementsUtility::GetPlayerAchievement("wins").progress, 5);
    EXPECT_EQ(AchievementsUtility::GetPlayerAchievement("kills").progress, 20);
    EXPECT_EQ(AchievementsUtility::GetPlayerAchievement("aircraft").progress,
              2 + LivePlayer().Get<PUD_OwnedAircraftsInfo>().count() - 2);
    const Json claim = Json::Object({{"achievementId", "battles"}});
    const bool bOpen = AchievementsUtility::AreAchievementsAccessible();
    // The first claim succeeds exactly when achievements are open to this player. The second must
    // fail either way, since the step is then already claimed or the feature is still closed.
    EXPECT_EQ(!player.Ask("Achievements.claimStep", claim).exception, bOpen);
    EXPECT_TRUE(player.Ask("Achievements.claimStep", claim).exception);
}

int Random10(int i_Least, int i_Most) {
    // Range leaves out its upper end, so one is added to make i_Most itself possible.
    return Random::Shared().Range(i_Least, i_Most + 1);
}
TEST_F(CountedTasks, WhatIsDealtCanBeDoneWithTheHangarOfToday) {
    // Levels and hangars come from this generator with its fixed seed, while the dealing draws
    // from the shared one through Random10.
    Random random(5);
    std::vector<std::string> all;
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>()) all.push_back(aircraft->id);
    std::set<std::string> seen;
    LivePlayer().SetStatistic("TotalWonMatches", 5); // his first battles are laid down
    for (int round = 0; round < 10000; ++round) {
        Reach(random.Range(2, 15));
        PUD_Hangar hangar;
        std::set<std::string> classes;
        // The limit is drawn anew before each pass. It is at least 1, so the hangar always has an
        // aircraft, and it never exceeds 4. The same aircraft may stand in two slots.
        for (int slot = 0; slot < random.Range(1, 5); ++slot) {
            const std::string& id = all[size_t(random.Range(0, int(all.size())))];
            hangar.Add({slot, id});
            classes.insert(TaskWords::ClassOfAircraft(id));
        }
        GamePlayFab::Get<PUD_Hangar>()->CopyFrom(hangar);
        // With the old tasks gone, all the places are free and the deal below fills each of them
        // for the new hangar.
        GamePlayFab::Get<PUD_DailyTasks>()->Clear();
        DailyTasksUtility::Deal(LivePlayer(), player.now, &Random10);
        std::set<DailyTaskType> types;
        int gold = 0;
        for (const PUD_DailyTask& task : GamePlayFab::Get<PUD_DailyTasks>()->tasks) {
            const auto definition = GamePlayFab::Get<PTD_DailyTasks>()->GetEntryById(task.id);
            ASSERT_TRUE(definition);
            seen.insert(task.id);
            // The insertion fails on a type that is already there, so no two tasks of one deal may
            // share a type.
            EXPECT_TRUE(types.insert(definition->type).second);
            // Counts the tasks that have a vcp reward; each deal must hold exactly one.
            gold += definition->vcp.max > 0;
            const DailyTaskConstraint constraint = definition->constraint;
            // A task may ask for a class of aircraft only if one of that class stands in the
            // hangar just built.
            EXPECT_TRUE(constraint == DailyTaskConstraint::none || classes.contains(NameOf(constraint)));
        }
        // These two end the test at the first bad deal instead of repeating the failure over
        // thousands of rounds.
        ASSERT_EQ(types.size(), 3u);
        ASSERT_EQ(gold, 1);
    }
    // Over all rounds more than 90 different tasks must have turned up, so a rule that shuts out
    // much of the table is noticed.
    EXPECT_GT(seen.size(), 90u);
}

TEST_F(CountedTasks, ADailyTaskIsPaidOnceAndItsPlaceWaits) {
    Reach(2);
    PlayerState& p = LivePlayer();
    p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o) {
        o.tasks = {{.id = "wins_early"}, {.id = "kills_early"}, {.id = "kills_once_early"}};
    });
    // Nothing has been won yet, so there is nothing to collect, and the refusal must not use up
    // the task.
    EXPECT_THROW(DailyTasksUtility::Collect({"wins_early"}, p, player.now), RuleBroken);
    // A single win completes it. The balance is read afterwards, so that the difference below is
    // the reward alone.
    DailyTasksUtility::Count("wins_early", 1, true, p);
    const int32_t before = p.Balance(Currency::Silver);
    EXPECT_EQ(DailyTasksUtility::Collect({"wins_early"}, p, player.now).silver, 150);
    EXPECT_EQ(p.Balance(Currency::Silver), before + 150);
    EXPECT_THROW(DailyTasksUtility::Collect({"wins_early"}, p, player.now), RuleBroken);
    // The emptied place is filled again 20 hours after collecting: at 19 it is still empty, at 21
    // it holds a new task. The times are handed to Deal, and the player's own clock stays where it
    // is.
    for (double hours : {19., 21.}) {
        DailyTasksUtility::Deal(p, player.now.AddSeconds(hours * 3600), &Random10);
        EXPECT_EQ(p.Get<PUD_DailyTasks>().tasks[0].id.empty(), hours < 20);
    }
}
TEST_F(CountedTasks, WhoFliesOnlyDogfightsIsSentToNothingOnTheGround) {
    Reach(2);
    PlayerState& p = LivePlayer();
    // Without a win every task against ground targets or with bombs must be impossible; with five
    // wins at least one must be possible. A single possible task is enough to set bGround.
    for (int won : {0, 5}) {
        p.SetStatistic("TotalWonMatches", won);
        bool bGround = false;
        for (const auto& task : *GamePlayFab::Get<PTD_DailyTasks>())
            if (task->type == DailyTaskType::DESTR_TARGETS || task->type == DailyTaskType::USE_BOMBS)
                bGround |= DailyTasksUtility::CanBeDone(*task, p, player.now);
        EXPECT_EQ(bGround, won > 0);
    }
}
TEST_F(CountedTasks, WhatIsNotDoneGivesWayAtTheLoginOfAnotherDay) {
    while (!FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks)) player.Fly(true);
    player.Do("GetDailyTasks");
    auto tasks = [] { return GamePlayFab::Get<PUD_DailyTasks>()->tasks; };
    const std::vector<PUD_DailyTask> first = tasks();
    ASSERT_EQ(first.size(), 3u);
    // More than 20 hours pass, but a refresh without a new login must leave the tasks alone. Only
    // the Load further down counts as the login that may replace them.
    player.now = player.now.AddSeconds(21 * 3600);
    player.Do("Activities.refresh");
    EXPECT_EQ(tasks(), first) << "he is still after them";
    player.Load();
    player.Do("Activities.refresh");
    const std::vector<PUD_DailyTask> second = tasks();
    const PTD_DailyTasks& all = *GamePlayFab::Get<PTD_DailyTasks>();
    // Each place must get a task of another type than it held before, not merely another id.
    for (size_t i = 0; i < 3; ++i) EXPECT_NE(all.GetEntryById(second[i].id)->type, all.GetEntryById(first[i].id)->type);
    player.Load();
    player.Do("Activities.refresh");
    EXPECT_EQ(tasks(), second) << "another login of the same day";

    const DateTime corrected = player.now.AddSeconds(-3600); // progress stays when the clock is put right
    EXPECT_FALSE(DailyTasksUtility::IsOutdated(second[0], corrected, corrected, LivePlayer()));
    // The progress is far above what any task asks, so this copy counts as done whatever its goal
    // is.
    PUD_DailyTask done = second[0];
    done.progress = {1000000};
    EXPECT_TRUE(DailyTasksUtility::IsOutdated(second[0], player.now.AddSeconds(21 * 3600), player.now, LivePlayer()));
    GamePlayFab::Get<PUD_DailyTasks>()->Change([&](DailyTaskList& o_List) { o_List.tasks[0] = done; });
    // At the same moment at which the unfinished task was outdated, the finished one is not, so
    // its reward can still be collected.
    EXPECT_FALSE(DailyTasksUtility::IsOutdated(done, player.now.AddSeconds(21 * 3600), player.now, LivePlayer()));
}
TEST_F(CountedTasks, AFilmBringsATaskNearerOrPaysItTwice) {
    Reach(2);
    PlayerState& p = LivePlayer();
    p.Get<PUD_DailyTasks>().Change([&](DailyTaskList& o) {
        o.tasks = {{.id = "kills_early"}, {.id = "kills_once_early"}};
    });
    EXPECT_THROW(DailyTasksUtility::SpeedUp("kills_once_early", p), RuleBroken) << "the next battle would undo it";
    // Three films bring the task to its end; the fourth is refused.
    for (int film = 0; film < 3; ++film) DailyTasksUtility::SpeedUp("kills_early", p);
    EXPECT_THROW(DailyTasksUtility::SpeedUp("kills_early", p), RuleBroken) << "it is done";
    // The last argument pays the reward twice, here 300 silver.
    EXPECT_EQ(DailyTasksUtility::Collect({"kills_early"}, p, player.now, 2).silver, 300);
}

TEST_F(CountedTasks, AWindowLooksAtTheLastMatchesOnly) {
    PlayerState& p = LivePlayer();
    // Each number is the amount of one match. Both kills_three_early rows add up to 5, but in the
    // first no three matches in a row bring more than 3, while the second has all 5 in its first
    // three. The rows ending in 0 show that a weak match afterwards does not undo a task that is
    // done.
    for (auto [id, amounts, bDone] : {std::tuple("kills_once_early", std::vector{1, 1, 1}, false),
                                      {"kills_once_early", {1, 2, 0}, true},
                                      {"kills_three_early", {2, 0, 0, 3}, false},
                                      {"kills_three_early", {2, 2, 1, 0}, true},
                                      {"kills_early", {1, 1, 1, 1, 1}, true}}) {
        // A new list for each row, so that no progress is carried over from the row before.
        p.Get<PUD_DailyTasks>().Change([&, id = id](DailyTaskList& o) { o.tasks = {{.id = id}}; });
        for (int amount : amounts) DailyTasksUtility::Count(id, amount, true, p);
        EXPECT_EQ(DailyTasksUtility::IsDailyTaskCompleted(id), bDone) << id;
    }
}

TEST(TaskRule, MakesProgressAndCompletionsOfAnAmount) {
    struct Case {
        const char* what;
        bool bInfinite, bBestOf, bOneMatch;
        std::vector<int> amounts;
        int32_t progress, completions;
    };
    // With a goal of 10, 4 and 7 stop at 10 and the later 5 changes nothing. The infinite task
    // turns 4 + 27 = 31 into three completions and keeps 1. The best-of task keeps 25, which is
    // two completions, and 9 does not lower it. Under OneMatch 6 and 6 stay 6, since matches are
    // not added together. Amounts of zero or less do nothing.
    for (const Case& c : {Case{"sum", false, false, false, {4, 5}, 9, 0},
                          {"sum reached", false, false, false, {4, 7, 5}, 10, 1},
                          {"again and again", true, false, false, {4, 27}, 1, 3},
                          {"the best", false, true, false, {4, 25, 9}, 25, 2},
                          {"at once", false, false, true, {6, 6}, 6, 0},
                          {"at once, reached", false, false, true, {6, 12}, 10, 1},
                          {"nothing", true, false, false, {0, -5}, 0, 0}}) {
        PlayerTask task;
        task.progressToComplete = 10;
        task.bIsInfinite = c.bInfinite;
        task.bIsBestOf = c.bBestOf;
        if (c.bOneMatch) task.conditions = {{"OneMatch", "true"}};
        PlayerTaskState state;
        int32_t completed = 0;
        // Advance returns the completions that are new with this amount. Their sum must equal the
        // count in the state, so none is reported twice or lost.
        for (int amount : c.amounts) completed += TasksUtility::Advance(state, task, amount);
        EXPECT_EQ(state.progress, c.progress) << c.what;
        EXPECT_EQ(state.completions, c.completions) << c.what;
        EXPECT_EQ(completed, c.completions) << c.what;
    }
}

} // namespace
} // namespace backend
