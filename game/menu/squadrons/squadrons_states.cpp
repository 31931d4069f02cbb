/*
 * Runs the squadron pages as states of one feature. Apart from the first, which merely asks the
 * backend, a state loads its screen, listens to its events and shows it; a missing screen sends
 * the player home. Requests go out through StateRequest, Purchase or TalkLine, and an answer about
 * his own squadron is stored locally before another page is opened. Leaving stops the listening
 * and hides the screen. The player's own pages share Enter and Exit, which also keep the poll at
 * its middle pace, and a silent Refresh.
 */
#include "game/menu/squadrons/squadrons_states.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/squadrons/chat_screen.h"
#include "game/menu/squadrons/chest_screen.h"
#include "game/menu/squadrons/edit_screen.h"
#include "game/menu/squadrons/lobby_reply.h"
#include "game/menu/squadrons/requests_screen.h"
#include "game/menu/squadrons/war_screen.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"

namespace game {

namespace Calls = PlayFabHandlers::Squadron;
static constexpr CloudScriptFunctionKey c_Report{"SquadronsClient.report", "ERR_SQUADRON"};

static Json Into(int32_t i_Squadron) {
    return Json::Object({{"squadronId", i_Squadron}});
}

void Squadrons_Enter::OnEnterState() {
    m_Request->Send<SquadronResult>(
        Calls::GetCurrentSquadronInfo, Json::Object(),
        [this](const SquadronResult& i_Result) {
            // Stored first, so that ShowStart runs on the fresh answer. Without an answer there is
            // nothing to start from, and the player goes home.
            feature().TakeMine(i_Result.squadronInfo);
            feature().ShowStart();
        },
        [this](const std::string&) { Home(); });
}

// --- others

void Squadrons_Search::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Squadrons_Search>();
    if (!screen) return Home();
    // The screen forgets its search on the way back alone. Opening a squadron from the list leaves
    // it as it is, so that the player finds it again when he returns.
    m_WhileHere.To(screen->onBackEvent(), [this, screen] {
        screen->Forget();
        if (SquadronsUtility::AlreadyInASquadron()) return feature().OpenTab(SquadronPage::Tab::Info);
        Home();
    });
    m_WhileHere.To(screen->onSearchEvent(), this, &Squadrons_Search::Search);
    m_WhileHere.To(screen->onCreateEvent(), [this] { feature().OpenForm(); });
    m_WhileHere.To(screen->onSquadronEvent(), [this](const SquadronBasicInfo& i_Squadron) {
        // His own squadron may be among those found; it has its own page and needs no request.
        if (i_Squadron.id == SquadronsUtility::GetMySquadronId()) return feature().OpenTab(SquadronPage::Tab::Info);
        m_Request->Send<SquadronResult>(Calls::GetOtherSquadronInfo, Into(i_Squadron.id),
                                        [this](const SquadronResult& i_Result) {
                                            if (i_Result.squadronInfo) feature().OpenOther(*i_Result.squadronInfo);
                                        });
    });
    screen->ShowImmediate();
}
void Squadrons_Search::OnExitState() {
    // The listening stops before the screen is hidden, so that nothing raised while hiding is
    // handled any more.
    SquadronsState::OnExitState();
    Hide<UIContent_Squadrons_Search>();
}
void Squadrons_Search::Search(const UIContent_Squadrons_Search::Question& i_Question) {
    m_Request->Send<SearchSquadronResult>(
        Calls::Search, i_Question.ToParameters(), [](const SearchSquadronResult& i_Result) {
            // The screen is looked up again when the answer comes, and the answer is dropped if
            // there is none.
            if (auto* screen = UIManager::GetContentMain<UIContent_Squadrons_Search>(true))
                screen->SetSquadrons(i_Result.squadrons);
        });
}

