/*
 * Ties the request for a rating to its stored names and joins three parallel lists into rewards.
 */
#include "game/titledata/profile/rate_us.h"

#include "game/records/stored_forms.h"

namespace game {

void RateUsConfig::Visit(Fields& v) {
    v("mLvl", minLevel);
    v("pIT", popupIntervalTime);
    v("rewardTypes", m_RewardTypes, Piped{});
    v("rewardIds", m_RewardIds, Piped{});
    v("rewardAmounts", m_RewardAmounts, Piped{});
}
std::vector<Reward> RateUsConfig::GetRewards() const {
    std::vector<Reward> rewards;
    // The shortest list sets the bound: sizes 3, 3 and 2 give at most 2 rewards.
    for (size_t i = 0; i < std::min({m_RewardTypes.size(), m_RewardIds.size(), m_RewardAmounts.size()}); ++i) {
        Reward::Type type{};
        // A place with an unknown type or no positive amount is skipped whole, so the others still
        // match up.
        if (!FromExactName(m_RewardTypes[i], type) || m_RewardAmounts[i] <= 0) continue;
        rewards.emplace_back(type == Reward::Type::Currency ? ToLower(m_RewardIds[i]) : m_RewardIds[i], type,
                             m_RewardAmounts[i]);
    }
    return rewards;
}

} // namespace game

template struct framework::Document<game::PTD_RateUsConfig>;
