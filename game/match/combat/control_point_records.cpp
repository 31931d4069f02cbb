/*
 * Writes and reads a control point's state in one fixed order, which both directions must share.
 * An optional field follows its flag, and where the flag is unset the reader fills in a default.
 */
#include "game/match/combat/control_point_records.h"

namespace game {

void ControlPointTeamDataState::Serialize(NetDataWriter& w) const {
    w(!teamName.empty());
    if (!teamName.empty()) w(teamName);
    w(teamValue, prevTeamValue, numConquests);
}
void ControlPointTeamDataState::Deserialize(NetDataReader& r) {
    // The writer's flag is false for an empty name, so an empty name arrives as empty.
    teamName = r.Get<bool>() ? r.Get<std::string>() : "";
    r(teamValue, prevTeamValue, numConquests);
}
void ControlPointState::Serialize(NetDataWriter& w) const {
    w(bHasReferenceUnitGroup);
    if (bHasReferenceUnitGroup) w(referenceGroupId);
    w(bHasReferenceTeam);
    if (bHasReferenceTeam) w(referenceTeamName);
    w(sharedHealAccumulator, sharedDamageAccumulator, teamDataStates);
}
void ControlPointState::Deserialize(NetDataReader& r) {
    bHasReferenceUnitGroup = r.Get<bool>();
    // Without the flag the group id isn't sent, so the reader gets -1 whatever the sender held.
    referenceGroupId = bHasReferenceUnitGroup ? r.Get<int32_t>() : -1;
    bHasReferenceTeam = r.Get<bool>();
    referenceTeamName = bHasReferenceTeam ? r.Get<std::string>() : "";
    r(sharedHealAccumulator, sharedDamageAccumulator, teamDataStates);
}

} // namespace game

template struct engine::NetworkRecordType<game::ControlPointState>;
template struct engine::NetworkRecordType<game::ControlPointSpawnData>;
