// Decides what an actor does, from moment to moment. The tree itself is authored: a template whose objects carry the tasks
// (task.h), so that a tree can stand on another one and change a branch. Each actor has a silent copy of it.
//
//   <object name="Guard"><SelectorTask/>
//     <object name="Fight"><SequenceTask/>
//       <object name="Seen"><EnemySeen interrupts="Right" enemy="Enemy"/></object>
//       <object name="Attack"><Attack target="Enemy"/></object>
//     </object>
//     <object name="Walk"><Walk/></object>
//   </object>
//
// An object may have several trees. All are off at first; the manager turns them on and off and ticks them, by hand. A tick
// first asks the conditions that may interrupt, then goes on from task to task until one answers "running" or the root has
// ended. A tree that has ended begins anew in the next tick, never in the same one.
#pragma once

#include "engine/behaviour/task.h"
#include "engine/objects/template.h"

#include <memory>
#include <string>

namespace engine {

class BehaviorTree : public Component {
public:
    std::string behaviorName;
    int32_t group = 0;
    bool bStartWhenEnabled = false;  // with its component, without the manager
    bool bAsynhronousLoad = false;   // copied when it is needed first, instead of at once
    bool bPauseWhenDisabled = false; // goes on where it was, instead of beginning anew
    bool bRestartWhenComplete = true;
    bool bResetValuesOnRestart = false;
    bool bLogTaskChanges = false;

    const Ref<Template>& externalBehavior() const { return m_ExternalBehavior; }
    void SetExternalBehavior(const Ref<Template>& i_Tree);

    bool isOn() const { return m_State == State::On; }
    BehaviorTask* root(); // none without a template

    // From outside, whether it is on or off.
    template <class T>
    T GetVariable(std::string_view i_Name, T i_Default = {}) {
        BehaviorVariable* found = FindVariable(i_Name);
        T* value = found ? std::get_if<T>(&found->value) : nullptr;
        return value ? *value : i_Default;
    }
    template <class T>
    void SetVariable(std::string_view i_Name, const T& i_Value) {
        if (BehaviorVariable* found = FindVariable(i_Name)) found->Set(i_Value);
    }
    BehaviorVariable* FindVariable(std::string_view i_Name);
    std::vector<std::string> UnknownVariables(); // of the fields of its tasks: "Attack: there is no variable 'Enemi'"

    void DrawShapes(); // of all tasks, for developers
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class BehaviorManager;
    friend class BehaviorTask;
    enum class State { Off, Paused, On };
    void TurnOn();
    void TurnOff(bool i_bPause);
    void Tick();
    void Load();
    BehaviorTask* Adopt(SceneObject& i_Node, BehaviorComposite* i_Parent);
    static void Watch(BehaviorCondition& i_Condition);
    void SetFirstValues();
    void LogChange(const BehaviorTask& i_Task, const char* i_What) const;

    Ref<Template> m_ExternalBehavior;
    std::unique_ptr<Template> m_Copy; // never live
    std::vector<BehaviorTask*> m_Tasks;
    std::vector<BehaviorVariable> m_Variables;
    State m_State = State::Off;
    TaskStatus m_Status = TaskStatus::Inactive;
    bool m_bHasRun = false;
};

// Turns trees on and off and ticks them. There is one, and no tree ever runs without being ticked.
class BehaviorManager : public Component {
public:
    static BehaviorManager* instance() { return s_Instance.get(); }
    void EnableBehavior(BehaviorTree& i_Tree);                          // from its root, or where it was paused
    void DisableBehavior(BehaviorTree& i_Tree, bool i_bPaused = false); // running tasks end, unless it is a pause
    void Tick();
    void Tick(BehaviorTree& i_Tree) { i_Tree.Tick(); }

protected:
    void OnCreated() override { s_Instance = this; }

private:
    static inline Ref<BehaviorManager> s_Instance;
    std::vector<Ref<BehaviorTree>> m_Trees; // that are on
};

} // namespace engine
