// This server as one of those that a host keeps ready (apps/backend): it asks him for a match, and knows from then on who may
// take part, so that no question is open while the match runs.
#pragma once

#include "engine/services/match_hosting.h"

namespace engine {
class WebRequest;
}

class HostedMatches : public engine::MatchHosting {
public:
    // The host's address as HostedBackend takes it, and the word that he gave this server.
    HostedMatches(const std::string& i_Host, std::string i_Secret, std::string i_Place, std::string i_Name);
    ~HostedMatches() override;
    bool Initialize() override { return !m_Secret.empty(); }
    bool ProcessReady(int i_Port, Callbacks i_Callbacks) override;
    bool ActivateGameSession() override;
    bool AcceptPlayerSession(const std::string& i_SessionId, const std::string& i_PlayerId) override;
    void RemovePlayerSession(const std::string& i_SessionId) override;
    bool DescribePlayerSessions(const std::string& i_GameSessionId, std::vector<PlayerSession>& o_Sessions) override;
    bool ProcessEnding() override;

private:
    struct Expected {
        std::string session, player;
        bool bCame = false;
    };
    std::shared_ptr<engine::WebRequest> Post(const char* i_Action, const engine::Json& i_Request) const;
    void Look();
    void Stop();
    void OnAnswer(const engine::WebRequest& i_Request);

    std::string m_Address, m_Secret, m_Place, m_Name, m_GameSession;
    int m_Port = 0;
    Callbacks m_Callbacks;
    std::vector<Expected> m_Expected;
    std::shared_ptr<engine::WebRequest> m_Question, m_Activation;
    std::vector<std::shared_ptr<engine::WebRequest>> m_Arrivals; // that the host hears of
    double m_ActiveSince = 0;
    bool m_bLooks = false;
};
