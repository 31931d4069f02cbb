// This bench measures what an aircraft of the game costs in a step: with its guns at rest, and while all of them fire.
// And what a match of sixteen costs the server, as a multiple of real time.
#include "apps/bench/allocations.h"
#include "backend/embedded_backend.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_replication.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/damage/blast.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_object_manager.h"

#include <filesystem>
#include <optional>

using namespace engine;
using namespace framework;

namespace {

struct Airfield : TestWorld { // with the numbers of all equipment
    std::string folder =
        (std::filesystem::temp_directory_path() / ("bench_combat_" + std::to_string(getpid()))).string();
    Airfield() {
        // The benches call Physics::Step themselves, at a fixed place between the phases of the
        // components.
        Physics::SetAutomatic(false);
        game::Network::Init();
        game::Network::SetOfflineMode(true);
        std::filesystem::create_directories(folder);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        // Lives only until the constructor ends. The folder stays until the destructor.
        backend::EmbeddedBackend documents(folder + "/player.db", "content/documents");
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    }
    ~Airfield() { std::filesystem::remove_all(folder); }
    // Puts an aircraft into the air at full throttle. Returns null if the template gives no
    // object. A network id is set only if it is above 0, and before the launch.
    static game::Aircraft* Launch(const char* i_Template, const Vector3& i_Place, int i_NetworkId = 0) {
        SceneObject* object = Instantiate(i_Template);
        if (!object) return nullptr;
        object->transform().SetPosition(i_Place);
        if (i_NetworkId > 0) object->GetComponent<game::NetworkObject>()->SetNetworkObjectId(i_NetworkId);
        auto* aircraft = object->GetComponent<game::Aircraft>();
        auto data = game::Aircraft::StandardSpawnData("fumk2");
        data->startSpeed = 110;
        aircraft->Launch(data.get());
        aircraft->aircraftPhysics()->aircraftState().SetActualThrottle(1);
        return aircraft;
    }
};

struct Sortie : Airfield {
    // The base is constructed before this member, so the title data is loaded when the aircraft
    // launches. It may be null, which Steps checks before its first step.
    game::Aircraft* aircraft = Launch("aircraft/fumk2/aircraft", {0, 1000, 0});
    // One step of 0.02 seconds in the order of the phases: the components do their part, then
    // physics moves the bodies, and only after that the components see the result.
    void Step() {
        constexpr float c_Step = 0.02f;
        auto& container = aircraft->container();
        container.OnPreparePhysics();
        container.OnBeginPhysics();
        container.OnPrePhysicsStep(c_Step);
        container.OnPhysicsStep(c_Step);
        Physics::Step(c_Step);
        container.OnPostPhysicsStep(c_Step);
        container.OnEndPhysics();
    }
};

void Steps(benchmark::State& state, bool i_bFire) {
    LogCapture silence;
    Sortie sortie;
    // The tests go from left to right, so nothing is asked of a null aircraft or of missing guns.
    if (!sortie.aircraft || !sortie.aircraft->gunsComponent() ||
        sortie.aircraft->gunsComponent()->machineGuns().empty()) {
        state.SkipWithError("the aircraft has no guns");
        return;
    }
    game::Guns& guns = *sortie.aircraft->gunsComponent();
    // Set once, before the warm-up: the firing bench thus starts its measurement with bullets
    // already in flight.
    guns.rawActions().SetMachineGunsFire(i_bFire);
    // A thousand steps are 20 seconds of flight.
    for (int i = 0; i < 1000; ++i) sortie.Step(); // until every list has its size
    int64_t groups = 0;
    {
        // The block ends the count of allocations before the counters below are added, as adding
        // them may allocate too.
        Allocations allocations(state);
        for (auto _ : state) {
            sortie.Step();
            for (const auto& mounted : guns.machineGuns()) groups += int64_t(mounted.gun->bulletGroups().size());
        }
    }
    state.counters["groups"] = double(groups) / double(state.iterations()); // in flight: a sweep for each
    // From metres per second: the starting speed of 110 would show as 396.
    state.counters["km/h"] =
        sortie.aircraft->aircraftPhysics()->aircraftState().kinematics.speed * 3.6; // a wreck would be cheap
}
BENCHMARK_CAPTURE(Steps, resting, false)
    ->Name("step of one aircraft and its body, guns at rest")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Steps, firing, true)
    ->Name("step of one aircraft and its body, guns firing")
    ->Unit(benchmark::kMicrosecond);

