/*
 * Turns the physics state of an aircraft into movement of its visible parts. OnCreated collects
 * the hinges from the model, Inject fetches physics and parameters, and LateStep then chooses
 * targets and moves surfaces and propellers; without physics it does nothing. Visibility runs
 * apart from this: a setter changes one flag, and UpdateVisibility applies them all again.
 * AircraftReadings shares no state with the animator and computes its values afresh from a scene
 * object.
 */
#include "game/match/aircraft/aircraft_animator.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/places/altimetry.h"
#include "game/visuals/aircraft_builder.h"

namespace game {

void AircraftAnimator::Surface::Visit(Fields& v) {
    v("maxAngle", maxAngle);
    v("rate", rate);
}
// The local rotation at this moment becomes the zero for every later turn, so a part must still be
// at rest when it is added. A name that the model lacks adds nothing.
void AircraftAnimator::Surface::Add(const AircraftModel& i_Model, const char* i_Name, float i_Side) {
    if (SceneObject* part = i_Model.part(i_Name))
        parts.push_back({&part->transform(), part->transform().localRotation(), i_Side});
}
void AircraftAnimator::Surface::Move(float i_Target, float i_DeltaTime) {
    // The target is a share of maxAngle from -1 to 1. With the defaults, full stick from neutral
    // takes 30 / 60 = 0.5 s, and a step of 0.02 s turns at most 1.2 degrees.
    angle = MoveTowards(angle, std::clamp(i_Target, -1.f, 1.f) * maxAngle, rate * i_DeltaTime);
    // Each turn is rebuilt from the rest rotation and not added to the current one, so rounding
    // errors cannot pile up.
    for (Hinged& each : parts)
        if (each.part)
            each.part->SetLocalRotation(each.rest * Quaternion::AngleAxis(angle * each.side, Vector3::Right()));
}

void AircraftAnimator::Visit(Fields& v) {
    v("ailerons", m_Ailerons);
    v("elevators", m_Elevators);
    v("rudder", m_Rudder);
    v("minSpeed", m_MinSpeed);
    v("maxSpeed", m_MaxSpeed);
    v("pilots", m_Pilots);
    v("cockpit", m_Cockpit);
    v("hiddenInCockpit", m_DisableWhenCockpitVisible);
}
void AircraftAnimator::OnCreated() {
    m_Model = GetComponent<AircraftModel>();
    if (!m_Model) return;
    m_Model->Build(); // its own hook may come after this one
    // Opposite signs make one angle turn the two ailerons opposite ways, while the elevators below
    // share a sign and move together.
    m_Ailerons.Add(*m_Model, "AileronLeft", -1);
    m_Ailerons.Add(*m_Model, "AileronRight", 1);
    m_Elevators.Add(*m_Model, "ElevatorLeft", -1);
    m_Elevators.Add(*m_Model, "ElevatorRight", -1);
    for (const char* rudder : {"Rudder", "RudderLeft"}) m_Rudder.Add(*m_Model, rudder, -1);
    if (SceneObject* pilots = m_Model->part("Pilots")) m_Pilots.push_back(pilots);
    if (SceneObject* cockpit = m_Model->part("Cockpit")) m_Cockpit.push_back(cockpit);
}
void AircraftAnimator::Inject(EntityContainer& i_Container) {
    m_Physics = i_Container.GetComponent<AircraftPhysics>();
    m_SimulationParams = i_Container.GetComponent<AircraftSimulationParams>();
}

// Of an aircraft that is flown elsewhere only its turning is known: that much stick it must have.
Vector3 AircraftAnimator::Targets() const {
    const AircraftState& state = m_Physics->aircraftState();
    if (state.settings.bSimulationEnabled())
        return {state.input.control.x, state.input.control.y, -state.input.control.z};
    // Without the parameters there is no scale for the turning speed, so the surfaces go back to
    // neutral.
    if (!m_SimulationParams) return {};
    const AircraftRigidbody& body = m_Physics->aircraftRigidBody();
    // The inverse rotation brings the angular velocity into the aircraft's own axes: x for pitch,
    // y for yaw, z for roll.
    Vector3 w = body.rotation().inverse() * body.angularVelocity();
    // For a time of 3 the divisor is 0.6 * 6.283 / 3 = 1.257, so a speed of 0.63 gives about half
    // deflection. Times under 0.1 count as 0.1, which rules out a division by zero; results beyond
    // 1 are cut in Surface::Move.
    auto part = [](float i_Speed, float i_Time) { return i_Speed / (0.6f * 2 * c_Pi / std::max(i_Time, 0.1f)); };
    return {-part(w.z, AircraftPhysicsUtils::EstimateRollTime(*m_SimulationParams)),
            part(w.x, AircraftPhysicsUtils::EstimateTurnTime(*m_SimulationParams)),
            part(w.y, AircraftPhysicsUtils::EstimateYawTime(*m_SimulationParams))};
}
void AircraftAnimator::LateStep(float i_DeltaTime) {
    if (!m_Physics) return;
    Vector3 target = Targets();
    m_Ailerons.Move(target.x, i_DeltaTime);
    m_Elevators.Move(target.y, i_DeltaTime);
    m_Rudder.Move(target.z, i_DeltaTime);
    const AircraftState& state = m_Physics->aircraftState();
    bool bTurns = !state.inputExtra.damages.bCrashed && !state.inputExtra.damages.bSunk;
    float throttle = state.settings.bSimulationEnabled() ? state.simulation.actualThrottle : 1;
    // The minimum keeps an idle propeller turning: throttle 0.2 would give 520 degrees a second,
    // so 900 is used. Repeat keeps the angle small enough for a float to stay precise. After a
    // crash or sinking the angle stays where it was.
    if (bTurns) m_FanAngle = Repeat(m_FanAngle + std::max(m_MinSpeed, throttle * m_MaxSpeed) * i_DeltaTime, 360);
    // The offset of 40 degrees keeps several propellers from standing at the same angle.
    for (int i = 0; m_Model && i < m_Model->propellerCount(); ++i)
        m_Model->SetPropeller(i, m_FanAngle + float(i) * 40, bTurns ? 1 : 0);
}

// Runs only from the setters, so until the first of them is called the objects keep the activity
// they had.
void AircraftAnimator::UpdateVisibility() {
    auto show = [](auto& i_Objects, bool i_bShow) {
        for (auto& object : i_Objects)
            if (object) object->SetActive(i_bShow);
    };
    bool bCockpit = m_bCockpitCanBeVisible && m_bCockpitShouldBeVisible;
    show(m_Pilots, m_bPilotsCanBeVisible && m_bPilotsShouldBeVisible);
    show(m_Cockpit, bCockpit);
    show(m_DisableWhenCockpitVisible, !bCockpit);
}

AircraftReadings AircraftReadings::Of(const SceneObject& i_Aircraft) {
    const Transform& place = i_Aircraft.transform();
    const Vector3 at = place.position(), ahead = place.forward();
    AircraftReadings r;
    float seaLevel = 0;
    if (auto* physics = i_Aircraft.GetComponent<AircraftPhysics>()) {
        r.speed = PhysicsUnitConversionUtils::FromMsToKmH(physics->aircraftState().kinematics.speedIAS);
        seaLevel = physics->aircraftState().environment.seaLevel;
    }
    r.altitudeFromSeaLevel = std::max(0.f, at.y - seaLevel);
    // The ground height counts from sea level. At y 500 with the sea at 20 and ground of 130, this
    // gives 350 and the line above 480.
    r.altitude = std::max(0.f, at.y - seaLevel - AltimetryManager::GetAltitudeMain(at.x, at.z));
    // With x before z the angle is 0 along +z and grows towards +x; Repeat turns -90 into 270.
    r.heading = Repeat(std::atan2(ahead.x, ahead.z) * c_RadToDeg, 360);
    r.rollAngle = place.rotation().euler().z;
    // The inner clamp guards asin, which gives NaN if rounding pushes the component just past 1.
    r.pitchAngle = std::clamp(std::asin(std::clamp(ahead.y, -1.f, 1.f)) * c_RadToDeg, -89.f, 89.f);
    return r;
}

} // namespace game

template struct engine::Class<game::AircraftAnimator>;
