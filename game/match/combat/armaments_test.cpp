// Bombs, rockets and flak over the real islands, launched as the game launches them.
#include "game/match/combat/armaments.h"

#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/random/random.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "game/match/combat/altimetry.h"
#include "game/match/combat/armament_kinds.h"
#include "game/match/combat/armaments_network_helper.h"
#include "game/match/combat/bomb.h"
#include "game/match/combat/entity_health.h"
#include "game/match/combat/flak.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/titledata/equipment.h"
#include "game/visuals/effects/effect.h"

#include <gtest/gtest.h>

#include <limits>

namespace game {
namespace {

// The sea box is 60 high and centred at -30, so its surface lies at height 0.
constexpr const char* c_Islands = R"(<object name="Islands">
  <object name="Ground" layer="Ground"><LandCollider shape="maps/malta-small/land"/></object>
  <object name="Sea" layer="Sea"><BoxCollider trigger="true" size="200000 60 200000" center="0 -30 0"/></object>
  <object name="Anchors" template="maps/malta-small/anchors"/>
  <object name="Network"><NetworkClient/><NetworkClock/><NetworkCommandManager/><NetworkObjectManager/></object>
  <object name="Helper"><AltimetryManager/><EntityHealthNetworkHelper/><ArmamentsNetworkHelper/></object>
</object>)";

// Two sockets on two racks from one template, so that a carrier can hold two armaments. Make()
// puts a number in place of ID.
constexpr const char* c_Carrier = R"(<object name="Carrier" layer="AircraftColliders">
  <Body mass="1000"/><BoxCollider size="10 2 8"/>
  <NetworkObject networkObjectId="ID"/>
  <Armaments ground="Ground"><sockets>
    <s id="a1" root="Rack" bomb="Rack/Bombs" rocket="Rack/Rockets"/>
    <s id="a2" root="Other" bomb="Other/Bombs" rocket="Other/Rockets"/>
  </sockets></Armaments>
  <object name="Rack" template="armaments/launchers"/>
  <object name="Other" template="armaments/launchers"/>
</object>)";

constexpr const char* c_Target = R"(<object name="Target" layer="Units">
  <NetworkObject networkObjectId="ID"/><BoxCollider size="4 4 4"/><EntityHealth><parts><p id="body" hierarchyRoot="."/></parts></EntityHealth>
  <object name="Second" layer="Units"><BoxCollider size="2 2 2" center="0 3 0"/></object>
</object>)";

// Hands the phases of the physics manager on to the container, through which the parts registered
// in Carry() get their steps.
class Driver : public Component, public IZoPhysicsObject { // what the manager of the aircraft does
public:
    EntityContainer container;
    void PreparePhysics() override { container.OnPreparePhysics(); }
    void PostPhysicsStep(float dt) override { container.OnPostPhysicsStep(dt); }
    void PhysicsStep(float dt) override { container.OnPhysicsStep(dt); }
    void EndPhysics(int, float) override { container.OnEndPhysics(); }

protected:
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
};

// The turn refers to the machine and is therefore declared after it: it is built later and
// destroyed first.
struct OwnClock { // frames move its time, however fast they come
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    NetworkMachine::Turn turn{machine};
};

// OwnClock stands before TestWorld among the bases, so the network machine exists before the world
// is built and outlives it.
struct Islands : OwnClock, TestWorld {
    std::vector<std::unique_ptr<Template>> templates;
    // Switches effects off for the test and remembers the old setting, which the destructor puts
    // back, since the flag is shared by the whole program.
    bool bEffects = std::exchange(ZoEffectFunctionLibrary::s_bEnabled, false);
    Armaments* armaments = nullptr;
    Body* body = nullptr;
    int nextId = 100;

    Islands() {
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::RegisterTitleData();
        GamePlayFab::GetBombsMatch()->Parse(
            R"([{"id":"many","lv":1,"d":"bomb113","ct":1000,"bD":900,"xDR":15,"mDR":45,"wF":0.5},
                {"id":"two","lv":1,"d":"bomb113","ct":2,"cld":0.5,"rT":3,"bD":900,"xDR":15,"mDR":45,"wF":0.5}])");
        GamePlayFab::GetRocketsMatch()->Parse(
            R"([{"id":"rocket","lv":1,"d":"rocket82","ct":6,"cld":0.3,"rT":3,"bD":350,"xDR":6,"mDR":18,"wF":0.5,"rad":0.3,"sKmH":1200,"aT":0.8}])");
        // The title data is parsed before this, and the scene must stand before the next lines,
        // because the AltimetryManager is one of its components.
        Make(c_Islands);
        AltimetryManager::TakeFromMapMain();
        ZoPhysicsManager::InitializeMain();
        ZoPhysicsManager::SetSimulateMain(true);
    }
    ~Islands() { ZoEffectFunctionLibrary::s_bEnabled = bEffects; }
    SceneObject* Make(const char* i_Xml, const Vector3& i_Position = {}) {
        std::string xml = i_Xml;
        // Replaces the two letters between the first pair of quotes that holds ID; id itself
        // points at the opening quote. The first carrier becomes 100, the next object 101. A text
        // without ID uses up no number.
        if (const size_t id = xml.find("\"ID\""); id != std::string::npos)
            xml.replace(id + 1, 2, std::to_string(nextId++));
        templates.push_back(ReadTemplate(xml, "test"));
        return Instantiate(templates.back()->root(), i_Position, {});
    }
    // Leaves a carrier ready to launch, with armaments and body pointing at it. The armaments are
    // added before the container binds and initializes its parts.
    void Carry(const std::string& i_First, const std::string& i_Second = "") {
        SceneObject* carrier = Make(c_Carrier, {0, 2000, 0});
        armaments = carrier->GetComponent<Armaments>();
        body = carrier->GetComponent<Body>();
        // Without gravity the carrier keeps the velocity that a test gives it, and does not sink
        // between mark and launch.
        body->bUseGravity = false;
        armaments->AddArmament("a1", i_First, 1);
        if (!i_Second.empty()) armaments->AddArmament("a2", i_Second, 1);
        auto* driver = carrier->AddComponent<Driver>();
        for (Component* part :
             {static_cast<Component*>(carrier->GetComponent<NetworkObject>()), static_cast<Component*>(armaments)})
            driver->container.Register(part);
        driver->container.Bind();
        driver->container.Initialize();
    }
};

