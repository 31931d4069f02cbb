/*
 * Runs the lobby: it turns the events of the screen into requests and polls for what the other
 * player does. Own actions go through m_Request and polls through m_Poll, so that a poll can wait
 * for an action and its answer be dropped when the two have crossed. Answers are written to the
 * squadron's lobby, from which the screen draws itself. Setting m_NextPoll to 0 asks for a poll at
 * the next chance. Once the lobby has a ticket, FollowTicket leads on, from the answer to Start or
 * from a poll.
 */
#include "game/menu/squadrons/lobby_state.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/matchmaking/luggage.h"
#include "game/menu/matchmaking/online_permission.h"
#include "game/menu/squadrons/lobby_screen.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/meta/squadrons/lobby_notices.h"
#include "game/player/application_context.h"
#include "game/requests/function_key.h"
#include "game/requests/functions/squadrons.h"
#include "game/results/match/matchmaking_results.h"
#include "game/results/squadrons/lobby_results.h"

namespace game {

namespace LobbyCalls = PlayFabHandlers::Lobby;
static constexpr CloudScriptFunctionKey c_StartTogether{"AwsStartMatchmaking", "ERR_MM"};

using LobbyUtility::Me;
using LobbyUtility::Squadron;

void LeaveLobbySilently() {
    // A copy, since the id is still needed after the lobby has been cleared. The player is out
    // locally at once, and what comes of the request is not looked at.
    const auto lobby = Squadron().lobby();
    if (!lobby) return;
    Squadron().UpdateLobby({});
    ExecuteAndKeep(RequestBuilderHelper::BuildSilentRequest<LeaveLobbyResult>(
        LobbyCalls::Leave, Json::Object({{"lobbyId", lobby->id}}), [](IRequest&) {}));
}

void Squadrons_Lobby::OnInitializeState() {
    SquadronsState::OnInitializeState();
    m_Poll = AddDecorator<StateRequest>();
    m_Reply = AddDecorator<LobbyReply>();
}
void Squadrons_Lobby::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Squadrons_Lobby>();
    if (!screen) return Home();
    // Held while the page is open and let go in OnExitState.
    m_Hurry = SquadronPoll::Hurry();
    // Lets the first step poll at once if he already has a lobby.
    m_NextPoll = 0;
    m_WhileHere.To(screen->onBackEvent(), this, &Squadrons_Lobby::Back);
    m_WhileHere.To(screen->onGoEvent(), this, &Squadrons_Lobby::Go);
    m_WhileHere.To(screen->onKickEvent(), [this](int64_t i_Player) {
        Call(LobbyCalls::KickPlayer, Json::Object({{"playerIdToKick", i_Player}}));
    });
    m_WhileHere.To(screen->onInviteEvent(), [this](int64_t i_Player) { Invite({i_Player}, false); });
    m_WhileHere.To(screen->onInviteAllEvent(),
                   [this](const std::vector<int64_t>& i_Players) { Invite(i_Players, true); });
    m_WhileHere.To(screen->onAnswerEvent(), [this](const SquadronLobbyInvitation& i_Invitation, bool i_bAccept) {
        if (!i_bAccept) return m_Reply->Reject(i_Invitation);
        // What came with the acceptance is followed by a fresh poll without waiting out the
        // interval.
        m_Reply->Accept(i_Invitation, [this] { m_NextPoll = 0; });
    });
    screen->ShowImmediate();
}
void Squadrons_Lobby::OnExitState() {
    SquadronsState::OnExitState();
    m_Hurry = {};
    Hide<UIContent_Squadrons_Lobby>();
}

