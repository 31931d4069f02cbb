// Components whose states are an enumeration and whose handlers are their own methods. They rest in the zero state
// until StartFSM, and return to it when their flow ends.
#pragma once

#include "framework/runtime/enum_state_machine.h"

namespace framework {

class ZoRunnableCodeFSM : public Component {
public:
    virtual void StartFSM() = 0;
    auto& fsmReturnedEvent() { return m_FsmReturnedEvent.port(); }

protected:
    Event<> m_FsmReturnedEvent;
};

// Self is the deriving class: it lists its handlers in FsmHandlers().
template <class T, class Self>
class ZoBaseCodeFSM : public ZoRunnableCodeFSM {
public:
    ZoEnumStateMachine<T>& fsm() {
        if (!m_Fsm) throw MissingReference(); // its object has never been active
        return *m_Fsm;
    }
    void StartFSM() override {
        OnFSMBeforeStart();
        fsm().ChangeState(startingState());
        OnFSMStarted();
    }
    void Return() {
        OnFSMBeforeReturn();
        fsm().ChangeState(T{});
        OnFSMReturn();
        m_FsmReturnedEvent.Raise();
    }

protected:
    void OnCreated() override { m_Fsm = ZoEnumStateMachine<T>::Initialize(static_cast<Self*>(this), T{}); }
    virtual T startingState() const = 0;
    virtual void OnFSMBeforeStart() {}
    virtual void OnFSMStarted() {}
    virtual void OnFSMBeforeReturn() {}
    virtual void OnFSMReturn() {}

    std::shared_ptr<ZoEnumStateMachine<T>> m_Fsm;
};

template <class T>
class ZoCodeFSMStateStack {
public:
    int elementCount() const { return int(m_Stack.size()); }
    void Push(T i_State, bool i_RemoveOtherOccurrences = false) {
        if (i_RemoveOtherOccurrences) std::erase(m_Stack, i_State);
        m_Stack.push_back(i_State);
    }
    T Pop() {
        if (m_Stack.empty()) return T{};
        T top = m_Stack.back();
        m_Stack.pop_back();
        return top;
    }
    void Clear() { m_Stack.clear(); }

private:
    std::vector<T> m_Stack;
};

} // namespace framework
