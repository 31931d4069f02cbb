// A player looks for others. Where nobody brings players together every search fails, and the game plays at home.
#include "backend/matchmaking/matchmaking.h"

#include "backend/content/experiments.h"
#include "backend/functions/battle/participants.h"
#include "backend/player/function.h"
#include "backend/squadrons/lobbies.h"
#include "game/titledata/match/game_modes.h"

namespace backend {

using namespace game;

static Json Refuse(const char* i_Why) {
    return Json::Object({{"success", false}, {"error", i_Why}});
}
static Json Accept(const std::string& i_Ticket) {
    return Json::Object({{"success", true}, {"ticketId", i_Ticket}});
}

static Latencies ReadLatencies(const Json& i_Places) {
    constexpr size_t c_Most = 64; // places; who names more means none of ours
    Latencies latencies;
    for (const Json& place : i_Places.elements())
        if (latencies.size() < c_Most) latencies[place["locationId"].AsText()] = std::max(place["latency"].AsInt(), 0);
    return latencies;
}
// The host starts it for both. What his comrade flies, and what he has switched on, that one has said himself.
static std::string StartTogether(const Lobby& i_Lobby, MmHuman i_Host, Call& call) {
    // He asks again when the answer was lost on its way.
    if (const std::string begun = call.matchmaking->TicketOfLobby(i_Lobby.id, i_Lobby.host); !begun.empty())
        return begun;
    if (i_Lobby.guest.empty() || !i_Lobby.bGuestReady)
        throw RuleBroken("The other one is not ready", BrokenRules::LobbyNotReady);
    Player comrade(call.player.database(), i_Lobby.guest);
    MmHuman guest = DescribePlayer(comrade, call.content, i_Lobby.guestData.hangarOverrides);
    guest.playerData.consumables = ConsumablesSwitchedOn(comrade, i_Lobby.guestData.consumables);
    guest.segments = i_Host.segments;
    i_Host.playerData.additionalData.lobbyId = guest.playerData.additionalData.lobbyId = i_Lobby.id;
    const Latencies own = ReadLatencies(call.parameters["latencies"]);
    const Latencies his = ReadLatencies(ToJson(i_Lobby.guestData.latencies));
    call.player.database().Run(
        "UPDATE lobby SET guest_ready = 0, host_message = '', guest_message = '', asked = ?1, guest_asked = ?1, "
        "host_away = 1, guest_away = 1 WHERE id = ?2",
        call.now.unixSeconds(), i_Lobby.id);
    return call.matchmaking->StartTogether({std::move(i_Host), std::move(guest)}, call.parameters["pvp"].AsBool(),
                                           {own, his});
}

static const Function s_AwsStartMatchmaking("AwsStartMatchmaking", [](Call& call) {
    call.bRepeatable = true;
    if (!call.matchmaking) {
        call.result = Refuse("GENERIC_ERROR");
        return;
    }
    const bool bAlone = call.parameters["lobbyId"].AsText().empty();
    const Lobby lobby = bAlone ? Lobby() : Lobbies::MineAsHost(call);
    MmHuman player = DescribePlayer(call.player, call.content);
    player.segments.segments = Experiments::Of(call.player.id(), call.content);
    player.segments.gameModeId = bAlone ? call.parameters["gameModeId"].AsText() : lobby.data.gameModeId;
    // A match server is nothing for an account that never played, nor for a mode that nobody has.
    if (player.playerData.aircrafts.empty() ||
        !call.content.Get<PTD_GameModes>().GetEntryById(player.segments.gameModeId)) {
        call.result = Refuse("GENERIC_ERROR");
        return;
    }
    player.playerData.consumables = ConsumablesSwitchedOn(call.player, call.parameters["consumables"]);
    player.matchingUnlockedTierMin = std::max(player.unlockedTier - 1, 0); // neighbours may meet
    player.matchingUnlockedTierMax = player.unlockedTier + 1;
    call.result = Accept(bAlone ? call.matchmaking->Start(std::move(player), call.parameters["pvp"].AsBool(),
                                                          ReadLatencies(call.parameters["latencies"]))
                                : StartTogether(lobby, std::move(player), call));
});

static const Function s_AwsDescribeMatchmaking("AwsDescribeMatchmaking", [](Call& call) {
    call.bRepeatable = true;
    const Json ticket =
        call.matchmaking ? call.matchmaking->Describe(call.parameters["ticketId"].AsText(), call.player.id()) : Json();
    if (ticket.IsNull()) {
        call.result = Refuse("INVALID_TICKET");
        return;
    }
    // The lobby waits for the two until they are back from their match.
    if (const std::string& id = call.parameters["lobbyId"].AsText(); !id.empty())
        Lobbies::NotePresence(Lobbies::Mine(call), ticket["Status"].AsText() == "COMPLETED" ? Lobbies::c_Flight : 0,
                              call);
    call.result = Json::Object({{"success", true},
                                {"mmStatus", ticket["Status"]},
                                {"awsResponse", Json::Object({{"TicketList", Json::Array({ticket})}})}});
});

static const Function s_AwsStopMatchmaking("AwsStopMatchmaking", [](Call& call) {
    call.bRepeatable = true;
    const std::string& ticket = call.parameters["ticketId"].AsText();
    const bool bTooLate =
        call.matchmaking && call.matchmaking->Stop(ticket, call.player.id()) == Matchmaking::Outcome::TooLate;
    call.result = bTooLate ? Refuse("CANNOT_CANCEL_TICKET") : Accept(ticket); // one that is gone is stopped, too
});

} // namespace backend
