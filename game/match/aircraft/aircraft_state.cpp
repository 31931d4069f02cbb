/*
 * Derives what the flight model measures and hands its gathered forces to the body. Velocity is
 * taken from successive positions, so each update builds on the place the last one left. Setters
 * store a value before raising its event, so listeners find it in place.
 */
#include "game/match/aircraft/aircraft_state.h"

#include "engine/math/smoothing.h"
#include "game/match/aircraft/physics_utils.h"

namespace game {

void AircraftValues::Environment::UpdateData(float i_Altitude) {
    ambientTemperature = AircraftPhysicsUtils::ComputeAmbientTemperature(i_Altitude);
    ambientPressure = AircraftPhysicsUtils::ComputeAmbientPressure(i_Altitude);
    ambientSoundSpeed = AircraftPhysicsUtils::ComputeSoundSpeed(ambientTemperature);
}

void AircraftValues::Dynamics::ApplyForces(IRigidbody& io_Body) {
    io_Body.AddForce(totalForce);
    io_Body.AddTorque(totalTorque);
    lastAppliedForce = totalForce;
    lastAppliedTorque = totalTorque;
    // Emptied once handed over, else the next step would add to the forces of this one.
    totalForce = totalTorque = {};
}

void AircraftValues::Kinematics::UpdateState(const Vector3& i_Position, float i_DeltaTime) {
    // The step must not be zero, as it divides twice.
    Vector3 now = (i_Position - lastPosition) / i_DeltaTime, target = (now - velocity) / i_DeltaTime, fresh;
    velocity = now;
    acceleration = SmoothDamp(acceleration, target, fresh, 10 * i_DeltaTime, i_DeltaTime, 400);
    lastPosition = i_Position;
}
void AircraftValues::Kinematics::SetState(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Speed,
                                          float i_DeltaTime) {
    velocity = i_Rotation * Vector3::Forward() * i_Speed;
    // The last place is put one step behind: at 100 m/s and 0.02 s it lies 2 m back, so measuring
    // at i_Position gives 100 again.
    lastPosition = i_Position - velocity * i_DeltaTime;
}

AircraftValues::Input AircraftValues::Input::Lerp(const Input& a, const Input& b, float t) {
    t = std::clamp(t, 0.f, 1.f);
    return {a.control + (b.control - a.control) * t, a.throttle + (b.throttle - a.throttle) * t};
}

bool AircraftValues::Input::IsPossible() const {
    return std::abs(control.x) <= 1 && std::abs(control.y) <= 1 && std::abs(control.z) <= 1 && throttle >= 0 &&
           throttle <= 1;
}

void AircraftState::SetActualThrottle(float i_Value) {
    simulation.actualThrottle = std::clamp(i_Value, 0.f, 1.f);
    m_OnActualThrottleChanged.Raise(simulation.actualThrottle);
}
void AircraftState::SetCrashed(bool i_bCrashed) {
    // Only the change from false to true is told; a repeat or a reset passes in silence.
    if (std::exchange(inputExtra.damages.bCrashed, i_bCrashed) != i_bCrashed && i_bCrashed) m_OnCrashed.Raise();
}
void AircraftState::SetSunk(bool i_bSunk) {
    if (std::exchange(inputExtra.damages.bSunk, i_bSunk) != i_bSunk && i_bSunk) m_OnSunk.Raise();
}

} // namespace game
