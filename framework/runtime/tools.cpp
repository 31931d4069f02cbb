/*
 * Runs other programs for their output, keeps the messenger's table of listeners, and drives the
 * state machine. The messenger's templates in the header store a typed list per event name in the
 * table held here, and ask for a readable message when types differ. The state machine updates its
 * current state, then asks that state's transitions for the next one and switches at once.
 */
#include "framework/runtime/tools.h"

#include "engine/files/process.h"

#include <cxxabi.h>

#include <cstdlib>

namespace framework {

static std::string Output(const std::vector<std::string>& i_Command, const std::map<std::string, std::string>& i_Environment, float i_SecondsTimeout) {
    // A limit that is tiny, zero or negative becomes 0, which means none.
    return RunProcess(i_Command, i_Environment, i_SecondsTimeout > c_Tiny ? i_SecondsTimeout : 0).output;
}
std::string ZoCmd::Execute(const Command& i_Command, float i_SecondsTimeout) {
    return Output({"/bin/bash", "-c", i_Command.m_CmdLine}, i_Command.m_EnvVariables, i_SecondsTimeout); // one argument: quotes in it stay quotes
}
std::string ZoCmd::ExecuteCustomScript(const std::string& i_Command, const std::vector<std::string>& i_Arguments, float i_SecondsTimeout) {
    // No shell in between: each argument reaches the program as one piece, spaces and quotes
    // included.
    std::vector<std::string> command{i_Command};
    command.insert(command.end(), i_Arguments.begin(), i_Arguments.end());
    const char* path = std::getenv("PATH");
    return Output(command, {{"PATH", std::string(path ? path : "") + ":/usr/local/bin:"}}, i_SecondsTimeout);
}

std::map<std::string, std::any>& ZoMessenger::Table() {
    static std::map<std::string, std::any> eventTable;
    // Registers the clearing once, at the first use of the table; a reset then forgets both the
    // listeners and the permanent names.
    static const bool s_bOnce = (Loop::AtReset([] { Table().clear(), Permanent().clear(); }), true);
    (void)s_bOnce;
    return eventTable;
}
std::vector<std::string>& ZoMessenger::Permanent() {
    static std::vector<std::string> permanentMessages;
    return permanentMessages;
}
static std::string TypeText(const std::type_info& i_Type) {
    int status;
    char* name = abi::__cxa_demangle(i_Type.name(), nullptr, nullptr, &status);
    std::string text = name ? name : i_Type.name();
    // The demangled name is allocated with malloc and belongs to the caller. On failure it is
    // null: the raw name is used, and free does nothing.
    std::free(name);
    return text;
}
std::string ZoMessenger::Mismatch(const std::string& i_EventType, const std::type_info& i_Known, const std::type_info& i_Given, const char* i_What) {
    return fmt::format("Attempting to {} listener with inconsistent signature for event type {}. Current listeners have type {} and listener being {} has type {}",
                       std::string_view(i_What) == "added" ? "add" : "remove", i_EventType, TypeText(i_Known), i_What, TypeText(i_Given));
}
void ZoMessenger::Cleanup() {
    std::erase_if(Table(), [](const auto& entry) { return std::find(Permanent().begin(), Permanent().end(), entry.first) == Permanent().end(); });
}
void ZoMessenger::PrintEventTable() {
    Log::Info("\t\t\t=== MESSENGER PrintEventTable ===");
    for (const auto& [type, listeners] : Table()) Log::Info("\t\t\t{}\t\t{}", type, TypeText(listeners.type()));
    Log::Info("\n");
}

// Does not stop at the first hit, so every transition sees the elapsed time. One that fires with
// an empty target sets the result back to s_INVALID and so cancels an earlier hit.
int32_t ZoFSMState::DoTransitions(float i_DeltaTime) {
    int32_t next = ZoHashFunctionLibrary::s_INVALID;
    for (const auto& transition : m_Transitions)
        if (transition->Evaluate(i_DeltaTime)) next = transition->targetStateHashId();
    return next;
}
// Of two states with the same id the first stays and the second is dropped.
void ZoFSM::AddState(std::shared_ptr<ZoFSMState> i_State) {
    if (i_State && std::none_of(m_States.begin(), m_States.end(), [&](const auto& s) { return s->hashId() == i_State->hashId(); }))
        m_States.push_back(std::move(i_State));
}
// An unknown id changes nothing. Choosing the current state again leaves and re-enters it. The
// plain pointer stays valid because m_States owns the states and none is ever removed.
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
    // Reads the current state again, so if OnUpdate has switched it, the new state's transitions
    // are asked. A state entered below gets its first OnUpdate in the next call.
    int32_t next = m_CurrentState->DoTransitions(i_DeltaTime);
    if (next != ZoHashFunctionLibrary::s_INVALID) SetState(next);
}

} // namespace framework
