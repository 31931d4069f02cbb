// The real units over a bare coast: land on one side, the sea on the other. A match that is decided here is written down as
// it would travel, and read by a second world that plays a client.
#include "game/titledata/match/units.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/combat/damage/damage_batches.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/ground_target.h"
#include "game/match/combat/places/terrain.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/network/network_server.h"
#include "game/match/network/network_snapshot.h"
#include "game/titledata/hangar/equipment.h"
#include "game/visuals/effects/effect.h"

#include <gtest/gtest.h>

#include <limits>

namespace game {
namespace {

constexpr const char* c_Units = R"([
    {"id":"bunker","dataId":"bunker","hp":1500,"gunId":"aa77x2"},{"id":"aa_light","dataId":"aa_light","hp":300,"gunId":"aa77x2"},
    {"id":"truck","dataId":"truck","hp":250},{"id":"flak","dataId":"flak","hp":500},{"id":"fuel","dataId":"fuel","hp":800},
    {"id":"radio","dataId":"radio","hp":600},{"id":"landing_craft","dataId":"landing_craft","hp":900,"gunId":"aa77x2"},
    {"id":"freighter","dataId":"freighter","hp":3000,"gunId":"aa77x2"},{"id":"coaster","dataId":"freighter","hp":500,"gunId":"aa77x2"},
    {"id":"escort","dataId":"destroyer","hp":600,"gunId":"aa127x2"}
])"; // whatever the game is tuned to

// The ground is 20 high around y 2, so its top is at 12, and it covers z from 0 to 4000. The sea
// is 60 high around -30, so its surface is at 0; negative z is open water. The heights that the
// tests expect come from these numbers.
struct Coast : TestWorld {
    std::unique_ptr<Template> scene = ReadTemplate(R"(<object name="World">
      <object name="Ground" layer="Ground"><BoxCollider size="4000 20 4000" center="0 2 2000"/></object>
      <object name="Sea" layer="Sea"><BoxCollider trigger="true" size="20000 60 20000" center="0 -30 0"/></object>
      <object name="Managers" template="match/managers"/>
      <object name="Network"><NetworkClient/><NetworkClock/><NetworkCommandManager/><NetworkObjectManager/></object>
      <object name="west"><NetworkObject networkObjectId="901"/><TeamComponent teamName="west"/></object>
      <object name="east"><NetworkObject networkObjectId="902"/><TeamComponent teamName="east"/></object>
      <object name="south"><NetworkObject networkObjectId="903"/><TeamComponent teamName="south"/></object>
    </object>)",
                                                   "test");
    // The two flags give three worlds: offline by default, a server with (true), a client with
    // (true, false).
    explicit Coast(bool i_bOnline = false, bool i_bServer = true) {
        ZoEffectFunctionLibrary::s_bEnabled = false; // nobody looks
        Network::Init();
        Network::SetRoles(i_bOnline && i_bServer, !i_bOnline || !i_bServer);
        Network::SetOfflineMode(!i_bOnline);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        // Health and guns come from the fixed list above, formations from the game's own files.
        // All of it has to be parsed before anything is spawned, since spawning looks units and
        // groups up by id.
        GamePlayFab::Get<PTD_Units>()->Parse(c_Units);
        GamePlayFab::Get<PTD_UnitGroups>()->Parse(Read("UnitGroups"));
        GamePlayFab::Get<PTD_UnitLayouts>()->Parse(Read("UnitLayouts"));
        GamePlayFab::Get<PTD_GunsMatch>()->Parse(R"([{"id":"aa77x2","lv":1,"nB":2},{"id":"aa127x2","lv":1,"nB":2}])");
        ZoPhysicsManager::InitializeMain();
        if (Network::bIsServer()) SceneObject::Make("Server")->AddComponent<NetworkServer>()->StartServer(0);
        Instantiate(scene->root(), {}, {});
        // AddTeam raises the event on which a TeamComponent of that name registers, so the three
        // team objects of the scene may be there before their teams are.
        for (const char* name : {"west", "east", "south"})
            TeamManager::instance()->AddTeam(std::make_unique<Team>(name));
        Run();
    }
    // The effect switch and the network roles are static and outlast this world. They go back to
    // the offline state here, or the next test would inherit them.
    ~Coast() {
        ZoEffectFunctionLibrary::s_bEnabled = true;
        Network::SetRoles(false, true);
        Network::SetOfflineMode(true);
    }
    // A file that can't be read fails the test but doesn't stop it.
    static std::string Read(const char* i_Name) {
        std::string text;
        EXPECT_TRUE(Files::Read(std::string("content/documents/match/") + i_Name + ".json", text));
        return text;
    }
    // The height of i_Place is only a start: 500 over land comes down to 12. Position and group id
    // have to be set before SpawnUnits, and snapping has to follow the position it corrects. The
    // result is null if no unit was filed under i_Id.
    UnitGroup* Spawn(const char* i_Group, int i_Id, const Vector3& i_Place) {
        auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
        spawner->transform().SetPosition(i_Place);
        spawner->SetUnitGroupId(i_Group);
        TransformUtility::SnapToTerrain(&spawner->transform());
        spawner->SpawnUnits({.unitGroupId = i_Id});
        return UnitManager::GetUnitGroupByIdMain(i_Id);
    }
    // The units come first, then the point that refers to them; one id serves both. Points made in
    // the same test stand at the same place, which doesn't matter to tests that pick their units
    // by group.
    ControlPoint* MakePoint(int i_Id) {
        Spawn("cp_land", i_Id, {0, 500, 2000});
        auto data = std::make_shared<ControlPointSpawnData>();
        data->controlPointId = data->referenceUnitGroupId = i_Id;
        data->controlPointName = "A";
        return Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {data})->GetComponent<ControlPoint>();
    }
    // An empty team name gives a source without an object. Any other name has to be that of a team
    // object in the scene.
    void Hit(const char* i_Team, Unit& i_Unit, float i_Damage) { // by an aircraft of that team, or by nobody
        i_Unit.entityHealth()->AddDamage(EntityHealthDamageSource::Of(*i_Team ? FindObject(i_Team) : nullptr),
                                         EntityHealthUtils::BuildDamage("body", i_Damage, DamageType::Bullet));
    }
};

