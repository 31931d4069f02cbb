/*
 * Runs a libmicrohttpd daemon that has no thread of its own, so accepting, reading, asking the
 * handler and sending happen inside Work, and the shared state has no lock. MayConnect admits a
 * caller, Count keeps a Line for the connection, Access gathers the body in a Talk and asks the
 * handler, and Completed readies the line for another question. When the reply is not there yet,
 * the Talk waits in m_Sleeping with its connection suspended until Take wakes it, on the thread
 * that calls Work. Admission and eviction both go by m_Held, the number of lines per owner, so an
 * owner is changed through SetOwner.
 */
#include "engine/web/web_server.h"

#include "engine/text/household.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <sys/socket.h>

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace engine {

// Whom a proxy does not name, or who calls himself this machine, shares one share with all like him.
static constexpr const char *c_ForwardedFor = "X-Forwarded-For", *c_Nameless = "nameless", *c_LongHome = "::1";

// One question with its answer. The connection owns it, and so does a reply that is still to come.
struct WebServer::Talk : std::enable_shared_from_this<Talk> {
    WebServer* server = nullptr; // none: the server or the connection has ended
    Question question;
    Answer answer;
    bool bAsked = false, bAnswered = false;

    // The first answer wins and later ones are dropped. A reply given inside the handler finds
    // nothing in m_Sleeping and wakes nobody, as Access goes on to queue it. A later one leaves
    // the set and resumes the connection, and the library then calls Access again.
    void Take(Answer i_Answer) {
        if (std::exchange(bAnswered, true)) return;
        answer = std::move(i_Answer);
        if (server && server->m_Sleeping.erase(shared_from_this())) MHD_resume_connection(question.connection);
    }
};

// A socket for both families shows an IPv4 caller as a mapped IPv6 address, whose last four bytes,
// from offset 12, are the IPv4 one. Written short, one machine has the same text either way, and
// so one share.
static std::string TextOf(const in6_addr& i_Address) {
    char text[INET6_ADDRSTRLEN] = "";
    if (IN6_IS_ADDR_V4MAPPED(&i_Address))
        inet_ntop(AF_INET, i_Address.s6_addr + 12, text, sizeof text);
    else
        inet_ntop(AF_INET6, &i_Address, text, sizeof text);
    return text;
}
static std::string TextOf(const sockaddr* i_Address) {
    if (i_Address->sa_family == AF_INET6) return TextOf(reinterpret_cast<const sockaddr_in6*>(i_Address)->sin6_addr);
    char text[INET_ADDRSTRLEN] = "";
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(i_Address)->sin_addr, text, sizeof text);
    return text;
}
// This machine is c_Home, whichever way it comes.
static std::string AskerAt(const sockaddr* i_Address) {
    const std::string address = TextOf(i_Address);
    return address == c_LongHome ? WebServer::c_Home : address;
}
static std::string AddressOf(MHD_Connection* i_Connection) {
    const auto* info = MHD_get_connection_info(i_Connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
    return info ? AskerAt(info->client_addr) : "";
}

struct WebServer::Callbacks {
    using TalkPtr = std::shared_ptr<Talk>;

    static MHD_Result MayConnect(void* i_Server, const sockaddr* i_Address, socklen_t) {
        auto& server = *static_cast<WebServer*>(i_Server);
        const std::string owner = server.OwnerAt(AskerAt(i_Address));
        const bool bTrusted = server.IsTrusted(owner);
        const int held = server.HeldBy(owner);
        if (!bTrusted && held >= c_ConnectionsOfOne) return MHD_NO;
        // Full means 900 lines: 1000 less the 100 kept free. From then on a stranger gets in only
        // if MakeRoom closes somebody else's line. A trusted caller also tries to free one, but
        // passes this check even if that fails.
        const bool bFull = int(server.m_Lines.size()) >= c_Connections - c_ConnectionsOfOurs;
        return !bFull || server.MakeRoom(bTrusted ? 0 : held) || bTrusted ? MHD_YES : MHD_NO;
    }
    static void Count(void* i_Server, MHD_Connection* i_Connection, void** io_Line,
                      MHD_ConnectionNotificationCode i_What) {
        auto& server = *static_cast<WebServer*>(i_Server);
        if (i_What == MHD_CONNECTION_NOTIFY_STARTED) {
            // A list does not move its elements, so the pointer that the library keeps for LineOf
            // holds until the line is removed.
            Line& line =
                server.m_Lines.emplace_back(Line{.connection = i_Connection, .owner = "", .since = Clock::realtime()});
            server.SetOwner(line, server.OwnerAt(AddressOf(i_Connection)));
            *io_Line = &line;
        } else if (Line* line = static_cast<Line*>(std::exchange(*io_Line, nullptr))) {
            // Gives the share back before the line goes, or m_Held would count it for ever. After
            // Close the owner is already empty and nothing changes.
            server.SetOwner(*line, "");
            server.m_Lines.remove_if([&](const Line& other) { return &other == line; });
        }
    }
    static Line* LineOf(MHD_Connection* i_Connection) {
        const auto* info = MHD_get_connection_info(i_Connection, MHD_CONNECTION_INFO_SOCKET_CONTEXT);
        return info ? static_cast<Line*>(info->socket_context) : nullptr;
    }
    // Behind a proxy it is known only now for whom the line is. False: he has too many.
    static bool MayAsk(WebServer& io_Server, Line& io_Line, const Question& i_Question) {
        if (!i_Question.IsForwarded()) return true;
        const std::string owner = io_Server.OwnerAt(i_Question.Asker());
        io_Line.bForwarded = true;
        // This line is counted before the check, hence <= here and >= in MayConnect, which asks
        // before the line exists: either way a stranger's 40th line passes and the 41st does not.
        io_Server.SetOwner(io_Line, owner);
        return io_Server.IsTrusted(owner) || io_Server.HeldBy(owner) <= c_ConnectionsOfOne;
    }

    static MHD_Result Access(void* i_Server, MHD_Connection* i_Connection, const char* i_Path, const char* i_Method,
                             const char*, const char* i_Data, size_t* io_Size, void** io_Talk) {
        auto& server = *static_cast<WebServer*>(i_Server);
        auto* owned = static_cast<TalkPtr*>(*io_Talk);
        // The library calls first with the headers alone, then with pieces of the body, and at
        // last with a size of 0. *io_Talk carries the Talk from one call to the next.
        if (!owned) {
            *io_Talk = owned = new TalkPtr(std::make_shared<Talk>());
            (*owned)->server = &server;
            (*owned)->question = {i_Method, i_Path, {}, i_Connection};
            const char* length = MHD_lookup_connection_value(i_Connection, MHD_HEADER_KIND, "Content-Length");
            const bool bTooLong = length && std::strtoull(length, nullptr, 10) > c_LongestBody;
            Line* line = LineOf(i_Connection);
            const bool bTooMany = line && !MayAsk(server, *line, (*owned)->question);
            // A refused question counts as asked, so the code below passes over the handler and
            // queues the 413 or 429 without waiting for the body.
            if (!bTooLong && !bTooMany) return MHD_YES;
            (*owned)->bAsked = true;
            (*owned)->Take({bTooLong ? 413 : 429, "{}"});
        }
        const TalkPtr talk = *owned;
        if (*io_Size && !talk->bAsked) {
            // A chunked body announces no length, so the sum is checked with every piece. MHD_NO
            // drops the connection without an answer.
            if (talk->question.body.size() + *io_Size > c_LongestBody) return MHD_NO;
            talk->question.body.append(i_Data, *io_Size);
            *io_Size = 0;
            return MHD_YES;
        }
        // A resumed connection comes through here again with the same Talk; the flag keeps the
        // handler from being asked twice.
        if (!std::exchange(talk->bAsked, true)) {
            if (Line* line = LineOf(i_Connection)) line->bAsked = true;
            try {
                server.m_Handler(talk->question, [talk](Answer i_Answer) { talk->Take(std::move(i_Answer)); });
            } catch (const std::exception& error) {
                Log::Exception(error, i_Path);
                // Has no effect if the handler replied before it threw.
                talk->Take({500, "{}"});
            }
        }
        if (!talk->bAnswered) {
            // Take resumes only what it finds in this set, so a suspended connection that is not
            // in it would never wake.
            server.m_Sleeping.insert(talk);
            MHD_suspend_connection(i_Connection);
            return MHD_YES;
        }
        // From here on MakeRoom may close the line again.
        if (Line* line = LineOf(i_Connection)) line->bAnswered = true;
        return Queue(i_Connection, talk->answer);
    }
    static MHD_Result Queue(MHD_Connection* i_Connection, const Answer& i_Answer) {
        // The library copies the body, so the answer need not outlive this call.
        MHD_Response* response = MHD_create_response_from_buffer(
            i_Answer.body.size(), const_cast<char*>(i_Answer.body.data()), MHD_RESPMEM_MUST_COPY);
        if (!response) return MHD_NO;
        MHD_add_response_header(response, "Content-Type", i_Answer.type.c_str());
        const MHD_Result result = MHD_queue_response(i_Connection, unsigned(i_Answer.status), response);
        // Gives up our reference only; a queued response lives until the library is done with it.
        MHD_destroy_response(response);
        return result;
    }
    static void Completed(void* i_Server, MHD_Connection* i_Connection, void** io_Talk, MHD_RequestTerminationCode) {
        if (Line* line = LineOf(i_Connection)) {
            // The line may stay open for another question, so its 15 s start afresh. A proxy's
            // line belongs to nobody until MayAsk learns for whom it comes next.
            line->bAsked = line->bAnswered = false;
            line->since = Clock::realtime();
            if (line->bForwarded) static_cast<WebServer*>(i_Server)->SetOwner(*line, "");
        }
        auto* owned = static_cast<TalkPtr*>(*io_Talk);
        // The handler may still hold the reply, and with it the Talk. Without a server a late
        // reply is merely stored and does not touch the finished connection.
        if (owned) (*owned)->server = nullptr;
        delete owned;
        *io_Talk = nullptr;
    }
};

WebServer::WebServer(int i_Port, Handler i_Handler) : m_Handler(std::move(i_Handler)) {
    Trust(c_Home);
    constexpr unsigned c_Silence = 30; // s; who waits for an answer of ours may wait longer
    for (const unsigned family : {unsigned(MHD_USE_DUAL_STACK), 0u}) { // not every system has long addresses
        m_Daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME | family, uint16_t(i_Port),
                                    &Callbacks::MayConnect, this, &Callbacks::Access, this, MHD_OPTION_NOTIFY_COMPLETED,
                                    &Callbacks::Completed, this, MHD_OPTION_NOTIFY_CONNECTION, &Callbacks::Count, this,
                                    MHD_OPTION_CONNECTION_LIMIT, unsigned(c_Connections), MHD_OPTION_CONNECTION_TIMEOUT,
                                    c_Silence, MHD_OPTION_END);
        if (m_Daemon) break;
    }
    if (!m_Daemon) throw WebServerError("The port " + std::to_string(i_Port) + " is taken");
    // Asked back from the daemon, because for port 0 the system chooses the number.
    m_Port = MHD_get_daemon_info(m_Daemon, MHD_DAEMON_INFO_BIND_PORT)->port;
}
WebServer::~WebServer() {
    // Goes through a copy, since Take erases from m_Sleeping. The library wants no connection
    // suspended when it is stopped; Work then lets the woken ones queue their 503.
    for (const auto& talk : std::set(m_Sleeping)) talk->Take({503, "{}"});
    Work(0);
    MHD_stop_daemon(m_Daemon);
}
void WebServer::Trust(const std::string& i_Address) {
    if (i_Address != c_Nameless) m_Trusted.insert(i_Address);
}
bool WebServer::IsTrusted(const std::string& i_Address) const {
    return m_Trusted.contains(i_Address);
}
void WebServer::Work(int i_Milliseconds) {
    MHD_run_wait(m_Daemon, i_Milliseconds);
    constexpr double c_Pause = 1; // s
    // Lines are looked through at most once a second, however often Work is called, so a slow one
    // may last somewhat longer than 15 s.
    if (Clock::realtime() - m_Looked < c_Pause) return;
    m_Looked = Clock::realtime();
    CloseSlowLines();
}

