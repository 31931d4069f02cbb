// Rules about goals, traits and points, on documents as a backend may send them.
#include "framework/backend/faulty_transport.h"
#include "framework/runtime/localization.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"
#include "game/meta/events/tasks.h"
#include "game/meta/match/effects.h"
#include "game/meta/profile/countries.h"
#include "game/meta/store/reward_display.h"
#include "game/player/application_context.h"
#include "game/player/daily_tasks.h"
#include "game/results/extra_result.h"
#include "game/startup/services.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/profile/account.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/profile/daily_tasks.h"
#include "game/userdata/store/currencies.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// The world is a member, so it is built before the constructor's body starts the services. Each
// test gets a fixture of its own. The tests below that use plain TEST only calculate and need
// neither.
class Meta : public testing::Test {
protected:
    Meta() { StartServices(Program::Client); }
    TestWorld world;
};

// Every task gets the same factor of 0.33 and progress in three parts, one of them negative. An
// empty id stands for a place without a task.
DailyTaskList Dealt(std::initializer_list<const char*> i_Ids) {
    DailyTaskList list;
    for (const char* id : i_Ids) list.tasks.push_back({id, 0.33f, {8, -100, 16}});
    return list;
}
// Writes the ids in their order, with a "!" behind each that is still new: "b c! " means that only
// c is.
std::string NewOnes(const DailyTasks& i_Tasks) {
    std::string ids;
    for (const DailyTask& task : i_Tasks.tasks()) ids += task.record.id + (task.bNew ? "! " : " ");
    return ids;
}
TEST_F(Meta, DailyTasksAreNewUntilTheyWereSeen) {
    GamePlayFab::Get<PTD_DailyTasks>()->Parse(R"([{"id":"a","mnRV":10,"MxRV":60,"t":"WIN_MATCH"},{"id":"b","mnRV":20,
        "MxRV":30}])");
    DailyTasks tasks;
    tasks.UpdateDailyTasks(Dealt({"a", "b", ""}));
    tasks.MarkDailyTasksAsSeen();
    // b was dealt before and seen, so it comes back without a mark; c is new, though the title
    // document does not know it.
    tasks.UpdateDailyTasks(Dealt({"b", "c"}));
    EXPECT_EQ(NewOnes(tasks), "b c! ");
    // A second object has only the stored documents to go by. That it gives the same answer shows
    // that what was seen outlives the first one.
    DailyTasks afterRestart;
    afterRestart.AlignDailyTasks();
    EXPECT_EQ(NewOnes(afterRestart), "b c! ");
    afterRestart.MarkDailyTasksAsSeen();
    EXPECT_EQ(afterRestart.GetNewDailyTaskCount(), 0);

    tasks.UpdateDailyTasks(Dealt({"a", "", "c"})); // 24 done of 25, an empty place, and one that nobody knows
    // 0.33 of the way from 10 to 60 is 26.5, and the round figure for it is 25.
    EXPECT_EQ(DailyTasksUtility::GetRefValue("a"), 25);
    EXPECT_EQ(tasks.tasks()[0].GetStatus(), DailyTaskStatus::InProgress);
    EXPECT_EQ(tasks.tasks()[1].GetStatus(), DailyTaskStatus::Empty);
    // Damaged data: a factor below zero, progress with an empty and an unreadable part, and a 7
    // where a task should be. The 7 is dropped and the task remains.
    GamePlayFab::Get<PUD_DailyTasks>()->Parse(
        R"({"dailyTaskList":[{"id":"a","levelFactor":-3,"progress":"5||x|5"},7]})");
    EXPECT_EQ(GamePlayFab::Get<PUD_DailyTasks>()->tasks.size(), 1u);
    // The readable parts make 5 + 5 = 10, the least value of "a", and with a factor of -3 that
    // completes it.
    EXPECT_TRUE(DailyTasksUtility::IsDailyTaskCompleted("a"));
}
TEST(DailyTasks, ValuesAreRoundFigures) {
    // Each row holds the value, the least, the greatest and what is shown. The range matters as
    // much as the value: 26 becomes 25 between 10 and 60, but 25 becomes 50 between 0 and 100. The
    // last three rows are a range of one value, a reversed one, where the least wins, and a value
    // below the range.
    for (auto [value, min, max, shown] : {std::array{26, 10, 60, 25},
                                          {22, 20, 30, 20},
                                          {25, 0, 100, 50},
                                          {11, 0, 12, 12},
                                          {300, 0, 1000, 500},
                                          {7, 5, 5, 5},
                                          {7, 9, 5, 9},
                                          {-4, 0, 9, 0}})
        EXPECT_EQ(DailyTasksUtility::RoundValue(value, min, max), shown) << value << " in " << min << " to " << max;
}

