// What it costs a team of bots to look at its plan again when nothing has happened: eight against eight, all with orders.
#include "apps/bench/allocations.h"
#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/ai/team/match_team_ais.h"
#include "game/match/combat/control_point.h"
#include "game/match/combat/unit_group_spawner.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"

#include <filesystem>

using namespace engine;
using namespace framework;
using namespace game;

namespace {

struct OwnNetwork { // outlives the world; its clock moves with the frames
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    NetworkMachine::Turn turn{machine};
};
struct Match : OwnNetwork, TestWorld {
    GameMode* mode = nullptr;
    Match() {
        const auto folder = std::filesystem::temp_directory_path() / ("bench_team_" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        Network::Init();
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        {
            backend::EmbeddedBackend documents((folder / "player.db").string(), "content/documents");
            CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
        }
        std::filesystem::remove_all(folder);
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        Instantiate("match/managers");
        Instantiate("match/network");
        auto config = MatchPreSetup_GenerateMatchConfig(
            {.gameModeId = "gm_dogfight", .teamSize = 8, .hangar = {"fumk2"}, .bWithPlayer = false});
        auto* master = MatchPreSetup_SpawnMatchController(*config)->GetComponent<GameModeMaster>();
        master->Config(config);
        while (!master->bConfigCompleted()) Run();
        master->Setup();
        while (!master->bSetupCompleted()) Run();
        auto start = std::make_shared<NC_MatchStart>();
        start->m_StartTime = Network::serverTime();
        master->StartGame(start);
        mode = &master->mode();
        Run(50 * 5); // all are in the air
    }
    static void AddPoints() {
        for (int i = 0; i < 5; ++i) {
            auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
            spawner->transform().SetPosition({float(i) * 600 - 1200, 0, 0});
            spawner->SetUnitGroupId("cp_land");
            spawner->SpawnUnits({.unitGroupId = i + 1});
            auto data = std::make_shared<ControlPointSpawnData>();
            data->controlPointId = i;
            data->referenceUnitGroupId = i + 1;
            Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {data});
        }
    }
};

void QuietStep(benchmark::State& state, const char* i_Plan, bool i_bPoints) {
    LogCapture silence;
    Match match;
    if (i_bPoints) Match::AddPoints();
    Team* team = match.mode->players()[0]->team();
    MatchTeamAi mind(*match.mode, *team, *GamePlayFab::Find<TeamPlan>(ZoName(i_Plan)));
    for (const auto& player : match.mode->players())
        if (player->team() == team) mind.AddBot(*player);
    for (int i = 0; i < 10; ++i) mind.Step(0.02f, true);
    state.counters["missions"] = double(mind.missions().size());
    state.counters["squads"] = double(mind.squads().size() + mind.temporarySquads().size());
    Allocations allocations(state);
    for (auto _ : state) mind.Step(0.02f, true);
}
BENCHMARK_CAPTURE(QuietStep, dogfight, "DogfightTeamPlan", false)
    ->Name("quiet step of a team's plan, dogfight")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(QuietStep, koth, "KothTeamPlan", true)
    ->Name("quiet step of a team's plan, five control points")
    ->Unit(benchmark::kMicrosecond);

} // namespace