// --- lines

// A machine that we trust has a share of its own: its neighbours may be anybody.
std::string WebServer::OwnerAt(const std::string& i_Address) const {
    return IsTrusted(i_Address) ? i_Address : HouseholdOf(i_Address);
}
void WebServer::SetOwner(Line& io_Line, const std::string& i_Owner) {
    // An owner without lines leaves the map, and the empty owner never enters it, so each entry
    // counts at least one line.
    if (const auto held = m_Held.find(io_Line.owner); held != m_Held.end() && --held->second == 0) m_Held.erase(held);
    io_Line.owner = i_Owner;
    if (!i_Owner.empty()) ++m_Held[i_Owner];
}
int WebServer::HeldBy(const std::string& i_Owner) const {
    const auto held = m_Held.find(i_Owner);
    return held == m_Held.end() ? 0 : held->second;
}
void WebServer::Close(Line& io_Line) { // which the library notices when it works next
    io_Line.bClosing = true;
    // The share is free at once, but the Line stays in m_Lines until the library reports the end
    // to Count. That is why CloseSlowLines can call this while it walks the list.
    SetOwner(io_Line, "");
    const auto* info = MHD_get_connection_info(io_Line.connection, MHD_CONNECTION_INFO_CONNECTION_FD);
    if (info) shutdown(info->connect_fd, SHUT_RDWR);
}
// Who waits for us keeps his line. Whoever takes his answer drop by drop does not: he may do so for ever.
bool WebServer::MakeRoom(int i_Held) {
    const std::string* busiest = nullptr;
    // Somebody must hold at least two more than the newcomer: one with 3 lines displaces an owner
    // of 5, and both then have 4. With a difference of one they would only swap places, and could
    // do so endlessly.
    int most = i_Held + 1;
    for (const auto& [owner, held] : m_Held)
        if (held > most && !IsTrusted(owner)) {
            busiest = &owner;
            most = held;
        }
    if (!busiest) return false;
    // New lines join at the end, so this finds the owner's oldest connection that may be closed.
    // If all of his wait for our answer, there is no room.
    const auto line = std::find_if(m_Lines.begin(), m_Lines.end(), [&](const Line& one) {
        return one.owner == *busiest && (!one.bAsked || one.bAnswered) && !one.bClosing;
    });
    if (line != m_Lines.end()) Close(*line);
    return line != m_Lines.end();
}
void WebServer::CloseSlowLines() {
    const double begun = Clock::realtime() - c_LongestQuestion;
    // bAsked is set only once the question is complete, so this also ends a line that sends a byte
    // now and then and so never falls silent for 30 s.
    for (Line& line : m_Lines)
        if (!line.bAsked && !line.bClosing && line.since < begun) Close(line);
}

