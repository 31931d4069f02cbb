// The logger keeps what the game says as a file beside the player's things, where whoever helps him can read it. Lines
// are written as they come, since a game that was killed must leave its log, too. The newest ten files stay.
//
// content/Debug/LoggerConfig says where and how much, and airgame.ini beside the game may say otherwise:
//
//   [LoggerConfig]
//   logFileRoot=/var/log/airgame
//   logFileSeverityInt=2
//   logSeverityInt=2
//
// Match servers write none: their host keeps what they say.
#pragma once

#include "engine/objects/asset.h"
#include "engine/text/log.h"
#include "framework/runtime/singleton.h"
#include "game/common/namespace.h"

#include <fstream>

namespace game {

class LoggerConfig final : public SettingsAsset {
public:
    std::string logFileRoot; // empty: "logs" among the player's things
    std::string logFileName = "airgame.log";
    int32_t logFileSeverity = int32_t(LogType::Info);  // the highest kind of line that is written: see LogType
    int32_t logSeverity = int32_t(LogType::Exception); // the same for all that is said, also in a terminal
    bool bLogStackTraces = false;
    void Visit(Fields& v) override;
};

class Logger : public ZoSingleton<Logger> {
public:
    void Initialize();
    bool bInitialized() const { return m_File.is_open(); }
    static constexpr Main<&Logger::Initialize> InitializeMain{};

private:
    void OnLine(const LogLine& i_Line);
    std::ofstream m_File;
    int m_Severity = 0;
    bool m_bLogStackTraces = false;
};

} // namespace game
