/*
 * Picks the map for an offline match, either by a text that names it or by a random draw among the
 * maps open to a tier. Both ways ask GameModeMapsUtility for rows and turn one of them into an
 * OfflineMatchMap. The draw also reads and writes one account preference, the map flown last. A
 * choice made elsewhere has to go through Remember, or the next draw may repeat it.
 */
#include "game/match/session/land_choice.h"

#include "engine/random/random.h"
#include "engine/text/text.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/player/account_preferences.h"
#include "game/titledata/match/maps.h"

#include <algorithm>

namespace game {

static constexpr int c_HighestTier = 9;
static constexpr const char* c_LastLand = "last_land";

static OfflineMatchMap Describe(const PTD_GameModeMap& i_Map) {
    return {.mapId = i_Map.mapId, .mapTier = i_Map.mapTier, .mapVariant = i_Map.mapVariant};
}

std::optional<OfflineMatchMap> LandChoice::Find(const std::string& i_GameModeId, const std::string& i_Wanted,
                                                int i_Tier) {
    // Without a colon, find gives npos and min makes it the length, so the whole text is the name.
    // "gibraltar:sunset" splits at 9.
    const size_t colon = std::min(i_Wanted.find(':'), i_Wanted.size());
    const std::string name = i_Wanted.substr(0, colon);
    const std::string weather = colon < i_Wanted.size() ? i_Wanted.substr(colon + 1) : "";
    for (const auto& land : *GamePlayFab::Get<PTD_Maps>()) {
        // An empty name takes the first land of the table. The body returns in every case, so no
        // second land is tried.
        if (name.empty() || (land->id != name && land->assetName != name)) continue;
        AvailableMaps rows;
        // Asked at tier 3 for a land first met at 5, this ends with the rows of 5. Above tier 9 it
        // finds nothing.
        for (int tier = i_Tier; rows.maps.empty() && tier <= c_HighestTier; ++tier) // perhaps it is only met later
            rows = GameModeMapsUtility::GetAvailableMapsFor(i_GameModeId, tier, land->id);
        const bool bKnown = weather.empty() || std::ranges::count(land->conditions, weather) > 0;
        if (rows.maps.empty() || !bKnown) return {};
        OfflineMatchMap found = Describe(*rows.maps.front());
        found.mapCondition = weather;
        return found;
    }
    return {};
}
std::string LandChoice::ListAll() {
    std::vector<std::string> all;
    for (const auto& land : *GamePlayFab::Get<PTD_Maps>())
        all.push_back(land->assetName + ":" + Join(land->conditions, "|"));
    return Join(all, ", ");
}

OfflineMatchMap LandChoice::DrawNext(const std::string& i_GameModeId, int i_Tier) {
    auto maps = GameModeMapsUtility::GetAvailableMapsFor(i_GameModeId, i_Tier).maps;
    const std::string last = AccountPreferences::Get(c_LastLand);
    // The last land is dropped only while another remains, so a mode with a single land can still
    // be drawn.
    if (std::ranges::any_of(maps, [&](const auto& map) { return map->mapId != last; }))
        std::erase_if(maps, [&](const auto& map) { return map->mapId == last; });
    if (maps.empty()) return {};
    const OfflineMatchMap next = Describe(*maps[size_t(Random::Shared().Range(0, int(maps.size())))]);
    Remember(next.mapId);
    return next;
}
void LandChoice::Remember(const std::string& i_MapId) {
    AccountPreferences::Set(c_LastLand, i_MapId);
}

} // namespace game
