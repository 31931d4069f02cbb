// Names that many features share: scenes, tags, the ids of game-data assets, the mixer's volumes. Scenes, assets, stored
// preferences and backend data are looked up by them.
#pragma once

#include "engine/text/enum.h"
#include "framework/core/name.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

enum class CurrencyType : int32_t { None, Premium, Soft };
enum class FlightInputMethod : int32_t { Accelerometer, VirtualJoystick, Trackpad };
ENUM_NAMES(FlightInputMethod)

enum class GameScene : int32_t {
    Client_PreWarm,
    Client_Startup,
    Client_Login,
    Client_Benchmark,
    Client_Menu,
    Client_Game,
    Client_Hangar,
    Client_Restarter,
    Server_Startup,
    Server_Main,
    BattleSimulator_Startup,
    BattleSimulator_Login,
    BattleSimulator_Configurator,
    BattleSimulator_Main,
    MapTool_PreWarm,
    MapTool_Startup,
    MapTool_Login,
    MapTool_Load,
    Gym_Startup,
    Gym_Main,
    Map_UnitedKingdom,
    Map_Malta,
    Map_Mountains,
    Map_Pacific,
    Map_Artic,
    Map_Desert,
    Map_Jungle,
    Map_Normandy,
    Map_Airport,
    Map_Desert2,
    Map_Gibraltar
};
struct GameSceneUtility {
    static std::string GetSceneName(GameScene i_Scene) { return GetSceneNameByIndex(int(i_Scene)); }
    static std::string GetSceneNameByIndex(int i_Index); // empty outside the table
};

namespace Tag {
inline constexpr const char *s_Respawn = "Respawn", *s_Finish = "Finish", *s_EditorOnly = "EditorOnly",
                            *s_MainCamera = "MainCamera", *s_Player = "Player", *s_GameController = "GameController",
                            *s_UICanvas = "UICanvas";
}
namespace CustomTag { // by which pages are found that outlive scenes
inline const ZoName s_UiPageLoadingTag("uipage_loading"), s_UiPageDebugConsole("uipage_debugconsole");
}
namespace ObjectiveTags {
inline constexpr const char *s_ObjectiveTag_Aircraft = "aircraft", *s_ObjectiveTag_Unit = "unit";
}
namespace AudioMixerVolumes {
inline constexpr const char *s_Volume_Master = "Volume_Master", *s_Volume_Aircrafts = "Volume_Aircrafts",
                            *s_Volume_SFX = "Volume_SFX", *s_Volume_Music = "Volume_Music";
}
namespace OptionKey { // what the player has answered once for this machine
inline constexpr const char *remindersOff = "notifications_off", *consent = "publisher_consent",
                            *consentHosts = "publisher_consent_hosts";
}
namespace PlayerPrefsKey { // of one player
inline constexpr const char *inputModeSet = "input_mode_set", *hadTroubleLastMatch = "had_trouble_last_match",
                            *firstBattleDone = "first_battle_already_done"; // the hangar may be seen
}

namespace GameData {
namespace AssetType {
inline const ZoName TEAMS_INFO("TeamsInfo"), UNITS("Units"), GAME_MODES("GameModes"), CAMERA_SETS("CameraSets");
}
namespace AssetId {
namespace CameraSetEntryId {
inline const ZoName EXTERNAL("EXTERNAL"), EXTERNAL_EXP("EXTERNAL_EXP"), EXTERNAL_ZOOM("EXTERNAL_ZOOM"),
    COCKPIT("COCKPIT"), DEATH("DEATH"), BOMBER("BOMBER");
}
namespace TeamInfo {
inline const ZoName PLAYER_TEAM("PlayerTeam"), OPPONENT_TEAM("OpponentTeam"), PVE_TEAM("PvE");
}
namespace GameModeId {
inline constexpr const char *DOGFIGHT = "GM_DOGFIGHT", *ANNIHILATION = "GM_ANNIHILATION", *KOTH = "GM_KOTH",
                            *KOTH_ACE = "GM_KOTH_ACE", *TOTALDEFENSE = "GM_TOTALDEFENSE";
inline std::string LESSON(int i_Number) {
    return "LESSON_" + std::to_string(i_Number); // 1 to 8
}
} // namespace GameModeId
} // namespace AssetId
} // namespace GameData

} // namespace game