// Seven points with all that stands there: gunners look for enemies, ten guns turn, and once a second a bomb goes off.
struct Points {
    static constexpr int c_Count = 7;
    std::vector<game::EntityHealth*> healths;
    std::vector<game::Unit*> gunners;
    int step = 0;
    Points() {
        SceneObject* ground = SceneObject::Make("Ground");
        ground->SetLayer(LayerGround);
        auto* floor = ground->AddComponent<BoxCollider>();
        floor->size = {10000, 2, 10000};
        floor->Rebuild();
        Instantiate("match/managers");
        for (const char* name : {"west", "east"})
            game::TeamManager::instance()->AddTeam(std::make_unique<game::Team>(name));
        SceneObject::Make("Network")->AddComponent<game::NetworkObjectManager>();
        auto* spawner = SceneObject::Make("Spawner")->AddComponent<game::UnitGroupSpawner>();
        spawner->SetUnitGroupId("cp_land");
        for (int i = 0; i < c_Count; ++i) {
            // The points stand 600 apart, from -1800 for the first to 1800 for the seventh. The
            // bombs in Before use the same formula to hit them.
            spawner->transform().SetPosition({float(i) * 600 - 1800, 0, 0});
            // Group ids begin at 1 and point ids at 0: point 0 belongs to group 1, point 6 to
            // group 7. The spawn data and the lookup below have to keep to this.
            spawner->SpawnUnits({.unitGroupId = i + 1});
            auto data = std::make_shared<game::ControlPointSpawnData>();
            data->controlPointId = i;
            data->referenceUnitGroupId = i + 1;
            SceneObject* point = game::Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {data});
            point->GetComponent<game::ControlPoint>()->ChangeControl("east");
            // Every unit's health is collected, but only the first ten units with guns become
            // gunners, counted from the first point on.
            game::UnitManager::GetUnitGroupByIdMain(i + 1)->ForAll([this](game::Unit& unit) {
                healths.push_back(unit.entityHealth());
                if (unit.gunsComponent() && gunners.size() < 10) gunners.push_back(&unit);
            });
        }
    }
    // Calls the same phase on both managers, units before control points. It is a template because
    // the two are of different types.
    template <class F>
    void Phase(F i_Call) {
        i_Call(*game::UnitManager::instance());
        i_Call(*game::ControlPointManager::instance());
    }
    // The half of a step that comes before physics; After is the other half. In a match
    // Physics::Step runs between them, and both have to be called once per step.
    void Before(float i_Step) {
        for (game::EntityHealth* health : healths) health->PrePhysicsStep(i_Step);
        for (game::Unit* unit : gunners) unit->gunsComponent()->rawActions().SetTurretActionAim(0, 1, 0.1f);
        // With 50 steps a second this is one bomb a second, each on the next point: step 50
        // strikes the second at -1200, step 100 the third, and step 350 is back at the first.
        if (++step % 50 == 0) {
            game::Blast blast{.damage = 50, .fullRadius = 20, .outerRadius = 60, .layerMask = 1u << LayerUnits};
            game::EntityHealthNetworkHelper::Damages damages;
            blast.Strike({float(step / 50 % c_Count) * 600 - 1800, 0, 0}, damages);
            // The blast only gathers damages. They reach the units here, before the managers'
            // phases of this step.
            game::EntityHealthNetworkHelper::AddDamagesMain({}, damages);
        }
        Phase([](auto& m) {
            m.PreparePhysics();
            m.BeginPhysics(1, 0.02f);
        });
        Phase([=](auto& m) { m.PrePhysicsStep(i_Step); });
        Phase([=](auto& m) { m.PhysicsStep(i_Step); });
    }
    void After(float i_Step) {
        Phase([=](auto& m) { m.PostPhysicsStep(i_Step); });
        Phase([](auto& m) { m.EndPhysics(1, 0.02f); });
    }
};

