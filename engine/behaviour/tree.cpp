/*
 * Turns an authored template into a private copy of tasks and variables, and runs that copy tick
 * by tick. Loading gathers the tasks, fills the variables, binds the tasks' fields to them and
 * notes which conditions may interrupt which composite, in that order, since later steps use what
 * earlier ones left. A tick lets a running root reevaluate, or begins a new run, and then executes
 * the root. The manager passes its ticks on to the trees in its list; a tree that is off or paused
 * ignores them.
 */
#include "engine/behaviour/tree.h"

#include "engine/objects/fields.h"
#include "engine/objects/world.h"
#include "engine/text/log.h"

#include <algorithm>

template struct engine::Class<engine::BehaviorTree>;
template struct engine::Class<engine::BehaviorManager>;

namespace engine {

void BehaviorTree::Visit(Fields& v) {
    v("behaviorName", behaviorName);
    v("group", group);
    v("startWhenEnabled", bStartWhenEnabled);
    v("asynchronousLoad", bAsynhronousLoad);
    v("pauseWhenDisabled", bPauseWhenDisabled);
    v("restartWhenComplete", bRestartWhenComplete);
    v("resetValuesOnRestart", bResetValuesOnRestart);
    v("logTaskChanges", bLogTaskChanges);
    v("tree", m_ExternalBehavior);
}

// --- from the template to a tree ---

void BehaviorTree::SetExternalBehavior(const Ref<Template>& i_Tree) {
    // Turned off while the tasks are still there to be interrupted. The raw pointers in m_Tasks go
    // before the copy that owns their objects. The tree stays off until it is turned on again.
    TurnOff(false);
    m_Tasks.clear();
    m_Variables.clear();
    m_Copy = nullptr;
    m_ExternalBehavior = i_Tree;
    if (!bAsynhronousLoad) Load();
}
void BehaviorTree::Load() {
    if (m_Copy || !m_ExternalBehavior) return;
    m_Copy = std::make_unique<Template>(*World::Get().Copy(m_ExternalBehavior->root(), nullptr, true));
    Adopt(m_Copy->root(), nullptr);
    SetFirstValues();
    for (BehaviorTask* task : m_Tasks)
        for (SharedVariableBase* variable : task->m_SharedVariables) variable->Bind(m_Variables);
    for (BehaviorTask* task : m_Tasks)
        if (auto* condition = dynamic_cast<BehaviorCondition*>(task)) Watch(*condition);
    for (BehaviorTask* task : m_Tasks) task->OnTaskAwake();
}
// Goes down depth first, so the topmost task comes first in m_Tasks, where root() and TurnOff()
// look for it. Below an object without a task nothing is adopted.
BehaviorTask* BehaviorTree::Adopt(SceneObject& i_Node, BehaviorComposite* i_Parent) {
    auto* task = i_Node.GetComponent<BehaviorTask>();
    if (!task) return nullptr;
    task->m_Tree = this;
    task->m_Parent = i_Parent;
    m_Tasks.push_back(task);
    if (auto* composite = dynamic_cast<BehaviorComposite*>(task))
        for (SceneObject* child : i_Node.children())
            if (BehaviorTask* below = Adopt(*child, composite)) {
                below->m_Place = composite->childCount();
                composite->m_Children.push_back(below);
            }
    return task;
}
// Climbs from the condition to the root. Inverters directly above it flip the sense, so two cancel
// out; the first composite after them is its own branch. In the guard tree of the tests, Seen with
// Both is watched by Enemy (place 0, own branch) and by Guard (place 1). Hurt with Right is passed
// over at Danger and watched by Guard at place 0.
void BehaviorTree::Watch(BehaviorCondition& i_Condition) {
    if (i_Condition.m_Interrupts == Interrupts::Nothing) return;
    bool bInverted = false;
    BehaviorTask* branch = &i_Condition;
    for (; dynamic_cast<InverterTask*>(branch->m_Parent); branch = branch->m_Parent) bInverted = !bInverted;
    bool bOwnBranch = true; // at the first composite
    for (BehaviorComposite* above = branch->m_Parent; above; branch = above, above = above->m_Parent) {
        if (i_Condition.m_Interrupts == Interrupts::Both ||
            bOwnBranch == (i_Condition.m_Interrupts == Interrupts::OwnBranch))
            above->m_Watched.push_back({&i_Condition, branch->m_Place, bOwnBranch, bInverted});
        above->m_AllBelow.push_back(&i_Condition);
        bOwnBranch = false;
    }
}
// Bound fields point at the elements of m_Variables, so a restart overwrites these in place; a new
// vector would leave the pointers dangling. The same nodes are read again, so the order is the
// same.
void BehaviorTree::SetFirstValues() {
    std::vector<BehaviorVariable> first;
    for (auto* variables : m_Copy->root().GetComponentsInChildren<BehaviorVariables>(true)) variables->AddTo(first);
    if (m_Variables.empty())
        m_Variables = std::move(first);
    else // fields are bound to the places
        std::ranges::move(first, m_Variables.begin());
}
BehaviorTask* BehaviorTree::root() {
    Load();
    return m_Tasks.empty() ? nullptr : m_Tasks.front();
}
BehaviorVariable* BehaviorTree::FindVariable(std::string_view i_Name) {
    Load();
    auto found = std::ranges::find(m_Variables, i_Name, &BehaviorVariable::name);
    return found != m_Variables.end() ? &*found : nullptr;
}
std::vector<std::string> BehaviorTree::UnknownVariables() {
    Load();
    std::vector<std::string> unknown;
    for (BehaviorTask* task : m_Tasks)
        for (SharedVariableBase* variable : task->m_SharedVariables)
            if (!variable->isBound() && !variable->name().empty())
                unknown.push_back(task->name() + ": there is no such variable '" + variable->name() + "'");
    return unknown;
}

// --- running ---

void BehaviorTree::OnEnabled() {
    if (bStartWhenEnabled || m_State == State::Paused) TurnOn();
}
void BehaviorTree::OnDisabled() {
    TurnOff(bPauseWhenDisabled);
}
void BehaviorTree::TurnOn() {
    // A start from Off forgets the last result, so a tree that has ended runs again even without
    // bRestartWhenComplete.
    if (m_State == State::Off) m_Status = TaskStatus::Inactive;
    m_State = State::On;
}
void BehaviorTree::TurnOff(bool i_bPause) {
    if (m_State == State::Off) return;
    m_State = i_bPause ? State::Paused : State::Off;
    if (!i_bPause && !m_Tasks.empty()) m_Tasks.front()->Interrupt();
}
void BehaviorTree::Tick() {
    if (!isOn()) return;
    BehaviorTask* first = root();
    if (!first) return;
    if (first->isRunning())
        first->Reevaluate();
    else {
        bool bEnded = m_Status == TaskStatus::Success || m_Status == TaskStatus::Failure;
        if (bEnded && !bRestartWhenComplete) return;
        // The first run keeps what was written into the variables before it.
        if (bResetValuesOnRestart && m_bHasRun) {
            SetFirstValues();
            for (BehaviorTask* task : m_Tasks) task->OnTaskReset();
        }
        m_bHasRun = true;
    }
    TaskStatus status = first->Execute();
    // A task may have turned the tree off meanwhile; its answer is then dropped.
    if (isOn()) m_Status = status;
}
void BehaviorTree::DrawShapes() {
    for (BehaviorTask* task : m_Tasks) task->OnDrawShapes();
}
void BehaviorTree::LogChange(const BehaviorTask& i_Task, const char* i_What) const {
    if (bLogTaskChanges) Log::Info("{} ({}): {} {}", name(), behaviorName, i_Task.name(), i_What);
}

void BehaviorManager::EnableBehavior(BehaviorTree& i_Tree) {
    i_Tree.TurnOn();
    // Lost trees go, and so does an older entry of this one, which would tick it twice.
    std::erase_if(m_Trees, [&](const Ref<BehaviorTree>& tree) { return !tree || tree == &i_Tree; });
    m_Trees.push_back(&i_Tree);
}
void BehaviorManager::DisableBehavior(BehaviorTree& i_Tree, bool i_bPaused) {
    i_Tree.TurnOff(i_bPaused);
}
void BehaviorManager::Tick() {
    // Ticking may change the list. An index survives a reallocation, and the smaller of both sizes
    // keeps it in range when entries are erased.
    for (size_t i = 0, count = m_Trees.size(); i < std::min(count, m_Trees.size()); ++i)
        if (BehaviorTree* tree = m_Trees[i].get()) tree->Tick();
}

} // namespace engine
