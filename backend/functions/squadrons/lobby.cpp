// Lobbies: where two of a squadron meet before they fly together. Each answer brings the lobby as it is then.
#include "backend/squadrons/lobbies.h"

#include "backend/matchmaking/matchmaking.h"
#include "backend/squadrons/invitations.h"
#include "backend/squadrons/show.h"
#include "backend/squadrons/talk.h"
#include "backend/standings/people.h"
#include "engine/json/json_fields.h"
#include "game/meta/squadrons/lobby_distance.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/squadrons/lobby.h"

namespace backend {

using namespace game;

// Reads the lobby anew by its id. Callers that have just written to it hold an older copy, which
// would show the state before their change.
static void ShowLobby(const std::string& i_Lobby, Call& call) {
    call.result.Set("lobbyInfo", ToJson(Lobbies::Show(Lobbies::Get(i_Lobby, call), call)));
}

static std::string CountryOf(const std::string& i_Account, Call& call) {
    return People::CountryOf(call.player.database(), i_Account);
}

static const Function s_LobbyCreate("PlayWithSquadron.createLobby", [](Call& call) {
    const PlayWithSquadronConfig& config = call.content.Get<PTD_PlayWithSquadronConfig>();
    // `call.matchmaking` is a pointer that may be null. Without it no lobby is opened at all,
    // since the two could never be brought into a match.
    if (!config.bEnabled || !call.matchmaking)
        throw RuleBroken("Nobody flies together here", BrokenRules::NoPermission);
    const Squadron squadron = Squadrons::Mine(call);
    // A mode that the title data does not know is refused like one that is forced offline. `known`
    // is tested first because there is nothing to dereference for an unknown mode.
    auto isForTwo = [&](const std::string& i_Mode) {
        const auto known = call.content.Get<PTD_GameModes>().GetEntryById(i_Mode);
        return known && !known->bForceOffline;
    };
    // The mode fixed by the config goes before the one the client asks for, which is read only
    // when the fixed one does not pass.
    const std::string mode =
        isForTwo(config.fixedGameModeId) ? config.fixedGameModeId : call.parameters["gameModeId"].AsText();
    // Tested again, because the mode may now be the client's. If the fixed one is offline and the
    // client names an unknown one, it ends here and no lobby is opened.
    if (!isForTwo(mode)) throw RuleBroken("This mode is not for two", BrokenRules::NoPermission);
    if (!LobbyDistance::MayOpen(CountryOf(call.player.id(), call), call.state))
        throw RuleBroken("No machine is near enough", BrokenRules::LobbyTooFar);
    ShowLobby(Lobbies::Open(squadron, mode, call), call);
});

static const Function s_LobbyGet("PlayWithSquadron.getLobby", [](Call& call) {
    call.bRepeatable = true;
    const Squadron squadron = Squadrons::Mine(call);
    // Taken by its id and not with `Lobbies::Mine`, so that a member of the squadron who has no
    // seat in it can look at it too.
    Lobby lobby = Lobbies::Get(call.parameters["lobbyId"].AsText(), call);
    // Who was sent away still sees it, and so learns that he is not in it any more.
    if (lobby.squadron != squadron.id) throw RuleBroken("It is one of another squadron", BrokenRules::NotInLobby);
    // The caller's presence and return are noted before an absent one's seat is freed, so that
    // this very call already counts for him. All three work on the same `lobby`, which is then
    // shown without being read again.
    if (lobby.IsIn(call.player.id())) Lobbies::NotePresence(lobby, 0, call);
    if (lobby.IsIn(call.player.id()) && call.parameters["inLobby"].AsBool()) Lobbies::NoteReturn(lobby, call);
    Lobbies::FreeSeatOfAbsent(lobby, call);
    call.result.Set("lobbyInfo", ToJson(Lobbies::Show(lobby, call)));
    // Set only for the one whose absence was noted. For others the field is missing, not false.
    if (lobby.absent == call.player.id()) call.result.Set("wasAbsent", true);
    std::vector<PlayerInfo> people;
    for (const Member& member : squadron.members)
        if (member.IsPerson()) people.push_back(Show::Player(member.player, call));
    call.result.Set("membersInfo", ToJson(people));
    call.result.Set("receivedInvitations", ToJson(Invitations::Of(call)));
});

static const Function s_LobbyLeave("PlayWithSquadron.leaveLobby", [](Call& call) {
    const Lobby lobby = Lobbies::Mine(call);
    // The search ends before the seat is given up, so that at no moment one runs for a lobby he
    // has already left.
    Lobbies::StopSearch(call.player.id(), call);
    Lobbies::Leave(call.player.id(), call.player.database());
});
static const Function s_LobbyKick("PlayWithSquadron.kickFromLobby", [](Call& call) {
    const Lobby lobby = Lobbies::MineAsHost(call);
    // The client names a player by number, but the lobby keeps its guest as an account; the member
    // found here leads from one to the other. If the seat is empty or somebody else has it,
    // nothing changes, so a second kick of the same player just brings the lobby as it is.
    const auto member = Squadrons::FindMember(call.player.database(), call.parameters["playerIdToKick"].AsInt64());
    if (member && !lobby.guest.empty() && member->account == lobby.guest) { // else he has gone by himself
        Lobbies::StopSearch(lobby.guest, call);
        Lobbies::Leave(lobby.guest, call.player.database());
    }
    ShowLobby(lobby.id, call);
});

// --- invitations: to people of the squadron. Pilots of the game never come.

// Which rule forbids it; none: he is invited.
static const char* Invite(const Lobby& i_Lobby, int64_t i_Player, Call& call) {
    // The member is looked up among all squadrons, hence the comparison with the lobby's own. An
    // unknown number, a pilot of the game, a stranger and one who already sits in the lobby all
    // get the same rule.
    const auto member = Squadrons::FindMember(call.player.database(), i_Player);
    if (!member || !member->IsPerson() || member->squadron != i_Lobby.squadron || i_Lobby.IsIn(member->account))
        return BrokenRules::PlayerNotInSquadron;
    if (LobbyDistance::WhyNotInvite(CountryOf(call.player.id(), call), CountryOf(member->account, call), call.state) !=
        CannotInviteLobbyReason::None)
        return BrokenRules::LobbyTooFar;
    // Without the parameter a push notification is asked for.
    Lobbies::Invite(i_Lobby, member->account, call.parameters["sendPushNotification"].AsBool(true), call);
    return nullptr;
}
// Both ways to invite begin here: only the host may do it, and only while the guest's seat is
// empty.
static Lobby WithRoom(Call& call) {
    Lobby lobby = Lobbies::MineAsHost(call);
    if (!lobby.guest.empty()) throw RuleBroken("Somebody has come already", BrokenRules::FullLobby);
    return lobby;
}
static const Function s_LobbyInvite("PlayWithSquadron.sendInvitation", [](Call& call) {
    const Lobby lobby = WithRoom(call);
    // The result is the broken rule, so a null pointer means that the invitation went out.
    if (const char* rule = Invite(lobby, call.parameters["invitedPlayerId"].AsInt64(), call))
        throw RuleBroken("He cannot be invited", rule);
    ShowLobby(lobby.id, call);
});
static const Function s_LobbyInviteAll("PlayWithSquadron.inviteAll", [](Call& call) {
    const Lobby lobby = WithRoom(call);
    Database& database = call.player.database();
    // This works once for each lobby; later calls only show it. What `Invite` returns is dropped
    // on purpose: of three players with one too far away, two are invited, and the one does not
    // stop the others.
    if (!lobby.bInvitedAll) {
        for (const Json& player : call.parameters["invitedPlayerIds"].elements()) Invite(lobby, player.AsInt64(), call);
        database.Run("UPDATE lobby SET invited_all = 1 WHERE id = ?", lobby.id);
        // One note for the whole squadron, however many were invited. Its text is the lobby's id,
        // not words to be read.
        Talk::Note(lobby.squadron, SquadronChatMessageType::InviteAllNotification,
                   {.player = Squadrons::PlayerId(call), .text = lobby.id}, database, call.now);
    }
    ShowLobby(lobby.id, call);
});

// Accepting an invitation and changing the lobby both end here. Every refusal comes before
// `StopSearch` and `Enter`, so whoever is turned away keeps the lobby and the search he had.
static void ComeInto(const std::string& i_Lobby, Call& call) {
    constexpr size_t c_MostPlaces = 20, c_MostAircraft = 5;
    const Lobby lobby = Lobbies::Get(i_Lobby, call);
    // Knowing a lobby's id is not enough: there must be an invitation for this account to this
    // lobby. No row gives no value, and that counts as gone.
    if (!call.player.database().Int("SELECT 1 FROM invitation WHERE account = ? AND lobby = ?", call.player.id(),
                                    i_Lobby))
        throw RuleBroken("This invitation is gone", BrokenRules::MissingInvitation);
    if (!lobby.guest.empty()) throw RuleBroken("Somebody else has come", BrokenRules::FullLobby);
    SquadronLobbyGuestData data;
    data.Parse(call.parameters["data"]);
    // The client may send an object with any keys. Only keys shorter than 40 bytes with a true
    // value stay, each stored as plain `true`: {"a": true, "b": false} becomes {"a": true}.
    Json consumables = Json::Object(); // nothing else is kept of what he sends
    for (const auto& [key, value] : data.consumables.members())
        if (key.size() < 40 && value.AsBool()) consumables.Set(key, true);
    data.consumables = consumables;
    // Only ever shortens: 25 latencies become 20, while 3 stay 3 and are not filled up. The
    // aircraft are cut in the same way at 5.
    data.latencies.resize(std::min(data.latencies.size(), c_MostPlaces));
    data.hangarOverrides.resize(std::min(data.hangarOverrides.size(), c_MostAircraft));
    // He may come from another lobby with a search under way, and that must not go on without him.
    Lobbies::StopSearch(call.player.id(), call);
    Lobbies::Enter(lobby, data, call);
    ShowLobby(i_Lobby, call);
}
static const Function s_LobbyAnswerInvitation("PlayWithSquadron.answerInvitation", [](Call& call) {
    const std::string& lobby = call.parameters["lobbyId"].AsText();
    // Any answer but exactly "Accept" drops the invitation, and then no lobby is shown.
    if (call.parameters["answer"].AsText() == "Accept") return ComeInto(lobby, call);
    Lobbies::DropInvitation(lobby, call);
});
// Needs an invitation to the new lobby just as an accepted answer does.
static const Function s_LobbyChange("PlayWithSquadron.changeLobby",
                                    [](Call& call) { ComeInto(call.parameters["joiningLobbyId"].AsText(), call); });

// --- before the match, and after it

static const Function s_LobbySetStatus("PlayWithSquadron.setPlayerStatus", [](Call& call) {
    const Lobby lobby = Lobbies::Mine(call);
    if (lobby.guest == call.player.id()) { // the host is always ready: he starts the match
        // Once there is a ticket for this lobby with this guest, he can no longer take his
        // readiness back or give it.
        if (call.matchmaking && !call.matchmaking->TicketOfLobby(lobby.id, lobby.guest).empty())
            throw RuleBroken("The search has begun", BrokenRules::BattleAlreadyStarted);
        // "I need a break" is no longer true then.
        call.player.database().Run(
            "UPDATE lobby SET guest_ready = ?1, guest_message = CASE WHEN ?1 THEN '' ELSE guest_message END WHERE id = "
            "?2",
            int(call.parameters["status"].AsText() == "Ready"), lobby.id);
    }
    ShowLobby(lobby.id, call);
});
static const Function s_LobbySay("PlayWithSquadron.sendLobbyTemplateMessage", [](Call& call) {
    const Lobby lobby = Lobbies::Mine(call);
    // Only the id of a known template is kept, so no free text passes between the two here.
    const std::string& message = call.parameters["templateMessageId"].AsText();
    if (!call.content.Get<PTD_LobbyTemplateMessages>().GetEntryById(message))
        throw RuleBroken("There is no such message");
    // Each of the two has his own message and time, so one does not overwrite the other's.
    // `Lobbies::Mine` has given a lobby he is in, so whoever is not the host is the guest.
    call.player.database().Run(lobby.host == call.player.id()
                                   ? "UPDATE lobby SET host_message = ?, host_said = ? WHERE id = ?"
                                   : "UPDATE lobby SET guest_message = ?, guest_said = ? WHERE id = ?",
                               message, call.now.unixMilliseconds(), lobby.id);
    ShowLobby(lobby.id, call);
});

} // namespace backend
