// The backend of somebody's host, over HTTP. Calls answer some frames later; several may be under way.
//
//   UseHostedBackend("192.168.0.7");                     // or a name, with a port, or an address that begins with https
#pragma once

#include "framework/backend/client.h"

#include <vector>

namespace engine {
class WebRequest;
}

namespace framework {

class HostedBackend : public BackendTransport {
public:
    static constexpr int c_DefaultPort = 42637;
    static std::string BaseAddress(const std::string& i_Host);                         // "http://192.168.0.7:42637/"
    static std::pair<std::string, int> SplitAddress(const std::string& i_BaseAddress); // its host and port
    explicit HostedBackend(std::string i_BaseAddress) : m_BaseAddress(std::move(i_BaseAddress)) {}
    ~HostedBackend() override;
    void Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
              Answer i_Answer) override;

    // How an answer travels. The program at the other end writes it, this one reads it.
    static std::string Write(const Json& i_Result, const PlayFabErrorPtr& i_Error);
    static PlayFabErrorPtr Read(const std::string& i_Body, Json& o_Result); // none: it went well
    static constexpr const char *c_TicketHeader = "Session-Ticket", *c_CallFolder = "/call/";

private:
    void Look();
    struct Question {
        std::shared_ptr<WebRequest> request;
        Answer answer;
    };
    std::string m_BaseAddress;
    std::vector<Question> m_Questions;
    bool m_bLooks = false;
};

// For the whole process, before anything else is asked: content, too, comes from there, and the device's id is one that is of
// use there alone.
void UseHostedBackend(const std::string& i_Host);
bool IsAtHost(); // somebody else keeps the player, and can be asked

} // namespace framework
