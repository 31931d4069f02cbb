// Bombs, rockets and flak over the real islands, launched as the game launches them.
#include "game/match/combat/armaments/armaments.h"

#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/random/random.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments_network_helper.h"
#include "game/match/combat/armaments/armaments_utility.h"
#include "game/match/combat/armaments/bomb.h"
#include "game/match/combat/armaments/flak.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/titledata/hangar/equipment.h"
#include "game/visuals/effects/effect.h"

#include <gtest/gtest.h>

#include <limits>

namespace game {
namespace {

// Ground and sea lie on layers of their own, so a search can ask for one or for both. The helper's
// object has the number 1, while those that Make numbers begin at 100, so the two cannot meet.
constexpr const char* c_Islands = R"(<object name="Islands">
  <object name="Ground" layer="Ground"><LandCollider shape="maps/malta-small/land"/></object>
  <object name="Sea" layer="Sea"><PlaneCollider trigger="true"/></object>
  <object name="Anchors" template="maps/malta-small/anchors"/>
  <object name="Network"><NetworkClient/><NetworkClock/><NetworkCommandManager/><NetworkObjectManager/></object>
  <object name="Helper"><NetworkObject networkObjectId="1"/><AltimetryManager/><EntityHealthNetworkHelper/><ArmamentsNetworkHelper/></object>
</object>)";

// Make puts a number in place of ID. The two racks come from the same template and differ only in
// the root and paths of their sockets, so a test can hang bombs on a1 and rockets on a2.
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

// One entity with two colliders: a box of 4 m around the origin and one of 2 m, centred 3 m
// higher, that rests on top of it. That lets a test tell damage that is counted once for the
// entity from damage that is counted for each collider.
constexpr const char* c_Target = R"(<object name="Target" layer="Units">
  <NetworkObject networkObjectId="ID"/><BoxCollider size="4 4 4"/><EntityHealth><parts><p id="body" hierarchyRoot="."/></parts></EntityHealth>
  <object name="Second" layer="Units"><BoxCollider size="2 2 2" center="0 3 0"/></object>
</object>)";

// Hands each phase of physics on to the container, which holds the network object and the
// armaments of a carrier. It must be registered with the physics manager for that, so it is bound
// to being enabled.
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

struct OwnClock { // frames move its time, however fast they come
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    // Declared after the machine that it refers to: members are built in this order and destroyed
    // in the reverse one.
    NetworkMachine::Turn turn{machine};
};

// OwnClock stands first among the bases, so the machine has its turn before TestWorld is built and
// keeps it until that is gone.
struct Islands : OwnClock, TestWorld {
    std::vector<std::unique_ptr<Template>> templates;
    // Switches effects off and remembers what was set. As a member's initial value it takes effect
    // before the constructor makes any object; the destructor puts the old value back.
    bool bEffects = std::exchange(ZoEffectFunctionLibrary::s_bEnabled, false);
    Armaments* armaments = nullptr;
    Body* body = nullptr;
    // Counted anew in each world. Two worlds that make the same objects in the same order
    // therefore give them the same numbers, and the test with several peers relies on this to find
    // the receiver of a message.
    int nextId = 100;

