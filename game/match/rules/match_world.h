// A match for tests: two teams over an empty sea, made-up aircraft, and a clock that moves with the frames. The first player
// of the first team is the person, all others are bots who stay in their hangars until they are told.
//
//   MatchWorld world("Dogfight", {.teamSize = 2, .lives = 3});
//   world.Start();
//   world.Launch(0), world.Launch(2);
//   world.Destroy(2, 0);                       // the second team's first, by the person
//   world.Run(50);                             // a second
#pragma once

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode.h"
#include "game/match/rules/game_mode_client.h"
#include "game/match/rules/game_mode_master.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

#include <gtest/gtest.h>

namespace game {

// The match's network in a test. It outlives the world.
struct MatchMachine {
    NetworkMachine machine{.bByHand = true, .bOfflineMode = true};
    NetworkMachine::Turn turn{machine};
};
struct MatchWorld : MatchMachine, TestWorld {
    struct Options {
        int teamSize = 1, slots = 1, lives = 1; // of each pilot: kinds of aircraft, and how many of each
        int teams = 2;
    };
    std::unique_ptr<Template> managers = ReadTemplate(R"(<object name="Match">
        <AircraftManager/><TeamManager/><UnitManager/><ControlPointManager/><GroundTargetManager/><NetworkClient/><NetworkClock/><NetworkCommandManager/><NetworkObjectManager/>
    </object>)",
                                                      "test");
    std::shared_ptr<NC_MatchConfig> config = std::make_shared<NC_MatchConfig>();
    GameMode* mode = nullptr;

    explicit MatchWorld(const std::string& i_Mode, Options i_Options) {
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(R"([{"id":"fumk2"},{"id":"i16t24"}])");
        GamePlayFab::Get<PTD_AircraftsMatch>()->Parse(R"([{"id":"fumk2","tag":"m"},{"id":"i16t24","tag":"lf"}])");
        GamePlayFab::Get<PTD_ArmorsMatch>()->Parse(R"([{"id":"armor","lv":1,"srv":1000}])");
        GamePlayFab::Get<PTD_EnginesMatch>()->Parse(R"([{"id":"engine","lv":1,"mS":400,"rOC":6,"mA":5000}])");
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        Network::Init();
        Network::SetOfflineMode(true);
        Instantiate(managers->root());
        for (int t = 0; t < i_Options.teams; ++t) {
            TeamDescriptor& team = config->m_TeamDescriptors.emplace_back();
            team.teamName = t == 0 ? "west" : "east";
            for (int i = 0; i < i_Options.teamSize; ++i) {
                CompetitorDescriptor& pilot = team.competitors.emplace_back();
                pilot.bIsAI = t > 0 || i > 0;
                pilot.networkClientId = pilot.bIsAI ? Network::INVALID_CLIENT_ID : 0;
                pilot.playerId = pilot.bIsAI ? team.teamName + std::to_string(i) : ""; // nobody has logged in
                for (int slot = 0; slot < i_Options.slots; ++slot) {
                    InGameAircraft& aircraft = pilot.data.hangar.aircrafts.emplace_back();
                    aircraft.aircraftId = slot % 2 == 0 ? "fumk2" : "i16t24";
                    aircraft.availability = i_Options.lives;
                    aircraft.armor = {"armor", 1};
                    aircraft.engine = {"engine", 1};
                }
            }
        }
        SceneObject* object =
            Network::InstantiateObjectWithTag("game_mode", "|modes|p_GameMode_" + i_Mode + "|", {}, {}, {"gm_test"});
        if (object) mode = object->GetComponent<GameMode>();
        if (mode) config->SetParameter(std::string(mode->modeKey()) + "_gameDuration", 100.f);
    }
    GameModeMaster& master() { return *mode->master(); }
    void Configure() {
        master().Config(config);
        for (int i = 0; i < 20 && !master().bConfigCompleted(); ++i) Run();
        master().Setup();
        for (int i = 0; i < 20 && !master().bSetupCompleted(); ++i) Run();
        ASSERT_TRUE(master().bSetupCompleted());
    }
    void Start() {
        Configure();
        auto start = std::make_shared<NC_MatchStart>();
        start->m_StartTime = Network::serverTime();
        master().StartGame(start);
        Run();
    }
    PlayerInstance& player(int i_Index) { return *mode->GetPlayerInstanceByIndex(i_Index); }
    SceneObject* Launch(int i_Player, int i_Slot = 0) {
        master().RequestAircraft(player(i_Player), i_Slot);
        Run();
        return player(i_Player).currentAircraftGo();
    }
    // By another player's aircraft, or by nobody.
    void Destroy(int i_Player, int i_By = -1) {
        SceneObject* aircraft = player(i_Player).currentAircraftGo();
        ASSERT_TRUE(aircraft) << i_Player;
        auto* health = aircraft->GetComponent<EntityHealth>();
        const auto source =
            i_By < 0 ? EntityHealthDamageSource() : EntityHealthDamageSource::Of(player(i_By).currentAircraftGo());
        health->AddDamage(source, EntityHealthUtils::BuildDamage("", 2 * health->totalHealth(), DamageType::Bullet));
        Run();
    }
};

} // namespace game
