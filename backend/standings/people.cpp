/*
 * Turns rows of person and account into leaderboard entries, and writes the few person columns
 * that are set from here. Table queries select PEOPLE_COLUMNS and hand each row to Read; Find does
 * the same for one account. Place and score are left for the caller to fill in.
 */
#include "backend/standings/people.h"

namespace backend {

using namespace game;

// Columns are taken by position, so their order here and in PEOPLE_COLUMNS must change together.
LeaderboardEntry People::Read(const Database::Row& i_Row, int i_FirstColumn) {
    LeaderboardEntry entry;
    int column = i_FirstColumn;
    PlayerInfo& player = entry.player;
    player.playFabPlayerId = i_Row.Text(column++);
    player.playerId = i_Row.Int(column++);
    player.playerName = i_Row.Text(column++);
    // An id of ABCDEF0123 gives Guest-ABCDEF01.
    if (player.playerName.empty()) player.playerName = "Guest-" + player.playFabPlayerId.substr(0, 8);
    player.countryCode = i_Row.Text(column++);
    player.avatarId = i_Row.Text(column++);
    player.bIsProfilePublic = i_Row.Int(column++) != 0;
    player.trophies = int32_t(i_Row.Int(column++));
    entry.squadronInfo = {int32_t(i_Row.Int(column)), i_Row.Text(column + 1), i_Row.Text(column + 2)};
    column += 3;
    // A login of 0 leaves both times empty, instead of showing a visit at the epoch.
    if (const int64_t login = i_Row.Int(column)) {
        player.lastLogin = DateTime::Epoch() + TimeSpan{login * TimeSpan::c_PerMillisecond};
        player.lastActivity = player.lastLogin;
    }
    return entry;
}
std::optional<LeaderboardEntry> People::Find(Database& io_Database, const std::string& i_Account) {
    std::optional<LeaderboardEntry> found;
    io_Database.Each(
        "SELECT " PEOPLE_COLUMNS " FROM person AS p JOIN account AS a ON a.id = p.account WHERE p.account = ?",
        [&](const Database::Row& i_Row) { found = Read(i_Row, 0); }, i_Account);
    return found;
}
// Works on its own copy, so the caller's player keeps his times.
PlayerInfo People::ForStrangers(PlayerInfo i_Player) {
    i_Player.lastLogin.reset();
    i_Player.lastActivity.reset();
    return i_Player;
}
void People::SetSquadron(Database& io_Database, const std::string& i_Account,
                         const LeaderboardSquadronInfo& i_Squadron) {
    // Without a person row this changes nothing; none is created.
    io_Database.Run("UPDATE person SET squadron = ?, squadron_name = ?, squadron_badge = ? WHERE account = ?",
                    i_Squadron.id, i_Squadron.name, i_Squadron.badgeId, i_Account);
}
std::string People::CountryOf(Database& io_Database, const std::string& i_Account) {
    return io_Database.Text("SELECT country FROM person WHERE account = ?", i_Account).value_or("");
}
void People::SetCountry(Database& io_Database, const std::string& i_Account, const std::string& i_Code) {
    io_Database.Run("UPDATE person SET country = ? WHERE account = ?", i_Code, i_Account);
}

} // namespace backend
