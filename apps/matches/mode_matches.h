// Whole matches of bots in one mode, from configuration to results: who wins, why, after how long, and how much of it players
// spend in the air.
#pragma once

#include <string>

struct ModeMatchesSettings {
    std::string mode; // "gm_koth"
    int count = 1, seed = 1;
    float skill[2] = {0.5f, 0.6f}; // the two take turns between the teams
};

// As many processes side by side as there are cores; a line for each match, and a summary. False: one did not end.
bool RunModeMatches(const ModeMatchesSettings& i_Settings);
