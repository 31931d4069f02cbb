/*
 * Stores what players ask and turns it into a list for the host. Ask cleans and limits a question
 * and adds it as an open row. List prints the open rows and, after them, the reports from another
 * table. NoteAnswer closes the rows of an account, which takes them off the next list.
 */
#include "backend/letters/questions.h"

#include "backend/storage/schema.h"
#include "engine/text/characters.h"
#include "game/meta/profile/support.h"
#include "game/records/squadron_texts.h"

namespace backend {

using namespace game;

// The second step adds the column machine with a default, since SQLite takes a NOT NULL column
// into an existing table only with one. The index serves the count in Ask.
static const Schema s_Questions("questions", {R"(
    CREATE TABLE question (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE,
                           text TEXT NOT NULL, sent INTEGER NOT NULL, answered INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX question_of_account ON question (account, sent);
)",
                                              "ALTER TABLE question ADD COLUMN machine TEXT NOT NULL DEFAULT ''"});

void Questions::Ask(const std::string& i_Text, const std::string& i_Machine, Call& call) {
    const std::string text = SquadronTexts::CleanMessage(i_Text);
    Expect(!text.empty() && Utf16Length(text) <= size_t(Support::c_LongestQuestion),
           "The question is empty or too long");
    // Cut to its limit, where a question that is too long is refused.
    const std::string machine = CutUtf16(SquadronTexts::CleanMessage(i_Machine), Support::c_LongestMachine);
    Database& database = call.player.database();
    const int64_t now = call.now.unixMilliseconds();
    // The day is the last 24 hours, not the calendar's: what was sent at 12:00 stops counting at
    // 12:00 of the next day. Answered questions count as well.
    const auto today = database.Int("SELECT COUNT(*) FROM question WHERE account = ? AND sent > ? AND sent <= ?",
                                    call.player.id(), now - int64_t(86400) * 1000, now);
    if (today.value_or(0) >= Support::c_QuestionsPerDay)
        throw RuleBroken("So many questions are enough for a day", BrokenRules::EnoughAsked);
    database.Run("INSERT INTO question (account, text, machine, sent) VALUES (?, ?, ?, ?)", call.player.id(), text,
                 machine, now);
}

static std::string Day(int64_t i_Milliseconds) {
    return (DateTime::Epoch() + TimeSpan{i_Milliseconds * TimeSpan::c_PerMillisecond}).Format("yyyy-MM-dd HH:mm");
}
std::string Questions::List(Database& io_Database) {
    std::string text;
    io_Database.Each(
        "SELECT q.sent, a.name, a.id, q.text, q.machine FROM question AS q JOIN account AS a ON a.id = q.account "
        "WHERE answered = 0 ORDER BY q.number",
        [&](const Database::Row& i_Row) {
            text += Format("{0}  {1} asks: {2}\n", Day(i_Row.Int(0)), i_Row.Text(i_Row.Text(1).empty() ? 2 : 1),
                           i_Row.Text(3));
            // Sixteen characters of date and two spaces make 18, so this line begins under the
            // name. It gives the id even when the line above has a name, and --letter takes an id
            // too.
            text += Format("{0}{1}\n", std::string(18, ' '),
                           i_Row.Text(4).empty() ? i_Row.Text(2) : i_Row.Text(2) + " · " + i_Row.Text(4));
        });
    // Who was thrown out since has no squadron any more; whoever reported him was in the same.
    io_Database.Each(
        "SELECT r.reported, a.name, a.id, b.name, b.id, r.author, r.text, s.name FROM report AS r "
        "JOIN account AS a ON a.id = r.account LEFT JOIN account AS b ON b.publisher = r.author "
        "LEFT JOIN member AS m ON m.player = r.author LEFT JOIN member AS n ON n.account = r.account "
        "LEFT JOIN squadron AS s ON s.id = COALESCE(m.squadron, n.squadron) ORDER BY r.number",
        [&](const Database::Row& i_Row) {
            // Reports know their author by a publisher number. If no account has it, the left join
            // finds nothing, and the number itself is shown.
            const std::string author = !i_Row.Text(3).empty()   ? i_Row.Text(3)
                                       : !i_Row.Text(4).empty() ? i_Row.Text(4)
                                                                : Format("player {0}", i_Row.Int(5));
            const std::string squadron = i_Row.Text(7).empty() ? "" : Format(" of {0}", i_Row.Text(7));
            text += Format("{0}  {1} reports {2}{3}, who wrote: {4}\n", Day(i_Row.Int(0)),
                           i_Row.Text(i_Row.Text(1).empty() ? 2 : 1), author, squadron, i_Row.Text(6));
        });
    return text.empty() ? "Nobody has asked or reported anything.\n" : text + "--letter PLAYER WORDS answers.\n";
}
// One answer closes all open questions of the account, be it one or three.
void Questions::NoteAnswer(Database& io_Database, const std::string& i_Account) {
    io_Database.Run("UPDATE question SET answered = 1 WHERE account = ?", i_Account);
}

} // namespace backend
