/*
 * Keeps a written talk between one player and whoever runs the host. Its words lie in the message
 * table, in the room that Talk::RoomOf names for the account, and its state lies in the player's
 * PUD_VipChat. An answer from the terminal turns Disabled into Requested, the player's accept
 * turns that into Accepted, and only then do his calls read or write the room. The terminal reads
 * and writes without that condition, inside one transaction for each command.
 */
#include "backend/squadrons/host_talk.h"

#include "backend/player/function.h"
#include "backend/squadrons/talk.h"
#include "engine/text/characters.h"
#include "game/records/squadron_texts.h"
#include "game/results/squadrons/lobby_results.h"

namespace backend {

using namespace game;

constexpr int64_t c_HostId = 1; // who answers has a number; the player's own messages have none

Json HostTalk::Messages(Database& io_Database, const std::string& i_Account) {
    std::vector<VipChatMessage> messages;
    io_Database.Each(
        "SELECT number, player, text, sent FROM message WHERE room = ? ORDER BY number",
        [&](const Database::Row& i_Row) {
            // The table and the game mark the writer in opposite ways. A stored player of 0 is the
            // host and goes out as userId 1, while a stored publisher such as 77 is the player
            // himself and goes out as 0.
            messages.push_back({.id = i_Row.Int(0),
                                .date = DateTime::Epoch() + TimeSpan{i_Row.Int(3) * TimeSpan::c_PerMillisecond},
                                .message = i_Row.Text(2),
                                .userId = i_Row.Int(1) ? 0 : c_HostId});
        },
        Talk::RoomOf(i_Account));
    return ToJson(messages);
}
void HostTalk::Write(Database& io_Database, const std::string& i_Account, const std::string& i_Text, bool i_bHost,
                     DateTime i_Now) {
    const int64_t player = io_Database.Int("SELECT publisher FROM account WHERE id = ?", i_Account).value_or(0);
    Talk::Add(Talk::RoomOf(i_Account), SquadronChatMessageType::PlayerMessage,
              {.player = i_bHost ? 0 : player, .text = i_Text}, io_Database, i_Now);
}

// --- the player's side

static void RequireAccepted(Call& call) {
    // Sending fails here before the text is looked at. Reading does not use this check, because
    // getMessages answers a closed talk with an empty list.
    Expect(call.state.Get<PUD_VipChat>().status == VipChatStatus::Accepted, "The player has no talk with the host");
}
static const Function s_Accept("VipChat.accept", [](Call& call) {
    auto& access = call.state.Get<PUD_VipChat>();
    // Requested and Accepted both pass, so a second accept does no harm and leaves the status as
    // it is.
    Expect(access.status != VipChatStatus::Disabled, "Nobody has opened a talk");
    access.Change([](VipChatAccess& o_Access) { o_Access.status = VipChatStatus::Accepted; });
    call.result = access.ToJson();
});
static const Function s_Messages("VipChat.getMessages", [](Call& call) {
    call.bRepeatable = true; // whoever polls learns so that the talk was closed
    const bool bOpen = call.state.Get<PUD_VipChat>().status == VipChatStatus::Accepted;
    call.result.Set("chatMessages",
                    bOpen ? HostTalk::Messages(call.player.database(), call.player.id()) : Json::Array());
});
static const Function s_Send("VipChat.sendMessage", [](Call& call) {
    RequireAccepted(call);
    // The length is measured after cleaning, so a text of which nothing remains is refused too. It
    // counts UTF-16 units: a character outside the basic plane takes two, so 250 of those fill the
    // 500.
    const std::string text = SquadronTexts::CleanMessage(call.parameters["message"].AsText());
    Expect(!text.empty() && Utf16Length(text) <= size_t(HostTalk::c_LongestMessage),
           "The message is empty or too long");
    HostTalk::Write(call.player.database(), call.player.id(), text, false, call.now);
    call.result.Set("chatMessages", HostTalk::Messages(call.player.database(), call.player.id()));
});

// --- the host's side

static std::string ListTalks(Database& io_Database) {
    std::string text;
    // The join on 'account_' and the id keeps rooms of other kinds out. The inner query fetches
    // the writer of the newest message: anything but 0 means that the player had the last word.
    // The talk with the newest message comes first.
    io_Database.Each(
        "SELECT a.name, a.id, COUNT(*), (SELECT player FROM message WHERE room = m.room ORDER BY number DESC LIMIT 1) "
        "FROM message AS m JOIN account AS a ON m.room = 'account_' || a.id GROUP BY m.room ORDER BY MAX(m.number) "
        "DESC",
        [&](const Database::Row& i_Row) {
            text += (i_Row.Text(0).empty() ? i_Row.Text(1) : i_Row.Text(0)) + "  " + std::to_string(i_Row.Int(2)) +
                    (i_Row.Int(3) ? "  waits for an answer\n" : "\n");
        });
    return text.empty() ? "No talk yet. --chat NAME words begins one.\n" : text;
}
// Only Disabled is changed, so an answer never takes an accepted talk back to Requested. The
// record is read, changed and written here because there is no call of the player that would carry
// his state.
static void NoteAnswer(Database& io_Database, const std::string& i_Account, DateTime i_Now) {
    Player player(io_Database, i_Account);
    const auto access = player.Read<PUD_VipChat>();
    access->Change([&](VipChatAccess& o_Access) {
        if (o_Access.status == VipChatStatus::Disabled) o_Access.status = VipChatStatus::Requested;
        o_Access.lastAnswer = i_Now.unixMilliseconds();
        ++o_Access.answers;
    });
    player.Write(*access); // he hears of it with his next call
}
static std::optional<std::string> FindAccount(Database& io_Database, const std::string& i_Name) {
    // The comparison id = ?1 yields 1 or 0, so sorting it downwards puts an exact id before
    // another account that merely bears this text as its name.
    return io_Database.Text(
        "SELECT id FROM account WHERE name = ?1 COLLATE NOCASE OR id = ?1 ORDER BY id = ?1 DESC LIMIT 1", i_Name);
}
bool HostTalk::Run(Database& io_Database, const std::vector<std::string>& i_Words, DateTime i_Now,
                   std::string& o_Text) {
    // The early returns below leave without Commit; they have only read by then. An answer needs
    // it, so that the status and the message are stored together.
    Database::Transaction transaction(io_Database);
    if (i_Words.empty()) {
        o_Text = ListTalks(io_Database);
        return true;
    }
    const auto account = FindAccount(io_Database, i_Words[0]);
    if (!account) return false;
    std::string words;
    // The first word is the player. {"Anna", "well", "done"} gives "well done", and "Anna" alone
    // gives an empty text, which only shows the talk.
    for (size_t i = 1; i < i_Words.size(); ++i) words += (i > 1 ? " " : "") + i_Words[i];
    if (!words.empty()) {
        NoteAnswer(io_Database, *account, i_Now);
        Write(io_Database, *account, words, true, i_Now);
    }
    // Read after Write, so the answer just given is already among the lines.
    const Json messages = Messages(io_Database, *account);
    for (const Json& message : messages.elements())
        o_Text += (message["userId"].AsInt64() ? "host: " : "player: ") + message["message"].AsText() + "\n";
    transaction.Commit();
    return true;
}
bool HostTalk::Close(Database& io_Database, const std::vector<std::string>& i_Words, std::string& o_Text) {
    Database::Transaction transaction(io_Database);
    // Anything but exactly one word counts as no account and ends in the same usage line as an
    // unknown name.
    const auto account = i_Words.size() == 1 ? FindAccount(io_Database, i_Words[0]) : std::nullopt;
    o_Text = account ? "Closed\n" : "--close-chat PLAYER\n";
    if (!account) return false;
    Player player(io_Database, *account);
    const auto access = player.Read<PUD_VipChat>();
    // The whole record returns to its defaults, the count and time of the answers included. The
    // messages go in the same transaction, so neither stays behind without the other.
    access->Change([](VipChatAccess& o_Access) { o_Access = {}; });
    player.Write(*access);
    io_Database.Run("DELETE FROM message WHERE room = ?", Talk::RoomOf(*account));
    transaction.Commit();
    return true;
}

} // namespace backend
