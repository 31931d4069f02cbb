/*
 * Flies a single AircraftPhysics without a network and checks what comes out of it. Flight fills a
 * container with the elements and parameters of the flight model, and Fly drives that container in
 * fixed steps of 0.02 s around Physics::Step. The tests set stick and throttle through rawActions
 * and read the results from the aircraft's state and body. Two of them need no flight: one calls
 * the air formulas directly, the other works on an input buffer alone.
 */
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/physics_utils.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// One aircraft with a flight model and nothing else, high over nothing.
struct Flight : TestWorld {
    EntityContainer container;
    AircraftPhysics* physics;
    std::shared_ptr<AircraftSimulationParams> params = std::make_shared<AircraftSimulationParams>();
    explicit Flight(float i_Speed = 90) {
        // From here on Fly makes the physics steps itself, so that a test knows exactly how many
        // there were.
        Physics::SetAutomatic(false);
        // These three targets, 438 km/h, 18 s and 4.5 s, are worked back out of the parameters by
        // the first test; whoever changes them here has to change them there.
        AircraftPhysicsUtils::SetAeroPower(*params, 438, 6.7f);
        AircraftPhysicsUtils::SetAeroPitch(*params, 18);
        AircraftPhysicsUtils::SetAeroRoll(*params, 4.5f);
        SceneObject* object = SceneObject::Make("Aircraft");
        object->transform().SetPosition({0, 1000, 0});
        object->AddComponent<Body>();
        physics = object->AddComponent<AircraftPhysics>();
        container.Register(physics);
        container.Keep(params);
        container.Keep(std::make_shared<AircraftPilotParams>());
        container.Keep(std::make_shared<AircraftPreProcessElement>());
        container.Keep(std::make_shared<AircraftSimulationElement>());
        container.Keep(std::make_shared<AircraftPilotElement>());
        container.Bind();
        // Speed and throttle are set last, on an aircraft that is already bound and initialized.
        physics->SetSimulationEnabled(AircraftSimulationMode::Enabled);
        container.Initialize();
        physics->ResetRigidbody(i_Speed);
        physics->aircraftState().SetActualThrottle(1);
    }
    void Fly(float i_Seconds) {
        // Rounded, because 0.02f is not exact and a quotient just under a whole number would lose
        // a step when cut off. Fly(1) makes 50 steps.
        for (int step = 0; step < int(std::lround(i_Seconds / 0.02f)); ++step) {
            container.OnPreparePhysics();
            container.OnBeginPhysics();
            container.OnPrePhysicsStep(0.02f);
            container.OnPhysicsStep(0.02f);
            // The body moves between the container's step and its post step, so forces are given
            // before and results are read after.
            Physics::Step(0.02f);
            container.OnPostPhysicsStep(0.02f);
            container.OnEndPhysics();
        }
    }
    AircraftState& state() { return physics->aircraftState(); }
    float height() { return physics->aircraftRigidBody().position().y; }
};

TEST(FlightModel, KeepsWhatTheTitleDataPromises) {
    Flight flight(110);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateMaxSpeed(*flight.params) * 3.6f, 438, 0.1f);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateTurnTime(*flight.params), 18, 0.01f);
    EXPECT_NEAR(AircraftPhysicsUtils::EstimateRollTime(*flight.params), 4.5f, 0.01f);
    // It starts at 110 m/s, which is 396 km/h, and so has to gain speed to come within 25 of 438.
    flight.Fly(60); // hands off, full throttle: straight on, at its top speed
    EXPECT_NEAR(flight.state().kinematics.speed * 3.6f, 438, 25);
    EXPECT_NEAR(flight.state().kinematics.rollAngle, 0, 1);
    EXPECT_FALSE(flight.state().simulation.isStall());
}

TEST(FlightModel, StallsWithoutSpeedAndRecovers) {
    Flight flight(20);
    flight.Fly(0.1f);
    EXPECT_TRUE(flight.state().simulation.isStall());
    flight.Fly(4); // the nose drops by itself
    EXPECT_LT(flight.state().kinematics.velocity.y, -5);
    EXPECT_FALSE(flight.state().simulation.isStall());
    // Negative pitch pulls the nose up: after 8 s the fall must have become a climb.
    flight.physics->rawActions().SetControl({0, -0.5f, 0});
    flight.Fly(8);
    EXPECT_GT(flight.state().kinematics.velocity.y, 5);
}

TEST(FlightModel, HasASpeedAboveAllAir) { // in each place that a host may put it to
    for (float altitude : {-1e7f, 0.f, 44e3f, 45e3f, 1e7f}) {
        const float speed =
            AircraftPhysicsUtils::ComputeSpeedIAS(100, AircraftPhysicsUtils::ComputeAmbientTemperature(altitude),
                                                  AircraftPhysicsUtils::ComputeAmbientPressure(altitude));
        // A NaN fails here too, as every comparison with it is false.
        EXPECT_TRUE(speed >= 0 && speed < 1000) << altitude << ": " << speed;
    }
}

