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
    const auto before = o_State.inputExtra.damages;
    WriteTo(static_cast<AircraftValues&>(o_State));
    o_State.SetActualThrottle(actualThrottle);
    o_State.inputExtra.damages.bCrashed = before.bCrashed;
    o_State.inputExtra.damages.bSunk = before.bSunk;
    o_State.SetCrashed(inputExtra.damages.bCrashed);
    o_State.SetSunk(inputExtra.damages.bSunk);
}

} // namespace game

template struct engine::NetworkRecordType<game::AircraftNetworkState>;
