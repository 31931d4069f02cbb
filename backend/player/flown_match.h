// FlownMatch is what the backend believes of a match that somebody flew. A server's word is taken as it is; what a
// player says of himself is brought down to what can have happened. This is decided once, when the report arrives, and
// whoever pays or counts a match reads this record and nothing of the report.
//
//   const FlownMatch flown = WhatCanBeTrue(report, call.player.id(), call.state);
//   if (flown.bCounts && flown.bWon) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/records/match_results.h"

namespace backend {

struct FlownMatch {
    std::string gameModeId;
    bool bCounts =
        false; // long enough, and he did not leave his team alone: else it pays nothing, and nothing else is said
    bool bWon = false;
    int32_t place = 0; // in his team, from 0
    int64_t ended =
        0; // s since 1970, by the backend's own clock: seasons and events take the matches that ended in them
    int64_t until = 0; // the same, for when he himself was out of it: all his aircraft were lost, or it ended
    int32_t seconds = 0, lostAircrafts = 0;
    int32_t wavesCleared = 0; // by his team
    bool bComrade = false;    // somebody of his lobby flew beside him
    game::CombatCounts counts;
    std::vector<game::AircraftResults> aircrafts; // his own, each once
    void Visit(engine::Fields& v);
};

struct MatchReport {
    game::GameModeResults results;
    int64_t startTime = 0, endTime = 0; // s since 1970, as reported; no end: he left before it came
    int64_t began = 0, now = 0;         // the same by the backend's own clock
    bool bByServer = false;             // else the player speaks of himself
    bool bAmongOthers = false;          // on a host: others would suffer from what he makes up
};

FlownMatch WhatCanBeTrue(const MatchReport& i_Report, const std::string& i_PlayerId, game::PlayerState& i_Player);

} // namespace backend
