// The parts of the flight model. Each reads the aircraft's state and adds forces and torques to it; they run in the order in
// which the aircraft registers them, on the live body as well as on one that is flown again.
#pragma once

#include "game/match/aircraft/aircraft_params.h"
#include "game/match/aircraft/aircraft_state.h"
#include "game/match/combat/entity_container.h"

namespace game {

class IAircraftPhysicsElement : public Tracked, public IInjectable {
public:
    void Inject(EntityContainer&) override {}
    virtual void OnBeginPhysics(IRigidbody&, AircraftState&) {}
    virtual void OnPhysicsStep(IRigidbody&, AircraftState&, float) {}     // after the step's input came in
    virtual void OnPostPhysicsStep(IRigidbody&, AircraftState&, float) {} // after the body moved
};

// Measures what the others need: the air around, speeds, angles.
class AircraftPreProcessElement final : public IAircraftPhysicsElement {
public:
    void OnPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) override;
};

// Flies. Lift does not grow with speed once the wings carry; drag grows with its square; the controls turn the aircraft
// directly, which levels itself and follows its nose. All of it scales with the mass, so that one set of numbers feels the
// same in light and heavy aircraft.
class AircraftSimulationElement final : public IAircraftPhysicsElement {
public:
    void Inject(EntityContainer& i_Container) override {
        m_SimulationParams = i_Container.GetComponent<AircraftSimulationParams>();
    }
    void OnBeginPhysics(IRigidbody&, AircraftState& io_State) override { io_State.simulation.lift = 0; }
    void OnPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) override;

private:
    const AircraftSimulationParams* m_SimulationParams = nullptr; // kept by the same container
};

// The pilot greys out under a long load, and comes to slowly.
class AircraftPilotElement final : public IAircraftPhysicsElement {
public:
    void Inject(EntityContainer& i_Container) override {
        m_PilotParams = i_Container.GetComponent<AircraftPilotParams>();
    }
    void OnPostPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) override;

private:
    const AircraftPilotParams* m_PilotParams = nullptr;
};

} // namespace game
