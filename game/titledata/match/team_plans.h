// A plan says what a team of bots does when, as it is written down for each mode: branches ask about the match and lead
// to a leaf, whose operations say which missions there are now and what counts in them. The team's mind
// (game/match/team) knows what each class name means and which numbers it has.
#pragma once

#include "game/titledata/entry.h"

namespace game {

enum class MissionType : int32_t {
    None,
    DestroyAircraft,
    ConquerControlPoint,
    Flee,
    DefendControlPoint,
    DestroyGroundTarget
};
ENUM_NAMES(MissionType)

struct ConditionConfig {
    struct Operand { // another condition
        std::shared_ptr<ConditionConfig> condition;
        void Visit(Fields& v);
    };
    std::string className; // "ConditionAND"; empty: there is none
    int32_t value = 0;
    std::string comparator; // "<", "<=", "==", ">=", ">"; all others mean "=="
    float healthPercentage = 0;
    std::optional<Operand> condition, conditionA, conditionB;
    void Visit(Fields& v);
};

struct RuleData {
    std::string className; // "FighterAcceptance"; empty: there is none
    float dpsTime = 0, threshold = 0;
    float thresholdTime = 0, speedFactor = 0, maxSpeedFactor = 0; // below zero means zero, as in all that follow
    float fighterMaxAltitudeFactor = 0, bomberMaxAltitudeFactor = 0;
    int32_t numAircrafts = 0, numAssignedAircrafts = 0;
    bool IsEqualTo(const RuleData& i_Other) const; // within 0.001

protected:
    void VisitAs(const char* i_ClassKey, Fields& v);
};
inline constexpr char c_PriorityCriteriaKey[] = "priorityCriteriaClassName", c_AcceptanceKey[] = "acceptanceClassName",
                      c_FullFillmentKey[] = "fullFillmentClassName", c_AffinityKey[] = "affinityClassName",
                      c_ExitConditionKey[] = "exitConditionClassName";
template <const char* ClassKey>
struct RuleDataOf final : RuleData {
    void Visit(Fields& v) { VisitAs(ClassKey, v); }
};

struct OperationConfig {
    struct GenerationMode { // how many missions
        std::string className;
        void Visit(Fields& v);
    } generationMode;
    MissionType missionType = MissionType::None;
    RuleDataOf<c_PriorityCriteriaKey> priorityCriteria;
    std::vector<RuleDataOf<c_AcceptanceKey>> acceptance;
    std::vector<RuleDataOf<c_FullFillmentKey>> fullFillment;
    RuleDataOf<c_AffinityKey> affinity;
    std::vector<RuleDataOf<c_ExitConditionKey>> exitCondition;
    void Visit(Fields& v);
};
struct LeafNodeConfig {
    std::string nodeName;
    std::vector<OperationConfig> operationList;
    struct AssignmentMode { // in which order they get their targets and bots
        std::string className;
        void Visit(Fields& v);
    } assignmentMode;
    void Visit(Fields& v);
};
struct BranchNodeConfig {
    std::string nodeName;
    ConditionConfig condition;
    std::string trueEvaluationNodeName, falseEvaluationNodeName;
    void Visit(Fields& v);
};
struct StrategyTreeConfig {
    std::vector<LeafNodeConfig> leafNodes;
    std::vector<BranchNodeConfig> branchNodes;
    std::string startingNodeName;
    void Visit(Fields& v);
};

using TeamPlan = TitleSettings<StrategyTreeConfig>; // found by its key: GamePlayFab::Find<TeamPlan>("DogfightTeamPlan")
struct PTD_DogfightTeamPlan final : TeamPlan {
    static constexpr const char* c_Key = "DogfightTeamPlan";
};
// The plan for control points, for aces too.
struct PTD_KothTeamPlan final : TeamPlan {
    static constexpr const char* c_Key = "KothTeamPlan";
};
struct PTD_AnnihilationTeamPlan final : TeamPlan {
    static constexpr const char* c_Key = "AnnihilationTeamPlan";
};
struct PTD_TotalDefenseTeamPlan final : TeamPlan {
    static constexpr const char* c_Key = "TotalDefenseTeamPlan";
};
struct PTD_TotalDefenseWavesTeamPlan final : TeamPlan {
    static constexpr const char* c_Key = "TotalDefenseWavesTeamPlan";
};

} // namespace game
