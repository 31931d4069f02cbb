/*
 * Reads and writes the chat of a squadron and can join neighbouring notices into one.
 * SquadronChat::Parse lets each message parse itself, leaves out those of type None, then reads
 * the members whom the messages name. Where a player's id is kept depends on the message type, and
 * a message's Parse and ToJson have to agree on that.
 */
#include "game/records/squadron_chat.h"

#include "engine/json/json_fields.h"
#include "game/records/stored_forms.h"

namespace game {

using Type = SquadronChatMessageType;

// Decides both which messages may merge and which ones keep their people in playerIds.
static bool NamesSeveral(Type i_Type) {
    return i_Type == Type::JoinNotification || i_Type == Type::LeaveNotification || i_Type == Type::KickNotification;
}
// Takes over only the ids: a join of 7 followed by a join of 9 becomes one with 7 and 9, under the
// id and timestamp of the first. On false nothing has changed.
bool SquadronChatMessage::TryMerge(const SquadronChatMessage& i_Next) {
    if (i_Next.type != type || !NamesSeveral(type)) return false;
    playerIds.insert(playerIds.end(), i_Next.playerIds.begin(), i_Next.playerIds.end());
    return true;
}

void SquadronChatMessage::Parse(const Json& i_Json) {
    *this = {};
    type = BackendEnum<Type>{}.In(i_Json["type"].AsText());
    id = i_Json["id"].AsInt();
    timestamp = Milliseconds{}.In(i_Json["sentDateMs"].AsInt64());
    const Json& body = i_Json["body"];
    // Type, id and time are set by now, so a message without a body still keeps them.
    if (!body.IsObject()) return;
    const int64_t player = body["playerId"].AsInt64();
    // A kick names two people: playerId 5 with kickedPlayerId 8 gives playerId 5 and playerIds
    // {8}. A join with playerId 5 gives playerIds {5} and leaves playerId at 0.
    if (type == Type::KickNotification)
        playerIds = {body["kickedPlayerId"].AsInt64()};
    else if (NamesSeveral(type))
        playerIds = {player};
    if (playerIds.empty() || type == Type::KickNotification) playerId = player;
    message = body["message"].AsText();
    newRole = BackendEnum<SquadronRole>{}.In(body["newRole"].AsText());
    lobbyId = body["lobbyId"].AsText();
}
Json SquadronChatMessage::ToJson() const {
    Json body = Json::Object();
    if (playerId) body.Set("playerId", playerId);
    // Joins and leaves share the key with the line above; Parse leaves their playerId at 0, so
    // that line writes nothing for them.
    if (!playerIds.empty()) body.Set(type == Type::KickNotification ? "kickedPlayerId" : "playerId", playerIds.front());
    if (!message.empty()) body.Set("message", message);
    if (newRole != SquadronRole::None) body.Set("newRole", NameOf(newRole));
    if (!lobbyId.empty()) body.Set("lobbyId", lobbyId);
    return Json::Object(
        {{"id", id}, {"type", NameOf(type)}, {"sentDateMs", timestamp.unixMilliseconds()}, {"body", body}});
}

const SquadronMemberInfo* SquadronChat::FindMember(int64_t i_PlayerId) const {
    for (const SquadronMemberInfo& member : members)
        if (i_PlayerId > 0 && member.player.playerId == i_PlayerId) return &member;
    return nullptr;
}
void SquadronChat::Parse(const Json& i_Json) {
    *this = {};
    for (const Json& json : i_Json["messages"].elements()) {
        SquadronChatMessage message;
        message.Parse(json);
        if (message.type != Type::None) messages.push_back(std::move(message));
    }
    ReadJson(i_Json["membersInfo"], members);
}
Json SquadronChat::ToJson() const {
    return Json::Object({{"messages", engine::ToJson(messages)}, {"membersInfo", engine::ToJson(members)}});
}

} // namespace game
