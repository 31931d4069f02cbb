// A player looks for others. Where nobody brings players together every search fails, and the game plays at home.
#include "backend/hosting/matchmaking.h"

#include "backend/functions/battle/participants.h"
#include "backend/functions/function.h"
#include "game/titledata/match/game_modes.h"

namespace backend {

using namespace game;

static Json Refuse(const char* i_Why) {
    return Json::Object({{"success", false}, {"error", i_Why}});
}
static Json Accept(const std::string& i_Ticket) {
    return Json::Object({{"success", true}, {"ticketId", i_Ticket}});
}

static const Function s_AwsStartMatchmaking("AwsStartMatchmaking", [](Call& call) {
    call.bRepeatable = true;
    if (!call.matchmaking) {
        call.result = Refuse("GENERIC_ERROR");
        return;
    }
    MmHuman player = DescribePlayer(call.player, call.content);
    player.segments.gameModeId = call.parameters["gameModeId"].AsText();
    // A match server is nothing for an account that never played, nor for a mode that nobody has.
    if (player.playerData.aircrafts.empty() ||
        !call.content.Get<PTD_GameModes>().GetEntryById(player.segments.gameModeId)) {
        call.result = Refuse("GENERIC_ERROR");
        return;
    }
    player.playerData.consumables = ActiveConsumables(call.player, call.parameters["consumables"]);
    player.matchingUnlockedTierMin = std::max(player.unlockedTier - 1, 0); // neighbours may meet
    player.matchingUnlockedTierMax = player.unlockedTier + 1;
    Latencies latencies;
    for (const Json& place : call.parameters["latencies"].elements())
        latencies[place["locationId"].AsText()] = std::max(place["latency"].AsInt(), 0);
    call.result =
        Accept(call.matchmaking->Start(std::move(player), call.parameters["pvp"].AsBool(), std::move(latencies)));
});

static const Function s_AwsDescribeMatchmaking("AwsDescribeMatchmaking", [](Call& call) {
    call.bRepeatable = true;
    const Json ticket =
        call.matchmaking ? call.matchmaking->Describe(call.parameters["ticketId"].AsText(), call.player.id()) : Json();
    if (ticket.IsNull()) {
        call.result = Refuse("INVALID_TICKET");
        return;
    }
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
