/*
 * Builds the tree of a plan once, to be walked again and again. The constructor makes the nodes,
 * links them by name, and sets m_StartingNode only if the names are unique and no path from the
 * start runs in a circle. Execute relies on that: it follows the conditions down to a leaf,
 * announces the leaf's missions with Want, and then has them given out by a single Assign.
 */
#include "game/match/team/strategy_tree.h"

#include "engine/text/log.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"

#include <map>

namespace game {

namespace {

using Input = StrategyTreeRuntimeInput;

int CountAircrafts(const std::vector<Input::Player>& i_Players) {
    return int(std::ranges::count_if(i_Players, [](const Input::Player& i) { return i.aircraft != nullptr; }));
}
int CountOwnPoints(const Input& i_Input) {
    return int(std::ranges::count(i_Input.controlPoints, i_Input.referenceTeam, &ControlPoint::referenceTeam));
}
struct GenerationKind {
    const char* className;
    int (*countMissions)(const Input&);
};
// The functions say how many missions an operation wants now. A player without an aircraft counts
// for the Player modes but not for the Aircraft modes. Of 5 points with 2 own ones, NonAlly gives
// 3, neutral ones included.
constexpr GenerationKind c_GenerationModes[] = {
    {"OnlyOnceGenerationMode", [](const Input&) { return 1; }},
    {"ForEachAllyPlayerGenerationMode", [](const Input& i) { return int(i.players.size()); }},
    {"ForEachAllyAircraftGenerationMode", [](const Input& i) { return CountAircrafts(i.players); }},
    {"ForEachEnemyPlayerGenerationMode", [](const Input& i) { return int(i.opponentPlayers.size()); }},
    {"ForEachEnemyAircraftGenerationMode", [](const Input& i) { return CountAircrafts(i.opponentPlayers); }},
    {"ForEachAllyControlPointGenerationMode", CountOwnPoints},
    {"ForEachNonAllyControlPointGenerationMode",
     [](const Input& i) { return int(i.controlPoints.size()) - CountOwnPoints(i); }},
    {"ForEachEnemyGroundTargetGenerationMode",
     [](const Input& i) { return int(std::ranges::count_if(i.opponentGroundTargets, &GroundTarget::bIsAlive)); }},
};

} // namespace

StrategyTreeRuntime::StrategyTreeRuntime(const StrategyTreeConfig& i_Config) {
    std::map<std::string, Node*> byName;
    bool bUnique = true;
    // Nodes are allocated singly, so that the pointers in byName and in the branches stay right
    // while m_Nodes grows. When a name is repeated, emplace keeps the first node.
    auto addNode = [&](const std::string& i_Name) -> Node& {
        Node& node = *m_Nodes.emplace_back(std::make_unique<Node>());
        if (!byName.emplace(i_Name, &node).second) {
            Log::Error("Two nodes of a team's plan have the name '{}'.", i_Name);
            bUnique = false;
        }
        return node;
    };
    // An empty name and an unknown one both give null, and there Execute ends without missions.
    auto find = [&](const std::string& i_Name) -> Node* {
        auto found = byName.find(i_Name);
        return i_Name.empty() || found == byName.end() ? nullptr : found->second;
    };
    for (const LeafNodeConfig& config : i_Config.leafNodes) {
        Node& leaf = addNode(config.nodeName);
        if (config.assignmentMode.className == "SequenceAssignmentMode") leaf.order = Node::Order::Sequence;
        if (config.assignmentMode.className == "MixedAssignmentMode") leaf.order = Node::Order::Mixed;
        for (const OperationConfig& operation : config.operationList) {
            if (operation.missionType <= MissionType::None || operation.missionType > MissionType::DestroyGroundTarget)
                continue; // a plan may also name a type by its number, and there are no others
            auto mode =
                std::ranges::find(c_GenerationModes, operation.generationMode.className, &GenerationKind::className);
            // An operation with an unknown generation mode is left out; the others of the leaf
            // remain.
            if (mode != std::end(c_GenerationModes))
                leaf.operations.push_back({operation.missionType, mode->countMissions, MissionRules(operation)});
        }
    }
    for (const BranchNodeConfig& config : i_Config.branchNodes)
        addNode(config.nodeName).condition = BuildConditionRuntime(config.condition);
    // Links need a second pass, because a branch may name one that comes later in the list.
    for (const BranchNodeConfig& config : i_Config.branchNodes) {
        Node* branch = byName[config.nodeName];
        branch->ifTrue = find(config.trueEvaluationNodeName);
        branch->ifFalse = find(config.falseEvaluationNodeName);
    }
    std::vector<const Node*> path;
    const Node* start = find(i_Config.startingNodeName);
    // A start that is not found passes both tests as null, so the plan is invalid without a
    // message from here.
    if (LeadsBack(start, path))
        Log::Error("A team's plan leads back to where it came from: it is not followed.");
    else if (bUnique)
        m_StartingNode = start;
}
// io_Path holds the nodes from the start down to this one, not all that were visited. If A leads
// to B and C, and both lead to D, then D has left the path before C is tried, and this is no
// circle. A to B to A is one.
bool StrategyTreeRuntime::LeadsBack(const Node* i_Node, std::vector<const Node*>& io_Path) {
    if (!i_Node) return false;
    if (std::ranges::find(io_Path, i_Node) != io_Path.end()) return true;
    io_Path.push_back(i_Node);
    const bool bLeadsBack = LeadsBack(i_Node->ifTrue, io_Path) || LeadsBack(i_Node->ifFalse, io_Path);
    io_Path.pop_back();
    return bLeadsBack;
}

void StrategyTreeRuntime::Execute(const StrategyTreeRuntimeInput& i_Input, MissionAssignment& io_Assignment,
                                  MissionList& io_Output) const {
    const Node* node = m_StartingNode;
    // A leaf without an order passes for a branch here: it has neither condition nor ifFalse, so
    // node becomes null. A branch whose condition is missing goes to ifFalse.
    while (node && node->order == Node::Order::None)
        node = node->condition && node->condition(i_Input) ? node->ifTrue : node->ifFalse;
    if (!node) return;
    for (const Operation& operation : node->operations)
        io_Assignment.Want(operation.missionType, operation.rules, operation.countMissions(i_Input));
    io_Assignment.Assign(i_Input, node->order == Node::Order::Mixed, io_Output);
}

} // namespace game
