// These observers let an aircraft be flown on several machines at once. Its pilot does not wait: he flies at home, and
// sends what he did in each frame. The server never waits either: it flies on with the last it knows, and when the
// truth arrives it flies those frames again. What can no longer change goes back to the pilot, whose aircraft is
// steered there; everybody else sees it where its last known motion leads. Times and frames:
//
//   pilot  ... 95 96 97 98 99 100        sends the input of the latest frames
//   server ... 95 96 97 98 99 100        input is late by the way: 97 to 100 flown again, frame 100 - window confirmed
//   others      the motion of frame 100, carried on by the time it took
//
// An offline match sends nothing, so none of this does anything there.
#pragma once

#include "framework/runtime/physics_manager.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/match/aircraft/aircraft_network_state.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/network/network_observer.h"

namespace game {

class AircraftObserver : public NetworkObserverComponent, public IZoPhysicsObject {
public:
    virtual void ApplyRemoteTuning() {} // what a host changes of the numbers below

protected:
    void OnCreated() override;
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
    bool IsMine() const { return m_Physics && m_Physics->IsMine(); }
    bool IsOwnedBy(int i_ClientId) const;
    static bool IsLost(const AircraftValues& i_State); // shot down, crashed or sunk: no pilot, no correction

    Ref<NetworkObject> m_NetObject;
    Ref<AircraftPhysics> m_Physics;
};

// The motion of an aircraft, for all who do not fly it. One of the deciding side's observers.
class AircraftNetworkObserverComponent : public AircraftObserver {
public:
    bool bSmoothReconciliation = false; // else it jumps to each update
    float teleportDistance = 0;         // farther off than this it jumps all the same
    Reconciliation reconciliation;

    bool ConcernsClient(int i_ClientId) const override;
    void ApplyRemoteTuning() override;
    void PhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;

private:
    AircraftKinematicState m_Target;
    float m_TargetEvolutionTime = 0;
    bool m_bTargetValid = false;
};

// The pilot's input, for the server. The owner's observer.
class AircraftNetworkObserverComponentClient : public AircraftObserver {
public:
    int32_t maximumFrameToSend = 3; // each update repeats what the ones before it said; 0: all that is new
    int lastSentFrame() const { return m_LastSentFrame; }
    int lastReceivedFrame() const { return m_LastReceivedFrame; }

    bool ConcernsClient(int) const override { return false; } // what the server flies itself has no pilot afar
    void ApplyRemoteTuning() override;
    void Visit(Fields& v) override;

protected:
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;

private:
    void FlyAgain(int i_FirstFrame); // from there to the present, with what is known now
    DynamicBody m_Body;              // kept, so that a rollback allocates nothing
    AircraftState m_State;
    int m_LastSentFrame = -1, m_LastReceivedFrame = -1;
};

// The confirmed state of an aircraft, for its pilot. One of the deciding side's observers.
class AircraftNetworkObserverComponentServer : public AircraftObserver, public IZoTimeScaleProvider {
public:
    float teleportThreshold = 200;
    float physicsStepReconciliationTime =
        0; // over which the frames meet, by a faster or slower game; 0: some are skipped
    Reconciliation reconciliation;
    int lastSentFrame() const { return m_LastSentFrame; }
    int lastReceivedFrame() const { return m_LastReceivedFrame; }
    int lastEstimatedServerPhysicsFrameOffset() const { return m_LastOffset; }
    int targetFrame() const { return m_TargetFrame; }
    const DynamicBody& targetBody() const { return m_TargetBody; }

    bool ConcernsClient(int i_ClientId) const override;
    void ApplyRemoteTuning() override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;

private:
    void MeetServerFrame(int i_Frame);
    void EvolveTarget(int i_NumFrames);
    DynamicBody m_TargetBody, m_TargetAppliedBody;
    AircraftState m_TargetState;
    int m_LastSentFrame = -1, m_LastReceivedFrame = 0, m_LastOffset = 0, m_TargetFrame = 0;
    int m_UpdatesApart = 0; // in a row
};

} // namespace game
