// Documents name each other's records, and templates. A name that leads nowhere would only be missed during a match.
#include "backend/content/content.h"
#include "engine/objects/template.h"
#include "game/common/asset_refs.h"
#include "game/match/combat/places/unit.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/match/units.h"
#include "game/titledata/profile/progress.h"

#include <gtest/gtest.h>

namespace backend {

using namespace framework;
using namespace game;

// The folder is relative, so the test has to run where content/documents can be found. An empty
// gunId or armamentId passes; any other needs a record of level 1.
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
        // A layout may have places left over, but not too few: four units fail with three
        // transforms, two pass.
        EXPECT_LE(group->unitIds.size(), layout->transforms.size()) << group->id;
        for (const std::string& id : group->unitIds) EXPECT_TRUE(units.GetEntryById(id)) << group->id << " " << id;
    }
}

// Goes down through objects and lists alike, so a condition is found at whatever depth it stands.
// i_Most gives the highest allowed number for a key.
static void LookForConditions(const Json& i_Json, const std::string& i_Where,
                              const std::map<std::string, int>& i_Most) {
    constexpr int c_Never = 999; // is meant so
    for (const auto& [key, value] : i_Json.members()) {
        // Numbers from 999 up pass, as feature_table.cpp writes 999 for what is not built. With 30
        // levels, a minLevel of 30 passes, 31 fails and 999 passes.
        if (const auto most = i_Most.find(std::string(key)); most != i_Most.end() && value.AsInt() < c_Never) {
            EXPECT_LE(value.AsInt(), most->second) << i_Where << " asks for a " << key << " that nobody reaches";
        }
        LookForConditions(value, i_Where, i_Most);
    }
    if (i_Json.IsArray())
        for (const Json& element : i_Json.elements()) LookForConditions(element, i_Where, i_Most);
}
TEST(Content, AsksForNoLevelOrTierThatNobodyReaches) {
    const Content content("content/documents");
    const int level = content.Get<PTD_Levels>().levelCount();
    int tier = 0;
    for (const auto& each : content.Get<PTD_AircraftTiers>()) tier = std::max(tier, each->id);
    // Limits of 0 or 1 would mean that the documents were hardly read, and each comparison below
    // would then blame the wrong one.
    ASSERT_GT(level, 1);
    ASSERT_GT(tier, 1);
    const std::map<std::string, int> most{{"minLevel", level}, {"mnl", level}, {"minTier", tier}};
    for (const auto& [key, text] : content.texts())
        if (Json document; Json::TryParse(text, document)) LookForConditions(document, key, most);
    // Letters keep their number under "at", which is no key of the walk above. What it counts
    // depends on "for", so the limit is chosen for each letter.
    for (const Json& letter : content.letters().elements()) {
        const std::string& occasion = letter["for"].AsText();
        if (occasion == "level" || occasion == "tier") {
            EXPECT_LE(letter["at"].AsInt(), occasion == "level" ? level : tier) << letter["id"].AsText();
        }
    }
}

} // namespace backend