// What the host does in his lobby, and the guest with himself. The answer is the lobby as it is then.
void Squadrons_Lobby::Call(const CloudScriptFunctionKey& i_Function, Json i_Parameters,
                           std::function<void()> i_OnDone) {
    // Adds the lobby's id itself, so callers pass only their own parameters. Without a lobby
    // nothing is sent, and i_OnDone is not called.
    const auto& lobby = Squadron().lobby();
    if (!lobby) return;
    i_Parameters.Set("lobbyId", lobby->id);
    m_Request->Send<LobbyResult>(
        i_Function, i_Parameters,
        [done = std::move(i_OnDone)](const LobbyResult& i_Result) {
            Squadron().UpdateLobby(i_Result.lobbyInfo);
            if (done) done();
        },
        [this](const std::string& i_Rule) { // he has read why
            // Both rules mean that he has no lobby any more, so he is led out without a second
            // popup. After another failure a poll fetches how things really stand.
            if (i_Rule == BrokenRules::DeletedLobby || i_Rule == BrokenRules::NotInLobby) return Drop(nullptr);
            m_NextPoll = 0;
        });
}
// For a single invitation i_Players must hold a player, since front() is read from it. Whether a
// notice may go out is settled before the call, but noted only after it has succeeded, so a failed
// invitation does not count as one sent.
void Squadrons_Lobby::Invite(const std::vector<int64_t>& i_Players, bool i_bAll) {
    const bool bNotice = LobbyNotices::MaySend(i_Players, i_bAll);
    Json parameters = Json::Object({{"sendPushNotification", bNotice}});
    Json all = Json::Array();
    for (int64_t player : i_Players) all.Append(player);
    if (i_bAll)
        parameters.Set("invitedPlayerIds", all);
    else
        parameters.Set("invitedPlayerId", i_Players.front());
    Call(i_bAll ? LobbyCalls::InviteAll : LobbyCalls::InvitePlayer, std::move(parameters),
         [i_Players, i_bAll, bNotice] {
             if (bNotice) LobbyNotices::NoteSent(i_Players, i_bAll);
         });
}

// One button with three meanings, in the same order as the screen labels it: open a lobby, start
// as the host, be ready as the guest.
void Squadrons_Lobby::Go() {
    const auto& lobby = Squadron().lobby();
    if (!lobby) return Open();
    if (lobby->IsHost(Me())) return Start();
    Call(LobbyCalls::SetPlayerStatus, Json::Object({{"status", "Ready"}}));
}
// That of the host's documents, else the one that he has selected. What is only played alone makes way for another one.
static std::string ModeOfLobby() {
    const std::string& fixed = GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->fixedGameModeId;
    const std::string wanted = fixed.empty() ? GameModesUtility::GetSelectedGameModeId() : fixed;
    if (GameModesUtility::AllowOnline(wanted)) return wanted;
    for (const auto& mode : GameModesUtility::GetAvailableGameModes())
        if (GameModesUtility::AllowOnline(mode->id)) return mode->id;
    // No available mode can be played online; the wanted one goes back as it is, and the check in
    // Open has the last word on it.
    return wanted;
}
void Squadrons_Lobby::Open() {
    const std::string mode = ModeOfLobby();
    // Asked before anything is sent, so that no lobby is created for a mode that would have to be
    // played offline.
    if (MatchmakingUtility::WhyOffline(mode) != ForceOfflineReason::None)
        return CommonPopups::ShowInformationPopupKeysProceed("lobby_offline_popup_title", "lobby_offline_popup_message",
                                                             {});
    m_Request->Send<LobbyResult>(LobbyCalls::Create, Json::Object({{"gameModeId", mode}}),
                                 [](const LobbyResult& i_Result) {
                                     // Cleared before the new one is set, as when an invitation is
                                     // accepted.
                                     Squadron().UpdateLobby({});
                                     Squadron().UpdateLobby(i_Result.lobbyInfo);
                                 });
}
void Squadrons_Lobby::Start() {
    const auto& lobby = Squadron().lobby();
    // Go has made sure that there is a lobby, and this method relies on it. CanStart is asked
    // again because the lobby may have changed since the button was drawn.
    if (!lobby->CanStart() || !lobby->data) return;
    const std::string& mode = lobby->data->gameModeId;
    m_Request->Send<AwsTicketResult>(
        c_StartTogether,
        Json::Object({{"gameModeId", mode},
                      {"pvp", !GameModesUtility::IsPve(mode)},
                      {"lobbyId", lobby->id},
                      {"consumables", Luggage::Consumables()},
                      {"latencies", Luggage::Latencies()}}),
        [this](const AwsTicketResult& i_Result) {
            // Looked up again, since the lobby may be gone by the time the answer comes; an empty
            // ticket is treated the same way. The copy gets the ticket and is put back, so that
            // the host can go on without waiting for a poll.
            auto searching = Squadron().lobby();
            if (i_Result.ticketId.empty() || !searching)
                return CommonPopups::ShowInformationPopupKeysProceed("lobby_start_battle_popup_title",
                                                                     "lobby_start_battle_popup_message", {});
            searching->ticketId = i_Result.ticketId;
            Squadron().UpdateLobby(std::move(searching));
            FollowTicket();
        },
        [this](const std::string&) { m_NextPoll = 0; });
}
void Squadrons_Lobby::FollowTicket() {
    feature().FlyTogether();
}

// --- out of it

