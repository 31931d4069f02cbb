// To which squadron the player belongs, in which of its seasons he has taken part, and whether he may talk to who runs the host.
#pragma once

#include "game/records/squadron.h"
#include "game/userdata/entry.h"

namespace game {

struct CurrentSquadron { // the backend computes it with each answer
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
    std::string id;
    bool bEnded = false;                // for this player
    std::string lowestActiveDivisionId; // below it nobody plays
    void Visit(Fields& v);
    bool operator==(const PUD_SquadronWarSeason&) const = default;
};
struct PUD_SquadronWarSeasons final : UserList<PUD_SquadronWarSeason> {
    static constexpr const char* c_Key = "WarSeasons";
};

enum class VipChatStatus : int32_t { Disabled, Requested, Accepted };
ENUM_NAMES(VipChatStatus, {VipChatStatus::Disabled, "Disabled"}, {VipChatStatus::Requested, "Requested"},
           {VipChatStatus::Accepted, "Accepted"})
struct VipChatAccess {
    VipChatStatus status = VipChatStatus::Disabled;
    int64_t lastAnswer = 0; // of the host, in milliseconds since 1970
    void Visit(Fields& v);
    bool operator==(const VipChatAccess&) const = default;
};
struct PUD_VipChat final : UserRecord<VipChatAccess> {
    static constexpr const char* c_Key = "VipChat";
};

} // namespace game
