/*
 * Names the tuning values for the field visitor and gives each aircraft a parameter block of its
 * own. The components hold only a reference to a shared settings asset, and their CreateParameters
 * copies the numbers out of it.
 */
#include "game/match/aircraft/aircraft_params.h"

#include "engine/objects/fields.h"

namespace game {

void AircraftSimulationParams::Visit(Fields& v) {
    v("mass", mass);
    v("drag", drag);
    v("angularDrag", angularDrag);
    v("centerOfMass", centerOfMass);
    v("inertiaTensor", inertiaTensor);
    v("inertiaTensorRotation", inertiaTensorRotation);
    v("aeroF1", aeroF1);
    v("aeroF2", aeroF2);
    v("aeroForce", aeroForce);
    v("aeroPower", aeroPower);
    v("aeroLift", aeroLift);
    v("aeroDrag", aeroDrag);
    v("aeroAltitude", aeroAltitude);
    v("aeroPowerPerf", aeroPowerPerf);
    v("aeroPitch", aeroPitch);
    v("aeroRoll", aeroRoll);
    v("aeroYaw", aeroYaw);
    v("aeroLevelP", aeroLevelP);
    v("aeroLevelR", aeroLevelR);
    v("aeroResistance", aeroResistance);
    v("aeroProj", aeroProj);
    v("aeroMult", aeroMult);
    v("aeroDead", aeroDead);
    v("thrustPerf", thrustPerf);
    v("horizontalPerf", horizontalPerf);
    v("verticalPerf", verticalPerf);
    v("throttleRaiseRate", throttleRaiseRate);
    v("throttleFallRate", throttleFallRate);
    v("horizontalShift", horizontalShift);
}
void AircraftPilotParams::Visit(Fields& v) {
    // The quoted name is what the visitor gets, and it need not match the member: here gMin goes
    // with GMin.
    v("gMin", GMin);
    v("gMax", GMax);
    v("gLocIncreaseRate", GLocIncreaseRate);
    v("gLocDecreaseRate", GLocDecreaseRate);
}

void AircraftSimulation::Visit(Fields& v) {
    // Only the reference is a field of the component; the numbers themselves are visited through
    // the asset.
    v("defaults", m_Defaults);
}
std::shared_ptr<AircraftSimulationParams> AircraftSimulation::CreateParameters() const {
    // A copy, because aircraft with the same asset would otherwise retune each other. Without an
    // asset the values written in the struct hold, such as a mass of 1280.
    return m_Defaults ? std::make_shared<AircraftSimulationParams>(m_Defaults->params)
                      : std::make_shared<AircraftSimulationParams>();
}
void AircraftPilot::Visit(Fields& v) {
    v("defaults", m_Defaults);
}
std::shared_ptr<AircraftPilotParams> AircraftPilot::CreateParameters() const {
    // Copied in the same way; without an asset GMin is 3 and GMax is 6.
    return m_Defaults ? std::make_shared<AircraftPilotParams>(m_Defaults->params)
                      : std::make_shared<AircraftPilotParams>();
}

} // namespace game

template struct engine::Class<game::AircraftSimulationData>;
template struct engine::Class<game::AircraftPilotData>;
template struct engine::Class<game::AircraftSimulation>;
template struct engine::Class<game::AircraftPilot>;
