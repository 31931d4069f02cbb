/*
 * Turns the figures that players read, such as top speed, climb and time for a circle, into
 * coefficients of the flight model, and back. The pitch and roll setters go through the estimates,
 * and these through Axis, which serves both directions. Axis reads inertia, drag and resistance
 * from the parameters, so those have to be in place before pitch and roll are set. The last
 * functions ask an aircraft what it is doing, and accept null.
 */
#include "game/match/aircraft/physics_utils.h"

#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_params.h"
#include "game/match/aircraft/rigidbody.h"

namespace game::AircraftPhysicsUtils {

static constexpr float c_2Pi = 6.2831855f, c_4Pi = 12.566371f, c_PowerOfClimb = 12.25f / 22.5f;

// A negative base under a fractional power would give NaN, so the clamp stops at 0. At sea level
// the base is 1 and the result 1013.
float ComputeAmbientPressure(float i_Altitude) {
    // From 44 km on there is no air. Who is put there by a host has a speed all the same.
    return 1013 * std::pow(std::clamp(1 - 2.26e-5f * i_Altitude, 0.f, 2.f), 5.256f);
}

// How strongly a torque turns the aircraft about an axis, and how strongly the air brakes that.
struct Axis {
    float k, damping;
    Axis(const AircraftSimulationParams& p, float Vector3::*i_Axis) {
        float moment = RigidbodyUtils::ComputeInertiaTensor(p.mass, p.inertiaTensor, p.inertiaTensorRotation).*i_Axis;
        // The moment already contains the mass, which cancels out of k while the moment stays
        // above 0.01: a new mass leaves the turn times alone.
        k = p.mass * p.aeroMult / std::max(moment, 0.01f);
        damping = p.angularDrag + p.aeroResistance * k;
    }
    // TimeOf undoes this while no floor takes hold. With k = 2, damping = 1 and 18 s it gives
    // 0.349; RateOf makes 0.349 rad/s of that, and a full circle at this rate takes 18 s again.
    float AuthorityFor(float i_Time) const { return damping * c_4Pi / std::max(k * i_Time, 0.1f); }
    float RateOf(float i_Authority) const { return i_Authority * 0.5f * k / std::max(damping, 0.01f); }
    float TimeOf(float i_Authority) const { return c_2Pi / std::max(RateOf(i_Authority), 0.01f); }
};

void SetAeroAltitude(AircraftSimulationParams& p, float i_MaxAltitude) {
    p.aeroAltitude = std::max(i_MaxAltitude, 0.01f);
}
void SetAeroPower(AircraftSimulationParams& p, float i_MaxSpeedKmH, float i_RateOfClimb) {
    float speed = std::max(i_MaxSpeedKmH, 0.01f) / 3.6f, power = std::max(i_RateOfClimb, 0.01f) * c_PowerOfClimb;
    // 438 km/h is 121.7 m/s, and a climb of 6.7 gives a power of 3.65. EstimateMaxSpeed takes the
    // root of mass * power / drag and finds 121.7 again.
    p.mass = speed * (speed * p.aeroDrag) / std::max(power, 0.01f); // so that drag and thrust meet at this speed
    p.aeroPower = power;
}
void SetAeroPitch(AircraftSimulationParams& p, float i_TurnTime) {
    p.aeroPitch = EstimateAeroPitch(p, std::max(i_TurnTime, 0.01f));
    p.aeroYaw = 0.5f * p.aeroPitch;
    p.aeroLevelP = 0.05f * p.aeroPitch;
}
void SetAeroRoll(AircraftSimulationParams& p, float i_RollTime) {
    p.aeroRoll = EstimateAeroRoll(p, std::max(i_RollTime, 0.01f));
    p.aeroLevelR = 0.5f * p.aeroRoll;
}
float EstimateAeroPitch(const AircraftSimulationParams& p, float i_TurnTime) {
    return Axis(p, &Vector3::x).AuthorityFor(i_TurnTime);
}
float EstimateAeroRoll(const AircraftSimulationParams& p, float i_RollTime) {
    return Axis(p, &Vector3::z).AuthorityFor(i_RollTime);
}

float EstimateMaxSpeed(const AircraftSimulationParams& p, float i_Boost) {
    return std::sqrt(p.mass * p.aeroPower * i_Boost / std::max(p.aeroDrag, 0.001f));
}
float EstimateRateOfClimb(const AircraftSimulationParams& p) {
    // 0.3 * 75 is the 22.5 in c_PowerOfClimb, so this is its reciprocal.
    return p.aeroPower * 0.3f * 75 / 12.25f;
}
float EstimateTurnTime(const AircraftSimulationParams& p, float i_Intensity) {
    return Axis(p, &Vector3::x).TimeOf(p.aeroPitch * i_Intensity);
}
float EstimateRollTime(const AircraftSimulationParams& p, float i_Intensity) {
    return Axis(p, &Vector3::z).TimeOf(p.aeroRoll * i_Intensity);
}
float EstimateYawTime(const AircraftSimulationParams& p, float i_Intensity) {
    return Axis(p, &Vector3::y).TimeOf(p.aeroYaw * i_Intensity);
}
float EstimateTurnRadius(const AircraftSimulationParams& p, float i_Intensity) {
    // Speed over turn rate: 121.7 m/s at 0.349 rad/s, a circle in 18 s, makes about 349 m.
    return EstimateMaxSpeed(p) / std::max(Axis(p, &Vector3::x).RateOf(p.aeroPitch * i_Intensity), 0.01f);
}

bool CanPerformRoll(const Aircraft* i_Aircraft) {
    return i_Aircraft && i_Aircraft->rollNetwork()->CanPerform();
}
bool CanPerformWEP(const Aircraft* i_Aircraft) {
    return i_Aircraft && i_Aircraft->wepNetwork()->CanPerform();
}
static const AircraftValues::InputExtra* InputExtraOf(const Aircraft* i_Aircraft) {
    const AircraftPhysics* physics = i_Aircraft ? i_Aircraft->aircraftPhysics() : nullptr;
    return physics ? &physics->aircraftState().inputExtra : nullptr;
}
bool IsPerformingRoll(const Aircraft* i_Aircraft) {
    const auto* extra = InputExtraOf(i_Aircraft);
    return extra && extra->bRollActive;
}
bool IsPerformingWEP(const Aircraft* i_Aircraft) {
    const auto* extra = InputExtraOf(i_Aircraft);
    return extra && extra->bWepActive;
}

} // namespace game::AircraftPhysicsUtils
