/*
 * Turns the configured conditions of a plan into functions that answer yes or no for the match as
 * it is now. BuildConditionRuntime goes down through NOT, AND and OR by way of Build, and looks up
 * the other classes in c_Counts and c_Tests. An empty function stands for a condition that is
 * missing or unknown. NumbersOfCondition reads the same tables, so a new entry there is known to
 * both.
 */
#include "game/match/team/strategy_conditions.h"

#include "engine/text/log.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/rules/game_mode.h"
#include "game/match/team/team_ai_utility.h"

namespace game {

namespace {

using Input = StrategyTreeRuntimeInput;

// Anything but the four signs, an empty text too, tests for equality.
bool Compare(int i_Value, std::string_view i_Comparator, int i_Other) {
    if (i_Comparator == "<") return i_Value < i_Other;
    if (i_Comparator == "<=") return i_Value <= i_Other;
    if (i_Comparator == ">=") return i_Value >= i_Other;
    if (i_Comparator == ">") return i_Value > i_Other;
    return i_Value == i_Other;
}

// Adds up CalculateNumAircrafts instead of counting players: two players with 3 and 1 give 4.
int CountLives(const std::vector<Input::Player>& i_Players) {
    int lives = 0;
    for (const Input::Player& player : i_Players) lives += player.instance->CalculateNumAircrafts();
    return lives;
}
enum class Owner { Nobody, Own, Other };
// Nobody is tested first, and a point has exactly one Owner, so the counts for the three add up to
// the number of points.
int CountPoints(const Input& i_Input, Owner i_Owner) {
    return int(std::ranges::count_if(i_Input.controlPoints, [&](const ControlPoint* i_Point) {
        const Team* team = i_Point->referenceTeam();
        return i_Owner == (!team ? Owner::Nobody : team == i_Input.referenceTeam ? Owner::Own : Owner::Other);
    }));
}
bool AreAlmostDestroyed(const ConditionConfig& i_Config, const Input& i_Input) {
    float total = 0;
    float current = 0;
    for (const GroundTarget* target : i_Input.opponentGroundTargets) {
        float totalOfOne = 0;
        float currentOfOne = 0;
        target->ComputeTotalAndCurrentHealth(totalOfOne, currentOfOne);
        total += totalOfOne;
        current += currentOfOne;
    }
    // This is a share between 0 and 1, taken over all targets together: 100 of 1000 and 200 of 500
    // make 300 / 1500 = 0.2, which is below a healthPercentage of 0.25. Without targets the total
    // is 0 and the answer is no.
    return total > 0 && current / total < i_Config.healthPercentage;
}
float SumHealth(const std::vector<GroundTarget*>& i_Targets, const Team* i_Team) {
    float sum = 0;
    for (const GroundTarget* target : i_Targets)
        if (target->referenceTeam() == i_Team) sum += TeamAiUtility::GetCurrentHealth(target);
    return sum;
}
// Each opposing team is measured alone: 500 is enough against 400 and 300, though these make 700
// together. Without opposing targets the answer is yes.
bool HasMostGroundHealth(const ConditionConfig&, const Input& i_Input) { // equal health will do
    const float own = SumHealth(i_Input.allyGroundTargets, i_Input.referenceTeam);
    return std::ranges::all_of(i_Input.opponentGroundTargets, [&](const GroundTarget* i_Target) {
        return SumHealth(i_Input.opponentGroundTargets, i_Target->referenceTeam()) <= own;
    });
}

constexpr const char* c_Comparison = "value comparator";
struct CountKind {
    const char* className;
    int (*count)(const Input&);
};
constexpr CountKind c_Counts[] = {
    {"ConditionNumEnemiesAlive", [](const Input& i) { return CountLives(i.opponentPlayers); }},
    {"ConditionNumAlliesAlive", [](const Input& i) { return CountLives(i.players); }},
    {"ConditionNumControlPoints", [](const Input& i) { return int(i.controlPoints.size()); }},
    {"ConditionNumNeutralControlPoints", [](const Input& i) { return CountPoints(i, Owner::Nobody); }},
    {"ConditionNumAllyControlPoints", [](const Input& i) { return CountPoints(i, Owner::Own); }},
    {"ConditionNumEnemyControlPoints", [](const Input& i) { return CountPoints(i, Owner::Other); }},
    {"ConditionNumEnemyGroundTarget", [](const Input& i) { return int(i.opponentGroundTargets.size()); }},
};
// The text in numbers must name the keys of the config that holds reads, because
// NumbersOfCondition hands it out. An empty text means that it reads none.
struct TestKind {
    const char* className;
    const char* numbers;
    bool (*holds)(const ConditionConfig&, const Input&);
};
constexpr TestKind c_Tests[] = {
    {"ConditionControlPointComparator", "comparator",
     [](const ConditionConfig& i_Config, const Input& i) {
         // Neutral points have no say: 3 own ones against 2 of others give 1, and ">" holds.
         return Compare(CountPoints(i, Owner::Own) - CountPoints(i, Owner::Other), i_Config.comparator, 0);
     }},
    {"ConditionEnemyGroundTargetsAlmostDestroyed", "healthPercentage", AreAlmostDestroyed},
    {"ConditionWinningPointsAdvantage", "",
     [](const ConditionConfig&, const Input& i) { return i.gameMode && i.gameMode->IsWinning(*i.referenceTeam); }},
    {"ConditionGroundTargetsHealthAdvantage", "", HasMostGroundHealth},
};

StrategyCondition Build(const std::optional<ConditionConfig::Operand>& i_Operand) {
    return i_Operand && i_Operand->condition ? BuildConditionRuntime(*i_Operand->condition) : nullptr;
}
bool Holds(const StrategyCondition& i_Condition, const Input& i_Input) { // a missing one does not
    return i_Condition && i_Condition(i_Input);
}

} // namespace

// An empty class name gives an empty function silently, an unknown one gives it with a warning.
StrategyCondition BuildConditionRuntime(const ConditionConfig& i_Config) {
    const std::string& name = i_Config.className;
    if (name.empty()) return nullptr;
    // With its operand missing, NOT does not hold either. This covers just the operand itself: NOT
    // around an AND that lacks a side does hold, because the AND exists and answers false.
    if (name == "ConditionNOT")
        return [a = Build(i_Config.condition)](const Input& i_Input) { return a && !a(i_Input); };
    if (name == "ConditionAND")
        return [a = Build(i_Config.conditionA), b = Build(i_Config.conditionB)](const Input& i_Input) {
            return Holds(a, i_Input) && Holds(b, i_Input);
        };
    // A missing side leaves the answer to the other one.
    if (name == "ConditionOR")
        return [a = Build(i_Config.conditionA), b = Build(i_Config.conditionB)](const Input& i_Input) {
            return Holds(a, i_Input) || Holds(b, i_Input);
        };
    // The functions for both tables carry a copy of the config, so they do not depend on how long
    // i_Config lives.
    for (const CountKind& kind : c_Counts)
        if (name == kind.className)
            return [i_Config, count = kind.count](const Input& i_Input) {
                return Compare(count(i_Input), i_Config.comparator, i_Config.value);
            };
    for (const TestKind& kind : c_Tests)
        if (name == kind.className)
            return [i_Config, holds = kind.holds](const Input& i_Input) { return holds(i_Config, i_Input); };
    Log::Warning("A team's plan asks what nobody can answer here: {}", name);
    return nullptr;
}
const char* NumbersOfCondition(std::string_view i_ClassName) {
    if (i_ClassName == "ConditionNOT") return "condition";
    if (i_ClassName == "ConditionAND" || i_ClassName == "ConditionOR") return "conditionA conditionB";
    // This compares texts, as i_ClassName is a string_view; with a const char* on both sides it
    // would compare addresses.
    if (std::ranges::find(c_Counts, i_ClassName, &CountKind::className) != std::end(c_Counts)) return c_Comparison;
    auto test = std::ranges::find(c_Tests, i_ClassName, &TestKind::className);
    return test == std::end(c_Tests) ? nullptr : test->numbers;
}

} // namespace game
