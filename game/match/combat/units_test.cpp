// The real units over a bare coast: land on one side, the sea on the other.
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "game/match/combat/control_point.h"
#include "game/match/combat/entity_health.h"
#include "game/match/combat/ground_target.h"
#include "game/match/combat/guns.h"
#include "game/match/combat/terrain.h"
#include "game/match/combat/unit.h"
#include "game/match/combat/unit_group_spawner.h"
#include "game/titledata/game_playfab.h"
#include "game/titledata/units.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// The ground box reaches from z 0 to 4000 and its top lies at 2 + 20 / 2 = 12. The top of the sea
// lies at -30 + 60 / 2 = 0. The sea also runs on under the land, 12 below its surface.
struct Coast : TestWorld {
    std::unique_ptr<Template> scene = ReadTemplate(R"(<object name="World">
      <object name="Ground" layer="Ground"><BoxCollider size="4000 20 4000" center="0 2 2000"/></object>
      <object name="Sea" layer="Sea"><BoxCollider trigger="true" size="20000 60 20000" center="0 -30 0"/></object>
      <object name="Managers" template="match/managers"/>
      <object name="Network"><NetworkClient/><NetworkClock/><NetworkCommandManager/><NetworkObjectManager/></object>
    </object>)",
                                                   "test");
    // The order matters: the title data is registered before its tables are parsed, and the tables
    // are filled before anything can spawn from them. Offline mode lets the units appear without a
    // server.
    Coast() {
        Network::Init();
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::RegisterTitleData();
        // A document that cannot be read fails the test but does not stop it, as EXPECT_TRUE goes
        // on and hands the text to Parse all the same.
        auto read = [](const char* i_Name) {
            std::string text;
            EXPECT_TRUE(Files::Read(std::string("content/documents/") + i_Name + ".json", text));
            return text;
        };
        GamePlayFab::GetUnits()->Parse(read("Units"));
        GamePlayFab::GetUnitGroups()->Parse(read("UnitGroups"));
        GamePlayFab::GetUnitLayouts()->Parse(read("UnitLayouts"));
        ZoPhysicsManager::InitializeMain();
        Instantiate(scene->root(), {}, {});
        // The teams come after the scene, since TeamManager belongs to a scene and is reached
        // through its instance.
        for (const char* name : {"west", "east", "south"})
            TeamManager::instance()->AddTeam(std::make_unique<Team>(name));
        Run();
    }
    // Snaps the spawner to the terrain before it spawns, so the height in i_Place is only a rough
    // start. The group is then looked up by i_Id, which therefore has to differ between the groups
    // of one test.
    UnitGroup* Spawn(const char* i_Group, int i_Id, const Vector3& i_Place) {
        auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
        spawner->transform().SetPosition(i_Place);
        spawner->SetUnitGroupId(i_Group);
        TransformUtility::SnapToTerrain(&spawner->transform());
        spawner->SpawnUnits({.unitGroupId = i_Id});
        return UnitManager::GetUnitGroupByIdMain(i_Id);
    }
};

TEST(Units, StandInTheirFormationOnLandAndAfloat) {
    Coast coast;
    for (const auto& kind : *GamePlayFab::GetUnits())
        EXPECT_TRUE(UnitGroupSpawner::SpawnUnit(*kind, {}, {{}, {}})) << kind->id;
    UnitGroup* point = coast.Spawn("cp_land", 1, {0, 500, 2000});
    UnitGroup* fleet = coast.Spawn("cp_sea", 2, {0, -5, -2000});
    ASSERT_TRUE(point && fleet);
    // One number checks both counts: 6 units on land times 10, plus 4 afloat, makes 64.
    ASSERT_EQ(point->unitCount() * 10 + fleet->unitCount(), 64);
    // 12 is the top of the ground box, although the group was asked for at a height of 500; the
    // ships below were asked for at -5 and float at 0.
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(point->GetUnit(i)->transform().position().y, 12, 0.01f);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(fleet->GetUnit(i)->transform().position().y, 0, 0.01f);
    EXPECT_EQ(point->GetUnit(0)->entityHealth()->totalHealth(), 1500);
    EXPECT_EQ(point->GetUnit(2)->transform().position().x, 15);
}

} // namespace
} // namespace game
