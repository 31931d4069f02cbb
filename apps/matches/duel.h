// Two teams of bots in a fight without a mode, over and over. Everything is as in a match, but for the plan: each bot goes
// for the nearest enemy.
#pragma once

#include "apps/matches/skirmish.h"
#include "engine/objects/loop.h"

#include <string>
#include <vector>

struct DuelSettings {
    std::string map = "malta-small";
    std::vector<std::string> aircraft{"fumk2", "i16t24"}; // in turns
    std::vector<std::string> against;                     // those of one side, which changes each time; none: the same
    int matches = 4, perTeam = 5, lives = 2, victory = 6; // aircraft shot down, and the match is over
    float seconds = 240;
    float skill[2] = {1, 1}, performance[2] = {1, 1};
    std::string learned; // what one side has learned, which changes each time: "tree", "traits", or one skill
};

// Sums over all matches.
struct DuelResult {
    int matches = 0, wins[2] = {}, draws = 0;
    int learnedWins = 0;                    // of the side that has learned something, or that flies "aircraft"
    int learnedLost = 0, othersLost = 0;    // aircraft, of that side and of the other
    int shot = 0, crashed = 0, outside = 0; // flown into ground or sea, beyond the bounds
    double seconds = 0, firstLoss = 0;
    double flown = 0, inRange = 0, firing = 0, evading = 0; // of all bots
    double orderless = 0;                                   // the longest time of any
    double speed = 0;                                       // times real time
};

class Duels : engine::TestWorld {
public:
    explicit Duels(const DuelSettings& i_Settings);
    ~Duels();
    DuelResult Run();
    void PrintTournament(); // all types against each other, and what each comes to
    void PrintRivals();     // the first type against each of the others, one after the other
    float RunChase();       // how long one lives who only flies about, with one bot after him: the mean
    void Print(const DuelResult& i_Result) const;
    // Each type by itself against a depot and an airfield that nobody defends but their own guns.
    void PrintRaids();
    DuelSettings settings;

private:
    game::Skirmish& Begin(const std::vector<std::string> (&i_Aircraft)[2]);
    void End(game::Skirmish& i_Skirmish);
    void RunMatch(DuelResult& io_Result);
    void RunRaid(const std::string& i_AircraftId);
    std::string m_Folder;
};
