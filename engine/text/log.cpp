/*
 * Prints log lines and hands them to listeners on the main thread. Write prints at once on the
 * calling thread, then delivers directly if that is the main thread and no delivery is running;
 * otherwise the line waits in pending until DeliverPending. A LogCapture is such a listener, so it
 * sees lines of other threads only after that call.
 */
#include "engine/text/log.h"
#include "engine/text/log_limit.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>

namespace engine {

namespace {

struct LogState {
    std::mutex mutex;
    std::vector<LogLine> pending; // written by workers
    std::thread::id mainThread = std::this_thread::get_id();
    Event<const LogLine&> onLine;
    std::atomic<bool> silent = false;
    std::atomic<LogType> limit = LogType::Exception;
    bool delivering = false;
};
LogState& TheLog() {
    static LogState* state = new LogState; // lives as long as any static object that still logs
    return *state;
}
// Creates the state during static initialization, so that mainThread is the thread that starts the
// program and not whichever logs first.
[[maybe_unused]] const auto& s_MadeOnMainThread = TheLog();

// On a full disk, or when nobody reads any more, the line is lost and the program goes on.
void Print(const LogLine& i_Line) {
    static constexpr const char* c_Marks[] = {"E ", "A ", "W ", "  ", "X "};
    std::string text = c_Marks[int(i_Line.type)] + i_Line.text + '\n';
    if (!i_Line.stack.empty()) text += i_Line.stack + '\n';
    // One call for the whole text, so that lines of several threads do not mix within a stream.
    std::fwrite(text.data(), 1, text.size(), i_Line.type == LogType::Info ? stdout : stderr);
}

// A listener that fails or logs itself must not hurt whoever wrote the line: its error is only printed, and its own lines
// arrive with the next frame.
void Deliver(LogState& io_State, const LogLine& i_Line) {
    io_State.delivering = true;
    io_State.onLine.RaiseGuarded(
        [&](const std::exception& e) {
            if (!io_State.silent) Print({LogType::Exception, e.what(), {}});
        },
        i_Line);
    io_State.delivering = false;
}

} // namespace

void Log::Write(LogType i_Type, std::string i_Text, std::string i_Stack) {
    LogState& state = TheLog();
    if (i_Type > state.limit && i_Type != LogType::Exception) return;
    LogLine line{i_Type, std::move(i_Text), std::move(i_Stack)};
    if (!state.silent) Print(line);
    // The thread is compared first, so other threads never read delivering here, which is a plain
    // bool. While it is set, a listener's own line is queued instead of calling the listeners
    // again from within.
    if (std::this_thread::get_id() == state.mainThread && !state.delivering) return Deliver(state, line);
    std::lock_guard lock(state.mutex);
    state.pending.push_back(std::move(line));
}

void Log::SetLimit(LogType i_Last) {
    TheLog().limit = i_Last;
}

void Log::Exception(const std::exception& i_Error, std::string_view i_Where) {
    Write(LogType::Exception,
          i_Where.empty() ? std::string(i_Error.what()) : fmt::format("{}: {}", i_Where, i_Error.what()));
}

EventPort<const LogLine&>& Log::onLine() {
    return TheLog().onLine.port();
}

void Log::DeliverPending() {
    LogState& state = TheLog();
    std::vector<LogLine> lines;
    {
        std::lock_guard lock(state.mutex);
        // Taken out under the lock but delivered without it: a listener that logs gets to Write,
        // which locks the same mutex. Its line lands in the emptied pending and waits for the next
        // call.
        lines.swap(state.pending);
    }
    for (const LogLine& line : lines) Deliver(state, line);
}

// A 32-bit FNV-1a hash, of which the low 16 bits are shown as four digits. Equal secrets give
// equal marks, so lines can be matched; different ones may share a mark.
std::string Log::Mask(std::string_view i_Secret) {
    uint32_t hash = 2166136261u;
    for (unsigned char c : i_Secret) hash = (hash ^ c) * 16777619u;
    return i_Secret.empty() ? "(none)" : fmt::format("***{:04x}", hash & 0xffff);
}

// The old silent state is saved before it is changed, so nested captures restore it properly when
// they end in reverse order.
LogCapture::LogCapture(bool i_bSilent)
    : m_Callback([this](const LogLine& line) { lines.push_back(line); }), m_bWasSilent(TheLog().silent) {
    if (i_bSilent) TheLog().silent = true;
    Log::onLine().Subscribe(m_Callback);
}
LogCapture::~LogCapture() {
    // The callback holds this, so it has to go before lines does.
    Log::onLine().Unsubscribe(m_Callback);
    TheLog().silent = m_bWasSilent;
}
bool LogCapture::Contains(std::string_view i_Part) const {
    return std::any_of(lines.begin(), lines.end(),
                       [&](const LogLine& line) { return line.text.find(i_Part) != std::string::npos; });
}
int LogCapture::Count(LogType i_Type) const {
    return int(std::count_if(lines.begin(), lines.end(), [&](const LogLine& line) { return line.type == i_Type; }));
}

} // namespace engine
