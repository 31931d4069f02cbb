/*
 * Flies real aircraft through small scenes and checks tuning, prediction, aim help, replication,
 * paint and size. A Sky fills the tables, starts the time scale and physics managers and then
 * brings in the aircraft manager; a test adds its own tables, changes the launch data, launches
 * and lets the world run. Tables that a launch or its guns depend on are therefore parsed before
 * Launch. Network mode and game data are reached through statics, not through the Sky.
 */
#include "game/titledata/hangar/aircraft.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/material.h"
#include "engine/render/renderer.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/aircraft_replication.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/physics_clock.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/auto_aim.h"
#include "game/titledata/match/modifiers.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// Real aircraft with made-up equipment, under a manager that drives them.
struct Sky : TestWorld {
    std::unique_ptr<Template> scene =
        ReadTemplate(R"(<object name="World"><object name="Aircraft"><AircraftManager/></object></object>)", "test");
    AircraftSpawnData data;
    Sky() {
        Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        // These rows must carry the ids and the level named in data below, e, f and 1, for a
        // launch to find them.
        GamePlayFab::Get<PTD_EnginesMatch>()->Parse(R"([{"id":"e","lv":1,"mS":400,"rOC":6,"mA":5000}])");
        GamePlayFab::Get<PTD_FuselagesMatch>()->Parse(R"([{"id":"f","lv":1,"tT":16,"rT":4,"tR":2,"rR":1}])");
        ZoTimeScaleManager::InitializeMain();
        ZoPhysicsManager::InitializeMain();
        Instantiate(scene->root(), {}, {});
        data.aircraftId = "fumk2";
        data.engineId = "e";
        data.fuselageId = "f";
        data.engineLevel = data.fuselageLevel = 1;
        data.startSpeed = 100;
    }
    Aircraft* Launch(const AircraftSpawnData* i_Data) {
        SceneObject* object = Instantiate("aircraft/fumk2/aircraft");
        object->transform().SetPosition({0, 1000, 0});
        auto* aircraft = object->GetComponent<Aircraft>();
        aircraft->Launch(i_Data);
        return aircraft;
    }
};

TEST(Aircraft, TuningKeepsWhatIsNotSaid) {
    Sky sky;
    // The table's 400 km/h and 16 s become 400 * 1.1 = 440 and 16 * (1 - 0.25) = 12.
    sky.data.modifiers = {{TargetProperty::AirplaneSpeed, 0.1f}, {TargetProperty::AirplaneTurnTime, 0.25f}};
    Aircraft* aircraft = sky.Launch(&sky.data);
    const AircraftSimulationParams& params = *aircraft->aircraftSimulationParams();
    auto speed = [&] { return AircraftPhysicsUtils::EstimateMaxSpeed(params) * 3.6f; };
    EXPECT_NEAR(speed(), 440, 0.1f);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateTurnTime(params), 12, 0.01f);
    aircraft->SetMaxSpeedMultiplier(0.5f);
    aircraft->SetRateOfClimb(12);
    aircraft->SetTurnTimeMultiplier(2);
    EXPECT_NEAR(speed(), 220, 0.1f);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateRateOfClimb(params), 12, 0.01f);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateTurnTime(params), 24, 0.01f);
    // A new base speed keeps both factors, the bonus and the multiplier: 300 * 1.1 * 0.5 = 165.
    aircraft->SetMaxSpeed(300);
    EXPECT_NEAR(speed(), 165, 0.1f);
}

TEST(Aircraft, FliesWithTheInertiaOfItsModelNotOfItsBoxes) {
    Sky sky;
    Aircraft* aircraft = sky.Launch(&sky.data);
    sky.Run(2);
    const AircraftSimulationParams& params = *aircraft->aircraftSimulationParams();
    const BodyState& body = aircraft->aircraftPhysics()->aircraftRigidBody().state();
    // The params give inertia for each kilogram, so the body must hold it times the mass; a tensor
    // worked out from the colliders would differ.
    EXPECT_NEAR(body.inertia.x, params.inertiaTensor.x * params.mass, 1);
    EXPECT_NEAR(body.inertia.z, params.inertiaTensor.z * params.mass, 1);
    EXPECT_NEAR(body.velocity.magnitude(), 100, 2);
}

TEST(Aircraft, WithoutDataItIsNobodysAndFlies) {
    Sky sky;
    Aircraft* aircraft = sky.Launch(nullptr);
    sky.Run(2);
    EXPECT_EQ(aircraft->settings().aircraftId + aircraft->ownerPlayerId(), "");
    EXPECT_EQ(aircraft->settings().hangarIndex, 0);
    EXPECT_EQ(aircraft->entityHealthComponent()->totalHealth(), 1);
    EXPECT_EQ(AircraftManager::GetAircraftByPlayerIdMain("", true), aircraft);
}

