/*
 * Answers requests from local routes or over the network through curl. Start looks for a route
 * first and posts its answer to the loop; a real transfer joins one multi handle, which Poll
 * drives in the Network slot of the frame. Both ways end in WebRequest::Finish, which sets the
 * outcome, drops the transfer and calls onDone. Routes, kept addresses and the multi handle are
 * shared by all requests and have no lock, so they belong to one thread.
 */
#include "engine/web/web.h"

#include "engine/audio/audio_clip.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/render/texture.h"
#include "engine/text/byte_order_mark.h"
#include "engine/text/characters.h"
#include "engine/text/host_port.h"
#include "engine/text/text.h"

#include <curl/curl.h>

#include <algorithm>
#include <map>

namespace engine {

namespace {

// 256 MiB for one answer, held in memory.
constexpr size_t c_LargestBody = 256u << 20;

struct Connections { // all transfers share one, driven by the frame loop
    // The comma sets the order: curl's global setup runs before the first handle is made, both on
    // first use.
    CURLM* multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
};
Connections& AllConnections() {
    static Connections connections;
    return connections;
}
std::map<std::string, Web::Serve, std::greater<>>& Routes() { // the longest prefix of an address comes first
    static std::map<std::string, Web::Serve, std::greater<>> routes;
    return routes;
}
bool IsWebAddress(std::string_view i_Url) {
    return i_Url.starts_with("https://") || i_Url.starts_with("http://");
}

int FromHex(char c) {
    // Gives 0 to 15, or -1 for anything else: 'F' becomes 'f' - 'a' + 10 = 15.
    return isdigit(uint8_t(c)) ? c - '0' : isxdigit(uint8_t(c)) ? tolower(c) - 'a' + 10 : -1;
}
std::string Unescape(std::string_view i_Text) {
    std::string text;
    for (size_t i = 0; i < i_Text.size(); ++i) {
        // A percent sign without two hex digits after it stays as it is. "%41" gives 4 * 16 + 1 =
        // 65, the letter A. What was decoded is not decoded again, so "%2541" gives "%41".
        bool bCode =
            i_Text[i] == '%' && i + 2 < i_Text.size() && FromHex(i_Text[i + 1]) >= 0 && FromHex(i_Text[i + 2]) >= 0;
        text += bCode ? char(FromHex(i_Text[i + 1]) * 16 + FromHex(i_Text[i + 2])) : i_Text[i];
        if (bCode) i += 2;
    }
    return text;
}

// A name that climbs out of its folder, or that a file system would read to its first zero byte only.
bool Leaves(const std::string& i_Name) {
    // Only a whole part of ".." counts, so "a..b" may pass. The name must be unescaped before it
    // comes here, or "%2e%2e" would slip through.
    const auto parts = Split(i_Name, '/');
    return i_Name.find('\0') != i_Name.npos || std::find(parts.begin(), parts.end(), "..") != parts.end();
}

std::function<bool(std::string& o_Body)> FindRoute(const std::string& i_Url) {
    // The first match ends the search. Of two prefixes where one continues the other, the longer
    // sorts higher and is met first, so a route for a subfolder beats that of its parent.
    for (const auto& [prefix, serve] : Routes())
        if (i_Url.starts_with(prefix)) {
            // Query and fragment are cut off before unescaping, so an escaped question mark
            // remains part of the name: after the prefix, "a%3Fb.txt?v=2" becomes "a?b.txt".
            std::string name = Unescape(i_Url.substr(prefix.size(), i_Url.find_first_of("?#") - prefix.size()));
            // Function and name are copied, so an answer still waiting in the loop works even if
            // its route is removed meanwhile.
            return [serve = serve, name](std::string& o_Body) { return !Leaves(name) && serve(name, o_Body); };
        }
    return nullptr;
}

// Headers go along to wherever an answer sends us, and what opens one address is nothing for others.
bool HasSecret(const Web::Headers& i_Headers) {
    // A header not listed here counts as secret. The comparison is exact, so "content-type" in
    // small letters does too, which merely keeps redirects from being followed.
    constexpr std::string_view c_Plain[] = {"Cache-Control", "Pragma", "Content-Type"};
    return std::any_of(i_Headers.begin(), i_Headers.end(), [&](const auto& header) {
        return std::find(std::begin(c_Plain), std::end(c_Plain), header.first) == std::end(c_Plain);
    });
}

} // namespace

// What one running transfer needs. The request owns it, so the plain pointer back to the request
// holds as long as the transfer does. Curl does not copy the two lists; they must live until the
// handle is gone.
struct WebRequest::Transfer {
    CURL* easy = nullptr;
    curl_slist *headers = nullptr, *way = nullptr;
    std::string body, answerHeaders;
    WebRequest* request;

