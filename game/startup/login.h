// From nobody to a player with everything loaded: account, title data, the player's documents, the clock. Screens may show
// where it stands, and what went wrong; asking again begins where it stopped.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "framework/backend/client.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

class Login : public Component {
public:
    enum class Step : int32_t { Account, TitleData, Patches, Player, Time, Activities, Done };
    // Makes what talks to the backend, and the object that logs in. It outlives all scenes.
    static Login& Begin(std::shared_ptr<BackendTransport> i_Backend);
    Step step() const { return m_Step; }
    bool IsDone() const { return m_Step == Step::Done; }
    const std::string& error() const { return m_Error; } // empty while all goes well
    void Retry();
    auto& onDone() { return m_OnDone.port(); }
    auto& onFailed() { return m_OnFailed.port(); }

protected:
    void OnStart() override { Retry(); }

private:
    Routine Run();
    bool Fail(const std::string& i_What, const PlayFabErrorPtr& i_Error);
    RoutineHandle m_Routine;
    Step m_Step = Step::Account;
    std::string m_Error;
    Event<> m_OnDone;
    Event<const std::string&> m_OnFailed;
};

} // namespace game
