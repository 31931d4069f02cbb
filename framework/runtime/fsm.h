// Trees of states. A machine owns named states, and a state is itself a machine, so flows nest; each level has one
// current state or none, and remembers where it came from.
//
//   class MainMenu : public ZoFsmState {
//       std::string startingStateName() const override { return "Hangar"; }
//       void OnInitializeState() override { AddState<Hangar>("Hangar"), AddState<Shop>("Shop"); }
//       void OnEnterState() override { ... }
//   };
//
// Screens never change states: the state that showed them listens and pushes the next. Work that runs beside a state
// hangs on it as a decorator. The state "None" is idleness; nothing stands behind it.
#pragma once

#include "framework/runtime/blackboard.h"
#include "framework/runtime/singleton.h"

#include <map>
#include <string>
#include <vector>

namespace framework {

class ZoFsmState;
class ZoFsmStateDecorator;

enum class TransitionMode : int32_t { Default = 0, ForceClear = 1 };

// Notes of a machine that may be gone: then reads give the default and writes are dropped.
#define ZO_BOARD_ACCESS(Board, In, From)                                                                              \
    bool HasBool##In(const ZoName& k) const { return Board() && Board()->HasBool(k); }                                \
    bool GetBool##From(const ZoName& k, bool d = false) const { return Board() ? Board()->GetBool(k, d) : d; }        \
    void SetBool##In(const ZoName& k, bool v) { if (auto* b = Board()) b->SetBool(k, v); }                            \
    bool HasInt##In(const ZoName& k) const { return Board() && Board()->HasInt(k); }                                  \
    int32_t GetInt##From(const ZoName& k, int32_t d = 0) const { return Board() ? Board()->GetInt(k, d) : d; }        \
    void SetInt##In(const ZoName& k, int32_t v) { if (auto* b = Board()) b->SetInt(k, v); }                           \
    bool HasFloat##In(const ZoName& k) const { return Board() && Board()->HasFloat(k); }                              \
    float GetFloat##From(const ZoName& k, float d = 0) const { return Board() ? Board()->GetFloat(k, d) : d; }        \
    void SetFloat##In(const ZoName& k, float v) { if (auto* b = Board()) b->SetFloat(k, v); }                         \
    bool HasDouble##In(const ZoName& k) const { return Board() && Board()->HasDouble(k); }                            \
    double GetDouble##From(const ZoName& k, double d = 0) const { return Board() ? Board()->GetDouble(k, d) : d; }    \
    void SetDouble##In(const ZoName& k, double v) { if (auto* b = Board()) b->SetDouble(k, v); }                      \
    bool HasString##In(const ZoName& k) const { return Board() && Board()->HasString(k); }                            \
    std::string GetString##From(const ZoName& k, std::string d = {}) const { return Board() ? Board()->GetString(k, d) : d; } \
    void SetString##In(const ZoName& k, std::string v) { if (auto* b = Board()) b->SetString(k, std::move(v)); }      \
    bool HasEnum##In(const ZoName& k) const { return HasInt##In(k); }                                                 \
    template <class E> E GetEnum##From(const ZoName& k, E d = {}) const { return Board() ? Board()->GetEnum(k, d) : d; } \
    template <class E> void SetEnum##In(const ZoName& k, E v) { if (auto* b = Board()) b->SetEnum(k, v); }            \
    bool HasObject##In(const ZoName& k) const { return Board() && Board()->HasObject(k); }                            \
    template <class T> bool TryGet##From(const ZoName& k, T& o, T d = {}) const {                                     \
        o = d;                                                                                                        \
        return Board() && Board()->TryGet(k, o, d);                                                                   \
    }                                                                                                                 \
    template <class T> T Get##From(const ZoName& k, T d = {}) const { return Board() ? Board()->Get(k, d) : d; }      \
    template <class T> void SetObject##In(const ZoName& k, T v) { if (auto* b = Board()) b->SetObject(k, std::move(v)); }

class ZoFsm : public Component {
public:
    static constexpr const char* s_InvalidStateId = "None";

    template <class T>
    T* AddState(const std::string& i_StateName) { return static_cast<T*>(AddState(ClassOf<T>(), i_StateName)); }
    ZoFsmState* AddState(const ClassInfo& i_Class, const std::string& i_StateName);

    void Initialize();
    void Uninitialize();
    void StartFsm();
    void StopFsm();
    void PushState(const std::string& i_StateName, TransitionMode i_Mode = TransitionMode::Default);
    void SwitchState(const std::string& i_StateName, TransitionMode i_Mode = TransitionMode::Default);
    bool PopState();
    void Return(); // done: idle, and the owner is told

    void ClearStack() { m_Stack.clear(); }
    bool IsStackEmpty() const { return m_Stack.empty(); }
    int stackCount() const { return int(m_Stack.size()); }
    std::string GetStackAtIndex(int i_Index) const; // 0 is the oldest

