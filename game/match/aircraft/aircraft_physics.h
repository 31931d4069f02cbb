// Flies one aircraft: takes the pilot's wishes into each step, runs the flight model, hands its forces to the body, and
// remembers every frame. The same step can be flown again on another body, which is how a late input still counts.
//
// Frame n of a history is what the n-th step left; frame 0 is the beginning.
#pragma once

#include "game/match/aircraft/physics_elements.h"
#include "game/match/aircraft/physics_history.h"
#include "game/match/network/resyncable_data.h"

namespace game {

class NetworkObject;
class AircraftPhysics : public Component,
                        public IInjectable,
                        public IInitializable,
                        public IPhysicsComponent,
                        public IResyncable {
public:
    static constexpr int c_Frames = 256;
    InputActions& rawActions() { return m_RawActions; }
    AircraftRigidbody& aircraftRigidBody() { return m_AircraftRigidbody; }
    AircraftState& aircraftState() { return m_AircraftState; }
    const AircraftState& aircraftState() const { return m_AircraftState; }
    AircraftSimulationParams* simulationParams() const { return m_SimulationParams; }
    int simulatedFrames() const { return m_SimulatedFrames; }
    AircraftPhysicsHistory& localHistory() { return m_LocalHistory; } // as this peer flew it
    AircraftPhysicsHistory& history() { return m_History; }           // as it turned out to be
    AircraftPhysicsInputBuffer& remoteInputBuffer() { return m_RemoteInputBuffer; }

    void SetSimulationEnabled(AircraftSimulationMode i_Mode);
    void ResetRigidbody(float i_Speed); // where it stands, flying along its nose
    void ResetRigidbody(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Speed);
    bool IsMine() const;
    // The input of a frame; without one the last that is known, if wanted, else hands off and full throttle.
    AircraftValues::Input ComputeInput(int i_Frame, bool i_bFallbackOnLast);
    AircraftValues::Input ComputeRemoteInput(int i_Frame, bool i_bFallbackOnLast) const;
    AircraftValues::InputExtra ComputeInputExtra(int i_Frame, bool i_bFallbackOnLast);
    void RunSimulationStep(DynamicBody& io_Body,
                           AircraftState& io_State); // one step elsewhere: the live aircraft does not notice
    void ForcePhysicsFrame(int i_Frame);             // the deciding side counts differently

    void Inject(EntityContainer& i_Container) override;
    void Initialize() override;
    void OnPreparePhysics() override;
    void OnBeginPhysics() override;
    void OnPhysicsStep(float i_DeltaTime) override;
    void OnPostPhysicsStep(float i_DeltaTime) override;
    void Extract(ResyncableDataWriter& io_Writer) override; // for who joins late
    void ApplyState(float, ResyncableDataReader& io_Reader) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    template <class F>
    void ForElements(F i_Call) {
        for (IAircraftPhysicsElement* element : m_Modules) i_Call(*element);
    }
    void Remember(int i_Frame);

    Ref<Body> m_RigidBody;
    Ref<NetworkObject> m_NetworkObject;
    AircraftState m_AircraftState;
    std::vector<IAircraftPhysicsElement*> m_Modules; // kept by the aircraft's container
    AircraftRigidbody m_AircraftRigidbody;
    InputActions m_RawActions;
    AircraftSimulationParams* m_SimulationParams = nullptr;
    int m_SimulatedFrames = 0;
    AircraftPhysicsHistory m_LocalHistory{c_Frames}, m_History{c_Frames};
    AircraftPhysicsInputBuffer m_RemoteInputBuffer{c_Frames};
    bool m_bInitialStateSaved = false;
};

} // namespace game
