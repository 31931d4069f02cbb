// The button beside a task of an event or of the pass leads to where it can be done: into battle, with the mode that it names
// already chosen, to the hangar, or to the wheel.
#pragma once

#include "game/common/namespace.h"

#include <functional>
#include <string>

namespace game {

class Menu_MainMenu;
struct PlayerTask;

namespace TaskWay {
std::string InWords(const PlayerTask& i_Task); // what stands on the button; empty: there is no way
// Home is where battles begin, and whoever asks knows how to get there.
void Take(const PlayerTask& i_Task, Menu_MainMenu* io_Menu, const std::function<void()>& i_GoHome);
} // namespace TaskWay

} // namespace game
