// Trees of states. A machine owns named states, and a state is itself a machine, so flows nest; each level has one
// current state or none, and remembers where it came from.
//
//   class MainMenu : public ZoFsmState {
//       std::string startingStateName() const override { return "Hangar"; }
//       void OnInitializeState() override {
//           AddState<Hangar>("Hangar");
//           AddState<Shop>("Shop");
//       }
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

// A machine's own notes, and in a state those of its owner, for Bool, Int, Float, Double, String and Enum alike:
//   HasIntInBlackboard       TryGetIntFromBlackboard       GetIntFromBlackboard       SetIntInBlackboard
//   HasIntInOwnerBlackboard  TryGetIntFromOwnerBlackboard  GetIntFromOwnerBlackboard  SetIntInOwnerBlackboard
// and for anything else GetFromBlackboard<T>, SetObjectInBlackboard. Without an owner reads give the default.
#define ZO_BOARD_KIND(Kind, V, Board, In, From)                      \
    bool Has##Kind##In(const ZoName& k) const {                      \
        return Board() && Board()->Has##Kind(k);                     \
    }                                                                \
    bool TryGet##Kind##From(const ZoName& k, V& o, V d = {}) const { \
        o = d;                                                       \
        return Board() && Board()->TryGet##Kind(k, o, d);            \
    }                                                                \
    V Get##Kind##From(const ZoName& k, V d = {}) const {             \
        return Board() ? Board()->Get##Kind(k, std::move(d)) : d;    \
    }                                                                \
    void Set##Kind##In(const ZoName& k, V v) {                       \
        if (auto* b = Board()) b->Set##Kind(k, std::move(v));        \
    }
#define ZO_BOARD_ACCESS(Board, In, From)                         \
    ZO_BOARD_KIND(Bool, bool, Board, In, From)                   \
    ZO_BOARD_KIND(Int, int32_t, Board, In, From)                 \
    ZO_BOARD_KIND(Float, float, Board, In, From)                 \
    ZO_BOARD_KIND(Double, double, Board, In, From)               \
    ZO_BOARD_KIND(String, std::string, Board, In, From)          \
    bool HasEnum##In(const ZoName& k) const {                    \
        return HasInt##In(k);                                    \
    }                                                            \
    template <class E>                                           \
    bool TryGetEnum##In(const ZoName& k, E& o, E d = {}) const { \
        o = d;                                                   \
        return Board() && Board()->TryGetEnum(k, o, d);          \
    }                                                            \
    template <class E>                                           \
    E GetEnum##From(const ZoName& k, E d = {}) const {           \
        return Board() ? Board()->GetEnum(k, d) : d;             \
    }                                                            \
    template <class E>                                           \
    void SetEnum##In(const ZoName& k, E v) {                     \
        if (auto* b = Board()) b->SetEnum(k, v);                 \
    }                                                            \
    bool HasObject##In(const ZoName& k) const {                  \
        return Board() && Board()->HasObject(k);                 \
    }                                                            \
    template <class T>                                           \
    bool TryGet##From(const ZoName& k, T& o, T d = {}) const {   \
        o = d;                                                   \
        return Board() && Board()->TryGet(k, o, d);              \
    }                                                            \
    template <class T>                                           \
    T Get##From(const ZoName& k, T d = {}) const {               \
        return Board() ? Board()->Get(k, d) : d;                 \
    }                                                            \
    template <class T>                                           \
    void SetObject##In(const ZoName& k, T v) {                   \
        if (auto* b = Board()) b->SetObject(k, std::move(v));    \
    }

class ZoFsm : public Component {
public:
    static constexpr const char* s_InvalidStateId = "None";

    template <class T>
    T* AddState(const std::string& i_StateName) {
        static_assert(std::is_base_of_v<ZoFsmState, T>);
        return static_cast<T*>(AddState(ClassOf<T>(), i_StateName));
    }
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
    static bool IsValidStateName(const std::string& i_StateName) {
        return !i_StateName.empty() && i_StateName != s_InvalidStateId;
    }
    bool RollbackStatck(const std::string& i_StateName);
    void ChangeState(const std::string& i_StateName, TransitionMode i_Mode);

    Ref<ZoFsmState> m_CurrentState; // this and the flags are read in every frame: they lie in front
    bool m_bRunning = false, m_bStarting = false, m_bInitialized = false;
    std::map<std::string, Ref<ZoFsmState>> m_States;
    std::vector<std::string> m_StateIds, m_Stack;
    ZoBlackboard m_Blackboard;
    std::string m_CurrentStateName;
    int m_Changes = 0, m_Starts = 0; // a hook that causes another change or start ends the outer one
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
    virtual void OnUninitializeState() {}
    virtual void OnEnterState() {}
    virtual void OnExitState() {}
    virtual void OnStepState(float) {}
    virtual void OnLateStepState(float) {}

private:
    friend class ZoFsm;
    ZoBlackboard* OwnerBoard() const { return m_OwnerFsm ? &m_OwnerFsm->blackboard() : nullptr; }
    void EnterState();
    void ExitState();
    template <class F>
    void ForDecorators(F i_Call); // those that are there now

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
