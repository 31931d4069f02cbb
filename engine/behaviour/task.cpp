/*
 * Runs the nodes of a behaviour tree. Execute takes a task from its start to its end, and a
 * composite runs its children through it, one at a time. Reevaluate asks conditions that have
 * already answered once more, and interrupts the running child when a change of answer calls for
 * it. Where the tree stands is held in m_bRunning and m_RunningChild.
 */
#include "engine/behaviour/task.h"

#include "engine/behaviour/tree.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"

template struct engine::Class<engine::SelectorTask>;
template struct engine::Class<engine::SequenceTask>;
template struct engine::Class<engine::InverterTask>;
template struct engine::Class<engine::BoolCondition>;

namespace engine {

SceneObject& BehaviorTask::owner() const {
    return m_Tree->object();
}

TaskStatus BehaviorTask::Execute() {
    if (!m_bRunning) {
        m_bRunning = true;
        m_Tree->LogChange(*this, "starts");
        Forget();
        OnTaskStart();
    }
    TaskStatus status = OnTaskUpdate();
    // m_bRunning is tested again because OnTaskUpdate may have led to Interrupt, which has already
    // called OnTaskEnd; that must not come twice.
    if (!m_bRunning || (status != TaskStatus::Success && status != TaskStatus::Failure))
        return TaskStatus::Running; // it goes on, or its tree was turned off by what it did
    m_bRunning = false;
    m_Tree->LogChange(*this, status == TaskStatus::Success ? "succeeds" : "fails");
    OnTaskEnd();
    return status;
}
void BehaviorTask::Interrupt() {
    if (!m_bRunning) return;
    InterruptChildren();
    m_bRunning = false;
    m_Tree->LogChange(*this, "is interrupted");
    OnTaskEnd();
}

void BehaviorCondition::Visit(Fields& v) {
    v("interrupts", m_Interrupts);
}
void BoolCondition::Visit(Fields& v) {
    BehaviorCondition::Visit(v);
    v("variable", m_Variable);
}

// --- composites ---

TaskStatus BehaviorComposite::OnTaskUpdate() {
    // Children that finish at once follow each other within one tick; only a running child or the
    // end of the choice leaves the loop.
    for (;;) {
        if (m_RunningChild < 0) {
            if (!CanExecute()) return OverrideStatus();
            m_RunningChild = CurrentChildIndex();
            OnChildStarted();
        }
        BehaviorTask& child = *m_Children[size_t(m_RunningChild)];
        TaskStatus status = child.Execute();
        if (status == TaskStatus::Running) return status;
        child.Remember(status);
        m_RunningChild = -1;
        OnChildExecuted(status);
    }
}
void BehaviorComposite::InterruptChild() {
    if (m_RunningChild < 0) return;
    int child = m_RunningChild;
    // Cleared first, so a nested call finds no child to interrupt again.
    m_RunningChild = -1;
    m_Children[size_t(child)]->Interrupt();
}
bool BehaviorComposite::HasChanged(const Watched& i_Watched) {
    BehaviorCondition& condition = *i_Watched.condition;
    // Only a condition left of the running child counts, and only after it has answered in this
    // run.
    if (!condition.m_bAsked || i_Watched.child >= m_RunningChild) return false;
    bool bHolds = condition.OnTaskUpdate() == TaskStatus::Success;
    bool bChanged = bHolds != condition.m_bHeld;
    condition.m_bHeld = bHolds;
    // In its own branch any change counts; further right only an answer that begins to hold, or
    // with bInverted one that ceases to.
    return bChanged && (i_Watched.bOwnBranch || bHolds != i_Watched.bInverted);
}
void BehaviorComposite::Forget() {
    for (BehaviorCondition* condition : m_AllBelow) condition->m_bAsked = false;
}
void BehaviorComposite::Reevaluate() {
    if (!isRunning()) return;
    OnReevaluation();
    for (const Watched& watched : m_Watched) // from left to right
        if (HasChanged(watched)) {
            InterruptChild();
            OnConditionalAbort(watched.child);
            return;
        }
    // Reached only when nothing changed here, so the higher composite decides first.
    if (m_RunningChild >= 0) m_Children[size_t(m_RunningChild)]->Reevaluate();
}

void BehaviorOrdered::OnTaskStart() {
    m_Current = 0;
    m_Status = TaskStatus::Inactive;
}
void BehaviorOrdered::OnChildExecuted(TaskStatus i_Status) {
    m_Status = i_Status;
    ++m_Current;
}
void BehaviorOrdered::OnConditionalAbort(int i_ChildIndex) {
    m_Current = i_ChildIndex;
    m_Status = TaskStatus::Inactive;
}
TaskStatus BehaviorOrdered::OverrideStatus() const {
    if (m_Status != TaskStatus::Inactive) return m_Status;
    // An empty selector fails and an empty sequence succeeds.
    return m_Decisive == TaskStatus::Success ? TaskStatus::Failure : TaskStatus::Success; // it has no children
}

} // namespace engine
