/*
 * Tests damage, guns, collision events and bullet shapes in small worlds whose time is moved by
 * hand. Range switches automatic physics off and offline mode on and builds objects from XML;
 * Shooting adds a gunner whose container is stepped directly. Diary writes health events into one
 * string, so that their order can be compared as well as their content.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/aircraft/developer/bullet_shapes.h"
#include "game/match/combat/collision_notifier.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/physics_clock.h"
#include "game/match/network/network.h"
#include "game/titledata/hangar/equipment.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// The wing passes half of its damage to the whole and has a collider of its own 2 m in front of
// the hull, as seen from the gunner at the origin. The tail has neither root nor multiplier.
constexpr const char* c_Target = R"(<object name="Target" layer="AircraftColliders">
  <BoxCollider size="10 10 1"/>
  <EntityHealth><parts>
    <item id="wing" damageMultiplier="0.5" hierarchyRoot="Wing"><adjacent><item>tail</item></adjacent></item>
    <item id="tail"/>
  </parts></EntityHealth>
  <object name="Wing" layer="AircraftColliders"><BoxCollider size="4 4 1" center="0 0 -2"/></object>
</object>)";

struct Range : TestWorld {
    Range() {
        Physics::SetAutomatic(false);
        Network::SetOfflineMode(true);
    }
    SceneObject* Make(const char* i_Xml, const Vector3& i_Position = {}) {
        m_Templates.push_back(ReadTemplate(i_Xml, "test"));
        return Instantiate(m_Templates.back()->root(), i_Position, {});
    }
    std::vector<std::unique_ptr<Template>> m_Templates;
};

// One string for the five events makes the order between them visible, which a counter for each
// would lose.
struct Diary : Tracked {
    std::string told;
    void OnPartDamaged(EntityHealth&, const std::string& id, int, const EntityHealthDamageSource&,
                       const PartDamagedEventParams&) {
        told += id + " ";
    }
    void OnPartDestroyed(EntityHealth&, const std::string& id, int, const EntityHealthDamageSource&) {
        told += "-" + id + " ";
    }
    void OnDamaged(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams& p) {
        told += std::to_string(int(p.clampedDamage())) + " ";
    }
    void OnDestroyed(EntityHealth& health, const EntityHealthDamageSource&, const EntityDamagedEventParams&) {
        told += "dead ";
        // Respawns from inside the event. The word is written first, so that "dead" stands before
        // "alive" even if the respawn is told at once.
        health.Respawn();
    }
    void OnRespawned(EntityHealth&) { told += "alive "; }
};

TEST(EntityHealth, TellsPartsBeforeTheWholeAndRespawnsLast) {
    Range range;
    auto* health = range.Make(c_Target)->GetComponent<EntityHealth>();
    Diary diary;
    health->onPartDamagedEvent().Subscribe(&diary, &Diary::OnPartDamaged);
    health->onPartDestroyedEvent().Subscribe(&diary, &Diary::OnPartDestroyed);
    health->onEntityDamagedEvent().Subscribe(&diary, &Diary::OnDamaged);
    health->onEntityDestroyedEvent().Subscribe(&diary, &Diary::OnDestroyed);
    health->onEntityRespawnedEvent().Subscribe(&diary, &Diary::OnRespawned);

    EntityHealthDamage twice = EntityHealthUtils::BuildDamage("wing", 120, DamageType::Bullet);
    // Combined with itself it holds the hit of 120 twice.
    twice.Combine(twice);
    health->AddDamage(twice); // 200 a part: the second one breaks it
    // The wing takes 120 and 120, more than its 200, and breaks at the second. The whole loses 240
    // times 0.5, which is 120, and is told last.
    EXPECT_EQ(diary.told, "wing wing -wing 120 ");
    diary.told.clear();
    health->AddDamage(EntityHealthUtils::BuildDamage("", 5000, DamageType::Generic));
    // Without a part id the damage goes to what still stands, here the tail; the broken wing is
    // not told again. Of the 5000 just 880 count, what was left of 1000 after the 120.
    EXPECT_EQ(diary.told, "tail -tail 880 dead alive ");
    EXPECT_EQ(health->currentHealth(), 1000);

    health->SetDamageReduction(DamageType::Bullet, 0.5f);
    EntityStateSnapshot state;
    for (int i = 0; i < 2; ++i)
        health->SimulateDamage(0, {}, EntityHealthUtils::BuildDamage("wing", 100, DamageType::Bullet), state);
    // 100 halved by the reduction and again by the wing is 25. Two calls still give 975 and not
    // 950, as each starts from the real health, which stays untouched.
    EXPECT_EQ(state.currentHealth, 975);
    EXPECT_EQ(health->currentHealth(), 1000);
}

// Writes a source and a state, reads them back in the same order, and then feeds the reader a
// count that its bytes cannot bear out.
TEST(EntityHealth, RecordsReadWhatTheyWriteAndBelieveNoCount) {
    EntityHealthDamageSource source;
    source.sourceNetworkObjectId = 1001;
    source.sourceEntityCategory = IEntity::Category::Aircraft;
    source.sourceEntityId = "fumk2";
    EntityStateSnapshot state, got;
    state.damageReductions = {0, 0.5f};
    state.currentHealth = 7;
    state.parts = {{"a", 1}, {"b", 2}};
    NetDataWriter w;
    w(source, state);
    NetDataReader r(w.bytes());
    EntityHealthDamageSource from;
    r(from, got);
    EXPECT_EQ(from.sourceEntityId + std::to_string(from.sourceNetworkObjectId), "fumk21001");
    EXPECT_EQ(got.FindPartState("b")->currentHealth, 2);
    // Nothing left over shows that reading took exactly the bytes that writing produced.
    EXPECT_EQ(r.remaining(), 0u);
    w.Reset();
    // A count of 1073741824 with no entries behind it. Reading must throw and not try to make room
    // for them.
    w(1.f, int32_t(1 << 30));
    NetDataReader lie(w.bytes());
    EXPECT_THROW(lie(got), WireError);
}

// The real numbers of the first guns.
constexpr const char* c_Gunner = R"(<object name="Gunner">
  <Guns hits="AircraftColliders" convergencePerspective="." gravityScale="0">
    <machineGunSockets><item id="nose" root="Nose"><guns><item barrels="0" gun="Nose/Gun"/></guns></item></machineGunSockets>
    <turretSockets><item id="back" root="Back" yaw="true" pitch="true"><guns><item barrels="0" gun="Back/Gun"/></guns></item></turretSockets>
  </Guns>
  <object name="Nose"><object name="Gun" active="false"><Gun/></object></object>
  <object name="Back"><object name="Gun" active="false"><Gun/></object></object>
</object>)";

// A gunner with one machine gun and one turret. The data is parsed before the guns are added,
// since they are looked up by id.
struct Shooting : Range {
    Guns* guns;
    EntityContainer container;
    Shooting() {
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::Get<PTD_GunsMatch>()->Parse(
            R"([{"id":"g","lv":1,"nB":2,"mS":30,"mRT":1,"fR":20,"oRT":5,"oLT":5,"cld":2,"bR":600,"bS":500,"bRd":0.5,"bRA":0,"bD":10,"pF":1}])");
        guns = Make(c_Gunner)->GetComponent<Guns>();
        guns->AddGun("nose", "g", 1);
        guns->AddGun("back", "g", 1);
        // No such socket, and below no such gun: neither may add anything, which the count of 11
        // in the first gun test checks.
        guns->AddGun("nowhere", "g", 1);
        guns->AddGun("nose", "unknown", 1);
        container.Register(guns);
        container.Bind();
        container.Initialize();
    }
    void Run(float i_Seconds) {
        // Rounds, because 0.1f / 0.025f need not come out as exactly 4, and cutting it off could
        // lose a step. 0.8 s makes 32 steps.
        for (int step = 0; step < int(std::lround(i_Seconds / 0.025f)); ++step) {
            container.OnPhysicsStep(0.025f);
            container.OnPostPhysicsStep(0.025f);
        }
    }
};

TEST(Guns, HitWhatIsAheadUntilTheyAreEmpty) {
    Shooting range;
    auto* health = range.Make(c_Target, {0, 0, 300})->GetComponent<EntityHealth>();
    // One machine gun counts 10 and one turret 1, so a single number checks both lists.
    ASSERT_EQ(range.guns->machineGuns().size() * 10 + range.guns->turrets().size(), 11u);
    range.guns->rawActions().SetMachineGunActionFire(0, true);
    range.Run(0.05f);
    EXPECT_EQ(range.guns->machineGuns()[0].gun->bulletGroups().size(), 1u);
    // Two steps of half a bullet each make one, and 30 less 1 leaves 29.
    EXPECT_EQ(range.guns->machineGuns()[0].gun->magazine(), 29); // half a bullet a step
    range.Run(0.8f);
    EXPECT_LT(health->currentHealth(), 1000);
    EXPECT_LT(health->GetEntityPartById("wing")->currentHealth, 200); // it stands before the hull
    range.Run(1);
    // The trigger has been held for 1.85 s by now; at 20 bullets a second the 30 are gone after
    // 1.5 s.
    EXPECT_TRUE(range.guns->machineGuns()[0].gun->bIsMagazineRecharging());
    range.guns->rawActions().SetMachineGunActionFire(0, false);
    // Long enough for the magazine to fill up again and for the last bullets in the air to be
    // gone.
    range.Run(3);
    EXPECT_FALSE(range.guns->machineGuns()[0].gun->bFiring());
    EXPECT_EQ(range.guns->machineGuns()[0].gun->magazine(), 30);
    EXPECT_TRUE(range.guns->machineGuns()[0].gun->bulletGroups().empty());
}

TEST(Guns, ARequestWithoutAnAnswerDoesNotJamThem) {
    Shooting range;
    auto hold = [&](bool i_bTrigger) {
        range.guns->rawActions().SetMachineGunsFire(i_bTrigger);
        range.Run(0.1f);
    };
    // Outside offline mode, and with no connection, the request to fire stays unanswered. Pulling
    // again once offline mode is back must work all the same.
    Network::SetOfflineMode(false);
    hold(true);
    hold(false); // nobody decides yet
    Network::SetOfflineMode(true);
    hold(true);
    EXPECT_TRUE(range.guns->machineGuns()[0].gun->bFiring());

    auto* health = range.guns->object().AddComponent<EntityHealth>();
    health->SetTotalHealth(1);
    // One point of damage against a total of 1 destroys the gunner. The trigger is released and
    // pulled anew, so the last check is about a fresh request.
    health->ApplyDamage(1);
    hold(false);
    range.Run(1);
    hold(true);
    EXPECT_FALSE(range.guns->machineGuns()[0].gun->bFiring()) << "a wreck";
}

TEST(Guns, TurretsTurnToTheirLimitsAndBrokenSocketsRest) {
    Shooting range;
    GunSocket* socket = range.guns->GetGunSocketById("back");
    range.guns->rawActions().SetTurretActionAim(0, -1, 1);
    range.guns->rawActions().SetTurretActionFire(0, true);
    range.Run(3);
    // Euler angles are read from 0 to 360: 240 is 120 degrees to the negative side, and 330 is
    // -30.
    EXPECT_NEAR(socket->attachYaw()->localRotation().euler().y, 240, 0.1f);
    EXPECT_NEAR(socket->attachPitch()->localRotation().euler().x, 330, 0.1f);
    range.guns->SetSocketOperating("back", false);
    range.Run(0.1f);
    // The fire action of the turret is still set; it is the socket out of operation that stops the
    // gun.
    EXPECT_FALSE(range.guns->turrets()[0].gun->bFiring());
}

TEST(CollisionNotifier, TellsWhoComesAndGoes) {
    Range range;
    SceneObject* zone =
        range.Make(R"(<object name="Zone"><SphereCollider trigger="true" radius="2"/><CollisionNotifier/></object>)");
    SceneObject* bomb =
        range.Make(R"(<object name="Bomb"><SphereCollider/><Body gravity="false"/></object>)", {-5, 0, 0});
    auto* notifier = zone->GetComponent<CollisionNotifier>();
    std::string heard;
    notifier->onTriggerEnterEvent().Subscribe(
        [&](SceneObject& own, Collider& other) { heard += own.name() + " in " + other.object().name() + " "; });
    notifier->onTriggerExitEvent().Subscribe([&](SceneObject&, Collider&) { heard += "out"; });
    bomb->GetComponent<Body>()->SetVelocity({10, 0, 0});
    // 60 steps of 0.02 s at 10 m/s carry the bomb 12 m, from -5 to 7, right through the zone of
    // radius 2, so it enters and leaves once.
    for (int i = 0; i < 60; ++i) Physics::Step(0.02f);
    EXPECT_EQ(heard, "Zone in Bomb out");
}

TEST(BulletShapes, SpanWhatAGroupSweeps) {
    Gun::BulletGroup group;
    group.currentPosition = {0, 0, 10};
    auto capsule = BulletShapes::CapsuleOf(group, -0.5f);
    EXPECT_EQ(capsule.radius, 0.5f);
    // The ends are the centres of the round caps. Drawn in by the radius of 0.5, they let the caps
    // reach just from 0 to 10, the stretch of the group.
    EXPECT_EQ(capsule.start, Vector3(0, 0, 0.5f));
    EXPECT_EQ(capsule.end, Vector3(0, 0, 9.5f));
    // A radius of 20 does not fit into a way of 10, so both centres must fall together and not
    // pass each other.
    capsule = BulletShapes::CapsuleOf(group, 20);
    EXPECT_EQ(capsule.start, capsule.end) << "a thick one is a ball";
}

} // namespace
} // namespace game
