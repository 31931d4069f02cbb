// The animator moves the parts of an aircraft: ailerons, elevators and rudder follow the stick, propellers the
// throttle; pilots and cockpit are seen when both the match and the camera want it. Nothing here flies.
#pragma once

#include "engine/math/quaternion.h"
#include "engine/objects/scene_object.h"
#include "game/match/combat/entity_container.h"
#include "game/match/combat/vehicle_looks.h"

#include <vector>

namespace game {

class AircraftModel;
class AircraftPhysics;
struct AircraftSimulationParams;

class AircraftAnimator : public Component, public IInjectable, public ISteppable, public IVehicleLooks {
public:
    void SetPilotsVisible(bool i_bVisible) {
        m_bPilotsShouldBeVisible = i_bVisible;
        UpdateVisibility(); // the match's vote
    }
    void SetCockpitVisible(bool i_bVisible) {
        m_bCockpitShouldBeVisible = i_bVisible;
        UpdateVisibility();
    }
    void SetPilotsCanBeVisible(bool i_bVisible) override {
        m_bPilotsCanBeVisible = i_bVisible;
        UpdateVisibility(); // the camera's
    }
    void SetCockpitCanBeVisible(bool i_bVisible) override {
        m_bCockpitCanBeVisible = i_bVisible;
        UpdateVisibility();
    }

    void Inject(EntityContainer& i_Container) override;
    void LateStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    struct Hinged {
        Ref<Transform> part;
        Quaternion rest;
        float side; // the sign of its turn
    };
    struct Surface {
        float maxAngle = 30, rate = 60, angle = 0; // degrees, and degrees a second
        std::vector<Hinged> parts;
        void Move(float i_Target, float i_DeltaTime);
        void Add(const AircraftModel& i_Model, const char* i_Name, float i_Side);
        void Visit(Fields& v);
    };
    Vector3 Targets() const;
    void UpdateVisibility();

    Surface m_Ailerons, m_Elevators, m_Rudder;
    float m_MinSpeed = 900, m_MaxSpeed = 2600; // of the propellers, degrees a second
    std::vector<Ref<SceneObject>> m_Pilots, m_Cockpit, m_DisableWhenCockpitVisible;
    Ref<AircraftModel> m_Model;
    Ref<AircraftPhysics> m_Physics;
    const AircraftSimulationParams* m_SimulationParams = nullptr;
    float m_FanAngle = 0;
    bool m_bPilotsCanBeVisible = true, m_bPilotsShouldBeVisible = true, m_bCockpitCanBeVisible = false,
         m_bCockpitShouldBeVisible = true;
};

// What the instruments show of an aircraft.
struct AircraftReadings {
    float speed = 0;                // km/h, indicated
    float altitude = 0;             // m over the ground below
    float altitudeFromSeaLevel = 0; // m
    float heading = 0;              // degrees, clockwise from north (+z)
    float rollAngle = 0, pitchAngle = 0;
    static AircraftReadings Of(const SceneObject& i_Aircraft);
};

} // namespace game
