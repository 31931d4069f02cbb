/*
 * Gathers the roots among the children once, then finds the one for the current order and marks
 * the choice: CanExecute lets a match start, while no match ends the composite as a failure.
 */
#include "game/match/ai/tasks/action_roots.h"

template struct engine::Class<game::AttackRoot>;
template struct engine::Class<game::AssaultRoot>;
template struct engine::Class<game::GroundAttackRoot>;
template struct engine::Class<game::PatrolRoot>;
template struct engine::Class<game::MoveRoot>;
template struct engine::Class<game::DefendRoot>;
template struct engine::Class<game::ActionRootSelector>;

namespace game {

void ActionRootSelector::OnTaskAwake() {
    m_ActionRoots.clear();
    for (int i = 0; i < childCount(); ++i)
        if (auto* root = dynamic_cast<ActionRoot*>(GetChild(i))) m_ActionRoots.push_back({i, root});
}
AircraftAction ActionRootSelector::GetSelectedAction() const {
    // An order below 0 counts as None.
    return AircraftAction(std::max(selectedAction.Get(), 0));
}
int ActionRootSelector::FindNextCurrentChildIndex() const {
    AircraftAction action = GetSelectedAction();
    // AssaultRoot and GroundAttackRoot manage the same action, so under one selector the first of
    // them wins.
    for (const Root& root : m_ActionRoots)
        if (root.task->GetManagedAction() == action) return root.childIndex;
    return -1;
}
void ActionRootSelector::Choose(int i_ChildIndex) {
    m_CurrentChildIndex = i_ChildIndex;
    m_ExecutionStatus = i_ChildIndex < 0 ? TaskStatus::Failure : TaskStatus::Inactive;
}
void ActionRootSelector::OnReevaluation() {
    int next = FindNextCurrentChildIndex();
    if (next == m_CurrentChildIndex) return;
    // Comes before Choose, while m_CurrentChildIndex still names the child that runs.
    InterruptChild();
    Choose(next);
}

} // namespace game
