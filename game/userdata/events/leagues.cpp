/*
 * Binds the seasons of the leagues and their claimed rewards to stored keys, and tells whether a
 * reward of a season was claimed.
 */
#include "game/userdata/events/leagues.h"

namespace game {

void PUD_ClaimedReward::Visit(Fields& v) {
    v("id", id);
    v("claimed", bClaimed);
}
// An entry alone is not enough, its flag must be set too. Of {"a", false} and {"a", true} the
// second makes "a" claimed.
bool PUD_LeaguesSeason::IsClaimed(std::string_view i_RewardId) const {
    return std::any_of(rewards.begin(), rewards.end(), [&](const PUD_ClaimedReward& i_Reward) {
        return i_Reward.id == i_RewardId && i_Reward.bClaimed;
    });
}
void PUD_LeaguesSeason::End::Aircraft::Visit(Fields& v) {
    v("id", id);
    v("oldTrophies", oldTrophies);
    v("newTrophies", newTrophies);
}
void PUD_LeaguesSeason::End::Visit(Fields& v) {
    v("rankTrophies", rankTrophies);
    v("fame", fame);
    v("aircrafts", aircrafts);
    v("rewards", rewards);
}
void PUD_LeaguesSeason::Visit(Fields& v) {
    v("id", id);
    v("ended", bEnded);
    v("settled", bSettled);
    v("finalLeaderboardPlace", finalLeaderboardPlace);
    v("score", score);
    v("highestScore", highestScore);
    // The claims of this season only; PUD_TrophiesRewards keeps its own in another document.
    v("accountTrophiesRewards", rewards);
    v("end", end);
}

} // namespace game

template struct framework::Document<game::PUD_LeaguesSeasons>;
template struct framework::Document<game::PUD_TrophiesRewards>;
