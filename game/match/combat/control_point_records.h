// What travels of a control point: who it is, and how far each team has come in taking it.
#pragma once

#include "engine/udp/wire_values.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <string>
#include <vector>

namespace game {

struct ControlPointTeamDataState {
    std::string teamName;
    float teamValue = 0, prevTeamValue = 0; // health points taken from the units, now and before the last change
    int32_t numConquests = 0;
    void Serialize(NetDataWriter& w) const;
    void Deserialize(NetDataReader& r);
    bool operator==(const ControlPointTeamDataState&) const = default;
};

struct ControlPointState final : NetworkRecord {
    static constexpr const char* c_TypeName = "Game.ControlPointState";
    const char* typeName() const override { return c_TypeName; }
    bool bHasReferenceUnitGroup = false;
    int32_t referenceGroupId = -1;
    bool bHasReferenceTeam = false;
    std::string referenceTeamName;
    float sharedHealAccumulator = 0, sharedDamageAccumulator = 0;
    std::vector<ControlPointTeamDataState> teamDataStates;
    void Serialize(NetDataWriter& w) const override;
    void Deserialize(NetDataReader& r) override;
};

struct ControlPointSpawnData final : NetworkRecord {
    static constexpr const char* c_TypeName = "Game.ControlPointSpawnData";
    const char* typeName() const override { return c_TypeName; }
    int32_t controlPointId = 0;
    std::string controlPointName;
    int32_t referenceUnitGroupId = 0;
    void Serialize(NetDataWriter& w) const override { w(controlPointId, controlPointName, referenceUnitGroupId); }
    void Deserialize(NetDataReader& r) override { r(controlPointId, controlPointName, referenceUnitGroupId); }
};

} // namespace game
