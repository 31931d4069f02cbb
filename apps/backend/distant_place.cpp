#include "apps/backend/distant_place.h"

#include "backend/hosting/backend_host.h"
#include "engine/text/log.h"
#include "engine/web/web.h"
#include "framework/backend/hosted_backend.h"

using namespace engine;
using backend::BackendHost;

DistantPlace::DistantPlace(MatchServers::Settings i_Servers, backend::Place i_Place)
    : m_Settings(std::move(i_Servers)),
      m_Place(std::move(i_Place)),
      m_Beacon(m_Place.beacon, false),
      m_Servers(m_Settings) {
    m_Place.beacon = m_Beacon.port();
}

bool DistantPlace::Step(double i_Now) {
    if (m_Question && m_Question->bDone && !OnAnswer(*std::exchange(m_Question, nullptr))) return false;
    if (m_bKnown) m_Servers.Step(i_Now); // else new ones would find nobody
    // What has changed is told at once: he gives no match to a server that he has not heard of.
    constexpr double c_Pause = 1; // s
    if (!m_Question && (i_Now - m_Asked >= c_Pause || (m_bKnown && m_Servers.names() != m_Place.servers)))
        Report(i_Now);
    return true;
}

void DistantPlace::Report(double i_Now) {
    constexpr double c_Patience = 3; // s
    m_Asked = i_Now;
    m_Place.servers = m_Servers.names();
    const std::string address = framework::HostedBackend::BaseAddress(m_Settings.host);
    m_Question = Web::Post(address + (BackendHost::c_ServerFolder + 1) + "place", m_Place.Write().Write(),
                           {{BackendHost::c_SecretHeader, m_Settings.secret}}, c_Patience);
}

bool DistantPlace::OnAnswer(const WebRequest& i_Request) {
    // At first that is a mistake of whoever started this; later the host has changed, or the way to him, and it may pass.
    if (!m_bAccepted && i_Request.status == 403) Log::Error("{} knows another word than this place", m_Settings.host);
    if (!m_bAccepted && i_Request.status == 409)
        Log::Error("{} has another place called {}", m_Settings.host, m_Place.name);
    if (!m_bAccepted && (i_Request.status == 403 || i_Request.status == 409)) return false;
    Json answer;
    const bool bGood = i_Request.IsGood() && Json::TryParse(i_Request.bytes(), answer);
    if (!bGood && !std::exchange(m_bWarned, true))
        Log::Warning("{} does not answer ({}). This place goes on asking.", m_Settings.host, i_Request.error);
    if (bGood && !m_bKnown) Log::Info("{} leads matches for {}", m_Place.name, m_Settings.host);
    m_bKnown = bGood;
    m_bAccepted |= bGood;
    m_bWarned &= !bGood;
    std::vector<std::string> taken;
    for (const Json& server : answer["taken"].elements()) taken.push_back(server.AsText());
    m_Servers.HaveMatch(taken);
    return true;
}
