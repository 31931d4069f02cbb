// The chest that a squadron fills together: how full it is, until when, and who has given what.
#pragma once

#include "engine/text/date_time.h"
#include "game/records/squadron_role.h"

#include <optional>
#include <vector>

namespace game {

enum class SquadronChestState : int32_t {
    Missing,
    Approaching,
    Active,
    ActiveContributionLocked, // it is being filled, and this player counts from the next one on
    Claimable,
    Unclaimable, // closed, and nothing in it for this player
};
ENUM_NAMES(SquadronChestState)

struct SquadronChestBasicInfo {
    SquadronChestState state = SquadronChestState::Missing;
    std::string id;
    int32_t timeToNextStateMs = 0;              // when it was sent
    std::optional<DateTime> nextStateTimestamp; // the same by the clock of who read it; none: nothing comes next
    int32_t level = 0, points = 0;              // of the whole squadron; level 0: not even the first is reached
    bool IsBeingFilled() const {
        return state == SquadronChestState::Active || state == SquadronChestState::ActiveContributionLocked;
    }
    void Visit(Fields& v);
};

struct SquadronChestContributor {
    int32_t points = -1; // -1: nothing that he does counts for this chest
    SquadronMemberInfo member;
    void Visit(Fields& v);
};

struct SquadronChestInfo {
    std::optional<SquadronChestBasicInfo> basicInfo;
    std::vector<SquadronChestContributor> contributors; // who gave most comes first
    const SquadronChestContributor* FindContributor(int64_t i_PlayerId) const;
    void Visit(Fields& v);
};

} // namespace game
