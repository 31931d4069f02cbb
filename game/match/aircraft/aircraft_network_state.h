// What peers must know of an aircraft to fly it on: its motion, and those values of its state that the flight model does
// not find anew in each step. 105 bytes, always.
#pragma once

#include "engine/udp/wire_values.h"
#include "game/match/aircraft/aircraft_state.h"
#include "game/match/aircraft/body_motion.h"

namespace game {

class AircraftNetworkState final : public NetworkRecord {
public:
    static constexpr const char* c_TypeName = "Game.AirPhysics.AircraftNetworkState";
    const char* typeName() const override { return c_TypeName; }

    BodyMotion body;
    float actualThrottle = 0, horizontalShiftScale = 1, aeroYawMultiplier = 1;
    AircraftValues::Input input;
    AircraftValues::InputExtra inputExtra;
    AircraftValues::Pilot pilot;

    static AircraftNetworkState Of(const BodyMotion& i_Body, const AircraftValues& i_State);
    void WriteTo(AircraftValues& o_State) const; // a copy of the past: nobody hears of it
    void WriteTo(AircraftState& o_State) const;  // the live one: who listens hears of a crash
    void Serialize(NetDataWriter& io_Writer) const override;
    void Deserialize(NetDataReader& io_Reader) override;
};

} // namespace game