void Squadrons_Other::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Squadrons_Info>();
    if (!screen) return Home();
    screen->SetOther(feature().other());
    m_WhileHere.To(screen->onBackEvent(), [this] { // to the search, or to the war against it
        if (!feature().PopState()) feature().OpenSearch();
    });
    m_WhileHere.To(screen->onJoinEvent(), this, &Squadrons_Other::Join);
    // Decided once on entering. A member who looks at another squadron, an opponent for instance,
    // must not be sent to the start whenever his own squadron is updated.
    if (!SquadronsUtility::AlreadyInASquadron())
        m_WhileHere.To(ApplicationContext::userMain()->squadron().onInfoUpdatedEvent(), [this] {
            if (SquadronsUtility::AlreadyInASquadron()) feature().ShowStart(); // he has joined, or was let in meanwhile
        });
    screen->ShowImmediate();
}
void Squadrons_Other::OnExitState() {
    SquadronsState::OnExitState();
    Hide<UIContent_Squadrons_Info>();
}
// Serves both answers of Join, so that the page ends up with the backend's present view of the
// squadron, whether the request went through or not.
static void ShowOther(const SquadronResult& i_Result) {
    auto* screen = UIManager::GetContentMain<UIContent_Squadrons_Info>(true);
    if (screen && i_Result.squadronInfo) screen->SetOther(*i_Result.squadronInfo);
}
void Squadrons_Other::Join() { // a closed one is asked, and shows that
    const Json into = Into(feature().other().id());
    m_Request->Send<SquadronResult>(
        Calls::Join, into,
        [this](const SquadronResult& i_Result) {
            // Going on from here is left to the listener set in OnEnterState, which waits for the
            // info to be updated. If he is not a member after the call, the page stays and is
            // drawn from the answer.
            if (SquadronsUtility::AlreadyInASquadron()) return feature().TakeMine(i_Result.squadronInfo);
            ShowOther(i_Result);
        },
        [this, into](const std::string&) { // it is full by now, or wants more: the page shows which
            m_Request->Send<SquadronResult>(Calls::GetOtherSquadronInfo, into, &ShowOther);
        });
}

void Squadrons_Form::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Squadrons_Create>();
    if (!screen) return Home();
    const auto& mine = ApplicationContext::userMain()->squadron().info().basicInfo;
    // Membership alone is not enough, since the form is filled from the basic info, which may not
    // be there yet. The choice holds for the whole visit: price, function and way back all follow
    // from it.
    m_bEditing = SquadronsUtility::AlreadyInASquadron() && mine;
    // Purchases of this form are bound to the page, which is open from here until OnExitState
    // closes it.
    m_Page.Open();
    if (m_bEditing)
        screen->SetEditing(*mine);
    else
        screen->SetCreation();
    m_WhileHere.To(screen->onBackEvent(), [this] {
        if (m_bEditing) return feature().OpenTab(SquadronPage::Tab::Info);
        feature().OpenSearch();
    });
    m_WhileHere.To(screen->onConfirmEvent(), this, &Squadrons_Form::Confirm);
    screen->ShowImmediate();
}
void Squadrons_Form::OnExitState() {
    SquadronsState::OnExitState();
    m_Page.Close();
    Hide<UIContent_Squadrons_Create>();
}
// Founding costs createVcpCost in gold, editing 0. If ShowIfMissing reports a lack, nothing is
// sent and the form stays open.
void Squadrons_Form::Confirm(const SquadronConfig& i_Config) {
    const int32_t price = m_bEditing ? 0 : GamePlayFab::Get<PTD_SquadronsConfig>()->createVcpCost;
    if (NeedCurrency::ShowIfMissing({Currency::Gold, price})) return;
    Purchase::Begin<EditSquadronResult>(
        m_Page, {.function = m_bEditing ? &Calls::Edit : &Calls::Create,
                 .parameters = i_Config.ToParameters(),
                 .onDone = [this](const EditSquadronResult& i_Result) {
                     // A refused form arrives as a regular answer, not as a failed request. Its
                     // errors are shown in the form, and neither the local squadron nor the state
                     // changes, so he can correct it and confirm again.
                     if (!i_Result.validation.bSucceeded) {
                         if (auto* screen = UIManager::GetContentMain<UIContent_Squadrons_Create>(true))
                             screen->ShowErrors(i_Result.validation);
                         return;
                     }
                     feature().TakeMine(i_Result.squadronInfo);
                     if (m_bEditing) return feature().OpenTab(SquadronPage::Tab::Info);
                     feature().ShowStart();
                 }});
}

// --- his own

