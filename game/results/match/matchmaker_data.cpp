/*
 * Turns the text about a match into teams of players and back, and answers questions about them.
 * Build reads each entry through MmHuman::Parse and drops repeated ids as it goes; Write takes
 * MmHuman::ToJson and changes its attributes to the form a match server gets. The lookups walk the
 * teams in their order, and BuildTeam makes competitors of one team.
 */
#include "game/results/match/matchmaker_data.h"

#include "engine/json/json.h"

namespace game {

AwsMatchmakerData AwsMatchmakerData::Build(const std::string& i_Text) {
    AwsMatchmakerData data;
    Json json;
    if (!Json::TryParse(i_Text, json)) return data;
    data.matchId = json["matchId"].AsText();
    for (const Json& element : json["teams"].elements()) {
        if (!element.IsObject()) continue;
        AwsTeam team{element["name"].AsText(), {}};
        for (const Json& entry : element["players"].elements()) {
            MmHuman player;
            player.Parse(entry);
            // The team being read is not in data yet, so HasPlayer cannot see it and it has to be
            // searched on its own.
            const bool bHere = std::any_of(team.players.begin(), team.players.end(),
                                           [&](const MmHuman& other) { return other.playerId == player.playerId; });
            // Entries without an id are all kept, as two empty ids do not show the same person: A,
            // A, "", "" leaves A and both nameless ones.
            if (player.playerId.empty() || !(bHere || data.HasPlayer(player.playerId)))
                team.players.push_back(std::move(player));
        }
        // A team goes in even if nobody is left in it, so callers cannot count on players.front().
        data.teams.push_back(std::move(team));
    }
    return data;
}

std::string AwsMatchmakerData::Write() const {
    Json all = Json::Array();
    for (const AwsTeam& team : teams) {
        Json players = Json::Array();
        for (const MmHuman& player : team.players) {
            const Json human = player.ToJson();
            Json attributes = Json::Object();
            // ToJson gives each attribute exactly one member, named after its type, so front()
            // finds the value: {"N": 3} becomes {"valueAttribute": 3}.
            for (const auto& [name, attribute] : human["PlayerAttributes"].members())
                attributes.Set(name, Json::Object({{"valueAttribute", attribute.members().front().second}}));
            players.Append(Json::Object({{"playerId", human["PlayerId"]}, {"attributes", attributes}}));
        }
        all.Append(Json::Object({{"name", team.name}, {"players", players}}));
    }
    return Json::Object({{"matchId", matchId}, {"teams", all}}).Write();
}

const AwsTeam* AwsMatchmakerData::GetFirstNotEmptyTeam() const {
    auto found = std::find_if(teams.begin(), teams.end(), [](const AwsTeam& team) { return !team.players.empty(); });
    return found == teams.end() ? nullptr : &*found;
}
int AwsMatchmakerData::AllPlayerCount() const {
    int count = 0;
    for (const AwsTeam& team : teams) count += int(team.players.size());
    return count;
}
// The pointer leads into teams and holds only until teams or their players change. An empty id
// finds nobody, though Build may have kept players without one.
const MmHuman* AwsMatchmakerData::GetPlayerById(std::string_view i_PlayerId) const {
    if (i_PlayerId.empty()) return nullptr;
    for (const AwsTeam& team : teams)
        for (const MmHuman& player : team.players)
            if (player.playerId == i_PlayerId) return &player;
    return nullptr;
}
const MmSegments* AwsMatchmakerData::GetSegments() const {
    const AwsTeam* team = GetFirstNotEmptyTeam();
    return team ? &team->players.front().segments : nullptr;
}

TeamDescriptor BuildTeam(const AwsTeam& i_Team) {
    TeamDescriptor team{.teamName = i_Team.name, .competitors = {}};
    for (const MmHuman& player : i_Team.players) team.competitors.push_back(BuildCompetitor(player));
    return team;
}

} // namespace game
