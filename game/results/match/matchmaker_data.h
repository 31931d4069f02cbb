// AwsMatchmakerData says who meets whom in a match, as whoever brought the players together tells the server that is to
// lead it.
//
//   AwsMatchmakerData data = AwsMatchmakerData::Build(gameSession.matchmakerData);
//   for (const AwsTeam& team : data.teams) command->m_TeamDescriptors.push_back(BuildTeam(team));
#pragma once

#include "game/results/match/matchmaking_players.h"

namespace game {

struct AwsTeam {
    std::string name;
    std::vector<MmHuman> players;
};

struct AwsMatchmakerData {
    std::string matchId;
    std::vector<AwsTeam> teams;

    // Text that is none gives an empty one. Nobody plays twice: the first place counts.
    static AwsMatchmakerData Build(const std::string& i_Text);
    std::string Write() const;

    const AwsTeam* GetFirstNotEmptyTeam() const; // or none
    int AllPlayerCount() const;
    const MmHuman* GetPlayerById(std::string_view i_PlayerId) const; // or none
    bool HasPlayer(std::string_view i_PlayerId) const { return GetPlayerById(i_PlayerId) != nullptr; }
    const MmSegments* GetSegments() const; // of the first player, whose title data and mode count; or none
};
TeamDescriptor BuildTeam(const AwsTeam& i_Team);

} // namespace game
