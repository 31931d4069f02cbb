#include "apps/server/hosting.h"

#include "backend/hosting/backend_host.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/web/web.h"
#include "framework/backend/hosted_backend.h"

using namespace engine;

HostedMatches::HostedMatches(const std::string& i_Host, std::string i_Secret, std::string i_Place, std::string i_Name)
    : m_Address(framework::HostedBackend::BaseAddress(i_Host)),
      m_Secret(std::move(i_Secret)),
      m_Place(std::move(i_Place)),
      m_Name(std::move(i_Name)) {}
HostedMatches::~HostedMatches() {
    Stop();
}
void HostedMatches::Stop() {
    if (std::exchange(m_bLooks, false)) Loop::On(FrameSlot::Network).Unsubscribe(this, &HostedMatches::Look);
}

std::shared_ptr<WebRequest> HostedMatches::Post(const char* i_Action, const Json& i_Request) const {
    return Web::Post(m_Address + (backend::BackendHost::c_ServerFolder + 1) + i_Action, i_Request.Write(),
                     {{backend::BackendHost::c_SecretHeader, m_Secret}});
}

bool HostedMatches::ProcessReady(int i_Port, Callbacks i_Callbacks) {
    m_Port = i_Port;
    m_Callbacks = std::move(i_Callbacks);
    m_Question = Post("ready", Json::Object({{"place", m_Place}, {"name", m_Name}, {"port", m_Port}}));
    if (!std::exchange(m_bLooks, true)) Loop::On(FrameSlot::Network, this, &HostedMatches::Look);
    return true;
}
void HostedMatches::Look() {
    if (m_Question && m_Question->bDone) OnAnswer(*std::exchange(m_Question, nullptr));
    // The players wait for this word. A host who has begun anew meanwhile takes it, too.
    if (m_Activation && m_Activation->bDone && !std::exchange(m_Activation, nullptr)->IsGood() &&
        Clock::unscaledTime - m_ActiveSince < 10)
        m_Activation = Post("active", Json::Object({{"id", m_GameSession}}));
}
void HostedMatches::OnAnswer(const WebRequest& i_Request) {
    Json session;
    if (!i_Request.IsGood() || !Json::TryParse(i_Request.bytes(), session)) {
        Log::Warning("The host is gone ({}), and nobody needs this server any more", i_Request.error);
        if (m_Callbacks.onProcessTerminate) m_Callbacks.onProcessTerminate();
        return;
    }
    if (!session.Has("id")) return void(ProcessReady(m_Port, std::move(m_Callbacks))); // nothing yet
    m_GameSession = session["id"].AsText();
    m_Expected.clear();
    for (const Json& player : session["playerSessions"].elements())
        m_Expected.push_back({player["id"].AsText(), player["playerId"].AsText()});
    if (m_Callbacks.onStartGameSession)
        m_Callbacks.onStartGameSession({m_GameSession, session["matchmakerData"].AsText()});
}

bool HostedMatches::ActivateGameSession() {
    if (m_GameSession.empty()) return false;
    m_ActiveSince = Clock::unscaledTime;
    m_Activation = Post("active", Json::Object({{"id", m_GameSession}}));
    return true;
}
bool HostedMatches::AcceptPlayerSession(const std::string& i_SessionId, const std::string& i_PlayerId) {
    for (Expected& expected : m_Expected) {
        if (i_SessionId.empty() || expected.session != i_SessionId || expected.player != i_PlayerId) continue;
        if (!std::exchange(expected.bCame, true)) // else he would have to wait for his next match
            m_Arrivals.push_back(Post("came", Json::Object({{"playerId", i_PlayerId}})));
        return true;
    }
    return false;
}
void HostedMatches::RemovePlayerSession(const std::string& i_SessionId) {
    std::erase_if(m_Expected, [&](const Expected& expected) { return expected.session == i_SessionId; });
}
bool HostedMatches::DescribePlayerSessions(const std::string& i_GameSessionId, std::vector<PlayerSession>& o_Sessions) {
    constexpr double c_LongestWay = 60; // s from the menu into the match
    if (i_GameSessionId != m_GameSession) return false;
    const bool bLate = Clock::unscaledTime - m_ActiveSince > c_LongestWay;
    o_Sessions.clear();
    for (const Expected& expected : m_Expected) o_Sessions.push_back({expected.session, bLate && !expected.bCame});
    return true;
}
bool HostedMatches::ProcessEnding() {
    Stop();
    return true;
}
