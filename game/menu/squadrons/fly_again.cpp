/*
 * Runs the time after a shared match as one coroutine, from showing the screen to the choice to
 * fly again or part. Both buttons of the screen settle a single answer, which ends the loop; until
 * then the loop keeps asking the server for the lobby and hands what comes back to Squadron(). A
 * listener for lobby updates redraws messages and news from there, so polls and answers to sent
 * messages take the same path. A lobby has to exist once the screen is to be shown, since its id
 * is read first.
 */
#include "game/menu/squadrons/fly_again.h"

#include "engine/time/clock.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/menu/squadrons/formation_screen.h"
#include "game/menu/squadrons/lobby_state.h"
#include "game/meta/match/summary.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"
#include "game/results/squadrons/lobby_results.h"
#include "game/startup/function_answer.h"
#include "game/titledata/squadrons/lobby.h"

namespace game {

using LobbyUtility::Squadron;

// Results of the match fill the card first. If the id is found among the squadron's members, their
// avatar and name replace those of the match, and country and role are added; an unknown id leaves
// the results as they are.
static UIElement_SummaryFormation_Player::Data Describe(const PlayerResults& i_Player, int64_t i_Id) {
    UIElement_SummaryFormation_Player::Data side{.avatarId = i_Player.avatarId, .name = i_Player.playerName};
    // Without a best aircraft both ids stay empty, and the card then names no aircraft.
    if (const AircraftResults* best = SummaryUtility::FindBestAircraft(i_Player.aircrafts)) {
        side.aircraftId = best->aircraftId;
        side.skinId = best->skinId;
    }
    if (const auto& members = Squadron().info().members)
        for (const SquadronMemberInfo& member : *members)
            if (member.player.playerId == i_Id) {
                side.avatarId = member.player.avatarId;
                side.name = member.player.playerName;
                side.countryCode = member.player.countryCode;
                side.role = member.role;
            }
    return side;
}
// Index 0 is the player and 1 his comrade, as the screen's Side counts them. Both cards stay blank
// if the results hold no team for him.
static UIContent_SummaryFormation::Data DescribeBoth(const GameModeResults& i_Results,
                                                     const SquadronLobbyInfo& i_Lobby) {
    UIContent_SummaryFormation::Data sides;
    const auto user = ApplicationContext::userMain();
    const std::string& me = user->playerPlayFabId();
    const TeamResults* team = i_Results.GetTeamByPlayerId(me);
    if (!team) return sides;
    const auto& other = i_Lobby.IsHost(user->userId()) ? i_Lobby.guest : i_Lobby.host;
    if (other) sides[1] = Describe({}, other->id); // he may have missed the match
    for (const PlayerResults& player : team->players) {
        if (player.playerId == me) sides[0] = Describe(player, user->userId());
        // The lobby's id picks the comrade among the team, so he is found even when his seat is
        // empty by now. This overwrites the card made from the seat, which had no aircraft.
        if (player.playerId != me && player.lobbyId == i_Lobby.id) sides[1] = Describe(player, other ? other->id : 0);
    }
    return sides;
}
static void ShowWhatTheySaid(UIContent_SummaryFormation& io_Screen) {
    const auto& lobby = Squadron().lobby();
    if (!lobby) return;
    const bool bHost = lobby->IsHost(ApplicationContext::userMain()->userId());
    // Messages are stored by seat, host and guest, but the screen wants own and other, so they are
    // swapped for a guest. A missing message becomes an empty one, which hides the bubble.
    const auto &own = bHost ? lobby->hostMessage : lobby->guestMessage,
               &other = bHost ? lobby->guestMessage : lobby->hostMessage;
    io_Screen.SetMessageData(UIContent_SummaryFormation::Left, own.value_or(LobbyMessageData()));
    io_Screen.SetMessageData(UIContent_SummaryFormation::Right, other.value_or(LobbyMessageData()));
    const auto& seat = bHost ? lobby->guest : lobby->host;
    using Other = UIContent_SummaryFormation::Other;
    // Somebody else who was invited may have taken the place of the one who left.
    io_Screen.SetOther(!seat         ? Other::Left
                       : seat->bAway ? Other::Away
                                     : Other::Waits,
                       seat ? Describe({}, seat->id).name : "");
}

// Why he is not in the lobby any more, as a text tells him; none: he is, or the line is only slow.
static const char* FindWhyOut(const FunctionAnswer<GetLobbyResult>& i_Answer) {
    // A deleted lobby comes as an error, so it is tested before the result. Other failures give
    // null, and the loop simply asks again.
    if (i_Answer.error == BrokenRules::DeletedLobby) return "get_lobby_deleted";
    if (!i_Answer.result || !i_Answer.result->lobbyInfo) return nullptr;
    return i_Answer.result->lobbyInfo->IsJoined(ApplicationContext::userMain()->userId()) ? nullptr
                                                                                          : i_Answer.result->WhyOut();
}

Routine ShowFormation(GameModeResults i_Results) {
    const auto* config = GamePlayFab::Get<PTD_PlayWithSquadronConfig>();
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_SummaryFormation>();
    if (!screen || !config->bPlayAgainAvailable) {
        LeaveLobbySilently();
        co_return;
    }
    const std::string id = Squadron().lobby()->id;
    const Json which = Json::Object({{"lobbyId", id}});
    engine::Answer<bool> again;
    Listening waiting;
    // The answer is captured by value in both buttons and in the popup further down; whichever
    // fires settles the same wait.
    waiting.To(screen->onPlayAgainSelectedEvent(), [again] { again(true); });
    waiting.To(screen->onLeaveSelectedEvent(), [again] { again(false); });
    waiting.To(screen->onTemplateMessageSelectedEvent(), [screen, which](const std::string& i_Message) {
        // The cooldown starts with the sending, not with the server's answer, so a slow line
        // leaves no gap for a second message.
        screen->SetInputMessagesCooldown();
        Json parameters = which;
        parameters.Set("templateMessageId", i_Message);
        ExecuteAndKeep(RequestBuilderHelper::BuildSilentRequest<LobbyResult>(
            PlayFabHandlers::Lobby::SendMessage, parameters, [](IRequest& i_Request) {
                const auto result = ResponseUtils::GetResult<LobbyResult>(i_Request);
                // The answer may come after the lobby was cleared below; the check keeps it from
                // bringing the lobby back.
                if (result && Squadron().lobby()) Squadron().UpdateLobby(result->lobbyInfo);
            }));
    });
    waiting.To(Squadron().onLobbyUpdatedEvent(), [screen] { ShowWhatTheySaid(*screen); });
    // Cards first: the news line falls back on the right card's name when the seat gives none.
    screen->SetData(DescribeBoth(i_Results, *Squadron().lobby()));
    ShowWhatTheySaid(*screen);
    screen->ShowImmediate();

    constexpr double c_Often = 3; // s
    // Zero lets the first question go out at once.
    double next = 0;
    while (!again.IsReady()) {
        if (Clock::realtime() < next) {
            co_await NextFrame{};
            continue;
        }
        auto answer = AskFunction<GetLobbyResult>(PlayFabHandlers::Lobby::Get, which);
        while (!answer.IsReady() && !again.IsReady()) co_await NextFrame{};
        if (again.IsReady()) break;
        // Counted from the answer, so requests never overlap: asked at 10 s and answered at 11 s,
        // the next goes out at 14 s.
        next = Clock::realtime() + c_Often;
        if (const char* why = FindWhyOut(answer.value())) {
            // He is out, so the local lobby goes before the popup tells him why. The reason is the
            // stem of both text keys: "get_lobby_deleted" gives "get_lobby_deleted_popup_title".
            Squadron().UpdateLobby({});
            const std::string text = why;
            CommonPopups::ShowInformationPopupKeysProceed(text + "_popup_title", text + "_popup_message",
                                                          [again] { again(false); });
            co_await again;
        } else if (const auto& result = answer.value().result; result && result->lobbyInfo) {
            Squadron().UpdateLobby(result->lobbyInfo);
        }
    }
    screen->HideImmediate();
    if (!again.value()) LeaveLobbySilently();
}

} // namespace game
