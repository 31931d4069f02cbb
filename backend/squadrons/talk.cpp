/*
 * Stores and shows the messages of chat rooms, which are told apart by a text key. Note is the way
 * in for a squadron: it removes an older notice of the same kind, lets Add insert the line and
 * trim the room, and then touches the squadron so that its members learn of the change. Show reads
 * the room back for one player, together with the names and roles of those it mentions.
 */
#include "backend/squadrons/talk.h"

#include "backend/squadrons/show.h"

#include <set>

namespace backend {

using namespace game;
using Type = SquadronChatMessageType;

std::string Talk::RoomOf(int32_t i_Squadron) {
    return "squadron_" + std::to_string(i_Squadron);
}
// The trigger player_is_forgotten in tables.cpp builds this same key in SQL, so the prefix must
// change in both places.
std::string Talk::RoomOf(const std::string& i_Account) {
    return "account_" + i_Account;
}

void Talk::Add(const std::string& i_Room, Type i_Type, const Line& i_Line, Database& io_Database, DateTime i_Now) {
    io_Database.Run("INSERT INTO message (room, type, player, other, text, sent) VALUES (?, ?, ?, ?, ?, ?)", i_Room,
                    int(i_Type), i_Line.player, i_Line.other, i_Line.text, i_Now.unixMilliseconds());
    // The subquery finds the newest line that is one too many. Were 3 kept of the numbers 1 to 5,
    // offset 3 gives 2, and 1 and 2 go. In a room with fewer lines it gives NULL, and nothing is
    // deleted.
    io_Database.Run(
        "DELETE FROM message WHERE room = ?1 AND number <= "
        "(SELECT number FROM message WHERE room = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)",
        i_Room, c_Kept);
}
void Talk::Note(int32_t i_Squadron, Type i_Type, const Line& i_Line, Database& io_Database, DateTime i_Now) {
    // Who comes and goes, or invites all, again and again is told once: nobody pushes out what others have said.
    if (i_Type != Type::PlayerMessage)
        io_Database.Run("DELETE FROM message WHERE room = ? AND type = ? AND player = ? AND other = ?",
                        RoomOf(i_Squadron), int(i_Type), i_Line.player, i_Line.other);
    Add(RoomOf(i_Squadron), i_Type, i_Line, io_Database, i_Now);
    Squadrons::Touch(io_Database, i_Squadron);
}

// Reads columns by position, so the SELECT in Show must keep its order.
static SquadronChatMessage ReadMessage(const Database::Row& i_Row) {
    SquadronChatMessage message{.id = int32_t(i_Row.Int(0)),
                                .type = Type(i_Row.Int(1)),
                                .timestamp = DateTime::Epoch() + TimeSpan{i_Row.Int(5) * TimeSpan::c_PerMillisecond},
                                .playerId = i_Row.Int(2)};
    const int64_t other = i_Row.Int(3);
    if (message.type == Type::KickNotification) message.playerIds = {other};
    // Here the player is the subject and not the author, so he moves to playerIds and playerId
    // becomes 0.
    if (message.type == Type::JoinNotification || message.type == Type::LeaveNotification)
        message.playerIds = {std::exchange(message.playerId, 0)};
    if (message.type == Type::PromoteNotification) message.newRole = SquadronRole(other);
    (message.type == Type::InviteAllNotification ? message.lobbyId : message.message) = i_Row.Text(4);
    return message;
}
SquadronChat Talk::Show(const Squadron& i_Squadron, Call& call) {
    Database& database = call.player.database();
    SquadronChat chat;
    // Only what reported authors have said is hidden from the one who reported them; notices about
    // them stay.
    database.Each(
        "SELECT number, type, player, other, text, sent FROM message WHERE room = ?1 AND NOT (type = ?3 AND player IN "
        "(SELECT author FROM report WHERE account = ?2)) ORDER BY number",
        [&](const Database::Row& i_Row) { chat.messages.push_back(ReadMessage(i_Row)); }, RoomOf(i_Squadron.id),
        call.player.id(), int(Type::PlayerMessage));
    std::set<int64_t> named;
    for (const SquadronChatMessage& message : chat.messages) {
        if (message.playerId) named.insert(message.playerId);
        named.insert(message.playerIds.begin(), message.playerIds.end());
    }
    for (int64_t player : named) {
        // Somebody who has left since is still named, with the role None.
        const Member* member = i_Squadron.Find(player);
        chat.members.push_back({Show::Player(player, call), member ? member->role : SquadronRole::None});
    }
    return chat;
}

} // namespace backend