    // The tables come first, since the armaments are looked up in them by id. The map must have
    // been made before the altimetry takes its heights from it. The bombs "many" have no pause
    // between drops and plenty in the rack, so tests can drop without waiting; "two" is there to
    // run empty.
    Islands() {
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::Get<PTD_BombsMatch>()->Parse(
            R"([{"id":"many","lv":1,"d":"bomb113","ct":1000,"bD":900,"xDR":15,"mDR":45,"wF":0.5},
                {"id":"two","lv":1,"d":"bomb113","ct":2,"cld":0.5,"rT":3,"bD":900,"xDR":15,"mDR":45,"wF":0.5}])");
        GamePlayFab::Get<PTD_RocketsMatch>()->Parse(
            R"([{"id":"rocket","lv":1,"d":"rocket82","ct":6,"cld":0.3,"rT":3,"bD":350,"xDR":6,"mDR":18,"wF":0.5,"rad":0.3,"sKmH":1200,"aT":0.8}])");
        Make(c_Islands);
        AltimetryManager::TakeFromMapMain();
        ZoPhysicsManager::InitializeMain();
        ZoPhysicsManager::SetSimulateMain(true);
    }
    ~Islands() { ZoEffectFunctionLibrary::s_bEnabled = bEffects; }
    SceneObject* Make(const char* i_Xml, const Vector3& i_Position = {}) {
        std::string xml = i_Xml;
        // Only the first ID is replaced, so an object text may hold one at most. The quotes stay:
        // id + 1 skips the opening one, and two letters give way to the number.
        if (const size_t id = xml.find("\"ID\""); id != std::string::npos)
            xml.replace(id + 1, 2, std::to_string(nextId++));
        // The world keeps the template. Should the vector grow, only the pointers move, so the
        // root that was instantiated stays where it is.
        templates.push_back(ReadTemplate(xml, "test"));
        return Instantiate(templates.back()->root(), i_Position, {});
    }
    // Loads the first socket, and the second one if an id is given for it. Gravity is off so that
    // the carrier keeps the velocity that a test gives it.
    void Carry(const std::string& i_First, const std::string& i_Second = "") {
        SceneObject* carrier = Make(c_Carrier, {0, 2000, 0});
        armaments = carrier->GetComponent<Armaments>();
        body = carrier->GetComponent<Body>();
        body->bUseGravity = false;
        armaments->AddArmament("a1", i_First, 1);
        if (!i_Second.empty()) armaments->AddArmament("a2", i_Second, 1);
        auto* driver = carrier->AddComponent<Driver>();
        // The casts give both entries one type, without which the list could not be deduced. Both
        // parts are registered before Bind and Initialize run over the container.
        for (Component* part :
             {static_cast<Component*>(carrier->GetComponent<NetworkObject>()), static_cast<Component*>(armaments)})
            driver->container.Register(part);
        driver->container.Bind();
        driver->container.Initialize();
    }
};

struct Bursts : Tracked {
    std::vector<Vector3> places;
    void OnExploded(Vector3 i_Position, float, bool) { places.push_back(i_Position); }
};

struct Launches : Tracked {
    int count = 0;
    void OnLaunched(Armament&) { ++count; }
};

TEST(Armaments, BombsFallWhereTheMarkWas) {
    Islands world;
    world.Carry("many");
    // A fixed seed, so that each run makes the same 200 drops.
    Random random(7);
    std::vector<Vector3> marks;
    // Each listener is held by pointer: the bombs keep its address, which must not change when the
    // vector grows.
    std::vector<std::unique_ptr<Bursts>> bursts;
    Launches launches;
    world.armaments->onArmamentLaunchedEvent().Subscribe(&launches, &Launches::OnLaunched);
    const ArmamentsNetworkHelper& air = *ArmamentsNetworkHelper::instance();
    for (int i = 0; i < 200; ++i) {
        // Level flight, a dive of 30 degrees and one of 60 take turns.
        const float dive = i % 3 == 0 ? 0 : i % 3 == 1 ? 30 : 60;
        const Quaternion turn = Quaternion::Euler(dive, random.Range(0.f, 360.f), 0);
        const Vector3 place(random.Range(-2500.f, 2500.f), random.Range(300.f, 1500.f), random.Range(-2500.f, 2500.f));
        world.body->SetPose(place, turn);
        world.body->SetVelocity(turn * Vector3(0, 0, random.Range(70.f, 170.f)));
        // The pose was set from outside a step; the mark and the launch must both start from the
        // new one.
        Physics::SyncTransforms();
        marks.push_back(world.armaments->selectedArmament()->ComputeImpactPoint());
        world.armaments->SetLaunchSelectedArmamentAction();
        // The launch is only asked for here and is carried out in a step. The loop ends as soon as
        // the count goes from i to i + 1, so the carrier moves as little as possible from where
        // the mark was taken.
        for (int frame = 0; frame < 3 && launches.count == i; ++frame) world.Run();
        ASSERT_EQ(launches.count, i + 1);
        bursts.push_back(std::make_unique<Bursts>());
        // Bombs are kept in the order of their drop, so the newest is the last, even while older
        // ones are still falling.
        air.Bomb_GetByIndex(air.bombCount() - 1)->onExploded().Subscribe(bursts.back().get(), &Bursts::OnExploded);
    }
    // Long enough for the last bombs too. With a gravity of 9.81, a level release 1500 m up falls
    // for sqrt(3000 / 9.81), about 17.5 s.
    world.Run(1200);
    for (size_t i = 0; i < marks.size(); ++i) {
        ASSERT_EQ(bursts[i]->places.size(), 1u) << i;
        const float off = Distance(bursts[i]->places[0], marks[i]);
        EXPECT_LT(off, 5) << i << ", height of the mark " << marks[i].y;
    }
}

