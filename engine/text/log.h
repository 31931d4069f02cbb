// The log. One line a message; whoever shows or stores lines subscribes to Log::onLine().
// Secrets (device ids, tickets, session ids) are masked by their owners before they get here: see Mask.
#pragma once

#include "engine/objects/event.h"

#include <fmt/format.h>

#include <string>
#include <string_view>

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Info = 3, Exception = 4 };

struct LogLine {
    LogType type;
    std::string text;
    std::string stack; // only of exceptions and errors, and only when it is known
};

namespace Log {

void Write(LogType i_Type, std::string i_Text, std::string i_Stack = {}); // from any thread

template <class... A>
void Info(fmt::format_string<A...> i_Format, A&&... args) {
    Write(LogType::Info, fmt::format(i_Format, std::forward<A>(args)...));
}
template <class... A>
void Warning(fmt::format_string<A...> i_Format, A&&... args) {
    Write(LogType::Warning, fmt::format(i_Format, std::forward<A>(args)...));
}
template <class... A>
void Error(fmt::format_string<A...> i_Format, A&&... args) {
    Write(LogType::Error, fmt::format(i_Format, std::forward<A>(args)...));
}
void Exception(const std::exception& i_Error, std::string_view i_Where = {});

// Called on the main thread only; lines of workers arrive with the next frame.
EventPort<const LogLine&>& onLine();
void DeliverPending(); // the frame loop calls it

std::string Mask(std::string_view i_Secret); // enough to tell two apart, never enough to use

} // namespace Log

// Keeps the lines written while it lives, and can silence them: tests assert on what the system says.
class LogCapture {
public:
    explicit LogCapture(bool i_bSilent = true);
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    bool Contains(std::string_view i_Part) const;
    int Count(LogType i_Type) const;
    std::vector<LogLine> lines;

private:
    Callback<const LogLine&> m_Callback;
    bool m_bWasSilent;
};

} // namespace engine
