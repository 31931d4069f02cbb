/*
 * Leads the player through the squadron pages as a state machine whose pages are pushed by name.
 * On entry the starting page is chosen from the war flag, a waiting lobby or invitation, and what
 * is known of the player's own squadron. While the menu is open it listens to the current
 * squadron, and goes back to the start when he loses or gains one. Leaving drops the listeners,
 * the war flag and the stack, so nothing of a visit carries over. The home button at the end opens
 * all this and counts what waits inside.
 */
#include "game/menu/squadrons/main_menu_squadrons.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/refresh_activities.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/squadrons/lobby_state.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/squadrons/squadron_poll.h"
#include "game/menu/squadrons/squadrons_states.h"
#include "game/menu/squadrons/war_states.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"

namespace game {

// The names given here are the keys that PushState, startingStateName and the table in OpenTab use
// as plain strings, so a renamed page has to change in all of them.
void MainMenu_Squadrons::OnInitializeState() {
    AddState<Squadrons_Enter>("Enter");
    AddState<Squadrons_Search>("Search");
    AddState<Squadrons_Other>("Other");
    AddState<Squadrons_Form>("Form");
    AddState<MySquadron_Chat>("Chat");
    AddState<MySquadron_Info>("Info");
    AddState<MySquadron_Chest>("Chest");
    AddState<MySquadron_Requests>("Requests");
    AddState<Squadrons_Lobby>("Lobby");
    AddState<Squadrons_War>("War");
    AddState<MySquadron_Ladder>("Ladder");
    AddDecorator<FsmStateDecorator_RefreshActivities>(); // wars begin and end, and he may change his squadron
}
// War comes first, but only if BeginWithWar was called before the entry and the player has a
// squadron that is known here. Then a lobby or an invitation wins over his own page. With OwnPage
// "Search" and one invitation he lands in "Lobby", since one can be invited without a squadron;
// with "Enter" he stays at "Enter" whatever waits.
std::string MainMenu_Squadrons::startingStateName() const {
    const std::string own = OwnPage();
    if (m_bWar && own != "Enter" && own != "Search") return "War";
    const bool bSomebodyWaits = ApplicationContext::userMain()->squadron().lobby() ||
                                (LobbyUtility::IsEnabled() && !LobbyUtility::GetInvitations().empty());
    return own != "Enter" && bSomebodyWaits ? "Lobby" : own;
}
std::string MainMenu_Squadrons::OwnPage() const {
    // The squadron held locally has to be the one the player belongs to now. If the ids differ,
    // the data is missing or of another squadron, and "Enter" is taken instead of a page that
    // would show it.
    const bool bKnown = ApplicationContext::userMain()->squadron().info().id() == SquadronsUtility::GetMySquadronId();
    return !bKnown ? "Enter" : SquadronsUtility::AlreadyInASquadron() ? "Chat" : "Search";
}

// Makes the search begin anew at its next showing. It is called on entry and by ShowStart but not
// by OpenSearch, so the results survive a look at one of the squadrons found.
static void ForgetSearch() {
    if (auto* search = UIManager::GetContentMain<UIContent_Squadrons_Search>(true)) search->Forget();
}
void MainMenu_Squadrons::OnEnterState() {
    ForgetSearch();
    SquadronsUtility::MarkChestSeen();
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({});
        bar->ShowImmediate();
    }
    m_WhileHere.To(GamePlayFab::Get<PUD_CurrentSquadron>()->onChangedEvent(),
                   [this](const CurrentSquadron& i_Before, const CurrentSquadron& i_After) {
                       // Thrown out, or accepted by another one. Why he is out says a popup of its own.
                       if (i_Before.squadronId != i_After.squadronId) SquadronPoll::AskNow();
                       // These two react only to a change between having a squadron and having
                       // none. A direct change from one to another only asks the backend again,
                       // and who is thrown out while he searches stays where he is.
                       if (i_Before.IsValid() && !i_After.IsValid() && currentStateName() != "Search") ShowStart();
                       if (!i_Before.IsValid() && i_After.IsValid() && currentStateName() == "Search") ShowStart();
                   });
}
void MainMenu_Squadrons::OnExitState() {
    m_WhileHere.Stop();
    m_bWar = false;
    ClearStack(); // the next visit begins where he belongs then
}

void MainMenu_Squadrons::ShowStart() {
    ForgetSearch();
    ClearStack();
    // Without a squadron the old local data has to go before OwnPage compares the ids below.
    if (!SquadronsUtility::AlreadyInASquadron()) ApplicationContext::userMain()->squadron().Clear();
    // The exchange stands before the check, so the wish for the war is used up even when the
    // player has no squadron, and cannot surface at a later start.
    const bool bWar = std::exchange(m_bWar, false) && SquadronsUtility::AlreadyInASquadron();
    PushState(bWar ? "War" : OwnPage(), TransitionMode::ForceClear);
}
void MainMenu_Squadrons::OpenTab(SquadronPage::Tab i_Tab) {
    // Indexed by the value of the tab, so the names must keep the order of SquadronPage::Tab. A
    // tab added without a name here would leave a null pointer at the end.
    constexpr const char* c_States[SquadronPage::c_Tabs] = {"Chat", "Info", "Chest", "Ladder", "Requests"};
    PushState(c_States[size_t(i_Tab)]);
}
void MainMenu_Squadrons::OpenLobby() {
    PushState("Lobby");
}
void MainMenu_Squadrons::FlyTogether() {
    static_cast<Menu_MainMenu&>(*ownerFsm()).RequestLobbyMatch();
}
void MainMenu_Squadrons::OpenWar() {
    PushState("War");
}
void MainMenu_Squadrons::OpenSearch() {
    PushState("Search");
}
void MainMenu_Squadrons::OpenOther(SquadronInfo i_Squadron) {
    // Stored before the push, so that other() already gives the new squadron when the page is
    // entered.
    m_Other = std::move(i_Squadron);
    PushState("Other");
}
void MainMenu_Squadrons::OpenForm() {
    PushState("Form");
}
void MainMenu_Squadrons::TakeMine(const std::optional<SquadronInfo>& i_Squadron) {
    if (!i_Squadron) return;
    ApplicationContext::userMain()->squadron().UpdateInfo(*i_Squadron);
    SquadronsUtility::RememberSquadron();
}

// Adds up the badge, each flag counting as one. A claimable chest, 2 requests to join and 1
// invitation give 4 to take; 3 unread messages and a new season give 4 unseen. A chest that is
// being filled counts only until it is marked as seen, which OnEnterState does.
static HomeBadge CountNews() {
    const SquadronInfo& info = ApplicationContext::userMain()->squadron().info();
    const auto chest = info.chestInfo ? info.chestInfo->basicInfo : std::nullopt;
    const bool bClaimable = chest && chest->state == SquadronChestState::Claimable;
    const bool bNewChest = chest && chest->IsBeingFilled() && !SquadronsUtility::IsChestSeen(chest->id);
    const int invitations = LobbyUtility::IsEnabled() ? int(LobbyUtility::GetInvitations().size()) : 0;
    return {.toTake = bClaimable + info.joinRequestsCount() + invitations,
            .unseen = SquadronsUtility::CountUnreadMessages() + bNewChest + SquadronWarsUtility::IsSeasonNew()};
}
static const HomeButton s_Squadrons({.name = "squadron",
                                     .icon = "icon shield",
                                     .place = HomePlace::Own,
                                     .features = {Feature::Squadrons},
                                     .badge = &CountNews,
                                     .event = "Squadron",
                                     .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_Squadrons>(); }});

} // namespace game

template struct engine::Class<game::MainMenu_Squadrons>;
