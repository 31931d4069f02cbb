// Answers HTTP on one thread: whoever owns it lets it work, and is asked from inside. None holds up another: a question is complete
// after some seconds or its line is closed, one address has room for a household, and when all lines are taken, whoever comes
// with few gets one of those who hold most.
//
//   WebServer server(42637, [](const WebServer::Question& i_Question, WebServer::Reply i_Reply) {
//       i_Reply({200, Answer(i_Question.path, i_Question.body)});                // at once, or later from the same thread
//   });
//   while (!bStop) server.Work(50);
#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>

struct MHD_Connection;
struct MHD_Daemon;

namespace engine {

// Thrown when the port is taken, or not ours to take.
struct WebServerError : std::runtime_error {
    using runtime_error::runtime_error;
};

class WebServer {
public:
    struct Question {
        std::string method, path, body;
        MHD_Connection* connection = nullptr;
        std::string Header(const char* i_Name) const; // only before the reply, as the next
        std::string Address() const;                  // ours, numeric, as whoever asks reached it
        // His, numeric. A proxy on this machine says for whom it asks, and nobody else is believed: whoever comes from elsewhere
        // could say anything.
        std::string Asker() const;
        bool IsForwarded() const; // by such a proxy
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
    static constexpr int c_ConnectionsOfOurs = 100; // that are kept free for those whom we trust
    static constexpr double c_LongestQuestion = 15; // s
    // From this machine itself come its own match servers: no share is too big.
    static constexpr const char* c_Home = "127.0.0.1";
    void Trust(const std::string& i_Address); // a whole one: neither is one from there
    bool IsTrusted(const std::string& i_Address) const;

private:
    struct Talk;
    struct Callbacks;
    Handler m_Handler;
    MHD_Daemon* m_Daemon = nullptr;
    int m_Port = 0;
    std::set<std::shared_ptr<Talk>> m_Sleeping; // those whose reply is still to come
    std::string OwnerAt(const std::string& i_Address) const;
    struct Line {
        MHD_Connection* connection;
        std::string owner;      // his household; empty: a proxy's, between two questions
        double since = 0;       // when it began to wait for a question
        bool bAsked = false;    // and has one
        bool bAnswered = false; // which goes out
        bool bForwarded = false;
        bool bClosing = false;
    };
    void SetOwner(Line& io_Line, const std::string& i_Owner);
    void Close(Line& io_Line);
    int HeldBy(const std::string& i_Owner) const;
    bool MakeRoom(int i_Held); // for somebody who holds so many lines. False: nobody holds more
    void CloseSlowLines();
    std::list<Line> m_Lines;
    std::map<std::string, int> m_Held; // lines, by owner
    std::set<std::string> m_Trusted;
    double m_Looked = 0;
};

} // namespace engine