// No holder reads as an empty string, so tests can compare without a null check.
std::string Holder(const ControlPoint& i_Point) {
    return i_Point.referenceTeam() ? i_Point.referenceTeam()->teamName() : "";
}

TEST(Units, StandInTheirFormationOnLandAndAfloat) {
    Coast coast;
    // Replaces the fixed list with the game's own, so that each kind in it is tried and a kind
    // without a template shows up by its id.
    GamePlayFab::Get<PTD_Units>()->Parse(Coast::Read("Units"));
    for (const auto& kind : *GamePlayFab::Get<PTD_Units>())
        EXPECT_TRUE(UnitGroupSpawner::SpawnUnit(*kind, {}, {{}, {}})) << kind->id;
    // One group starts high above the ground and the other below the surface, so snapping has to
    // work downwards and upwards.
    UnitGroup* point = coast.Spawn("cp_land", 1, {0, 500, 2000});
    UnitGroup* fleet = coast.Spawn("cp_sea", 2, {0, -5, -2000});
    ASSERT_TRUE(point && fleet);
    // Six units on land and three at sea, in one number: 6 * 10 + 3. It has to stop the test when
    // wrong, because the loops below use the units by index.
    ASSERT_EQ(point->unitCount() * 10 + fleet->unitCount(), 63);
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(point->GetUnit(i)->transform().position().y, 12, 0.01f);
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(fleet->GetUnit(i)->transform().position().y, 0, 0.01f);
    // Read from the data instead of written as 1500, because this test runs on the game's own
    // list.
    EXPECT_EQ(point->GetUnit(0)->entityHealth()->totalHealth(),
              float(GamePlayFab::Get<PTD_Units>()->GetEntryById("bunker")->hp));
    EXPECT_EQ(point->GetUnit(2)->transform().position().x, 15);
}

