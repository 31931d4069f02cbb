// Requests to web addresses, polled once a frame or awaited. An address prefix can also be served from a local folder, and
// then nothing leaves the machine.
//
//   auto request = Web::Get("https://example.org/news.json");
//   co_await Until{[&] { return request->bDone; }};
//   if (request->IsGood()) Use(request->Text());
#pragma once

#include "engine/objects/ref.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class AudioClip;
class Texture;

enum class WebOutcome : int32_t { InProgress, Success, ConnectionError, ProtocolError, DataProcessingError };

class WebRequest {
public:
    bool bDone = false;
    WebOutcome outcome = WebOutcome::InProgress;
    int64_t status = 0; // HTTP's; 0 without an answer
    std::string error;  // empty when all went well
    float progress = 0;
    std::string address; // numeric, of whoever answered
    double seconds = 0;  // that the answer took
    std::function<void(const WebRequest&)> onDone;

    bool IsGood() const { return bDone && outcome == WebOutcome::Success && error.empty(); }
    const std::string& bytes() const { return m_Body; }
    std::string Header(std::string_view i_Name) const; // of the answer, in any case; the last of its name; none: empty
    std::string Text() const;                          // without a byte-order mark
    std::unique_ptr<Texture> Picture();                // PNG or JPEG; otherwise none, and the outcome says so
    std::unique_ptr<AudioClip> Sound();                // OGG Vorbis or WAV
    void Abort();

    ~WebRequest();

private:
    friend class Web;
    struct Transfer;
    void Finish(WebOutcome i_Outcome, std::string i_Error);
    std::unique_ptr<Transfer> m_Transfer;
    std::string m_Body, m_Headers; // as they came, line by line
};

struct WebForm { // what a page would send: fields as in an address, and with files as parts
    struct Part {
        std::string name, value, file, type; // the last two only for files: how it is called, and what it is
    };
    std::vector<Part> parts;
    // The body; the header that says how to read it joins the others.
    std::string Write(std::vector<std::pair<std::string, std::string>>& o_Headers) const;
};

class Web {
public:
    using Headers = std::vector<std::pair<std::string, std::string>>;
    // http and https only, with the usual certificate checks. Connecting may take 10 s and silence 30 s, whatever the limit
    // of the whole (0: none).
    static std::shared_ptr<WebRequest> Get(const std::string& i_Url, const Headers& i_Headers = {},
                                           double i_SecondsLimit = 0);
    static std::shared_ptr<WebRequest> Post(const std::string& i_Url, const std::string& i_Body,
                                            const Headers& i_Headers = {}, double i_SecondsLimit = 0);
    // Any other way of asking: "PUT", "DELETE", "HEAD" ... Without a body none is sent.
    static std::shared_ptr<WebRequest> Send(const std::string& i_Method, const std::string& i_Url,
                                            const std::string& i_Body = "", const Headers& i_Headers = {},
                                            double i_SecondsLimit = 0);

    // Whatever the name of this machine leads to later, it is asked under this number. Empty: under whatever it leads to.
    static void KeepTo(const std::string& i_Name, const std::string& i_Address);

    static void Route(std::string i_Prefix, std::string i_Folder); // an empty folder ends it
    // Answers the rest of the address itself; false: there is no such file. It is never asked for a name with "..".
    using Serve = std::function<bool(const std::string& i_Name, std::string& o_Body)>;
    static void Route(std::string i_Prefix, Serve i_Serve);
    static bool ReadRouted(const std::string& i_Url, std::string& o_Body); // at once; false: not served from here

    enum class Reachability : int32_t { None, Wifi, Cellular };
    // What a machine says about its network. The usual answers send nothing: reachable, one millisecond away.
    static inline std::function<Reachability()> reachability = [] { return Reachability::Wifi; };
    struct Echo {
        bool bDone = false;
        int milliseconds = -1;
    };
    static inline std::function<std::shared_ptr<Echo>(const std::string& i_NumericAddress)> echo =
        [](const std::string&) {
            return std::make_shared<Echo>(Echo{true, 1});
        };

private:
    static std::shared_ptr<WebRequest> Start(const char* i_Method, const std::string& i_Url, const std::string* i_Body,
                                             const Headers& i_Headers, double i_Limit);
    static void Poll();
};

// A part of an address: everything but letters, digits and -._~ is escaped.
std::string UrlEscape(std::string_view i_Text);

} // namespace engine
