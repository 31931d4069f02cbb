// Whole matches of bots in one mode, from configuration to results: who wins, why, after how long, and how much of it players
// spend in the air.
#pragma once

#include <string>
#include <vector>

struct ModeMatchesSettings {
    std::string mode; // "gm_koth"
    int count = 1, seed = 1;
    int processes = 0;             // side by side; 0: as many as there are cores
    float skill[2] = {0.5f, 0.6f}; // the two take turns between the teams
    std::string map;               // "gibraltar:sunset"; empty: any
    int level = 0; // as a player of this level finds them: pilots, aircraft and waves; 0: all as said here
    std::vector<std::string> aircraft; // of everybody, in the order of his hangar; empty: what suits the mode
};

// Several processes side by side; a line for each match, and a summary. False: one did not end.
bool RunModeMatches(const ModeMatchesSettings& i_Settings);
std::vector<std::string> ListModes(); // "gm_koth"