void Squadrons_Lobby::Back() {
    const auto& lobby = Squadron().lobby();
    if (!lobby) return feature().ShowStart();
    const bool bGuest = lobby->IsGuest(Me());
    if (bGuest && lobby->IsGuestReady())
        return Call(LobbyCalls::SetPlayerStatus, Json::Object({{"status", "NotReady"}}));
    const std::string text = bGuest ? "lobby_guest_leave_popup_" : "lobby_host_leave_popup_";
    CommonPopups::AskBeforeLoss(QLocalization::Get(text + "title"), QLocalization::Get(text + "message"),
                                QLocalization::Get("lobby_leave_popup_ok"),
                                QLocalization::Get("lobby_leave_popup_cancel"), [self = Ref<Squadrons_Lobby>(this)] {
                                    if (self) self->LeaveLobby();
                                });
}
void Squadrons_Lobby::LeaveLobby() {
    // The lobby may have ended while the question was open; then there is nothing left to leave.
    const auto& lobby = Squadron().lobby();
    if (!lobby) return feature().ShowStart();
    // On a failure without a rule neither callback drops the lobby, so he stays on the page and
    // can try again.
    m_Request->Send<LeaveLobbyResult>(
        LobbyCalls::Leave, Json::Object({{"lobbyId", lobby->id}}), [this](const LeaveLobbyResult&) { Drop(nullptr); },
        [this](const std::string& i_Rule) {
            if (!i_Rule.empty()) Drop(nullptr); // it was gone already
        });
}
// i_Why is the stem of the popup's keys, as "get_lobby_deleted" leads to
// "get_lobby_deleted_popup_title"; null means that no popup is needed. The lobby is cleared before
// the start page opens.
void Squadrons_Lobby::Drop(const char* i_Why) {
    Squadron().UpdateLobby({});
    if (i_Why) {
        const std::string text = i_Why;
        CommonPopups::ShowInformationPopupKeysProceed(text + "_popup_title", text + "_popup_message", {});
    }
    feature().ShowStart();
}

// --- what the other one does

void Squadrons_Lobby::OnStepState(float) {
    const auto& lobby = Squadron().lobby();
    // Waits while a poll is under way, so that slow answers do not pile up, and while one of his
    // own actions is, since its answer brings the newer lobby.
    if (!lobby || Clock::realtime() < m_NextPoll || m_Poll->IsRunning() || m_Request->IsRunning()) return;
    constexpr int32_t c_Least = 3000; // ms
    // An interval of 1000 ms is raised to 3000 and gives 3 s, one of 5000 gives 5 s. It counts
    // from the sending of a poll, not from its answer.
    m_NextPoll = Clock::realtime() +
                 std::max(GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->lobbyPollingIntervalMs, c_Least) / 1000.;
    Poll();
}
void Squadrons_Lobby::Poll() {
    // The id is copied to tell later whether the answer still concerns the lobby he holds.
    const std::string id = Squadron().lobby()->id;
    m_Poll->Send<GetLobbyResult>(
        LobbyCalls::Get, Json::Object({{"lobbyId", id}, {"inLobby", true}}),
        [this, id](const GetLobbyResult& i_Result) {
            const auto& held = Squadron().lobby();
            // An answer that was on its way while he changed something himself is old.
            if (!held || held->id != id || m_Request->IsRunning() || !i_Result.lobbyInfo) return;
            // The lobby goes on without him, so he is led out with the reason that the answer
            // gives.
            if (!i_Result.lobbyInfo->IsJoined(Me())) return Drop(i_Result.WhyOut());
            Squadron().UpdatePeople(i_Result.membersInfo);
            // An answer without invitations leaves the known ones as they are; an empty list would
            // clear them.
            if (i_Result.invitations) Squadron().UpdateInvitations(*i_Result.invitations);
            Squadron().UpdateLobby(i_Result.lobbyInfo);
            // Comes last, when the lobby with its ticket is already stored. This is how a guest
            // follows after the host has started.
            if (!Squadron().lobby()->ticketId.empty()) FollowTicket();
        },
        [this, id](const std::string& i_Rule) {
            const auto& held = Squadron().lobby();
            // A failure without a rule is passed over, and a later poll tries again. With a rule
            // he is led out, but only if he still holds the lobby that was asked about.
            if (!i_Rule.empty() && held && held->id == id) Drop("get_lobby_deleted");
        },
        StateRequest::Kind::Silent);
}

} // namespace game

template struct engine::Class<game::Squadrons_Lobby>;
