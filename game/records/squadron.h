// A squadron as the backend sends it: what everybody sees of it, who is in it with which role, and what only its own people see.
#pragma once

#include "engine/text/enum.h"
#include "game/records/player_info.h"
#include "game/records/squadron_chest.h"
#include "game/records/squadron_role.h"

#include <vector>

namespace game {

// Who may come in. A closed squadron is asked, and its leaders decide.
enum class SquadronAccessType : int32_t { Open, Closed };
ENUM_NAMES(SquadronAccessType)

struct SquadronId {
    static constexpr int32_t invalidId = -1;
    static bool IsValid(int32_t i_Id) { return i_Id != invalidId; }
};

// Why the backend refuses something here. After the first three the player is in no squadron any more.
namespace BrokenRules {
inline constexpr const char *KickedFromSquadron = "KickedFromSquadronException",
                            *NotInSquadron = "NotInSquadronException",
                            *PlayerNotInSquadron = "PlayerNotInSquadronException",
                            *NoPermission = "NoPermissionException",
                            *TrophiesRequirementNotMet = "TrophiesRequirementNotMetException",
                            *AlreadyInSquadron = "AlreadyInSquadronException",
                            *CoLeaderLimitExceeded = "CoLeaderLimitExceededException",
                            *SquadronIsFull = "SquadronIsFullException", *SquadronIsGone = "SquadronIsGoneException",
                            *SquadronChestNotClaimable = "SquadronChestNotClaimableException";
bool IsOutOfSquadron(const std::string& i_Rule);
} // namespace BrokenRules

// What the leaders of a squadron choose.
struct SquadronConfig {
    std::string badgeId, name, description, countryCode;
    int32_t requiredTrophies = 0;
    SquadronAccessType type = SquadronAccessType::Open;
    Json ToParameters() const; // of founding and changing one
    bool operator==(const SquadronConfig&) const = default;
};

struct SquadronBasicInfo {
    int32_t id = SquadronId::invalidId;
    std::string name, description, countryCode;
    int32_t requiredTrophies = 0; // to come in
    SquadronAccessType type = SquadronAccessType::Open;
    std::string badgeId;
    int32_t membersAmount = 0, trophiesAmount = 0;
    std::string divisionId; // in which it wages war; empty: in none yet
    bool IsValid() const { return SquadronId::IsValid(id); }
    SquadronConfig GetConfig() const { return {badgeId, name, description, countryCode, requiredTrophies, type}; }
    void Visit(Fields& v);
    bool operator==(const SquadronBasicInfo&) const = default;
};

// A squadron on the profile of one of its people.
struct SquadronMinimalInfo {
    int32_t id = SquadronId::invalidId;
    std::string name, countryCode, badgeId;
    SquadronRole role = SquadronRole::None;
    std::string divisionId;
    bool IsValid() const { return SquadronId::IsValid(id); }
    void Visit(Fields& v);
};

struct SquadronJoinRequest {
    PlayerInfo playerInfo;
    DateTime timestamp;
    void Visit(Fields& v);
};

// Where the squadron stands among those that it competes with for a season of wars.
struct SquadronWarSeasonLadderEntry {
    enum class MovementState : int32_t { Demote = -1, Stay = 0, Promote = 1 }; // if the season ended now
    ENUM_NAMES_FRIEND(MovementState)
    MovementState movementState = MovementState::Stay;
    SquadronBasicInfo basicInfo;
    int32_t warWins = 0, warTargets = 0, warPointsSum = 0;
    void Visit(Fields& v);
};
struct SquadronWarSeasonLadder {
    std::string divisionId;
    int32_t bucketNumber = 0;
    int32_t ownPoints = 0;                             // that the player has brought in this season's wars
    std::vector<SquadronWarSeasonLadderEntry> entries; // the first is ahead of all
    void Visit(Fields& v);
};

// All of a squadron. A part that is absent is none of this player's business, or does not exist now.
struct SquadronInfo {
    std::optional<SquadronBasicInfo> basicInfo;
    std::optional<std::vector<SquadronMemberInfo>> members;
    bool bRequestSent = false; // the player waits for an answer of its leaders
    bool bFull = false;        // nobody makes way for one more
    std::optional<SquadronChestInfo> chestInfo;
    std::optional<std::vector<SquadronJoinRequest>> joinRequests;
    std::optional<SquadronWarSeasonLadder> seasonLadder;
    std::optional<DateTime> nextWar; // when it begins, after the one that may run now

    static constexpr int c_MaxColeaders = 2;
    int32_t id() const { return basicInfo ? basicInfo->id : SquadronId::invalidId; }
    bool IsValid() const { return basicInfo && basicInfo->IsValid(); }
    int joinRequestsCount() const { return joinRequests ? int(joinRequests->size()) : 0; }
    const SquadronMemberInfo* FindMember(int64_t i_PlayerId) const; // none: he is not in it
    SquadronRole RoleOf(int64_t i_PlayerId) const;
    bool IsColeaderLimitReached() const;
    void Parse(const Json& i_Json);
    Json ToJson() const;
};

} // namespace game
