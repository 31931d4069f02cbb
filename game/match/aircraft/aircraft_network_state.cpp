/*
 * Moves the part of an aircraft's state that is sent between the simulation's values and the
 * record. Of fills a record, OnArrived refuses one with numbers out of bounds, and the two WriteTo
 * put it back. Values that the record does not carry stay as they were in the target.
 */
#include "game/match/aircraft/aircraft_network_state.h"

namespace game {

// The motion comes as its own argument, since it is read from the body and not from the values.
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
void AircraftNetworkState::OnArrived() const {
    constexpr float c_Most = 100; // all of them are parts of something, and factors of one or two
    const auto& d = inputExtra.damages;
    for (float part : {actualThrottle, horizontalShiftScale, aeroYawMultiplier, d.thrustEfficiency,
                       d.horizontalEfficiency, d.verticalEfficiency, d.horizontalBalance, pilot.gLocEffect})
        if (std::abs(part) > c_Most) throw WireError("a state that no aircraft can be in");
    if (!input.IsPossible()) throw WireError("input that no aircraft can have");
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
    // The cast picks the overload for plain values; without it this method would call itself
    // without end.
    WriteTo(static_cast<AircraftValues&>(o_State));
    o_State.SetActualThrottle(actualThrottle);
}

} // namespace game

template struct engine::NetworkRecordType<game::AircraftNetworkState>;
