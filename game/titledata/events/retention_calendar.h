// A gift for each day that one comes: the steps in their order, and how long one waits between two of them.
#pragma once

#include "game/records/feature_conditions.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct RetentionCalendar {
    struct StepReward {
        int32_t step = 0; // from 0, as they stand
        Reward reward;
        void Visit(Fields& v);
    };
    std::vector<StepReward> stepRewards;
    int32_t secondsToNextClaim = 0;
    int32_t maxCompletions = -1;         // below 0: it begins anew for ever
    FeatureConditions disableConditions; // who meets them before his first gift is offered none
    void Visit(Fields& v);
};
struct PTD_RetentionCalendar final : TitleSettings<RetentionCalendar> {
    static constexpr const char* c_Key = "RetentionCalendar";
};

} // namespace game
