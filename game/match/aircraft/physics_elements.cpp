/*
 * Turns the state of an aircraft into the forces and torques of one step. The first element
 * measures air, speeds and angles; the simulation reads them together with stick, throttle and
 * damages, and adds its results to the state's dynamics. After the body has moved, the pilot
 * element derives the grey-out from the load factor that the simulation left. They share nothing
 * but AircraftState, so measuring has to come before simulating.
 */
#include "game/match/aircraft/physics_elements.h"

#include "engine/physics/physics.h"
#include "framework/core/math_library.h"
#include "game/match/aircraft/physics_utils.h"

namespace game {

void AircraftPreProcessElement::OnPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) {
    auto& air = io_State.environment;
    auto& k = io_State.kinematics;
    const Vector3 position = io_Body.position(), velocity = io_Body.velocity();
    const Quaternion rotation = io_Body.rotation();
    // First, because the indicated speed and the Mach number below are computed from this air.
    air.UpdateData(air.GetAltitude(position));
    k.speed = velocity.magnitude();
    // Only the part along the nose: 100 m/s with the nose 60 degrees off the path count as 50, and
    // sliding backwards is negative.
    k.speedTAS = Dot(velocity, rotation * Vector3::Forward());
    k.speedIAS = AircraftPhysicsUtils::ComputeSpeedIAS(k.speedTAS, air.ambientTemperature, air.ambientPressure);
    k.speedMach = k.speedTAS / air.ambientSoundSpeed;
    Vector3 euler = rotation.euler();
    k.rollAngle = ZoMath::WrapAngle(euler.z);
    k.pitchAngle = ZoMath::WrapAngle(euler.x);
    k.UpdateState(position, i_DeltaTime);
}

// Callers pass 1 for a performance and 0 for a shift, so without a curve that damage is not felt.
static float Evaluate(const Curve& i_Curve, float i_Time, float i_Default) {
    return i_Curve.IsEmpty() ? i_Default : i_Curve.Evaluate(i_Time);
}

// What was shot down lies there, and slides to a halt.
static void Lie(const BodyState& i_Body, AircraftState& io_State) {
    // Both brakes scale with the mass, so heavy and light wrecks slow alike: at 20 m/s by 7 m/s
    // each second.
    io_State.dynamics.AddForce(Physics::gravity * i_Body.mass - i_Body.velocity * (i_Body.mass * 0.35f));
    io_State.dynamics.AddTorque(i_Body.angularVelocity * (-i_Body.mass * 0.2f));
    io_State.simulation.loadFactor = 0; // or whoever pulled until the end would look at his wreck through a fog
}

// With one wing torn the stick pulls to a side.
static Vector3 ControlOf(const AircraftState& i_State, const AircraftSimulationParams& p) {
    if (i_State.inputExtra.damages.bDestroyed) return {};
    const float balance = i_State.inputExtra.damages.horizontalBalance;
    const float scale = i_State.simulation.horizontalShiftScale;
    const float shift = std::clamp(Evaluate(p.horizontalShift, balance, 0) * scale, -1.f, 1.f);
    // Yaw and roll are shifted in opposite senses. A shift of 0.5 adds 0.5 to x and takes 0.5 from
    // z, which the pilot can cancel with opposite stick.
    return i_State.input.control + Vector3(shift, 0, -shift);
}

// The engine follows the lever slowly.
static void MoveThrottle(AircraftState& io_State, const AircraftSimulationParams& p, float i_DeltaTime) {
    const float lever = io_State.inputExtra.damages.bDestroyed ? 0 : io_State.input.throttle;
    const float now = io_State.simulation.actualThrottle;
    const float change = lever - now;
    // The most the throttle may move in this step: at a rate of 0.5 per second and steps of 0.02
    // s, 0.01.
    const float most = (change > 0 ? p.throttleRaiseRate : p.throttleFallRate) * i_DeltaTime;
    io_State.SetActualThrottle(now + std::clamp(change, -most, most));
}

// Thrust, lift and drag, in the aircraft's own directions.
static Vector3 ForceOn(const AircraftState& i_State, const AircraftSimulationParams& p, float m) {
    const auto& s = i_State.simulation;
    const Vector3& speed = s.relativeSpeed;
    const float air = s.aeroFactor, drag = p.aeroDrag * speed.magnitude();
    const float engineHealth = Evaluate(p.thrustPerf, i_State.inputExtra.damages.thrustEfficiency, 1);
    const float thrust = m * engineHealth * p.aeroPower * s.aeroPowerMultiplier * s.actualThrottle * s.altitudeFactor;
    // Sideways and vertical motion is opposed in proportion to its speed. With the nose above the
    // path, speed.y is negative and the lift grows, which bends the path after the nose.
    return {m * (-p.aeroForce * air * speed.x) - drag * speed.x,
            m * (p.aeroLift * air - p.aeroForce * air * speed.y) - drag * speed.y, thrust - drag * speed.z};
}