// Keeps a list and not just the last place, so that a bomb bursting twice is noticed.
struct Bursts : Tracked {
    std::vector<Vector3> places;
    void OnExploded(Vector3 i_Position, float, bool) { places.push_back(i_Position); }
};

struct Launches : Tracked {
    int count = 0;
    void OnLaunched(Armament&) { ++count; }
};

// Drops 200 bombs from random poses, notes for each the mark computed beforehand, lets them fall
// together and compares where they burst.
TEST(Armaments, BombsFallWhereTheMarkWas) {
    Islands world;
    world.Carry("many");
    // The fixed seed gives the same drops in each run, so a failing index can be looked at again.
    Random random(7);
    std::vector<Vector3> marks;
    // Held by pointer, since the events are subscribed with the address of each entry and a
    // growing vector would move the entries themselves.
    std::vector<std::unique_ptr<Bursts>> bursts;
    Launches launches;
    world.armaments->onArmamentLaunchedEvent().Subscribe(&launches, &Launches::OnLaunched);
    const ArmamentsNetworkHelper& air = *ArmamentsNetworkHelper::instance();
    for (int i = 0; i < 200; ++i) {
        // Level, 30 and 60 degrees in turn: drop 4 has remainder 1 and dives at 30.
        const float dive = i % 3 == 0 ? 0 : i % 3 == 1 ? 30 : 60;
        const Quaternion turn = Quaternion::Euler(dive, random.Range(0.f, 360.f), 0);
        const Vector3 place(random.Range(-2500.f, 2500.f), random.Range(300.f, 1500.f), random.Range(-2500.f, 2500.f));
        world.body->SetPose(place, turn);
        // The velocity points along the nose, so the carrier flies where it is turned, at 70 to
        // 170 m/s.
        world.body->SetVelocity(turn * Vector3(0, 0, random.Range(70.f, 170.f)));
        // The pose was set on the body; the mark below must be computed from that pose and not
        // from the last one.
        Physics::SyncTransforms();
        marks.push_back(world.armaments->selectedArmament()->ComputeImpactPoint());
        world.armaments->SetLaunchSelectedArmamentAction();
        // Stops at the frame in which the launch is told, three at most. The check after it
        // demands exactly one launch, so the last bomb in the helper can be taken for this one.
        for (int frame = 0; frame < 3 && launches.count == i; ++frame) world.Run();
        ASSERT_EQ(launches.count, i + 1);
        bursts.push_back(std::make_unique<Bursts>());
        air.Bomb_GetByIndex(air.bombCount() - 1)->onExploded().Subscribe(bursts.back().get(), &Bursts::OnExploded);
    }
    // Time for the last bombs to come down: from 1500 m a level drop without drag takes about 17
    // s.
    world.Run(1200);
    float worst = 0;
    for (size_t i = 0; i < marks.size(); ++i) {
        // None would mean a bomb that never burst, two a bomb that burst twice. Without this stop,
        // places[0] could be read from an empty list.
        ASSERT_EQ(bursts[i]->places.size(), 1u) << i;
        const float off = Distance(bursts[i]->places[0], marks[i]);
        worst = std::max(worst, off);
        const Vector3& b = bursts[i]->places[0];
        // Marks and bursts may differ by less than 5 m, height included. The altitude in the
        // message helps to tell a burst on land from one at sea.
        EXPECT_LT(off, 5) << i << " mark " << marks[i].x << " " << marks[i].y << " " << marks[i].z << " burst " << b.x << " " << b.y << " " << b.z << " alt " << AltimetryManager::GetAltitudeMain(b.x, b.z);
    }
    RecordProperty("worst", std::to_string(worst));
    std::printf("worst %.2f m\n", double(worst));
}

} // namespace
} // namespace game
