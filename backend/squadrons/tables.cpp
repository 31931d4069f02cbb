// Squadrons are kept in these tables. People and pilots of the game are members alike, under the numbers by which
// players know each other; only people have an account. A number is never given twice, neither to a player nor to a
// squadron.
//
// Each change of what the members of a squadron can see gives it a revision that nothing had before, and an invitation gives one to
// whom it is for. So somebody who asks again hears at once that nothing is new.
//
// Nobody reads lobby.host_ready, bucket.rivals, bucket.closed, ladder.wins, ladder.targets and ladder.points any more. They stay, since
// saved games have them.
#include "backend/storage/schema.h"

namespace backend {

// clang-format off
static const Schema s_Squadrons("squadrons", {R"(
    CREATE TABLE number (what TEXT PRIMARY KEY, last INTEGER NOT NULL) WITHOUT ROWID;
    INSERT INTO number (what, last) VALUES ('squadron', 0), ('revision', 0);

    CREATE TABLE squadron (id INTEGER PRIMARY KEY, name TEXT NOT NULL, description TEXT NOT NULL DEFAULT '', country TEXT NOT NULL DEFAULT '',
                           badge TEXT NOT NULL DEFAULT '', required_trophies INTEGER NOT NULL DEFAULT 0, closed INTEGER NOT NULL DEFAULT 0,
                           division TEXT NOT NULL DEFAULT '', trophies INTEGER NOT NULL DEFAULT 0, founded INTEGER NOT NULL,
                           stepped INTEGER NOT NULL, revision INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE member (player INTEGER PRIMARY KEY, account TEXT UNIQUE REFERENCES account ON DELETE CASCADE,
                         squadron INTEGER NOT NULL REFERENCES squadron ON DELETE CASCADE, role INTEGER NOT NULL, joined INTEGER NOT NULL,
                         seen INTEGER NOT NULL DEFAULT 0, next_message INTEGER NOT NULL DEFAULT 0);
    CREATE INDEX member_of_squadron ON member (squadron);
    CREATE TABLE application (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, squadron INTEGER NOT NULL REFERENCES squadron ON DELETE CASCADE,
                              sent INTEGER NOT NULL, PRIMARY KEY (account, squadron)) WITHOUT ROWID;
    CREATE INDEX application_to_squadron ON application (squadron, sent);

    CREATE TABLE message (number INTEGER PRIMARY KEY AUTOINCREMENT, room TEXT NOT NULL, type INTEGER NOT NULL, player INTEGER NOT NULL DEFAULT 0,
                          other INTEGER NOT NULL DEFAULT 0, text TEXT NOT NULL DEFAULT '', sent INTEGER NOT NULL);
    CREATE INDEX message_of_room ON message (room, number);
    CREATE TRIGGER player_is_forgotten AFTER DELETE ON account BEGIN
        DELETE FROM message WHERE player = old.publisher OR room = 'account_' || old.id;
    END;
    CREATE TABLE report (number INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, author INTEGER NOT NULL,
                         text TEXT NOT NULL, sent INTEGER NOT NULL, reported INTEGER NOT NULL);
    CREATE INDEX report_of_author ON report (account, author);

    CREATE TABLE contribution (occasion TEXT NOT NULL, player INTEGER NOT NULL, squadron INTEGER NOT NULL, points INTEGER NOT NULL DEFAULT 0,
                               claimed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (occasion, player)) WITHOUT ROWID;
    CREATE INDEX contribution_of_squadron ON contribution (occasion, squadron);
    CREATE INDEX contribution_of_player ON contribution (player, claimed);
)", R"(
    CREATE TABLE lobby (id TEXT PRIMARY KEY, squadron INTEGER NOT NULL REFERENCES squadron ON DELETE CASCADE,
                        host TEXT NOT NULL UNIQUE REFERENCES account ON DELETE CASCADE, guest TEXT UNIQUE REFERENCES account ON DELETE SET NULL,
                        mode TEXT NOT NULL, tier INTEGER NOT NULL DEFAULT 0, created INTEGER NOT NULL, asked INTEGER NOT NULL,
                        host_ready INTEGER NOT NULL DEFAULT 0, guest_ready INTEGER NOT NULL DEFAULT 0, guest_data TEXT NOT NULL DEFAULT '',
                        host_message TEXT NOT NULL DEFAULT '', host_said INTEGER NOT NULL DEFAULT 0,
                        guest_message TEXT NOT NULL DEFAULT '', guest_said INTEGER NOT NULL DEFAULT 0,
                        invited_all INTEGER NOT NULL DEFAULT 0, version TEXT NOT NULL DEFAULT '{}') WITHOUT ROWID;
    CREATE TABLE invitation (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, lobby TEXT NOT NULL REFERENCES lobby ON DELETE CASCADE,
                             sent INTEGER NOT NULL, PRIMARY KEY (account, lobby)) WITHOUT ROWID;
    CREATE INDEX invitation_to_lobby ON invitation (lobby);
    CREATE TABLE invited (account TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, revision INTEGER NOT NULL) WITHOUT ROWID;
)", R"(
    CREATE TABLE war (id TEXT NOT NULL, squadron INTEGER NOT NULL, opponent INTEGER NOT NULL, strength INTEGER NOT NULL DEFAULT 0,
                      points INTEGER NOT NULL DEFAULT 0, opponent_points INTEGER NOT NULL DEFAULT 0, targets INTEGER NOT NULL DEFAULT 0,
                      won INTEGER NOT NULL DEFAULT 0, closed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (id, squadron)) WITHOUT ROWID;
    CREATE INDEX war_of_squadron ON war (squadron, closed);
    CREATE TABLE bucket (season TEXT NOT NULL, division TEXT NOT NULL, number INTEGER NOT NULL, rivals TEXT NOT NULL DEFAULT '', began INTEGER NOT NULL,
                         closed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (season, division, number)) WITHOUT ROWID;
    CREATE TABLE ladder (season TEXT NOT NULL, squadron INTEGER NOT NULL, division TEXT NOT NULL, bucket INTEGER NOT NULL, wins INTEGER NOT NULL DEFAULT 0,
                         targets INTEGER NOT NULL DEFAULT 0, points INTEGER NOT NULL DEFAULT 0, place INTEGER NOT NULL DEFAULT 0,
                         PRIMARY KEY (season, squadron)) WITHOUT ROWID;
    CREATE INDEX ladder_of_bucket ON ladder (season, division, bucket);
)", R"(
    ALTER TABLE contribution ADD COLUMN until INTEGER NOT NULL DEFAULT 0;
)", R"(
    ALTER TABLE lobby ADD COLUMN guest_asked INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE invitation ADD COLUMN notice INTEGER NOT NULL DEFAULT 1;
)", R"(
    ALTER TABLE lobby ADD COLUMN absent TEXT NOT NULL DEFAULT '';
)", R"(
    ALTER TABLE lobby ADD COLUMN host_away INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE lobby ADD COLUMN guest_away INTEGER NOT NULL DEFAULT 0;
    CREATE TRIGGER member_is_renamed AFTER UPDATE OF name ON account BEGIN
        UPDATE number SET last = last + 1 WHERE what = 'revision';
        UPDATE squadron SET revision = (SELECT last FROM number WHERE what = 'revision')
            WHERE id = (SELECT squadron FROM member WHERE account = new.id);
    END;
)"});
// clang-format on

} // namespace backend