TEST(Units, TellWhereTheirGunsPointOnlyAfterATurn) {
    Coast coast(true);
    Unit& ship = *coast.Spawn("cp_sea", 1, {0, 0, -2000})->GetUnit(0);
    auto* observer = ship.GetComponentInChildren<GunsNetworkObserverComponent>();
    // Plays the sender for 20 runs: counts how often the observer has something to send and clears
    // the flag each time, as sending would.
    auto sent = [&] {
        int count = 0;
        for (int i = 0; i < 20; ++i, coast.Run()) {
            count += observer->bIsDirty();
            observer->ResetDirtyState();
        }
        return count;
    };
    // The first round drains what spawning left to send; only then does a count of 0 mean that
    // guns at rest are silent.
    sent();
    EXPECT_EQ(sent(), 0);
    ship.gunsComponent()->SetAim(1, {30, -10});
    // One turn is sent three times over, then the observer is quiet again.
    EXPECT_EQ(sent(), 3); // a message may be lost

    const float nowhere = std::numeric_limits<float>::quiet_NaN();
    // Each message has one fault: a yaw that is no number, a count of 268435456, or a negative
    // count. The fields are written in the order in which the observer reads them, and reading
    // must throw instead of taking the values over.
    for (auto [count, yaw] : {std::pair(int32_t(1), nowhere), {int32_t(1 << 28), 0.f}, {int32_t(-1), 0.f}}) {
        NetDataWriter lie;
        lie(true, count, yaw, 0.f);
        NetDataReader reader(lie.bytes());
        EXPECT_THROW(observer->DeserializeState(0, 1, true, reader), WireError) << count << " " << yaw;
    }
}

// Follows one point through its whole life: damage is credited to teams, healing takes credit
// back, the point is taken with its units restored, and then it is lost to another team.
TEST(ControlPoint, IsTakenHealedLostAndNeverDead) {
    Coast coast;
    ControlPoint* point = coast.MakePoint(1); // 3100 of health
    ASSERT_TRUE(point && point->referenceUnitGroup());
    EXPECT_EQ(ControlPointManager::GetControlPointByUnitGroupIdMain(1), point);
    const UnitGroup& units = *point->referenceUnitGroup();
    auto value = [&](const char* i_Team) { return point->GetTeamDataByTeamName(i_Team)->teamValue(); };

    // West is credited with 1400. The 90 of nobody are split among three teams, 30 each, which
    // makes 1430 for west and 30 for south. Half of 3100 is 1550, so nobody holds the point yet.
    coast.Hit("west", *units.GetUnit(0), 1400);
    coast.Hit("", *units.GetUnit(3), 90); // nobody's damage is everybody's
    EXPECT_EQ(value("west"), 1430);
    EXPECT_EQ(value("south"), 30);
    EXPECT_EQ(Holder(*point), "");
    float total, wounded, healed;
    point->ComputeTotalAndCurrentHealth(total, wounded);
    // 1000 runs at 50 a second make the twenty seconds.
    coast.Run(20 * 50); // ten seconds of rest, ten of healing
    point->ComputeTotalAndCurrentHealth(total, healed);
    EXPECT_EQ(value("south"), 0); // all attackers lose alike, until the weak have nothing left
    // The teams began with 1430 + 30 + 30 = 1490, and what the units regained is taken from that
    // sum. South is at 0 by now, so west and east alone make up the rest.
    EXPECT_NEAR(value("west") + value("east"), 1430 + 30 + 30 - (healed - wounded), 0.1f);
    // To reach 1550 with this hit west must still have 1270, so healing may have cost it no more
    // than 160 of its 1430.
    coast.Hit("west", *units.GetUnit(4), 280);
    EXPECT_EQ(Holder(*point), "west"); // half of all
    // Taking the point restores the units to full health, hands them to the new holder and clears
    // its credit.
    EXPECT_EQ(units.GetUnit(0)->entityHealth()->currentHealth(), 1500);
    EXPECT_EQ(units.team(), point->referenceTeam());
    EXPECT_EQ(value("west"), 0);

    coast.Hit("west", *units.GetUnit(0), 400); // its own
    EXPECT_EQ(units.GetUnit(0)->entityHealth()->currentHealth(), 1500);
    // The holder is checked before each hit: west has to keep the point through five lost units
    // and lose it with the sixth. The one unit that south destroys doesn't keep east from getting
    // it.
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(Holder(*point), "west") << i;
        coast.Hit(i == 2 ? "south" : "east", *units.GetUnit(i), 5000);
    }
    EXPECT_EQ(Holder(*point), "east");
    EXPECT_TRUE(units.bIsAlive());

    // Damage counts only up to the health a unit has. The first hit therefore gives each team 500,
    // a third of the bunker's 1500; a third of the full 5000 would be 1667 and take the point at
    // once.
    ControlPoint* shared = coast.MakePoint(2); // each of the three does less than half
    for (int i = 0; i < 6; ++i)
        coast.Hit(i == 0 ? "" : i == 3 ? "south" : "east", *shared->referenceUnitGroup()->GetUnit(i), 5000);
    EXPECT_EQ(Holder(*shared), "east");
    EXPECT_TRUE(shared->referenceUnitGroup()->bIsAlive());
}

