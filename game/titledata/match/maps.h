// The battlefields, and the formations in which aircraft appear.
#pragma once

#include "engine/math/quaternion.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_Map {
    std::string id, displayName, assetName;
    std::vector<std::string> conditions; // variants: "day", "night"
    std::string sceneName() const { return "map_" + assetName; }
    void Visit(Fields& v);
};
struct PTD_Maps final : TitleList<PTD_Map> {
    static constexpr const char* c_Key = "Maps";
    Record GetMapByName(std::string_view i_DisplayName) const; // the first
};

// A place of a formation, beside the point where a team or a wave appears.
struct PTD_SpawnPoint {
    Vector3 position;
    Quaternion rotation;
    bool operator==(const PTD_SpawnPoint&) const = default;
};
struct PTD_SpawnPointsLayout {
    std::string id;
    std::vector<PTD_SpawnPoint> spawnPoints;
    void Visit(Fields& v);
};
struct PTD_SpawnPointsLayouts final : TitleList<PTD_SpawnPointsLayout> {
    static constexpr const char* c_Key = "SpawnPointsLayouts";
};

} // namespace game
