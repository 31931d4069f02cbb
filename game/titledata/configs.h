// A few values that the whole game reads.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct Configs {
    static constexpr bool c_bFirstOfArray = true;
    int32_t vcpToVcs = 1;             // silver for one gold
    bool bBundleQueueEnabled = false; // fetch what is missing while the menu is open
    int32_t usernameChangeableAtLevel = 0;
    float getTimeCooldown = -1;            // seconds between two looks at the backend's clock
    float maxInactivtyTimeForRestart = -1; // seconds in the background after which the game starts anew
    void Visit(Fields& v);
};
struct PTD_Configs final : TitleSettings<Configs> {
    static constexpr const char* c_Key = "Configs";
};

} // namespace game
