// These records hold what was said and what has happened in a squadron, in the order in which the backend took it.
#pragma once

#include "game/records/squadron_role.h"

#include <vector>

namespace game {

enum class SquadronChatMessageType : int32_t {
    None,
    PlayerMessage,
    CreateNotification,
    JoinNotification,
    LeaveNotification,
    KickNotification,
    PromoteNotification,
    InviteAllNotification,
};
ENUM_NAMES(SquadronChatMessageType)

struct SquadronChatMessage {
    int32_t id = 0; // rises with each message of a squadron
    SquadronChatMessageType type = SquadronChatMessageType::None;
    DateTime timestamp;
    int64_t playerId = 0;           // who wrote it, founded, threw out, got another role, or invites
    std::vector<int64_t> playerIds; // who came, left or was thrown out
    std::string message;            // as somebody wrote it; of pilots of the game the key of a text
    SquadronRole newRole = SquadronRole::None;
    std::string lobbyId;
    // Several who come one after the other are one line, and so are those who leave or are thrown out.
    bool TryMerge(const SquadronChatMessage& i_Next);
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const SquadronChatMessage&) const = default;
};

struct SquadronChat {
    std::vector<SquadronChatMessage> messages;
    std::vector<SquadronMemberInfo> members; // all whom the messages name; who has gone has no role
    const SquadronMemberInfo* FindMember(int64_t i_PlayerId) const;
    void Parse(const Json& i_Json); // what has no known type is left out
    Json ToJson() const;
};

} // namespace game
