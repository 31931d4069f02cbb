// These documents say to which squadron the player belongs, in which of its seasons he has taken part, and whether he
// may talk to who runs the host.
#pragma once

#include "game/records/reward.h"
#include "game/records/squadron.h"
#include "game/userdata/entry.h"

namespace game {

// The player's membership. The backend computes it with each answer.
struct CurrentSquadron {
    int32_t squadronId = SquadronId::invalidId;
    std::string currentDivisionId;
    bool IsValid() const { return SquadronId::IsValid(squadronId); }
    void Visit(Fields& v);
    bool operator==(const CurrentSquadron&) const = default;
};
struct PUD_CurrentSquadron final : UserRecord<CurrentSquadron> {
    static constexpr const char* c_Key = "CurrentSquadron";
};

struct PUD_SquadronWarSeason {
    struct End { // what it brought: shown once, perhaps by the next start of the game
        enum class Movement : int32_t { None, Stay, Promote, Demote };
        ENUM_NAMES_FRIEND(Movement)
        Movement movement = Movement::None;
        std::string previousDivisionId, currentDivisionId;
        int32_t squadronPlace = 0;
        std::vector<Reward> grantedRewards;
        int32_t ownPoints = 0, missingPoints = 0; // that he brought, and by which they were too few for the rewards
        void Visit(Fields& v);
        bool operator==(const End&) const = default;
    };
    std::string id;
    std::string divisionId;             // in which his squadron began it
    bool bEnded = false;                // for this player
    bool bPaid = false;                 // it may go on after that, when the clock was wrong
    std::string lowestActiveDivisionId; // below it nobody plays
    std::optional<End> end;             // of the last ones; none: his squadron took no part
    void Visit(Fields& v);
    bool operator==(const PUD_SquadronWarSeason&) const = default;
};
struct PUD_SquadronWarSeasons final : UserList<PUD_SquadronWarSeason> {
    static constexpr const char* c_Key = "WarSeasons";
};

enum class VipChatStatus : int32_t { Disabled, Requested, Accepted };
ENUM_NAMES(VipChatStatus)
struct VipChatAccess {
    VipChatStatus status = VipChatStatus::Disabled;
    int64_t lastAnswer = 0; // of the host, in milliseconds since 1970
    int32_t answers = 0;    // of the host, in this talk
    void Visit(Fields& v);
    bool operator==(const VipChatAccess&) const = default;
};
struct PUD_VipChat final : UserRecord<VipChatAccess> {
    static constexpr const char* c_Key = "VipChat";
};

} // namespace game