TEST(Armaments, AMarkIsFoundFromHoweverHigh) { // there floats are seconds apart, and the search would never end
    Islands world;
    const uint32_t ground = LayerMask({"Ground"});
    // From 2e11 m the fall takes about 200000 s, where neighbouring floats are 1/64 s apart. That
    // is more than the 0.01 s at which the halving would stop, so only its limit of 20 rounds ends
    // it. The first height is an ordinary one for comparison.
    for (float height : {1e3f, 2e11f, 3.4e11f, 1e12f}) {
        float time = 0;
        const Vector3 mark = ArmamentsUtility::ComputeBombImpactPoint({0, height, 0}, {100, 0, 0}, ground, time);
        EXPECT_LT(mark.y, height) << height;
    }
}

// The same figures for all that bursts; only flak counts every collider.
TEST(Armaments, ABlastCostsLessFartherAway) {
    Islands world;
    const Vector3 middle(0, 1500, 0);
    struct Case {
        float distance, strength;
        bool bEach;
        float damage;
    };
    // Full damage up to 10 m, then evenly less down to none at 30 m: at 20 m (30 - 20) / 20 leaves
    // 50, at 25 m 25. The case of half strength fits radii of 5 and 15 m and half the damage: (15
    // - 10) / 10 of 50 is 25. Where each collider counts, the two of the target double the result,
    // 2 * 50 at 20 m.
    for (const Case& c : {Case{5, 1, false, 100},
                          {20, 1, false, 50},
                          {25, 1, false, 25},
                          {31, 1, false, 0},
                          {10, 0.5f, false, 25},
                          {20, 1, true, 100},
                          {5, 1, true, 200}}) {
        SceneObject* target = world.Make(c_Target, middle + Vector3(c.distance, 0, 0));
        EntityHealthNetworkHelper::Damages damages;
        Blast blast{.damage = 100, .fullRadius = 10, .outerRadius = 30, .strength = c.strength};
        blast.bEachColliderCounts = c.bEach;
        blast.layerMask = 1u << LayerUnits;
        blast.Strike(middle, damages);
        ASSERT_EQ(damages.damageCount(), 1) << c.distance; // its hull reaches into the blast
        float total = 0;
        for (const auto& entry : damages.GetDamage(0)->entries) total += entry.damage;
        EXPECT_EQ(total, c.damage) << c.distance << " " << c.strength << " " << c.bEach;
        EXPECT_EQ(damages.GetEntityHealth(0), target->GetComponent<EntityHealth>());

        // The strike itself only collected damages; this applies them. A fresh target has 1000
        // points.
        EntityHealthNetworkHelper::AddDamagesMain({}, damages);
        EXPECT_EQ(target->GetComponent<EntityHealth>()->currentHealth(), 1000 - c.damage);
        blast.spared = target;
        // Emptied first, so that the count below comes from the second strike alone, in which the
        // target is spared.
        damages.Clear();
        blast.Strike(middle, damages);
        EXPECT_EQ(damages.damageCount(), 0);
        Destroy(target);
        // The step lets the destruction take effect. A target left standing would be struck in the
        // next case as well, and the count of one would fail.
        world.Run();
    }
}