TEST(Aircraft, AConsumableThatBringsNothingSaysSo) {
    Sky sky;
    GamePlayFab::Get<PTD_Modifiers>()->Parse(R"([{"id":"m","tgt":"AirplaneRollTime","amt":0}])");
    sky.data.consumables[ConsumableType::Dexterity] = true;
    // Listens before the launch, since the message is written during it. The modifier adds 0, yet
    // the consumable still counts as active.
    LogCapture log;
    Aircraft* aircraft = sky.Launch(&sky.data);
    EXPECT_TRUE(aircraft->consumables()[ConsumableType::Dexterity]);
    EXPECT_TRUE(log.Contains("has Dexterity active on 'fumk2' but no bonus had been granted"));
}

// Compares one call for the whole 4 s with 8000 steps of 0.0005 s.
TEST(Prediction, FollowsACurveAsManySmallStepsWould) {
    BodyMotion motion{{10, 1000, -5}, Quaternion::Euler(10, 20, 70), {}, {0.2f, 0.7f, 0.3f}};
    motion.velocity = motion.rotation * Vector3(2, -3, 110);
    AircraftKinematicState steps(motion);
    steps.Evolve(4, 0.0005f);
    const BodyMotion then = motion.After(4);
    EXPECT_LT(Distance(then.position, steps.motion().position), 0.5f);
    EXPECT_LT(Distance(then.velocity, steps.motion().velocity), 0.5f);
    // Absolute, because a quaternion and its negative are the same rotation; 0.9999 allows about
    // 1.6 degrees.
    EXPECT_GT(std::abs(Dot(then.rotation, steps.motion().rotation)), 0.9999f);
}

TEST(Prediction, BulletsMeetWhoFliesAcross) {
    Sky sky;
    GamePlayFab::Get<PTD_GunsMatch>()->Parse(
        R"([{"id":"g","lv":1,"nB":1,"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":5,"cld":2,"bR":800,"bS":750,"bD":2.5}])");
    sky.data.guns = {{"g1", "g", 1}};
    Aircraft* hunter = sky.Launch(&sky.data);
    Aircraft* prey = sky.Launch(&sky.data);
    // Turned by 90 degrees it flies along x, straight across the hunter's way, 600 m ahead.
    prey->aircraftPhysics()->ResetRigidbody({0, 1000, 600}, Quaternion::Euler(0, 90, 0), 100);
    // What was predicted from the place of the launch no longer holds after the move.
    prey->aircraftPredictorComponent()->ClearPredictions();
    Vector3 place, later;
    ASSERT_TRUE(AircraftPredictionUtils::ComputeMachineGunsAttackPosition(hunter->gunsComponent(), &prey->object(), 1,
                                                                          place, later));
    // Bullets at 750 on top of the hunter's 100 need 600 / 850 = 0.71 s, in which the prey goes 71
    // m; the later place is one second further.
    EXPECT_NEAR(place.x, 100 * (600 / 850.f), 2);
    EXPECT_NEAR(later.x - place.x, 100, 1);
    // Seen from the hunter the first place lies about 7 degrees off the way ahead, the later one
    // about 16.
    EXPECT_TRUE(AircraftPredictionUtils::IsInMachineGunsFiringRange(hunter->gunsComponent(), place, 20, 1));
    EXPECT_FALSE(AircraftPredictionUtils::IsInMachineGunsFiringRange(hunter->gunsComponent(), later, 20, 1));
}

