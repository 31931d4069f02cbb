// The matches that a player has begun, and what was reported of them. StartBattle writes them down, EndBattle adds what
// came of them, and whoever pays takes those that are reported and marks them, in one transaction.
//
//   Battles battles(call.player);
//   for (const Battle& battle : battles.ToCollect()) {
//       Pay(battle.results);
//       battles.MarkCollected(battle.id);
//   }
#pragma once

#include "backend/player/player.h"
#include "engine/text/date_time.h"
#include "game/records/match_results.h"

#include <optional>

namespace backend {

struct Battle {
    std::string id;
    int64_t began = 0;     // s since 1970, by the backend's clock
    int64_t startTime = 0; // as reported: the game finds its match again by this very number
    int64_t endTime = 0;
    bool bByServer = false; // reported by a server; else by the player himself
    game::GameModeResults results;
};

class Battles {
public:
    explicit Battles(Player& i_Player) : m_Player(i_Player) {}

    bool Begin(const std::string& i_Id, DateTime i_Now, bool i_bByServer = false); // false: it had begun already
    std::optional<int64_t> BeganAt(const std::string& i_Id);                       // none: it never did
    // The first report of whoever began it counts: a player cannot tell of a server's match. False: it changes nothing.
    bool Report(const Battle& i_Battle);
    std::vector<Battle> ToCollect(int i_Max = -1); // reported and not yet paid, the oldest first
    void MarkCollected(const std::string& i_Id);
    bool IsWaiting(DateTime i_EndedBefore); // reported and not yet paid

private:
    void WriteDocument(); // what the player sees of them
    Player& m_Player;
};

} // namespace backend
