// What an aircraft of the game costs in a step: with its guns at rest, and while all of them fire.
#include "apps/bench/allocations.h"
#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/guns.h"
#include "game/match/network/network.h"
#include "game/titledata/game_playfab.h"

#include <filesystem>

using namespace engine;
using namespace framework;

namespace {

struct Sortie : TestWorld {
    std::string folder = (std::filesystem::temp_directory_path() / ("bench_combat_" + std::to_string(getpid()))).string();
    game::Aircraft* aircraft = nullptr;
    Sortie() {
        Physics::SetAutomatic(false), game::Network::SetOfflineMode(true);
        std::filesystem::create_directories(folder);
        ZoPlayFabData::InitializeMain(), ZoGamePlayFabManager::InitializeMain();
        game::GamePlayFab::RegisterTitleData();
        backend::EmbeddedBackend documents(folder + "/player.db", "content/documents");
        CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
        SceneObject* object = Instantiate("aircraft/fumk2/aircraft");
        if (!object) return;
        object->transform().SetPosition({0, 1000, 0});
        aircraft = object->GetComponent<game::Aircraft>();
        aircraft->Launch({.equip = game::Aircraft::StandardEquip("fumk2"), .startSpeed = 110});
        aircraft->aircraftPhysics()->aircraftState().SetActualThrottle(1);
    }
    ~Sortie() { std::filesystem::remove_all(folder); }
    void Step() {
        constexpr float c_Step = 0.02f;
        auto& container = aircraft->container();
        container.OnPreparePhysics(), container.OnBeginPhysics();
        container.OnPrePhysicsStep(c_Step), container.OnPhysicsStep(c_Step);
        Physics::Step(c_Step);
        container.OnPostPhysicsStep(c_Step), container.OnEndPhysics();
    }
};

void Steps(benchmark::State& state, bool i_bFire) {
    LogCapture silence;
    Sortie sortie;
    if (!sortie.aircraft || !sortie.aircraft->gunsComponent() || sortie.aircraft->gunsComponent()->machineGuns().empty()) {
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
    state.counters["km/h"] = sortie.aircraft->aircraftPhysics()->aircraftState().kinematics.speed * 3.6; // a wreck would be cheap
}
BENCHMARK_CAPTURE(Steps, resting, false)->Name("step of one aircraft and its body, guns at rest")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Steps, firing, true)->Name("step of one aircraft and its body, guns firing")->Unit(benchmark::kMicrosecond);

} // namespace
