/*
 * Asks the server for the player's activities when they are due, in two ways: FetchActivities
 * sends a silent request and waits briefly for it, while the decorator looks once a second during
 * its state and queues a request in the scheduler. Both share IsRefreshDue and hand the answer to
 * the player's Activities.
 */
#include "game/menu/base/refresh_activities.h"

#include "engine/time/clock.h"
#include "game/common/game_time.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/requests/functions/events.h"
#include "game/requests/scheduled_requests.h"
#include "game/userdata/squadrons/squadron.h"

namespace game {

static constexpr Feature c_Features[] = {Feature::BattlePass, Feature::MilestoneEvents, Feature::Squadrons,
                                         Feature::SkillTrees, Feature::DailyTasks};

// Whoever comes into another squadron comes into its war. It may happen while he is in a match, so nobody listens for it.
static int32_t s_AskedAsMemberOf = SquadronId::invalidId;
// More than a question: it also notes the squadron and may mark the activities as due, so a change
// is noticed by whichever caller comes first.
static bool IsRefreshDue() {
    Activities& activities = ApplicationContext::userMain()->activities();
    const int32_t squadron = GamePlayFab::Get<PUD_CurrentSquadron>()->squadronId;
    // With 7 noted and 9 found, 9 is stored and the activities become due; the next call finds 9
    // on both sides and leaves them alone.
    if (std::exchange(s_AskedAsMemberOf, squadron) != squadron) activities.MakeDue();
    return activities.IsDue(GameTime::utcNowMain()) && FeaturesFlagsUtility::IsGroupEnabled(c_Features);
}
static Json ParametersOfRefresh() {
    return Json::Object({{"firstRefresh", !ApplicationContext::userMain()->activities().bKnown()}});
}

// Returns when the answer is there or after five seconds, whichever comes first, so a slow server
// can't hold up the caller for longer.
Routine FetchActivities() {
    if (!IsRefreshDue()) co_return;
    constexpr double c_Patience = 5; // s
    // Shared with the callback, because a late answer writes to it after this routine has ended.
    auto bAnswered = std::make_shared<bool>(false);
    const RequestPtr request = RequestBuilderHelper::BuildSilentRequest<ActivitiesRefreshResult>(
        PlayFabHandlers::Main::ActivitiesRefresh, ParametersOfRefresh(), [bAnswered](IRequest& i_Request) {
            *bAnswered = true;
            // The flag is set before this test, so an answer without a usable result ends the
            // waiting too.
            if (const auto result = ResponseUtils::GetResult<ActivitiesRefreshResult>(i_Request))
                ApplicationContext::userMain()->activities().Take(*result);
        });
    ExecuteAndKeep(request); // a late answer counts, too: it may have brought rewards
    for (const double end = Clock::realtime() + c_Patience; !*bAnswered && Clock::realtime() < end;)
        co_await NextFrame{};
}

void FsmStateDecorator_RefreshActivities::OnStateEnter() {
    auto makeDue = [](const auto&...) { ApplicationContext::userMain()->activities().MakeDue(); };
    m_WhileHere.To(FeaturesFlagsUtility::onOpenedEvent(), makeDue);
    m_WhileHere.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), makeDue); // other tasks, other rewards
    // Only clears the waiting time; the next step then calls IsRefreshDue, which finds the new
    // squadron and marks the activities as due.
    m_WhileHere.To(GamePlayFab::Get<PUD_CurrentSquadron>()->onChangedEvent(), [this](const auto&...) {
        m_NextLook = 0; // he may have asked a moment ago, as member of another one
    });
}
void FsmStateDecorator_RefreshActivities::OnStateExit() {
    m_WhileHere.Stop();
    // The base cancels the queued request, which would otherwise outlast the state.
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_RefreshActivities::OnStateStep(float) {
    if (Clock::realtime() < m_NextLook) return;
    // Set before the check, so the rules are asked about once a second and not in each frame.
    m_NextLook = Clock::realtime() + 1;
    if (!IsRefreshDue()) return;
    constexpr double c_Patience = 60; // s; whoever has cancelled is not asked again at once
    // Added to the second above: a request queued at 100 s puts the next look at 161 s.
    m_NextLook += c_Patience;
    auto request = std::make_shared<ScheduledCloudScriptRequest<ActivitiesRefreshResult>>(
        PlayFabHandlers::Main::ActivitiesRefresh, ParametersOfRefresh());
    request->requestName = "RefreshActivities";
    // Captures nothing of the decorator, so it doesn't depend on its lifetime.
    request->successCallback = [](const ActivitiesRefreshResult& i_Result) {
        ApplicationContext::userMain()->activities().Take(i_Result);
    };
    Queue(request);
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_RefreshActivities>;
