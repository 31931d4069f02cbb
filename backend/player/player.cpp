/*
 * Keeps one player's documents, list entries, balances, figures and answered calls as rows of the
 * database. A document is read through Text, which takes the stored text, joins a growing list
 * from its entries or makes up the squadron from the membership. WriteText and SetStatistic stamp
 * what they change with a number from CountChange, and EachChangeSince finds it again by that
 * number. Balances and list entries carry no such number.
 */
#include "backend/player/player.h"

namespace backend {

// Looks into the document table alone, so it may say no to a growing list or the squadron, for
// which Text still has an answer.
bool Player::HasDocument(const std::string& i_Key) {
    return m_Database.Int("SELECT 1 FROM document WHERE account = ? AND key = ?", m_Id, i_Key).has_value();
}
static bool IsGrowingList(const std::string& i_Key) {
    const auto& lists = Player::c_GrowingLists;
    return std::find(std::begin(lists), std::end(lists), i_Key) != std::end(lists);
}
// Joins the entries as they are stored, oldest first. A text longer than the opening bracket
// already holds an entry and needs a comma: [ becomes [a and then [a,b]. Without entries it is [].
std::string Player::ListText(const std::string& i_Key) {
    std::string text = "[";
    m_Database.Each(
        "SELECT value FROM entry WHERE account = ? AND key = ? ORDER BY number",
        [&](const Database::Row& row) { text += (text.size() > 1 ? "," : "") + row.Text(0); }, m_Id, i_Key);
    return text + "]";
}
std::string Player::SquadronText() {
    Json squadron = Json::Object({{"squadronId", -1}, {"ladderDivisionId", ""}});
    m_Database.Each(
        "SELECT s.id, s.division FROM member AS m JOIN squadron AS s ON s.id = m.squadron WHERE m.account = ?",
        [&](const Database::Row& r) {
            squadron = Json::Object({{"squadronId", r.Int(0)}, {"ladderDivisionId", r.Text(1)}});
        },
        m_Id);
    return squadron.Write();
}
std::optional<std::string> Player::Text(const std::string& i_Key) {
    if (IsGrowingList(i_Key)) return ListText(i_Key);
    if (i_Key == c_CurrentSquadron) return SquadronText();
    return m_Database.Text("SELECT value FROM document WHERE account = ? AND key = ?", m_Id, i_Key);
}
// The new entry counts among i_Kept. With 3 kept and entries 5, 6, 7 and 8, OFFSET 3 finds number
// 5, which is deleted with whatever is older. Up to 3 entries the inner query finds nothing, and
// nothing is deleted.
void Player::Append(const std::string& i_Key, const Json& i_Entry, int i_Kept) {
    m_Database.Run("INSERT INTO entry (account, key, value) VALUES (?, ?, ?)", m_Id, i_Key, i_Entry.Write());
    m_Database.Run(
        "DELETE FROM entry WHERE account = ?1 AND key = ?2 AND number <= "
        "(SELECT number FROM entry WHERE account = ?1 AND key = ?2 ORDER BY number DESC LIMIT 1 OFFSET ?3)",
        m_Id, i_Key, i_Kept);
}
// The changed entry keeps its number, and with it its place in the list. Without a match nothing
// happens.
void Player::ChangeEntry(const std::string& i_Key, const char* i_IdPath, const std::string& i_Id, const Json& i_Entry) {
    m_Database.Run("UPDATE entry SET value = ? WHERE account = ? AND key = ? AND json_extract(value, ?) = ?",
                   i_Entry.Write(), m_Id, i_Key, i_IdPath, i_Id);
}
Json Player::Document(const std::string& i_Key) {
    auto text = Text(i_Key);
    return text ? Json::Parse(*text) : Json();
}
// The update tells by its result whether there was a row; if not, the insert follows with the same
// change number.
void Player::WriteText(const std::string& i_Key, const std::string& i_Text) {
    const int64_t change = CountChange();
    // Nearly always there is an older one; trying to insert first would take twice as long.
    if (!m_Database.Run("UPDATE document SET value = ?, changed = ? WHERE account = ? AND key = ?", i_Text, change,
                        m_Id, i_Key))
        m_Database.Run("INSERT INTO document (account, key, value, changed) VALUES (?, ?, ?, ?)", m_Id, i_Key, i_Text,
                       change);
}
// The stored null gets a new change number, so EachChangeSince passes it on. HasDocument stays
// true, so CreateMissingDocuments does not fill it again.
void Player::Drop(const std::string& i_Key) { // an empty one stays, by which the game hears that it is gone
    if (HasDocument(i_Key)) WriteText(i_Key, "null");
}

// Counts up and reads in one statement: after 7 changes it stores and returns 8.
int64_t Player::CountChange() {
    return m_Database.Int("UPDATE account SET changes = changes + 1 WHERE id = ? RETURNING changes", m_Id).value_or(0);
}
int64_t Player::ChangesSoFar() {
    return m_Database.Int("SELECT changes FROM account WHERE id = ?", m_Id).value_or(0);
}
// Passes on what has a number above i_Change: who knows 12 gets 13 and 14. A document written
// twice comes once, with its last text, since its row holds one number.
void Player::EachChangeSince(int64_t i_Change,
                             const std::function<void(const std::string&, const std::string&)>& i_Document,
                             const std::function<void(const std::string&, int32_t)>& i_Statistic) {
    m_Database.Each(
        "SELECT key, value FROM document WHERE account = ? AND changed > ? ORDER BY changed",
        [&](const Database::Row& r) {
            if (!IsGrowingList(r.Text(0))) i_Document(r.Text(0), r.Text(1));
        },
        m_Id, i_Change);
    m_Database.Each(
        "SELECT name, value FROM statistic WHERE account = ? AND changed > ?",
        [&](const Database::Row& r) { i_Statistic(r.Text(0), int32_t(r.Int(1))); }, m_Id, i_Change);
}
void Player::EachDocument(const std::function<void(const std::string&, const std::string&)>& i_Take) {
    m_Database.Each(
        "SELECT key, value FROM document WHERE account = ? ORDER BY rowid",
        [&](const Database::Row& r) { i_Take(r.Text(0), IsGrowingList(r.Text(0)) ? ListText(r.Text(0)) : r.Text(1)); },
        m_Id);
    i_Take(c_CurrentSquadron, SquadronText());
}

static const char* StoredCode(Currency::Kind i_Currency) {
    const char* code = Currency::BalanceCode(i_Currency);
    if (!code) throw RuleBroken("There is no balance of this currency");
    return code;
}
int32_t Player::Balance(Currency::Kind i_Currency) {
    const char* code = StoredCode(i_Currency);
    return int32_t(m_Database.Int("SELECT amount FROM balance WHERE account = ? AND code = ?", m_Id, code).value_or(0));
}
// A difference of 0 stores the balance as it stands, which gives a missing one its row. With 100
// there and -120 asked the sum is -20, and it throws before anything is written. The sum has 64
// bits, so it can pass INT32_MAX and be cut there.
void Player::ChangeBalance(Currency::Kind i_Currency, int64_t i_Difference) {
    const char* code = StoredCode(i_Currency);
    int64_t amount = Balance(i_Currency) + i_Difference;
    if (amount < 0) throw RuleBroken("Not enough " + std::string(code));
    if (amount > INT32_MAX) amount = INT32_MAX; // as much as the game can hold
    m_Database.Run(
        "INSERT INTO balance (account, code, amount) VALUES (?, ?, ?) ON CONFLICT (account, code) DO UPDATE SET amount "
        "= excluded.amount",
        m_Id, code, amount);
}
int32_t Player::Statistic(const char* i_Name) {
    return int32_t(
        m_Database.Int("SELECT value FROM statistic WHERE account = ? AND name = ?", m_Id, i_Name).value_or(0));
}
void Player::SetStatistic(const char* i_Name, int32_t i_Value) {
    const int64_t change = CountChange();
    if (!m_Database.Run("UPDATE statistic SET value = ?, version = version + 1, changed = ? WHERE account = ? AND name "
                        "= ?",
                        i_Value, change, m_Id, i_Name))
        m_Database.Run("INSERT INTO statistic (account, name, value, changed) VALUES (?, ?, ?, ?)", m_Id, i_Name,
                       i_Value, change);
}

std::optional<std::string> Player::AnswerOfCall(const std::string& i_CallId) {
    return m_Database.Text("SELECT answer FROM call WHERE account = ? AND id = ?", m_Id, i_CallId);
}
// The seventeenth answer pushes out the oldest, by the same OFFSET as in Append.
void Player::RememberCall(const std::string& i_CallId, const std::string& i_Answer) {
    constexpr int c_Kept = 16;
    m_Database.Run("INSERT INTO call (account, id, answer) VALUES (?, ?, ?)", m_Id, i_CallId, i_Answer);
    m_Database.Run(
        "DELETE FROM call WHERE account = ?1 AND number <= (SELECT number FROM call WHERE account = ?1 ORDER BY number "
        "DESC LIMIT 1 OFFSET ?2)",
        m_Id, c_Kept);
}

} // namespace backend
