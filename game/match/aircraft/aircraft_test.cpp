#include "game/titledata/aircraft.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_data.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/entity_health.h"
#include "game/titledata/equipment.h"
#include "game/titledata/game_playfab.h"
#include "game/titledata/modifiers.h"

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
        GamePlayFab::RegisterTitleData();
        GamePlayFab::GetEnginesMatch()->Parse(R"([{"id":"e","lv":1,"mS":400,"rOC":6,"mA":5000}])");
        GamePlayFab::GetFuselagesMatch()->Parse(R"([{"id":"f","lv":1,"tT":16,"rT":4,"tR":2,"rR":1}])");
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
    aircraft->SetMaxSpeed(300);
    EXPECT_NEAR(speed(), 165, 0.1f);
}

TEST(Aircraft, FliesWithTheInertiaOfItsModelNotOfItsBoxes) {
    Sky sky;
    Aircraft* aircraft = sky.Launch(&sky.data);
    sky.Run(2);
    const AircraftSimulationParams& params = *aircraft->aircraftSimulationParams();
    const BodyState& body = aircraft->aircraftPhysics()->aircraftRigidBody().state();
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
    GamePlayFab::GetModifiers()->Parse(R"([{"id":"m","tgt":"AirplaneRollTime","amt":0}])");
    sky.data.dexterityEnabled = true;
    LogCapture log;
    Aircraft* aircraft = sky.Launch(&sky.data);
    EXPECT_TRUE(aircraft->bHasConsumableDexterity());
    EXPECT_TRUE(log.Contains("has dexterity active on 'fumk2' but no bonus had been granted"));
}

TEST(Prediction, FollowsACurveAsManySmallStepsWould) {
    BodyMotion motion{{10, 1000, -5}, Quaternion::Euler(10, 20, 70), {}, {0.2f, 0.7f, 0.3f}};
    motion.velocity = motion.rotation * Vector3(2, -3, 110);
    AircraftKinematicState steps(motion);
    steps.Evolve(4, 0.0005f);
    const BodyMotion then = motion.After(4);
    EXPECT_LT(Distance(then.position, steps.motion().position), 0.5f);
    EXPECT_LT(Distance(then.velocity, steps.motion().velocity), 0.5f);
    EXPECT_GT(std::abs(Dot(then.rotation, steps.motion().rotation)), 0.9999f);
}

TEST(Prediction, BulletsMeetWhoFliesAcross) {
    Sky sky;
    GamePlayFab::GetGunsMatch()->Parse(
        R"([{"id":"g","lv":1,"nB":1,"mS":300,"mRT":1,"fR":12,"oRT":50,"oLT":5,"cld":2,"bR":800,"bS":750,"bD":2.5}])");
    sky.data.guns = {{"g1", "g", 1}};
    Aircraft* hunter = sky.Launch(&sky.data);
    Aircraft* prey = sky.Launch(&sky.data);
    prey->aircraftPhysics()->ResetRigidbody({0, 1000, 600}, Quaternion::Euler(0, 90, 0), 100);
    prey->aircraftPredictorComponent()->ClearPredictions();
    Vector3 place, later;
    ASSERT_TRUE(AircraftPredictionUtils::ComputeMachineGunsAttackPosition(hunter->gunsComponent(), &prey->object(), 1,
                                                                          place, later));
    EXPECT_NEAR(place.x, 100 * (600 / 850.f), 2);
    EXPECT_NEAR(later.x - place.x, 100, 1);
    EXPECT_TRUE(AircraftPredictionUtils::IsInMachineGunsFiringRange(hunter->gunsComponent(), place, 20, 1));
    EXPECT_FALSE(AircraftPredictionUtils::IsInMachineGunsFiringRange(hunter->gunsComponent(), later, 20, 1));
}

TEST(Aircraft, KnowsHowLargeItIs) {
    Sky sky;
    Aircraft* aircraft = sky.Launch(&sky.data);
    const auto* handler = aircraft->GetComponent<AircraftCollisionHandler>();
    const Vector3 size = handler->localSpaceBounds().size();
    EXPECT_NEAR(size.x, 13, 3);
    EXPECT_GT(size.z, 7);
    EXPECT_LT(size.y, 4);
    EXPECT_LT(Distance(handler->boundingSphereCenter(), {0, 1000, 0}), 3);
}

} // namespace
} // namespace game