TEST(Armaments, RacksEmptyRestAndFillAgain) {
    Islands world;
    world.Carry("two", "rocket");
    Armaments& armaments = *world.armaments;
    ASSERT_EQ(armaments.armamentCount(), 2);
    const Armament& rack = *armaments.GetArmament(0);
    // Asks for a launch and returns how many left the first rack. It looks at that rack whatever
    // index is given; the two steps give the request time to be carried out.
    auto launch = [&](int i_Index) {
        const int before = rack.magazine();
        armaments.SetLaunchArmamentAction(i_Index);
        world.Run(2);
        return before - rack.magazine();
    };
    EXPECT_EQ(launch(0), 1);
    EXPECT_EQ(launch(0), 0); // half a second between two
    world.Run(25);
    // The second of two bombs: the magazine is empty now, and that starts the recharging.
    EXPECT_EQ(launch(0), 1);
    EXPECT_TRUE(rack.bIsMagazineRecharging());
    // From rack 0 the next rocket is at 1, and the next that is no rocket is back at 0. An index
    // of -1 wraps round to the last armament, which is 1.
    armaments.SelectNextArmament(Armament::Type::Rocket);
    EXPECT_EQ(armaments.selectedArmamentIndex(), 1);
    armaments.SelectNextArmamentNot(Armament::Type::Rocket);
    EXPECT_EQ(armaments.selectedArmamentIndex(), 0);
    armaments.SelectArmamentIndex(-1);
    EXPECT_EQ(armaments.selectedArmamentIndex(), 1);
    // Just over the three seconds that the rack needs; it comes back with both bombs, not one by
    // one over a longer time.
    world.Run(151);
    EXPECT_EQ(rack.magazine(), 2);
    EXPECT_EQ(launch(0), 1);
    EXPECT_EQ(armaments.selectedArmamentIndex(), 0); // what is launched is selected
    armaments.SetSocketOperating("a1", false);
    // Longer than the pause between two drops, so that a refusal below can only come from the
    // socket being out of order.
    world.Run(30);
    EXPECT_EQ(launch(0), 0);
}

// Sends requests straight to the deciding side, as another peer would, with a release that may be
// untrue. Only those that fit the carrier's real course may cost a bomb.
TEST(Armaments, NobodyDropsWhereHeIsNot) {
    Islands world;
    world.Carry("many");
    world.body->SetVelocity({0, 0, 100});
    constexpr float c_None = std::numeric_limits<float>::quiet_NaN();
    const Vector3 own = world.body->position();
    struct Case {
        const char* what;
        float time;
        Vector3 position;
        Quaternion rotation;
        Vector3 velocity;
        bool bPossible;
    };
    // A late request is honest if place and time agree: 0.8 s ago at 100 m/s the carrier was 80 m
    // farther back. The others each break one thing: the age, a number that is none, a rotation of
    // length zero, a speed of 900 m/s, or a place 500 m aside.
    for (const Case& c : {Case{"honest", 0, own, {}, {0, 0, 100}, true},
                          {"late", -0.8f, own - Vector3(0, 0, 80), {}, {0, 0, 100}, true},
                          {"long ago", -1e6f, own - Vector3(0, 0, 9000), {}, {0, 0, 100}, false},
                          {"no place", 0, {c_None, 0, 0}, {}, {0, 0, 100}, false},
                          {"no direction", 0, own, {0, 0, 0, 0}, {0, 0, 100}, false},
                          {"no speed", 0, own, {}, {0, c_None, 100}, false},
                          {"a cannon", 0, own, {}, {0, 0, 900}, false},
                          {"elsewhere", 0, own + Vector3(500, 0, 0), {}, {0, 0, 100}, false}}) {
        // No step runs between the cases, so the carrier stays at its place and the magazine
        // changes by the request alone. It must fall by one if the launch is possible, and by
        // nothing otherwise.
        const int before = world.armaments->GetArmament(0)->magazineAvailability();
        world.armaments->object().GetComponent<NetworkObject>()->FireEventForMaster(
            NetworkObjectEventId::REQUEST_LAUNCH_ARMAMENT,
            {Network::serverTime() + c.time, int32_t(0), c.position, c.rotation, c.velocity});
        EXPECT_EQ(before - world.armaments->GetArmament(0)->magazineAvailability(), int(c.bPossible)) << c.what;
    }
}

