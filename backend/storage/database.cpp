/*
 * Opens an SQLite file, brings its tables up to date and runs statements on it. Each statement is
 * prepared once and kept by its SQL until the database closes. Errors leave as exceptions through
 * Fail, which tells a damaged file from other trouble. The connection has no lock of its own, so
 * two threads must not use one database at the same time.
 */
#include "backend/storage/database.h"

#include "engine/files/files.h"
#include "engine/text/date_time.h"
#include "engine/text/log.h"

#include <sqlite3.h>
#include <set>

namespace backend {

using namespace engine;

void Database::Fail(const char* i_Doing) const {
    // The low byte is the primary code: extended codes such as 267, a kind of corruption, become
    // 11, SQLITE_CORRUPT. There is no handle if SQLite had no memory for one.
    int code = m_Handle ? sqlite3_errcode(m_Handle) & 255 : SQLITE_CANTOPEN;
    std::string message =
        m_Path + ": " + (m_Handle ? sqlite3_errmsg(m_Handle) : "out of memory") + " (" + i_Doing + ")";
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DatabaseDamaged(message);
    throw DatabaseError(message);
}

// The setting for memory statistics takes effect only before SQLite is initialised, so it has to
// come before the first open in the process.
Database::Database(const std::string& i_Path, const std::vector<Schema::Steps>& i_Schema) : m_Path(i_Path) {
    // Nobody asks SQLite how much memory it has, which it would count under a lock; and each database has one thread.
    static const int s_Once = sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);
    (void)s_Once;
    // A constructor that throws gets no destructor call, so the handle has to be closed here.
    try {
        constexpr int c_How = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
        if (sqlite3_open_v2(i_Path.c_str(), &m_Handle, c_How, nullptr) != SQLITE_OK) Fail("open");
        sqlite3_extended_result_codes(m_Handle, 1);
        // Waits up to five seconds for another connection's lock before a statement fails as busy.
        sqlite3_busy_timeout(m_Handle, 5000);
        if (Text("PRAGMA quick_check(1)") != "ok") throw DatabaseDamaged(i_Path + ": the file is damaged");
        Run("PRAGMA journal_mode = WAL");   // readers go on while somebody writes
        Run("PRAGMA synchronous = NORMAL"); // a killed process loses nothing
        // Off by default and set for each connection; SQLite ignores it inside a transaction, so
        // it has to stand before the one below. Without it, ON DELETE CASCADE would do nothing.
        Run("PRAGMA foreign_keys = ON");

        // All lists go in one transaction: if a step fails, the file stays as it was, with no
        // table half made.
        Transaction transaction(*this);
        BringUpToDate(i_Schema);
        transaction.Commit();
    } catch (...) {
        Close();
        throw;
    }
}
void Database::BringUpToDate(const std::vector<Schema::Steps>& i_Schema) {
    Run("CREATE TABLE IF NOT EXISTS schema_step (list TEXT PRIMARY KEY, done INTEGER NOT NULL) WITHOUT ROWID");
    std::set<std::string> names;
    for (const Schema::Steps& list : i_Schema) {
        if (!names.insert(list.name).second) throw std::logic_error("two features call their tables " + list.name);
        // The base list has been counted in the file's own version number since the first game.
        const bool bBase = list.name == Schema::c_Base;
        const size_t done =
            size_t((bBase ? Int("PRAGMA user_version") : Int("SELECT done FROM schema_step WHERE list = ?", list.name))
                       .value_or(0));
        if (done > list.steps.size()) throw DatabaseTooNew(m_Path + ": written by a newer version of the game");
        if (done == list.steps.size()) continue;

        std::string script;
        // Only the steps still to do: with 1 of 3 done, the second and third run. A step that has
        // been released must therefore keep its position in the list.
        for (size_t step = done; step < list.steps.size(); ++step) script += std::string(list.steps[step]) + ";\n";
        if (bBase) script += "PRAGMA user_version = " + std::to_string(list.steps.size());
        // sqlite3_exec runs a whole script, while Execute would prepare only its first statement.
        if (sqlite3_exec(m_Handle, script.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
            Fail(("tables of " + list.name).c_str());
        if (!bBase)
            Run("INSERT INTO schema_step (list, done) VALUES (?, ?) ON CONFLICT (list) DO UPDATE SET done = "
                "excluded.done",
                list.name, list.steps.size());
    }
}
Database::~Database() {
    Close();
}
void Database::Close() {
    // Statements go first: sqlite3_close refuses to close while one of them is left.
    for (auto& [sql, statement] : m_Statements) sqlite3_finalize(statement);
    m_Statements.clear();
    sqlite3_close(m_Handle);
    m_Handle = nullptr;
}

std::string Database::KeepAside(const std::string& i_Path) {
    std::string aside = i_Path + ".damaged-" + DateTime::UtcNow().Format("yyyyMMdd-HHmmss");
    // The log beside the file may hold committed changes, and left behind it would lie next to a
    // new database of the same name.
    for (const char* part : {"", "-wal", "-shm"})
        if (Files::Exists(i_Path + part) && !Files::Move(i_Path + part, aside + part))
            throw DatabaseError("cannot move " + i_Path + part);
    return aside;
}

int Database::Execute(const char* i_Sql, const std::vector<Value>& i_Values,
                      const std::function<void(const Row&)>* i_Take) {
    auto known = m_Statements.find(std::string_view(i_Sql));
    if (known == m_Statements.end()) known = m_Statements.emplace(i_Sql, nullptr).first;
    // A reference into the map, so the prepared statement lands there. If preparing fails it stays
    // null, and the next call tries again.
    sqlite3_stmt*& statement = known->second;
    if (!statement &&
        sqlite3_prepare_v3(m_Handle, i_Sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
        Fail(i_Sql);
    // Runs also when i_Take or Fail throws, so a kept statement does not stay open with bindings
    // to texts that are gone. As it is shared by its SQL, i_Take must not run the same SQL again.
    struct Reset {
        sqlite3_stmt* statement;
        ~Reset() {
            sqlite3_reset(statement);
            sqlite3_clear_bindings(statement);
        }
    } reset{statement};
    // SQLite counts parameters from 1.
    int index = 0;
    for (const Value& value : i_Values) {
        ++index;
        int code = value.bText ? sqlite3_bind_text64(statement, index, value.text.data(), value.text.size(),
                                                     SQLITE_STATIC, SQLITE_UTF8) // the reset ends before the text does
                               : sqlite3_bind_int64(statement, index, value.number);
        if (code != SQLITE_OK) Fail(i_Sql);
    }
    int code;
    while ((code = sqlite3_step(statement)) == SQLITE_ROW)
        if (i_Take) (*i_Take)(Row(statement));
    if (code != SQLITE_DONE) Fail(i_Sql);
    // Rows changed by the latest INSERT, UPDATE or DELETE, without those of triggers; a SELECT
    // leaves the older number standing.
    return sqlite3_changes(m_Handle);
}
// Counts since the file was opened, and includes what triggers change.
int64_t Database::changes() const {
    return sqlite3_total_changes(m_Handle);
}
Database::Transaction::~Transaction() {
    if (m_bDone) return;
    // An exception must not leave a destructor, least of all while another one is on its way.
    try {
        m_Database.Run("ROLLBACK");
    } catch (const std::exception& error) { // a full disk has undone it already
        Log::Warning("{}", error.what());
    }
}

int64_t Database::Row::Int(int i_Column) const {
    return sqlite3_column_int64(m_Statement, i_Column);
}
std::string Database::Row::Text(int i_Column) const {
    const char* text = reinterpret_cast<const char*>(sqlite3_column_text(m_Statement, i_Column));
    // NULL becomes an empty text. The length is asked for after the text, so it fits the UTF-8
    // form and keeps zero bytes inside.
    return text ? std::string(text, size_t(sqlite3_column_bytes(m_Statement, i_Column))) : "";
}

} // namespace backend
