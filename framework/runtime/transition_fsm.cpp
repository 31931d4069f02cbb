/*
 * Steps a flat state machine: the current state updates, its transitions are asked, and a valid
 * target goes through SetState, which exits the old state before it enters the new one.
 */
#include "framework/runtime/transition_fsm.h"

#include <algorithm>

namespace framework {

int32_t ZoFSMState::DoTransitions(float i_DeltaTime) {
    int32_t next = ZoHashFunctionLibrary::s_INVALID;
    // If two transitions fire, with targets 5 and then 9, the result is 9.
    for (const auto& transition : m_Transitions)
        if (transition->Evaluate(i_DeltaTime)) next = transition->targetStateHashId();
    return next;
}
void ZoFSM::AddState(std::shared_ptr<ZoFSMState> i_State) {
    if (i_State &&
        std::none_of(m_States.begin(), m_States.end(), [&](const auto& s) { return s->hashId() == i_State->hashId(); }))
        m_States.push_back(std::move(i_State));
}
// An unknown id changes nothing and exits nothing. The id of the current state exits and enters it
// again.
void ZoFSM::SetState(int32_t i_StateId) {
    auto next = std::find_if(m_States.begin(), m_States.end(), [&](const auto& s) { return s->hashId() == i_StateId; });
    if (next == m_States.end()) return;
    if (m_CurrentState) m_CurrentState->OnStateExit();
    m_CurrentState = next->get();
    m_CurrentState->OnStateEnter();
}
void ZoFSM::Update(float i_DeltaTime) {
    if (!m_CurrentState) return;
    m_CurrentState->OnUpdate(i_DeltaTime);
    int32_t next = m_CurrentState->DoTransitions(i_DeltaTime);
    if (next != ZoHashFunctionLibrary::s_INVALID) SetState(next);
}

} // namespace framework
