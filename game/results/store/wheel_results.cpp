/*
 * Reads the spins of the wheel from JSON, and can pour the rewards of all of them into one list.
 */
#include "game/results/store/wheel_results.h"

namespace game {

void SpinResultEntry::Visit(Fields& v) {
    v("spinIndex", spinIndex);
    v("rewardIndex", wheelRewardIndex);
    v("grantedRewards", grantedRewards);
    v("specialGrantedRewards", specialGrantedRewards);
}
void SpinsResult::Visit(Fields& v) {
    v("results", entries);
    v("data", wheelEvent);
}
std::vector<Reward> SpinsResult::AllRewards() const {
    // Keeps the order of the spins, and within a spin puts the granted rewards before the special
    // ones.
    std::vector<Reward> all;
    for (const SpinResultEntry& entry : entries)
        for (const auto* rewards : {&entry.grantedRewards, &entry.specialGrantedRewards})
            all.insert(all.end(), rewards->begin(), rewards->end());
    return all;
}

} // namespace game
