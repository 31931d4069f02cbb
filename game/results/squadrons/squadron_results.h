// These are the answers of the functions of squadrons: founding, finding, joining and leading one, its talk, its chest
// and its seasons of war.
#pragma once

#include "game/records/leaderboard.h"
#include "game/records/reward.h"
#include "game/records/squadron.h"
#include "game/records/squadron_chat.h"
#include "game/records/squadron_lobby.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/squadrons/squadron.h"

namespace game {

// The answer of all functions that end with the squadron as it is now. The player's membership rides on every answer,
// so no result has it of its own.
struct SquadronResult : CloudScriptResult {
    std::optional<SquadronInfo> squadronInfo;
    void Visit(Fields& v) { v("FullSquadronInfo", squadronInfo); }
};

// The answer of founding a squadron, and of changing one.
struct EditSquadronResult : SquadronResult {
    enum class Reason : int32_t { WrongName, WrongDescription, EmptyName };
    ENUM_NAMES_FRIEND(Reason)
    struct Validation {
        bool bSucceeded = false;
        std::vector<Reason> reasons; // why not
        void Parse(const Json& i_Json);
        Json ToJson() const;
    } validation;
    void Visit(Fields& v);
};

struct SearchSquadronResult : CloudScriptResult {
    std::vector<SquadronBasicInfo> squadrons;
    void Visit(Fields& v) { v("FoundSquadrons", squadrons); }
};
struct LeaveSquadronResult : CloudScriptResult {};

struct HandleJoinRequestResult : CloudScriptResult {
    bool bSucceeded = false; // no: the request has lapsed, or there is no room
    std::optional<SquadronInfo> squadronInfo;
    void Parse(const Json& i_Json); // the squadron has a key of its own here
};

struct GetSquadronChatResult : CloudScriptResult {
    int64_t revision = 0; // rises with each change; the next poll says it, and the same brings nothing else
    std::optional<SquadronChat> chat;
    std::optional<SquadronChestBasicInfo> chestInfo;
    std::optional<std::vector<SquadronJoinRequest>> joinRequests;
    std::optional<std::vector<SquadronLobbyInvitation>> invitations; // an empty list: none are left; absent: no change
    void Visit(Fields& v);
};
struct SendSquadronMessageResult : CloudScriptResult {
    int64_t revision = 0;
    std::optional<SquadronChat> chat;
    void Visit(Fields& v);
};
// The talk without the author of the reported message.
struct ReportSquadronMessageResult : SendSquadronMessageResult {};

struct ClaimSquadronChestResult : CloudScriptResult {
    std::vector<Reward> grantedRewards;
    std::optional<SquadronChestBasicInfo> chestInfo;
    void Visit(Fields& v);
};

struct StartSquadronWarSeasonResult : CloudScriptResult {
    std::vector<PUD_SquadronWarSeason> seasons;
    std::string seasonDivision;
    void Visit(Fields& v);
};
struct EndSquadronWarSeasonResult : CloudScriptResult {
    std::vector<PUD_SquadronWarSeason> seasons;
    bool bSquadronParticipated = false;
    std::optional<PUD_SquadronWarSeason::End> outcome; // stands in its record as well
    void Visit(Fields& v);
};

// What one member has done in a war.
struct SquadronWarLeaderboardEntry {
    enum class State : int32_t { CanParticipate, Discharged, CanNotParticipate, DischargedCanNotParticipate };
    ENUM_NAMES_FRIEND(State)
    int32_t squadronId = SquadronId::invalidId; // for which he did it
    State playerState = State::CanParticipate;
    LeaderboardEntry leaderboardEntry;
    void Visit(Fields& v);
};
struct GetSquadronWarLeaderboardResult : CloudScriptResult {
    std::vector<SquadronWarLeaderboardEntry> entries;
    std::optional<SquadronWarLeaderboardEntry> myPlayerEntry;
    void Parse(const Json& i_Json);
};

} // namespace game
