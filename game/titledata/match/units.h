// These three documents describe what stands on land and at sea: the kinds of unit, the formations in which they stand,
// and the groups that say which unit stands where.
#pragma once

#include "engine/math/vector.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_Unit {
    std::string id, dataId; // its template goes by the second
    int32_t hp = 0;
    std::string gunId, armamentId; // on every socket that it has
    int32_t gunLevel = 1, armamentLevel = 1;
    void Visit(Fields& v);
};
struct PTD_Units final : TitleList<PTD_Unit> {
    static constexpr const char* c_Key = "Units";
};

struct PTD_UnitGroup {
    std::string id, layoutId;
    std::vector<std::string> unitIds; // one for each place of the layout
    void Visit(Fields& v);
};
struct PTD_UnitGroups final : TitleList<PTD_UnitGroup> {
    static constexpr const char* c_Key = "UnitGroups";
};

struct PTD_UnitLayout {
    struct UnitTransform { // beside the spawner, in metres and degrees; what lies below decides the height
        Vector3 position;
        float rotation = 0;
        bool operator==(const UnitTransform&) const = default;
    };
    std::string id;
    std::vector<UnitTransform> transforms;
    void Visit(Fields& v);
};
struct PTD_UnitLayouts final : TitleList<PTD_UnitLayout> {
    static constexpr const char* c_Key = "UnitLayouts";
};

} // namespace game