void MySquadronState::OnInitializeState() {
    // The base comes first, as it makes m_Request. The second request keeps silent refreshes apart
    // from what the player asks for himself.
    SquadronsState::OnInitializeState();
    m_Refresh = AddDecorator<StateRequest>();
}
// Does what the pages have in common and leaves showing to the caller, who adds his own listeners
// first. On null the way home has already been taken, so the caller must return at once.
template <class T>
T* MySquadronState::Enter() {
    T* screen = UIManager::GetOrLoadContentByTypeMain<T>();
    if (!screen) {
        Home();
        return nullptr;
    }
    // Kept until Exit; by then the poll falls back to the menu's pace, unless somebody else holds
    // it faster.
    m_Often = SquadronPoll::OftenEnough();
    m_WhileHere.To(screen->onBackEvent(), [this] { // to the war, when he came from there
        if (feature().GetStackAtIndex(feature().stackCount() - 1) == "War") return void(feature().PopState());
        Home();
    });
    m_WhileHere.To(screen->onTabEvent(), [this](SquadronPage::Tab i_Tab) { feature().OpenTab(i_Tab); });
    return screen;
}
// Counterpart of Enter, called with the same screen type; otherwise the wrong screen would be
// hidden.
template <class T>
void MySquadronState::Exit() {
    SquadronsState::OnExitState();
    m_Often = {};
    Hide<T>();
}
void MySquadronState::Refresh() {
    // A call during a running refresh is dropped, not queued. Updates in quick succession
    // therefore cost one request.
    if (m_Refresh->IsRunning()) return;
    // No handler for failure: the page goes on showing what is known, and the next call tries
    // again.
    m_Refresh->Send<SquadronResult>(
        Calls::GetCurrentSquadronInfo, Json::Object(),
        [this](const SquadronResult& i_Result) { feature().TakeMine(i_Result.squadronInfo); }, {},
        StateRequest::Kind::Silent);
}

void MySquadron_Info::OnEnterState() {
    auto* screen = Enter<UIContent_Squadrons_Info>();
    if (!screen) return;
    screen->SetMine();
    m_WhileHere.To(screen->onSearchEvent(), [this] { feature().OpenSearch(); });
    m_WhileHere.To(screen->onEditEvent(), [this] { feature().OpenForm(); });
    m_WhileHere.To(screen->onLeaveEvent(), this, &MySquadron_Info::Leave);
    m_WhileHere.To(screen->onActionEvent(), this, &MySquadron_Info::Act);
    // The poll's news serves as the signal that the list may have changed too, so the page needs
    // no timer of its own.
    m_WhileHere.To(ApplicationContext::userMain()->squadron().onChatUpdatedEvent(), [this] { Refresh(); });
    screen->ShowImmediate();
    Refresh();
}
void MySquadron_Info::OnExitState() {
    Exit<UIContent_Squadrons_Info>();
}
void MySquadron_Info::Leave() {
    // Must come before the request: the poll may notice that he is out before the answer is here,
    // and would then show its popup. If leaving fails, the squadron is remembered again, so that a
    // later loss is told.
    SquadronsUtility::ForgetSquadron(); // he knows: nobody has to tell him that he is out
    m_Request->Send<LeaveSquadronResult>(Calls::Leave, Json::Object(), {},
                                         [](const std::string&) { SquadronsUtility::RememberSquadron(); });
}
// Promote and Lead share one function and differ in the role they send: Lead on player 7 sends
// playerId 7 with the leader's role to PromoteMember. Demote and Throw send the player's number
// alone. A new action would fall through to PromoteMember unless it is given its own case.
void MySquadron_Info::Act(SquadronAction i_Action, const SquadronMemberInfo& i_Member) {
    Json parameters = Json::Object({{"playerId", i_Member.player.playerId}});
    if (i_Action == SquadronAction::Promote) parameters.Set("role", NameOf(SquadronRole::CoLeader));
    if (i_Action == SquadronAction::Lead) parameters.Set("role", NameOf(SquadronRole::Leader));
    const CloudScriptFunctionKey& function = i_Action == SquadronAction::Throw    ? Calls::KickMember
                                             : i_Action == SquadronAction::Demote ? Calls::DemoteMember
                                                                                  : Calls::PromoteMember;
    m_Request->Send<SquadronResult>(
        function, parameters, [this](const SquadronResult& i_Result) { feature().TakeMine(i_Result.squadronInfo); },
        [this](const std::string&) { Refresh(); }); // the list was old
}

