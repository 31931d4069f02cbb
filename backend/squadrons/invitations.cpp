/*
 * Lists the lobbies to which the calling player is invited, the earliest invitation first. One
 * query brings together the invitation, its lobby and the accounts of host and guest, and each row
 * becomes one record for the game.
 */
#include "backend/squadrons/invitations.h"

#include "backend/content/experiments.h"

namespace backend {

using namespace game;

std::vector<SquadronLobbyInvitation> Invitations::Of(Call& call) {
    std::vector<SquadronLobbyInvitation> invitations;
    auto at = [](int64_t i_Milliseconds) {
        return DateTime::Epoch() + TimeSpan{i_Milliseconds * TimeSpan::c_PerMillisecond};
    };
    // Lobby and host must exist, or the invitation is left out. The guest is joined loosely
    // because a lobby may still wait for one; his number is then 0. Both l.created and i.sent are
    // milliseconds, which the lambda above turns into dates.
    call.player.database().Each(
        "SELECT l.id, l.tier, l.mode, l.created, h.publisher, COALESCE(g.publisher, 0), i.sent, l.version, l.host, "
        "i.notice "
        "FROM invitation AS i JOIN lobby AS l ON l.id = i.lobby JOIN account AS h ON h.id = l.host "
        "LEFT JOIN account AS g ON g.id = l.guest WHERE i.account = ? ORDER BY i.sent",
        [&](const Database::Row& i_Row) {
            const Json version = Json::Parse(i_Row.Text(7)); // of the host's game, as it said with his call
            invitations.push_back(
                {.lobbyId = i_Row.Text(0),
                 .lobbyData = SquadronLobbyData{int32_t(i_Row.Int(1)), i_Row.Text(2), at(i_Row.Int(3))},
                 .hostPlayerId = i_Row.Int(4),
                 .guestPlayerId = i_Row.Int(5),
                 .dateTime = at(i_Row.Int(6)),
                 .appVersion = version["appVersion"].AsText(),
                 .virtualEnv = version["vEnv"].AsText(),
                 .tdVersion = version["tdVersion"].AsInt(),
                 .hostPatchIds = Experiments::OnlineOf(i_Row.Text(8), call.content.ofMost()),
                 .bWithNotice = i_Row.Int(9) != 0});
        },
        call.player.id());
    return invitations;
}

} // namespace backend
