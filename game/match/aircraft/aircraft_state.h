// Everything that the flight model of one aircraft knows and measures. The parts of the model read and write it during a
// step, histories keep whole copies of its values, and the cockpit shows it. Metres, metres a second, degrees, newtons.
#pragma once

#include "engine/objects/event.h"
#include "game/match/aircraft/input_actions.h"
#include "game/match/aircraft/rigidbody.h"

namespace game {

struct AircraftValues {
    struct Environment {
        float seaLevel = 0, ambientTemperature = -4, ambientPressure = 615.6411f, ambientSoundSpeed = 328.9f; // °C, hPa
        float GetAltitude(const Vector3& i_Position) const { return i_Position.y - seaLevel; }
        void UpdateData(float i_Altitude);
    } environment;

    struct Settings {
        AircraftSimulationMode simulationMode = AircraftSimulationMode::Disabled;
        bool bSimulationEnabled() const { return simulationMode == AircraftSimulationMode::Enabled; }
    } settings;

    struct Dynamics { // gathered during a step, handed to the body at its end
        float forceScale = 1, torqueScale = 1;
        Vector3 totalForce, totalTorque, lastAppliedForce, lastAppliedTorque;
        void AddForce(const Vector3& f) { totalForce += f * forceScale; }
        void AddTorque(const Vector3& t) { totalTorque += t * torqueScale; }
        void AddForceAtPosition(const Vector3& i_CenterOfMass, const Vector3& f, const Vector3& i_Point) {
            AddForce(f);
            AddTorque(Cross(i_Point - i_CenterOfMass, f));
        }
        void ApplyForces(IRigidbody& io_Body);
        void ClearForces() { lastAppliedForce = lastAppliedTorque = {}; }
    } dynamics;

    struct Kinematics { // as measured
        Vector3 lastPosition, velocity, acceleration;
        float speed = 0, speedIAS = 0, speedTAS = 0, speedMach = 0; // indicated and true airspeed along the nose
        float rollAngle = 0, pitchAngle = 0;
        void UpdateState(const Vector3& i_Position, float i_DeltaTime);
        void SetState(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Speed, float i_DeltaTime);
    } kinematics;

    struct Simulation {
        float knots = 0, feet = 0, lift = 0, loadFactor = 0;
        float actualThrottle = 0;                   // of the engine, which follows the lever slowly
        float aeroFactor = 0, aeroFactorTorque = 0; // how much the air carries, and turns; from the forward speed
        float altitudeFactor = 0;                   // power at this height
        float aeroPitchIntensity = 1, aeroRollIntensity = 1, aeroYawIntensity = 1;
        float aeroLevelPScale = 1, aeroLevelRScale = 1, aeroLevelPIntensity = 1, aeroLevelRIntensity = 1;
        float aeroPowerMultiplier = 1, aeroRollMultiplier = 1, aeroPitchMultiplier = 1, aeroYawMultiplier = 1;
        float aeroLevelRMultiplier = 1, aeroLevelPMultiplier = 1;
        float horizontalShiftScale = 1; // of the pull to the more damaged wing
        Vector3 relativeSpeed;          // in the aircraft's own frame
        bool isStall() const { return std::clamp(aeroFactor, 0.f, 1.f) < 0.01f; }
    } simulation;

    struct Input {
        Vector3 control;
        float throttle = 1;
        void ImportFrom(const InputActions& i_Raw) {
            control = i_Raw.control();
            throttle = i_Raw.throttle();
        }
        bool IsPossible() const; // for a pilot's hands
        static Input Lerp(const Input& a, const Input& b, float t);
    } input;

    struct InputExtra {
        bool bWepActive = false, bRollActive = false;
        struct Damages { // what is left of engine, wings and tail; the imbalance of the wings
            float thrustEfficiency = 1, horizontalEfficiency = 1, verticalEfficiency = 1, horizontalBalance = 0;
            bool bDestroyed = false, bCrashed = false, bSunk = false;
            bool IsLost() const { return bDestroyed || bCrashed || bSunk; } // nobody flies it any more
        } damages;
    } inputExtra;

    struct Pilot {
        float gLocEffect = 0; // how close to fainting
    } pilot;
};

// The live state also tells others. Copies of it are values alone.
class AircraftState : public AircraftValues {
public:
    const AircraftValues& values() const { return *this; }
    void CopyFrom(const AircraftValues& i_Other) { static_cast<AircraftValues&>(*this) = i_Other; } // tells nobody
    void Reset() { CopyFrom({}); }
    void SetActualThrottle(float i_Value);
    void SetCrashed(bool i_bCrashed);
    void SetSunk(bool i_bSunk);
    auto& onActualThrottleChangedEvent() { return m_OnActualThrottleChanged.port(); }
    auto& onCrashedEvent() { return m_OnCrashed.port(); }
    auto& onSunkEvent() { return m_OnSunk.port(); }

private:
    Event<float> m_OnActualThrottleChanged;
    Event<> m_OnCrashed, m_OnSunk;
};

} // namespace game
