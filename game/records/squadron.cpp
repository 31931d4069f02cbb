/*
 * Converts squadron records to and from the JSON of the backend and answers questions about a
 * squadron's members. Simple records name their fields once in Visit for both directions.
 * SquadronInfo wraps such a list in Parse and ToJson, because its two flags need handling of their
 * own. Questions about members treat an absent member list as one that holds nobody.
 */
#include "game/records/squadron.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

namespace game {

bool BrokenRules::IsOutOfSquadron(const std::string& i_Rule) {
    return i_Rule == KickedFromSquadron || i_Rule == NotInSquadron || i_Rule == PlayerNotInSquadron;
}

// Access goes out as one of two words: Closed gives "CLOSED", anything else "OPEN".
Json SquadronConfig::ToParameters() const {
    return Json::Object({{"name", name},
                         {"description", description},
                         {"countryCode", countryCode},
                         {"requiredTrophies", requiredTrophies},
                         {"type", type == SquadronAccessType::Closed ? "CLOSED" : "OPEN"},
                         {"badgeId", badgeId}});
}

void SquadronBasicInfo::Visit(Fields& v) {
    v("squadronId", id);
    v("name", name);
    v("description", description);
    v("countryCode", countryCode);
    v("requiredTrophies", requiredTrophies, NotNegative{});
    v("type", type, BackendEnum<SquadronAccessType>{});
    v("badgeId", badgeId);
    v("membersAmount", membersAmount, NotNegative{});
    v("trophiesAmount", trophiesAmount, NotNegative{});
    v("divisionId", divisionId);
}
void SquadronMinimalInfo::Visit(Fields& v) {
    v("squadronId", id);
    v("name", name);
    v("countryCode", countryCode);
    v("badgeId", badgeId);
    v("role", role, BackendEnum<SquadronRole>{});
    v("divisionId", divisionId);
}
void SquadronJoinRequest::Visit(Fields& v) {
    v("playerInfo", playerInfo);
    v("sentDateMs", timestamp, Milliseconds{});
}
void SquadronWarSeasonLadderEntry::Visit(Fields& v) {
    v("movementState", movementState, BackendEnum<MovementState>{});
    v("squadronInfo", basicInfo);
    v("warWins", warWins);
    v("warTargets", warTargets);
    v("warPointsSum", warPointsSum);
}
void SquadronWarSeasonLadder::Visit(Fields& v) {
    v("divisionId", divisionId);
    v("bucketNumber", bucketNumber);
    v("ownPoints", ownPoints);
    v("entries", entries);
}

// Ids of 0 or below match nobody, so an entry whose id was never filled cannot be found by asking
// for 0. The pointer leads into members and is good only until that vector changes or Parse
// replaces it.
const SquadronMemberInfo* SquadronInfo::FindMember(int64_t i_PlayerId) const {
    if (!members || i_PlayerId <= 0) return nullptr;
    for (const SquadronMemberInfo& member : *members)
        if (member.player.playerId == i_PlayerId) return &member;
    return nullptr;
}
// None covers three cases alike: the list is absent, the player is not in it, or he is listed
// without a role.
SquadronRole SquadronInfo::RoleOf(int64_t i_PlayerId) const {
    const SquadronMemberInfo* member = FindMember(i_PlayerId);
    return member ? member->role : SquadronRole::None;
}
// With c_MaxColeaders at 2, one co-leader gives false, two or more give true. An absent list gives
// false too, so false does not prove that there is room.
bool SquadronInfo::IsColeaderLimitReached() const {
    if (!members) return false;
    auto isColeader = [](const SquadronMemberInfo& i_Member) { return i_Member.role == SquadronRole::CoLeader; };
    return std::count_if(members->begin(), members->end(), isColeader) >= c_MaxColeaders;
}

namespace {
struct Parts { // what both directions share; the request's flag lies in an object of its own
    // A reference, so that reading through Parts fills the caller's SquadronInfo directly.
    SquadronInfo& info;
    void Visit(Fields& v) {
        v("basicInfo", info.basicInfo);
        v("members", info.members);
        v("chestFullInfo", info.chestInfo);
        v("joinRequests", info.joinRequests);
        v("warLadder", info.seasonLadder);
        v("nextWarMs", info.nextWar, Milliseconds{});
    }
};
} // namespace
// Starts from a blank record, so a part that the new JSON lacks does not survive from an earlier
// Parse.
void SquadronInfo::Parse(const Json& i_Json) {
    *this = {};
    Parts parts{*this};
    ReadJson(i_Json, parts);
    bRequestSent = i_Json["closedInfo"]["requestSent"].AsBool();
    bFull = i_Json["full"].AsBool();
}
Json SquadronInfo::ToJson() const {
    // The cast is needed because Visit takes its fields as non-const for the sake of reading.
    Json json = engine::ToJson(Parts{const_cast<SquadronInfo&>(*this)}); // writing changes nothing
    json.Set("closedInfo", Json::Object({{"requestSent", bRequestSent}}));
    // Written only when true, while requestSent goes out either way.
    if (bFull) json.Set("full", true);
    return json;
}

} // namespace game
