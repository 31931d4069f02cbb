// Documents name each other's records, and templates. A name that leads nowhere would only be missed during a match.
#include "backend/content/content.h"
#include "engine/objects/template.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/places/unit.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/units.h"

#include <gtest/gtest.h>

namespace backend {

using namespace framework;
using namespace game;

TEST(Content, UnitsAndGroupsNameWhatThereIs) {
    const Content content("content/documents");
    const auto& units = content.Get<PTD_Units>();
    for (const auto& unit : units) {
        const auto prefab = AssetUtility::GetAsset<Template>(AssetRefUtility::GetUnitPrefabRef(unit->dataId));
        EXPECT_TRUE(prefab && prefab->root().GetComponent<Unit>()) << unit->id;
        EXPECT_TRUE(unit->gunId.empty() || content.Get<PTD_GunsMatch>().GetByIdAndLevel(unit->gunId, 1)) << unit->id;
        EXPECT_TRUE(unit->armamentId.empty() || content.Get<PTD_FlaksMatch>().GetByIdAndLevel(unit->armamentId, 1))
            << unit->id;
    }
    for (const auto& group : content.Get<PTD_UnitGroups>()) {
        const auto layout = content.Get<PTD_UnitLayouts>().GetEntryById(group->layoutId);
        ASSERT_TRUE(layout) << group->id;
        EXPECT_LE(group->unitIds.size(), layout->transforms.size()) << group->id;
        for (const std::string& id : group->unitIds) EXPECT_TRUE(units.GetEntryById(id)) << group->id << " " << id;
    }
}

} // namespace backend