// Guests hear of the whole explosion before they hear who holds the point: what they count must count here, too.
TEST(ControlPoint, FallsToABombOnlyWhenAllThatItHitsAreHit) {
    Coast coast;
    ControlPoint* point = coast.MakePoint(1);
    // Counts the units that report their destruction.
    struct : Tracked {
        int count = 0;
        void Add(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) { ++count; }
    } destroyed;
    EntityHealthNetworkHelper::Damages blast;
    // One deadly hit for each unit, gathered first and dealt in a single call below.
    point->referenceUnitGroup()->ForAll([&](Unit& unit) {
        blast.AddDamage(unit.entityHealth(), EntityHealthUtils::BuildDamage("body", 5000, DamageType::Bomb));
        unit.entityHealth()->onEntityDestroyedEvent().Subscribe(&destroyed, &decltype(destroyed)::Add);
    });
    EntityHealthNetworkHelper::AddDamagesMain(EntityHealthDamageSource::Of(FindObject("west")), blast);
    // If the point changed hands halfway, the units still to be hit would already be west's, and
    // west's damage to its own units doesn't count. Fewer would then report destruction than were
    // hit.
    EXPECT_EQ(destroyed.count, blast.damageCount());
    EXPECT_EQ(Holder(*point), "west");
    // The units are restored after the last hit, so the group is alive again although each unit
    // was destroyed.
    EXPECT_TRUE(point->referenceUnitGroup()->bIsAlive());
}

// Asks what bombs in the air would do, without dropping them.
TEST(ControlPoint, PredictsWithoutChangingWhatItIsAsked) {
    Coast coast;
    ControlPoint* point = coast.MakePoint(1);
    Unit& bunker = *point->referenceUnitGroup()->GetUnit(0);
    coast.Hit("west", bunker, 1);
    const Team* west = TeamManager::GetTeamByNameMain("west");
    std::vector<GroupObjective::PredictDamageInput> bombs;
    for (int i = 0; i < 2; ++i) {
        auto& bomb = bombs.emplace_back();
        bomb.damagedEntityHealth = bunker.entityHealth();
        bomb.entityHealthDamageSource = EntityHealthDamageSource::Of(FindObject("west"));
        bomb.entityHealthDamage = EntityHealthUtils::BuildDamage("body", 700, DamageType::Bomb);
    }
    // The 1 already dealt and two bombs of 700 make 1401, short of 1550. Asking three times shows
    // that nothing is kept: if one answer left its 1400 behind, the next would start from 1401 and
    // come to 2801.
    for (int asked = 0; asked < 3; ++asked) {
        EXPECT_FALSE(point->WillBeConqueredBy(west, bombs)); // 1401 of 3100
        EXPECT_EQ(bombs[0].entityHealthDamage.entries.size(), 1u);
    }
    // A third bomb on the bunker would be of little use: it has 1500 in all, which stays under
    // 1550. On another unit the bomb has to add only 149 to the 1401.
    bombs.push_back(bombs[0]);
    bombs[2].damagedEntityHealth = point->referenceUnitGroup()->GetUnit(3)->entityHealth();
    EXPECT_TRUE(point->WillBeConqueredBy(west, bombs));
    // The same bombs belong to west, so they win nothing for east.
    EXPECT_FALSE(point->WillBeConqueredBy(TeamManager::GetTeamByNameMain("east"), bombs));
}

