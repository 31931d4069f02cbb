// What the scheduler can run without a feature of its own.
#pragma once

#include "game/records/reward.h"
#include "game/requests/scheduler.h"

namespace game {

struct ScheduledCustomActionResult {};
class ScheduledCustomActionRequest : public ScheduledRequestBase<ScheduledCustomActionResult> {
public:
    explicit ScheduledCustomActionRequest(std::function<void()> i_Function) : m_Function(std::move(i_Function)) {}

protected:
    Routine Execution() override;

private:
    std::function<void()> m_Function;
};

struct ScheduledCustomRoutineResult {};
class ScheduledCustomRoutineRequest : public ScheduledRequestBase<ScheduledCustomRoutineResult> {
public:
    explicit ScheduledCustomRoutineRequest(std::function<Routine()> i_Routine) : m_Routine(std::move(i_Routine)) {}

protected:
    Routine Execution() override;

private:
    std::function<Routine()> m_Routine;
};

// Waits for its turn with rewards that are granted already; whoever shows them does so in the callback.
struct ScheduledPendingRewardsResult {
    std::vector<std::shared_ptr<const Reward>> rewards;
};
class ScheduledPendingRewardsRequest : public ScheduledRequestBase<ScheduledPendingRewardsResult> {
public:
    std::vector<std::shared_ptr<const Reward>> rewards;

protected:
    Routine Execution() override;
};

} // namespace game