// A pilot whose hand trembles sits behind somebody who turns. How much of the time his guns would hit says what the help is
// worth; with the trigger released the stick must be his alone.
static float HitsWithHelp(float i_Intensity, bool i_bKills = true) {
    Sky sky;
    GamePlayFab::Get<PTD_GunsMatch>()->Parse(
        R"([{"id":"g","lv":1,"nB":1,"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":5,"cld":2,"bR":800,"bS":750,"bRd":2.5,"bD":2.5}])");
    sky.data.guns = {{"g1", "g", 1}};
    sky.data.teamName = "west";
    Aircraft* hunter = sky.Launch(&sky.data);
    sky.data.teamName = "east";
    Aircraft* prey = sky.Launch(&sky.data);
    prey->aircraftPhysics()->ResetRigidbody({0, 1000, 300}, Quaternion::Euler(0, 0, -50), 95);
    prey->entityHealthComponent()->SetTotalHealth(1e6f);
    auto* assist = hunter->GetComponent<AircraftAimAssist>();
    assist->SetAssistIntensity(i_Intensity);
    InputActions& stick = hunter->aircraftPhysics()->rawActions();
    int hits = 0;
    constexpr int c_Steps = 500;
    for (int i = 0; i < c_Steps; ++i) {
        prey->aircraftPhysics()->rawActions().SetControl({0, -0.12f, 0});
        Vector3 place, later;
        AircraftPredictionUtils::ComputeMachineGunsAttackPosition(hunter->gunsComponent(), &prey->object(), 0, place,
                                                                  later);
        const Vector3 way = hunter->gunsComponent()->convergenceSource().InverseTransformPoint(place).normalized();
        // Two waves of about 57 and 22 steps look irregular yet are the same in each run, so
        // results for different intensities can be compared.
        const float tremble = std::sin(float(i) * 0.11f) + 0.7f * std::sin(float(i) * 0.29f);
        // Steers by how far the place lies off the guns: way.x = 0.1 gives 0.2 on x and -0.1 on z.
        // The tremble adds at most 0.17 to x.
        const Vector3 wish(2 * way.x + 0.1f * tremble, -3 * way.y + 0.12f * tremble, -way.x);
        stick.SetControl(wish);
        hunter->gunsComponent()->rawActions().SetMachineGunsFire(true);
        // A kill in each step keeps the help from growing, so the intensity alone is measured;
        // without it the help rises while he fires in vain.
        if (i_bKills) assist->NotifyKill();
        sky.Run();
        hits += AircraftAIUtils::CanHit(hunter->gunsComponent(), place, 1);
    }
    EXPECT_EQ(assist->bAimActive(), i_Intensity > 0);
    hunter->gunsComponent()->rawActions().SetMachineGunsFire(false);
    stick.SetControl({0.1f, 0.2f, 0.3f});
    sky.Run();
    EXPECT_EQ(stick.control(), Vector3(0.1f, 0.2f, 0.3f));
    return float(hits) / c_Steps;
}
TEST(AimAssist, MakesAClumsyPilotHitMoreOften) {
    const float alone = HitsWithHelp(0), some = HitsWithHelp(0.3f), much = HitsWithHelp(0.6f);
    std::printf("hits: %.2f alone, %.2f with 0.3, %.2f with 0.6\n", alone, some, much);
    EXPECT_GT(some, alone);
    EXPECT_GT(much, some);
    EXPECT_GT(HitsWithHelp(0.3f, false), some) << "who fires in vain is helped more and more";
}

TEST(AimAssist, HelpsLessFromLevelToLevel) {
    Sky sky;
    auto* table = GamePlayFab::Get<PTD_AutoAimProgression>();
    auto at = [](int i_Level) { return AircraftAimAssistUtility::ComputeProgression(i_Level); };
    // Rows may come in any order. Level 6 is halfway from 1 to 11, so 10 + 0.5 * 20 = 20 degrees
    // and 0.2 + 0.5 * 0.4 = 0.4; outside the rows the nearest one holds.
    table->Parse(R"([{"level":11,"angleDegrees":30,"intensity":0.6},{"level":1,"angleDegrees":10,"intensity":0.2}])");
    EXPECT_FLOAT_EQ(at(0).angleDegrees, 10);
    EXPECT_FLOAT_EQ(at(6).angleDegrees, 20);
    EXPECT_FLOAT_EQ(at(6).intensity, 0.4f);
    EXPECT_FLOAT_EQ(at(20).intensity, 0.6f);
    // The new table replaces the old one, its single row serves all levels, and its values are
    // brought into range: 400 to 360, -1 to 0.
    table->Parse(R"([{"level":5,"angleDegrees":400,"intensity":-1}])");
    EXPECT_FLOAT_EQ(at(1).angleDegrees, 360);
    EXPECT_FLOAT_EQ(at(50).intensity, 0);
}

TEST(Replication, TakesOnlyWhatTheHostOverrides) {
    Sky sky;
    GamePlayFab::Get<PTD_ClientSettings>()->Parse(Json::Parse(
        R"({"network":{"networking":{"aircraftNetworkObserverComponent":{"receiver":
           {"overrideTeleportDistance":true,"teleportDistance":35,"linearReconciliationTime":9}}}}})"));
    AircraftNetworkObserverComponent observer;
    // Only the distance comes with its override flag; the 9 s in the JSON have none, so the 0.5
    // set here must survive.
    observer.reconciliation.linearTime = 0.5f;
    observer.ApplyRemoteTuning();
    EXPECT_EQ(observer.teleportDistance, 35);
    EXPECT_EQ(observer.reconciliation.linearTime, 0.5f);
    EXPECT_EQ(GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.aircraftSelectionHintMaxTier, -1);
}

