// Every row of every mode on every land: whatever stands there stands on level ground or swims, whoever begins there has air
// below him, and nobody has the shorter way.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/land_shape.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/map_render.h"
#include "game/match/rules/game_mode_maps_utility.h"
#include "game/match/session/land_choice.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/match/maps.h"
#include "game/titledata/match/units.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

using namespace engine;
using namespace framework;
using namespace game;

namespace {

// Loads the title data from the documents and measures each battlefield row against the height map
// of its land. The constructor fills the tables that GamePlayFab::Get reads, so the test bodies
// can rely on them. CheckRow finds the kind of a row by casts and hands its positions to
// CheckUnits, CheckAir and CheckWays, which report through gtest and return nothing. Two further
// tests look at the draw of lands for offline matches and at the safe flight level over each land.
class Battlefields : public testing::Test {
protected:
    Battlefields() {
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        // The process id keeps test processes that run at the same time out of each other's
        // folder.
        const auto folder = std::filesystem::temp_directory_path() / ("battlefields_" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        // This backend serves only to build the title data; its player database goes with the
        // folder.
        backend::EmbeddedBackend documents(folder / "player.db", "content/documents");
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
        std::filesystem::remove_all(folder);
    }
    static std::shared_ptr<const PTD_Map> LandOf(const PTD_GameModeMap& i_Map) {
        return GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_Map.mapId);
    }
    // Takes the height at 24 points around each group and judges the lowest and highest of them.
    // An unknown group id ends this call, but not the caller's work, as ASSERT returns from its
    // own function only.
    void CheckUnits(const LandShape& i_Land, const std::vector<PlacedUnitGroup>& i_Groups) {
        for (const PlacedUnitGroup& placed : i_Groups) {
            const auto group = GamePlayFab::Get<PTD_UnitGroups>()->GetEntryById(placed.unitGroupId);
            ASSERT_TRUE(group) << placed.unitGroupId;
            const bool bShips = group->layoutId == "fleet4" || group->layoutId == "moored4";
            float lowest = 1e6f, highest = -1e6f;
            for (int i = 0; i < 24; ++i) {
                // Eight directions on three rings: i = 19 looks at 135 degrees and ring 2, which
                // is 130 away for ships and 50 for others. Ring 0 is the centre itself, eight
                // times over.
                const float turn = float(i % 8) * c_Pi / 4, away = float(i / 8) * (bShips ? 65.f : 25.f);
                const float height =
                    i_Land.Height(placed.position.x + std::sin(turn) * away, placed.position.z + std::cos(turn) * away);
                lowest = std::min(lowest, height);
                highest = std::max(highest, height);
            }
            const std::string what =
                placed.unitGroupId + " at " + ToText(Vector2(placed.position.x, placed.position.z));
            // Ships need their highest ground below -1.5. Others need all of it above 1 and less
            // than 15 between lowest and highest: 4 to 18 passes, 4 to 20 does not.
            if (bShips)
                EXPECT_LT(highest, -1.5f) << what << " runs aground";
            else {
                EXPECT_GT(lowest, 1) << what << " stands in the water";
                EXPECT_LT(highest - lowest, 15) << what << " stands on a slope";
            }
        }
    }
    // Flies level from the start towards the middle of the land, 2000 far in steps of 20, and
    // keeps the smallest gap below. The start must not be at x = 0, z = 0, where there is no
    // direction to take.
    void CheckAir(const LandShape& i_Land, const Vector3& i_From) {
        const Vector3 ahead = Vector3(-i_From.x, 0, -i_From.z).normalized();
        float least = 1e6f;
        for (float way = 0; way < 2000; way += 20) {
            const Vector3 there = i_From + ahead * way;
            // The sea counts as height 0, so a deep bed adds no air: at a height of 120 over a bed
            // at -40 the gap is 120, not 160.
            least = std::min(least, there.y - std::max(0.f, i_Land.Height(there.x, there.z)));
        }
        EXPECT_GT(least, 100) << "over the ground on the way from " << ToText(i_From);
    }
    // Adds up the flat distances to all groups, so height plays no part, and an empty list gives
    // 0.
    static float WayTo(const Vector3& i_From, const std::vector<PlacedUnitGroup>& i_Groups) {
        float sum = 0;
        for (const PlacedUnitGroup& group : i_Groups)
            sum += Vector2(group.position.x - i_From.x, group.position.z - i_From.z).magnitude();
        return sum;
    }
    // The ratio may lie between 0.85 and 1.15: 5000 to 4500 is 1.11 and passes, 5000 to 4200 is
    // 1.19 and fails. Two empty lists give 0 / 0, which fails as well.
    void CheckWays(float i_First, float i_Second) { EXPECT_NEAR(i_First / i_Second, 1, 0.15f) << "one team is nearer"; }
    // Both teams are read before the kind of the row is known, so both entries must exist even
    // where waves take the place of a team. A row that fits none of the casts has only its two
    // starts checked.
    void CheckRow(const LandShape& i_Land, const PTD_GameModeMap& i_Map) {
        const Vector3 first = i_Map.teams[0].root, second = i_Map.teams[1].root;
        CheckAir(i_Land, first);
        if (const auto* points = dynamic_cast<const PTD_KothBaseGameModeMap*>(&i_Map)) {
            CheckUnits(i_Land, points->controlPoints);
            CheckWays(WayTo(first, points->controlPoints), WayTo(second, points->controlPoints));
        } else if (const auto* targets = dynamic_cast<const PTD_AnnihilationGameModeMap*>(&i_Map)) {
            ASSERT_EQ(targets->groundTargets.size(), 2u);
            for (const auto& groups : targets->groundTargets) CheckUnits(i_Land, groups);
            // Each team flies to the targets of the other, hence the crossed indices.
            CheckWays(WayTo(first, targets->groundTargets[1]), WayTo(second, targets->groundTargets[0]));
        } else if (const auto* defence = dynamic_cast<const PTD_TotalDefenseGameModeMap*>(&i_Map)) {
            CheckUnits(i_Land, defence->groundTargets);
            EXPECT_EQ(defence->rules.waveSpawnPoints.size(), 4u);
            for (const Vector3& wave : defence->rules.waveSpawnPoints) CheckAir(i_Land, wave);
            // Here the four wave points stand in for a second start, so the check of that one is
            // left out.
            return;
        }
        CheckAir(i_Land, second);
    }
    TestWorld m_World;
};

TEST_F(Battlefields, AreFairAndOnSolidGround) {
    std::map<std::string, int> modesOf;
    for (const auto& mode : *GamePlayFab::Get<PTD_GameModes>()) {
        const PTD_GameModeMaps* maps = GameModeMapsUtility::GetGameModeMaps(mode->id);
        ASSERT_TRUE(maps) << mode->id;
        std::map<std::string, bool> seen; // the rows of higher tiers repeat the first
        for (const auto& map : *maps) {
            // The exchange gives back the old value: false for the first row of a land, which is
            // measured, and true for later ones, which are skipped.
            if (std::exchange(seen[map->mapId], true)) continue;
            SCOPED_TRACE(mode->id + " over " + map->mapId);
            ++modesOf[map->mapId];
            const auto land = LandOf(*map);
            ASSERT_TRUE(land);
            Ref<LandShape> shape = Assets::Load<LandShape>("maps/" + land->assetName + "/land");
            ASSERT_TRUE(shape);
            CheckRow(*shape, *map);
        }
    }
    // A land that no mode uses gets a count of 0 from operator[], and so fails here instead of
    // going unnoticed.
    for (const auto& land : *GamePlayFab::Get<PTD_Maps>()) EXPECT_EQ(modesOf[land->id], 5) << land->id;
}

TEST_F(Battlefields, AtHomeTheSameLandNeverComesTwiceInARow) {
    const auto folder = std::filesystem::temp_directory_path() / ("lands_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Files::SetPersistentData(folder);
    // Read again after the folder has changed, so that no preference of an earlier test reaches
    // the draws.
    Preferences::Reload();
    std::set<std::string> seen;
    std::string last;
    for (int i = 0; i < 60; ++i) {
        const OfflineMatchMap next = LandChoice::DrawNext("gm_koth", 1);
        EXPECT_TRUE(next.IsValidConfig());
        EXPECT_NE(next.mapId, last);
        last = next.mapId;
        seen.insert(last);
    }
    EXPECT_EQ(seen.size(), 7u); // those of the tiers 0 and 1
    EXPECT_EQ(LandChoice::Find("gm_koth", "gibraltar:sunset")->mapCondition, "sunset");
    EXPECT_EQ(LandChoice::Find("gm_koth", "malta-small")->mapTier, 0); // beginners meet no waves of others
    // The tier asked for is a lower bound: malta-small has a row at 2, while desert2 is answered
    // with one of tier 3.
    EXPECT_EQ(LandChoice::Find("gm_koth", "malta-small", 2)->mapTier, 2);
    EXPECT_EQ(LandChoice::Find("gm_koth", "desert2", 2)->mapTier, 3);
    // A known land with an unknown condition is refused just like an unknown land.
    EXPECT_FALSE(LandChoice::Find("gm_koth", "gibraltar:snow") || LandChoice::Find("gm_koth", "atlantis"));
    Files::SetPersistentData("");
    Preferences::Reload();
    std::filesystem::remove_all(folder);
}

TEST_F(Battlefields, PatrolsFlyAboveEveryPeakInAllWeathers) {
    for (const auto& land : *GamePlayFab::Get<PTD_Maps>()) {
        SCOPED_TRACE(land->assetName);
        SceneObject* world = Instantiate("maps/" + land->assetName + "/world");
        ASSERT_TRUE(world);
        Ref<LandShape> shape = Assets::Load<LandShape>("maps/" + land->assetName + "/land");
        float highest = 0; // where one may fly
        // A grid of 40 within a circle of radius 7000, whose square is 4900e4; the corners of the
        // square are left out.
        for (float x = -7000; x <= 7000; x += 40)
            for (float z = -7000; z <= 7000; z += 40)
                if (x * x + z * z < 4900e4f) highest = std::max(highest, shape->Height(x, z));
        EXPECT_GT(MapReferences::safeFlightLevelTransformMain()->position().y, highest);
        for (const std::string& weather : land->conditions)
            EXPECT_TRUE(MapRenderUtility::ApplyCondition(land->id, weather)) << weather;
        Destroy(world);
        // Gives the loop a turn after Destroy, before the world of the next land is made.
        m_World.Run();
    }
}

} // namespace
