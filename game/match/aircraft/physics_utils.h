// The closed formulas around the flight model: the air at a height, and the way between what players read (top speed, climb,
// time for a circle) and what the model computes with. Both directions undo each other.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <cmath>

namespace game {

class Aircraft;
struct AircraftSimulationParams;

namespace AircraftPhysicsUtils {

// Metres, °C, hPa, m/s.
inline float ComputeSpeedIAS(float i_SpeedTAS, float i_Temperature, float i_Pressure) {
    return i_SpeedTAS * std::sqrt((i_Pressure / 1013.25f) * (288.15f / (i_Temperature + 273.15f)));
}
inline float ComputeAmbientTemperature(float i_Altitude) {
    return std::max(20 - 0.006f * i_Altitude, -55.f);
}
float ComputeAmbientPressure(float i_Altitude);
inline float ComputeSoundSpeed(float i_Temperature) {
    return 331.3f + 0.6f * i_Temperature;
}
inline float ComputeAirDensity(float i_Pressure, float i_Temperature) {
    return i_Pressure * 100 / ((i_Temperature + 273.15f) * 287.05f);
}

void SetAeroAltitude(AircraftSimulationParams& io_Params, float i_MaxAltitude);
void SetAeroPower(AircraftSimulationParams& io_Params, float i_MaxSpeedKmH, float i_RateOfClimb);
void SetAeroPitch(AircraftSimulationParams& io_Params, float i_TurnTime); // s for a full circle
void SetAeroRoll(AircraftSimulationParams& io_Params, float i_RollTime);
float EstimateAeroPitch(const AircraftSimulationParams& i_Params, float i_TurnTime);
float EstimateAeroRoll(const AircraftSimulationParams& i_Params, float i_RollTime);

float EstimateMaxSpeed(const AircraftSimulationParams& i_Params, float i_Boost = 1); // m/s
float EstimateRateOfClimb(const AircraftSimulationParams& i_Params);
float EstimateTurnTime(const AircraftSimulationParams& i_Params, float i_Intensity = 1);
float EstimateRollTime(const AircraftSimulationParams& i_Params, float i_Intensity = 1);
float EstimateYawTime(const AircraftSimulationParams& i_Params, float i_Intensity = 1);
float EstimateTurnRadius(const AircraftSimulationParams& i_Params, float i_Intensity = 1);

// Whether it could begin now, and whether it is at it. None can nothing.
bool CanPerformRoll(const Aircraft* i_Aircraft);
bool CanPerformWEP(const Aircraft* i_Aircraft);
bool IsPerformingRoll(const Aircraft* i_Aircraft);
bool IsPerformingWEP(const Aircraft* i_Aircraft);

} // namespace AircraftPhysicsUtils

} // namespace game
