// A small flat state machine of plain objects: after each update the current state asks its transitions where to go.
#pragma once

#include "framework/core/name.h"

#include <memory>
#include <string>
#include <vector>

namespace framework {

// A condition paired with the hash of the state it leads to. Subclasses supply the condition in
// OnEvaluate; the owning state reads the target only when it holds.
class ZoFSMTransition {
public:
    // An empty target is kept as s_INVALID instead of being hashed, and Update takes that value as
    // a wish to stay.
    ZoFSMTransition(std::string i_Id, const std::string& i_TargetStateId)
        : m_Id(std::move(i_Id)),
          m_TargetStateHashId(i_TargetStateId.empty() ? ZoHashFunctionLibrary::s_INVALID
                                                      : ZoHashFunctionLibrary::Hash(i_TargetStateId)) {}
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
    // The hash is taken from m_Id because i_Id has already been moved from. This relies on m_Id
    // being declared before m_HashId.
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
    // Hashes the name just as the state's constructor does, so a state is found by the name it was
    // built with.
    void SetState(const std::string& i_StateId) { SetState(ZoHashFunctionLibrary::Hash(i_StateId)); }
    void Update(float i_DeltaTime);

private:
    std::string m_Id;
    // No two entries share a hash: AddState drops the later one without a word. States are added
    // but not removed, which keeps the plain pointer in m_CurrentState valid.
    std::vector<std::shared_ptr<ZoFSMState>> m_States;
    ZoFSMState* m_CurrentState = nullptr;
};

} // namespace framework
