// These settings are what the backend wants of those who call it, and how long a match waits for its players.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_ServerConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t Version = 0, VersionMinor = 0; // of the title data
    bool GeneratePlayStreamEnabled = false;
    std::string RequiredAppVersion;
    bool IsAppVersionCompatible() const { return IsAppVersionAtLeast(RequiredAppVersion, RunningAppVersion()); }
    std::string ToString() const;
    void Visit(Fields& v);
};
struct PTD_ServerConfigs final : TitleSettings<PTD_ServerConfig> {
    static constexpr const char* c_Key = "ServerConfigs";
};

// How long a match waits, in seconds. 0 leaves it to the master.
struct MasterSettings {
    float maxConnectionTime = 0, maxWaitingForFirstPlayerTime = 0, maxWaitingForMatchPreSetupTime = 0,
          gameLiftCheckPlayerSessionInterval = 0;
    bool bOverrideMapSelectionConsiderAiPlayers = false, bMapSelectionConsiderAiPlayers = false;
    void Visit(Fields& v);
};
struct PTD_MasterSettings final : TitleSettings<MasterSettings> {
    static constexpr const char* c_Key = "MasterSettings";
};

} // namespace game
