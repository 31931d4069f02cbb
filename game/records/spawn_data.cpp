/*
 * Moves the data that sets one spawned aircraft or unit apart from its template to and from the
 * network. Serialize and Deserialize both go through TravelFields and one list of fields in Visit,
 * so the two directions cannot drift apart. Derived records visit the base fields first and then
 * add their own. On arrival OnArrived has the last word and may refuse the record by throwing.
 */
#include "game/records/spawn_data.h"

#include "engine/udp/wire_fields.h"

#include <cmath>

namespace game {

namespace {
// The header declares the enum with its int32_t base but no enumerators, which is enough for these
// two casts.
struct AsNumber {
    TargetProperty In(int32_t i_Number) const { return TargetProperty(i_Number); }
    int32_t Out(TargetProperty i_Property) const { return int32_t(i_Property); }
};
} // namespace

// The order is that of the wire.
void EntitySpawnData::GunData::Visit(Fields& v) {
    v("socketId", socketId);
    v("gunId", gunId);
    v("level", level);
}
void EntitySpawnData::ArmamentData::Visit(Fields& v) {
    v("armamentSocketId", armamentSocketId);
    v("armamentId", armamentId);
    v("level", level);
}
void EntitySpawnData::Visit(Fields& v) {
    v("teamName", teamName);
    v("entityHealthRegenMultiplier", entityHealthRegenMultiplier);
    v("guns", guns);
    v("armaments", armaments);
}
void EntitySpawnData::Serialize(NetDataWriter& io_Writer) const {
    TravelFields(io_Writer, *this);
}
void EntitySpawnData::Deserialize(NetDataReader& io_Reader) {
    TravelFields(io_Reader, *this);
    // Must follow the reading, as it judges the values just filled in; a WireError from it passes
    // on to the caller.
    OnArrived();
}

void AircraftSpawnData::Modifier::Visit(Fields& v) {
    v("targetProperty", targetProperty, AsNumber{});
    v("modifierValue", modifierValue);
}
void AircraftSpawnData::Trait::Visit(Fields& v) {
    v("traitId", traitId);
    v("value", value);
}
void AircraftSpawnData::TierSkill::Visit(Fields& v) {
    v("tier", tier);
    v("skillId", skillId);
    v("value", value);
}
// The sign does not matter: 5000 and -5000 pass, 5001 and -5001 throw.
void AircraftSpawnData::OnArrived() const {
    if (std::abs(startSpeed) > c_Fastest) throw WireError("an aircraft that begins faster than any can fly");
}
void AircraftSpawnData::Visit(Fields& v) {
    // Keeps teamName to armaments at the front; moved elsewhere, it would change the wire order.
    EntitySpawnData::Visit(v);
    v("playerId", playerId);
    v("hangarIndex", hangarIndex);
    v("aircraftId", aircraftId);
    v("skinId", skinId);
    v("engineId", engineId);
    v("engineLevel", engineLevel);
    v("fuselageId", fuselageId);
    v("fuselageLevel", fuselageLevel);
    v("armorId", armorId);
    v("armorLevel", armorLevel);
    v("startSpeed", startSpeed);
    v("ai", bAi);
    v("aiSkill", aiSkill);
    v("aiPerformance", aiPerformance);
    v("waveGroupIndex", waveGroupIndex);
    v("waveIndex", waveIndex);
    v("waveAircraftIndex", waveAircraftIndex);
    v("isWaveBoss", bIsWaveBoss);
    v("modifiers", modifiers);
    v("traits", traits);
    v("tierSkills", tierSkills);
    // Visited in place and not as a named field, so its fields join this walk right after
    // tierSkills.
    consumables.Visit(v);
}
void UnitSpawnData::Visit(Fields& v) {
    EntitySpawnData::Visit(v);
    v("unitId", unitId);
    v("unitGroupId", unitGroupId);
}

} // namespace game

template struct engine::NetworkRecordType<game::AircraftSpawnData>;
template struct engine::NetworkRecordType<game::UnitSpawnData>;
