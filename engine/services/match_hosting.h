// Whoever runs match servers for others: he starts the process, brings it a game session with its players, and replaces it
// when it ends. The stand-in hosts nothing, so a server without a host stands alone.
//
//   MatchHosting& hosting = Services::Get<MatchHosting>();
//   if (hosting.Initialize()) hosting.ProcessReady(port, {.onStartGameSession = ..., .onProcessTerminate = ...});
//
// All of it on the main thread; the callbacks come between frames.
#pragma once

#include "engine/services/services.h"

namespace engine {

class MatchHosting : public Service {
public:
    struct GameSession {
        std::string id, matchmakerData; // who meets whom, as JSON
    };
    struct PlayerSession {
        std::string id;
        bool bTimedOut = false;
    };
    struct Callbacks {
        std::function<void(const GameSession&)> onStartGameSession;
        std::function<void()> onProcessTerminate;
    };
    // Each answers whether it worked.
    virtual bool Initialize() { return false; }
    virtual bool ProcessReady(int /*i_Port*/, Callbacks) { return false; }
    virtual bool ActivateGameSession() { return false; }
    virtual bool AcceptPlayerSession(const std::string& /*i_SessionId*/, const std::string& /*i_PlayerId*/) {
        return false;
    }
    virtual void RemovePlayerSession(const std::string& /*i_SessionId*/) {}
    virtual bool DescribePlayerSessions(const std::string& /*i_GameSessionId*/, std::vector<PlayerSession>&) {
        return false;
    }
    virtual bool ProcessEnding() { return false; }
};

} // namespace engine
