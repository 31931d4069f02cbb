/*
 * Translates between the map documents of the modes and the rules of a match. Visit takes the
 * fields that all maps share first, then those of its mode; VisitRules hands values on under the
 * longer "gm-" keys, in the same order. Both reach their base class by an explicit call, so an
 * override without that call loses all that the base handles.
 */
#include "game/titledata/match/game_mode_maps.h"

#include "game/records/stored_forms.h"

namespace game {

void MatchRules::Visit(Fields& v) {
    v("gm-match_deathCameraTime", deathCameraTime);
    v("gm-match_maxInHangarTime", maxInHangarTime);
}
void AnnihilationRules::Visit(Fields& v) {
    v("gm-annihilation_gameDuration", gameDuration);
}
void DogfightRules::Visit(Fields& v) {
    v("gm-dogfight_gameDuration", gameDuration);
    v("gm-dogfight_killsToWin", killsToWin);
}
void KothRules::Visit(Fields& v) {
    v("gm-koth_gameDuration", gameDuration);
    v("gm-koth_winForControlPointsTime", winForControlPointsTime);
}
void TotalDefenseRules::Visit(Fields& v) {
    v("gm-totaldefense_gameDuration", gameDuration);
    v("gm-totaldefense_waveDirectorId", waveDirectorId);
    v("gm-totaldefense_wavesSpawnPoint", waveSpawnPoints);
    v("gm-totaldefense_playerModifiers", playerModifiers);
    v("gm-totaldefense_maxEnemyAircraftSpawned", toNextWaveDestroyPercentage); // the key is older than its meaning
}

struct PipedVector { // "-2300|420|-100"
    Vector3 In(const std::string& i_Text) const { return ZoStringFunctionLibrary::ReadVector3AsList(i_Text, '|'); }
    std::string Out(const Vector3& v) const { return Format("{0}|{1}|{2}", v.x, v.y, v.z); }
};

// The list knows each map by this text: tier 2 of map_02 in variant 1 is "2|map_02|1".
std::string PTD_GameModeMap::GetIdentifier() const {
    return std::to_string(mapTier) + "|" + mapId + "|" + std::to_string(mapVariant);
}
void PTD_GameModeMap::Visit(Fields& v) {
    v("mapId", mapId);
    v("mapTier", mapTier);
    v("mapVariant", mapVariant);
    v("t_0", teams[0].root, PipedVector{});
    v("t_0_layout", teams[0].layout);
    v("t_1", teams[1].root, PipedVector{});
    v("t_1_layout", teams[1].layout);
}
void PTD_MatchGameModeMap::Visit(Fields& v) {
    PTD_GameModeMap::Visit(v);
    v("maxInHangarTime", maxInHangarTime);
    // Anything under a tenth of a second, 0 and negative numbers included, gives the usual 10 s.
    // In the rules 0 means no limit, which a map therefore cannot ask for.
    if (v.IsReading() && maxInHangarTime < 0.1f) maxInHangarTime = 10;
}
void PTD_MatchGameModeMap::VisitRules(Fields& v) {
    // The map counts the hangar time without the death camera, the rules with it: 10 s and 5 s
    // become 15 s. This is a copy, so visiting it leaves the map as it is.
    MatchRules rules{deathCameraTime, maxInHangarTime + deathCameraTime};
    rules.Visit(v);
}

// Under a letter each: "cp_A" says where ("-1350|1700", x and z), "ug_A" what. One without the other is nothing. These
// documents are only ever read.
static std::vector<PlacedUnitGroup> ReadUnitGroups(Fields& v, const std::string& i_Team = "") {
    std::vector<PlacedUnitGroup> groups;
    // All letters are tried, since a missing pair does not end the list: A and C alone give two
    // groups.
    for (char letter = 'A'; letter <= 'Z'; ++letter) {
        std::string place, group;
        v(("cp_" + i_Team + letter).c_str(), place);
        v(("ug_" + i_Team + letter).c_str(), group);
        if (place.empty() || group.empty()) continue;
        // The y of this point is the map's z: "-1350|1700" ends up as {-1350, 0, 1700}.
        const Vector2 point = ZoStringFunctionLibrary::ReadVector2AsList(place, '|');
        groups.push_back({group, {point.x, 0, point.y}});
    }
    return groups;
}

void PTD_AnnihilationGameModeMap::Visit(Fields& v) {
    PTD_MatchGameModeMap::Visit(v);
    v("gameDuration", rules.gameDuration);
    // The number of teams found so far is the prefix of the next: "cp_0_A" at first, "cp_1_A"
    // after one push. This needs groundTargets to be empty at the start, so read into a fresh
    // object.
    for (auto targets = ReadUnitGroups(v, "0_"); !targets.empty();
         targets = ReadUnitGroups(v, std::to_string(groundTargets.size()) + "_"))
        groundTargets.push_back(targets); // the first team without any ends the list
}
void PTD_AnnihilationGameModeMap::VisitRules(Fields& v) {
    PTD_MatchGameModeMap::VisitRules(v);
    rules.Visit(v);
}
void PTD_DogfightGameModeMap::Visit(Fields& v) {
    PTD_MatchGameModeMap::Visit(v);
    v("gameDuration", rules.gameDuration);
    v("killsToWin", rules.killsToWin);
}
void PTD_DogfightGameModeMap::VisitRules(Fields& v) {
    PTD_MatchGameModeMap::VisitRules(v);
    rules.Visit(v);
}
void PTD_KothBaseGameModeMap::Visit(Fields& v) {
    PTD_MatchGameModeMap::Visit(v);
    v("gameDuration", rules.gameDuration);
    v("winForObjectivesTime", rules.winForControlPointsTime);
    controlPoints = ReadUnitGroups(v);
}
void PTD_KothBaseGameModeMap::VisitRules(Fields& v) {
    PTD_MatchGameModeMap::VisitRules(v);
    rules.Visit(v);
}
void PTD_TotalDefenseGameModeMap::Visit(Fields& v) {
    PTD_MatchGameModeMap::Visit(v);
    v("gameDuration", rules.gameDuration);
    v("waveDirector", rules.waveDirectorId);
    v("playerModifiers", rules.playerModifiers);
    std::erase(rules.playerModifiers, "");
    groundTargets = ReadUnitGroups(v);
    // Gaps close up: w_0 and w_2 alone become points 0 and 1. Unlike the unit groups, these places
    // have three numbers and keep their height.
    for (int i = 0; i < 8; ++i) {
        std::string place;
        v(("w_" + std::to_string(i)).c_str(), place);
        if (!place.empty()) rules.waveSpawnPoints.push_back(PipedVector().In(place));
    }
    v("toNextWaveDestroyPercentage", rules.toNextWaveDestroyPercentage);
}
void PTD_TotalDefenseGameModeMap::VisitRules(Fields& v) {
    PTD_MatchGameModeMap::VisitRules(v);
    rules.Visit(v);
}

// Compares the three parts themselves instead of building the identifier. The first match wins;
// null means there is none, and GetEntry passes that on.
PTD_GameModeMaps::Record PTD_GameModeMaps::GetBaseEntry(std::string_view i_MapId, int i_Tier, int i_Variant) const {
    for (const Record map : *this) {
        if (map->mapId == i_MapId && map->mapTier == i_Tier && map->mapVariant == i_Variant) return map;
    }
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_AnnihilationGameModeMaps>;
template struct framework::Document<game::PTD_DogfightGameModeMaps>;
template struct framework::Document<game::PTD_KothGameModeMaps>;
template struct framework::Document<game::PTD_KothAceGameModeMaps>;
template struct framework::Document<game::PTD_TotalDefenseGameModeMaps>;

// The game data names the document of each mode.
template struct engine::Class<game::PTD_AnnihilationGameModeMaps>;
template struct engine::Class<game::PTD_DogfightGameModeMaps>;
template struct engine::Class<game::PTD_KothGameModeMaps>;
template struct engine::Class<game::PTD_KothAceGameModeMaps>;
template struct engine::Class<game::PTD_TotalDefenseGameModeMaps>;
