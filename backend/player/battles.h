// The matches that a player has begun, and what came of them. StartBattle writes them down, EndBattle adds what is believed of
// the report, and whoever pays takes those that are reported and marks them, in one transaction.
//
//   Battles battles(call.player);
//   for (const Battle& battle : battles.ToCollect(50, call.state, call.now)) {
//       Pay(battle.flown);
//       battles.MarkCollected(battle); // the next one may end what had to wait for this one
//   }
#pragma once

#include "backend/player/flown_match.h"
#include "backend/player/player.h"
#include "engine/text/date_time.h"

#include <optional>

namespace backend {

struct Battle {
    std::string id;
    int64_t startTime = 0; // s since 1970, as reported: the game finds its match again by this very number
    int64_t endTime = 0;
    bool bByServer = false; // reported by a server; else by the player himself
    FlownMatch flown;
};

class Battles {
public:
    explicit Battles(Player& i_Player) : m_Player(i_Player) {}

    static constexpr size_t c_LongestId = 100;
    static constexpr int c_MostWaiting = 100; // of the player's own matches, to be paid
    // A player is in one match of his own at a time: one that he has not reported is over. False: this one had begun already.
    bool Begin(const std::string& i_Id, DateTime i_Now, bool i_bByServer = false);
    std::optional<int64_t> BeganAt(const std::string& i_Id); // s since 1970, by the backend's clock; none: it never did
    // The first report of whoever began it counts: a player cannot tell of a server's match. One that nobody began is written
    // down, too, so that its player finds it among those that are paid. Of matches that he flew at the same time the first one
    // that is reported counts: he may lead one at home while he is in a server's. False: it changes nothing.
    bool Report(const Battle& i_Battle, DateTime i_Now);
    std::vector<Battle> ToCollect(int i_Max, game::PlayerState& i_State, DateTime i_Now); // the oldest first
    void MarkCollected(const Battle& i_Battle);
    // Matches of his own that count, of those that ended on the day that began then: s since 1970.
    int AloneSince(int64_t i_DayBegan);
    int waiting();                          // reported and not yet paid
    bool IsWaiting(DateTime i_EndedBefore); // one of those

private:
    bool WasElsewhere(const Battle& i_Battle, int64_t i_Began); // in another match that counts
    void WriteDocument();                                       // what the player sees of them
    Player& m_Player;
};

} // namespace backend
