/*
 * Takes a player from login through matchmaking into a match: m_Line asks the host over HTTP,
 * m_Match speaks to the match server. Search gets the ticket that Step then looks up until a port
 * comes back.
 */
#include "apps/siege/pilot.h"

#include "engine/text/household.h"
#include "engine/time/clock.h"

using namespace engine;

Pilot::Pilot(int i_HostPort, const std::string& i_Address, const std::string& i_Name, Json i_Latencies)
    : m_Line(i_HostPort, i_Address), m_Address(i_Address), m_Latencies(std::move(i_Latencies)) {
    m_Line.Login(i_Name);
}
void Pilot::Search() {
    // Without a match IsFlying is false, and Step starts asking again.
    m_Match = nullptr;
    const Json search = Json::Object({{"gameModeId", "gm_totaldefense"}, {"pvp", false}, {"latencies", m_Latencies}});
    m_Ticket = m_Line.Ask("AwsStartMatchmaking", search)["ticketId"].AsText();
}
void Pilot::Step() {
    // Ask blocks until the host answers, so it is not called at every step.
    if (!m_Match && Clock::realtime() - m_Asked > 0.5) LookForMatch();
    if (!m_Match) return;
    m_Match->Service();
    m_Match->Greet();
    if (IsFlying()) m_Match->AskForTime();
}
void Pilot::LookForMatch() {
    m_Asked = Clock::realtime();
    const Json answer = m_Line.Ask("AwsDescribeMatchmaking", Json::Object({{"ticketId", m_Ticket}}));
    const Json found = answer["awsResponse"]["TicketList"][0]["GameSessionConnectionInfo"];
    m_Port = found["Port"].AsInt();
    if (!m_Port) return;
    m_Server = found["IpAddress"].AsText();
    m_Match = std::make_unique<Visitor>(IsLongAddress(m_Server) ? m_Server : m_Address, m_Port, m_Line.id(),
                                        found["MatchedPlayerSessions"][0]["PlayerSessionId"].AsText());
}
