// For tests: the real islands, and real aircraft over them with what their first level can do and guns that are all alike.
//
//   PilotWorld world;
//   Aircraft& bot = world.Launch("fumk2", "west", {0, 900, 0}, {0, 0, 1});
//   world.Seconds(10);
#pragma once

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_rules.h"

#include <gtest/gtest.h>

namespace game {

// Sets up what a match needs in a fixed order: offline network and services, the tables of values,
// time and physics, then the map and the managers. A null map leaves the islands out. Within and
// Seconds count fifty steps to a second, and tests that call Run themselves have to reckon the
// same way.
struct PilotWorld : TestWorld {
    explicit PilotWorld(const char* i_Map = "maps/malta-small/world") {
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        GamePlayFab::Get<PTD_AircraftsMatch>()->Parse(
            R"([{"id":"fumk2","tag":"m"},{"id":"bf109f4","tag":"lf"},{"id":"b25c","tag":"b"}])");
        GamePlayFab::Get<PTD_EnginesMatch>()->Parse(
            R"([{"id":"fumk2","lv":1,"mS":438,"rOC":6.7,"mA":8300},{"id":"bf109f4","lv":1,"mS":635,"rOC":18,"mA":12000},
                {"id":"b25c","lv":1,"mS":457,"rOC":5.6,"mA":6500}])");
        GamePlayFab::Get<PTD_FuselagesMatch>()->Parse(
            R"([{"id":"fumk2","lv":1,"tT":18,"rT":4.5,"tR":1,"rR":1},{"id":"bf109f4","lv":1,"tT":20,"rT":3,"tR":1,"rR":1},
                {"id":"b25c","lv":1,"tT":30,"rT":8,"tR":1,"rR":1}])");
        GamePlayFab::Get<PTD_ArmorsMatch>()->Parse(R"([{"id":"armor","lv":1,"srv":1000}])");
        GamePlayFab::Get<PTD_GunsMatch>()->Parse(
            R"([{"id":"gun","lv":1,"nB":4,"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":5,"cld":2,"bR":800,"bS":750,"bRd":2.5,"bRA":0.5,"bD":2.5,"pF":1}])");
        GamePlayFab::Get<PTD_GameplaySettings>()->Parse(Json::Parse(R"({"maxDistanceFromCombatXZ": 7000})"));
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        if (i_Map) Instantiate(i_Map);
        Instantiate("match/managers");
        // The heights are taken last, when the map and the managers stand.
        AltimetryManager::TakeFromMapMain();
    }
    // i_Id names the aircraft, the engine and the fuselage at once, so a new type needs a row in
    // each of those three tables above and a template of its own to instantiate.
    Aircraft& Launch(const std::string& i_Id, const std::string& i_Team, const Vector3& i_Place,
                     const Quaternion& i_Rotation, float i_Speed = 100, AiMode i_Mode = AiMode::TeamAgent) {
        AircraftSpawnData data;
        data.aircraftId = data.engineId = data.fuselageId = i_Id;
        data.armorId = "armor";
        data.engineLevel = data.fuselageLevel = data.armorLevel = 1;
        data.guns = {{"g1", "gun", 1}, {"g2", "gun", 1}};
        data.teamName = i_Team;
        data.startSpeed = i_Speed;
        data.aiSkill = data.aiPerformance = 1;
        SceneObject* object = Instantiate("aircraft/" + i_Id + "/aircraft");
        // The pose is in place before Launch is called with the start speed; throttle and mode
        // follow on the launched aircraft.
        object->transform().SetPose(i_Place, i_Rotation);
        auto* aircraft = object->GetComponent<Aircraft>();
        aircraft->Launch(&data);
        aircraft->aircraftPhysics()->aircraftState().SetActualThrottle(1);
        aircraft->machinePilot()->SetAiMode(i_Mode);
        return *aircraft;
    }
    // Follows its pointers without a check, so ask only for an aircraft whose current mode has a
    // tree.
    BehaviorTree& TreeOf(const Aircraft& i_Aircraft) {
        return *i_Aircraft.GetComponent<AircraftAI>()->aiModeEntry()->behaviorTree();
    }
    // Asks before each step and once more after the last: half a second makes at most 25 steps and
    // 26 questions. The world stops at the moment when i_Happens comes true, so the lines after it
    // see that very state.
    template <class F>
    bool Within(float i_Seconds, F i_Happens) {
        for (int i = 0; i < int(i_Seconds * 50); ++i, Run())
            if (i_Happens()) return true;
        return i_Happens();
    }
    // Parts of a step are cut off: 0.03 s is one step.
    void Seconds(float i_Seconds) { Run(int(i_Seconds * 50)); }
};

} // namespace game