TEST(Armaments, AWreckLaunchesNothing) {
    Islands world;
    world.Carry("many");
    SceneObject& owner = world.armaments->object();
    auto* health = owner.AddComponent<EntityHealth>();
    auto launched = [&] {
        const int before = world.armaments->GetArmament(0)->magazineAvailability();
        owner.GetComponent<NetworkObject>()->FireEventForMaster(
            NetworkObjectEventId::REQUEST_LAUNCH_ARMAMENT,
            {Network::serverTime(), int32_t(0), world.body->position(), Quaternion(), world.body->velocity()});
        return before - world.armaments->GetArmament(0)->magazineAvailability();
    };
    health->SetTotalHealth(10);
    // The same request succeeds first, so that the refusal after the damage can only be due to the
    // health, which 10 of 10 points bring to zero.
    EXPECT_EQ(launched(), 1);
    health->ApplyDamage(10);
    EXPECT_EQ(launched(), 0);
}

TEST(Armaments, AnExplosionWaitsForWhatIsStillToBeLaunched) {
    Islands world;
    auto& helper = *ArmamentsNetworkHelper::instance();
    Bursts bursts;
    // Makes a bomb without any carrier. The number is set before the launch, since the helper
    // finds a projectile by it. The same listener hears all bombs made here.
    auto launch = [&](int i_Id) {
        auto* bomb = SceneObject::Make("Bomb")->AddComponent<Bomb>();
        bomb->transform().SetPosition({0, 1000, 0});
        bomb->SetUp({.instanceId = i_Id});
        bomb->onExploded().Subscribe(&bursts, &Bursts::OnExploded);
        bomb->Launch({}, {});
        return Ref<Bomb>(bomb);
    };
    Ref<Bomb> first = launch(7);
    helper.Explode(first.get(), 1, false);
    first->object().SetActive(false); // and gone before the word came
    world.Run(20);
    // Has the number of the bomb that is gone, so the word that was kept for 7 now applies to it.
    // One burst in all shows that the first never went off and that the word was used once.
    Ref<Bomb> second = launch(7);
    world.Run(3);
    EXPECT_EQ(bursts.places.size(), 1u);
    EXPECT_FALSE(second);
}

TEST(Armaments, FlakBurstsAlikeForAll) {
    Islands world;
    for (int id : {1, 2, 900}) {
        const auto bursts = Flak::DrawBursts(id, 3, 3);
        ASSERT_EQ(bursts.size(), 3u);
        EXPECT_EQ(bursts[0].interval, 0);
        // Drawn a second time from the same number, the offset must be exactly equal. Offsets lie
        // within a sphere of radius 1 and are scaled only when a burst is placed.
        EXPECT_EQ(bursts[2].offset, Flak::DrawBursts(id, 3, 3)[2].offset);
        EXPECT_LE(bursts[1].offset.magnitude(), 1);
    }
    auto data = std::make_shared<PTD_FlakMatch>();
    data->speedMS = 500;
    data->radius = 20;
    // Equal limits take chance out of the count and the pauses: three bursts, 0.2 s apart. Only
    // the offsets still vary.
    data->minExplosions = data->maxExplosions = 3;
    data->minExplosionInterval = data->maxExplosionInterval = 0.2f;
    data->baseDamage = 10;
    // Far more than the 20 m by which a burst can miss the target, so each one does full damage
    // wherever it falls.
    data->maxDamageRadius = 100;
    data->minDamageRadius = 200;
    SceneObject* target = world.Make(c_Target, {0, 1000, 500});
    Bursts bursts;
    auto* shell = SceneObject::Make("Shell")->AddComponent<Flak>();
    shell->SetFlakData(data);
    shell->SetUp({.instanceId = 5, .layers = {.damage = 1u << LayerUnits}});
    shell->onExploded().Subscribe(&bursts, &Bursts::OnExploded);
    shell->Launch({0, 1000, 0}, {0, 1000, 500});
    world.Run(48);
    EXPECT_EQ(bursts.places.size(), 0u);
    world.Run(5);
    EXPECT_EQ(bursts.places.size(), 1u); // a second for 500 m
    // Two pauses of 0.2 s remain after the first burst, and these steps cover both.
    world.Run(25);
    EXPECT_EQ(bursts.places.size(), 3u);
    EXPECT_EQ(target->GetComponent<EntityHealth>()->currentHealth(), 1000 - 3 * 2 * 10); // two colliders
    EXPECT_FALSE(FindComponent<Flak>());
}

