// Finds the maps and the rewards of a game mode, whatever its kind.
#pragma once

#include "game/titledata/match/game_mode_maps.h"
#include "game/titledata/match/game_mode_rewards.h"

namespace game {

struct AvailableMaps {
    int tier = -1; // the highest one, not above what was asked for, that has any; -1: there are none
    std::vector<std::shared_ptr<const PTD_GameModeMap>> maps;
};

namespace GameModeMapsUtility {
const PTD_GameModeMaps* GetGameModeMaps(const std::string& i_GameModeId);
std::shared_ptr<const PTD_GameModeMap> GetGameModeMap(const std::string& i_GameModeId, const std::string& i_MapId,
                                                      int i_Tier, int i_Variant);
template <class T, class Mode>
std::shared_ptr<const T> GetMapOf(const Mode& i_Mode) { // a running match's; none when it is another mode's
    return std::dynamic_pointer_cast<const T>(
        GetGameModeMap(i_Mode.gameModeId(), i_Mode.mapId(), i_Mode.mapTier(), i_Mode.mapVariant()));
}
AvailableMaps GetAvailableMapsFor(const std::string& i_GameModeId, int i_Tier, const std::string& i_MapId = {});
std::vector<std::string> ComputeNewMapIds(int i_Tier); // where one fights from this tier on, in any mode
} // namespace GameModeMapsUtility

namespace GameModeRewardConfigsUtility {
const PTD_GameModeRewardConfigs* GetGameModeRewardConfigs(const std::string& i_GameModeId);
std::shared_ptr<const PTD_GameModeRewardConfig> GetGameModeRewardConfig(const std::string& i_GameModeId, int i_Level);
} // namespace GameModeRewardConfigsUtility

} // namespace game
