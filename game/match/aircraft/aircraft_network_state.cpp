#include "game/match/aircraft/aircraft_network_state.h"

namespace game {

AircraftNetworkState AircraftNetworkState::Of(const BodyMotion& i_Body, const AircraftValues& i_State) {
    AircraftNetworkState state;
    state.body = i_Body;
    state.actualThrottle = i_State.simulation.actualThrottle;
    state.horizontalShiftScale = i_State.simulation.horizontalShiftScale;
    state.aeroYawMultiplier = i_State.simulation.aeroYawMultiplier;
    state.input = i_State.input;
    state.inputExtra = i_State.inputExtra;
    state.pilot = i_State.pilot;
    return state;
}
void AircraftNetworkState::WriteTo(AircraftValues& o_State) const {
    o_State.simulation.actualThrottle = actualThrottle;
    o_State.simulation.horizontalShiftScale = horizontalShiftScale;
    o_State.simulation.aeroYawMultiplier = aeroYawMultiplier;
    o_State.input = input;
    o_State.inputExtra = inputExtra;
    o_State.pilot = pilot;
}
void AircraftNetworkState::WriteTo(AircraftState& o_State) const {
    WriteTo(static_cast<AircraftValues&>(o_State));
    o_State.SetActualThrottle(actualThrottle);
}

} // namespace game

template struct engine::NetworkRecordType<game::AircraftNetworkState>;
