// What an aircraft of the game costs in a step: with its guns at rest, and while all of them fire. And what a match of
// sixteen costs the server, as a multiple of real time.
#include "apps/bench/allocations.h"
#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_replication.h"
#include "game/match/combat/guns.h"
#include "game/match/network/network_object.h"
#include "game/titledata/game_playfab.h"

#include <filesystem>

using namespace engine;
using namespace framework;

namespace {

struct Airfield : TestWorld { // with the numbers of all equipment
    std::string folder =
        (std::filesystem::temp_directory_path() / ("bench_combat_" + std::to_string(getpid()))).string();
    Airfield() {
        Physics::SetAutomatic(false);
        game::Network::SetOfflineMode(true);
        std::filesystem::create_directories(folder);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        game::GamePlayFab::RegisterTitleData();
        backend::EmbeddedBackend documents(folder + "/player.db", "content/documents");
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
    }
    ~Airfield() { std::filesystem::remove_all(folder); }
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
    game::Aircraft* aircraft = Launch("aircraft/fumk2/aircraft", {0, 1000, 0});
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
    if (!sortie.aircraft || !sortie.aircraft->gunsComponent() ||
        sortie.aircraft->gunsComponent()->machineGuns().empty()) {
        state.SkipWithError("the aircraft has no guns");
        return;
    }
    game::Guns& guns = *sortie.aircraft->gunsComponent();
    guns.rawActions().SetMachineGunsFire(i_bFire);
    for (int i = 0; i < 1000; ++i) sortie.Step(); // until every list has its size
    int64_t groups = 0;
    {
        Allocations allocations(state);
        for (auto _ : state) {
            sortie.Step();
            for (const auto& mounted : guns.machineGuns()) groups += int64_t(mounted.gun->bulletGroups().size());
        }
    }
    state.counters["groups"] = double(groups) / double(state.iterations()); // in flight: a sweep for each
    state.counters["km/h"] =
        sortie.aircraft->aircraftPhysics()->aircraftState().kinematics.speed * 3.6; // a wreck would be cheap
}
BENCHMARK_CAPTURE(Steps, resting, false)
    ->Name("step of one aircraft and its body, guns at rest")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Steps, firing, true)
    ->Name("step of one aircraft and its body, guns firing")
    ->Unit(benchmark::kMicrosecond);

// All fly, a quarter fires; what their pilots do arrives seven frames late and is flown again; their state is written for
// each of the sixteen.
void MatchOfSixteen(benchmark::State& state) {
    static constexpr int c_Players = 16, c_Late = 7, c_Told = 10;
    static constexpr float c_Step = 0.02f;
    LogCapture silence;
    Airfield field;
    game::Network::SetRoles(true, false);
    game::Network::SetOfflineMode(false);
    game::GameNetwork::Init();
    std::vector<game::Aircraft*> all;
    for (int i = 0; i < c_Players; ++i)
        all.push_back(field.Launch("packs/aircrafts/fumk2/arf_fumk2_main/p_AircraftBase_fumk2",
                                   {float(i) * 90, 2000, 0}, 1001 + i * 1000));
    std::vector<game::AircraftNetworkObserverComponentClient*> inputs;
    for (game::Aircraft* a : all)
        inputs.push_back(a->object().GetComponentInChildren<game::AircraftNetworkObserverComponentClient>());
    NetDataWriter writer;
    int frame = 0;
    int64_t bytes = 0;
    auto forAll = [&](auto i_Call) {
        for (game::Aircraft* a : all) i_Call(a->container());
    };
    auto second = [&] {
        for (int step = 0; step < 50; ++step) {
            ++frame;
            forAll([](auto& c) {
                c.OnPreparePhysics();
                c.OnBeginPhysics();
            });
            forAll([](auto& c) { c.OnPrePhysicsStep(c_Step); });
            forAll([](auto& c) { c.OnPhysicsStep(c_Step); });
            Physics::Step(c_Step);
            forAll([](auto& c) {
                c.OnPostPhysicsStep(c_Step);
                c.OnEndPhysics();
            });
            if (frame % 5 != 0 || frame < c_Late + c_Told) continue;
            for (int i = 0; i < c_Players; ++i) {
                writer.Reset();
                writer(int32_t(c_Told));
                for (int f = frame - c_Late - c_Told + 1; f <= frame - c_Late; ++f)
                    writer(int32_t(f),
                           Vector3(0, 0.1f * std::sin(float(f) * 0.02f), 0.2f * std::sin(float(f + i) * 0.05f)), 0.9f);
                NetDataReader reader(writer.bytes());
                inputs[size_t(i)]->DeserializeState(0, 0, true, reader);
                const auto& guns = all[size_t(i)]->gunsComponent()->machineGuns();
                if (i % 4 == 0 && !guns.empty()) guns[0].gun->StartFire();
            }
            for (int client = 0; client < c_Players; ++client) {
                writer.Reset();
                for (game::Aircraft* a : all)
                    a->object().GetComponent<game::NetworkObject>()->masterState().Serialize(0, false, writer, client);
                bytes += client == 0 ? int64_t(writer.size()) : 0;
            }
        }
    };
    second();
    bytes = 0;
    for (auto _ : state) second();
    state.counters["x real time"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["B/s a client"] = double(bytes) / double(state.iterations()); // of state alone, without the headers
    game::Network::SetRoles(false, true);
    game::Network::SetOfflineMode(true);
}
BENCHMARK(MatchOfSixteen)->Name("a second of a match of sixteen on the server")->Unit(benchmark::kMillisecond);

} // namespace
