/*
 * Asks the backend for the player's activities while he is in this state, once they are due. Two
 * events, an opened feature and a new highest tier, only call MakeDue; OnStateStep finds out later
 * that something is due, queues the request, and hands the result back to the same activities. An
 * event that comes during the wait after a request is therefore answered only when that wait is
 * over.
 */
#include "game/menu/flow/refresh_activities.h"

#include "engine/time/clock.h"
#include "game/common/game_time.h"
#include "game/economy/features.h"
#include "game/economy/tiers.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/requests/functions.h"
#include "game/requests/scheduled_requests.h"

namespace game {

static constexpr Feature c_Features[] = {Feature::BattlePass, Feature::MilestoneEvents, Feature::Squadrons};

void FsmStateDecorator_RefreshActivities::OnStateEnter() {
    auto makeDue = [](const auto&...) { ApplicationContext::userMain()->activities().MakeDue(); };
    m_WhileHere.To(FeaturesFlagsUtility::onOpenedEvent(), makeDue);
    m_WhileHere.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), makeDue); // other tasks, other rewards
}
void FsmStateDecorator_RefreshActivities::OnStateExit() {
    m_WhileHere.Stop();
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_RefreshActivities::OnStateStep(float) {
    if (Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + 1;
    Activities& activities = ApplicationContext::userMain()->activities();
    if (!activities.IsDue(GameTime::utcNowMain()) || !FeaturesFlagsUtility::IsGroupEnabled(c_Features)) return;
    constexpr double c_Patience = 60; // s; whoever has cancelled is not asked again at once
    // Comes on top of the one second set above: a request queued at 100 s puts the next look at
    // 161 s, whether it succeeds, fails or is cancelled.
    m_NextLook += c_Patience;
    auto request = std::make_shared<ScheduledCloudScriptRequest<ActivitiesRefreshResult>>(
        PlayFabHandlers::Main::ActivitiesRefresh, Json::Object({{"firstRefresh", !activities.bKnown()}}));
    request->requestName = "RefreshActivities";
    request->successCallback = [](const ActivitiesRefreshResult& i_Result) {
        ApplicationContext::userMain()->activities().Take(i_Result);
    };
    Queue(request);
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_RefreshActivities>;
