// Puts a backend on the network: the calls of players who play with client --join, the files that their games download, and
// the match servers that wait for work. Everything happens inside Work, on the thread that owns the backend.
//
//   BackendHost host(backend, {.port = 42637});
//   while (!bStop) host.Work(50);
#pragma once

#include "backend/embedded_backend.h"
#include "backend/matchmaking/matchmaking.h"
#include "backend/storage/hourly_limit.h"
#include "engine/web/web_server.h"

namespace backend {

class BackendHost {
public:
    struct Settings {
        int port = 0;             // 0: any free one
        std::string serverSecret; // only who knows it is a match server; empty: there are none
        std::vector<std::string>
            publicAddresses;       // numeric, under which players reach this machine; none: as they have reached it
        std::string bundlesFolder; // content that did not ship with the game
    };
    BackendHost(EmbeddedBackend& io_Backend, Settings i_Settings); // throws WebServerError
    ~BackendHost();
    int port() const { return m_Server.port(); }
    game::GeoMapCoord where() const; // as the documents say, degrees
    Matchmaking& matchmaking() { return m_Matchmaking; }
    void Work(int i_Milliseconds); // waits at most so long for somebody to ask

    static constexpr const char *c_ServerFolder = "/server/", *c_SecretHeader = "Server-Secret";

private:
    void AnswerProof(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply);
    void AnswerCall(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply);
    void AnswerServer(const WebServer::Question& i_Question, const WebServer::Reply& i_Reply);
    bool MayBringNewcomers(const WebServer::Question& i_Question);
    void ServeFile(const std::string& i_Path, const WebServer::Reply& i_Reply);
    EmbeddedBackend& m_Backend;
    const Settings m_Settings;
    const Json m_OwnPlaces; // as the host's documents name them
    int m_PlacesTold = 0;
    HourlyLimit m_Newcomers{30}; // from one household
    Matchmaking m_Matchmaking;
    WebServer m_Server;
};

} // namespace backend
