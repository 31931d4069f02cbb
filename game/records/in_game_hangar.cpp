/*
 * Lists the fields of a hangar and of an active modifier for whatever Fields visitor walks them. A
 * hangar leads to its aircraft, and an aircraft to its parts, guns, armaments and traits, which
 * list their own fields in turn. Since the order is part of the format, both ends of a connection
 * must agree on it before a field is moved or added.
 */
#include "game/records/in_game_hangar.h"

#include "engine/objects/fields.h"

namespace game {

namespace {
struct BinaryDate { // ticks and kind in 64 bits: how a date travels
    DateTime In(int64_t i_Binary) const { return DateTime::FromBinary(i_Binary); }
    int64_t Out(DateTime i_Date) const { return i_Date.ToBinary(); }
};
} // namespace

// The order is that of the wire.
void InGameAircraft::Part::Visit(Fields& v) {
    v("id", id);
    v("level", level);
}
void InGameAircraft::Gun::Visit(Fields& v) {
    v("gunId", gunId);
    v("socketId", socketId);
    v("level", level);
}
void InGameAircraft::Armament::Visit(Fields& v) {
    v("armamentId", armamentId);
    v("socketId", socketId);
    v("level", level);
}
void InGameAircraft::Trait::Visit(Fields& v) {
    v("id", id);
    v("value", value);
}
void InGameAircraft::Visit(Fields& v) {
    v("aircraftId", aircraftId);
    v("skinId", skinId);
    v("availability", availability);
    v("engine", engine);
    v("fuselage", fuselage);
    v("armor", armor);
    v("guns", guns);
    v("armaments", armaments);
    // Tier skills share the Trait record, so a field added there widens both lists.
    v("traits", traits);
    v("tierSkills", tierSkills);
    v("progressEquip", progressEquip);
    v("progressTraits", progressTraits);
    v("progressTierSkills", progressTierSkills);
    v("powerScore", powerScore);
}
void InGameHangar::Visit(Fields& v) {
    v("aircrafts", aircrafts);
}
void InGameActiveModifier::Visit(Fields& v) {
    v("modifierId", modifierId);
    // The kind travels with the ticks, so a UTC date is still marked as UTC after reading.
    v("startDateTimeUtc", startDateTimeUtc, BinaryDate{});
    v("endDateTimeUtc", endDateTimeUtc, BinaryDate{});
    v("source", source);
    v("sourceVipId", sourceVipId);
}

} // namespace game
