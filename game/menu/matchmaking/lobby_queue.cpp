/*
 * Follows a squadron's matchmaking ticket until it yields a server, fails or is stopped. Entering
 * takes the ticket out of the lobby and opens the waiting page; each step advances a clock and,
 * when due, asks for the ticket's status, and the answer proceeds, goes back or lets the search
 * run on. A stop outranks a poll: none begins while it runs, and a status that arrives meanwhile
 * is dropped. TakeServer and GoBack set m_bOver, after which no new poll or stop begins.
 */
#include "game/menu/matchmaking/lobby_queue.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/app/match_modules.h"
#include "game/match/network/network.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/store/offers.h"
#include "game/player/application_context.h"
#include "game/player/squadron_local.h"
#include "game/publisher/game_services.h"
#include "game/publisher/notifications.h"
#include "game/requests/function_key.h"
#include "game/titledata/squadrons/lobby.h"

namespace game {

static constexpr CloudScriptFunctionKey c_Describe{"AwsDescribeMatchmaking", "ERR_MM"},
    c_Stop{"AwsStopMatchmaking", "ERR_MM"};

// Two separate requests, so that a stop can go out while a describe is still under way.
void Matchmaking_LobbyQueue::OnInitializeState() {
    m_Stop = AddDecorator<StateRequest>();
    m_Describe = AddDecorator<StateRequest>();
}
// Describe and stop name the same pair, kept since OnEnterState, so later changes to the lobby do
// not alter it.
Json Matchmaking_LobbyQueue::Parameters() const {
    return Json::Object({{"lobbyId", m_LobbyId}, {"ticketId", m_TicketId}});
}

void Matchmaking_LobbyQueue::OnEnterState() {
    // With both at zero the first step polls at once.
    m_Time = m_NextPoll = 0;
    m_bOver = false;
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    SquadronLobbyInfo lobby = squadron.lobby().value_or(SquadronLobbyInfo());
    m_LobbyId = lobby.id;
    // The ticket leaves the copy that UpdateLobby stores below, so the squadron's lobby no longer
    // offers it when this state is entered again.
    m_TicketId = std::exchange(lobby.ticketId, "");
    if (m_TicketId.empty()) return Return();
    // Whoever comes back from here is asked anew whether he is ready.
    lobby.hostMessage = lobby.guestMessage = std::nullopt;
    // A seat may be empty. Both players are reset, not just the one at this device.
    for (auto* seat : {&lobby.host, &lobby.guest})
        if (*seat) {
            (*seat)->status = SquadronLobbyPlayerState::Status::NotReady;
            (*seat)->bAway = true;
        }
    // Read before the lobby is moved away on the next line.
    const std::string mode = lobby.data ? lobby.data->gameModeId : "";
    squadron.UpdateLobby(std::move(lobby));

    if (auto* module = ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchGameModeModule>())
        module->gameModeId = mode;
    MarketUtility::Close(); // the guest may stand there when his host begins, with a popup before him
    Hide<UIContent_Offers_Popup_Advanced>();
    Hide<UIContent_Popup_NeedCurrency>();
    if (auto* bar = UIManager::GetContentMain<UIContent_TopBar>(true)) bar->HideImmediate();
    m_Screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Matchmaking>();
    // Without a screen the search still runs; the other uses of m_Screen test it as well.
    if (!m_Screen) return;
    m_WhileHere.To(m_Screen->onStopButtonClicked(), this, &Matchmaking_LobbyQueue::Stop);
    m_Screen->ShowImmediate();
    m_Screen->OpenForMatchmaking(mode);
    // OpenForMatchmaking leaves button and timer hidden, so both are switched on after it. The
    // ticket exists already and can be stopped from the start.
    m_Screen->SetMatchmakingStopButtonVisible(true);
    m_Screen->SetMatchmakingTimerVisible(true);
}
void Matchmaking_LobbyQueue::OnExitState() {
    m_WhileHere.Stop();
    // The common popup is shared, so it is closed only while it carries the message from
    // TellTooLate.
    auto* popup = m_bTellsTooLate ? UIManager::GetContentMain<UIContent_Popup_Common>(true) : nullptr;
    if (popup) popup->HideImmediate(); // the match has begun
    if (m_Screen) m_Screen->HideImmediate();
}

void Matchmaking_LobbyQueue::OnStepState(float i_DeltaTime) {
    ZoFsmState::OnStepState(i_DeltaTime);
    m_Time += i_DeltaTime;
    if (m_Screen) m_Screen->SetMatchmakingTimer(m_Time);
    if (m_bOver || m_Time < m_NextPoll || m_Describe->IsRunning() || m_Stop->IsRunning()) return;
    constexpr float c_Least = 1; // s
    // The interval counts from sending, with a floor that keeps a tiny or zero setting from
    // polling on nearly every step: at 12 s an interval of 0.2 gives 13, one of 5 gives 17.
    m_NextPoll =
        m_Time + std::max(GamePlayFab::Get<PTD_PlayWithSquadronConfig>()->describeMatchmakingInterval, c_Least);
    Poll();
}
void Matchmaking_LobbyQueue::Poll() {
    // A failure with an empty i_Rule changes nothing, and the next interval tries again.
    m_Describe->Send<AwsDescribeMatchmakingResult>(
        c_Describe, Parameters(), [this](const AwsDescribeMatchmakingResult& i_Result) { TakePoll(i_Result); },
        [this](const std::string& i_Rule) {
            if (!i_Rule.empty()) GoBack(); // the lobby is gone: its page says so
        },
        StateRequest::Kind::Silent);
}
void Matchmaking_LobbyQueue::TakePoll(const AwsDescribeMatchmakingResult& i_Result) {
    if (m_bOver || m_Stop->IsRunning()) return;
    const auto* ticket = i_Result.ticket0();
    // Only an invalid ticket ends the search here; after other errors the next poll asks again.
    if (!ticket) {
        if (i_Result.error == "INVALID_TICKET") GoBack("lobby_matchmaking_invalid_ticket");
        return;
    }
    const std::string& status = ticket->status;
    if (status == "COMPLETED") return TakeServer(ticket->connection);
    if (status == "CANCELLED") return GoBack("lobby_matchmaking_cancelled_by_others");
    if (status == "TIMED_OUT" || status == "FAILED" || i_Result.matchmakingStatus == "FAIL")
        return GoBack("lobby_matchmaking_failed");
    if (!m_Screen) return;
    // The stop button goes while a server is being placed, and returns if a later status is an
    // earlier one again.
    const bool bNearlyThere = status == "PLACING";
    m_Screen->SetMatchmakingStopButtonVisible(!bNearlyThere);
    if (!bNearlyThere) m_Screen->SetMatchmakingTimerVisible(true);
}
void Matchmaking_LobbyQueue::TakeServer(const AwsDescribeMatchmakingResult::GameSessionConnectionInfo& i_Connection) {
    m_bOver = true;
    GameServerInfo info{i_Connection.ipAddress, i_Connection.port, ""};
    const std::string& me = ApplicationContext::userMain()->playerPlayFabId();
    // The id is looked for inside playerId, which may hold more than the id itself. If several
    // sessions match, the last one counts.
    for (const auto& session : i_Connection.matchedPlayerSessions)
        if (session.playerId.find(me) != std::string::npos) info.playerSession = session.playerSessionId;
    // Only the GameServerInfo part of the module is overwritten. It and the network mode are set
    // before the event tells listeners to go on.
    if (auto* server = ZoGameModulesManager::GetOrAddModuleMain<GameServerInfoModule>())
        static_cast<GameServerInfo&>(*server) = info;
    Network::SetOfflineMode(false);
    if (m_Screen) m_Screen->SetMatchmakingStopButtonVisible(false);
    NotificationUtility::Tell("match_found");
    GameServices::Tell(PlayerAction::EnterGame);
    m_OnProceedEvent.Raise();
}

void Matchmaking_LobbyQueue::Stop() {
    if (m_bOver || m_Stop->IsRunning()) return;
    // Hiding the timer shows the loading circle while the answer is awaited. A failed request
    // brings the timer back; after a refusal it returns with the next poll that finds the ticket
    // not yet placing.
    if (m_Screen) m_Screen->SetMatchmakingTimerVisible(false);
    auto goOn = [this](const std::string&) {
        if (m_Screen) m_Screen->SetMatchmakingTimerVisible(true);
    };
    m_Stop->Send<AwsTicketResult>(
        c_Stop, Parameters(),
        [this](const AwsTicketResult& i_Result) {
            if (i_Result.bSuccess) return GoBack();
            if (m_Screen) m_Screen->SetMatchmakingStopButtonVisible(false);
            TellTooLate(); // a match is there, or nearly
        },
        goOn, StateRequest::Kind::Invisible);
}
void Matchmaking_LobbyQueue::TellTooLate() { // the search goes on behind it
    m_bTellsTooLate = true;
    CommonPopups::ShowInformationPopupKeysProceed("lobby_matchmaking_cannot_cancel_ticket_popup_title",
                                                  "lobby_matchmaking_cannot_cancel_ticket_popup_message",
                                                  [self = Ref<Matchmaking_LobbyQueue>(this)] {
                                                      if (self) self->m_bTellsTooLate = false;
                                                  });
}
// i_Why is the stem of two text keys: "lobby_matchmaking_failed" gives
// "lobby_matchmaking_failed_popup_title" and "lobby_matchmaking_failed_popup_message". With a
// popup the state is left only once that is closed; m_bOver, set first, keeps new polls from
// starting behind it.
void Matchmaking_LobbyQueue::GoBack(const char* i_Why) {
    m_bOver = true;
    auto leave = [self = Ref<Matchmaking_LobbyQueue>(this)] {
        if (!self) return;
        if (self->m_Screen) self->m_Screen->Close();
        self->Return();
    };
    if (!i_Why) return leave();
    const std::string text = i_Why;
    CommonPopups::ShowInformationPopupKeysProceed(text + "_popup_title", text + "_popup_message", leave);
}

} // namespace game

template struct engine::Class<game::Matchmaking_LobbyQueue>;