TEST_F(Meta, TasksSayWhatTheyAskFor) {
    // Two of the conditions are of no use, the bare 5 and the mode without a name. The description
    // must come out as if only gm_koth were there.
    const auto task = FromJson<PlayerTask>(Json::Parse(
        R"({"id":"t","type":"PlayBattle","isBestOf":true,"progressToComplete":4,
            "conditions":[5,{"type":"GameMode","value":"gm_koth"},{"type":"GameMode","value":""}]})"));
    EXPECT_EQ(TasksUtility::GetTaskDescription(task), "Personal best: Fly battles in King of the Hill");
    ApplicationLanguage::SetGameLanguage(SystemLanguage::Turkish); // says first where, then what
    // The texts are loaded anew after each change of language. Going back to English below is
    // needed as well, since the later lines expect English names.
    QLocalization::instance()->Initialize();
    EXPECT_EQ(TasksUtility::GetTaskDescription(task), "En iyi derecen: Tepenin Kralı modunda savaşa katıl");
    ApplicationLanguage::SetGameLanguage(SystemLanguage::English);
    QLocalization::instance()->Initialize();
    EXPECT_EQ(TasksUtility::GetTaskActionTranslation(PlayerTaskButtonType::Battle, &task), "King of the Hill");
    // 3 of 4 is 0.75.
    EXPECT_FLOAT_EQ(task.GetFilledPart({"t", 3, 1}), 0.75f); // the best result is never complete
    EXPECT_EQ(CountryUtility::GetCountryName("NO"), "Norway");
    // An unknown code and an empty one both end at the default name, and an unknown flag at the
    // default picture.
    EXPECT_EQ(CountryUtility::GetCountryName("xx"), CountryUtility::GetCountryName(""));
    EXPECT_TRUE(CountryUtility::GetCountryFlagSprite("xx"));
}

TEST_F(Meta, APackOfConsumablesSaysWhatIsInIt) {
    GamePlayFab::Get<PTD_ConsumablesStore>()->Parse(R"([{"id":"pack","shieldCount":1,"wepCount":2}])");
    auto tooltip = [](const char* i_Id) { return RewardDisplay::GetTooltip({Reward::Type::Consumable, i_Id, 1, 1}); };
    // A kind with no count gets no line. The order is not that of the document, which names the
    // shield first.
    EXPECT_EQ(tooltip("pack"), "2 x Emergency power\n1 x Shield");
    EXPECT_EQ(tooltip("unknown"), "");
}

TEST_F(Meta, TraitsChangeTheAircraftThatHasThem) {
    // a and b are of the same tier, which HangarSynergy needs; c is there to break it later.
    GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(R"([{"id":"a","t":2},{"id":"b","t":2},{"id":"c","t":3}])");
    PTD_AircraftTrait trait;
    trait.Parse(Json::Parse(R"({"id":"x","values":{"min":10,"max":30},"step":5,"effects":[
        {"modifier":{"property":"AirplaneSpeed"}},
        {"bonuses":[{"type":"Aircraft","data":{"conditions":[{"type":"HangarSynergy"}],"properties":[
            {"target":"AirplaneArmor"},{"target":"AirplaneTurnTime","value":{"from":2,"to":10}},{"target":"Nonsense"}]}},
            {"type":"BattleChestImprovedReward","data":{"properties":[{"target":"VCS"}]}}]}]})"));
    InGameHangar hangar;
    // The aircraft without an entry in the document has no known tier, and must not spoil the
    // synergy of the other two.
    for (const char* id : {"a", "b", "unknown"}) hangar.aircrafts.emplace_back().aircraftId = id;
    // 0.15 is 15 percent, a quarter of the way from 10 to 30.
    const float intensity = trait.ladder.IntensityOf(0.15f);
    const auto all = EffectsUtility::ComputeChanges(trait.effects, 0.15f, intensity, hangar);
    // Three changes remain: the unknown target and the bonus for battle chests give none. ASSERT
    // ends the test here if the count is wrong, because the lines below index into the list.
    ASSERT_EQ(all.size(), 3u);
    // Speed and armor name no range of their own, so they take the trait's value of 0.15 as it is.
    EXPECT_EQ(all[0], (EffectsUtility::Change{TargetProperty::AirplaneSpeed, 0.15f}));
    EXPECT_EQ(all[1], (EffectsUtility::Change{TargetProperty::AirplaneArmor, 0.15f}));
    // Turn time has a range, so the intensity places it there: 2 + 0.25 * (10 - 2) = 4.
    EXPECT_NEAR(all[2].value, 4, 1e-4);
    hangar.aircrafts.emplace_back().aircraftId = "c"; // of another tier
    // Only the speed is left, as it hangs on no condition.
    EXPECT_EQ(EffectsUtility::ComputeChanges(trait.effects, 0.15f, intensity, hangar).size(), 1u);
}

