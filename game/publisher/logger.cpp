/*
 * Opens a new dated log file at the start and copies the game's lines into it. Initialize takes
 * each setting from the ini parameters, with the asset's value as the default, makes the folder,
 * clears out old logs, and only then opens the file and subscribes to Log::onLine. From there each
 * line reaches OnLine, which filters it by severity and flushes it at once.
 */
#include "game/publisher/logger.h"

#include "engine/files/files.h"
#include "engine/objects/fields.h"
#include "engine/text/date_time.h"
#include "engine/text/log_limit.h"
#include "framework/runtime/ini.h"
#include "game/startup/startup.h"

#include <algorithm>
#include <filesystem>

namespace game {

void LoggerConfig::Visit(Fields& v) {
    v("logFileRoot", logFileRoot);
    v("logFileName", logFileName);
    v("logFileSeverity", logFileSeverity);
    v("logSeverity", logSeverity);
    v("logStackTraces", bLogStackTraces);
}

// Ours begin with a date and end with the name; whatever else lies there belongs to somebody else.
static void ForgetOldest(const std::string& i_Folder, const std::string& i_Name) {
    constexpr size_t c_Kept = 10;
    std::vector<std::string> logs;
    // The length is tested first, so file[8] lies within the name. With airgame.log a fitting name
    // has 16 + 11 = 27 characters.
    for (const std::string& file : Files::List(i_Folder))
        if (file.size() == std::size("20261231-235959_") - 1 + i_Name.size() && file[8] == '-' &&
            file.ends_with(i_Name))
            logs.push_back(file);
    // Leaves nine, as the file about to be opened is the tenth: of 15 logs the first six go. This
    // counts on a list sorted by name, where the date in front puts the oldest first.
    for (size_t i = 0; i + c_Kept <= logs.size(); ++i)
        Files::Delete(Files::Join(i_Folder, logs[i])); // the oldest first
}

void Logger::Initialize() {
    const auto config = Assets::Load<LoggerConfig>("Debug/LoggerConfig");
    // A second call keeps the file that is already open.
    if (bInitialized() || !config) return;
    constexpr const char* c_Section = "LoggerConfig";
    std::string folder = ZoIniParams::GetDataMain(c_Section, "logFileRoot", config->logFileRoot);
    if (folder.empty()) folder = Files::Join(Files::persistentData(), "logs");
    const std::string name = ZoIniParams::GetDataMain(c_Section, "logFileName", config->logFileName);
    m_Severity =
        std::clamp(ZoIniParams::GetIntDataMain(c_Section, "logFileSeverityInt", config->logFileSeverity), 0, 4);
    Log::SetLimit(
        LogType(std::clamp(ZoIniParams::GetIntDataMain(c_Section, "logSeverityInt", config->logSeverity), 0, 4)));
    m_bLogStackTraces = ZoIniParams::GetBoolDataMain(c_Section, "bLogStackTraces", config->bLogStackTraces);

    std::error_code error;
    std::filesystem::create_directories(folder, error);
    ForgetOldest(folder, name);
    m_File.open(Files::Join(folder, DateTime::UtcNow().Format("yyyyMMdd-HHmmss") + "_" + name), std::ios::app);
    if (!bInitialized())
        Log::Error("[Logger] Cannot create a log file in {}.", folder);
    else
        Log::onLine().Subscribe(this, &Logger::OnLine);
}
void Logger::OnLine(const LogLine& i_Line) {
    // A limit of 2 lets Error, Assert and Warning through, the types 0 to 2.
    if (int(i_Line.type) > m_Severity) return;
    static constexpr const char* c_Names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    m_File.clear(); // a full disk has room again
    // Together with the line break from endl this leaves an empty line between two entries, but
    // none at the top of the file.
    if (m_File.tellp() > 0) m_File << '\n';
    m_File << '[' << c_Names[int(i_Line.type)] << "]-" << i_Line.text;
    if (m_bLogStackTraces && !i_Line.stack.empty()) m_File << " (" << i_Line.stack << ')';
    m_File << std::endl; // now: the next moment may be the last
}

class SbLogger : public StartupFunction {
    void Run() override { Logger::InitializeMain(); }
};

} // namespace game

template struct engine::Class<game::LoggerConfig>;
template struct engine::Class<game::SbLogger>;
