// A whole match of bots for benches: eight against eight, five seconds after its start, when all are in the air.
//
//   BenchMatch match("gm_koth");
//   match.Run(50);                       // a second
#pragma once

#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode_master.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"

#include <filesystem>

// The match's network in a bench. It outlives the world, and its clock moves with the frames.
struct BenchNetwork {
    game::NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    // Takes the machine by reference, so it has to be declared after it.
    game::NetworkMachine::Turn turn{machine};
};
// BenchNetwork stands first among the bases: they are built in this order and destroyed in
// reverse.
struct BenchMatch : BenchNetwork, engine::TestWorld {
    game::GameMode* mode = nullptr;
    explicit BenchMatch(const std::string& i_GameModeId) {
        using namespace game;
        using namespace framework;
        const auto folder = std::filesystem::temp_directory_path() / ("bench_match_" + std::to_string(getpid()));
        std::filesystem::create_directories(folder);
        Network::Init();
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        {
            // The backend is needed only for its title data. The block ends its life before the
            // folder with its database is removed.
            backend::EmbeddedBackend documents((folder / "player.db").string(), "content/documents");
            CurrentTitleData()->LoadDataFrom(engine::Json::Parse(documents.content().TitleDataFile()));
        }
        std::filesystem::remove_all(folder);
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        engine::Instantiate("match/managers");
        engine::Instantiate("match/network");
        auto config = MatchPreSetup_GenerateMatchConfig(
            {.gameModeId = i_GameModeId, .teamSize = 8, .hangar = {"fumk2"}, .bWithPlayer = false});
        auto* master = MatchPreSetup_SpawnMatchController(*config)->GetComponent<GameModeMaster>();
        // The steps depend on each other: Config, then frames until it is completed, Setup, then
        // frames again, and only then StartGame. Neither wait has a limit, so a step that never
        // completes hangs the bench here.
        master->Config(config);
        while (!master->bConfigCompleted()) Run();
        master->Setup();
        while (!master->bSetupCompleted()) Run();
        auto start = std::make_shared<NC_MatchStart>();
        // The match starts at the network's present time, without a countdown.
        start->m_StartTime = Network::serverTime();
        master->StartGame(start);
        mode = &master->mode();
        // Fifty frames are a second, so this is 250 frames.
        Run(50 * 5);
    }
};
