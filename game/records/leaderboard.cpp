/*
 * Reads and writes the rows of a table. The table and the squadron list their fields once for both
 * directions, while an entry has a Parse and a ToJson of its own, so that its squadron can be left
 * out.
 */
#include "game/records/leaderboard.h"

#include "engine/json/json_fields.h"

#include <algorithm>

namespace game {

void LeaderboardSquadronInfo::Visit(Fields& v) {
    v("id", id);
    v("name", name);
    v("badgeId", badgeId);
}
void LeaderboardEntry::Parse(const Json& i_Json) {
    *this = {};
    // Anything below -1 counts as no place as well: -5 becomes -1.
    place = std::max(i_Json["place"].AsInt(), -1);
    score = i_Json["score"].AsInt();
    player.Parse(i_Json["playerInfo"]);
    if (i_Json["squadronInfo"].IsObject()) squadronInfo = FromJson<LeaderboardSquadronInfo>(i_Json["squadronInfo"]);
}
Json LeaderboardEntry::ToJson() const {
    Json json = Json::Object({{"place", place}, {"score", score}, {"playerInfo", player.ToJson()}});
    if (squadronInfo.IsValid())
        json.Set("squadronInfo", engine::ToJson(squadronInfo)); // one without an id is squadron 0
    return json;
}
void Leaderboard::Visit(Fields& v) {
    v("entries", entries);
    v("myPlayerEntry", myPlayerEntry);
}

} // namespace game
