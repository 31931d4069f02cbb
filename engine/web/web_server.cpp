#include "engine/web/web_server.h"

#include "engine/text/log.h"

#include <arpa/inet.h>
#include <microhttpd.h>

#include <cstdlib>
#include <utility>

namespace engine {

// One question with its answer. The connection owns it, and so does a reply that is still to come.
struct WebServer::Talk : std::enable_shared_from_this<Talk> {
    WebServer* server = nullptr; // none: the server or the connection has ended
    Question question;
    Answer answer;
    bool bAsked = false, bAnswered = false;

    void Take(Answer i_Answer) {
        if (std::exchange(bAnswered, true)) return;
        answer = std::move(i_Answer);
        if (server && server->m_Sleeping.erase(shared_from_this())) MHD_resume_connection(question.connection);
    }
};

static uint32_t NumberOf(const sockaddr* i_Address) {
    return reinterpret_cast<const sockaddr_in*>(i_Address)->sin_addr.s_addr;
}
static std::string TextOf(const sockaddr_in& i_Address) {
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &i_Address.sin_addr, text, sizeof text);
    return text;
}

struct WebServer::Callbacks {
    using TalkPtr = std::shared_ptr<Talk>;

    static MHD_Result MayConnect(void* i_Server, const sockaddr* i_Address, socklen_t) {
        const auto& server = *static_cast<WebServer*>(i_Server);
        const auto held = server.m_Connections.find(NumberOf(i_Address));
        const bool bTooMany = held != server.m_Connections.end() && held->second >= c_ConnectionsOfOne &&
                              !server.m_Trusted.contains(held->first);
        return bTooMany ? MHD_NO : MHD_YES;
    }
    static void Count(void* i_Server, MHD_Connection* i_Connection, void**, MHD_ConnectionNotificationCode i_What) {
        auto& connections = static_cast<WebServer*>(i_Server)->m_Connections;
        const auto* info = MHD_get_connection_info(i_Connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
        const uint32_t address = NumberOf(info->client_addr);
        if (i_What == MHD_CONNECTION_NOTIFY_STARTED)
            ++connections[address];
        else if (--connections[address] <= 0)
            connections.erase(address);
    }

    static MHD_Result Access(void* i_Server, MHD_Connection* i_Connection, const char* i_Path, const char* i_Method,
                             const char*, const char* i_Data, size_t* io_Size, void** io_Talk) {
        auto& server = *static_cast<WebServer*>(i_Server);
        auto* owned = static_cast<TalkPtr*>(*io_Talk);
        if (!owned) {
            *io_Talk = owned = new TalkPtr(std::make_shared<Talk>());
            (*owned)->server = &server;
            (*owned)->question = {i_Method, i_Path, {}, i_Connection};
            const char* length = MHD_lookup_connection_value(i_Connection, MHD_HEADER_KIND, "Content-Length");
            if (!length || std::strtoull(length, nullptr, 10) <= c_LongestBody) return MHD_YES;
            (*owned)->bAsked = true;
            (*owned)->Take({413, "{}"});
        }
        const TalkPtr talk = *owned;
        if (*io_Size && !talk->bAsked) {
            if (talk->question.body.size() + *io_Size > c_LongestBody) return MHD_NO;
            talk->question.body.append(i_Data, *io_Size);
            *io_Size = 0;
            return MHD_YES;
        }
        if (!std::exchange(talk->bAsked, true)) {
            try {
                server.m_Handler(talk->question, [talk](Answer i_Answer) { talk->Take(std::move(i_Answer)); });
            } catch (const std::exception& error) {
                Log::Exception(error, i_Path);
                talk->Take({500, "{}"});
            }
        }
        if (!talk->bAnswered) {
            server.m_Sleeping.insert(talk);
            MHD_suspend_connection(i_Connection);
            return MHD_YES;
        }
        return Queue(i_Connection, talk->answer);
    }
    static MHD_Result Queue(MHD_Connection* i_Connection, const Answer& i_Answer) {
        MHD_Response* response = MHD_create_response_from_buffer(
            i_Answer.body.size(), const_cast<char*>(i_Answer.body.data()), MHD_RESPMEM_MUST_COPY);
        if (!response) return MHD_NO;
        MHD_add_response_header(response, "Content-Type", i_Answer.type.c_str());
        const MHD_Result result = MHD_queue_response(i_Connection, unsigned(i_Answer.status), response);
        MHD_destroy_response(response);
        return result;
    }
    static void Completed(void*, MHD_Connection*, void** io_Talk, MHD_RequestTerminationCode) {
        auto* owned = static_cast<TalkPtr*>(*io_Talk);
        if (owned) (*owned)->server = nullptr;
        delete owned;
        *io_Talk = nullptr;
    }
};

WebServer::WebServer(int i_Port, Handler i_Handler) : m_Handler(std::move(i_Handler)) {
    Trust(c_Home);
    constexpr unsigned c_Silence = 30; // s; who waits for an answer of ours may wait longer
    m_Daemon =
        MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME, uint16_t(i_Port), &Callbacks::MayConnect, this,
                         &Callbacks::Access, this, MHD_OPTION_NOTIFY_COMPLETED, &Callbacks::Completed, nullptr,
                         MHD_OPTION_NOTIFY_CONNECTION, &Callbacks::Count, this, MHD_OPTION_CONNECTION_LIMIT,
                         unsigned(c_Connections), MHD_OPTION_CONNECTION_TIMEOUT, c_Silence, MHD_OPTION_END);
    if (!m_Daemon) throw WebServerError("The port " + std::to_string(i_Port) + " is taken");
    m_Port = MHD_get_daemon_info(m_Daemon, MHD_DAEMON_INFO_BIND_PORT)->port;
}
WebServer::~WebServer() {
    for (const auto& talk : std::set(m_Sleeping)) talk->Take({503, "{}"});
    Work(0);
    MHD_stop_daemon(m_Daemon);
}
void WebServer::Trust(const std::string& i_Address) {
    m_Trusted.insert(inet_addr(i_Address.c_str()));
}
bool WebServer::IsTrusted(const std::string& i_Address) const {
    return m_Trusted.contains(inet_addr(i_Address.c_str()));
}
void WebServer::Work(int i_Milliseconds) {
    MHD_run_wait(m_Daemon, i_Milliseconds);
}

std::string WebServer::Question::Header(const char* i_Name) const {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, i_Name);
    return value ? value : "";
}

std::string WebServer::Question::Address() const {
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD);
    sockaddr_in address{};
    socklen_t size = sizeof address;
    const bool bKnown = info && getsockname(info->connect_fd, reinterpret_cast<sockaddr*>(&address), &size) == 0;
    return bKnown ? TextOf(address) : "";
}
std::string WebServer::Question::Asker() const {
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
    return info ? TextOf(*reinterpret_cast<const sockaddr_in*>(info->client_addr)) : "";
}

} // namespace engine