// --- questions

std::string WebServer::Question::Header(const char* i_Name) const {
    const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, i_Name);
    return value ? value : "";
}

std::string WebServer::Question::Address() const {
    const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD);
    sockaddr_storage address{};
    socklen_t size = sizeof address;
    auto* known = reinterpret_cast<sockaddr*>(&address);
    // getsockname gives our end of the connection, not the caller's; on failure the text is empty.
    return info && getsockname(info->connect_fd, known, &size) == 0 ? TextOf(known) : "";
}
bool WebServer::Question::IsForwarded() const {
    return AddressOf(connection) == c_Home && !Header(c_ForwardedFor).empty();
}
std::string WebServer::Question::Asker() const {
    if (!IsForwarded()) return AddressOf(connection);
    // The proxy adds the one that it knows to those that it was told, on the same line or on one of its own.
    std::string all;
    MHD_get_connection_values(
        connection, MHD_HEADER_KIND,
        [](void* o_All, MHD_ValueKind, const char* i_Name, const char* i_Value) {
            // Each such header overwrites the one before: of "a, b" and then "c, d" the second
            // remains, and the last item, "d", is the one that the proxy added.
            if (EqualsIgnoringCase(i_Name, c_ForwardedFor) && i_Value) *static_cast<std::string*>(o_All) = i_Value;
            return MHD_YES;
        },
        &all);
    const std::string last(Trim(Split(all, ',').back()));
    sockaddr_in address{};
    if (inet_pton(AF_INET, last.c_str(), &address.sin_addr) == 1) return last.starts_with("127.") ? c_Nameless : last;
    in6_addr longer{};
    const std::string text = inet_pton(AF_INET6, last.c_str(), &longer) == 1 ? TextOf(longer) : "";
    // Writing the parsed address anew gives all spellings of it one owner. Whoever is named as
    // this machine becomes nameless, or he would pass for c_Home and be trusted without limit.
    return text.empty() || text == c_LongHome || text.starts_with("127.") ? c_Nameless : text;
}

} // namespace engine
