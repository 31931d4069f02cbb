// At these roots a bot's tree follows its team: the selector runs the one root that carries out the action ordered now,
// and changes roots as soon as the order changes, in the middle of whatever is going on. Below a root stands what it
// takes.
//
//   <object name="Orders"><ActionRootSelector selectedAction="SelectedAction"/>
//     <object name="Attack"><AttackRoot/> ... </object>
//     <object name="Move"><MoveRoot/> ... </object>
//   </object>
#pragma once

#include "engine/behaviour/task.h"
#include "engine/objects/fields.h"
#include "game/match/ai/tasks/aircraft_action.h"

namespace game {

class ActionRoot : public SelectorTask {
public:
    virtual AircraftAction GetManagedAction() const = 0;
};
template <AircraftAction Action>
class ActionRootOf : public ActionRoot {
public:
    AircraftAction GetManagedAction() const final { return Action; }
};
class AttackRoot final : public ActionRootOf<AircraftAction::Attack> {};
class AssaultRoot final : public ActionRootOf<AircraftAction::Assault> {};
// The root for attacks of level bombers.
class GroundAttackRoot final : public ActionRootOf<AircraftAction::Assault> {};
class PatrolRoot final : public ActionRootOf<AircraftAction::Patrol> {};
class MoveRoot final : public ActionRootOf<AircraftAction::Move> {};
class DefendRoot final : public ActionRootOf<AircraftAction::Defend> {};

class ActionRootSelector final : public BehaviorComposite {
public:
    SharedVariable<int32_t> selectedAction{this};
    int actionRootCount() const { return int(m_ActionRoots.size()); }
    AircraftAction GetSelectedAction() const;
    void Visit(Fields& v) override { v("selectedAction", selectedAction); }

protected:
    void OnTaskAwake() override; // children that are no roots never run
    void OnTaskStart() override { Choose(FindNextCurrentChildIndex()); }
    void OnTaskEnd() override { m_CurrentChildIndex = -1; }
    int CurrentChildIndex() const override { return m_CurrentChildIndex; }
    bool CanExecute() const override { return m_ExecutionStatus == TaskStatus::Inactive; }
    void OnChildStarted() override { m_ExecutionStatus = TaskStatus::Running; }
    void OnChildExecuted(TaskStatus i_Status) override { m_ExecutionStatus = i_Status; }
    void OnConditionalAbort(int) override { Choose(FindNextCurrentChildIndex()); }
    TaskStatus OverrideStatus() const override { return m_ExecutionStatus; }
    void OnReevaluation() override;

private:
    struct Root {
        int childIndex;
        ActionRoot* task;
    };
    int FindNextCurrentChildIndex() const;
    void Choose(int i_ChildIndex);
    std::vector<Root> m_ActionRoots;
    int m_CurrentChildIndex = -1;
    TaskStatus m_ExecutionStatus = TaskStatus::Inactive;
};

} // namespace game
