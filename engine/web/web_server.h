// Answers HTTP on one thread: whoever owns it lets it work, and is asked from inside. None holds up another: a connection may
// be silent for half a minute, and one address has room for a household, not for all.
//
//   WebServer server(42637, [](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
//       i_Reply({200, Answer(i_Question.path, i_Question.body)});                // at once, or later from the same thread
//   });
//   while (!bStop) server.Work(50);
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

namespace engine {

struct WebServerError : std::runtime_error { // the port is taken, or not ours to take
    using runtime_error::runtime_error;
};

class WebServer {
public:
    struct Question {
        std::string method, path, body;
        MHD_Connection* connection = nullptr;
        std::string Header(const char* i_Name) const; // only before the reply, as the next
        std::string Address() const;                  // ours, numeric, as whoever asks reached it
        std::string Asker() const;                    // his, numeric
    };
    struct Answer {
        int status = 200;
        std::string body, type = "application/json";
    };
    using Reply = std::function<void(Answer)>; // the first one counts
    using Handler = std::function<void(const Question&, Reply)>;

    WebServer(int i_Port, Handler i_Handler); // 0: any free port
    ~WebServer();
    WebServer(const WebServer&) = delete;
    int port() const { return m_Port; }
    void Work(int i_Milliseconds); // answers all that has come; waits at most so long for something to come

    static constexpr size_t c_LongestBody = 1 << 18;
    static constexpr int c_Connections = 1000, c_ConnectionsOfOne = 40;
    // From this machine itself come its own match servers, and everybody when a proxy stands in front: no share is too big.
    static constexpr const char* c_Home = "127.0.0.1";
    void Trust(const std::string& i_Address); // neither is one from there
    bool IsTrusted(const std::string& i_Address) const;

private:
    struct Talk;
    struct Callbacks;
    Handler m_Handler;
    MHD_Daemon* m_Daemon = nullptr;
    int m_Port = 0;
    std::set<std::shared_ptr<Talk>> m_Sleeping; // those whose reply is still to come
    std::map<uint32_t, int> m_Connections;      // by address
    std::set<uint32_t> m_Trusted;
};

} // namespace engine
