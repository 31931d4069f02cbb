// Answers HTTP on one thread: whoever owns it lets it work, and is asked from inside. Connections are kept as long as the
// other side likes, and none holds up another.
//
//   WebServer server(42637, [](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
//       i_Reply({200, Answer(i_Question.path, i_Question.body)});                // at once, or later from the same thread
//   });
//   while (!bStop) server.Work(50);
#pragma once

#include <functional>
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

    static constexpr size_t c_LongestBody = 1 << 20;

private:
    struct Talk;
    struct Callbacks;
    Handler m_Handler;
    MHD_Daemon* m_Daemon = nullptr;
    int m_Port = 0;
    std::set<std::shared_ptr<Talk>> m_Sleeping; // those whose reply is still to come
};

} // namespace engine
