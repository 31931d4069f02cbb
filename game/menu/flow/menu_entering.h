// The last steps before the player can use the menu. What he is told or asked on the way in comes here, one after the other.
#pragma once

#include "engine/audio/audio_source.h"
#include "game/menu/base/menu_step.h"

namespace game {

class Menu_EnteringMainMenu : public MenuStep {
public:
    Ref<AudioSource> music;

private:
    Routine Run() override;
};

} // namespace game