    void Step(float i_DeltaTime);
    void LateStep(float i_DeltaTime);

    ZoBlackboard& blackboard() { return m_Blackboard; }
    ZoFsmState* currentState() const;
    const std::string& currentStateName() const { return m_CurrentStateName; }
    bool bRunning() const { return m_bRunning; }
    bool bInitialized() const { return m_bInitialized; }
    virtual std::string startingStateName() const { return s_InvalidStateId; }
    auto& onReturnedEvent() { return m_OnReturnedEvent.port(); }

    ZO_BOARD_ACCESS(OwnBoard, InBlackboard, FromBlackboard)

protected:
    virtual void OnInitialize() {}
    virtual void OnUninitialize() {}
    virtual void OnStartFsm() {}
    virtual void OnStopFsm() {}
    virtual void OnStep(float) {}
    virtual void OnLateStep(float) {}

private:
    friend class ZoFsmState;
    ZoBlackboard* OwnBoard() const { return const_cast<ZoBlackboard*>(&m_Blackboard); }
    static bool IsValidStateName(const std::string& i_StateName) { return !i_StateName.empty() && i_StateName != s_InvalidStateId; }
    bool RollbackStatck(const std::string& i_StateName);
    void ChangeState(const std::string& i_StateName, TransitionMode i_Mode);

    std::map<std::string, Ref<ZoFsmState>> m_States;
    std::vector<std::string> m_StateIds, m_Stack;
    ZoBlackboard m_Blackboard;
    Ref<ZoFsmState> m_CurrentState;
    std::string m_CurrentStateName;
    bool m_bRunning = false, m_bStarting = false, m_bInitialized = false;
    int m_Changes = 0; // counts changes of state: a hook that causes one makes the outer change stop
    Event<> m_OnReturnedEvent;
};

class ZoFsmState : public ZoFsm {
public:
    ZoFsm* ownerFsm() const { return m_OwnerFsm.get(); }
    void SetOwnerFsm(ZoFsm* i_OwnerFsm) { m_OwnerFsm = i_OwnerFsm; }
    void SetActive(bool i_bActive) { object().SetActive(i_bActive); }

    template <class T>
    T* AddDecorator() {
        T* decorator = object().AddComponent<T>();
        m_Decorators.push_back(decorator);
        return decorator;
    }
    template <class T>
    T* GetDecorator() const {
        for (const auto& decorator : m_Decorators)
            if (T* t = dynamic_cast<T*>(decorator.get())) return t;
        return nullptr;
    }

    auto& onEnterStateEvent() { return m_OnEnterStateEvent.port(); }
    auto& onExitStateEvent() { return m_OnExitStateEvent.port(); }

    ZO_BOARD_ACCESS(OwnerBoard, InOwnerBlackboard, FromOwnerBlackboard)

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    void OnStep(float i_DeltaTime) override;
    void OnLateStep(float i_DeltaTime) override;

    virtual void OnInitializeState() {}
    virtual void OnUnitializeState() {}
    virtual void OnEnterState() {}
    virtual void OnExitState() {}
    virtual void OnStepState(float) {}
    virtual void OnLateStepState(float) {}

private:
    friend class ZoFsm;
    ZoBlackboard* OwnerBoard() const { return m_OwnerFsm ? &m_OwnerFsm->blackboard() : nullptr; }
    void EnterState();
    void ExitState();
    bool IsCurrentOf(int i_Change) const { return !m_OwnerFsm || m_OwnerFsm->m_Changes == i_Change; }
    template <class... P, class... A>
    void ForDecorators(void (ZoFsmStateDecorator::*i_Hook)(P...), A... args);

    Ref<ZoFsm> m_OwnerFsm;
    bool m_bExiting = false;
    std::vector<Ref<ZoFsmStateDecorator>> m_Decorators;
    Event<> m_OnEnterStateEvent, m_OnExitStateEvent;
};

class ZoFsmStateDecorator : public Component {
public:
    // Under this name a decorator pauses and resumes background requests. (The type ZoName is hidden by it in here.)
    std::string ZoName() const { return name(); }
    static bool IsEditor() { return false; }
    static bool IsTest() { return false; }
    static bool IsTestOrEditor() { return false; }

protected:
    friend class ZoFsmState;
    virtual void OnStateInitialized() {}
    virtual void OnStateUninitialized() {}
    virtual void OnStateEnter() {}
    virtual void OnStateExit() {}
    virtual void OnStateStep(float) {}
    virtual void OnStateLateStep(float) {}
};

// Drives the machine on its own object.
class ZoFsmRunner : public Component {
protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

private:
    Ref<ZoFsm> m_Fsm;
};

} // namespace framework
