// Keeps the physics steps of a client in line with the server's: the server tells how many it has made, and the client lets
// its own physics run a little faster or slower until it has caught up.
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/network/network_observer.h"

namespace game {

class PhysicsHelper : public Component, public IZoPhysicsObject {
public:
    // The steps of 248 days, since a server may wait that long for its match: sums of smaller numbers stay numbers.
    static constexpr int c_LastFrame = 1 << 30;
    int physicsFrame() const { return m_PhysicsFrame; } // steps since it was made, or since the server's first
    void SetPhysicsFrame(int i_Frame) { m_PhysicsFrame = i_Frame; }
    void PostPhysicsStep(float) override { ++m_PhysicsFrame; }

protected:
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }

private:
    int m_PhysicsFrame = 0;
};

class PhysicsHelperNetworkObserver : public NetworkObserverComponent, public IZoPhysicsObject {
public:
    struct Receiver {
        float lastReceivedTime = 0;
        int lastReceivedPhysicsFrame = 0, estimatedPhysicsFrame = 0, estimatedFrameOffset = 0;
        float estimatedAdditionalPhysicsFrameTime = 0; // added once a tick
    };
    const Receiver& receiver() const { return m_Receiver; }
    void Visit(Fields& v) override;
    void PostPhysicsStep(float) override;

protected:
    void OnCreated() override;
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
    void OnStateSerialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer) override;
    void OnStateDeserialize(float i_PrevTime, float i_CurrentTime, bool i_bOwnerState,
                            NetDataReader& io_Reader) override;

private:
    float m_Receiver_RecoveryTime = 1; // s; 0: at once
    Ref<PhysicsHelper> m_PhyHelper;
    Receiver m_Receiver;
    double m_CorrectedTick = -1;
};

// A clock that runs by itself and is drawn towards another one.
class SmoothTimer {
public:
    explicit SmoothTimer(float i_CorrectionFactor) : correctionFactor(std::max(i_CorrectionFactor, 0.f)) {}
    float correctionFactor; // part of the distance that goes in one step
    bool bAllowDecrement = true;
    float target = 0, current = 0;
    void Step(float i_DeltaTime) {
        target += i_DeltaTime;
        current += i_DeltaTime;
        if (bAllowDecrement || current <= target) current += correctionFactor * (target - current);
    }
    void ClampCurrent(float i_Min, float i_Max) { current = Clamp(current, i_Min, i_Max); }
};

} // namespace game
