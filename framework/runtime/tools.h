// For developers: another program's output, controls drawn in the debug pass, a hub of messages by text, and a flat state
// machine of plain objects.
#pragma once

#include "engine/text/errors.h"
#include "framework/core/name.h"
#include "framework/runtime/singleton.h"

#include <any>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace framework {

class ZoCmd {
public:
    struct Command {
        std::string m_CmdLine;
        std::map<std::string, std::string> m_EnvVariables; // over those that the caller has
    };
    // What it writes to its standard output. The limit in seconds (0: none) covers everything; a command that passes it is
    // ended, with a warning, and what it wrote until then is the answer.
    static std::string Execute(const std::string& i_Command) { return Execute(Command{i_Command, {}}, 0); }
    static std::string Execute(const Command& i_Command, float i_SecondsTimeout);
    static std::string ExecuteCustomScript(const std::string& i_Command, const std::vector<std::string>& i_Arguments, float i_SecondsTimeout);
};

// Any code may listen to an event named by a text, and any may raise it. All listeners of one event take the same arguments.
class ZoMessenger {
public:
    struct ListenerException : std::runtime_error {
        using runtime_error::runtime_error;
    };
    struct BroadcastException : std::runtime_error {
        using runtime_error::runtime_error;
    };
    template <class... A>
    static void AddListener(const std::string& eventType, Callback<A...> handler) {
        std::any& entry = Table()[eventType];
        if (!entry.has_value()) entry = Listeners<A...>();
        ListenersOf<A...>(entry, eventType, "added").list.push_back(std::move(handler));
    }
    template <class... A>
    static void RemoveListener(const std::string& eventType, const Callback<A...>& handler) {
        auto entry = Table().find(eventType);
        if (entry == Table().end())
            throw ListenerException("Attempting to remove listener for type \"" + eventType + "\" but Messenger doesn't know about this event type.");
        auto& list = ListenersOf<A...>(entry->second, eventType, "removed").list;
        auto last = std::find(list.rbegin(), list.rend(), handler);
        if (last != list.rend()) list.erase(std::next(last).base());
        if (list.empty()) Table().erase(entry);
    }
    template <class... A>
    static void Broadcast(const std::string& eventType, A... args) {
        auto entry = Table().find(eventType);
        if (entry == Table().end()) return;
        auto* listeners = std::any_cast<Listeners<A...>>(&entry->second);
        if (!listeners)
            throw BroadcastException("Broadcasting message \"" + eventType + "\" but listeners have a different signature than the broadcaster.");
        for (const auto& callback : std::vector(listeners->list)) callback(args...);
    }
    static void MarkAsPermanent(const std::string& eventType) { Permanent().push_back(eventType); }
    static void Cleanup(); // all but the permanent ones
    static void PrintEventTable();

private:
    template <class... A>
    struct Listeners {
        std::vector<Callback<A...>> list;
    };
    template <class... A>
    static Listeners<A...>& ListenersOf(std::any& i_Entry, const std::string& eventType, const char* i_What) {
        if (auto* same = std::any_cast<Listeners<A...>>(&i_Entry)) return *same;
        throw ListenerException(Mismatch(eventType, i_Entry.type(), typeid(Listeners<A...>), i_What));
    }
    static std::string Mismatch(const std::string& i_EventType, const std::type_info& i_Known, const std::type_info& i_Given, const char* i_What);
    static std::map<std::string, std::any>& Table();
    static std::vector<std::string>& Permanent();
};

class ZoFSMTransition {
public:
    ZoFSMTransition(std::string i_Id, const std::string& i_TargetStateId) : m_Id(std::move(i_Id)), m_TargetStateHashId(i_TargetStateId.empty() ? ZoHashFunctionLibrary::s_INVALID : ZoHashFunctionLibrary::Hash(i_TargetStateId)) {}
    virtual ~ZoFSMTransition() = default;
    const std::string& id() const { return m_Id; }
    int32_t targetStateHashId() const { return m_TargetStateHashId; }
    bool Evaluate(float i_DeltaTime) { return OnEvaluate(i_DeltaTime); }

protected:
    virtual bool OnEvaluate(float i_DeltaTime) = 0;

private:
    std::string m_Id;
    int32_t m_TargetStateHashId;
};

class ZoFSMState {
public:
    explicit ZoFSMState(std::string i_Id) : m_Id(std::move(i_Id)), m_HashId(ZoHashFunctionLibrary::Hash(m_Id)) {}
    virtual ~ZoFSMState() = default;
    const std::string& id() const { return m_Id; }
    int32_t hashId() const { return m_HashId; }
    int transitionsCount() const { return int(m_Transitions.size()); }
    void AddTransition(std::shared_ptr<ZoFSMTransition> i_Transition) {
        if (i_Transition) m_Transitions.push_back(std::move(i_Transition));
    }
    virtual int32_t DoTransitions(float i_DeltaTime); // all are asked, and the last that fires wins
    virtual void OnStateEnter() {}
    virtual void OnStateExit() {}
    virtual void OnUpdate(float) {}

private:
    std::string m_Id;
    int32_t m_HashId;
    std::vector<std::shared_ptr<ZoFSMTransition>> m_Transitions;
};

class ZoFSM {
public:
    explicit ZoFSM(std::string i_Id) : m_Id(std::move(i_Id)) {}
    const std::string& id() const { return m_Id; }
    int statesCount() const { return int(m_States.size()); }
    ZoFSMState* currentState() const { return m_CurrentState; }
    void AddState(std::shared_ptr<ZoFSMState> i_State);
    void SetState(int32_t i_StateId);
    void SetState(const std::string& i_StateId) { SetState(ZoHashFunctionLibrary::Hash(i_StateId)); }
    void Update(float i_DeltaTime);

private:
    std::string m_Id;
    std::vector<std::shared_ptr<ZoFSMState>> m_States;
    ZoFSMState* m_CurrentState = nullptr;
};

} // namespace framework