    ~Transfer() {
        if (easy) {
            // The handle has to leave the multi handle before it is cleaned up, and the lists are
            // freed after both.
            curl_multi_remove_handle(AllConnections().multi, easy);
            curl_easy_cleanup(easy);
        }
        curl_slist_free_all(headers);
        curl_slist_free_all(way);
    }
};

// Defined here because destroying m_Transfer needs the complete Transfer.
WebRequest::~WebRequest() = default;

void WebRequest::Abort() {
    // Finishing drops the transfer, which takes it off the network at once. A posted answer that
    // comes later sees bDone and does nothing. onDone is called from within Abort.
    if (!bDone) Finish(WebOutcome::ConnectionError, "Request aborted");
}
void WebRequest::Finish(WebOutcome i_Outcome, std::string i_Error) {
    outcome = i_Outcome;
    error = std::move(i_Error);
    bDone = true;
    progress = 1;
    m_Transfer = nullptr;
    // Last, when all fields are final. The exchange empties onDone first, so it runs at most once,
    // and what it captured is released afterwards.
    if (const auto tell = std::exchange(onDone, nullptr)) tell(*this);
}
std::string WebRequest::Header(std::string_view i_Name) const {
    std::string value;
    for (const std::string& line : Split(m_Headers, '\n')) {
        const size_t colon = line.find(':');
        // Names are compared without regard to case, and of several equal ones the last wins. The
        // status line has no colon before its end in the usual form and is passed over; Trim takes
        // off the carriage return.
        if (colon != line.npos && ToLower(line.substr(0, colon)) == ToLower(i_Name))
            value = Trim(std::string_view(line).substr(colon + 1));
    }
    return value;
}
std::string WebRequest::Text() const {
    return std::string(WithoutMark(m_Body));
}
std::unique_ptr<Texture> WebRequest::Picture() {
    auto texture = IsGood() ? Texture::Decode(m_Body.data(), m_Body.size()) : nullptr;
    // A good answer that cannot be decoded turns into a DataProcessingError; a request that had
    // failed already keeps its own error. Null in both cases.
    if (!texture && IsGood()) {
        outcome = WebOutcome::DataProcessingError;
        error = "The answer is no picture";
    }
    return texture;
}
std::unique_ptr<AudioClip> WebRequest::Sound() {
    auto clip =
        IsGood() ? AudioClip::Decode({reinterpret_cast<const uint8_t*>(m_Body.data()), m_Body.size()}) : nullptr;
    if (!clip && IsGood()) {
        outcome = WebOutcome::DataProcessingError;
        error = "The answer is no sound";
    }
    return clip;
}

static std::map<std::string, std::string>& KeptAddresses() {
    static std::map<std::string, std::string> s_Kept;
    return s_Kept;
}
void Web::KeepTo(const std::string& i_Name, const std::string& i_Address) {
    // An empty address lifts the rule again, as Start passes over such entries. Transfers already
    // started keep theirs.
    KeptAddresses()[i_Name] = i_Address;
}

// An empty folder removes the route; otherwise files below the folder answer for the prefix.
void Web::Route(std::string i_Prefix, std::string i_Folder) {
    if (i_Folder.empty())
        Routes().erase(i_Prefix);
    else
        Route(std::move(i_Prefix), [folder = std::move(i_Folder)](const std::string& i_Name, std::string& o_Body) {
            return Files::Read(Files::Join(folder, i_Name), o_Body);
        });
}
void Web::Route(std::string i_Prefix, Serve i_Serve) {
    Routes()[std::move(i_Prefix)] = std::move(i_Serve);
}

// Answers at once and without the network. False if no route fits or the route has nothing under
// that name.
bool Web::ReadRouted(const std::string& i_Url, std::string& o_Body) {
    auto route = FindRoute(i_Url);
    return route && route(o_Body);
}

std::shared_ptr<WebRequest> Web::Get(const std::string& i_Url, const Headers& i_Headers, double i_SecondsLimit) {
    return Start(nullptr, i_Url, nullptr, i_Headers, i_SecondsLimit);
}
std::shared_ptr<WebRequest> Web::Post(const std::string& i_Url, const std::string& i_Body, const Headers& i_Headers,
                                      double i_SecondsLimit) {
    return Start(nullptr, i_Url, &i_Body, i_Headers, i_SecondsLimit);
}
std::shared_ptr<WebRequest> Web::Send(const std::string& i_Method, const std::string& i_Url, const std::string& i_Body,
                                      const Headers& i_Headers, double i_SecondsLimit) {
    // An empty body is passed as none, so that a method without content is not turned into a post.
    // Post differs: it hands over even an empty body.
    return Start(i_Method.c_str(), i_Url, i_Body.empty() ? nullptr : &i_Body, i_Headers, i_SecondsLimit);
}

std::shared_ptr<WebRequest> Web::Start(const char* i_Method, const std::string& i_Url, const std::string* i_Body,
                                       const Headers& i_Headers, double i_Limit) {
    auto request = std::make_shared<WebRequest>();
    auto later = [&](std::function<void(WebRequest&)> i_Answer) { // an answer never comes inside the call
        // The lambda shares the request, which therefore lives until it is answered even if the
        // caller lets go of it. An abort in between has set bDone, and no second answer is given.
        Loop::Post([request, i_Answer] {
            if (!request->bDone) i_Answer(*request);
        });
    };
    // Routes come before the check for a web address, so a prefix may have any scheme. Method,
    // body and headers play no part here.
    if (auto route = FindRoute(i_Url)) {
        later([route](WebRequest& r) {
            if (route(r.m_Body)) {
                r.status = 200;
                r.Finish(WebOutcome::Success, "");
            } else {
                r.status = 404;
                r.Finish(WebOutcome::ProtocolError, "HTTP/1.1 404 Not Found");
            }
        });
        return request;
    }
    if (!IsWebAddress(i_Url)) {
        later([](WebRequest& r) { r.Finish(WebOutcome::ConnectionError, "Not a web address"); });
        return request;
    }
    // The static is set up once, so Poll is subscribed with the first real transfer and not again
    // with later ones.
    static const bool s_bPolled = (Loop::On(FrameSlot::Network).Subscribe(&Web::Poll), true);
    (void)s_bPolled;

    auto transfer = std::make_unique<WebRequest::Transfer>();
    transfer->request = request.get();
    CURL* easy = transfer->easy = curl_easy_init();
    for (const auto& [name, value] : i_Headers)
        if ((name + value).find_first_of("\r\n") == std::string::npos)
            transfer->headers = curl_slist_append(transfer->headers, (name + ": " + value).c_str());
    curl_easy_setopt(easy, CURLOPT_URL, i_Url.c_str());
    for (const auto& [name, address] : KeptAddresses())
        if (!address.empty())
            transfer->way =
                curl_slist_append(transfer->way, (HostInUrl(name) + "::" + HostInUrl(address) + ":").c_str());
    curl_easy_setopt(easy, CURLOPT_CONNECT_TO, transfer->way);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // With a secret header a redirect is not followed but comes back as the answer: a 302 then
    // ends in Poll as ProtocolError.
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, long(!HasSecret(i_Headers)));
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 10L);
    // Less than one byte a second for 30 seconds ends a transfer that has stalled.
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, 30L);
    // Seconds to milliseconds: 1.5 becomes 1500. Curl takes 0 as no limit on the whole, and then
    // the limits above are what remains.
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(i_Limit * 1000));
    // Keeps curl from using signals for its timeouts, which do not go together with threads.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer->headers);
    // Lets Poll find the transfer again from the bare handle.
    curl_easy_setopt(easy, CURLOPT_PRIVATE, transfer.get());
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, transfer.get());
    // The plus turns the lambda into a plain function pointer, which a variadic call needs.
    curl_easy_setopt(
        easy, CURLOPT_WRITEFUNCTION, +[](char* i_Data, size_t i_One, size_t i_Count, void* i_Transfer) -> size_t {
            std::string& body = static_cast<WebRequest::Transfer*>(i_Transfer)->body;
            // Returning less than was given makes curl break off with a write error, which Poll
            // reports as ConnectionError. The size counted is that after decompression.
            if (body.size() + i_Count > c_LargestBody) return 0;
            body.append(i_Data, i_One * i_Count);
            return i_One * i_Count;
        });
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, transfer.get());
    curl_easy_setopt(
        easy, CURLOPT_HEADERFUNCTION, +[](char* i_Data, size_t i_One, size_t i_Count, void* i_Transfer) -> size_t {
            std::string& headers = static_cast<WebRequest::Transfer*>(i_Transfer)->answerHeaders;
            const std::string_view line(i_Data, i_One * i_Count);
            if (line.starts_with("HTTP/")) headers.clear(); // the answer before only led to this one
            headers += line;
            return line.size();
        });
    if (i_Body) {
        // The size must be set before the copy, as curl copies that many bytes; otherwise it would
        // stop at the first zero byte. The copy is needed because the body belongs to the caller.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, long(i_Body->size()));
        curl_easy_setopt(easy, CURLOPT_COPYPOSTFIELDS, i_Body->data());
    }
    if (i_Method && std::string_view(i_Method) == "HEAD")
        curl_easy_setopt(easy, CURLOPT_NOBODY, 1L); // else it would wait for one
    else if (i_Method)
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, i_Method);
    curl_multi_add_handle(AllConnections().multi, easy);
    // From here the caller's reference keeps the transfer going. If the last one is dropped,
    // ~Transfer takes the handle off the network and onDone is not called.
    request->m_Transfer = std::move(transfer);
    return request;
}