// Everybody drops it from the wing that he sees, some frames apart; it must burst at one place and cost the same.
TEST(Armaments, ABombIsTheSameForAllHoweverLateTheyHearOfIt) {
    struct Message {
        int frame;
        int32_t object;
        uint8_t id;
        NetworkValues params;
    };
    struct Peer : Islands {
        Bursts bursts;
        Ref<EntityHealth> target;
        explicit Peer(bool i_bServer) {
            Network::SetRoles(i_bServer, !i_bServer);
            Network::SetOfflineMode(false);
            Carry("many");
            body->SetPose({0, 500, 600}, {});
            body->SetVelocity({0, 0, 90});
            Physics::SyncTransforms();
            // The mark is worked out on each peer from the same pose and velocity, so the target
            // stands at the same place for all.
            const Vector3 mark = armaments->selectedArmament()->ComputeImpactPoint();
            target = Make(c_Target, mark + Vector3(20, 0, 0))->GetComponent<EntityHealth>();
        }
        // Roles and offline mode outlive the world, so they are set back for the tests that
        // follow.
        ~Peer() {
            Network::SetRoles(false, true);
            Network::SetOfflineMode(true);
        }
        void Frame() {
            const auto& air = *ArmamentsNetworkHelper::instance();
            // The count before the step is also the index of a bomb that is added in it. Listening
            // begins right after that step, long before the bomb can burst.
            const int before = air.bombCount();
            Run();
            if (air.bombCount() > before)
                air.Bomb_GetByIndex(before)->onExploded().Subscribe(&bursts, &Bursts::OnExploded);
        }
    };
    std::vector<Message> messages;
    std::vector<Vector3> places;
    float health = 0;
    {
        Peer server(true);
        int frame = 0;
        // Start of this world's clock. The launch message carries a server time, which means
        // nothing on the clock of another world; it is stored as a distance from here and added to
        // the client's own start when it is replayed.
        const float begin = Network::serverTime();
        // Has no content: it is what the callbacks are tied to. Declared after the server, it goes
        // before it.
        struct Ear : Tracked {
        } ear;
        for (int i = 0; i < NetworkObject::networkObjectCount(); ++i) {
            const int32_t object = NetworkObject::Get(i)->networkObjectId();
            NetworkObject::Get(i)->RegisterOnEvents(
                NetworkObject::EventCallback(&ear, [&, object](const NetworkObjectEvent& e) {
                    // Requests are meant for the deciding side alone, so the clients do not get
                    // them.
                    if (e.id == NetworkObjectEventId::REQUEST_LAUNCH_ARMAMENT) return;
                    Message& message = messages.emplace_back(frame, object, e.id, e.params);
                    if (e.id == NetworkObjectEventId::LAUNCH_ARMAMENT) message.params[0] = e.Get<float>(0) - begin;
                }));
        }
        server.armaments->SetLaunchArmamentAction(0);
        for (; frame < 900; ++frame) server.Frame();
        places = server.bursts.places;
        health = server.target->currentHealth();
    }
    ASSERT_EQ(places.size(), 1u);
    EXPECT_LT(health, 1000);
    for (int late : {1, 8, 25}) {
        Peer client(false);
        const float begin = Network::serverTime();
        // Thirty frames more than the server had, so that even what comes 25 frames late can still
        // play out.
        for (int frame = 0; frame < 930; ++frame) {
            for (const Message& message : messages) {
                // What the server sent in frame 10 reaches a client that is 8 late just before its
                // frame 18.
                if (message.frame + late != frame) continue;
                NetworkValues params = message.params;
                if (message.id == NetworkObjectEventId::LAUNCH_ARMAMENT) params[0] = params[0].GetIf<float>() + begin;
                NetworkObject::Find(message.object)->EventReceived({message.id, params, false, -1});
            }
            client.Frame();
        }
        // Compared exactly, without tolerance: a peer that works from the same release must get
        // the very same floats.
        EXPECT_EQ(client.bursts.places, places) << late;
        EXPECT_EQ(client.target->currentHealth(), health) << late;
    }
}

} // namespace
} // namespace game
