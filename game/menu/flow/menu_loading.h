// This state loads what the menu needs before it can be used: the hangar behind it, and the screens that are asked for
// most.
#pragma once

#include "game/menu/base/menu_step.h"

namespace game {

class Menu_Setup : public MenuStep {
    Routine Run() override;
};
class Menu_LoadHangar : public MenuStep {
    Routine Run() override;
};
class Menu_LoadUI : public MenuStep {
    Routine Run() override;
};

} // namespace game