TEST_F(Meta, PointsCanOpenATier) {
    GamePlayFab::Get<PTD_PowerScoreConfig>()->Parse(R"({"enabled":true})");
    GamePlayFab::Get<PTD_AircraftTiers>()->Parse(R"([{"id":0,"completitionPowerScore":105},{"id":1}])");
    GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(R"([{"id":"a","t":0},{"id":"b","t":0},{"id":"c","t":1}])");
    GamePlayFab::Get<PTD_EnginesPurchase>()->Parse(R"([{"id":"e","lv":1},{"id":"e","lv":2},{"id":"e","lv":3}])");
    GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->Parse(R"([{"id":"a"}])");
    auto mount = [](const char* i_Aircraft, int i_Level) {
        LivePlayer().Equip(i_Aircraft).Update({i_Aircraft, {"e", i_Level}, {}, {}, {}, {}});
    };
    // Only a is owned. b gets the very engine that will later be enough for a, so the refusal
    // below can only come from b not being owned.
    mount("a", 1);
    mount("b", 3);
    EXPECT_FALSE(AircraftTierUtility::IsTierUnlocked(1)); // points of an aircraft that one lacks do not count
    mount("a", 3);
    // With the engine of level 3, the owned aircraft alone reaches the 105 points of tier 0, and
    // that opens tier 1.
    EXPECT_TRUE(AircraftTierUtility::IsTierUnlocked(1));
}

TEST_F(Meta, CurrenciesOfTheirOwnPayToo) {
    GamePlayFab::Get<PTD_CustomCurrencies>()->Parse(R"([{"id":"rerollvoucher"}])");
    GamePlayFab::Get<PUD_CustomCurrencies>()->Parse(R"([{"id":"rerollvoucher","amount":5}])");
    GamePlayFab::Get<PUD_SkillTokens>()->Parse(R"([{"tier":2,"amount":5}])");
    // Both kinds start with 5. Paying 3 leaves 2, so the same price is then short by 1, and a
    // second payment throws.
    for (const Price& price : {Price{Currency::OfItsOwn("rerollvoucher"), 3}, Price{Currency::SkillTokensOf(2), 3}}) {
        PriceUtility::Pay(price, LivePlayer());
        int32_t missing = 0;
        EXPECT_FALSE(PriceUtility::CanPay(price, &missing)) << price.currency.priceId();
        EXPECT_EQ(missing, 1) << price.currency.priceId();
        EXPECT_THROW(PriceUtility::Pay(price, LivePlayer()), RuleBroken) << price.currency.priceId();
    }
    EXPECT_FALSE(PriceUtility::CanPay({})); // a price in nothing is none that anybody could pay
    // The amount is 0 on purpose: even a price that takes nothing is refused when its currency is
    // not declared.
    EXPECT_THROW(PriceUtility::Pay({Currency::OfItsOwn("rerolvoucher"), 0}, LivePlayer()), RuleBroken)
        << "a misspelt currency is an error, not one of which everybody has none";
}

TEST(LinkAccountRequest, ComesAtALevelAndThenInSteps) {
    // Asking begins at level 5 and goes on every 3 levels: 5, 8, 11. Level 7 is not due even if
    // nobody has asked yet, and level 5 is not due twice.
    const LinkAccountRequestConfig config{5, 3};
    for (auto [level, askedAt, due] : {std::tuple(4, 0, false),
                                       {5, 0, true},
                                       {5, 5, false},
                                       {7, 0, false},
                                       {8, 0, true},
                                       {10, 8, false},
                                       {11, 8, true}})
        EXPECT_EQ(config.IsDue(level, askedAt), due) << level << " after " << askedAt;
    // The extra parentheses keep the macro from splitting the braces at their comma.
    EXPECT_FALSE((LinkAccountRequestConfig{0, 3}.IsDue(50, 0)));
}

} // namespace
} // namespace game
