// A lobby holds two of a squadron who are about to fly together: the host, who starts the match, and the guest, who has
// come to him.
#pragma once

#include "engine/json/json.h"
#include "engine/text/date_time.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

namespace BrokenRules {
inline constexpr const char *DeletedLobby = "DeletedLobbyException", *MissingInvitation = "MissingInvitationException",
                            *FullLobby = "FullLobbyException", *NotInLobby = "NotInLobbyException",
                            *BattleAlreadyStarted = "BattleAlreadyStartedException",
                            *LobbyNotReady = "LobbyNotReadyException", *LobbyTooFar = "LobbyTooFarException";
}

// One of the few things that the two can tell each other.
struct LobbyMessageData {
    std::string messageId;
    DateTime sentTime;
    DateTime receivedTime;                              // by the clock of who read it
    bool IsSame(const LobbyMessageData& i_Other) const; // seen again: it was not said twice
    void Visit(Fields& v);
};

struct SquadronLobbyData {
    int32_t hostTier = 0;
    std::string gameModeId;
    DateTime creationTime;
    void Visit(Fields& v);
};

struct SquadronLobbyPlayerState {
    enum class Status : int32_t { Ready, NotReady };
    ENUM_NAMES_FRIEND(Status)
    int64_t id = 0;
    Status status = Status::NotReady;
    bool bAway = false; // back from neither his match nor its results yet
    void Visit(Fields& v);
};

// What the guest brings to the match. He alone says it.
struct SquadronLobbyGuestData {
    struct Latency {
        std::string locationId;
        int32_t latency = 0; // ms
        void Visit(Fields& v);
    };
    Json consumables; // as a match takes them
    std::vector<Latency> latencies;
    std::vector<std::string> hangarOverrides; // aircraft that he flies in place of his own hangar
    void Parse(const Json& i_Json);
    Json ToJson() const;
};

struct SquadronLobbyInfo {
    std::string id;
    std::optional<SquadronLobbyData> data;
    std::optional<SquadronLobbyPlayerState> host, guest;
    std::optional<SquadronLobbyGuestData> guestData;
    std::optional<LobbyMessageData> hostMessage, guestMessage;
    std::string ticketId; // of the match that the two wait for
    std::vector<int64_t> invitedPlayers;
    bool bHasInvitedAll = false;
    std::vector<int64_t> notifiedPlayers; // whom this game has sent a notice about it

    bool IsHost(int64_t i_PlayerId) const { return i_PlayerId > 0 && host && host->id == i_PlayerId; }
    bool IsGuest(int64_t i_PlayerId) const { return i_PlayerId > 0 && guest && guest->id == i_PlayerId; }
    bool IsJoined(int64_t i_PlayerId) const { return IsHost(i_PlayerId) || IsGuest(i_PlayerId); }
    bool IsInvited(int64_t i_PlayerId) const;
    bool IsHostReady() const { return host && host->status == SquadronLobbyPlayerState::Status::Ready; }
    bool IsGuestReady() const { return guest && guest->status == SquadronLobbyPlayerState::Status::Ready; }
    bool CanStart() const { return IsHostReady() && IsGuestReady(); }
    // A message that was there before keeps when it was received, and whoever got a notice has got it.
    void Update(SquadronLobbyInfo i_Newer);
    void Visit(Fields& v);
};

struct SquadronLobbyInvitation {
    std::string lobbyId;
    std::optional<SquadronLobbyData> lobbyData;
    int64_t hostPlayerId = 0, guestPlayerId = 0; // 0: there is none yet
    DateTime dateTime;
    std::string appVersion, virtualEnv; // of the host: two versions of the game cannot fly together
    int32_t tdVersion = 0;
    std::vector<std::string> hostPatchIds;
    bool bWithNotice = true; // also on the desktop of who is elsewhere
    void Visit(Fields& v);
};

} // namespace game
