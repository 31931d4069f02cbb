// What tables, squadrons and profiles show of a person lies ready in one row: whoever lists a hundred players opens no account.
// The database itself keeps the row true when name, avatar or openness change.
#pragma once

#include "backend/storage/database.h"
#include "game/records/leaderboard.h"

namespace backend::People {

// The columns that Read takes, after the given one. Join the tables person and account, as p and a:
//   SELECT s.score, <c_Columns> FROM standing AS s JOIN person AS p USING (account) JOIN account AS a ON a.id = s.account
#define PEOPLE_COLUMNS                                                                                            \
    "p.account, p.publisher, p.name, p.country, p.avatar, p.is_public, p.trophies, p.squadron, p.squadron_name, " \
    "p.squadron_badge, a.last_login"
game::LeaderboardEntry Read(const Database::Row& i_Row, int i_FirstColumn); // without place and score
std::optional<game::LeaderboardEntry> Find(Database& io_Database, const std::string& i_Account);

// When somebody was last here is for his comrades alone.
game::PlayerInfo ForStrangers(game::PlayerInfo i_Player);

// Only the squadrons know when this changes.
void SetSquadron(Database& io_Database, const std::string& i_Account, const game::LeaderboardSquadronInfo& i_Squadron);
std::string CountryOf(Database& io_Database, const std::string& i_Account); // empty: nobody knows it
void SetCountry(Database& io_Database, const std::string& i_Account, const std::string& i_Code);

} // namespace backend::People