// All that a player could see of the ground: who stands, who holds what, and where the guns point.
std::string Describe() {
    std::string text;
    for (int g = 0; g < UnitManager::unitGroupCountMain(); ++g)
        UnitManager::GetUnitGroupByIndexMain(g)->ForAll([&](const Unit& unit) {
            text += fmt::format("{} {} {}", unit.name(), unit.entityHealth()->currentHealth(),
                                unit.team() ? unit.team()->teamName() : "-");
            for (int i = 0; unit.gunsComponent() && i < unit.gunsComponent()->aimCount(); ++i)
                text +=
                    fmt::format(" {:.1f} {:.1f}", unit.gunsComponent()->GetAim(i).x, unit.gunsComponent()->GetAim(i).y);
            text += "\n";
        });
    for (int i = 0; i < ControlPointManager::controlPointCountMain(); ++i) {
        const ControlPoint& point = *ControlPointManager::GetControlPointByIndexMain(i);
        text += point.controlPointName() + " " + Holder(point);
        for (int t = 0; t < point.teamDataCount(); ++t)
            text += fmt::format(" {}", point.GetTeamDataByIndex(t)->teamValue());
        text += "\n";
    }
    return text;
}
struct Recorder : Tracked { // what a server would send from now on
    NetDataWriter messages;
    int count = 0;
    // Only objects that exist at this moment are heard; one that is made later isn't recorded.
    void Listen() {
        for (int i = 0; i < NetworkObject::networkObjectCount(); ++i) {
            const int32_t id = NetworkObject::Get(i)->networkObjectId();
            NetworkObject::Get(i)->RegisterOnEvents(
                NetworkObject::EventCallback([=, this](const NetworkObjectEvent& e) {
                    ++count;
                    // Receiver, event id and parameters: the client has to read them back in this
                    // order.
                    messages(id, e.id);
                    NetworkSerializationUtility::PutObjArray(messages, e.params);
                }));
        }
    }
};

