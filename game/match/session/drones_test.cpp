/*
 * Lets a drone be shot down, or fly into the ground, in a small world built from an inline scene.
 * The fixture sets up networking, managers and title data before it instantiates the scene, then
 * runs two steps so that a drone is there. The tests keep that drone in a Ref and step the world
 * until its health is gone and the Ref is empty. The first test also waits for the replacement.
 */
#include "game/match/session/drones.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/entity_health.h"
#include "game/match/network/network.h"
#include "game/titledata/aircraft.h"
#include "game/titledata/equipment.h"
#include "game/titledata/game_playfab.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// The real aircraft over a bare plain, with guns that are as good as the first ones.
struct Plain : TestWorld {
    // The ground box is 60 high around y = -30, so its top lies at y = 0. fallTime is cut from the
    // default 9 s to 1 s, which lets wreck and replacement fit into the short waits below.
    std::unique_ptr<Template> scene = ReadTemplate(R"(<object name="World">
      <object name="Ground" layer="Ground"><BoxCollider size="20000 60 20000" center="0 -30 0"/></object>
      <object name="Aircraft"><AircraftManager/></object>
      <object name="Drones"><Drones fallTime="1"><aircraft><a value="bf109f4"/></aircraft><points><p value="0 60 300"/><p value="0 60 9000"/></points></Drones></object>
    </object>)",
                                                   "test");
    Plain() {
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::RegisterTitleData();
        GamePlayFab::GetAircraftsPurchase()->Parse(R"([{"id":"bf109f4"}])");
        GamePlayFab::GetGunsMatch()->Parse(
            R"([{"id":"g","lv":1,"nB":8,"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":5,"cld":2,"bR":800,"bS":750,"bRd":2.5,"bRA":0.5,"bD":2.5,"pF":1}])");
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        Instantiate(scene->root(), {}, {});
        Run(2);
    }
    Aircraft* drone() { return AircraftManager::GetAircraftMain(0); }
    // Counts 50 steps as a second, so Within(2, ...) looks at most 100 times. The condition is
    // asked before a step, and what the last step brings is no longer looked at.
    template <class F>
    bool Within(float i_Seconds, F i_Happens) {
        for (int i = 0; i < int(i_Seconds * 50); ++i, Run())
            if (i_Happens()) return true;
        return false;
    }
};

TEST(Drones, AreShotDownFallAndReturn) {
    Plain world;
    ASSERT_TRUE(world.drone());
    SceneObject* object = Instantiate("aircraft/fumk2/aircraft");
    object->transform().SetPosition({0, 60, 0});
    auto* hunter = object->GetComponent<Aircraft>();
    AircraftSpawnData data;
    data.aircraftId = "fumk2";
    data.guns = {{"g1", "g", 1}};
    data.startSpeed = 80;
    hunter->Launch(&data);
    world.drone()->object().GetComponent<EntityHealth>()->SetTotalHealth(900);
    // A Ref and not another call of drone(), which could already return the replacement when the
    // wreck is gone.
    Ref<Aircraft> prey = world.drone();
    EXPECT_EQ(NearestEnemy(*hunter), prey.get());

    // The condition also does the flying: steering and trigger are set anew before each step,
    // because both aircraft move on.
    EXPECT_TRUE(world.Within(10, [&] {
        Vector2 push = SteerTowards(hunter->transform(), prey->transform().position(), 3);
        hunter->aircraftPhysics()->rawActions().SetControl({push.x, -push.y, -push.x});
        hunter->gunsComponent()->rawActions().SetMachineGunActionFire(0, true);
        return !EntityHealth::IsAlive(&prey->object());
    }));
    EXPECT_FALSE(NearestEnemy(*hunter));
    // With the hunter out of the world, drone() cannot return him in place of the new drone.
    Destroy(object);
    EXPECT_TRUE(world.Within(10, [&] { return !prey; }));
    EXPECT_TRUE(world.Within(1, [&] { return world.drone() && EntityHealth::IsAlive(&world.drone()->object()); }));
}

TEST(Drones, OneThatFliesIntoTheGroundIsLostToo) {
    Plain world;
    ASSERT_TRUE(world.drone());
    Ref<Aircraft> drone = world.drone();
    // The nose points 45 degrees down from a height of 40. At 80 m/s it loses about 57 m of height
    // a second, so it hits the ground after some 0.7 s, well within the 2 s allowed.
    drone->transform().SetPose({0, 40, 0}, Quaternion::LookRotation({0, -1, 1}));
    drone->aircraftPhysics()->ResetRigidbody(80);
    EXPECT_TRUE(world.Within(2, [&] { return drone->aircraftPhysics()->aircraftState().inputExtra.damages.bCrashed; }));
    EXPECT_EQ(drone->object().GetComponent<EntityHealth>()->GetEntityPartById("Engine")->currentHealth, 0);
    EXPECT_FALSE(EntityHealth::IsAlive(&drone->object()));
    EXPECT_TRUE(world.Within(3, [&] { return !drone; }));
}

} // namespace
} // namespace game
