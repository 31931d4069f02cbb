/*
 * Tells the player in a banner over the hangar what he has missed: a battle that broke off, an
 * invitation, or a notification. Each step of the state looks whether a line can be seen now and
 * starts at most one; the next waits until the routine in m_Showing has ended. It also describes
 * the settings row that turns notifications on and off.
 */
#include "game/menu/flow/missed_notifications.h"

#include "engine/services/services.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/events/event_popups.h"
#include "game/menu/settings/setting.h"
#include "game/player/broken_battle.h"
#include "game/publisher/notifications.h"
#include "game/requests/scheduler.h"

namespace game {

using Banner = UIContent_MilestoneEvent_Notification;

void FsmStateDecorator_MissedNotifications::OnStateEnter() {
    m_Frames = 0;
    m_bBattleBrokeOff = BrokenBattle::WasLeftBehind();
}
void FsmStateDecorator_MissedNotifications::OnStateStep(float) {
    constexpr int c_Settled = 30;
    auto* manager = NotificationManager::existing();
    // The count comes first, so it grows even while something else holds the line back. The first
    // 29 steps return here; the 30th may tell.
    if (++m_Frames < c_Settled || !manager || m_Showing.IsRunning()) return;
    // Under a popup nobody would see it, nor behind another window.
    if (!RequestsScheduler::bScheduledRequestsQueueRunningMain() || UIManager::GetVisibleContentMain<Banner>(true) ||
        Services::Get<LocalNotifications>().IsPlayerElsewhere())
        return;
    auto tell = [this](Banner::Line i_Line) { StartRoutine(Banner::Tell(std::move(i_Line)), m_Showing); };
    // One thing at a time, the broken battle first. Each is taken only here, after all the checks,
    // so nothing is used up while it could not be shown.
    if (std::exchange(m_bBattleBrokeOff, false)) {
        BrokenBattle::End();
        tell({.icon = "icon plane",
              .title = QLocalization::Get("broken_battle_title"),
              .text = QLocalization::Get("broken_battle_message"),
              .seconds = 8});
    } else if (const auto invitation = manager->TakeInvitation())
        tell({.icon = "icon plane",
              .title = invitation->title,
              .text = invitation->text,
              .seconds = 10,
              .onClick = [self = Ref<FsmStateDecorator_MissedNotifications>(this)] {
                  // The click may come when the decorator is gone, hence the test of the
                  // reference.
                  if (self) self->m_OnLobbySelectedEvent.Raise();
              }});
    else if (manager->HasMissed()) {
        const NotificationContent missed = manager->TakeMissed();
        tell({.icon = "icon clock", .title = missed.title, .text = missed.text, .seconds = 6});
    }
}
void FsmStateDecorator_MissedNotifications::OnStateExit() {
    // Asked before Stop, which ends the routine. The banner is dismissed just when this decorator
    // is showing it, so a line from elsewhere stays.
    if (m_Showing.IsRunning()) Banner::Dismiss();
    m_Showing.Stop();
}

static const SettingsRow c_Row("game",
                               {.name = "notifications",
                                .entries = &SettingsRow::OffAndOn,
                                .selected = [] { return std::string(NotificationUtility::AreOn() ? "1" : "0"); },
                                .choose = [](const std::string& i_Id) { NotificationUtility::SetOn(i_Id == "1"); }});

} // namespace game

template struct engine::Class<game::FsmStateDecorator_MissedNotifications>;
