// The player's side of the leagues: one record for each season in which he took part, and what he has claimed on the road.
#pragma once

#include "game/records/reward.h"
#include "game/userdata/entry.h"

namespace game {

struct PUD_ClaimedReward {
    std::string id;
    bool bClaimed = false;
    void Visit(Fields& v);
    bool operator==(const PUD_ClaimedReward&) const = default;
};

struct PUD_LeaguesSeason {
    struct End { // what it brought: shown once, perhaps by the next start of the game
        struct Aircraft {
            std::string id;
            int32_t oldTrophies = 0, newTrophies = 0;
            int32_t fame() const { return oldTrophies - newTrophies; }
            void Visit(Fields& v);
            bool operator==(const Aircraft&) const = default;
        };
        int32_t rankTrophies = 0; // by which his rank went until then
        int32_t fame = 0;
        std::vector<Aircraft> aircrafts; // that gave trophies for it, the most first
        std::vector<Reward> rewards;
        void Visit(Fields& v);
        bool operator==(const End&) const = default;
    };
    std::string id;
    bool bEnded = false;
    bool bSettled = false; // its trophies have become fame; it may go on after that, when the clock was wrong
    int32_t finalLeaderboardPlace = 0; // 0: too few matches for one
    int32_t score = 0;                 // trophies of his victories in this season: what it is won by
    int32_t highestScore = 0; // the most trophies held after a match of it: the road asks for them. 0: no match yet
    std::vector<PUD_ClaimedReward> rewards;
    std::optional<End> end; // of the last one that has ended
    bool IsClaimed(std::string_view i_RewardId) const;
    void Visit(Fields& v);
    bool operator==(const PUD_LeaguesSeason&) const = default;
};
struct PUD_LeaguesSeasons final : UserList<PUD_LeaguesSeason> {
    static constexpr const char* c_Key = "LeagueSeasons";
};

// The rewards of the road that come once for ever.
struct PUD_TrophiesRewards final : UserList<PUD_ClaimedReward> {
    static constexpr const char* c_Key = "AccountTrophiesRewards";
};

} // namespace game