TEST(FlightModel, AStepFlownAgainIsTheSameToTheBit) {
    Flight flight;
    flight.Fly(1);
    DynamicBody twin;
    AircraftState state;
    // The twin starts from the same body and the same state, one second into the flight.
    twin.Copy(flight.physics->aircraftRigidBody());
    state.CopyFrom(flight.state());
    for (int step = 0; step < 1000; ++step) {
        float wave = std::sin(float(step) * 0.05f);
        flight.physics->rawActions().SetControl({0.2f * wave, -0.6f * wave, wave});
        flight.physics->rawActions().SetThrottle(0.5f + 0.5f * wave);
        flight.Fly(0.02f);
        // The twin takes over the input that the real aircraft has just used, so the copy must
        // come after Fly and before its own step.
        state.input = flight.state().input;
        flight.physics->RunSimulationStep(twin, state);
        const BodyState &a = flight.physics->aircraftRigidBody().state(), &b = twin.state();
        // Compared with == and no tolerance; the first step that differs ends the test, since
        // later ones would differ as well.
        ASSERT_TRUE(a.position == b.position && a.rotation == b.rotation && a.velocity == b.velocity &&
                    a.angularVelocity == b.angularVelocity)
            << step;
    }
    // 50 steps from the first second and 1000 from the loop. The history keeps the last 256 of
    // them, 795 to 1050.
    EXPECT_EQ(flight.physics->simulatedFrames(), 1050);
    EXPECT_EQ(flight.physics->history().First()->frameIndex, 1050 - 255);
    flight.physics->ForcePhysicsFrame(1052);
    // Going back must also take the later frames out of the history, so that 1047 is the last one.
    flight.physics->ForcePhysicsFrame(1047);
    EXPECT_EQ(flight.physics->history().Last()->frameIndex, 1047);
}

TEST(FlightModel, ACrashedAircraftTellsOnceAndStaysThere) {
    struct Ear : Tracked {
        int crashes = 0;
        void OnCrash() { ++crashes; }
    } ear;
    Flight flight(0);
    flight.state().onCrashedEvent().Subscribe(&ear, &Ear::OnCrash);
    flight.state().SetCrashed(true);
    flight.state().SetCrashed(true);
    flight.state().SetCrashed(false);
    flight.state().SetCrashed(true);
    // The second call in a row changes nothing and is not told; after the reset a crash counts
    // again.
    EXPECT_EQ(ear.crashes, 2);
    flight.Fly(0.02f);
    // Once crashed, weight is the one force left, and there is no torque at all.
    EXPECT_NEAR(flight.state().dynamics.lastAppliedForce.y, -9.81f * flight.params->mass, 1);
    EXPECT_EQ(flight.state().dynamics.lastAppliedTorque, Vector3());
}

TEST(InputBuffer, BlendsWhatIsMissingAndTakesWhatComesLate) {
    AircraftPhysicsInputBuffer buffer(256);
    auto at = [&](int i_Frame) {
        // -1 stands for a frame without an entry; no real throttle is below 0.
        return buffer.GetEntryByFrame(i_Frame) ? buffer.GetEntryByFrame(i_Frame)->input.throttle : -1;
    };
    EXPECT_TRUE(buffer.Set(10, {{}, 0}));
    EXPECT_TRUE(buffer.Set(14, {{}, 1}));
    // Frames 11 to 13 were never set and lie on the line from 0 at frame 10 to 1 at frame 14.
    EXPECT_FLOAT_EQ(at(11), 0.25f);
    EXPECT_FLOAT_EQ(at(13), 0.75f);
    EXPECT_TRUE(buffer.Set(12, {{}, 1}));
    // The late entry at 12 redraws both sides: 11 is now halfway from 0 to 1, and 13 lies between
    // two ones.
    EXPECT_FLOAT_EQ(at(11), 0.5f);
    EXPECT_FLOAT_EQ(at(13), 1);
    // A blended entry may be replaced, one that was really set may not.
    EXPECT_FALSE(buffer.Set(12, {{}, 0}));
    EXPECT_TRUE(buffer.Set(1000, {{}, 1}));
    // With 1000 as the newest of 256 frames, 745 is the oldest that still fits.
    EXPECT_FALSE(buffer.Set(744, {{}, 1}));
    EXPECT_TRUE(buffer.Set(745, {{}, 0}));
    EXPECT_EQ(at(12), -1);
    EXPECT_NEAR(at(872), 127.f / 255, 1e-5f); // blended over the ring's end
}

} // namespace
} // namespace game