void Web::Poll() {
    CURLM* multi = AllConnections().multi;
    int running = 0;
    // Does what can be done now and returns without waiting, so a frame is not held up by a slow
    // host.
    curl_multi_perform(multi, &running);
    for (int left; CURLMsg* message = curl_multi_info_read(multi, &left);) {
        if (message->msg != CURLMSG_DONE) continue;
        // Copied out, because the message is no longer valid once its handle is removed.
        CURLcode result = message->data.result;
        WebRequest::Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        WebRequest& request = *transfer->request;
        // Stays 0 if no answer came at all.
        long status = 0;
        curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
        request.status = status;
        const char* address = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIMARY_IP, &address);
        if (address) request.address = address;
        // Everything is taken from the transfer before Finish, which destroys it together with its
        // handle. Body and headers are kept for failed requests too, so the page that came with a
        // 404 can be read.
        request.m_Body = std::move(transfer->body);
        request.m_Headers = std::move(transfer->answerHeaders);
        curl_easy_getinfo(message->easy_handle, CURLINFO_TOTAL_TIME, &request.seconds);
        // A failed transfer counts before its status: a 200 that broke off halfway is a
        // ConnectionError.
        if (result != CURLE_OK)
            request.Finish(WebOutcome::ConnectionError, curl_easy_strerror(result));
        else if (status >= 300) // those that are followed never come here
            request.Finish(WebOutcome::ProtocolError, "HTTP error " + std::to_string(status));
        else
            request.Finish(WebOutcome::Success, "");
    }
}

