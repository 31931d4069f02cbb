// These matches show what a player gets out of a fight: whole matches of the real game, flown by models of players. A
// row says how many aircraft they shoot down and lose ("crashed": to nobody's aircraft), how often they win, and how a
// match ends (* before its time, after two to four minutes). What goes on around them is counted for each minute in the
// air: how long an enemy is within 1.5 km, how often somebody begins to shoot at them, how long they fire; "alone" is
// the longest time without an enemy near.
#pragma once

#include <string>
#include <vector>

struct PlayerMatchesSettings {
    std::vector<std::string> modes;   // empty: all
    std::vector<std::string> players; // see PlayerModel; empty: all but the chaser
    int level = 2;                    // 1: the first battle of all, whose mode the game chooses
    int defeats = 0;                  // all his battles so far: he has not won yet, and meets whom beginners meet
    int count = 8, seed = 1;          // of each mode and player
    int processes = 0;                // side by side; 0: as many as there are cores
    std::string map;                  // "gibraltar:sunset"; empty: any
    bool bTraining() const { return level <= 1 || defeats > 0; }
};

// A row for each mode and player, as soon as it is through. False: something is not known, or one did not end.
bool RunPlayerMatches(const PlayerMatchesSettings& i_Settings);
