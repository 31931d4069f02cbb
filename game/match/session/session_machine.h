// SessionMachine is what both machines of a match's session share. Each of their states is one routine, which says
// where to go next when its work is done; leaving a state stops its routine. A change takes effect in the next frame,
// so nothing changes states from inside.
//
//   Routine GameFsmClient::Connecting() {
//       ...
//       Go(ClientGameState::Authenticating);
//   }
#pragma once

#include "framework/runtime/code_fsm.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/network/network_machine.h"

#include <optional>

namespace game {

template <class T, class Self>
class SessionMachine : public ZoBaseCodeFSM<T, Self>, public IZoTimeScaleProvider {
public:
    T fsmState() const { return this->m_Fsm ? this->m_Fsm->currentState() : T{}; }
    bool bIsInTransition() const { return m_Next.has_value(); }

    static HandlerTable<Self> FsmHandlers() {
        HandlerTable<Self> table;
        for (const EnumName& state : EnumNames(T{})) {
            table.emplace_back((std::string(state.name) + "_Enter").c_str(), &SessionMachine::BeginState);
            table.emplace_back((std::string(state.name) + "_Exit").c_str(), &SessionMachine::EndState);
        }
        return table;
    }

protected:
    virtual Routine WorkOf(T i_State) = 0;
    void Go(T i_Next) { m_Next = i_Next; }

    void OnEnabled() override { ZoTimeScaleManager::RegisterProviderMain(this); }
    void OnDisabled() override { ZoTimeScaleManager::UnregisterProviderMain(this); }
    void OnStart() override { this->StartFSM(); }
    void OnUpdate() override {
        if (m_Next) this->fsm().ChangeState(*std::exchange(m_Next, {}));
    }

private:
    void BeginState() {
        const T state = fsmState();
        if (state == T{}) return;
        Log::Info("[{}] Enter to {}", Self::c_Name, NameOf(state));
        this->StartRoutine(WorkOf(state), m_Work);
    }
    void EndState() { m_Work.Stop(); }
    std::optional<T> m_Next;
    RoutineHandle m_Work;
};

} // namespace game
