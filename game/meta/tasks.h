// What a player task says, and what the button beside it does.
#pragma once

#include "game/records/player_task.h"
#include "game/titledata/events/event_tasks.h"

namespace game {

namespace TasksUtility { // in the player's language
// "Win battles in King of the Hill". What the text stresses has this colour, in hexadecimal digits.
std::string GetTaskDescription(const PlayerTask& i_Task, const std::string& i_ColorCode = "FFFFFF");
std::string GetTaskActionTranslation(PlayerTaskButtonType i_Button, const PlayerTask* i_Task);
} // namespace TasksUtility

} // namespace game
