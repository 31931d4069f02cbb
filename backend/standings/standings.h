// Standings says who is ahead of whom. People's figures lie in the table "standing", by board: all trophies, each
// aircraft, each season, each event. Pilots of the game stand among them.
//
// A season or an event is a competition in companies of 50. People come first: all of a host are in one until it is full. Pilots
// around the level of whoever came first fill the rest, count their matches from his first moment on, and make way when a person
// joins. Once somebody has closed such a board its places are final: the first to ask in March and the last in June read the same.
//
//   Standings::Join(Standings::SeasonBoard(season.id), season, call);
//   Standings::Add(Standings::SeasonBoard(season.id), {.score = 10, .matches = 1}, call);
//   int place = Standings::Close(Standings::SeasonBoard(season.id), call);
//
// What a table answers is {"entries", "myPlayerEntry"}; the player's own row is always there, and the same in both.
#pragma once

#include "backend/player/function.h"

namespace backend::Standings {

constexpr int c_CompanySize = 50;

inline std::string SeasonBoard(const std::string& i_SeasonId) {
    return "season_" + i_SeasonId;
}
inline std::string EventBoard(const std::string& i_EventId) {
    return "event_" + i_EventId;
}

// --- in companies

struct Points {
    int32_t score = 0, matches = 0;
};
void Join(const std::string& i_Board, const Occasion& i_Occasion, Call& call); // while it runs; again changes nothing
bool Add(const std::string& i_Board, Points i_Points, Call& call); // false: he has not joined, or the places are final
Points Of(const std::string& i_Board, Call& call);
Json Show(const std::string& i_Board, const Json& i_PlaceRange, Call& call); // who has not joined sees himself alone
int Close(const std::string& i_Board, Call& call);                           // his final place; 0: he never joined
std::vector<std::string> RivalsOf(Call& call);                               // pilots with whom he competes now, by id
// Who fills a company: around this level, and half of them fly fewer than 7 matches a week, one in twenty more than 40.
std::vector<int64_t> ChoosePilots(const Population& i_Population, int i_Level, DateTime i_Now);

// --- of everybody

void NoteTrophies(Call& call);                       // after each change of them
Json ShowRank(const Json& i_PlaceRange, Call& call); // all who hold the player's rank
Json ShowAircraft(const std::string& i_AircraftId, const Json& i_PlaceRange, Call& call); // all who fly it

} // namespace backend::Standings
