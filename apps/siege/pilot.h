// An honest player: presses the battle button, waits, and goes where he is sent.
#pragma once

#include "apps/siege/stranger.h"
#include "apps/siege/visitor.h"

#include <memory>

class Pilot {
public:
    // The address as that of a stranger. The latencies are what he has measured to each place.
    Pilot(int i_HostPort, const std::string& i_Address, const std::string& i_Name,
          engine::Json i_Latencies = engine::Json::Array());
    void Search();
    void Step(); // again and again
    bool IsFlying() const { return m_Match && m_Match->HasSeenStart() && !m_Match->IsThrownOut(); }
    const std::string& id() const { return m_Line.id(); }
    const std::string& server() const { return m_Server; } // the address of his match
    int port() const { return m_Port; }
    double slowestAnswer() const { return m_Match->slowestAnswer(); }
    int answers() const { return m_Match->answers(); }
    void ForgetAnswers() { m_Match->ForgetAnswers(); }

private:
    void LookForMatch();
    Stranger m_Line;
    std::string m_Address, m_Ticket, m_Server;
    engine::Json m_Latencies;
    int m_Port = 0;
    double m_Asked = 0;
    std::unique_ptr<Visitor> m_Match;
};
