/*
 * Flies aircraft in one process and carries their network messages by hand, so that a test decides
 * which arrive, how late, and with what in them. Plane builds an aircraft with its container, and
 * Duel sets the network roles and drives all planes through the same frame. The tests check that
 * late input brings the receiver to the sender's pose, that a wreck stays put, that a local
 * replica keeps up, and that impossible messages throw and change nothing.
 */
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft_replication.h"
#include "game/match/aircraft/developer/local_replica.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/network/network_object.h"

#include <gtest/gtest.h>

#include <limits>

namespace game {
namespace {

// With an id above 0 the aircraft gets a NetworkObject and, as the first test asserts, is not
// ours; with 0 it has none. The elements are kept before Bind, and the speed is set last, after
// Initialize.
struct Plane {
    EntityContainer container;
    AircraftPhysics* physics;
    AircraftNetworkObserverComponentClient* input;
    explicit Plane(int i_ObjectId) {
        SceneObject* object = SceneObject::Make("Aircraft");
        object->transform().SetPosition({0, 1000, 0});
        object->AddComponent<Body>();
        if (i_ObjectId > 0) object->AddComponent<NetworkObject>()->SetNetworkObjectId(i_ObjectId);
        physics = object->AddComponent<AircraftPhysics>();
        input = object->AddComponent<AircraftNetworkObserverComponentClient>();
        auto params = std::make_shared<AircraftSimulationParams>();
        AircraftPhysicsUtils::SetAeroPower(*params, 438, 6.7f);
        AircraftPhysicsUtils::SetAeroPitch(*params, 18);
        AircraftPhysicsUtils::SetAeroRoll(*params, 4.5f);
        container.Register(physics);
        container.Keep(params);
        container.Keep(std::make_shared<AircraftPilotParams>());
        container.Keep(std::make_shared<AircraftPreProcessElement>());
        container.Keep(std::make_shared<AircraftSimulationElement>());
        container.Keep(std::make_shared<AircraftPilotElement>());
        container.Bind();
        physics->SetSimulationEnabled(AircraftSimulationMode::Enabled);
        container.Initialize();
        physics->ResetRigidbody(100);
    }
    // Refers to the live state. Who wants to compare with an earlier moment has to copy the value
    // first.
    const BodyState& body() { return physics->aircraftRigidBody().state(); }
};

// A pilot, and the server's picture of him, which hears everything some frames too late.
struct Duel : TestWorld {
    Duel() {
        // The world moves only in Step, by exactly one 0.02 s step per frame.
        Physics::SetAutomatic(false);
        Network::SetRoles(true, false);
        Network::SetOfflineMode(false);
        GameNetwork::Init();
    }
    // Roles and offline mode are shared by the whole process, so they are set again for the tests
    // that follow.
    ~Duel() {
        Network::SetRoles(false, true);
        Network::SetOfflineMode(true);
    }
    // Each phase runs for all planes before the next begins, because Physics::Step moves the whole
    // world at once. Inside a loop over the planes it would move every body once per plane.
    void Step(std::initializer_list<Plane*> i_Planes) {
        for (Plane* p : i_Planes) {
            p->container.OnPreparePhysics();
            p->container.OnBeginPhysics();
        }
        for (Plane* p : i_Planes) p->container.OnPhysicsStep(0.02f);
        Physics::Step(0.02f);
        for (Plane* p : i_Planes) {
            p->container.OnPostPhysicsStep(0.02f);
            p->container.OnEndPhysics();
        }
    }
    static void Deliver(Plane& o_Plane, std::span<const uint8_t> i_Message) {
        NetDataReader reader(i_Message);
        o_Plane.input->DeserializeState(0, 0, true, reader);
    }
};

TEST(Replication, LateInputIsFlownAgainToTheBit) {
    Duel duel;
    Plane pilot(0), served(1001);
    ASSERT_FALSE(served.physics->IsMine());
    // Only one message in five is delivered, so each has to carry at least the five frames since
    // the last one; 10 leaves room.
    pilot.input->maximumFrameToSend = 10;
    std::vector<std::vector<uint8_t>> way;
    for (int frame = 0; frame < 200; ++frame) {
        pilot.physics->rawActions().SetControl({std::sin(float(frame) * 0.1f), -0.4f, std::cos(float(frame) * 0.07f)});
        duel.Step({&pilot, &served});
        NetDataWriter writer;
        pilot.input->SerializeState(0, true, writer);
        way.emplace_back(writer.bytes().begin(), writer.bytes().end());
        // The first delivery is at frame 9, with the message of frame 4. The last is at frame 199,
        // with that of 194, so the final message below has to fill in 195 to 199, well within the
        // window of 16.
        if (frame % 5 == 4 && way.size() > 6) duel.Deliver(served, way[way.size() - 6]); // the others are lost
    }
    ASSERT_EQ(GameNetwork::rollbackWindow(), 16);
    // Without a difference here, the equality after the delivery would prove nothing.
    EXPECT_NE(served.body().position, pilot.body().position);
    // Set on the receiver alone: flying the frames again must not bring back the state from before
    // the hit.
    served.physics->aircraftState().inputExtra.damages.bDestroyed = true; // shot down while the message was on its way
    duel.Deliver(served, way.back());
    EXPECT_EQ(served.body().position, pilot.body().position);
    EXPECT_EQ(served.body().rotation, pilot.body().rotation);
    EXPECT_TRUE(served.physics->aircraftState().inputExtra.damages.bDestroyed);
}

TEST(Replication, AWreckStaysWhereItLies) {
    Duel duel;
    Plane pilot(0), served(1001);
    for (int frame = 0; frame < 10; ++frame) duel.Step({&pilot, &served});
    served.physics->aircraftState().SetCrashed(true);
    const Vector3 place = served.body().position;
    NetDataWriter writer;
    pilot.input->SerializeState(0, true, writer);
    duel.Deliver(served, writer.bytes());
    EXPECT_EQ(served.body().position, place);
    EXPECT_EQ(served.input->lastReceivedFrame(), 10); // heard all the same
}

TEST(Replication, ALocalReplicaFliesWhereTheAircraftIs) {
    Duel duel;
    Plane plane(0);
    SceneObject* copy = SceneObject::Make("LocalReplica");
    copy->AddComponent<Body>();
    copy->AddComponent<AircraftPhysics>();
    auto* replica = copy->AddComponent<AircraftLocalReplica>();
    replica->SetSourceAircraft(plane.physics);
    for (int frame = 0; frame < 100; ++frame) {
        plane.physics->rawActions().SetControl({0, -0.3f, 0});
        duel.Step({&plane});
        // The copy is in no container, so its replica is stepped by hand, after the source has
        // finished the frame.
        replica->PhysicsStep(0.02f);
        // Nine steps are 0.18 s. The copy was never placed, so it is still near the origin while
        // its source flies 1000 m up.
        if (frame == 8) {
            EXPECT_LT(copy->transform().position().magnitude(), 1) << "nothing has arrived yet";
        }
    }
    const float apart = Distance(copy->GetComponent<AircraftPhysics>()->aircraftRigidBody().position(),
                                 plane.physics->aircraftRigidBody().position());
    // A fifth of a second at 100 m/s is 20 m. A copy that merely repeated old poses would miss the
    // limit of 2 m.
    EXPECT_LT(apart, 2) << "late by a fifth of a second at 100 m/s, and carried on over it";
}

TEST(Replication, ImpossibleInputIsDroppedWhole) {
    Duel duel;
    Plane served(1001);
    duel.Step({&served});
    struct Case {
        int32_t count, frame;
        float stick;
    };
    // In turn: a stick that is not a number, one out of range, a frame far ahead, a count far
    // beyond what the message holds, and a negative count. All go to the same aircraft, so a frame
    // taken from any of them would show in the check at the end.
    for (Case c : {Case{1, 1, std::numeric_limits<float>::quiet_NaN()},
                   {1, 1, 4},
                   {1, 1 << 30, 0},
                   {1 << 30, 1, 0},
                   {-1, 1, 0}}) {
        NetDataWriter writer;
        writer(c.count, c.frame, Vector3(c.stick, 0, 0), 1.f);
        EXPECT_THROW(duel.Deliver(served, writer.bytes()), WireError) << c.count << " " << c.frame << " " << c.stick;
    }
    EXPECT_EQ(served.input->lastReceivedFrame(), -1);
}

TEST(Replication, AHostsImpossibleStateIsDroppedWhole) {
    Duel duel;
    Plane pilot(0);
    for (int frame = 0; frame < 10; ++frame) duel.Step({&pilot});
    auto* certain = pilot.physics->object().AddComponent<AircraftNetworkObserverComponentServer>();
    const auto possible =
        AircraftNetworkState::Of(BodyMotion::Of(pilot.physics->aircraftRigidBody()), pilot.physics->aircraftState());
    Network::SetRoles(false, true);
    auto tell = [&](int32_t i_Frame, const AircraftNetworkState& i_State) {
        NetDataWriter writer;
        writer(true, i_Frame, i_State);
        NetDataReader reader(writer.bytes());
        certain->DeserializeState(0, 0, false, reader);
    };
    // Each copy spoils a single value of a state that was really flown, so each throw belongs to
    // that value.
    AircraftNetworkState fast = possible, strong = possible, twisted = possible;
    fast.body.velocity = {0, 0, 1e6f};
    strong.aeroYawMultiplier = 1e30f;
    twisted.input.control = {0, 2, 0};
    for (const AircraftNetworkState& state : {fast, strong, twisted}) EXPECT_THROW(tell(5, state), WireError);
    for (int32_t frame : {-1, std::numeric_limits<int32_t>::max()}) {
        EXPECT_THROW(tell(frame, possible), WireError);
        ResyncableData late;
        late.AddParam(frame);
        ResyncableDataReader reader(&late);
        EXPECT_THROW(pilot.physics->ApplyState(0, reader), WireError);
    }
    // Nothing was taken over, not even the frame number, and no frame was flown again.
    EXPECT_EQ(certain->lastReceivedFrame(), 0);
    EXPECT_EQ(pilot.physics->simulatedFrames(), 10);
    // The untouched state passes by the same way, which shows that the throws above came from the
    // values and not from how the message was written.
    tell(5, possible);
    EXPECT_EQ(certain->lastReceivedFrame(), 5);
}

} // namespace
} // namespace game
