// A state machine over an enumeration, for a component whose handlers are its own methods, bound by name:
//
//   class Session : public Component {
//       static auto FsmHandlers() {
//           return HandlerTable<Session>{{"Connecting_Enter", &Session::Connecting_Enter},     // void or Routine
//                                        {"Connecting_Update", &Session::Connecting_Update}};
//       }
//   };
//   m_Fsm = ZoEnumStateMachine<State>::Initialize(this, State::Connecting);
//
// The text before the first "_" names the state; Enter, Exit, Finally, Update, LateUpdate, FixedUpdate or OnGUI follow.
// Entering and leaving may be routines: while one runs the machine is in transition, a request made meanwhile redirects
// it (during an exit) or waits for its end (during an entry, the latest wins), and no frame handler runs.
#pragma once

#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "engine/text/enum.h"
#include "engine/text/errors.h"
#include "framework/core/namespace.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace framework {

template <class Owner>
struct Handler {
    std::string name;
    std::function<void(Owner&)> call;
    std::function<Routine(Owner&)> routine; // instead of the call

    Handler(const char* i_Name, void (Owner::*i_Method)()) : name(i_Name), call(i_Method) {}
    Handler(const char* i_Name, Routine (Owner::*i_Method)()) : name(i_Name), routine(i_Method) {}
};
template <class Owner>
using HandlerTable = std::vector<Handler<Owner>>;

struct ZoEnumStateMapping {
    std::optional<int64_t> state; // none: the mapping before the first change
    std::function<void()> EnterCall, ExitCall, Finally, FixedUpdate, Update, LateUpdate, OnGUI;
    std::function<Routine()> EnterRoutine, ExitRoutine;
    bool hasEnterRoutine() const { return bool(EnterRoutine); }
    bool hasExitRoutine() const { return bool(ExitRoutine); }
};

// What all machines do alike, whatever their enumeration.
class ZoEnumStateMachineBase : public Tracked {
public:
    Component* component() const { return m_Component.get(); }
    const ZoEnumStateMapping& currentStateMapping() const { return *m_CurrentState; }
    bool isInTransition() const { return m_Transitions > 0; }

protected:
    friend class ZoEnumStateMachineRunner;
    void Bind(const std::string& i_Name, std::function<void()> i_Call, std::function<Routine()> i_Routine);
    void ChangeToNewState(int64_t i_State);
    Routine ChangeToNewStateRoutine(ZoEnumStateMapping* i_Next);
    Routine WaitForPreviousTransition(int64_t i_State);
    virtual void RaiseChanged() = 0;
    virtual std::string StateName(int64_t i_State) const = 0;
    static std::string Failure(const std::string& i_State);

    struct Transition;

    Ref<Component> m_Component, m_StateMachineRunner;
    std::map<int64_t, std::unique_ptr<ZoEnumStateMapping>> m_StateLookup;
    std::map<std::string, int64_t> m_StatesByName;
    ZoEnumStateMapping m_None;
    ZoEnumStateMapping *m_PrevState = nullptr, *m_CurrentState = &m_None, *m_DestinationState = nullptr;
    int m_Transitions = 0; // routines under way: a handler may begin another while the outer one ends
    enum class Running { None, Exit, Enter } m_Running = Running::None;
    RoutineHandle m_QueuedChange;
};

// Drives the machines of its object's components.
class ZoEnumStateMachineRunner : public Component {
public:
    void Add(std::shared_ptr<ZoEnumStateMachineBase> i_Machine) { m_StateMachineList.push_back(std::move(i_Machine)); }

protected:
    void OnFixedTick() override { Pass(&ZoEnumStateMapping::FixedUpdate); }
    void OnUpdate() override { Pass(&ZoEnumStateMapping::Update); }
    void OnLateUpdate() override { Pass(&ZoEnumStateMapping::LateUpdate); }
    void OnGuiPass() override { Pass(&ZoEnumStateMapping::OnGUI); }

private:
    void Pass(std::function<void()> ZoEnumStateMapping::*i_Handler);
    std::vector<std::shared_ptr<ZoEnumStateMachineBase>> m_StateMachineList;
};

template <class T>
class ZoEnumStateMachine final : public ZoEnumStateMachineBase {
public:
    template <class Owner>
    static std::shared_ptr<ZoEnumStateMachine> Initialize(Owner* i_Component) {
        auto* runner = i_Component->object().template GetOrAddComponent<ZoEnumStateMachineRunner>();
        auto machine = std::make_shared<ZoEnumStateMachine>();
        auto names = EnumNames(T{});
        if (names.empty()) throw ArgumentError("Enum provided to Initialize must have at least 1 visible definition.");
        machine->m_Component = i_Component;
        machine->m_StateMachineRunner = runner;
        for (const EnumName& name : names) {
            auto [it, bNew] = machine->m_StateLookup.emplace(name.value, std::make_unique<ZoEnumStateMapping>());
            if (!bNew) throw ArgumentError("two states share one value: " + std::string(name.name));
            it->second->state = name.value;
            machine->m_StatesByName[std::string(name.name)] = name.value;
        }
        for (const auto& handler : Owner::FsmHandlers())
            machine->Bind(
                handler.name,
                handler.call ? std::function<void()>([i_Component, call = handler.call] { call(*i_Component); })
                             : std::function<void()>(),
                handler.routine
                    ? std::function<Routine()>([i_Component, call = handler.routine] { return call(*i_Component); })
                    : std::function<Routine()>());
        runner->Add(machine);
        return machine;
    }
    template <class Owner>
    static std::shared_ptr<ZoEnumStateMachine> Initialize(Owner* i_Component, T i_StartState) {
        auto machine = Initialize(i_Component);
        machine->ChangeState(i_StartState);
        return machine;
    }

    void ChangeState(T i_NewState) { ChangeToNewState(int64_t(i_NewState)); }
    T currentState() const { return T(m_CurrentState->state.value_or(0)); }
    T prevState() const { return T(m_PrevState ? m_PrevState->state.value_or(0) : 0); }
    auto& onStateChanged() { return m_OnStateChanged.port(); }

private:
    void RaiseChanged() override { m_OnStateChanged.Raise(currentState()); }
    std::string StateName(int64_t i_State) const override { return NameOf(T(i_State)); }
    Event<T> m_OnStateChanged;
};

} // namespace framework
