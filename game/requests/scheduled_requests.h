// The scheduler can run these requests without a feature of their own.
#pragma once

#include "game/records/reward.h"
#include "game/requests/request_builder.h"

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

// A function of the backend in its turn: offers, daily tasks, what finished matches brought.
//
//   auto request = std::make_shared<ScheduledCloudScriptRequest<GetOffersResult>>(PlayFabHandlers::Main::GetOffers);
//
// Where a result says bContinue there is more, and all answers become one by its CombineTo; those that came before a failure
// count.
template <class T>
class ScheduledCloudScriptRequest : public ScheduledRequestBase<T> {
public:
    explicit ScheduledCloudScriptRequest(const CloudScriptFunctionKey& i_Function,
                                         const Json& i_Parameters = Json::Object())
        : m_Function(i_Function), m_Parameters(i_Parameters.Clone()) {}
    std::function<bool()> isWanted; // asked when its turn has come; no: nothing is called, and nobody hears of it
    bool bSilent = false;           // a failure is told to the caller, not to the player

protected:
    Routine Execution() override {
        if (isWanted && !isWanted()) co_return;
        std::optional<T> all;
        bool bContinue = true;
        while (bContinue) {
            // A request asks again under the same id: what was granted with an answer that got lost is still heard of.
            engine::Answer<std::shared_ptr<const T>> answer;
            const RequestPtr request = RequestBuilderHelper::BuildRequest<T>(
                m_Function, m_Parameters,
                {.bShowIndicator = !bSilent, .bHandleFailure = !bSilent, .bPauseScheduler = true},
                [answer](IRequest& i_Request) { answer(ResponseUtils::GetResult<T>(i_Request)); });
            request->Execute();
            co_await answer;
            const std::shared_ptr<const T> result = answer.value();
            bContinue = false;
            if constexpr (requires { result->bContinue; }) bContinue = result && result->bContinue;
            if (result && all)
                all->CombineTo(*result);
            else if (result)
                all = *result;
        }
        if (all)
            this->CompleteWithSuccess(*all);
        else
            this->CompleteWithFail();
    }

private:
    CloudScriptFunctionKey m_Function;
    Json m_Parameters;
};

} // namespace game
