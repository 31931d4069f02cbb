/*
 * Flies one complete aircraft step by step to pin down when emergency power and the evasive roll
 * begin, end and may begin again. The fixture puts the flight model, both manoeuvres and the
 * health into one container. A test asks through rawActions or sets timers and state directly,
 * lets Fly pass the time, and then reads the aircraft's state. Times add up over the Fly calls of
 * a test, so a changed duration, cooldown or call shifts what the later checks see.
 */
#include "game/match/aircraft/maneuvers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/maneuver_assists.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/damage/entity_health.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// No NetworkObject goes into the container, so a request is decided and begun here without waiting
// for another side.
struct Maneuvers : TestWorld {
    EntityContainer container;
    AircraftPhysics* physics;
    EntityHealth* health;
    std::shared_ptr<AircraftWEPParams> wep = std::make_shared<AircraftWEPParams>();
    std::shared_ptr<AircraftRollParams> roll = std::make_shared<AircraftRollParams>();
    std::shared_ptr<AircraftWepNetwork> wepNetwork = std::make_shared<AircraftWepNetwork>();
    std::shared_ptr<AircraftRollNetwork> rollNetwork = std::make_shared<AircraftRollNetwork>();
    Maneuvers() {
        Physics::SetAutomatic(false);
        wep->bEnabled = roll->bEnabled = true;
        roll->damageReduction = 0.75f;
        wep->boost = 1.5f;
        wep->duration = 2;
        wep->cooldownTime = 3;
        auto params = std::make_shared<AircraftSimulationParams>();
        AircraftPhysicsUtils::SetAeroPower(*params, 438, 6.7f);
        SceneObject* object = SceneObject::Make("Aircraft");
        object->transform().SetPosition({0, 1000, 0});
        object->AddComponent<Body>();
        physics = object->AddComponent<AircraftPhysics>();
        object->AddComponent<AircraftRollAssist>();
        object->AddComponent<AircraftWEPAssist>();
        health = object->AddComponent<EntityHealth>();
        container.Keep(wepNetwork);
        container.Keep(rollNetwork);
        container.Register(health);
        container.Register(object->AddComponent<AircraftAssists>());
        container.Register(physics);
        container.Keep(params);
        container.Keep(wep);
        container.Keep(roll);
        // The order counts: speeds are measured first, and what the manoeuvres change in the state
        // must be there before the simulation turns it into forces, or it would act a step late.
        container.Keep(std::make_shared<AircraftPreProcessElement>());
        container.Keep(std::make_shared<AircraftWEPElement>());
        container.Keep(std::make_shared<AircraftRollElement>());
        container.Keep(std::make_shared<AircraftSimulationElement>());
        container.Bind();
        physics->SetSimulationEnabled(AircraftSimulationMode::Enabled);
        container.Initialize();
        container.PostInitialize();
        physics->ResetRigidbody(110);
        // One step, so that speeds and angles have been measured before a test asks for anything;
        // the roll depends on them.
        Fly(0.02f);
    }
    void Fly(float i_Seconds) {
        // Rounded, not cut off: 0.02 has no exact float, and a quotient just below a whole number
        // would lose a step.
        for (int step = 0; step < int(std::lround(i_Seconds / 0.02f)); ++step) {
            container.OnPreparePhysics();
            container.OnBeginPhysics();
            container.OnPrePhysicsStep(0.02f);
            container.OnPhysicsStep(0.02f);
            Physics::Step(0.02f);
            container.OnPostPhysicsStep(0.02f);
            container.OnEndPhysics();
        }
    }
    AircraftState& state() { return physics->aircraftState(); }
};

TEST(EmergencyPower, RunsRestsAndForgetsWhatWasAskedMeanwhile) {
    Maneuvers world;
    world.physics->rawActions().bWepRequested = true;
    world.Fly(0.1f);
    EXPECT_TRUE(world.state().inputExtra.bWepActive);
    EXPECT_FLOAT_EQ(world.state().simulation.aeroPowerMultiplier, 1.5f);
    world.physics->rawActions().SetThrottle(0.2f);
    world.Fly(0.02f);
    EXPECT_EQ(world.state().input.throttle, 1) << "held at full while it lasts";
    world.physics->rawActions().bWepRequested = true; // too early
    // Now 2.12 s have passed since the first request, more than the 2 s of power but far less than
    // the 3 s of rest after it.
    world.Fly(2);
    EXPECT_FALSE(world.state().inputExtra.bWepActive);
    EXPECT_FLOAT_EQ(world.state().simulation.aeroPowerMultiplier, 1);
    EXPECT_FALSE(world.wepNetwork->CanPerform());
    // 5.22 s in all, past 2 + 3. Had the early request been kept, the power would be on again
    // here.
    world.Fly(3.1f);
    EXPECT_TRUE(world.wepNetwork->CanPerform());
    EXPECT_FALSE(world.state().inputExtra.bWepActive);
}

