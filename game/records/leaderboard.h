// A table: who is ahead of whom, in the order in which the backend sends it.
#pragma once

#include "game/records/player_info.h"

#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct LeaderboardSquadronInfo {
    int32_t id = -1; // none
    std::string name, badgeId;
    bool IsValid() const { return id != -1; }
    void Visit(Fields& v);
    bool operator==(const LeaderboardSquadronInfo& i_Other) const { return id == i_Other.id; }
};
struct LeaderboardEntry {
    int32_t place = 0; // from 1; -1: in no place
    int32_t score = 0;
    PlayerInfo player;
    LeaderboardSquadronInfo squadronInfo;
    bool IsNull() const { return *this == LeaderboardEntry(); }
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const LeaderboardEntry&) const = default;
};
struct Leaderboard {
    std::vector<LeaderboardEntry> entries;
    LeaderboardEntry myPlayerEntry; // also where it lies outside the asked places
    void Visit(Fields& v);
};

} // namespace game
