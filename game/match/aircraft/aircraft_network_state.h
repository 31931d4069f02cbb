// This record has what peers must know of an aircraft to fly it on: its motion, and those values of its state that the
// flight model does not find anew in each step. 105 bytes, always.
#pragma once

#include "engine/udp/wire_values.h"
#include "game/match/aircraft/aircraft_state.h"
#include "game/match/aircraft/body_motion.h"

namespace game {

class AircraftNetworkState final : public NetworkRecordOf<AircraftNetworkState> {
public:
    static constexpr const char* c_TypeName = "Game.AirPhysics.AircraftNetworkState";

    BodyMotion body;
    float actualThrottle = 0, horizontalShiftScale = 1, aeroYawMultiplier = 1;
    AircraftValues::Input input;
    AircraftValues::InputExtra inputExtra;
    AircraftValues::Pilot pilot;

    static AircraftNetworkState Of(const BodyMotion& i_Body, const AircraftValues& i_State);
    void WriteTo(AircraftValues& o_State) const; // a copy of the past: nobody hears of it
    void WriteTo(AircraftState& o_State) const;  // the live one: its lever moves, but wrecks do not burst again
    void OnArrived() const;                      // throws WireError for one that no aircraft can be in
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.body, s.actualThrottle, s.horizontalShiftScale, s.aeroYawMultiplier, s.input.control, s.input.throttle);
        w(s.inputExtra.bWepActive, s.inputExtra.bRollActive);
        auto& d = s.inputExtra.damages;
        w(d.thrustEfficiency, d.horizontalEfficiency, d.verticalEfficiency, d.horizontalBalance);
        w(d.bDestroyed, d.bCrashed, d.bSunk);
        w(s.pilot.gLocEffect);
    }
};

} // namespace game
