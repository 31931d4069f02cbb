// Two of a squadron who want to fly together wait for each other in a lobby. The host opens it, invites others of his squadron, and
// starts the match once somebody has come and is ready. It ends when the host leaves it, or has not been seen for a while. A
// guest who has not been seen makes room for another one.
//
// The search for a match lives in Matchmaking alone: a host program that was started again knows of none, and the two simply wait on.
#pragma once

#include "backend/squadrons/squadrons.h"
#include "game/records/squadron_lobby.h"

namespace backend {

struct Lobby {
    std::string id, host, guest; // accounts; no guest: nobody has come yet
    std::string absent;          // the account of the last guest who was silent for too long
    int32_t squadron = game::SquadronId::invalidId;
    game::SquadronLobbyData data;
    bool bGuestReady = false, bInvitedAll = false;
    bool bHostAway = false, bGuestAway = false; // since their match began; until they are in the lobby again
    game::SquadronLobbyGuestData guestData;     // as the guest himself sent it
    game::LobbyMessageData hostMessage, guestMessage;
    bool IsIn(const std::string& i_Account) const { return i_Account == host || i_Account == guest; }
};

namespace Lobbies {

constexpr int64_t c_Patience = 120;   // s that either may be silent
constexpr int64_t c_Flight = 20 * 60; // s for a match and for looking at what it brought

// The one that the call names.
Lobby Get(const std::string& i_Id, Call& call); // DeletedLobby
Lobby Mine(Call& call);                         // NotInLobby for who is not in it
Lobby MineAsHost(Call& call);                   // nor is it led by a guest

std::string Open(const Squadron& i_Squadron, const std::string& i_GameModeId, Call& call); // its id
void Invite(const Lobby& i_Lobby, const std::string& i_Account, bool i_bNotice, Call& call);
void DropInvitation(const std::string& i_Lobby, Call& call);                              // the player's own
void Enter(const Lobby& i_Lobby, const game::SquadronLobbyGuestData& i_Data, Call& call); // who was invited
void Leave(const std::string& i_Account, Database& io_Database);                          // wherever he is
void StopSearch(const std::string& i_Account, Call& call);                                // of the lobby that he is in
void EndLapsed(Call& call);                                                               // those without a host
void NotePresence(const Lobby& i_Lobby, int64_t i_Longer, Call& call); // of this player, who is still there
void NoteReturn(Lobby& io_Lobby, Call& call); // from a match: this player looks at the lobby again
void FreeSeatOfAbsent(Lobby& io_Lobby, Call& call);
game::SquadronLobbyInfo Show(const Lobby& i_Lobby, Call& call);

} // namespace Lobbies

} // namespace backend
