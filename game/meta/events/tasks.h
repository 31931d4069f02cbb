// TasksUtility says what a player task asks, what the button beside it does, and how far a player gets with what he has
// done.
#pragma once

#include "game/records/player_task.h"
#include "game/titledata/events/event_tasks.h"

#include <span>

namespace game {

namespace TasksUtility { // in the player's language
// "Win battles in King of the Hill". What the text stresses has this colour, in hexadecimal digits.
std::string GetTaskDescription(const PlayerTask& i_Task, const std::string& i_ColorCode = "FFFFFF");
std::string ListWithPoints(std::span<const PlayerTask> i_Tasks); // a line each: "+5  Win battles"
std::string GetTaskActionTranslation(PlayerTaskButtonType i_Button, const PlayerTask* i_Task);

// One match, or one purchase, brought so much. Most tasks add it up. With the condition "OneMatch" it has to be enough at once;
// of a best-of task the best one stays, and an infinite one begins anew each time. Returns how often it was completed by this.
int32_t Advance(PlayerTaskState& io_State, const PlayerTask& i_Task, int64_t i_Amount);
} // namespace TasksUtility

} // namespace game
