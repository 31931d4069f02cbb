/*
 * Queues celebrations for new tiers and new aircraft while a menu state is active. Both decorators
 * check on entry, listen for further news, and hand a routine to the scheduler through Schedule;
 * on exit they cancel the request and stop listening. The routines look up what to celebrate only
 * when they run, so one request can cover several tiers or aircraft.
 */
#include "game/menu/home/new_aircraft_decorators.h"

#include "game/economy/hangar/tiers.h"
#include "game/menu/aircraft/unlocked_aircraft_screen.h"
#include "game/menu/aircraft/unlocked_tier_screen.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/player/novelties.h"
#include "game/requests/scheduled_requests.h"

namespace game {

// Cancels what the handle held before pushing anew, so news in quick succession does not pile up
// requests for the same celebration.
static void Schedule(const char* i_Name, Routine (*i_Routine)(), ScheduledRequestHandle& io_Handle) {
    io_Handle.Cancel();
    auto request = std::make_shared<ScheduledCustomRoutineRequest>(i_Routine);
    request->requestName = i_Name;
    request->timestamp = DateTime::Min();
    io_Handle = RequestsScheduler::PushRequestMain(request);
}

// --- tiers ---

static Routine ShowUnlockedTiers() {
    AircraftTierUtility::PlayerPref_ConsumeNewUnlockedTier();
    // Goes on only while the tier rises. If tier 2 was shown and is still the one to reward, 2 > 2
    // ends the loop instead of showing it for ever; a -1 at the start ends it at once.
    for (int last = -1, tier = AircraftTierUtility::GetTierToReward(); tier > last;
         last = tier, tier = AircraftTierUtility::GetTierToReward()) {
        Routine celebration = UIContent_UnlockedTier::Celebrate(tier);
        co_await std::move(celebration);
    }
}
void FsmStateDecorator_TierUnlocked::CheckUnlockedTier() {
    // Tiers count from 0 here, and a negative number means that there is nothing to reward.
    if (AircraftTierUtility::GetTierToReward() >= 0) Schedule("ShowUnlockedTier", &ShowUnlockedTiers, m_RequestHandle);
}
void FsmStateDecorator_TierUnlocked::OnStateEnter() {
    CheckUnlockedTier();
    m_WhileHere.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(),
                   [this](const auto&...) { CheckUnlockedTier(); });
}
void FsmStateDecorator_TierUnlocked::OnStateExit() {
    m_RequestHandle.Cancel();
    m_WhileHere.Stop();
}

// --- aircraft ---

static Routine ShowUnlockedAircraft() {
    for (std::string id = NewAircrafts::NextToCelebrate(); !id.empty(); id = NewAircrafts::NextToCelebrate()) {
        // Marked before the check and before the screen. The loop asks for the next one each time,
        // and a skipped aircraft that stayed unmarked could come back without end.
        NewAircrafts::Celebrated(id);
        const auto user = ApplicationContext::userMain();
        // Time may pass between the news and this turn, so ownership and slot are looked up now.
        // An aircraft that is gone or already has a slot is passed over in silence.
        if (!user->IsOwnedAircraft(id) || user->hangar().GetSlotIdByAircraft(id))
            continue; // he has put it there himself
        Routine celebration = UIContent_UnlockedAircraft::Celebrate(id);
        co_await std::move(celebration);
    }
}
void FsmStateDecorator_UnlockedAircraft::ScheduleRequest() {
    Schedule("ShowUnlockedAircraft", &ShowUnlockedAircraft, m_RequestHandle);
}
void FsmStateDecorator_UnlockedAircraft::OnStateEnter() {
    if (!NewAircrafts::NextToCelebrate().empty()) ScheduleRequest();
    // Schedules without looking first: if nothing is left to celebrate, the routine ends at its
    // first question.
    m_WhileHere.To(ApplicationContext::userMain()->hangar().onInactiveAircraftAddedEvent(),
                   [this](const std::string&) { ScheduleRequest(); });
}
void FsmStateDecorator_UnlockedAircraft::OnStateExit() {
    m_RequestHandle.Cancel();
    m_WhileHere.Stop();
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_TierUnlocked>;
template struct engine::Class<game::FsmStateDecorator_UnlockedAircraft>;
