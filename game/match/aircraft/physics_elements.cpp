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
    air.UpdateData(air.GetAltitude(position));
    k.speed = velocity.magnitude();
    k.speedTAS = Dot(velocity, rotation * Vector3::Forward());
    k.speedIAS = AircraftPhysicsUtils::ComputeSpeedIAS(k.speedTAS, air.ambientTemperature, air.ambientPressure);
    k.speedMach = k.speedTAS / air.ambientSoundSpeed;
    Vector3 euler = rotation.euler();
    k.rollAngle = ZoMath::WrapAngle(euler.z);
    k.pitchAngle = ZoMath::WrapAngle(euler.x);
    k.UpdateState(position, i_DeltaTime);
}

static float Evaluate(const Curve& i_Curve, float i_Time, float i_Default) {
    return i_Curve.IsEmpty() ? i_Default : i_Curve.Evaluate(i_Time);
}

void AircraftSimulationElement::OnPhysicsStep(IRigidbody& io_Body, AircraftState& io_State, float i_DeltaTime) {
    if (!io_State.settings.bSimulationEnabled() || !m_SimulationParams) return;
    const AircraftSimulationParams& p = *m_SimulationParams;
    auto& s = io_State.simulation;
    const auto& damages = io_State.inputExtra.damages;
    const BodyState& body = io_Body.state();
    const float m = body.mass;
    const Vector3 v = body.velocity, w = body.angularVelocity, weight = Physics::gravity * m;

    if (damages.bCrashed) { // lies there, and slides to a halt
        io_State.dynamics.AddForce(weight - v * (m * 0.35f));
        io_State.dynamics.AddTorque(w * (-m * 0.2f));
        s.loadFactor = 0; // or whoever pulled until the end would look at his wreck through a fog
        return;
    }

    Vector3 control;
    float lever = 0;
    if (!damages.bDestroyed) {
        float shift =
            std::clamp(Evaluate(p.horizontalShift, damages.horizontalBalance, 0) * s.horizontalShiftScale, -1.f, 1.f);
        control = io_State.input.control + Vector3(shift, 0, -shift);
        lever = io_State.input.throttle;
    }
    float change = lever - s.actualThrottle,
          rate = (change > 0 ? p.throttleRaiseRate : p.throttleFallRate) * i_DeltaTime;
    io_State.SetActualThrottle(s.actualThrottle + std::clamp(change, -rate, rate));

    const float altitude = io_State.environment.GetAltitude(io_Body.position());
    s.knots = PhysicsUnitConversionUtils::FromMsToKnots(io_State.kinematics.speedIAS);
    s.feet = PhysicsUnitConversionUtils::FromMetersToFeet(altitude);

    const Vector3 r = s.relativeSpeed = body.rotation.inverse() * v;
    const float a = s.aeroFactor = std::clamp(p.aeroF1 * (r.z - p.aeroF2), 0.f, 1.f);
    s.aeroFactorTorque = std::clamp(2 * a, 0.f, 1.f);
    s.altitudeFactor = p.aeroPowerPerf.Evaluate(altitude / std::max(p.aeroAltitude, 0.1f));

    const float engineHealth = Evaluate(p.thrustPerf, damages.thrustEfficiency, 1), drag = p.aeroDrag * r.magnitude();
    Vector3 force(
        m * (-p.aeroForce * a * r.x) - drag * r.x, m * (p.aeroLift * a - p.aeroForce * a * r.y) - drag * r.y,
        m * engineHealth * p.aeroPower * s.aeroPowerMultiplier * s.actualThrottle * s.altitudeFactor - drag * r.z);
    s.lift = force.y;
    s.loadFactor = std::abs(force.y / weight.y);

    const Vector3 forward = body.rotation * Vector3::Forward(), right = body.rotation * Vector3::Right(),
                  up = body.rotation * Vector3::Up();
    Vector3 torque;
    if (damages.bDestroyed)
        torque = Cross(Vector3::Up(), forward) * p.aeroDead - forward * (5 * p.aeroDead);
    else {
        const float tail = Evaluate(p.verticalPerf, damages.verticalEfficiency, 1),
                    wings = Evaluate(p.horizontalPerf, damages.horizontalEfficiency, 1);
        auto half = [](float i_Stick) { return std::clamp(i_Stick, -0.5f, 0.5f); };
        const float push = half(control.y); // less is left for pushing the nose down
        const float pitch =
            (push > 0 ? push * 0.75f : push) * tail * p.aeroPitch * s.aeroPitchIntensity * s.aeroPitchMultiplier;
        const float roll = half(control.z) * wings * p.aeroRoll * s.aeroRollIntensity * s.aeroRollMultiplier;
        const float yaw = half(control.x) * wings * p.aeroYaw * s.aeroYawIntensity * s.aeroYawMultiplier;
        const float levelP = p.aeroLevelP * s.aeroLevelPScale * s.aeroLevelPIntensity * s.aeroLevelPMultiplier;
        const float levelR = p.aeroLevelR * s.aeroLevelRScale * s.aeroLevelRIntensity * s.aeroLevelRMultiplier;
        torque = right * pitch + forward * roll + up * yaw - Cross(forward, Vector3::Up()) * (forward.y * levelP) -
                 forward * (right.y * levelR);
    }
    torque = ((torque - w * p.aeroResistance) * s.aeroFactorTorque + Cross(forward, v) * p.aeroProj) * (m * p.aeroMult);
    io_State.dynamics.AddForce(body.rotation * force + weight);
    io_State.dynamics.AddTorque(torque);
}

void AircraftPilotElement::OnPostPhysicsStep(IRigidbody&, AircraftState& io_State, float i_DeltaTime) {
    if (!io_State.settings.bSimulationEnabled() || !m_PilotParams) return;
    const AircraftPilotParams& p = *m_PilotParams;
    float target = std::clamp((io_State.simulation.loadFactor - p.GMin) / (p.GMax - p.GMin), 0.f, 1.f);
    float& effect = io_State.pilot.gLocEffect;
    effect =
        ZoMath::InterpInputValue(effect, target, p.GLocIncreaseRate * i_DeltaTime, p.GLocDecreaseRate * i_DeltaTime);
}

} // namespace game