// The stick turns the aircraft, and it levels itself; a wreck only falls nose first.
static Vector3 TurnOf(const AircraftState& i_State, const AircraftSimulationParams& p, const Quaternion& i_Rotation,
                      const Vector3& i_Control) {
    const auto& s = i_State.simulation;
    const auto& damages = i_State.inputExtra.damages;
    const Vector3 forward = i_Rotation * Vector3::Forward();
    // The first part turns the nose towards the ground and fades once it points straight down; the
    // second keeps the wreck spinning about its length.
    if (damages.bDestroyed) return Cross(Vector3::Up(), forward) * p.aeroDead - forward * (5 * p.aeroDead);
    const Vector3 right = i_Rotation * Vector3::Right(), up = i_Rotation * Vector3::Up();
    const float tail = Evaluate(p.verticalPerf, damages.verticalEfficiency, 1);
    const float wings = Evaluate(p.horizontalPerf, damages.horizontalEfficiency, 1);
    auto half = [](float i_Stick) { return std::clamp(i_Stick, -0.5f, 0.5f); };
    const float push = half(i_Control.y); // less is left for pushing the nose down
    const float pitch =
        (push > 0 ? push * 0.75f : push) * tail * p.aeroPitch * s.aeroPitchIntensity * s.aeroPitchMultiplier;
    const float roll = half(i_Control.z) * wings * p.aeroRoll * s.aeroRollIntensity * s.aeroRollMultiplier;
    const float yaw = half(i_Control.x) * wings * p.aeroYaw * s.aeroYawIntensity * s.aeroYawMultiplier;
    const float levelP = p.aeroLevelP * s.aeroLevelPScale * s.aeroLevelPIntensity * s.aeroLevelPMultiplier;
    const float levelR = p.aeroLevelR * s.aeroLevelRScale * s.aeroLevelRIntensity * s.aeroLevelRMultiplier;
    // The levelling torques grow with the tilt: with the right wing 30 degrees up, right.y is 0.5
    // and half of levelR brings it down. Both vanish in level flight.
    return right * pitch + forward * roll + up * yaw - Cross(forward, Vector3::Up()) * (forward.y * levelP) -
           forward * (right.y * levelR);
}

void AircraftSimulationElement::OnPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) {
    if (!io_State.settings.bSimulationEnabled() || !m_SimulationParams) return;
    const AircraftSimulationParams& p = *m_SimulationParams;
    const BodyState& body = io_Body.state();
    // Crashed is not the same as destroyed: a destroyed aircraft still falls through the full
    // model below.
    if (io_State.inputExtra.damages.bCrashed) return Lie(body, io_State);

    auto& s = io_State.simulation;
    const Vector3 control = ControlOf(io_State, p);
    MoveThrottle(io_State, p, i_DeltaTime);

    const float altitude = io_State.environment.GetAltitude(io_Body.position());
    s.knots = PhysicsUnitConversionUtils::FromMsToKnots(io_State.kinematics.speedIAS);
    s.feet = PhysicsUnitConversionUtils::FromMetersToFeet(altitude);
    // Into the aircraft's own axes, z along the nose. ForceOn and TurnOf read this and the factors
    // below, so they must be set first.
    s.relativeSpeed = body.rotation.inverse() * body.velocity;
    // From 0 at aeroF2 up to 1: with aeroF1 = 0.02 and aeroF2 = 20 it is 0.5 at 45 m/s and 1 from
    // 70 on. The torque factor is twice that, so the controls already answer fully at 45.
    s.aeroFactor = std::clamp(p.aeroF1 * (s.relativeSpeed.z - p.aeroF2), 0.f, 1.f);
    s.aeroFactorTorque = std::clamp(2 * s.aeroFactor, 0.f, 1.f);
    // The lower bound keeps an aeroAltitude of 0 from dividing by zero.
    s.altitudeFactor = p.aeroPowerPerf.Evaluate(altitude / std::max(p.aeroAltitude, 0.1f));

    const Vector3 weight = Physics::gravity * body.mass;
    const Vector3 force = ForceOn(io_State, p, body.mass);
    s.lift = force.y;
    // Lift that equals the weight gives 1, twice the weight 2; pushing counts like pulling.
    s.loadFactor = std::abs(force.y / weight.y);

    const Vector3 turn = TurnOf(io_State, p, body.rotation, control) - body.angularVelocity * p.aeroResistance;
    // Turns the nose towards the path. It is not scaled by aeroFactorTorque, so it still works
    // when the aircraft is too slow for its controls.
    const Vector3 intoTheWind = Cross(body.rotation * Vector3::Forward(), body.velocity) * p.aeroProj;
    // The force is in the aircraft's axes and has to be rotated; the weight already is in the
    // world's.
    io_State.dynamics.AddForce(body.rotation * force + weight);
    io_State.dynamics.AddTorque((turn * s.aeroFactorTorque + intoTheWind) * (body.mass * p.aeroMult));
}

void AircraftPilotElement::OnPostPhysicsStep(IRigidbody&, AircraftState& io_State, float i_DeltaTime) {
    if (!io_State.settings.bSimulationEnabled() || !m_PilotParams) return;
    const AircraftPilotParams& p = *m_PilotParams;
    // With GMin = 4 and GMax = 8 a load of 6 aims at 0.5. The two must differ, or this divides by
    // zero.
    float target = std::clamp((io_State.simulation.loadFactor - p.GMin) / (p.GMax - p.GMin), 0.f, 1.f);
    float& effect = io_State.pilot.gLocEffect;
    effect =
        ZoMath::InterpInputValue(effect, target, p.GLocIncreaseRate * i_DeltaTime, p.GLocDecreaseRate * i_DeltaTime);
}

} // namespace game
