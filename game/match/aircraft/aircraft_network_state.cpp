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

template <class Wire, class Self>
static void Travel(Wire& w, Self& s) {
    w(s.body, s.actualThrottle, s.horizontalShiftScale, s.aeroYawMultiplier, s.input.control, s.input.throttle);
    w(s.inputExtra.bWepActive, s.inputExtra.bRollActive);
    auto& d = s.inputExtra.damages;
    w(d.thrustEfficiency, d.horizontalEfficiency, d.verticalEfficiency, d.horizontalBalance, d.bDestroyed, d.bCrashed,
      d.bSunk);
    w(s.pilot.gLocEffect);
}
void AircraftNetworkState::Serialize(NetDataWriter& io_Writer) const {
    Travel(io_Writer, *this);
}
void AircraftNetworkState::Deserialize(NetDataReader& io_Reader) {
    Travel(io_Reader, *this);
}

} // namespace game

template struct engine::NetworkRecordType<game::AircraftNetworkState>;
