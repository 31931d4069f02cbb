/*
 * Moves the dates in four title documents by the player's delay in seconds. AreIn decides from the
 * host's settings whether a document takes part. Shift works on one document in hand and does not
 * ask the settings, so its caller has to, while ShiftAll asks them itself for the loaded
 * documents.
 */
#include "game/meta/events/delayed_dates.h"

#include "engine/text/log.h"
#include "game/titledata/events/events.h"
#include "game/titledata/events/wheel.h"
#include "game/titledata/match/game_modes.h"
#include "game/userdata/events/activities_delay.h"

namespace game {

template <class T>
static void ShiftIf(ZoGamePlayFabTitleDataEntry& io_Document, int32_t i_Seconds) {
    // A document of another type fails the cast and is left as it is, so Shift can try the four
    // types in turn.
    if (auto* document = dynamic_cast<T*>(&io_Document)) document->DelayAll(i_Seconds);
}
bool DelayedDates::AreIn(std::string_view i_Key, const ClientSettings& i_Settings) {
    const ClientSettings::LiveOpsSettings& which = i_Settings.liveOpsSettings;
    // Each document has its own switch. A new one with dates has to be added here, in Shift and in
    // ShiftAll.
    return (which.bApplyActivityDelayToEvents && i_Key == PTD_Events::c_Key) ||
           (which.bApplyActivityDelayToWheelEvents && i_Key == PTD_WheelEvents::c_Key) ||
           (which.bApplyActivityDelayToFeaturedGameModes && i_Key == PTD_FeaturedGameModes::c_Key) ||
           (which.bApplyActivityDelayToGameModeVisibilities && i_Key == PTD_GameModeVisibilities::c_Key);
}
void DelayedDates::Shift(ZoGamePlayFabTitleDataEntry& io_Document, int32_t i_Seconds) {
    ShiftIf<PTD_Events>(io_Document, i_Seconds);
    ShiftIf<PTD_WheelEvents>(io_Document, i_Seconds);
    ShiftIf<PTD_FeaturedGameModes>(io_Document, i_Seconds);
    ShiftIf<PTD_GameModeVisibilities>(io_Document, i_Seconds);
}
template <class... T>
static void ShiftThose(int32_t i_Seconds) {
    // Runs once for each type in the list; void() is the arm that does nothing for a document
    // whose switch is off.
    const ClientSettings& settings = *GamePlayFab::Get<PTD_ClientSettings>();
    ((DelayedDates::AreIn(T::c_Key, settings) ? GamePlayFab::Get<T>()->DelayAll(i_Seconds) : void()), ...);
}
void DelayedDates::ShiftAll() {
    const int32_t seconds = GamePlayFab::Get<PUD_ActivitiesDelay>()->seconds;
    if (seconds == 0) return;
    Log::Info("What has a date comes {} seconds later for this player.", seconds);
    ShiftThose<PTD_Events, PTD_WheelEvents, PTD_FeaturedGameModes, PTD_GameModeVisibilities>(seconds);
}

} // namespace game
