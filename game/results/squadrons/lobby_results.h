// These are the answers of the functions of lobbies and of the talk with the host.
#pragma once

#include "game/records/player_info.h"
#include "game/records/squadron_lobby.h"
#include "game/results/cloudscript_result.h"
#include "game/userdata/squadrons/squadron.h"

namespace game {

// The answer of all functions of lobbies but leaving one.
struct LobbyResult : CloudScriptResult {
    std::optional<SquadronLobbyInfo> lobbyInfo;
    void Visit(Fields& v) { v("lobbyInfo", lobbyInfo); }
};
struct LeaveLobbyResult : CloudScriptResult {};
struct GetLobbyResult : LobbyResult {
    std::vector<PlayerInfo> membersInfo;
    std::optional<std::vector<SquadronLobbyInvitation>> invitations; // an empty list: none are left; absent: no change
    bool bWasAbsent = false; // his place was freed because his game was silent for too long
    // The texts that tell him why he is not in it any more.
    const char* WhyOut() const { return bWasAbsent ? "absent_from_lobby" : "kicked_from_lobby"; }
    void Visit(Fields& v);
};

struct VipChatMessage {
    int64_t id = 0;
    DateTime date;
    std::string message;
    int64_t userId = 0; // who answers for the host; 0: the player himself wrote it
    bool IsMine() const { return userId == 0; }
    void Visit(Fields& v);
};
struct AcceptVipChatResult : CloudScriptResult {
    VipChatAccess access;
    void Visit(Fields& v) { access.Visit(v); }
};
// The answer of asking the host, and of writing to him.
struct VipChatResult : CloudScriptResult {
    std::vector<VipChatMessage> messages;
    void Visit(Fields& v) { v("chatMessages", messages); }
};

} // namespace game
