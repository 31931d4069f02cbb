/*
 * Shows the hangar, the main menu screen and the top bar, and passes the player's choices on as
 * events of this state. What happens here without a choice, such as collecting battles or fetching
 * offers, is left to decorators added once. The screens are connected at each entry and released
 * at exit through m_WhileHere. Whoever wants an event must subscribe before the entry, because an
 * event without subscribers is not connected.
 */
#include "game/menu/flow/main_menu_hangar.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/refresh_activities.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/base/unasked.h"
#include "game/menu/events/event_news.h"
#include "game/menu/events/main_menu_tasks.h"
#include "game/menu/flow/collect_battle.h"
#include "game/menu/flow/missed_notifications.h"
#include "game/menu/flow/season_decorators.h"
#include "game/menu/flow/selected_mode.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/home/hangar_screen.h"
#include "game/menu/home/link_reward.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/home/new_aircraft_decorators.h"
#include "game/menu/home/pending_rewards.h"
#include "game/menu/squadrons/war_news.h"
#include "game/menu/store/offers.h"
#include "game/menu/store/store_purchases.h"
#include "game/menu/store/wheel_screen.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/consumables.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"

namespace game {

void MainMenu_Hangar::OnInitializeState() {
    AddDecorator<FsmStateDecorator_CollectBattle>();
    AddDecorator<FsmStateDecorator_UnseenSpins>();
    AddDecorator<FsmStateDecorator_PendingRewards>();
    AddDecorator<FsmStateDecorator_TierUnlocked>();
    AddDecorator<FsmStateDecorator_UnlockedAircraft>();
    AddDecorator<FsmStateDecorator_EventNews>();
    AddDecorator<FsmStateDecorator_MilestoneEventProgressNotification>();
    // Choosing the lobby in this decorator acts like a press on the squadron button. If there is
    // no such button, nothing happens.
    AddDecorator<FsmStateDecorator_MissedNotifications>()->onLobbySelectedEvent().Subscribe(this, [this] {
        if (const HomeButton* squadron = HomeButton::Find("squadron")) m_OnFeatureSelectedEvent.Raise(*squadron);
    });
    AddDecorator<FsmStateDecorator_DeepLinks>();
    AddDecorator<FsmStateDecorator_LeaguesStartSeasons>();
    AddDecorator<FsmStateDecorator_LeaguesCloseSeasons>();
    AddDecorator<FsmStateDecorator_LeaguesSeasonRankUpNotification>();
    AddDecorator<FsmStateDecorator_SquadronWarNews>();
    AddDecorator<FsmStateDecorator_RefreshActivities>();
    AddDecorator<FsmStateDecorator_SyncTasks>();
    AddDecorator<FsmStateDecorator_GetOffers>();
    AddDecorator<FsmStateDecorator_UpdateSelectedGameMode>();
    AddDecorator<FsmStateDecorator_Unasked>();
}
// A match that is counted here may open them.
static void ShowChestsIfOpen() {
    if (!ChestsUtility::AreChestsAccessible()) return;
    auto* chests = UIManager::GetOrLoadContentByTypeMain<UIContent_Chests>();
    // This runs at entry and again with every gain in experience, so chests that are already
    // visible or about to be are left alone.
    if (chests && chests->currentTargetState() != UIContent::TargetState::Visible) chests->ShowImmediate();
}
void MainMenu_Hangar::OnEnterState() {
    StorePurchases::PayWhatIsOpen();
    ConsumablesUtility::SetupConsumablesModule();
    // A button whose event nobody waits for does not show, so a feature that is not there has none.
    auto pass = [this](auto& i_Port, auto& i_Event) {
        // Subscribers are looked for at this moment, so one that comes later has to wait for the
        // next entry. The event is held by reference, which works because it is a member of this
        // state and the listening stops on exit. Arguments go through as they are, a slot index as
        // well as a button.
        if (i_Event.HasSubscribers()) m_WhileHere.To(i_Port, [&i_Event](auto&&... args) { i_Event.Raise(args...); });
    };
    if (auto* hangar = UIManager::GetOrLoadContentByTypeMain<UIContent_Hangar>()) {
        pass(hangar->onAirplaneSelected(), m_OnHangarSlotSelectedEvent);
        // Taken and empty slots share one event; Menu_MainMenu::OnHangarSlotSelected looks the
        // slot up again and finds out which it was.
        pass(hangar->onEmptySlotSelected(), m_OnHangarSlotSelectedEvent);
        hangar->ShowImmediate();
    }
    // Each screen is tested by itself, so one that cannot be loaded does not keep the others from
    // working.
    if (auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_MainMenu>()) {
        pass(screen->onBattleSelectedEvent(), m_OnBattleSelectedEvent);
        pass(screen->onGameModeSelectedEvent(), m_OnGameModeSelectedEvent);
        pass(screen->onFeatureSelectedEvent(), m_OnFeatureSelectedEvent);
        pass(screen->onPreviewSelectedEvent(), m_OnPreviewSelectedEvent);
        screen->ShowImmediate();
    }
    ShowChestsIfOpen();
    // Experience can arrive while the player stands here, and the chests then appear without a new
    // entry.
    m_WhileHere.To(ApplicationContext::userMain()->statistics().onExpIncreasedEvent(), &ShowChestsIfOpen);
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        pass(bar->onSettingsSelectedEvent(), m_OnSettingsSelectedEvent);
        pass(bar->onFeatureSelectedEvent(), m_OnFeatureSelectedEvent);
        // The bar reports the profile with an event of its own, without a button, so the button is
        // found here and sent along like any other feature. If it is not found, the event stays
        // unconnected.
        if (const HomeButton* profile = HomeButton::Find("profile"))
            m_WhileHere.To(bar->onPlayerProfileSelectedEvent(),
                           [this, profile] { m_OnFeatureSelectedEvent.Raise(*profile); });
        bar->SetState({.bPlayerProfile = true, .bTrophies = true, .bSettings = true});
        bar->ShowImmediate();
        // Menu_MainMenu asks this at each gain in experience; here it is asked at every entry as
        // well, once the bar is on view.
        CheckLevelUp();
    }
}
void MainMenu_Hangar::OnExitState() {
    // The listening ends before the screens are hidden, so nothing they report from then on is
    // passed to the menu.
    m_WhileHere.Stop();
    if (auto* hangar = UIManager::GetContentMain<UIContent_Hangar>(true)) hangar->HideImmediate();
    if (auto* screen = UIManager::GetContentMain<UIContent_MainMenu>(true)) screen->HideImmediate();
    if (auto* chests = UIManager::GetContentMain<UIContent_Chests>(true)) chests->HideImmediate();
    // Unlike the other screens the bar is not hidden but only set back, as MainMenu_Aircrafts, for
    // one, uses it too.
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->SetState({});
}

} // namespace game
