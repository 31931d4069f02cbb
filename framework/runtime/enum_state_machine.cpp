/*
 * Moves a machine between the states of an enumeration and calls the handlers that Bind has sorted
 * by name. ChangeToNewState switches at once when neither side needs a routine, and otherwise
 * starts ChangeToNewStateRoutine on the component. Both ways keep one order: exit, Finally, the
 * switch, enter, and then the news of the change. Pass calls the handlers of the current state
 * outside transitions.
 */
#include "framework/runtime/enum_state_machine.h"

namespace framework {

static void Call(const std::function<void()>& i_Handler) {
    if (i_Handler) i_Handler();
}

void ZoEnumStateMachineBase::Bind(const std::string& i_Name, std::function<void()> i_Call,
                                  std::function<Routine()> i_Routine) {
    size_t first = i_Name.find('_');
    if (first == i_Name.npos) return;
    auto state = m_StatesByName.find(i_Name.substr(0, first));
    if (state == m_StatesByName.end()) return;
    ZoEnumStateMapping& mapping = *m_StateLookup[state->second];
    // The slot ends at a second underscore or at the end of the name: "Idle_Enter" and
    // "Idle_Enter_Fast" both give "Enter" for the state Idle.
    std::string slot = i_Name.substr(first + 1, i_Name.find('_', first + 1) - first - 1);
    if (slot == "Enter" || slot == "Exit") {
        (slot == "Enter" ? mapping.EnterCall : mapping.ExitCall) = std::move(i_Call);
        (slot == "Enter" ? mapping.EnterRoutine : mapping.ExitRoutine) = std::move(i_Routine);
        return;
    }
    for (auto [name, handler] : {std::pair("Finally", &mapping.Finally), std::pair("Update", &mapping.Update),
                                 std::pair("LateUpdate", &mapping.LateUpdate),
                                 std::pair("FixedUpdate", &mapping.FixedUpdate), std::pair("OnGUI", &mapping.OnGUI)})
        if (slot == name) {
            // These slots take a plain call only, whereas Enter and Exit may have a routine
            // instead.
            if (!i_Call) throw ArgumentError("Unabled to create delegate for method called " + i_Name);
            *handler = std::move(i_Call);
        }
}

void ZoEnumStateMachineBase::ChangeToNewState(int64_t i_State) {
    if (m_StateLookup.empty())
        throw std::logic_error("States have not been configured, please call initialized before trying to set state.");
    auto it = m_StateLookup.find(i_State);
    if (it == m_StateLookup.end())
        throw ArgumentError("No state with the name " + StateName(i_State) +
                            " can be found. Please make sure you are called the correct type the statemachine was "
                            "initialized with.");
    ZoEnumStateMapping* next = it->second.get();
    if (next == m_CurrentState) return;
    // The latest request wins: one still waiting for an enter routine is given up.
    m_QueuedChange.Stop();
    if (m_Running == Running::Exit) {
        // The running routine reads the destination after its exit part. If C is asked for while A
        // is leaving for B, it goes to C and B is never entered.
        m_DestinationState = next;
        return;
    }
    Component& runner = *m_StateMachineRunner;
    if (m_Running == Running::Enter) {
        runner.StartRoutine(WaitForPreviousTransition(i_State), m_QueuedChange);
        return;
    }
    // One routine on either side is enough; the side without one still gets its plain call there.
    if (m_CurrentState->hasExitRoutine() || next->hasEnterRoutine()) {
        runner.StartRoutine(ChangeToNewStateRoutine(next));
        return;
    }
    Call(m_CurrentState->ExitCall);
    Call(m_CurrentState->Finally);
    m_PrevState = m_CurrentState;
    // Set before the enter call, so that the handler already finds the new state as current.
    m_CurrentState = next;
    Call(next->EnterCall);
    RaiseChanged();
}

// Counted as long as its routine lives, however it ends: by an error, or with the object that runs it.
struct ZoEnumStateMachineBase::Transition {
    explicit Transition(ZoEnumStateMachineBase& i_Machine) : machine(i_Machine) { ++machine.m_Transitions; }
    ~Transition() {
        --machine.m_Transitions;
        // A routine that dies while waiting would otherwise leave m_Running at Exit or Enter, and
        // later requests would wait for a transition that is gone. bWaiting limits this to a mark
        // the transition set itself.
        if (bWaiting) machine.m_Running = Running::None;
    }
    void Wait(Running i_For) {
        machine.m_Running = i_For;
        bWaiting = i_For != Running::None;
    }
    ZoEnumStateMachineBase& machine;
    bool bWaiting = false;
};

Routine ZoEnumStateMachineBase::ChangeToNewStateRoutine(ZoEnumStateMapping* i_Next) {
    Transition transition(*this);
    m_DestinationState = i_Next;
    if (m_CurrentState->hasExitRoutine()) {
        transition.Wait(Running::Exit);
        co_await m_CurrentState->ExitRoutine();
        transition.Wait(Running::None);
    } else
        Call(m_CurrentState->ExitCall);
    Call(m_CurrentState->Finally);
    m_PrevState = m_CurrentState;
    // Not i_Next, which a request during the exit routine may have replaced.
    m_CurrentState = m_DestinationState;
    if (m_CurrentState->hasEnterRoutine()) {
        transition.Wait(Running::Enter);
        co_await m_CurrentState->EnterRoutine();
        transition.Wait(Running::None);
    } else
        Call(m_CurrentState->EnterCall);
    RaiseChanged();
}

// Asks again from the start once the transition is over, so the checks apply to the state reached
// by then.
Routine ZoEnumStateMachineBase::WaitForPreviousTransition(int64_t i_State) {
    while (isInTransition()) co_await NextFrame{};
    ChangeToNewState(i_State);
}

void ZoEnumStateMachineRunner::Pass(std::function<void()> ZoEnumStateMapping::*i_Handler) {
    // Goes by index and reads the size anew each turn, since a handler may add machines and move
    // the list's storage.
    for (size_t i = 0; i < m_StateMachineList.size(); ++i) {
        auto& machine = *m_StateMachineList[i];
        if (!machine.isInTransition() && machine.component() && machine.component()->enabled())
            Call(machine.currentStateMapping().*i_Handler);
    }
}

} // namespace framework

template struct engine::Class<framework::ZoEnumStateMachineRunner>;
