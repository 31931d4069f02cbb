/*
 * Stores lobbies as database rows and decides from time stamps who is still there. Get reads a row
 * into a Lobby, which is a snapshot: most changes go to the row by its id, and only NoteReturn and
 * FreeSeatOfAbsent also bring the caller's copy up to date. Open and Enter call Leave first, so
 * that a player is not in two lobbies at once. Whenever an invitation appears or vanishes, the
 * invited account is touched through Squadrons.
 */
#include "backend/squadrons/lobbies.h"

#include "backend/matchmaking/matchmaking.h"
#include "engine/json/json_fields.h"
#include "engine/random/random.h"
#include "game/economy/hangar/tiers.h"

namespace backend {

using namespace game;

static DateTime AtMillisecond(int64_t i_Milliseconds) {
    return DateTime::Epoch() + TimeSpan{i_Milliseconds * TimeSpan::c_PerMillisecond};
}
static int64_t Publisher(const std::string& i_Account, Database& io_Database) {
    return io_Database.Int("SELECT publisher FROM account WHERE id = ?", i_Account).value_or(0);
}

// A lobby whose host has been silent too long counts as gone even while its row still exists. At
// second 1000 a lobby last asked for at 880 is found and one at 879 is not; EndLapsed removes
// exactly those that fail this test. The indices below follow the order of the selected columns.
Lobby Lobbies::Get(const std::string& i_Id, Call& call) {
    std::optional<Lobby> lobby;
    call.player.database().Each(
        "SELECT host, COALESCE(guest, ''), squadron, mode, tier, created, guest_ready, invited_all, guest_data, "
        "host_message, host_said, guest_message, guest_said, absent, host_away, guest_away FROM lobby WHERE id = ? AND "
        "asked >= ?",
        [&](const Database::Row& i_Row) {
            lobby = Lobby{.id = i_Id,
                          .host = i_Row.Text(0),
                          .guest = i_Row.Text(1),
                          .absent = i_Row.Text(13),
                          .squadron = int32_t(i_Row.Int(2)),
                          .data = {int32_t(i_Row.Int(4)), i_Row.Text(3), AtMillisecond(i_Row.Int(5))},
                          .bGuestReady = i_Row.Int(6) != 0,
                          .bInvitedAll = i_Row.Int(7) != 0,
                          .bHostAway = i_Row.Int(14) != 0,
                          .bGuestAway = i_Row.Int(15) != 0,
                          .hostMessage = {i_Row.Text(9), AtMillisecond(i_Row.Int(10)), {}},
                          .guestMessage = {i_Row.Text(11), AtMillisecond(i_Row.Int(12)), {}}};
            // The text is empty as long as no guest has entered, and there is nothing to parse
            // then.
            if (const std::string data = i_Row.Text(8); !data.empty()) lobby->guestData.Parse(Json::Parse(data));
        },
        i_Id, call.now.unixSeconds() - c_Patience);
    if (!lobby) throw RuleBroken("This lobby is gone", BrokenRules::DeletedLobby);
    return *lobby;
}
Lobby Lobbies::Mine(Call& call) {
    Lobby lobby = Get(call.parameters["lobbyId"].AsText(), call);
    if (!lobby.IsIn(call.player.id())) throw RuleBroken("He is not in this lobby", BrokenRules::NotInLobby);
    return lobby;
}
// Builds on Mine, so the errors come in a fixed order: the lobby is gone, the player is not in it,
// he is not its host.
Lobby Lobbies::MineAsHost(Call& call) {
    Lobby lobby = Mine(call);
    if (lobby.host != call.player.id()) throw RuleBroken("Only the host decides that", BrokenRules::NoPermission);
    return lobby;
}

std::string Lobbies::Open(const Squadron& i_Squadron, const std::string& i_GameModeId, Call& call) {
    Database& database = call.player.database();
    // Ends a lobby that he still hosts and frees a seat that he holds elsewhere, before the new
    // row names him as host.
    Leave(call.player.id(), database);
    const std::string id = SecretHex(12);
    Json version = Json::Object();    // who has another one cannot come
    constexpr size_t c_Longest = 100; // it goes to all whom he invites
    // The written JSON is measured, quotes included, so a plain text of 98 characters just fits. A
    // longer part is left out entirely, not cut.
    for (const char* part : {"appVersion", "tdVersion", "vEnv"})
        if (call.parameters[part].Write().size() <= c_Longest) version.Set(part, call.parameters[part]);
    // The column asked must be set from the start, or Get would not find the lobby. It holds
    // seconds, as all comparisons with c_Patience expect, while created holds milliseconds.
    database.Run(
        "INSERT INTO lobby (id, squadron, host, mode, tier, created, asked, host_ready, version) "
        "VALUES (?, ?, ?, ?, ?, ?, ?, 1, ?)",
        id, i_Squadron.id, call.player.id(), i_GameModeId, AircraftTierUtility::GetHangarTier(call.state),
        call.now.unixMilliseconds(), call.now.unixSeconds(), version.Write());
    return id;
}

// Someone already invited to this lobby keeps his first time and notice, because the insert is
// then ignored. Only a new row touches his account.
void Lobbies::Invite(const Lobby& i_Lobby, const std::string& i_Account, bool i_bNotice, Call& call) {
    Database& database = call.player.database();
    if (database.Run("INSERT OR IGNORE INTO invitation (account, lobby, sent, notice) VALUES (?, ?, ?, ?)", i_Account,
                     i_Lobby.id, call.now.unixMilliseconds(), int(i_bNotice)))
        Squadrons::TouchInvited(database, i_Account);
}
void Lobbies::DropInvitation(const std::string& i_Lobby, Call& call) {
    Database& database = call.player.database();
    if (database.Run("DELETE FROM invitation WHERE account = ? AND lobby = ?", call.player.id(), i_Lobby))
        Squadrons::TouchInvited(database, call.player.id());
}
void Lobbies::Enter(const Lobby& i_Lobby, const SquadronLobbyGuestData& i_Data, Call& call) {
    Database& database = call.player.database();
    // Has to come before the update: afterwards it would clear the very seat that he has just
    // taken.
    Leave(call.player.id(), database);
    // Message, readiness and absence of the previous guest are wiped. guest_asked starts at the
    // present, or FreeSeatOfAbsent could judge the new guest by an old stamp.
    database.Run(
        "UPDATE lobby SET guest = ?, guest_ready = 0, guest_data = ?, guest_message = '', guest_asked = ?, guest_away "
        "= 0, absent = '' "
        "WHERE id = ?",
        call.player.id(), i_Data.ToJson().Write(), call.now.unixSeconds(), i_Lobby.id);
    DropInvitation(i_Lobby.id, call);
}

static void End(const std::string& i_Lobby, Database& io_Database) { // those who are invited hear of it
    std::vector<std::string> invited;
    // Whom to tell is collected while the lobby still exists; they are touched after it has gone.
    io_Database.Each(
        "SELECT account FROM invitation WHERE lobby = ?",
        [&](const Database::Row& i_Row) { invited.push_back(i_Row.Text(0)); }, i_Lobby);
    io_Database.Run("DELETE FROM lobby WHERE id = ?", i_Lobby);
    for (const std::string& account : invited) Squadrons::TouchInvited(io_Database, account);
}
// A host takes the whole lobby with him, a guest only empties his seat. Someone who is in no lobby
// changes nothing.
void Lobbies::Leave(const std::string& i_Account, Database& io_Database) {
    if (const auto own = io_Database.Text("SELECT id FROM lobby WHERE host = ?", i_Account)) End(*own, io_Database);
    io_Database.Run(
        "UPDATE lobby SET guest = NULL, guest_ready = 0, guest_data = '', guest_message = '' WHERE guest = ?",
        i_Account);
}
// Finds the lobby through the player's place in it, so it must run before Leave, which removes
// that place.
void Lobbies::StopSearch(const std::string& i_Account, Call& call) {
    if (!call.matchmaking) return;
    call.player.database().Each(
        "SELECT id FROM lobby WHERE host = ?1 OR guest = ?1",
        [&](const Database::Row& i_Row) { call.matchmaking->StopLobby(i_Row.Text(0)); }, i_Account);
}
void Lobbies::EndLapsed(Call& call) {
    std::vector<std::string> lapsed;
    call.player.database().Each(
        "SELECT id FROM lobby WHERE asked < ?", [&](const Database::Row& i_Row) { lapsed.push_back(i_Row.Text(0)); },
        call.now.unixSeconds() - c_Patience);
    // Deleting waits until the query is finished, so no row disappears while the list is being
    // read.
    for (const std::string& lobby : lapsed) End(lobby, call.player.database());
}
// The player must be known to be in the lobby, since whoever is not the host is noted as its
// guest. i_Longer sets the stamp ahead for a time in which he will not ask.
void Lobbies::NotePresence(const Lobby& i_Lobby, int64_t i_Longer, Call& call) {
    constexpr int64_t c_Often = 20; // s: not with every question
    // At second 1000 a stamp of 990 stays and one of 975 is renewed, which spares most writes. The
    // second condition brings back a stamp set ahead: with c_Flight it became 2200, and a question
    // at 1500 sets it to 1500, so that patience counts from his return.
    const char* note =
        i_Lobby.host == call.player.id()
            ? "UPDATE lobby SET asked = ?1 WHERE id = ?2 AND (asked < ?1 - ?3 OR asked > ?1)"
            : "UPDATE lobby SET guest_asked = ?1 WHERE id = ?2 AND (guest_asked < ?1 - ?3 OR guest_asked > ?1)";
    call.player.database().Run(note, call.now.unixSeconds() + i_Longer, i_Lobby.id, c_Often);
}
void Lobbies::NoteReturn(Lobby& io_Lobby, Call& call) {
    const bool bHost = io_Lobby.host == call.player.id();
    // A reference into the caller's lobby, so clearing it below changes what Show will make of it,
    // and the row follows.
    bool& bAway = bHost ? io_Lobby.bHostAway : io_Lobby.bGuestAway;
    // A question that was on its way when the search began says nothing about the time after the match.
    if (!bAway || (call.matchmaking && !call.matchmaking->TicketOfLobby(io_Lobby.id, call.player.id()).empty())) return;
    bAway = false;
    call.player.database().Run(
        bHost ? "UPDATE lobby SET host_away = 0 WHERE id = ?" : "UPDATE lobby SET guest_away = 0 WHERE id = ?",
        io_Lobby.id);
}
void Lobbies::FreeSeatOfAbsent(Lobby& io_Lobby, Call& call) {
    Database& database = call.player.database();
    if (io_Lobby.guest.empty() || !database.Int("SELECT 1 FROM lobby WHERE id = ? AND guest_asked < ?", io_Lobby.id,
                                                call.now.unixSeconds() - c_Patience))
        return;
    // The order matters: the search is stopped while the lobby still names the guest, then his
    // seat is emptied, then he is noted as absent. His account is still in the old copy, which is
    // read anew only at the end.
    StopSearch(io_Lobby.guest, call);
    Leave(io_Lobby.guest, database);
    database.Run("UPDATE lobby SET absent = ? WHERE id = ?", io_Lobby.guest, io_Lobby.id);
    io_Lobby = Get(io_Lobby.id, call);
}

// Puts together what one of the two sees. Messages without an id stay unset, as does the guest
// while nobody has come.
SquadronLobbyInfo Lobbies::Show(const Lobby& i_Lobby, Call& call) {
    using Status = SquadronLobbyPlayerState::Status;
    Database& database = call.player.database();
    SquadronLobbyInfo info{.id = i_Lobby.id, .data = i_Lobby.data, .bHasInvitedAll = i_Lobby.bInvitedAll};
    // Whoever is here and starts the match is ready for it.
    info.host = {Publisher(i_Lobby.host, database), i_Lobby.bHostAway ? Status::NotReady : Status::Ready,
                 i_Lobby.bHostAway};
    if (!i_Lobby.hostMessage.messageId.empty()) info.hostMessage = i_Lobby.hostMessage;
    if (!i_Lobby.guest.empty()) {
        info.guest = {Publisher(i_Lobby.guest, database), i_Lobby.bGuestReady ? Status::Ready : Status::NotReady,
                      i_Lobby.bGuestAway};
        if (!i_Lobby.guestMessage.messageId.empty()) info.guestMessage = i_Lobby.guestMessage;
    }
    // Asked for with the calling player's id, so the answer is his own ticket and not simply the
    // lobby's.
    if (call.matchmaking) info.ticketId = call.matchmaking->TicketOfLobby(i_Lobby.id, call.player.id());
    // Enter drops the invitation of whoever comes in, so this lists those who are still expected,
    // in the order in which they were asked.
    database.Each(
        "SELECT a.publisher FROM invitation AS i JOIN account AS a ON a.id = i.account WHERE i.lobby = ? ORDER BY "
        "i.sent",
        [&](const Database::Row& i_Row) { info.invitedPlayers.push_back(i_Row.Int(0)); }, i_Lobby.id);
    return info;
}

} // namespace backend