// Without files the parts become one escaped line, with files a multipart body. The matching
// Content-Type is appended to the caller's headers, so they must be sent along with the returned
// body.
std::string WebForm::Write(Web::Headers& o_Headers) const {
    const bool bFiles = std::any_of(parts.begin(), parts.end(), [](const Part& part) { return !part.file.empty(); });
    std::string body, border = "part";
    if (!bFiles) {
        for (const Part& part : parts)
            body += (body.empty() ? "" : "&") + UrlEscape(part.name) + "=" + UrlEscape(part.value);
        o_Headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
        return body;
    }
    for (const Part& part : parts) // no part may hold the border
        while (part.value.find(border) != part.value.npos) border = SecretHex(16);
    for (const Part& part : parts) {
        // Escaping keeps a quote or a line break in the name from ending the header early: a quote
        // becomes %22.
        body += "--" + border + "\r\nContent-Disposition: form-data; name=\"" + UrlEscape(part.name) + "\"";
        if (!part.file.empty()) body += "; filename=\"" + UrlEscape(part.file) + "\"";
        if (!part.type.empty()) body += "\r\nContent-Type: " + part.type;
        body += "\r\n\r\n" + part.value + "\r\n";
    }
    o_Headers.emplace_back("Content-Type", "multipart/form-data; boundary=" + border);
    // The two dashes after the last border close the body.
    return body + "--" + border + "--\r\n";
}

// Meant for single parts and not for whole addresses, as "/" becomes %2F too. A space gives %20
// and not a plus. Bytes are made unsigned because isalnum is undefined for negative values.
std::string UrlEscape(std::string_view i_Text) {
    std::string text;
    for (char c : i_Text)
        text += isalnum(uint8_t(c)) || std::string_view("-._~").find(c) != std::string_view::npos
                    ? std::string(1, c)
                    : fmt::format("%{:02X}", uint8_t(c));
    return text;
}

} // namespace engine
