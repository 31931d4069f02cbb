/*
 * Runs the menu as a state machine with the hangar as its home. Choices made in the hangar arrive
 * as events and either push a feature's state or, for a battle, raise m_OnMatchRequestedEvent.
 * When a feature returns, the hangar comes back, unless m_WayBack names another state. Most
 * features get their state on first use, through GetFeature. The subscriptions in m_WhileHere last
 * from entering the menu to leaving it, those to its own states are made once.
 */
#include "game/menu/base/main_menu.h"

#include "game/app/common_popups.h"
#include "game/common/game_time.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/base/unasked.h"
#include "game/menu/events/main_menu_events.h"
#include "game/menu/flow/main_menu_aircrafts.h"
#include "game/menu/flow/main_menu_hangar.h"
#include "game/menu/flow/menu_background.h"
#include "game/menu/home/new_feature_card.h"
#include "game/menu/matchmaking/latency.h"
#include "game/menu/settings/main_menu_screens.h"
#include "game/menu/squadrons/main_menu_squadrons.h"
#include "game/menu/squadrons/squadron_poll.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/player/session_data.h"
#include "game/player/squadron_local.h"
#include "game/player/statistics.h"
#include "game/startup/benchmark.h"
#include "game/startup/loading_pages.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/squadrons/squadron.h"

namespace game {

void Menu_MainMenu::OnInitializeState() {
    AddDecorator<FsmStateDecorator_SyncTime>();
    AddDecorator<FsmStateDecorator_Memory>();
    AddDecorator<FsmStateDecorator_BundleQueue>();
    AddDecorator<FsmStateDecorator_OpenedFeatures>();
    AddDecorator<SquadronPoll>();
    m_State_Hangar = AddState<MainMenu_Hangar>(s_StateName_Hangar);
    m_State_Hangar->onBattleSelectedEvent().Subscribe(this, &Menu_MainMenu::OnBattleSelected);
    m_State_Hangar->onHangarSlotSelectedEvent().Subscribe(this, &Menu_MainMenu::OnHangarSlotSelected);
    m_State_Hangar->onGameModeSelectedEvent().Subscribe(this, [this] { PushState(s_StateName_GameModeSelection); });
    m_State_Hangar->onSettingsSelectedEvent().Subscribe(this, [this] { PushState(s_StateName_Settings); });
    m_State_Hangar->onFeatureSelectedEvent().Subscribe(this, [this](const HomeButton& i_Button) {
        UIContent_NewFeature::KnowPageOf(i_Button);
        // The button itself knows how its page is opened, so the menu needs no case for each
        // feature.
        i_Button.options().open(*this);
    });
    m_State_Hangar->onPreviewSelectedEvent().Subscribe(this, [this](ActivityType, const std::string& i_EventId) {
        // The feature is told what to show before it is opened; OpenAircrafts keeps the same
        // order.
        GetFeature<MainMenu_Events>().Open(i_EventId);
        Open<MainMenu_Events>();
    });
    ReturnHome(*AddState<MainMenu_GameModeSelection>(s_StateName_GameModeSelection));
    ReturnHome(*AddState<MainMenu_Settings>(s_StateName_Settings));
}
void Menu_MainMenu::ReturnHome(ZoFsmState& i_Feature) {
    i_Feature.onReturnedEvent().Subscribe(this, [this] {
        // Reading the way back also clears it, so it serves a single return: the first goes to the
        // named state, the next to the hangar.
        const std::string way = std::exchange(m_WayBack, "");
        PushState(way.empty() ? s_StateName_Hangar : way);
    });
}
ZoFsmState& Menu_MainMenu::GetFeature(const ClassInfo& i_Class) {
    // A first request puts an empty entry into the map, and the reference fills it below. Later
    // calls find the same state, so it is added once and subscribed to ReturnHome once. Its name
    // is the simple name of its class.
    Ref<ZoFsmState>& state = m_Features[&i_Class];
    if (!state) {
        state = AddState(i_Class, i_Class.simple);
        ReturnHome(*state);
    }
    return *state;
}
std::string Menu_MainMenu::startingStateName() const {
    // The benchmark goes before a lobby: with both, the menu starts in the settings.
    if (Benchmark::s_bForSettings) return s_StateName_Settings;
    const bool bTogether = ApplicationContext::userMain()->squadron().lobby().has_value();
    return bTogether ? ClassOf<MainMenu_Squadrons>().simple : s_StateName_Hangar;
}
void Menu_MainMenu::OnEnterState() {
    // startingStateName names this state when there is a lobby, but OnInitializeState does not add
    // it, so it has to be created here.
    if (ApplicationContext::userMain()->squadron().lobby()) GetFeature<MainMenu_Squadrons>();
    LoadingPages::CloseAll();
    // Rewards come in everywhere: matches that ended late, tasks, gifts.
    m_WhileHere.To(ApplicationContext::userMain()->statistics().onExpIncreasedEvent(), &CheckLevelUp);
    // What opens outside the hangar may begin an event, a pass or a war, too.
    auto makeDue = [](const auto&...) { ApplicationContext::userMain()->activities().MakeDue(); };
    // These events may carry different arguments; makeDue accepts them all and ignores them.
    m_WhileHere.To(FeaturesFlagsUtility::onOpenedEvent(), makeDue);
    m_WhileHere.To(AircraftTierUtility::onHighestUnlockedTierChangedEvent(), makeDue);
    m_WhileHere.To(GamePlayFab::Get<PUD_CurrentSquadron>()->onChangedEvent(), makeDue);
    GameLiftAdvancedPing::StartAllMain();
}
void Menu_MainMenu::OnExitState() {
    m_WhileHere.Stop();
    ForgetWayBack();
    GameLiftAdvancedPing::StopAllMain(); // the search for a match reads what is known by now
}
void Menu_MainMenu::OnBattleSelected() {
    const SessionData& session = ApplicationContext::userMain()->sessionData();
    // Under maintenance the popup takes the place of the match request, and the event below is not
    // raised.
    if (session.IsServerUnderMaintenance(GameTime::utcNowMain()))
        return CommonPopups::ShowMaintenancePopup(session.endMaintenance(), {});
    m_OnMatchRequestedEvent.Raise();
}
void Menu_MainMenu::OpenAircrafts(const std::string& i_AircraftId, int i_SlotIndex) {
    // Must come before Open: MainMenu_Aircrafts chooses its first state by this id, the tree if it
    // is empty, otherwise that aircraft.
    GetFeature<MainMenu_Aircrafts>().Open(i_AircraftId, i_SlotIndex);
    Open<MainMenu_Aircrafts>();
}
void Menu_MainMenu::OnHangarSlotSelected(int i_SlotIndex) {
    const auto slot = GamePlayFab::Get<PUD_Hangar>()->GetSlotById(i_SlotIndex);
    const std::vector<data::Aircraft*> reserve = ApplicationContext::userMain()->hangar().GetInactiveAircrafts();
    std::string aircraft = slot ? slot->aircraft : "";
    // A slot that is missing or empty gets the first aircraft of the reserve. If the reserve is
    // empty too, the id stays empty and the tree of aircraft opens instead.
    if (aircraft.empty() && !reserve.empty())
        aircraft = reserve.front()->GetAircraftId(); // a free place is for one of those
    OpenAircrafts(aircraft, i_SlotIndex);
}

} // namespace game
