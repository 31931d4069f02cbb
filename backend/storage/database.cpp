#include "backend/storage/database.h"

#include "engine/files/files.h"
#include "engine/text/date_time.h"
#include "engine/text/log.h"

#include <sqlite3.h>

namespace backend {

using namespace engine;

void Database::Fail(const char* i_Doing) const {
    int code = m_Handle ? sqlite3_errcode(m_Handle) & 255 : SQLITE_CANTOPEN;
    std::string message =
        m_Path + ": " + (m_Handle ? sqlite3_errmsg(m_Handle) : "out of memory") + " (" + i_Doing + ")";
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DatabaseDamaged(message);
    throw DatabaseError(message);
}

Database::Database(const std::string& i_Path, const std::vector<const char*>& i_Schema) : m_Path(i_Path) {
    try {
        if (sqlite3_open_v2(i_Path.c_str(), &m_Handle, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr) !=
            SQLITE_OK)
            Fail("open");
        sqlite3_extended_result_codes(m_Handle, 1);
        sqlite3_busy_timeout(m_Handle, 5000);
        if (Text("PRAGMA quick_check(1)") != "ok") throw DatabaseDamaged(i_Path + ": the file is damaged");
        Run("PRAGMA journal_mode = WAL");   // readers go on while somebody writes
        Run("PRAGMA synchronous = NORMAL"); // a killed process loses nothing
        Run("PRAGMA foreign_keys = ON");

        Transaction transaction(*this);
        int64_t version = Int("PRAGMA user_version").value_or(0);
        if (version > int64_t(i_Schema.size()))
            throw DatabaseError(i_Path + ": written by a newer version of the game");
        for (size_t step = size_t(version); step < i_Schema.size(); ++step)
            if (sqlite3_exec(m_Handle, i_Schema[step], nullptr, nullptr, nullptr) != SQLITE_OK) Fail("schema");
        if (version < int64_t(i_Schema.size())) {
            std::string pragma = "PRAGMA user_version = " + std::to_string(i_Schema.size());
            if (sqlite3_exec(m_Handle, pragma.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail("schema version");
        }
        transaction.Commit();
    } catch (...) {
        Close();
        throw;
    }
}
Database::~Database() {
    Close();
}
void Database::Close() {
    for (auto& [sql, statement] : m_Statements) sqlite3_finalize(statement);
    m_Statements.clear();
    sqlite3_close(m_Handle);
    m_Handle = nullptr;
}

std::string Database::KeepAside(const std::string& i_Path) {
    std::string aside = i_Path + ".damaged-" + DateTime::UtcNow().Format("yyyyMMdd-HHmmss");
    for (const char* part : {"", "-wal", "-shm"})
        if (Files::Exists(i_Path + part) && !Files::Move(i_Path + part, aside + part))
            throw DatabaseError("cannot move " + i_Path + part);
    return aside;
}

int Database::Execute(const char* i_Sql, const std::vector<Value>& i_Values,
                      const std::function<void(const Row&)>* i_Take) {
    sqlite3_stmt*& statement = m_Statements[i_Sql];
    if (!statement &&
        sqlite3_prepare_v3(m_Handle, i_Sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
        Fail(i_Sql);
    struct Reset {
        sqlite3_stmt* statement;
        ~Reset() {
            sqlite3_reset(statement);
            sqlite3_clear_bindings(statement);
        }
    } reset{statement};
    int index = 0;
    for (const Value& value : i_Values) {
        ++index;
        int code = value.bText ? sqlite3_bind_text64(statement, index, value.text.data(), value.text.size(),
                                                     SQLITE_TRANSIENT, SQLITE_UTF8)
                               : sqlite3_bind_int64(statement, index, value.number);
        if (code != SQLITE_OK) Fail(i_Sql);
    }
    int code;
    while ((code = sqlite3_step(statement)) == SQLITE_ROW)
        if (i_Take) (*i_Take)(Row(statement));
    if (code != SQLITE_DONE) Fail(i_Sql);
    return sqlite3_changes(m_Handle);
}
int64_t Database::changes() const {
    return sqlite3_total_changes(m_Handle);
}
Database::Transaction::~Transaction() {
    if (m_bDone) return;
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
    return text ? std::string(text, size_t(sqlite3_column_bytes(m_Statement, i_Column))) : "";
}

} // namespace backend
