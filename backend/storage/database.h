// One file of SQLite, shared by every process on the machine that needs it. Statements are constant texts with values
// beside them; each is prepared once.
//
//   db.Run("UPDATE balance SET amount = ? WHERE account = ? AND code = ?", amount, account, code);
//   db.Each("SELECT key, value FROM document WHERE account = ?", [&](const Database::Row& r) { ... }, account);
#pragma once

#include "backend/storage/schema.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace backend {

struct DatabaseError : std::runtime_error { // busy for too long, a full disk ...: what was begun is undone
    using runtime_error::runtime_error;
};
struct DatabaseDamaged : DatabaseError {
    using DatabaseError::DatabaseError;
};
// Thrown when a newer version of the game wrote the file.
struct DatabaseTooNew : DatabaseError {
    using DatabaseError::DatabaseError;
};

class Database {
public:
    // Brings the file up to the tables that the features want. One of a newer game is refused.
    explicit Database(const std::string& i_Path, const std::vector<Schema::Steps>& i_Schema = Schema::All());
    ~Database();
    static std::string KeepAside(const std::string& i_Path); // moves a damaged file out of the way; where it is now

    class Row {
    public:
        int64_t Int(int i_Column) const;
        std::string Text(int i_Column) const;

    private:
        friend class Database;
        explicit Row(sqlite3_stmt* i_Statement) : m_Statement(i_Statement) {}
        sqlite3_stmt* m_Statement;
    };
    template <class... A>
    int Run(const char* i_Sql, const A&... args) { // the number of changed rows
        return Execute(i_Sql, {Value(args)...}, nullptr);
    }
    template <class... A>
    void Each(const char* i_Sql, const std::function<void(const Row&)>& i_Take, const A&... args) {
        Execute(i_Sql, {Value(args)...}, &i_Take);
    }
    template <class... A>
    std::optional<std::string> Text(const char* i_Sql, const A&... args) {
        std::optional<std::string> first;
        Each(
            i_Sql,
            [&](const Row& r) {
                if (!first) first = r.Text(0);
            },
            args...);
        return first;
    }
    template <class... A>
    std::optional<int64_t> Int(const char* i_Sql, const A&... args) {
        std::optional<int64_t> first;
        Each(
            i_Sql,
            [&](const Row& r) {
                if (!first) first = r.Int(0);
            },
            args...);
        return first;
    }

    int64_t changes() const; // rows changed so far, by all statements

    // Undone unless it was committed.
    class Transaction {
    public:
        explicit Transaction(Database& i_Database) : m_Database(i_Database) { m_Database.Run("BEGIN IMMEDIATE"); }
        ~Transaction();
        void Commit() {
            m_Database.Run("COMMIT");
            m_bDone = true;
        }

    private:
        Database& m_Database;
        bool m_bDone = false;
    };

private:
    struct Value {
        bool bText;
        int64_t number = 0;
        std::string_view text;
        template <class T>
        requires std::is_integral_v<T>
        explicit Value(T i_Number) : bText(false), number(int64_t(i_Number)) {}
        explicit Value(std::string_view i_Text) : bText(true), text(i_Text) {}
        explicit Value(const std::string& i_Text) : bText(true), text(i_Text) {}
        explicit Value(const char* i_Text) : bText(true), text(i_Text) {}
    };
    int Execute(const char* i_Sql, const std::vector<Value>& i_Values, const std::function<void(const Row&)>* i_Take);
    void BringUpToDate(const std::vector<Schema::Steps>& i_Schema);
    void Close();
    [[noreturn]] void Fail(const char* i_Doing) const;

    sqlite3* m_Handle = nullptr;
    struct TextHash {
        using is_transparent = void; // a look needs no copy of the text
        size_t operator()(std::string_view i_Text) const { return std::hash<std::string_view>{}(i_Text); }
    };
    std::unordered_map<std::string, sqlite3_stmt*, TextHash, std::equal_to<>> m_Statements;
    std::string m_Path;
};

} // namespace backend
