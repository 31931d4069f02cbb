// This document says when a player is asked whether he likes the game, and how he is thanked for his answer.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct RateUsConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t minLevel = 0;
    int32_t popupIntervalTime = 0; // s, until one who gave no answer is asked again
    std::vector<Reward> GetRewards() const;
    void Visit(Fields& v);

private:
    std::vector<std::string> m_RewardTypes, m_RewardIds; // three lists, of which the same places belong together
    std::vector<int32_t> m_RewardAmounts;
};
struct PTD_RateUsConfig final : TitleSettings<RateUsConfig> {
    static constexpr const char* c_Key = "RateUsConfig";
};

} // namespace game
