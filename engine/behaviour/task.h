// The nodes of a behaviour tree: what an actor does (a task), what it asks (a condition), and what chooses among them (a
// composite). Each is the component of one object of the tree's template, and its children are the objects below.
//
// A task is woken once, when its tree is loaded. Then it starts, updates until it answers something else than "running", and
// ends. The end comes exactly once for each start, whichever way it is left: finished, interrupted, the tree turned off, its
// owner gone. So what a task takes at its start it gives back at its end.
#pragma once

#include "engine/behaviour/variables.h"
#include "engine/objects/component.h"
#include "engine/text/enum.h"

#include <vector>

namespace engine {

class BehaviorTree;

enum class TaskStatus : int32_t { Inactive, Failure, Success, Running };

class BehaviorTask : public Component {
public:
    BehaviorTree& tree() const { return *m_Tree; }
    SceneObject& owner() const; // whom the tree moves; the node's own object has no place in the world
    bool isRunning() const { return m_bRunning; } // between start and end

protected:
    virtual void OnTaskAwake() {}
    virtual void OnTaskStart() {}
    virtual TaskStatus OnTaskUpdate() = 0;
    virtual void OnTaskEnd() {}
    virtual void OnTaskReset() {} // the tree begins anew with its first values
    virtual void OnDrawShapes() {}

private:
    friend class BehaviorTree;
    friend class BehaviorComposite;
    friend class SharedVariableBase;
    TaskStatus Execute();
    void Interrupt();
    virtual void Forget() {} // at each start: answers of an earlier run do not count
    virtual void Remember(TaskStatus) {}
    virtual void InterruptChildren() {}
    virtual void Reevaluate() {}

    BehaviorTree* m_Tree = nullptr;
    class BehaviorComposite* m_Parent = nullptr;
    int m_Place = 0; // among its parent's children
    bool m_bRunning = false;
    std::vector<SharedVariableBase*> m_SharedVariables; // its own members
};

// Which running tasks a changed answer ends, so that the composite above begins again at the condition.
enum class Interrupts : int32_t {
    Nothing,
    OwnBranch, // what follows it under the same parent, when the answer changes
    Right,     // what runs to the right of its parent, or of those above, when it begins to hold
    Both
};
ENUM_NAMES(Interrupts)

// A question about the world. It is asked at each tick while it may interrupt something, otherwise once; success means
// yes.
class BehaviorCondition : public BehaviorTask {
public:
    void Visit(Fields& v) override;

private:
    friend class BehaviorTree;
    friend class BehaviorComposite;
    void Remember(TaskStatus i_Status) final {
        m_bAsked = true;
        m_bHeld = i_Status == TaskStatus::Success;
    }
    Interrupts m_Interrupts = Interrupts::Nothing;
    bool m_bAsked = false, m_bHeld = false;
};

// Chooses which of its children runs. One runs at a time, and the composite ends when it wants no other.
class BehaviorComposite : public BehaviorTask {
public:
    int childCount() const { return int(m_Children.size()); }
    BehaviorTask* GetChild(int i_Index) const { return m_Children[size_t(i_Index)]; }

protected:
    virtual int CurrentChildIndex() const = 0;
    virtual bool CanExecute() const = 0; // may the current child start now?
    virtual void OnChildStarted() {}
    virtual void OnChildExecuted(TaskStatus i_Status) = 0; // success or failure
    virtual void OnConditionalAbort(int i_ChildIndex) = 0; // the running child was ended: go on from this one
    virtual TaskStatus OverrideStatus() const = 0;         // what the composite answers when it ends
    virtual void OnReevaluation() {}                       // at each tick while it runs; it may interrupt its child
    void InterruptChild();

private:
    friend class BehaviorTree;
    struct Watched {
        BehaviorCondition* condition;
        int child;       // the branch it stands in
        bool bOwnBranch; // does its change end what follows under the same parent, or what runs right of that?
        bool bInverted;
    };
    void Forget() final;
    TaskStatus OnTaskUpdate() final;
    void InterruptChildren() final { InterruptChild(); }
    void Reevaluate() final;
    bool HasChanged(const Watched& i_Watched);
    std::vector<BehaviorTask*> m_Children;
    std::vector<Watched> m_Watched;             // may interrupt one of its children
    std::vector<BehaviorCondition*> m_AllBelow; // of those that may interrupt anything
    int m_RunningChild = -1;
};

// Runs its children in order, until one succeeds (in a selector) or fails (in a sequence).
class BehaviorOrdered : public BehaviorComposite {
protected:
    explicit BehaviorOrdered(TaskStatus i_Decisive) : m_Decisive(i_Decisive) {}
    void OnTaskStart() override;
    int CurrentChildIndex() const override { return m_Current; }
    bool CanExecute() const override { return m_Current < childCount() && m_Status != m_Decisive; }
    void OnChildExecuted(TaskStatus i_Status) override;
    void OnConditionalAbort(int i_ChildIndex) override;
    TaskStatus OverrideStatus() const override;

private:
    TaskStatus m_Decisive, m_Status = TaskStatus::Inactive;
    int m_Current = 0;
};
class SelectorTask : public BehaviorOrdered {
public:
    SelectorTask() : BehaviorOrdered(TaskStatus::Success) {}
};
class SequenceTask : public BehaviorOrdered {
public:
    SequenceTask() : BehaviorOrdered(TaskStatus::Failure) {}
};

// Turns the answer of its one child around.
class InverterTask final : public BehaviorOrdered {
public:
    InverterTask() : BehaviorOrdered(TaskStatus::Failure) {}

protected:
    TaskStatus OverrideStatus() const override {
        return BehaviorOrdered::OverrideStatus() == TaskStatus::Success ? TaskStatus::Failure : TaskStatus::Success;
    }
};

// <BoolCondition variable="ShouldEvade"/>
class BoolCondition final : public BehaviorCondition {
public:
    void Visit(Fields& v) override;

protected:
    TaskStatus OnTaskUpdate() override { return m_Variable.Get() ? TaskStatus::Success : TaskStatus::Failure; }

private:
    SharedVariable<bool> m_Variable{this};
};

} // namespace engine
