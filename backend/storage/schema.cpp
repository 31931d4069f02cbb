/*
 * Gathers the step lists of the features in one shared vector and defines the base list, which
 * makes the account tables and later reshapes them. Constructing a static Schema is what registers
 * a list, and a Database that is given no lists takes the whole vector through All(). So a list
 * has to be registered before the first file is opened that needs it. The base steps build on one
 * another: match_server is added to the account table of the first step, the entries of two
 * documents are copied into a new table before the documents are emptied, and a table of the first
 * step is dropped later.
 */
#include "backend/storage/schema.h"

namespace backend {

// The vector lives inside the function because static Schema objects in different sources are
// constructed in no fixed order. The first of them to call this builds the vector, whichever
// source it is in; a vector at namespace scope might not exist yet at that moment.
static std::vector<Schema::Steps>& Lists() {
    static std::vector<Schema::Steps> lists;
    return lists;
}
// The object keeps nothing itself, its construction is the whole effect. The steps are stored as
// bare pointers, so the texts have to live as long as the program, as string literals do. A name
// that is registered twice is not noticed here but gives two entries.
Schema::Schema(const char* i_Name, std::vector<const char*> i_Steps) {
    // One side is made a std::string so that the characters are compared. Two bare pointers would
    // compare addresses, and the same literal in two sources may have two of them.
    const bool bFirst = i_Name == std::string(c_Base);
    // The base goes to the front even when others were there before it, and the rest keep the
    // order in which they came: letters, base, wheel ends as base, letters, wheel. Tables of the
    // others may refer to account, so its list has to lead.
    Lists().insert(bFirst ? Lists().begin() : Lists().end(), {i_Name, std::move(i_Steps)});
}
// This is the vector itself and no copy. A list that is registered later shows up in it, but may
// move the entries, so keep no reference to a single one across a registration.
const std::vector<Schema::Steps>& Schema::All() {
    return Lists();
}

// Accounts and what each of them has.
static const Schema s_Base(Schema::c_Base, {
                                               R"(
    CREATE TABLE account (id TEXT PRIMARY KEY, publisher INTEGER UNIQUE NOT NULL, name TEXT NOT NULL DEFAULT '', created INTEGER NOT NULL,
                          last_login INTEGER NOT NULL DEFAULT 0, banned INTEGER NOT NULL DEFAULT 0, last_session TEXT NOT NULL DEFAULT '');
    CREATE TABLE link (kind TEXT NOT NULL, credential TEXT NOT NULL, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE,
                       PRIMARY KEY (kind, credential)) WITHOUT ROWID;
    CREATE TABLE session (ticket TEXT PRIMARY KEY, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, created INTEGER NOT NULL,
                          device TEXT NOT NULL DEFAULT '') WITHOUT ROWID;
    CREATE TABLE document (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY (account, key));
    CREATE TABLE balance (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, code TEXT NOT NULL, amount INTEGER NOT NULL CHECK (amount >= 0),
                          PRIMARY KEY (account, code)) WITHOUT ROWID;
    CREATE TABLE statistic (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, name TEXT NOT NULL, value INTEGER NOT NULL,
                            version INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, name)) WITHOUT ROWID;
    CREATE TABLE done (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, kind TEXT NOT NULL, id TEXT NOT NULL, answer TEXT NOT NULL,
                       PRIMARY KEY (account, kind, id)) WITHOUT ROWID;
)",
                                               R"(
    CREATE TABLE call (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, id TEXT NOT NULL,
                       answer TEXT NOT NULL);
    CREATE INDEX call_of_account ON call (account, number);
)",
                                               R"(
    CREATE TABLE battle (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, id TEXT NOT NULL, began INTEGER NOT NULL,
                         start_time INTEGER NOT NULL DEFAULT 0, end_time INTEGER NOT NULL DEFAULT 0, by_server INTEGER NOT NULL DEFAULT 0,
                         reported INTEGER NOT NULL DEFAULT 0, results TEXT NOT NULL DEFAULT '', PRIMARY KEY (account, id)) WITHOUT ROWID;
)",
                                               R"(
    ALTER TABLE account ADD COLUMN match_server INTEGER NOT NULL DEFAULT 0;
)",
                                               R"(
    CREATE TABLE entry (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, key TEXT NOT NULL,
                        value TEXT NOT NULL);
    CREATE INDEX entry_of_document ON entry (account, key, number);
    CREATE INDEX battle_by_state ON battle (account, reported, began, id);
    INSERT INTO entry (account, key, value) SELECT d.account, d.key, e.value FROM document AS d, json_each(d.value) AS e
           WHERE d.key IN ('Redeems', 'FightStatsUncompressed') ORDER BY d.account, d.key, e.key;
    UPDATE document SET value = '[]' WHERE key IN ('Redeems', 'FightStatsUncompressed');
)",
                                               R"(
    CREATE INDEX battle_of_server ON battle (id) WHERE by_server = 1;
)",
                                               R"(
    DROP TABLE done;
    CREATE TABLE choice (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, digest TEXT NOT NULL,
                         answer TEXT NOT NULL);
    CREATE INDEX choice_of_account ON choice (account, number);
)",
                                               R"(
    CREATE INDEX session_of_account ON session (account, created);
    CREATE INDEX link_of_account ON link (account);
)",
                                               R"(
    ALTER TABLE account ADD COLUMN changes INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE document ADD COLUMN changed INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE statistic ADD COLUMN changed INTEGER NOT NULL DEFAULT 0;
    CREATE INDEX document_by_change ON document (account, changed);
)",
                                               R"(
    CREATE TABLE last_publisher (id INTEGER NOT NULL);
    INSERT INTO last_publisher SELECT COALESCE(MAX(publisher), 0) FROM account;
    DELETE FROM document WHERE key = 'CurrentSquadron';
)",
                                               R"(
    ALTER TABLE battle ADD COLUMN until INTEGER NOT NULL DEFAULT 0;
    CREATE INDEX battle_by_end ON battle (account, until) WHERE until > 0;
)",
                                               R"(
    ALTER TABLE session ADD COLUMN word TEXT NOT NULL DEFAULT '';
    CREATE TABLE host_key (secret TEXT NOT NULL);
)"});

} // namespace backend
