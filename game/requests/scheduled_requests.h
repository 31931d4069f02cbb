// What the scheduler can run without a feature of its own.
#pragma once

#include "game/records/reward.h"
#include "game/requests/execution_layer.h"
#include "game/results/cloudscript_result.h"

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
    explicit ScheduledCloudScriptRequest(std::string i_Function, const Json& i_Parameters = Json::Object())
        : m_Function(std::move(i_Function)), m_Parameters(i_Parameters.Clone()) {}
    CloudScriptExecutionLayer::Options options;

protected:
    Routine Execution() override {
        std::optional<T> all;
        bool bContinue = true;
        while (bContinue) {
            engine::Answer<Json> answer;
            CloudScriptExecutionLayer::ExecuteMain(
                m_Function, m_Parameters, [answer](const Json& i_Result) { answer(i_Result); },
                [answer](const CloudScriptError&) { answer(Json()); }, options);
            co_await answer;
            std::optional<T> result = CloudScriptResult::Build<T>(answer.value());
            bContinue = false;
            if constexpr (requires { result->bContinue; }) bContinue = result && result->bContinue;
            if (result && all)
                all->CombineTo(*result);
            else if (result)
                all = std::move(result);
        }
        if (all)
            this->CompleteWithSuccess(*all);
        else
            this->CompleteWithFail();
    }

private:
    std::string m_Function;
    Json m_Parameters;
};

} // namespace game
