/*
 * Resolves a game mode id to its tables in two steps: the entry of the mode names a table, and the
 * table is then fetched by that name. The maps and the reward functions share this path through
 * GetTable and pass a missing table on as null or as an empty result. On top of it, two searches
 * compare tiers: one steps down to the nearest tier with maps, the other finds the maps that first
 * appear at a tier.
 */
#include "game/match/rules/game_mode_maps_utility.h"

#include "framework/backend/function_queue.h"
#include "game/meta/match/game_modes_utility.h"

namespace game {

// The member pointer selects which table name of the mode is read. An unknown mode or an empty
// name gives null, so callers must check. The pointer returned is not theirs to delete.
template <class T>
static const T* GetTable(const std::string& i_GameModeId, std::string PTD_GameMode::*i_Name) {
    auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    if (!mode || ((*mode).*i_Name).empty()) return nullptr;
    return ZoGamePlayFabTitleDataHandle::GetEntry<T>(ZoName((*mode).*i_Name));
}

const PTD_GameModeMaps* GameModeMapsUtility::GetGameModeMaps(const std::string& i_GameModeId) {
    return GetTable<PTD_GameModeMaps>(i_GameModeId, &PTD_GameMode::mapsTableName);
}
std::shared_ptr<const PTD_GameModeMap> GameModeMapsUtility::GetGameModeMap(const std::string& i_GameModeId,
                                                                           const std::string& i_MapId, int i_Tier,
                                                                           int i_Variant) {
    const PTD_GameModeMaps* maps = GetGameModeMaps(i_GameModeId);
    return maps ? maps->GetBaseEntry(i_MapId, i_Tier, i_Variant) : nullptr;
}
AvailableMaps GameModeMapsUtility::GetAvailableMapsFor(const std::string& i_GameModeId, int i_Tier,
                                                       const std::string& i_MapId) {
    AvailableMaps available;
    const PTD_GameModeMaps* maps = GetGameModeMaps(i_GameModeId);
    // Tiers are tried downwards until one has a match: asked for 5 with maps at 2 and 3, it passes
    // 5 and 4, takes those of 3 and stops. A negative tier skips the loop and leaves tier at -1.
    for (int tier = i_Tier; maps && tier >= 0 && available.maps.empty(); --tier) {
        for (const auto& map : *maps) {
            // An empty map id matches every map of the tier.
            if (map->mapTier == tier && (i_MapId.empty() || map->mapId == i_MapId)) available.maps.push_back(map);
        }
        if (!available.maps.empty()) available.tier = tier;
    }
    return available;
}

std::vector<std::string> GameModeMapsUtility::ComputeNewMapIds(int i_Tier) {
    std::vector<std::pair<std::string, int>> lowest; // the tier of each map, in the order in which they are met
    for (const auto& mode : GameModesUtility::GetAvailableGameModes()) {
        const PTD_GameModeMaps* maps = GetGameModeMaps(mode->id);
        if (!maps) continue;
        for (const auto& map : *maps) {
            // Entries above the tier can't matter: a map found only there isn't open yet, and they
            // couldn't lower a minimum already found.
            if (map->mapTier > i_Tier) continue;
            // A map may occur in several modes, tiers or variants; it keeps one entry with its
            // lowest tier.
            auto known =
                std::find_if(lowest.begin(), lowest.end(), [&](const auto& m) { return m.first == map->mapId; });
            if (known == lowest.end())
                lowest.emplace_back(map->mapId, map->mapTier);
            else
                known->second = std::min(known->second, map->mapTier);
        }
    }
    std::vector<std::string> ids;
    for (const auto& [id, tier] : lowest)
        if (tier == i_Tier) ids.push_back(id);
    // A map at tier 3 in one mode and 2 in another is new at 2, so a call with 3 leaves it out.
    return ids;
}

const PTD_GameModeRewardConfigs* GameModeRewardConfigsUtility::GetGameModeRewardConfigs(
    const std::string& i_GameModeId) {
    return GetTable<PTD_GameModeRewardConfigs>(i_GameModeId, &PTD_GameMode::rewardTableName);
}
std::shared_ptr<const PTD_GameModeRewardConfig> GameModeRewardConfigsUtility::GetGameModeRewardConfig(
    const std::string& i_GameModeId, int i_Level) {
    const PTD_GameModeRewardConfigs* rewards = GetGameModeRewardConfigs(i_GameModeId);
    // Null stands for a mode without a reward table.
    return rewards ? rewards->GetBaseEntry(i_Level) : nullptr;
}

} // namespace game
