/*
 * Turns stored or derived squadrons into the structures that the game's pages read, and decides
 * how much the asking player sees. Whole is the centre: it joins Basic and Members, then either
 * cuts the members down for a stranger or adds requests and registered parts for a member. Player
 * fills in one person or pilot and is used for members and for applicants alike. Now reads a
 * squadron again after a change and passes it through Whole.
 */
#include "backend/squadrons/show.h"

#include "backend/squadrons/lobbies.h"
#include "backend/standings/people.h"

#include <algorithm>

namespace backend {

using namespace game;

// Made on first use, so a Part in another source can register while statics are still being set
// up, whichever source comes first.
static std::vector<Show::Part::Add>& Parts() {
    static std::vector<Show::Part::Add> parts;
    return parts;
}
Show::Part::Part(Add i_Add) {
    Parts().push_back(i_Add);
}

PlayerInfo Show::Player(int64_t i_Player, Call& call) {
    PlayerInfo info;
    if (i_Player >= Population::c_FirstPublisherId) {
        info.Parse(call.pilotTables.InfoOf(i_Player - Population::c_FirstPublisherId, call.now));
        return info;
    }
    // Who has left, or only asks to come in, is no comrade. Who flies is here, though his game asks for nothing meanwhile.
    call.player.database().Each(
        "SELECT COALESCE(MAX(m.seen, (SELECT COALESCE(MAX(CASE b.reported WHEN 0 THEN ?3 ELSE b.until END), 0) FROM "
        "battle AS b WHERE b.account = a.id AND b.began > ?3 - ?4)), -1), " PEOPLE_COLUMNS
        " FROM account AS a JOIN person AS p ON p.account = a.id LEFT JOIN member AS m ON m.player = a.publisher "
        "AND m.squadron = (SELECT squadron FROM member WHERE account = ?2) WHERE a.publisher = ?1",
        [&](const Database::Row& i_Row) {
            // Column 0 is when he was last seen, so the person's columns start at 1. It is -1 when
            // he is not in the asking player's squadron, which includes the case that the asker
            // has none. A battle not yet reported that began less than c_Flight ago counts as seen
            // now.
            info = People::Read(i_Row, 1).player;
            const int64_t seen = i_Row.Int(0);
            if (seen < 0) info = People::ForStrangers(info);
            // The later of both times wins, so a sighting never makes him look longer gone than
            // his own record says. At 0 nothing is known and the record stays.
            if (seen > 0)
                info.lastActivity = std::max(info.lastActivity.value_or(DateTime::Epoch()),
                                             DateTime::Epoch() + TimeSpan::FromSeconds(seen));
        },
        i_Player, call.player.id(), call.now.unixSeconds(), Lobbies::c_Flight);
    return info;
}

SquadronBasicInfo Show::Basic(const Squadron& i_Squadron) {
    const SquadronConfig& config = i_Squadron.config;
    return {.id = i_Squadron.id,
            .name = config.name,
            .description = config.description,
            .countryCode = config.countryCode,
            .requiredTrophies = config.requiredTrophies,
            .type = config.type,
            .badgeId = config.badgeId,
            .membersAmount = int32_t(i_Squadron.members.size()),
            .trophiesAmount = i_Squadron.trophies,
            .divisionId = i_Squadron.division};
}
std::vector<SquadronMemberInfo> Show::Members(const Squadron& i_Squadron, Call& call) {
    std::vector<SquadronMemberInfo> members;
    for (const Member& member : i_Squadron.members) members.push_back({Player(member.player, call), member.role});
    // Sorted by the trophies just looked up; equals keep the squadron's order.
    std::stable_sort(members.begin(), members.end(), [](const SquadronMemberInfo& a, const SquadronMemberInfo& b) {
        return a.player.trophies > b.player.trophies;
    });
    return members;
}

std::vector<SquadronJoinRequest> Show::Requests(const Squadron& i_Squadron, Call& call) {
    std::vector<SquadronJoinRequest> requests;
    call.player.database().Each(
        "SELECT a.publisher, q.sent FROM application AS q JOIN account AS a ON a.id = q.account WHERE q.squadron = ? "
        "ORDER BY q.sent",
        [&](const Database::Row& i_Row) {
            requests.push_back({{.playerId = i_Row.Int(0)}, DateTime::Epoch() + TimeSpan::FromSeconds(i_Row.Int(1))});
        },
        i_Squadron.id);
    // Done after the query has ended, as Player asks the same database again. Applicants are not
    // in the asker's squadron, so they are shown as strangers.
    for (SquadronJoinRequest& request : requests) request.playerInfo = Player(request.playerInfo.playerId, call);
    return requests;
}

SquadronInfo Show::Whole(const Squadron& i_Squadron, Call& call) {
    SquadronInfo info;
    info.basicInfo = Basic(i_Squadron);
    info.members = Members(i_Squadron, call);
    const int64_t me = Squadrons::PlayerId(call);
    const Member* member = i_Squadron.Find(me);
    // A stranger leaves here, before requests and parts are added. He gets a reduced view of the
    // members, and learns whether he has already applied and whether there is room.
    if (!member) {
        for (SquadronMemberInfo& stranger : *info.members) stranger.player = People::ForStrangers(stranger.player);
        info.bRequestSent =
            call.player.database()
                .Int("SELECT 1 FROM application WHERE account = ? AND squadron = ?", call.player.id(), i_Squadron.id)
                .has_value();
        info.bFull = !i_Squadron.HasRoom(call);
        return info;
    }
    // Ordinary members get no list of requests.
    if (member->IsLeading()) info.joinRequests = Requests(i_Squadron, call);
    // Parts come last and find basic info and members already filled in.
    for (Part::Add add : Parts()) add(i_Squadron, info, call);
    return info;
}
Json Show::Now(int32_t i_Squadron, Call& call) {
    const auto squadron = Squadrons::Find(call.player.database(), i_Squadron);
    return squadron ? Whole(*squadron, call).ToJson() : Json();
}

} // namespace backend
