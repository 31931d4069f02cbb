// Standings are kept in these tables. The database itself keeps a person's row true when name, avatar or openness
// change, and gives a company another revision whenever something in it has: whoever holds its table knows by that
// whether it is still good.
#include "backend/storage/schema.h"

namespace backend {

// clang-format off
static const Schema s_Standings("standings", {R"(
    CREATE TABLE person (account TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, publisher INTEGER NOT NULL, name TEXT NOT NULL DEFAULT '',
                         country TEXT NOT NULL DEFAULT '', avatar TEXT NOT NULL DEFAULT '', is_public INTEGER NOT NULL DEFAULT 0,
                         trophies INTEGER NOT NULL DEFAULT 0, squadron INTEGER NOT NULL DEFAULT -1, squadron_name TEXT NOT NULL DEFAULT '',
                         squadron_badge TEXT NOT NULL DEFAULT '') WITHOUT ROWID;
    CREATE TRIGGER person_begins AFTER INSERT ON account BEGIN
        INSERT INTO person (account, publisher, name) VALUES (new.id, new.publisher, new.name);
    END;
    CREATE TRIGGER person_is_renamed AFTER UPDATE OF name ON account BEGIN
        UPDATE person SET name = new.name WHERE account = new.id;
    END;
    CREATE TRIGGER person_gets_document AFTER INSERT ON document WHEN new.key IN ('Avatars', 'Profile', 'Trophies') BEGIN
        UPDATE person SET avatar = CASE new.key WHEN 'Avatars' THEN COALESCE(new.value ->> '$.current', '') ELSE avatar END,
                          is_public = CASE new.key WHEN 'Profile' THEN COALESCE(new.value ->> '$.isPublic', 0) ELSE is_public END,
                          trophies = CASE new.key WHEN 'Trophies' THEN COALESCE(new.value ->> '$.accountTrophies', 0) ELSE trophies END
               WHERE account = new.account;
    END;
    CREATE TRIGGER person_changes_document AFTER UPDATE OF value ON document WHEN new.key IN ('Avatars', 'Profile', 'Trophies') BEGIN
        UPDATE person SET avatar = CASE new.key WHEN 'Avatars' THEN COALESCE(new.value ->> '$.current', '') ELSE avatar END,
                          is_public = CASE new.key WHEN 'Profile' THEN COALESCE(new.value ->> '$.isPublic', 0) ELSE is_public END,
                          trophies = CASE new.key WHEN 'Trophies' THEN COALESCE(new.value ->> '$.accountTrophies', 0) ELSE trophies END
               WHERE account = new.account;
    END;
    INSERT INTO person (account, publisher, name, avatar, is_public, trophies) SELECT id, publisher, name,
           COALESCE((SELECT value ->> '$.current' FROM document WHERE account = id AND key = 'Avatars'), ''),
           COALESCE((SELECT value ->> '$.isPublic' FROM document WHERE account = id AND key = 'Profile'), 0),
           COALESCE((SELECT value ->> '$.accountTrophies' FROM document WHERE account = id AND key = 'Trophies'), 0) FROM account;
)", R"(
    CREATE TABLE company (board TEXT NOT NULL, number INTEGER NOT NULL, began INTEGER NOT NULL, ends INTEGER NOT NULL, pilots TEXT NOT NULL,
                          closed INTEGER NOT NULL DEFAULT 0, revision INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (board, number)) WITHOUT ROWID;
    CREATE TABLE standing (board TEXT NOT NULL, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, company INTEGER NOT NULL DEFAULT 0,
                           score INTEGER NOT NULL DEFAULT 0, reached INTEGER NOT NULL DEFAULT 0, matches INTEGER NOT NULL DEFAULT 0,
                           PRIMARY KEY (board, account)) WITHOUT ROWID;
    CREATE INDEX standing_by_score ON standing (board, company, score DESC, reached, account);
    CREATE INDEX standing_of_account ON standing (account);
    CREATE TRIGGER company_grows AFTER INSERT ON standing WHEN new.company > 0 BEGIN
        UPDATE company SET revision = ABS(RANDOM()) WHERE board = new.board AND number = new.company;
    END;
    CREATE TRIGGER company_changes AFTER UPDATE ON standing WHEN new.company > 0 BEGIN
        UPDATE company SET revision = ABS(RANDOM()) WHERE board = new.board AND number = new.company;
    END;
    CREATE TRIGGER company_shrinks AFTER DELETE ON standing WHEN old.company > 0 BEGIN
        UPDATE company SET revision = ABS(RANDOM()) WHERE board = old.board AND number = old.company;
    END;
    CREATE TRIGGER company_knows_person AFTER UPDATE OF name, country, avatar, is_public, squadron, squadron_name, squadron_badge ON person BEGIN
        UPDATE company SET revision = ABS(RANDOM()) WHERE (board, number) IN (SELECT board, company FROM standing WHERE account = new.account);
    END;
    INSERT INTO standing (board, account, score) SELECT 'trophies', account, COALESCE(value ->> '$.accountTrophies', 0) FROM document
           WHERE key = 'Trophies';
    INSERT OR IGNORE INTO standing (board, account, score)
           SELECT 'aircraft_' || (a.value ->> '$.id'), d.account, COALESCE(a.value ->> '$.value', 0)
           FROM document AS d, json_each(d.value, '$.aircraftTrophies') AS a WHERE d.key = 'Trophies' AND a.value ->> '$.id' IS NOT NULL;
)", R"(
    CREATE TABLE departed (number INTEGER PRIMARY KEY AUTOINCREMENT, board TEXT NOT NULL, company INTEGER NOT NULL, score INTEGER NOT NULL,
                           reached INTEGER NOT NULL);
    CREATE INDEX departed_from_company ON departed (board, company);
    CREATE TRIGGER place_stays_taken AFTER DELETE ON standing WHEN old.company > 0 BEGIN
        INSERT INTO departed (board, company, score, reached) VALUES (old.board, old.company, old.score, old.reached);
    END;
)"});
// clang-format on

} // namespace backend
