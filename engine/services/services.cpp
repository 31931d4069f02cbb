#include "engine/services/services.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/random/random.h"
#include "engine/services/match_hosting.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <unordered_map>

namespace engine {

namespace {

using Table = std::unordered_map<std::type_index, std::unique_ptr<Service>>;
template <class T>
std::pair<const std::type_index, std::unique_ptr<Service> (*)()> StandIn() {
    return {typeid(T), []() -> std::unique_ptr<Service> { return std::make_unique<T>(); }};
}
Table& AllServices() {
    static Table table;
    // As the initializer of a static, the registration runs once, however often the table is
    // fetched.
    static const bool s_bOnce = (Loop::AtReset([] { AllServices().clear(); }), true);
    (void)s_bOnce;
    return table;
}

} // namespace

Service& Services::Find(std::type_index i_Type) {
    static const std::unordered_map<std::type_index, std::unique_ptr<Service> (*)()> standIns{
        StandIn<SignIn>(),         StandIn<KeyChain>(),     StandIn<LocalNotifications>(),
        StandIn<Analytics>(),      StandIn<CrashReports>(), StandIn<Support>(),
        StandIn<Consent>(),        StandIn<Sharing>(),      StandIn<MatchHosting>(),
        StandIn<SessionRecorder>()};
    auto& service = AllServices()[i_Type];
    if (!service) service = standIns.at(i_Type)();
    return *service;
}
void Services::Put(std::type_index i_Type, std::unique_ptr<Service> i_Service) {
    // The former service is destroyed here, so a reference that Get returned for it must not be
    // used any longer.
    AllServices()[i_Type] = std::move(i_Service);
}

void SignIn::Login(Network, bool, std::function<void(bool, std::string)> i_Done) {
    Loop::Post([i_Done] { i_Done(false, "cancelled"); });
}
void LocalNotifications::Show(const std::string&, const std::string&, const std::string&,
                              std::function<void(bool)> i_Done) {
    Loop::Post([i_Done] { i_Done(false); });
}
void Analytics::Event(const std::string& i_Name, const Json& i_Values) {
    Log::Info("[Analytics] {} {}", i_Name, i_Values.IsNull() ? "" : i_Values.Write());
}
void Analytics::Purchase(const std::string& i_ProductId, double i_Price, const std::string& i_Currency) {
    Log::Info("[Analytics] purchase {} {} {}", i_ProductId, i_Price, i_Currency);
}
void Analytics::Flow(const std::string& i_Currency, double i_Amount, const std::string& i_Kind,
                     const std::string& i_Item) {
    Log::Info("[Analytics] flow {} {} {} {}", i_Currency, i_Amount, i_Kind, i_Item);
}
void CrashReports::SetKey(const std::string& i_Key, const std::string& i_Value, IfThere i_IfThere) {
    constexpr int c_Most = 4096;
    if (i_Key.empty() || i_Value.empty()) return;
    std::string key = i_Key;
    if (m_Keys.contains(key) && i_IfThere == IfThere::Keep) return;
    // Tries key#1, key#2 and so on until one is free, and gives up without storing anything once
    // key#4096 is taken as well.
    for (int n = 1; i_IfThere == IfThere::AddAnother && m_Keys.contains(key); ++n) {
        if (n > c_Most) return;
        key = i_Key + "#" + std::to_string(n);
    }
    // This is the virtual form, so a derived reporter gets the key in its final shape.
    SetKey(key, i_Value);
}
void CrashReports::Note(const std::string& i_Line) {
    m_Lines.push_back(i_Line);
    // The 201st line drops the oldest 100 and leaves 101, so the erasing is not needed again at
    // each further note.
    if (m_Lines.size() > 200) m_Lines.erase(m_Lines.begin(), m_Lines.begin() + 100);
    Keep();
}

// What a signal may touch: nothing that allocates or locks.
static char s_DyingPath[1024];
static std::atomic<const char*> s_DyingText;
static std::atomic<size_t> s_DyingSize;

CrashReports::~CrashReports() {
    if (s_DyingText == m_Report.data()) {
        s_DyingSize = 0;
        s_DyingText = nullptr;
    }
}

void CrashReports::Keep() {
    const bool bWatched = s_DyingText == m_Report.data() && s_DyingText;
    if (bWatched) s_DyingSize = 0; // half a report is none
    m_Report.clear();
    for (const auto& [key, value] : m_Keys) m_Report += key + ": " + value + "\n";
    for (const std::string& line : m_Lines) m_Report += line + "\n";
    if (bWatched) {
        // The text may have moved while it grew. The pointer is set before the size, so the new
        // size is not published together with the old buffer.
        s_DyingText = m_Report.data();
        s_DyingSize = m_Report.size();
    }
}
// The last lines of a report are the places in the program that were being run. What they are tells
//   addr2line -Cfpe build/client 0x1234      from client.debug beside it
void CrashReports::WriteWhenDying(const std::string& i_Path) {
    // The closing zero needs a place too, so 1023 bytes still fit. With a longer path no handler
    // is installed.
    if (i_Path.size() >= sizeof s_DyingPath) return;
    void* place;
    backtrace(&place, 1); // the first call loads what it needs, which is too late for who dies
    std::strcpy(s_DyingPath, i_Path.c_str());
    s_DyingText = m_Report.data();
    s_DyingSize = m_Report.size();
    for (int sign : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        std::signal(sign, [](int i_Sign) {
            const int file = open(s_DyingPath, O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
            if (file >= 0) {
                [[maybe_unused]] auto written = write(file, s_DyingText, s_DyingSize);
                void* places[64];
                backtrace_symbols_fd(places, backtrace(places, std::size(places)), file);
                close(file);
            }
            // The default action is restored and the signal raised again, so the process still
            // dies of it and its parent can see that. Merely returning from a SIGSEGV would run
            // the same instruction again and end up here once more.
            std::signal(i_Sign, SIG_DFL);
            std::raise(i_Sign);
        });
}
void Consent::Ask(std::function<void(bool)> i_Done) {
    Loop::Post([i_Done] { i_Done(true); });
}
void Sharing::SavePicture(const std::string& i_Path, std::function<void(bool)> i_Done) {
    std::string bytes;
    bool bGood = Files::Read(i_Path, bytes) &&
                 Files::Write(Files::Join(Files::persistentData(),
                                          "pictures/" + DateTime::Now().Format("yyyyMMdd-HHmmss") + ".png"),
                              bytes);
    Loop::Post([i_Done, bGood] { i_Done(bGood); });
}

} // namespace engine