// Both the clock of all steps and the pilot's own aircraft draw a client's time towards the server's. Their counts began at
// different moments, and the two must not pull against each other.
TEST(Replication, TwoClocksThatPullAtTheSameStepsComeToRest) {
    Sky sky;
    LogCapture silence;
    Aircraft* aircraft = sky.Launch(&sky.data);
    auto* pilot = aircraft->object().AddComponent<AircraftNetworkObserverComponentServer>();
    // Not 0, so that this observer too works through the time scale, where the two could pull
    // against each other.
    pilot->physicsStepReconciliationTime = 1;
    SceneObject* clock = SceneObject::Make("Clock");
    clock->AddComponent<PhysicsHelper>();
    auto* steps = clock->AddComponent<PhysicsHelperNetworkObserver>();
    Network::SetRoles(false, true);
    Network::SetOfflineMode(false);
    sky.Run(30);
    // Unscaled, because the server's clock must not follow the time scale that the observers
    // change.
    const double begin = Clock::unscaledTime;
    int lowest = 1000, highest = -1000;
    for (int i = 0; i < 3600; ++i) { // a minute
        // Ten updates a second, five server steps of 0.02 s apart.
        if (i % 6 == 0) {
            const int served = 4000 + int((Clock::unscaledTime - begin) / 0.02);
            NetDataWriter ofSteps, ofAircraft;
            ofSteps(int32_t(served));
            // The aircraft's count stands at 48 when that of the steps is 4000. The state sent is
            // the pilot's own, so that frames and not places are put to the test.
            ofAircraft(true, int32_t(served - 3952),
                       AircraftNetworkState::Of(BodyMotion::Of(aircraft->aircraftPhysics()->aircraftRigidBody()),
                                                aircraft->aircraftPhysics()->aircraftState()));
            NetDataReader first(ofSteps.bytes()), second(ofAircraft.bytes());
            steps->DeserializeState(0, Network::serverTime(), false, first);
            pilot->DeserializeState(0, Network::serverTime(), false, second);
            // The first 20 seconds are left for settling.
            if (i > 1200) {
                lowest = std::min(lowest, pilot->lastEstimatedServerPhysicsFrameOffset());
                highest = std::max(highest, pilot->lastEstimatedServerPhysicsFrameOffset());
            }
        }
        sky.Run();
    }
    // The spread alone would accept a steady error, such as 7 to 8; the second check asks that
    // they rest near 0.
    EXPECT_LE(highest - lowest, 2);
    EXPECT_LE(std::abs(highest), 2);
    // The mode is static and would outlast this test.
    Network::SetOfflineMode(true);
}

TEST(Aircraft, WearsThePaintOfItsPilot) {
    Sky sky;
    // Gives -1 if no renderer uses the aircraft shader; then plain would be -1 too and the last
    // check fails, as -1 is not above -0.8.
    auto paint = [](const Aircraft& i_Aircraft) {
        for (const auto* renderer : i_Aircraft.GetComponentsInChildren<MeshRenderer>(true))
            if (renderer->sharedMaterial()->shader == "aircraft")
                return renderer->sharedMaterial()->GetColor("_UpperA").r;
        return -1.f;
    };
    const float plain = paint(*sky.Launch(&sky.data));
    sky.data.skinId = "default";
    EXPECT_EQ(paint(*sky.Launch(&sky.data)), plain);
    sky.data.skinId = "desert";
    EXPECT_GT(paint(*sky.Launch(&sky.data)), plain + 0.2f);
}

TEST(Aircraft, KnowsHowLargeItIs) {
    Sky sky;
    Aircraft* aircraft = sky.Launch(&sky.data);
    // No step is run: the size must be known as soon as the aircraft is launched. The bounds are
    // in its own frame, the sphere in the world, hence the 1000 m.
    const auto* handler = aircraft->GetComponent<AircraftCollisionHandler>();
    const Vector3 size = handler->localSpaceBounds().size();
    EXPECT_NEAR(size.x, 13, 3);
    EXPECT_GT(size.z, 7);
    EXPECT_LT(size.y, 4);
    EXPECT_LT(Distance(handler->boundingSphereCenter(), {0, 1000, 0}), 3);
}

} // namespace
} // namespace game
