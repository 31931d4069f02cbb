// These modules carry data from the menu into a match and back, while the scenes between them come and go. The menu
// fills them before it loads the match's scene and empties them afterwards; the results stay until they are collected.
//
//   if (auto* module = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>()) module->gameModeId = "gm_koth";
#pragma once

#include "framework/runtime/game_modules.h"
#include "game/records/match_results.h"
#include "game/records/teams.h"

#include <optional>

namespace game {

// What all of these have in common: once cleared it is as new.
template <class Data>
class DataModule : public ZoGameModule, public Data {
protected:
    void OnClear() override { static_cast<Data&>(*this) = Data(); }
};

class ConsumablesModule final : public DataModule<ActiveConsumables> {
}; // what the player switched on for the next match

struct LastMatch {
    int64_t playFabStartTime = -1, playFabEndTime = -1; // s since 1970; -1: none
    std::optional<GameModeResults> results;             // none: he left before its end
};
class GameResultsModule final : public DataModule<LastMatch> {};

// Says where the match is.
struct GameServerInfo {
    std::string serverIp;
    int32_t serverPort = 0;
    std::string playerSession; // proves who the player is: compared, never shown
};
class GameServerInfoModule final : public DataModule<GameServerInfo> {};

// Says that the way leads back into a match that goes on.
struct LoadingGame {
    bool bRejoiningGame = false, bReloadingGame = false;
};
class LoadingGameModule final : public DataModule<LoadingGame> {};

struct OfflineMatchGameMode {
    std::string gameModeId;
    bool IsValidConfig() const { return !gameModeId.empty(); }
};
class OfflineMatchGameModeModule final : public DataModule<OfflineMatchGameMode> {};

struct OfflineMatchMap {
    std::string mapId;
    int32_t mapTier = -1, mapVariant = 0;
    std::string mapCondition;
    bool IsValidConfig() const { return !mapId.empty() && mapTier >= 0 && mapVariant >= 0; }
};
class OfflineMatchMapModule final : public DataModule<OfflineMatchMap> {};

struct OfflineMatchTeams {
    std::vector<TeamDescriptor> teams;
};
class OfflineMatchTeamsModule final : public DataModule<OfflineMatchTeams> {};

// Says how the next start of the application goes.
struct RestartApp {
    bool bClearLocalData = false, bShowRestartPopup = false;
};
class RestartAppModule final : public DataModule<RestartApp> {};

} // namespace game
