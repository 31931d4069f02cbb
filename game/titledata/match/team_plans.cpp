/*
 * Maps a team's strategy tree to its document and compares the rules in it. The tree visits its
 * leaves and branches, a leaf its operations, and an operation its rules, all of which share
 * RuleData and differ just in the key of their class name. Nodes refer to each other by name, and
 * nothing here checks that such a name exists. Conditions can contain further conditions and are
 * visited recursively.
 */
#include "game/titledata/match/team_plans.h"

#include "game/records/stored_forms.h"

namespace game {

namespace {
// Every number once: f(key, of a, of b, may it be negative).
template <class A, class B, class F>
void ForNumbers(A& a, B& b, F f) {
    // Both IsEqualTo and VisitAs go through this list, so a number added to RuleData needs a line
    // here or it is neither compared nor read and written. The last argument picks whether VisitAs
    // passes NotNegative along.
    f("dpsTime", a.dpsTime, b.dpsTime, true);
    f("threshold", a.threshold, b.threshold, true);
    f("thresholdTime", a.thresholdTime, b.thresholdTime, false);
    f("speedFactor", a.speedFactor, b.speedFactor, false);
    f("maxSpeedFactor", a.maxSpeedFactor, b.maxSpeedFactor, false);
    f("fighterMaxAltitudeFactor", a.fighterMaxAltitudeFactor, b.fighterMaxAltitudeFactor, false);
    f("bomberMaxAltitudeFactor", a.bomberMaxAltitudeFactor, b.bomberMaxAltitudeFactor, false);
    f("numAircrafts", a.numAircrafts, b.numAircrafts, false);
    f("numAssignedAircrafts", a.numAssignedAircrafts, b.numAssignedAircrafts, true);
}
} // namespace

bool RuleData::IsEqualTo(const RuleData& i_Other) const {
    constexpr float c_Tolerance = 0.001f;
    bool bEqual = className == i_Other.className;
    // Whole numbers are compared as floats too: 0.5 and 0.5004 count as equal, 2 and 3 aircraft do
    // not. A NaN makes the rules unequal, even to themselves.
    ForNumbers(*this, i_Other,
               [&](const char*, auto a, auto b, bool) { bEqual = bEqual && std::abs(float(a - b)) <= c_Tolerance; });
    return bEqual;
}
void RuleData::VisitAs(const char* i_ClassKey, Fields& v) {
    v(i_ClassKey, className);
    // The rule is given as both a and b because the list wants two; the second is ignored here.
    ForNumbers(*this, *this, [&](const char* i_Key, auto& io_Number, auto&, bool i_bMayBeNegative) {
        if (i_bMayBeNegative)
            v(i_Key, io_Number);
        else
            v(i_Key, io_Number, NotNegative{});
    });
}

void ConditionConfig::Operand::Visit(Fields& v) {
    // Copies of an operand share one condition through the pointer, so reading starts with a new
    // object instead of overwriting what other copies still see.
    if (v.IsReading()) condition = std::make_shared<ConditionConfig>();
    // The condition is visited with the operand's own Fields, so its keys lie directly in the
    // operand's object, with no level between. A null one writes nothing.
    if (condition) condition->Visit(v);
}
void ConditionConfig::Visit(Fields& v) {
    v("conditionClassName", className);
    v("value", value);
    v("comparator", comparator);
    v("healthPercentage", healthPercentage);
    v("condition", condition);
    v("conditionA", conditionA);
    v("conditionB", conditionB);
}

void OperationConfig::GenerationMode::Visit(Fields& v) {
    v("generationModeClassName", className);
}
void OperationConfig::Visit(Fields& v) {
    v("missionType", missionType);
    v("priorityCriteria", priorityCriteria);
    v("acceptance", acceptance);
    v("fullFillment", fullFillment);
    v("affinity", affinity);
    v("exitCondition", exitCondition);
    v("generationMode", generationMode);
}
void LeafNodeConfig::AssignmentMode::Visit(Fields& v) {
    v("assignmentModeClassName", className);
}
void LeafNodeConfig::Visit(Fields& v) {
    v("nodeName", nodeName);
    v("operationList", operationList);
    v("assignmentMode", assignmentMode);
}
void BranchNodeConfig::Visit(Fields& v) {
    v("nodeName", nodeName);
    v("condition", condition);
    v("trueEvaluationNodeName", trueEvaluationNodeName);
    v("falseEvaluationNodeName", falseEvaluationNodeName);
}
void StrategyTreeConfig::Visit(Fields& v) {
    v("leafNodes", leafNodes);
    v("branchNodes", branchNodes);
    v("startingNodeName", startingNodeName);
}

} // namespace game

// These explicit instantiations put the member code of the five plan documents into this
// translation unit.
template struct framework::Document<game::PTD_DogfightTeamPlan>;
template struct framework::Document<game::PTD_KothTeamPlan>;
template struct framework::Document<game::PTD_AnnihilationTeamPlan>;
template struct framework::Document<game::PTD_TotalDefenseTeamPlan>;
template struct framework::Document<game::PTD_TotalDefenseWavesTeamPlan>;