TEST(ControlPoint, WhoJoinsSeesTheSameAndStaysInStep) {
    // What travels is declared outside the block because the server's world has to end before the
    // client's begins. Both use the same static roles, and the server's destructor would reset
    // those of a client made earlier.
    NetDataWriter sync;
    Recorder recorder;
    std::string atJoin, atEnd;
    {
        Coast server(true);
        ControlPoint* point = server.MakePoint(1);
        server.Spawn("cp_sea", 2, {0, 0, -2000});
        const UnitGroup &units = *point->referenceUnitGroup(), &fleet = *UnitManager::GetUnitGroupByIdMain(2);
        // East takes the point first, so that the joining client has to learn of a holder and not
        // just of a fresh point. Then west leaves the bunker at 800 of 1500 and destroys another
        // unit.
        for (int i = 0; i < 6; ++i) server.Hit("east", *units.GetUnit(i), 5000);
        server.Hit("west", *units.GetUnit(0), 700);
        server.Hit("west", *units.GetUnit(2), 700); // a wreck
        units.GetUnit(1)->gunsComponent()->SetAim(0, {40, -25});
        fleet.GetUnit(0)->gunsComponent()->SetAim(1, {-120, -10});
        atJoin = Describe();
        // The count goes first; the reader sizes its vector by it.
        sync(NetworkObject::networkObjectCount());
        for (int i = 0; i < NetworkObject::networkObjectCount(); ++i) sync(*NetworkObject::Get(i)->CreateSnapshot());
        ResyncableData data; // the mode's part
        ResyncableDataWriter writer(&data);
        // Team values and holder travel here, beside the snapshots of the objects.
        point->FullSync_ExtractData(writer);
        sync(data);
        // Has to follow the snapshots. Events from before them are already part of the state, and
        // played again they would count twice.
        recorder.Listen();
        // After the join the point changes hands once more, its units are hurt again, and a ship
        // that belongs to no point is hit by nobody.
        for (int i = 0; i < 6; ++i) server.Hit(i == 1 ? "south" : "west", *units.GetUnit(i), 5000); // lost again
        server.Hit("east", *units.GetUnit(4), 100);
        server.Hit("", *fleet.GetUnit(1), 300);
        atEnd = Describe();
    }
    Coast client(true, false);
    NetDataReader reader(sync.bytes());
    // The vector has its full size from the start, so the pointers gathered in all stay valid.
    std::vector<NetworkObjectSnapshot> snapshots(size_t(reader.Get<int32_t>()));
    std::vector<const NetworkObjectSnapshot*> all;
    for (auto& snapshot : snapshots) {
        reader(snapshot);
        // The client's own scene already has the team objects, so only what the server made at run
        // time is recreated.
        if (snapshot.m_bIsRuntimeInstantiated) all.push_back(&snapshot);
    }
    RecreateNetworkObjects(Network::serverTime(), all);
    const auto data = reader.Get<ResyncableData>();
    ResyncableDataReader values(&data);
    ASSERT_EQ(ControlPointManager::controlPointCountMain(), 1);
    // Comes after the objects are recreated, because the point that takes the values is one of
    // them.
    ControlPointManager::GetControlPointByIndexMain(0)->FullSync_ApplyData(values);
    EXPECT_EQ(Describe(), atJoin);
    // If nothing had changed since the join, the replay below would prove nothing.
    EXPECT_NE(atJoin, atEnd);
    NetDataReader messages(recorder.messages.bytes());
    for (int i = 0; i < recorder.count; ++i) {
        NetworkObject* object = NetworkObject::Find(messages.Get<int32_t>());
        const auto id = messages.Get<uint8_t>();
        const NetworkValues params = NetworkSerializationUtility::GetObjArray(messages);
        // An event for an object that the client lacks ends the test here, before the pointer is
        // used.
        ASSERT_TRUE(object) << i;
        object->EventReceived({id, params, false, Network::INVALID_CLIENT_ID});
    }
    EXPECT_EQ(Describe(), atEnd);
}

// Unlike a control point, a ground target isn't restored: it stays down once its units are gone.
TEST(GroundTarget, FallsWithItsLastUnit) {
    Coast coast;
    UnitGroup* group = coast.Spawn("gt_depot", 4, {0, 500, 2000});
    auto data = std::make_shared<GroundTargetSpawnData>();
    data->groundTargetName = "B";
    data->referenceUnitGroupId = 4;
    data->referenceTeamName = "east";
    auto* target = Network::InstantiateObject("|network|p_GroundTarget|", {}, {}, {data})->GetComponent<GroundTarget>();
    struct Diary : Tracked {
        int damaged = 0, destroyed = 0;
        void OnDamaged(GroundTarget&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) { ++damaged; }
        void OnDestroyed(GroundTarget&, const EntityHealthDamageSource&) { ++destroyed; }
    } diary;
    target->onGroundTargetDamagedEvent().Subscribe(&diary, &Diary::OnDamaged);
    target->onGroundTargetDestroyedEvent().Subscribe(&diary, &Diary::OnDestroyed);
    // The target adds its own name to those of its units.
    EXPECT_EQ(group->GetUnit(0)->name(), "fuel (B)");
    // This hit must not reach the diary, or the count of damage at the end would be 7.
    coast.Hit("east", *group->GetUnit(0), 5000); // its own team cannot
    for (int i = 0; i < 6; ++i) {
        EXPECT_TRUE(target->bIsAlive() && diary.destroyed == 0);
        coast.Hit("west", *group->GetUnit(i), 5000);
    }
    EXPECT_FALSE(target->bIsAlive());
    // Six hits and one fall, the last hit counting as damage, too: 6 * 10 + 1.
    EXPECT_EQ(diary.damaged * 10 + diary.destroyed, 61);
}

} // namespace
} // namespace game
