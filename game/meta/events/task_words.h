// These words are everything that tasks can ask of a player. Achievements, daily tasks, passes, events, wars and chests
// of squadrons are written with these words, and whoever counts what happened uses the same.
//
//   {"type": "DestroyAircraft", "conditions": [{"type": "AircraftClass", "value": "bomber"}, {"type": "OneMatch", "value": "true"}]}
#pragma once

#include "game/economy/player_state.h"
#include "game/records/player_task.h"

#include <span>

namespace game {

struct TaskWord {
    const char* word;
    const char* icon;
    std::vector<std::string_view> conditions; // that make sense with it
};

namespace TaskWords {

std::span<const TaskWord> All();
const TaskWord* Find(std::string_view i_Word); // none for an unknown one
const char* IconOf(const PlayerTask& i_Task);
std::vector<std::string> ValuesOf(std::string_view i_Word, std::string_view i_Condition, PlayerState& p = LivePlayer());
// Why nobody could ever do it; empty: it is well formed.
std::string FindFault(const PlayerTask& i_Task, PlayerState& p = LivePlayer());

// "light_fighter", "ship"; empty for an unknown one.
std::string ClassOfAircraft(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
std::string KindOfUnit(const std::string& i_UnitId);

} // namespace TaskWords

} // namespace game
