/*
 * Keeps granted rewards in a table, a row for each, until the player's game has heard of them. Add
 * writes the rows under numbers from the player's count of changes; Tell deletes those up to the
 * number heard and puts the others, in order, into the answer.
 */
#include "backend/rewards/untold_rewards.h"

#include "backend/storage/schema.h"

namespace backend {

static const Schema s_UntoldRewards("untold_rewards", {R"(
    CREATE TABLE untold_reward (account TEXT NOT NULL REFERENCES account ON DELETE CASCADE, number INTEGER NOT NULL, reward TEXT NOT NULL,
                                PRIMARY KEY (account, number)) WITHOUT ROWID;
)"});

void UntoldRewards::Add(const Json& i_Granted, Player& io_Player) {
    // CountChange is called for every reward, since two rows of an account may not share a number.
    for (const Json& reward : i_Granted.elements())
        io_Player.database().Run("INSERT INTO untold_reward (account, number, reward) VALUES (?, ?, ?)", io_Player.id(),
                                 io_Player.CountChange(), reward.Write());
}
void UntoldRewards::Tell(std::optional<int64_t> i_Heard, Player& io_Player, Json& io_Extra) {
    Json untold = Json::Array();
    bool bAnyHeard = false;
    io_Player.database().Each(
        "SELECT number, reward FROM untold_reward WHERE account = ? ORDER BY number",
        [&](const Database::Row& i_Row) {
            if (i_Heard && i_Row.Int(0) <= *i_Heard) {
                bAnyHeard = true;
                return;
            }
            Json reward = Json::Parse(i_Row.Text(1));
            reward.Set("number", i_Row.Int(0));
            untold.Append(reward);
        },
        io_Player.id());
    // Waits until the walk over the rows has ended. With 5 heard, rows 4 and 5 go, while 6 is told
    // again.
    if (bAnyHeard)
        io_Player.database().Run("DELETE FROM untold_reward WHERE account = ? AND number <= ?", io_Player.id(),
                                 *i_Heard);
    if (untold.size()) io_Extra.Set("GrantedRewards", untold);
}

} // namespace backend
