/*
 * Moves a machine between its named states and carries starts, stops and frame steps down the
 * tree. Pushes, switches, pops, returns and stops all go through ChangeState, which exits the old
 * state, looks up the target and enters it; entering a state starts its own sub-machine, and
 * exiting stops it. Hooks run in the middle of this and may ask for another change, so a change
 * counter and a start counter let an outer call notice that it was overtaken and end early.
 * Initialize belongs before the first start, because its hook is where a machine adds its states.
 */
#include "framework/runtime/fsm.h"

#include "framework/runtime/debug.h"

#include <algorithm>

namespace framework {

// A hook that fails costs itself and a log line: the state is still entered or left to the end.
template <class F>
static void CallHook(const ZoFsm& i_Machine, F i_Hook) {
    // Only std::exception is caught here; anything else thrown passes through and cuts the
    // transition short.
    try {
        i_Hook();
    } catch (const std::exception& error) {
        Log::Exception(error, "state " + i_Machine.name());
    }
}
static void RaiseAll(const ZoFsm& i_Machine, const Event<>& i_Event) {
    i_Event.RaiseGuarded([&](const std::exception& error) { Log::Exception(error, "state " + i_Machine.name()); });
}

ZoFsmState* ZoFsm::AddState(const ClassInfo& i_Class, const std::string& i_StateName) {
    SceneObject* holder = SceneObject::Make(i_StateName);
    auto* state = dynamic_cast<ZoFsmState*>(holder->AddComponent(i_Class));
    if (!state) {
        Destroy(holder);
        return nullptr;
    }
    // The owner is set before Initialize, so the state's initialisation hooks can already reach
    // the owner's blackboard.
    state->SetOwnerFsm(this);
    state->Initialize();
    holder->transform().SetParent(&transform(), false);
    state->SetActive(false);
    m_StateIds.push_back(i_StateName);
    m_States[i_StateName] = state;
    return state;
}

void ZoFsm::Initialize() {
    if (m_bInitialized) return;
    OnInitialize();
    ChangeState(s_InvalidStateId, TransitionMode::Default);
    m_bInitialized = true;
}

void ZoFsm::Uninitialize() {
    if (!m_bInitialized) return;
    OnUninitialize();
    ClearStack();
    // Walks a copy, because a hook may add states meanwhile. The machine's own hook has run by
    // now, so an owner is uninitialised before its states, and those go in the order they were
    // added.
    for (const std::string& id : std::vector(m_StateIds))
        if (auto it = m_States.find(id); it != m_States.end() && it->second) it->second->Uninitialize();
    m_StateIds.clear();
    m_States.clear();
    m_CurrentState = nullptr;
    m_CurrentStateName.clear();
    m_bInitialized = false;
}

void ZoFsm::StartFsm() {
    if (m_bRunning || m_bStarting) return;
    m_bStarting = true;
    // An outer start that finds another number here, or the starting flag down, returns without
    // touching the flags, which by then describe the later stop or start.
    int start = ++m_Starts;
    auto bStopped = [&] {
        return !m_bStarting || start != m_Starts;
    }; // by a hook, which may even have started it again
    CallHook(*this, [&] { OnStartFsm(); });
    if (bStopped()) return;
    // A stop leaves the interrupted state on the stack: stopped in C over [A], the machine holds
    // [A, C], and the next start pops C and is back at [A]. With an empty stack it begins at the
    // starting state.
    if (IsStackEmpty())
        PushState(startingStateName());
    else
        PopState();
    if (bStopped()) return;
    m_bStarting = false;
    m_bRunning = true;
}

void ZoFsm::StopFsm() {
    // A stop may come while the first state is still being entered: it, too, must be left.
    if (!m_bRunning && !std::exchange(m_bStarting, false)) return;
    // Pushing "None", not switching to it, is what saves the current state for the next start.
    PushState(s_InvalidStateId);
    CallHook(*this, [&] { OnStopFsm(); });
    m_bRunning = false;
}

void ZoFsm::PushState(const std::string& i_StateName, TransitionMode i_Mode) {
    if (i_StateName == m_CurrentStateName) return;
    std::string target = i_StateName; // the caller's text may live in the state that ends here
    // From C over [A, B], pushing A cuts the stack to [] and C is not remembered, while pushing a
    // new D gives [A, B, C].
    if (!RollbackStatck(target) && IsValidStateName(m_CurrentStateName)) m_Stack.push_back(m_CurrentStateName);
    ChangeState(target, i_Mode);
}

void ZoFsm::SwitchState(const std::string& i_StateName, TransitionMode i_Mode) {
    if (i_StateName == m_CurrentStateName) return;
    std::string target = i_StateName;
    // The state being left is not recorded, but the target is still cut from the stack; otherwise
    // a later pop could lead to the state already current.
    RollbackStatck(target);
    ChangeState(target, i_Mode);
}

bool ZoFsm::PopState() {
    if (m_Stack.empty()) return false;
    std::string target = std::move(m_Stack.back());
    m_Stack.pop_back();
    ChangeState(target, TransitionMode::Default);
    // Tells whether a state is current now, which after a redirecting hook need not be the one
    // popped.
    return bool(m_CurrentState);
}

void ZoFsm::Return() {
    ClearStack();
    ChangeState(s_InvalidStateId, TransitionMode::Default);
    RaiseAll(*this, m_OnReturnedEvent);
}

std::string ZoFsm::GetStackAtIndex(int i_Index) const {
    return i_Index >= 0 && i_Index < stackCount() ? m_Stack[size_t(i_Index)] : s_InvalidStateId;
}

// Takes the stack back to before this state ("Statck" is how the function has always been spelt).
bool ZoFsm::RollbackStatck(const std::string& i_StateName) {
    auto it = std::find(m_Stack.begin(), m_Stack.end(), i_StateName);
    if (it == m_Stack.end()) return false;
    m_Stack.erase(it, m_Stack.end());
    return true;
}

ZoFsmState* ZoFsm::currentState() const {
    return m_CurrentState.get();
}

void ZoFsm::ChangeState(const std::string& i_StateName, TransitionMode i_Mode) {
    int change = ++m_Changes;
    if (ZoFsmState* old = m_CurrentState.get()) {
        ZoDebug::LogMain(fmt::format("[{}] Exiting from {} ({})", name(), m_CurrentStateName, Clock::frame));
        old->ExitState();
        // The inner change has already entered its own target; going on would put this older
        // target over it.
        if (m_Changes != change) return; // the exit led elsewhere
    }
    auto it = m_States.find(i_StateName);
    ZoFsmState* target = it == m_States.end() ? nullptr : it->second.get();
    if (target) ZoDebug::LogMain(fmt::format("[{}] Entering to {} ({})", name(), i_StateName, Clock::frame));
    // Set before EnterState, so that a hook asking for a change during the entry exits this state
    // and not the previous one. An unknown name ends in "None".
    m_CurrentState = target;
    m_CurrentStateName = target ? i_StateName : s_InvalidStateId;
    if (!target) return;
    // With its stack empty, the target's sub-machine begins at its starting state instead of the
    // sub-state it last left.
    if (i_Mode == TransitionMode::ForceClear) target->ClearStack();
    target->EnterState();
}

void ZoFsm::Step(float i_DeltaTime) {
    // The current state is read after OnStep, so a state entered during the step is itself stepped
    // in the same frame.
    for (ZoFsm* fsm = this; fsm && fsm->m_bRunning; fsm = fsm->m_CurrentState.get()) fsm->OnStep(i_DeltaTime);
}
void ZoFsm::LateStep(float i_DeltaTime) {
    for (ZoFsm* fsm = this; fsm && fsm->m_bRunning; fsm = fsm->m_CurrentState.get()) fsm->OnLateStep(i_DeltaTime);
}

// --- states ---

template <class F>
void ZoFsmState::ForDecorators(F i_Call) {
    // Goes by index up to the count at the start: a decorator added by a call may move the
    // vector's storage, and has to wait for the next pass.
    for (size_t i = 0, count = m_Decorators.size(); i < count && i < m_Decorators.size(); ++i)
        if (ZoFsmStateDecorator* decorator = m_Decorators[i].get()) i_Call(*decorator);
}

void ZoFsmState::OnInitialize() {
    OnInitializeState();
    ForDecorators([](auto& d) { d.OnStateInitialized(); });
}
void ZoFsmState::OnUninitialize() {
    OnUninitializeState();
    ForDecorators([](auto& d) { d.OnStateUninitialized(); });
}
void ZoFsmState::OnStep(float i_DeltaTime) {
    OnStepState(i_DeltaTime);
    ForDecorators([=](auto& d) { d.OnStateStep(i_DeltaTime); });
}
void ZoFsmState::OnLateStep(float i_DeltaTime) {
    OnLateStepState(i_DeltaTime);
    ForDecorators([=](auto& d) { d.OnStateLateStep(i_DeltaTime); });
}

void ZoFsmState::EnterState() {
    int change = m_OwnerFsm ? m_OwnerFsm->m_Changes : 0;
    auto bLeft = [&] { return m_OwnerFsm && m_OwnerFsm->m_Changes != change; }; // a hook made the owner go elsewhere
    SetActive(true);
    ForDecorators([&](auto& d) {
        if (!bLeft()) CallHook(*this, [&] { d.OnStateEnter(); });
    });
    if (!bLeft()) CallHook(*this, [&] { OnEnterState(); });
    if (!bLeft()) StartFsm();
    if (!bLeft()) RaiseAll(*this, m_OnEnterStateEvent);
}

void ZoFsmState::ExitState() {
    if (m_bExiting) return; // an exit hook that changes state again must not leave it twice
    m_bExiting = true;
    int change = m_OwnerFsm ? m_OwnerFsm->m_Changes : 0;
    RaiseAll(*this, m_OnExitStateEvent);
    StopFsm();
    CallHook(*this, [&] { OnExitState(); });
    ForDecorators([&](auto& d) { CallHook(*this, [&] { d.OnStateExit(); }); });
    m_bExiting = false;
    // Stays active only if a hook changed the owner's state during this exit and the owner came
    // back to this very state; switching it off then would disable a state that is current again.
    if (!m_OwnerFsm || m_OwnerFsm->currentState() != this || m_OwnerFsm->m_Changes == change) SetActive(false);
}

// --- runner ---

void ZoFsmRunner::OnCreated() {
    // Looked up once, so the machine must be on the object before the runner is added; otherwise
    // the runner does nothing.
    m_Fsm = GetComponent<ZoFsm>();
    if (m_Fsm) m_Fsm->Initialize();
}
void ZoFsmRunner::OnEnabled() {
    if (m_Fsm) m_Fsm->StartFsm();
}
void ZoFsmRunner::OnDisabled() {
    if (m_Fsm) m_Fsm->StopFsm();
}
void ZoFsmRunner::OnUpdate() {
    if (m_Fsm) m_Fsm->Step(Clock::deltaTime);
}
void ZoFsmRunner::OnLateUpdate() {
    if (m_Fsm) m_Fsm->LateStep(Clock::deltaTime);
}
void ZoFsmRunner::OnDestroyed() {
    if (m_Fsm) m_Fsm->Uninitialize();
}

} // namespace framework

template struct engine::Class<framework::ZoFsm>;
template struct engine::Class<framework::ZoFsmState>;
template struct engine::Class<framework::ZoFsmRunner>;