void QuietPoints(benchmark::State& state) {
    LogCapture silence;
    Airfield field;
    Points points;
    // Without gunners no turret is told to turn. The units themselves remain and are still
    // stepped.
    points.gunners.clear();
    auto step = [&] {
        // Before raises this to 1, so it never gets to 50 and no bomb falls. Physics::Step is left
        // out as well: only the healths and the managers are measured.
        points.step = 0;
        points.Before(0.02f);
        points.After(0.02f);
    };
    for (int i = 0; i < 1000; ++i) step(); // everybody has healed
    Allocations allocations(state);
    for (auto _ : state) step();
}
BENCHMARK(QuietPoints)->Name("step of 42 units on seven points, at rest")->Unit(benchmark::kMicrosecond);

// What one step costs when each of sixteen wants to know where all of them are in two seconds.
void Predictions(benchmark::State& state) {
    LogCapture silence;
    Airfield field;
    std::vector<game::AircraftPredictorComponent*> all;
    for (int i = 0; i < 16; ++i)
        all.push_back(
            Airfield::Launch("aircraft/fumk2/aircraft", {float(i) * 90, 2000, 0})->aircraftPredictorComponent());
    // They turn about all three axes, so the prediction is not asked about aircraft that only fly
    // straight.
    for (auto* each : all) each->GetComponent<Body>()->SetAngularVelocity({0.1f, 0.5f, 0.2f});
    Allocations allocations(state);
    for (auto _ : state) {
        // Once per iteration, and not per asker: 16 times 16 make 256 questions, of which the
        // later ones ask for the same aircraft and time again. What the predictor keeps between
        // them is part of the measurement.
        for (auto* each : all) each->ClearPredictions();
        Vector3 place;
        for (size_t asks = 0; asks < all.size(); ++asks)
            for (auto* each : all) {
                each->Predict(2, place);
                benchmark::DoNotOptimize(place);
            }
    }
}
BENCHMARK(Predictions)->Name("sixteen aircraft ask where all are in 2 s")->Unit(benchmark::kMicrosecond);

