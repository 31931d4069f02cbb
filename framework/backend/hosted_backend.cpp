/*
 * Carries backend calls to a host as HTTP posts and hands the answers back on a later frame. Send
 * posts a call and keeps it with its callback in m_Questions; Look, which runs in the network slot
 * from the first Send on, takes out the finished ones and passes what Read makes of them to their
 * callbacks. Write makes the body that Read takes apart. UseHostedBackend brings the host's
 * address to one form and gives it to the device's id, the content and the transport alike.
 */
#include "framework/backend/hosted_backend.h"

#include "engine/objects/loop.h"
#include "engine/services/device.h"
#include "engine/text/host_port.h"
#include "engine/web/web.h"
#include "framework/runtime/static_configuration.h"

#include <algorithm>

namespace framework {

// The result ends with exactly one slash, since calls are appended to it directly. Only http gets
// the default port: "box/game/" gives host box, port 42637 and folder /game, while https without a
// port stays without one.
std::string HostedBackend::BaseAddress(const std::string& i_Host) {
    const bool bSecure = i_Host.starts_with("https://");
    std::string address = bSecure ? i_Host.substr(8) : i_Host.starts_with("http://") ? i_Host.substr(7) : i_Host;
    while (address.ends_with('/')) address.pop_back();
    const size_t slash = std::min(address.find('/'), address.size()); // a proxy may have it in a folder
    auto [host, port] = SplitHostAndPort(address.substr(0, slash));
    if (port.empty() && !bSecure) port = std::to_string(c_DefaultPort);
    return (bSecure ? "https://" : "http://") + HostInUrl(host) + (port.empty() ? "" : ":" + port) +
           address.substr(slash) + "/";
}

std::pair<std::string, int> HostedBackend::SplitAddress(const std::string& i_BaseAddress) {
    // Expects the form that BaseAddress makes: the host begins behind the two slashes and ends at
    // the next one.
    const size_t from = i_BaseAddress.find("//") + 2,
                 end = std::min(i_BaseAddress.find('/', from), i_BaseAddress.size());
    const auto [host, port] = SplitHostAndPort(i_BaseAddress.substr(from, end - from));
    // BaseAddress writes a port into every http address, so none here means https and its usual
    // 443.
    return {host, port.empty() ? 443 : std::atoi(port.c_str())};
}

HostedBackend::~HostedBackend() {
    // The callbacks of questions still open are not called; they go with the list.
    for (Question& question : m_Questions) question.request->Abort();
    if (m_bLooks) Loop::On(FrameSlot::Network).Unsubscribe(this, &HostedBackend::Look);
}

void HostedBackend::Send(const std::string& i_Call, const std::string& i_Ticket, const Json& i_Request,
                         Answer i_Answer) {
    constexpr double c_Patience = 30; // seconds: whoever asked has to hear that nobody answers
    // The base address ends with a slash and c_CallFolder begins with one, so + 1 leaves out the
    // second.
    auto request = Web::Post(m_BaseAddress + (c_CallFolder + 1) + UrlEscape(i_Call), i_Request.Write(),
                             {{"Content-Type", "application/json"}, {c_TicketHeader, i_Ticket}}, c_Patience);
    m_Questions.push_back({std::move(request), std::move(i_Answer)});
    // After the first question, so that this looks right after the sockets were read.
    if (!std::exchange(m_bLooks, true)) Loop::On(FrameSlot::Network, this, &HostedBackend::Look);
}

void HostedBackend::Look() {
    // Open questions move to the front, finished ones to the back, both in the order they were
    // asked.
    auto first = std::stable_partition(m_Questions.begin(), m_Questions.end(),
                                       [](const Question& question) { return !question.request->bDone; });
    // Copied out and erased before any callback runs: a callback that calls Send appends to
    // m_Questions, which would upset a loop over it.
    const std::vector<Question> answered(first, m_Questions.end());
    m_Questions.erase(first, m_Questions.end());
    for (const Question& question : answered) { // an answer may ask the next question
        const WebRequest& request = *question.request;
        Json result;
        PlayFabErrorPtr error;
        // No status means that no HTTP answer came at all. With one, the body alone decides,
        // whatever the status says.
        if (!request.status)
            error = MakePlayFabError(PlayFabErrorCode::Unknown, request.error, 0);
        else
            error = Read(request.bytes(), result);
        question.answer(result, error);
    }
}

std::string HostedBackend::Write(const Json& i_Result, const PlayFabErrorPtr& i_Error) {
    if (!i_Error) return Json::Object({{"result", i_Result}}).Write();
    return Json::Object(
               {{"error", int32_t(i_Error->Error)}, {"status", i_Error->HttpCode}, {"message", i_Error->ErrorMessage}})
        .Write();
}
PlayFabErrorPtr HostedBackend::Read(const std::string& i_Body, Json& o_Result) {
    Json answer;
    if (!Json::TryParse(i_Body, answer) || !(answer.Has("result") || answer.Has("error")))
        return MakePlayFabError(PlayFabErrorCode::Unknown, "The answer is none of a backend", 502);
    // An error counts even if a result stands beside it, and o_Result is then left as it was.
    if (answer.Has("error"))
        return MakePlayFabError(PlayFabErrorCode(answer["error"].AsInt()), answer["message"].AsText(),
                                answer["status"].AsInt());
    o_Result = answer["result"];
    return nullptr;
}

static bool s_bAtHost = false;
bool IsAtHost() {
    return s_bAtHost;
}
void UseHostedBackend(const std::string& i_Host) {
    s_bAtHost = true;
    const std::string address = HostedBackend::BaseAddress(i_Host);
    Device::UseIdFor(address);
    RemoteStaticConf::RemoteBaseUrl = address;
    PlayFabClient::SetTransport(std::make_shared<HostedBackend>(address));
}

} // namespace framework
