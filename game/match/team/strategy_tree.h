// A team's plan, ready to be asked in every step: its branches lead to one of its leaves, and that says which missions there
// are now.
#pragma once

#include "game/match/team/mission_assignment.h"
#include "game/match/team/strategy_conditions.h"

namespace game {

class StrategyTreeRuntime {
public:
    explicit StrategyTreeRuntime(const StrategyTreeConfig& i_Config);
    // Nodes that share a name, or that lead back to themselves, make it worthless: the log says so, and there are no missions.
    bool isValid() const { return m_StartingNode != nullptr; }
    void Execute(const StrategyTreeRuntimeInput& i_Input, MissionAssignment& io_Assignment,
                 MissionList& io_Output) const;

private:
    struct Operation {
        MissionType missionType;
        int (*countMissions)(const StrategyTreeRuntimeInput&); // none: no mission at all
        MissionRules rules;
    };
    struct Node {
        StrategyCondition condition;
        const Node *ifTrue = nullptr, *ifFalse = nullptr;
        std::vector<Operation> operations;                              // of a leaf
        enum class Order { None, Sequence, Mixed } order = Order::None; // a leaf without one has no missions
    };
    static bool LeadsBack(const Node* i_Node, std::vector<const Node*>& io_Path);
    std::vector<std::unique_ptr<Node>> m_Nodes;
    const Node* m_StartingNode = nullptr;
};

} // namespace game
