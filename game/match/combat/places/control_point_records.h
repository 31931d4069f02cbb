// These records carry a control point between peers: who it is, and how far each team has come in taking it.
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
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        TravelIfAny(w, s.teamName);
        w(s.teamValue, s.prevTeamValue, s.numConquests);
    }
    bool operator==(const ControlPointTeamDataState&) const = default;
};

struct ControlPointState final : NetworkRecordOf<ControlPointState> {
    static constexpr const char* c_TypeName = "Game.ControlPointState";
    bool bHasReferenceUnitGroup = false;
    int32_t referenceGroupId = -1;
    bool bHasReferenceTeam = false;
    std::string referenceTeamName;
    float sharedHealAccumulator = 0, sharedDamageAccumulator = 0;
    std::vector<ControlPointTeamDataState> teamDataStates;
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.bHasReferenceUnitGroup);
        if (s.bHasReferenceUnitGroup) w(s.referenceGroupId);
        w(s.bHasReferenceTeam);
        if (s.bHasReferenceTeam) w(s.referenceTeamName);
        w(s.sharedHealAccumulator, s.sharedDamageAccumulator, s.teamDataStates);
    }
};

struct ControlPointSpawnData final : NetworkRecordOf<ControlPointSpawnData> {
    static constexpr const char* c_TypeName = "Game.ControlPointSpawnData";
    int32_t controlPointId = 0;
    std::string controlPointName;
    int32_t referenceUnitGroupId = 0;
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.controlPointId, s.controlPointName, s.referenceUnitGroupId);
    }
};

} // namespace game