void MySquadron_Chat::OnInitializeState() {
    MySquadronState::OnInitializeState();
    m_Reply = AddDecorator<LobbyReply>();
}
// The message gives no more than a lobby's id; the invitation itself is looked up among the
// current ones. If it is gone, or cannot be accepted, the loop ends without a reply and the
// lobby's page opens. Otherwise that page opens after the invitation is accepted.
void MySquadron_Chat::Join(const std::string& i_LobbyId) {
    for (const SquadronLobbyInvitation& invitation : LobbyUtility::GetInvitations())
        if (invitation.lobbyId == i_LobbyId) {
            if (LobbyUtility::WhyNotAccept(invitation) != CannotAcceptLobbyInviteReason::None) break;
            return m_Reply->Accept(invitation, [this] { feature().OpenLobby(); });
        }
    feature().OpenLobby(); // his page says why it cannot be accepted
}
void MySquadron_Chat::OnEnterState() {
    auto* screen = Enter<UIContent_Squadrons_Chat>();
    if (!screen) return;
    m_WhileHere.To(screen->onSendEvent(), this, &MySquadron_Chat::Send);
    m_WhileHere.To(screen->onReportEvent(), this, &MySquadron_Chat::Report);
    m_WhileHere.To(screen->onWarEvent(), [this] { feature().OpenWar(); });
    m_WhileHere.To(screen->onLobbyEvent(), [this] { feature().OpenLobby(); });
    m_WhileHere.To(screen->onInvitationEvent(),
                   [this](const SquadronChatMessage& i_Message) { Join(i_Message.lobbyId); });
    screen->ShowImmediate();
    // Held beside m_Often, which Enter has taken, and outranks it. Taking it also makes the poll
    // ask in its next step, so the talk is fresh soon after the page appears.
    m_Hurry = SquadronPoll::Hurry();
}
void MySquadron_Chat::OnExitState() {
    m_Hurry = {};
    Exit<UIContent_Squadrons_Chat>();
}
// The answer is taken into the same local squadron that the poll feeds, so his own line need not
// wait for the next question.
void MySquadron_Chat::Send(const std::string& i_Text) {
    TalkLine::Send<UIContent_Squadrons_Chat, SendSquadronMessageResult>(
        Calls::SendChatMessage, i_Text, false,
        [](const auto& i_Result) { ApplicationContext::userMain()->squadron().Take(i_Result); });
}
void MySquadron_Chat::Report(const SquadronChatMessage& i_Message) {
    // The author may no longer be among the members the talk names; the popup then goes without a
    // name.
    const SquadronMemberInfo* author = ApplicationContext::userMain()->squadron().chat().FindMember(i_Message.playerId);
    CommonPopups::ShowPopup(
        QLocalization::Get("squadrons_report_title"),
        QLocalization::Format("squadrons_report_message", author ? author->player.playerName : ""),
        QLocalization::Get("squadrons_report_button"), QLocalization::Get("popup_ui_generic_cancel"),
        [this, id = i_Message.id] {
            m_Request->Send<ReportSquadronMessageResult>(
                c_Report, Json::Object({{"messageId", id}}),
                [](const ReportSquadronMessageResult& r) { ApplicationContext::userMain()->squadron().Take(r); });
        },
        {});
}