// All fly, a quarter fires; what their pilots do arrives seven frames late and is flown again; their state is written for
// each of the sixteen.
void MatchOfSixteen(benchmark::State& state, bool i_bPoints) {
    // Input is c_Late frames old when it arrives, and each message tells of c_Told frames.
    static constexpr int c_Players = 16, c_Late = 7, c_Told = 10;
    static constexpr float c_Step = 0.02f;
    LogCapture silence;
    Airfield field;
    // Comes after the Airfield, whose constructor switches offline mode on. Both settings are put
    // back at the end.
    game::Network::SetRoles(true, false);
    game::Network::SetOfflineMode(false);
    game::GameNetwork::Init();
    std::vector<game::Aircraft*> all;
    // The network ids are 1001, 2001 and so on up to 16001.
    for (int i = 0; i < c_Players; ++i)
        all.push_back(field.Launch("packs/aircrafts/fumk2/arf_fumk2_main/p_AircraftBase_fumk2",
                                   {float(i) * 90, 2000, 0}, 1001 + i * 1000));
    // In the same order as the aircraft: the same index means the same player in both lists.
    std::vector<game::AircraftNetworkObserverComponentClient*> inputs;
    for (game::Aircraft* a : all)
        inputs.push_back(a->object().GetComponentInChildren<game::AircraftNetworkObserverComponentClient>());
    std::optional<Points> points;
    if (i_bPoints) {
        points.emplace();
        // The points belong to the east, so the aircraft are their enemies. This has to follow the
        // Points, whose constructor adds the teams.
        for (game::Aircraft* a : all) a->GetComponent<game::TeamComponent>()->SetTeam("west");
    }
    state.counters["units"] = points ? double(points->healths.size()) : 0;
    NetDataWriter writer;
    int frame = 0;
    int64_t bytes = 0;
    auto forAll = [&](auto i_Call) {
        for (game::Aircraft* a : all) i_Call(a->container());
    };
    // One second of the match: 50 steps of 0.02. The aircraft go through their phases around
    // Physics::Step as in Sortie, and the points join in just before and after it.
    auto second = [&] {
        for (int step = 0; step < 50; ++step) {
            ++frame;
            forAll([](auto& c) {
                c.OnPreparePhysics();
                c.OnBeginPhysics();
            });
            forAll([](auto& c) { c.OnPrePhysicsStep(c_Step); });
            forAll([](auto& c) { c.OnPhysicsStep(c_Step); });
            if (points) points->Before(c_Step);
            Physics::Step(c_Step);
            forAll([](auto& c) {
                c.OnPostPhysicsStep(c_Step);
                c.OnEndPhysics();
            });
            if (points) points->After(c_Step);
            // Input and state go out every fifth step, ten times a second. The first time is frame
            // 20, as 5, 10 and 15 are below 17; the frames told of are therefore never below 1.
            if (frame % 5 != 0 || frame < c_Late + c_Told) continue;
            for (int i = 0; i < c_Players; ++i) {
                writer.Reset();
                writer(int32_t(c_Told));
                // At frame 20 these are frames 4 to 13, at frame 25 frames 9 to 18. Messages
                // overlap by five frames, so each frame is told twice once this has got going.
                for (int f = frame - c_Late - c_Told + 1; f <= frame - c_Late; ++f)
                    writer(int32_t(f),
                           Vector3(0, 0.1f * std::sin(float(f) * 0.02f), 0.2f * std::sin(float(f + i) * 0.05f)), 0.9f);
                NetDataReader reader(writer.bytes());
                inputs[size_t(i)]->DeserializeState(0, 0, true, reader);
                const auto& guns = all[size_t(i)]->gunsComponent()->machineGuns();
                // Players 0, 4, 8 and 12, with the first gun only.
                if (i % 4 == 0 && !guns.empty()) guns[0].gun->StartFire();
            }
            // Each client gets a writing of its own, as the state is serialized for a given
            // receiver: 16 times 16 writings each time. Only the bytes for client 0 are added up,
            // which gives the figure for one client.
            for (int client = 0; client < c_Players; ++client) {
                writer.Reset();
                for (game::Aircraft* a : all)
                    a->object().GetComponent<game::NetworkObject>()->masterState().Serialize(0, false, writer, client);
                bytes += client == 0 ? int64_t(writer.size()) : 0;
            }
        }
    };
    // The first second is a warm-up, in which the input has yet to begin. Its bytes are thrown
    // away, so that they do not enter the average.
    second();
    bytes = 0;
    for (auto _ : state) second();
    // An iteration is one second of the match, so iterations per second are the multiple of real
    // time: 25 ms each would show as 40.
    state.counters["x real time"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["B/s a client"] = double(bytes) / double(state.iterations()); // of state alone, without the headers
    // These settings are static and would otherwise carry over into the benches that run after
    // this one.
    game::Network::SetRoles(false, true);
    game::Network::SetOfflineMode(true);
}
BENCHMARK_CAPTURE(MatchOfSixteen, alone, false)
    ->Name("a second of a match of sixteen on the server")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MatchOfSixteen, points, true)
    ->Name("a second of a match of sixteen with seven points on the server")
    ->Unit(benchmark::kMillisecond);

} // namespace