// An altered game asks whenever it likes: what has not rested yet does not begin again.
TEST(Maneuvers, CannotBeProlongedJustBeforeTheyEnd) {
    Maneuvers world;
    world.wepNetwork->timers.runs = world.rollNetwork->timers.runs = 0.2f;
    world.state().inputExtra.bWepActive = world.state().inputExtra.bRollActive = true;
    // Called directly, past the pilot's actions, while 0.2 s are still to run.
    world.wepNetwork->OnAircraftWEPRequested(0);
    world.rollNetwork->OnAircraftRollManeuverRequested(0, 1);
    // Longer than the 0.2 s that were left, yet shorter than any new run, so a granted request
    // would show as still active. The rests of 3 s and 2 s have only just begun.
    world.Fly(0.4f);
    EXPECT_FALSE(world.state().inputExtra.bWepActive || world.state().inputExtra.bRollActive);
    EXPECT_FALSE(world.wepNetwork->CanPerform() || world.rollNetwork->CanPerform());
}

// Their state tells who comes late that both are on, and the timers how long: without them they would never end.
TEST(Maneuvers, EndForWhoComesWhileTheyRun) {
    for (float left : {0.f, 1.f}) {
        Maneuvers world;
        world.wepNetwork->timers.runs = world.rollNetwork->timers.runs = left;
        world.state().inputExtra.bWepActive = world.state().inputExtra.bRollActive = true;
        world.Fly(0.5f);
        EXPECT_EQ(world.state().inputExtra.bWepActive, left > 0);
        EXPECT_EQ(world.state().inputExtra.bRollActive, left > 0);
        // For left = 1 the power ends after 1 s and rests 3 s, the roll rests 2 s; 4.5 s in all
        // outlast both.
        world.Fly(4);
        EXPECT_FALSE(world.state().inputExtra.bWepActive || world.state().inputExtra.bRollActive);
        EXPECT_TRUE(world.wepNetwork->CanPerform() && world.rollNetwork->CanPerform());
    }
}

TEST(EvasiveRoll, TurnsTheAircraftAroundByItself) {
    Maneuvers world;
    Vector3 before = world.physics->aircraftRigidBody().rotation() * Vector3::Forward();
    world.physics->rawActions().bRollManeuverRequested = true;
    world.Fly(0.5f);
    EXPECT_TRUE(world.state().inputExtra.bRollActive);
    // Either side will do, hence the absolute value.
    EXPECT_GT(std::abs(world.state().kinematics.rollAngle), 15);
    EXPECT_EQ(world.health->GetDamageReduction(DamageType::Bullet), 0.75f);
    EXPECT_EQ(world.health->GetDamageReduction(DamageType::Bomb), 0);
    world.Fly(2.7f);
    EXPECT_FALSE(world.state().inputExtra.bRollActive);
    EXPECT_EQ(world.health->GetDamageReduction(DamageType::Bullet), 0);
    EXPECT_LT(Dot(world.physics->aircraftRigidBody().rotation() * Vector3::Forward(), before), 0.2f);
    // By default the roll takes 4 * 90 / 360 = 1 s and the turn 4 * 180 / 360 = 2 s. After 3.2 s
    // about 0.2 s of the 2 s rest are gone.
    EXPECT_NEAR(world.rollNetwork->timers.rests, 1.8f, 0.15f);
    world.physics->ResetRigidbody(40); // too slow for another
    // Outlasts the rest that was left, so only the speed, below the minimum of 70, can still
    // forbid a roll.
    world.Fly(2);
    EXPECT_FALSE(world.rollNetwork->CanPerform());
}

} // namespace
} // namespace game
