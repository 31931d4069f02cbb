/*
 * Speaks HTTP to a host through one curl handle that all requests share. Get and Post lead to
 * Send; Login and Ask wrap JSON in a Post. Login stores the ticket that Ask puts into a header, so
 * one of Login and TakeTicket comes first.
 */
#include "apps/siege/stranger.h"

#include "engine/text/host_port.h"
#include "engine/text/household.h"
#include "engine/time/clock.h"
#include "framework/backend/hosted_backend.h"

#include <curl/curl.h>

#include <algorithm>

using namespace engine;

Stranger::Stranger(int i_Port, const std::string& i_Address)
    : m_Line(curl_easy_init()),
      m_Base("http://" + HostInUrl(IsLongAddress(i_Address) ? i_Address : "127.0.0.1") + ":" + std::to_string(i_Port)) {
    // The prefix tells curl that an address or host name follows, not the name of an interface.
    // The host then sees the caller at, say, 127.0.0.20.
    const std::string from = "host!" + i_Address;
    curl_easy_setopt(m_Line, CURLOPT_INTERFACE, from.c_str());
    // Otherwise curl would resolve "/../" and "/./" before it sends the path.
    curl_easy_setopt(m_Line, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(m_Line, CURLOPT_PROXY, "");
    curl_easy_setopt(m_Line, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_Line, CURLOPT_TIMEOUT, 20L);
    // The plus makes the lambda a plain function pointer, which a variadic function needs. Curl
    // may call it several times for one body, and a smaller result than it handed over would abort
    // the transfer.
    curl_easy_setopt(
        m_Line, CURLOPT_WRITEFUNCTION, +[](char* i_Data, size_t i_One, size_t i_Count, void* o_Body) -> size_t {
            static_cast<std::string*>(o_Body)->append(i_Data, i_One * i_Count);
            return i_One * i_Count;
        });
}
Stranger::~Stranger() {
    curl_easy_cleanup(m_Line);
}

Stranger::Answer Stranger::Send(const std::string& i_Path, const std::string* i_Body, const std::string& i_Header) {
    Answer answer;
    // A header without a value removes curl's own: it does not announce a larger body and wait for
    // a "100 Continue".
    curl_slist* headers = curl_slist_append(nullptr, "Expect:");
    if (!i_Header.empty()) headers = curl_slist_append(headers, i_Header.c_str());
    if (!m_For.empty()) headers = curl_slist_append(headers, ("X-Forwarded-For: " + m_For).c_str());
    curl_easy_setopt(m_Line, CURLOPT_URL, (m_Base + i_Path).c_str());
    curl_easy_setopt(m_Line, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(m_Line, CURLOPT_WRITEDATA, &answer.body);
    if (i_Body) {
        // Curl does not copy the body, so it must live until the transfer is over. POSTFIELDS also
        // turns the shared handle to POST, which HTTPGET undoes for the next Get.
        curl_easy_setopt(m_Line, CURLOPT_POSTFIELDSIZE, long(i_Body->size()));
        curl_easy_setopt(m_Line, CURLOPT_POSTFIELDS, i_Body->data());
    } else
        curl_easy_setopt(m_Line, CURLOPT_HTTPGET, 1L);
    const double asked = Clock::realtime();
    // After a failure status stays 0, though part of a body may have arrived.
    if (curl_easy_perform(m_Line) == CURLE_OK) curl_easy_getinfo(m_Line, CURLINFO_RESPONSE_CODE, &answer.status);
    m_Slowest = std::max(m_Slowest, Clock::realtime() - asked);
    curl_slist_free_all(headers);
    return answer;
}
Stranger::Answer Stranger::Get(const std::string& i_Path) {
    return Send(i_Path, nullptr, "");
}
Stranger::Answer Stranger::Post(const std::string& i_Path, const std::string& i_Body, const std::string& i_Header) {
    return Send(i_Path, &i_Body, i_Header);
}

bool Stranger::Login(const std::string& i_Name) {
    const Json request = Json::Object({{"CustomId", i_Name}, {"CreateAccount", true}});
    Json answer;
    if (!Json::TryParse(Post("/call/LoginWithCustomID", request.Write()).body, answer)) return false;
    m_Ticket = answer["result"]["SessionTicket"].AsText();
    m_Id = answer["result"]["PlayFabId"].AsText();
    // Comes last, because Ask sends the ticket stored just above.
    return Ask("InitPlayer", Json::Object()).IsObject();
}
Json Stranger::Ask(const char* i_Function, Json i_Parameters) {
    const Json request = Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}});
    const Answer answer = Post("/call/ExecuteCloudScript", request.Write(),
                               std::string(framework::HostedBackend::c_TicketHeader) + ": " + m_Ticket);
    Json read;
    return Json::TryParse(answer.body, read) ? read["result"]["FunctionResult"]["resultObj"] : Json();
}
int64_t Stranger::Wealth() {
    int64_t all = 0;
    const Json answer = Ask("Activities.refresh", Json::Object());
    for (const Json& currency : answer["extraResult"]["currencies"].elements()) all += currency["amount"].AsInt64();
    return all;
}
