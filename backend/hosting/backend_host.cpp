/*
 * Sorts each HTTP question by its path to one of four answers: the proof of who the host is, a
 * player's call, a match server's message, or a file. Calls go to the backend, which holds a
 * pointer to the same Matchmaking object that the match servers' messages change, so the two sides
 * meet there. Each round of Work takes questions first, then lets the matchmaking step on, and
 * last writes what came of it back into the backend's player data and documents.
 */
#include "backend/hosting/backend_host.h"

#include "backend/hosting/host_commands.h"
#include "engine/text/digest.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/web/web.h"
#include "framework/backend/host_proof.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/static_configuration.h"
#include "game/meta/match/safe_match.h"
#include "game/titledata/match/matchmaking.h"

#include <arpa/inet.h>

#include <cstring>

namespace backend {

using framework::HostedBackend;
namespace HostProof = framework::HostProof;

// Members are built in the order of the header, not of this list. m_Server comes last there, so
// its handlers find the others ready, and it is the first to be destroyed. m_OwnPlaces is taken
// before Work first replaces that document.
BackendHost::BackendHost(EmbeddedBackend& io_Backend, Settings i_Settings)
    : m_Backend(io_Backend),
      m_Settings(std::move(i_Settings)),
      m_OwnPlaces(io_Backend.content().Document(game::PTD_AwsGameLiftSetup::c_Key)),
      m_Matchmaking(io_Backend.content()),
      m_Server(m_Settings.port, [this](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
          // The proof lies inside the call folder, so it must be compared before the prefix;
          // otherwise it would go to the backend as an ordinary call.
          if (i_Question.path == std::string(HostedBackend::c_CallFolder) + HostProof::c_Call)
              AnswerProof(i_Question, i_Reply);
          else if (i_Question.path.starts_with(HostedBackend::c_CallFolder))
              AnswerCall(i_Question, i_Reply);
          else if (i_Question.path.starts_with(c_ServerFolder))
              AnswerServer(i_Question, i_Reply);
          else
              ServeFile(i_Question.path, i_Reply);
      }) {
    // This machine is a place like those that report over the network, under the reserved name
    // c_Home. AnswerServer refuses that name to others.
    m_Matchmaking.Hear({.name = Places::c_Home, .addresses = m_Settings.publicAddresses});
    io_Backend.SetMatchmaking(&m_Matchmaking);
    io_Backend.SetServerSecret(m_Settings.serverSecret);
    io_Backend.ServeContent(m_Settings.bundlesFolder);
}
BackendHost::~BackendHost() {
    // The backend outlives the host and may get another one later, so it must not keep a pointer
    // to a member that is about to go.
    m_Backend.SetMatchmaking(nullptr);
}

// Falls back to default coordinates both when home has no coords and when the document does not
// list home at all.
game::GeoMapCoord BackendHost::where() const {
    for (const auto& location : m_Backend.content().Get<game::PTD_AwsGameLiftSetup>().locations)
        if (location.id == Places::c_Home) return location.coords.value_or(game::GeoMapCoord());
    return {};
}

// The order matters: a question answered in this round already counts in the Step after it, and
// changes to the places from both are told in the same round.
void BackendHost::Work(int i_Milliseconds) {
    m_Server.Work(i_Milliseconds);
    m_Matchmaking.Step(Clock::realtime());
    // The try stands inside the loop, so a failure costs one player's change only. TakeAbsent has
    // handed the names over by then, and this loop does not try a failed one again.
    for (const std::string& player : m_Matchmaking.TakeAbsent()) try { // others have waited for him in vain
            m_Backend.ChangePlayer(player,
                                   [](game::PlayerState& p) { game::SafeMatchUtility::AddForcedOfflineBattles(1, p); });
        } catch (const std::exception& error) { // such as a full disk: the others play on
            Log::Exception(error, "a player who did not come");
        }
    // The exchange stores the new count and yields the old one, so the document is rewritten only
    // in rounds in which the places changed. It is built from m_OwnPlaces each time, not from the
    // previous result.
    if (std::exchange(m_PlacesTold, m_Matchmaking.places.changes()) != m_Matchmaking.places.changes())
        m_Backend.ChangeDocument(game::PTD_AwsGameLiftSetup::c_Key, m_Matchmaking.places.Document(m_OwnPlaces));
}

// A new player costs some pages of the disk, for ever: a household that keeps on bringing them has to wait.
bool BackendHost::MayBringNewcomers(const WebServer::Question& i_Question) {
    // Match servers have accounts, too.
    return m_Server.IsTrusted(i_Question.Asker()) ||
           !m_Newcomers.IsReached(i_Question.Asker(), int64_t(Clock::realtime()));
}

// Text that is no numeric address, such as a host name, counts as not of home.
static bool IsOfHome(const std::string& i_Address) { // or of an office: the same numbers are in use everywhere
    in_addr address{};
    in6_addr longer{};
    // The mask leaves the last bit of the first byte open, so fc and fd both match: the unique
    // local addresses fc00::/7.
    if (inet_pton(AF_INET6, i_Address.c_str(), &longer) == 1)
        return (longer.s6_addr[0] & 0xfe) == 0xfc || IN6_IS_ADDR_LINKLOCAL(&longer) || IN6_IS_ADDR_LOOPBACK(&longer);
    if (inet_pton(AF_INET, i_Address.c_str(), &address) != 1) return false;
    // In host order the leading bits can be compared by shifting.
    const uint32_t number = ntohl(address.s_addr);
    return number >> 24 == 10 || number >> 24 == 127 || number >> 20 == 0xac1 || number >> 16 == 0xc0a8 ||
           number >> 16 == 0xa9fe || number >> 22 == 0x191;
}
// Only under addresses that are surely his: somebody else might have the same one in another house.
void BackendHost::AnswerProof(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply) {
    std::vector<std::string> addresses = m_Settings.publicAddresses;
    const std::string reached = i_Question.Address();
    if (!i_Question.IsForwarded() && (!IsOfHome(reached) || IsOfHome(i_Question.Asker()))) addresses.push_back(reached);
    Json request;
    Json::TryParse(i_Question.body, request);
    i_Reply({200, HostedBackend::Write(HostProof::Answer(request, m_Backend.HostKey(), addresses), nullptr)});
}

void BackendHost::AnswerCall(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply) {
    using framework::PlayFabErrorCode;
    const std::string asker = i_Question.Asker();
    bool bFull = false;
    // Refers to locals of this function, so the backend has to call it before AnswerCall returns.
    auto answer = [&](const Json& i_Result, framework::PlayFabErrorPtr i_Error) {
        // Only accounts that were really made count towards the limit, not logins or failed
        // attempts.
        if (i_Result["NewlyCreated"].AsBool()) m_Newcomers.Count(asker);
        // With CreateAccount taken away, a newcomer looks like an unknown account. He is told the
        // real reason instead, with status 429.
        if (bFull && i_Error && i_Error->Error == PlayFabErrorCode::AccountNotFound)
            i_Error = framework::MakePlayFabError(PlayFabErrorCode::DataUpdateRateExceeded,
                                                  "Too many new players come from there: try again in an hour", 429);
        // An error may carry a code below 400, such as 0; it still must not look like a success.
        i_Reply({i_Error ? std::max(i_Error->HttpCode, 400) : 200, HostedBackend::Write(i_Result, i_Error)});
    };
    Json request;
    if (!Json::TryParse(i_Question.body, request) || !request.IsObject())
        return answer({}, framework::MakePlayFabError(PlayFabErrorCode::InvalidParams, "This is no request"));
    // Send carries neither of these, so they are left with the matchmaking before each call, for
    // whatever the call does there.
    m_Matchmaking.address = i_Question.Address();
    m_Matchmaking.asker = asker;
    bFull = request["CreateAccount"].AsBool() && !MayBringNewcomers(i_Question);
    if (bFull) request.Set("CreateAccount", false); // who is known still gets in
    m_Backend.Send(i_Question.path.substr(std::strlen(HostedBackend::c_CallFolder)),
                   i_Question.Header(HostedBackend::c_TicketHeader), request, answer);
}

// A match server says that it is ready and hears about a match when there is one; it says, too, when it awaits the players,
// and who has come. A place says what runs there, and hears which of its servers were given a match.
void BackendHost::AnswerServer(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply) {
    const std::string secret = i_Question.Header(c_SecretHeader),
                      action = i_Question.path.substr(std::strlen(c_ServerFolder));
    // Without the check for an empty setting, a question with no secret would match a host that
    // has none.
    if (m_Settings.serverSecret.empty() || Digest(secret) != Digest(m_Settings.serverSecret))
        return i_Reply({403, "{}"});
    // From now on this address may bring new players without limit; see MayBringNewcomers.
    m_Server.Trust(i_Question.Asker());
    Json request;
    if (!Json::TryParse(i_Question.body, request)) return i_Reply({400, "{}"});
    if (action == "ready") {
        const std::string place = request["place"].AsText(Places::c_Home);
        if (!m_Matchmaking.places.Find(place)) return i_Reply({410, "{}"}); // whoever started it is gone
        // The reply is copied into the callback, so the question stays open after this function
        // returns. A null session becomes 410: there will be no match for this server.
        m_Matchmaking.ServerIsReady({request["name"].AsText(), request["port"].AsInt(), place},
                                    [i_Reply](const Json& i_Session) {
                                        i_Reply({i_Session.IsNull() ? 410 : 200, i_Session.Write()});
                                    });
    } else if (action == "place") {
        Place place = Place::Read(request);
        const std::string asker = i_Question.Asker();
        // A place that names no address is reached where its message came from, unless that is
        // this very machine, whose address would mean nothing to players.
        if (place.addresses.empty() && asker != WebServer::c_Home) place.addresses = {asker};
        if (place.name.empty() || place.name == Places::c_Home || m_Matchmaking.places.IsAnother(place))
            return i_Reply({409, "{}"});
        Json taken = Json::Array();
        // Hear both records the place and returns which of its servers were given a match.
        for (const std::string& server : m_Matchmaking.Hear(place)) taken.Append(server);
        i_Reply({200, Json::Object({{"taken", taken}}).Write()});
    } else if (action == "ask") {
        std::vector<std::string> values;
        for (const Json& value : request["values"].elements()) values.push_back(value.AsText());
        i_Reply({200, HostCommands::Run(m_Matchmaking, request["command"].AsText(), values).Write()});
    } else if (action == "active") {
        m_Matchmaking.MatchIsActive(request["id"].AsText());
        i_Reply({200, "{}"});
    } else if (action == "came") {
        m_Matchmaking.HasCome(request["playerId"].AsText());
        i_Reply({200, "{}"});
    } else
        i_Reply({404, "{}"});
}

// What a game at home finds on its own machine.
void BackendHost::ServeFile(const std::string& i_Path, const WebServer::Reply& i_Reply) {
    std::string body;
    // The leading slash is dropped before the path is joined to the base URL. What Web has no
    // route for comes back as 404.
    const bool bFound = Web::ReadRouted(framework::RemoteStaticConf::RemoteBaseUrl + i_Path.substr(1), body);
    i_Reply({bFound ? 200 : 404, std::move(body), "application/octet-stream"});
}

} // namespace backend