void MySquadron_Chest::OnEnterState() {
    auto* screen = Enter<UIContent_Squadrons_Chest>();
    if (!screen) return;
    m_Page.Open();
    m_WhileHere.To(screen->onClaimEvent(), this, &MySquadron_Chest::Claim);
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    m_WhileHere.To(squadron.onChatUpdatedEvent(), [this] { Refresh(); });
    // Set up before Refresh, so that its answer is checked as well. The comparison leans on the
    // order of SquadronChestState: states placed before Active send him to the chat, and a chest
    // without info counts as Missing.
    m_WhileHere.To(squadron.onInfoUpdatedEvent(), [this] { // its week may end while he looks at it
        const auto& info = ApplicationContext::userMain()->squadron().info().chestInfo;
        const auto state = info && info->basicInfo ? info->basicInfo->state : SquadronChestState::Missing;
        if (state < SquadronChestState::Active) feature().OpenTab(SquadronPage::Tab::Chat);
    });
    screen->ShowImmediate();
    Refresh();
}
void MySquadron_Chest::OnExitState() {
    m_Page.Close();
    Exit<UIContent_Squadrons_Chest>();
}
void MySquadron_Chest::Claim() {
    const auto& chest = ApplicationContext::userMain()->squadron().info().chestInfo;
    Purchase::Begin<ClaimSquadronChestResult>(
        m_Page, {.function = &Calls::ClaimChest,
                 .title = SquadronsUtility::GetChestRewardTitle(chest && chest->basicInfo ? chest->basicInfo->id : ""),
                 .rewards = [](const ClaimSquadronChestResult& r) { return r.grantedRewards; },
                 .onDone =
                     [this](const ClaimSquadronChestResult& r) {
                         // The chest is updated before the tab changes, so that the other pages
                         // already find it claimed. An answer without chest info leaves the local
                         // one as it was.
                         if (r.chestInfo) ApplicationContext::userMain()->squadron().UpdateChest(*r.chestInfo);
                         feature().OpenTab(SquadronPage::Tab::Chat); // here is nothing more to do for him
                     },
                 .source = Reward::SourceType::SquadronChest});
}

static constexpr double c_LadderOften = 60; // s
void MySquadron_Ladder::OnEnterState() {
    auto* screen = Enter<UIContent_Squadrons_Ladder>();
    if (!screen) return;
    m_WhileHere.To(screen->onWarEvent(), [this] { feature().OpenWar(); });
    screen->ShowImmediate();
    // Noted on entering, so that the first step does not take the present state for a change and
    // refresh twice.
    m_bMoves = SquadronWarsUtility::IsLadderMoving();
    m_NextLook = Clock::realtime() + c_LadderOften;
    Refresh();
}
// At the end of a war, for as long as its last matches are paid, and once more when all is counted.
void MySquadron_Ladder::OnStepState(float) {
    const bool bMoves = SquadronWarsUtility::IsLadderMoving();
    // Refreshes when the movement starts or stops, and every 60 s in between. If it moves on
    // entering at 100 s, the next look is at 160 s; if it stops at 185 s, one more follows at
    // once, and then there is quiet.
    if (bMoves == m_bMoves && (!bMoves || Clock::realtime() < m_NextLook)) return;
    m_bMoves = bMoves;
    m_NextLook = Clock::realtime() + c_LadderOften;
    Refresh();
}
void MySquadron_Ladder::OnExitState() {
    Exit<UIContent_Squadrons_Ladder>();
}

void MySquadron_Requests::OnEnterState() {
    auto* screen = Enter<UIContent_Squadrons_Requests>();
    if (!screen) return;
    m_WhileHere.To(screen->onAnswerEvent(), this, &MySquadron_Requests::Answer);
    // No Refresh here, unlike on the info, chest and ladder pages: requests to join come with the
    // poll.
    screen->ShowImmediate();
}
void MySquadron_Requests::OnExitState() {
    Exit<UIContent_Squadrons_Requests>();
}
void MySquadron_Requests::Answer(int64_t i_Player, bool i_bAccept) {
    m_Request->Send<HandleJoinRequestResult>(
        Calls::HandleJoinRequest, Json::Object({{"playerId", i_Player}, {"decision", i_bAccept ? "ACCEPT" : "REJECT"}}),
        [this](const HandleJoinRequestResult& i_Result) {
            // Taken even when the answer was not carried out, so that the list is up to date
            // before the popup tells him that the request is gone.
            feature().TakeMine(i_Result.squadronInfo);
            if (!i_Result.bSucceeded)
                CommonPopups::ShowInformationPopupKeysProceed("squadrons_request_gone_title",
                                                              "squadrons_request_gone_message", {});
        });
}

} // namespace game

template struct engine::Class<game::Squadrons_Enter>;
template struct engine::Class<game::Squadrons_Search>;
template struct engine::Class<game::Squadrons_Other>;
template struct engine::Class<game::Squadrons_Form>;
template struct engine::Class<game::MySquadron_Info>;
template struct engine::Class<game::MySquadron_Chat>;
template struct engine::Class<game::MySquadron_Chest>;
template struct engine::Class<game::MySquadron_Ladder>;
template struct engine::Class<game::MySquadron_Requests>;
