// Remembers on disk that the player is in a battle which would pay him. A game that is killed, or a machine that loses its power,
// leaves the note behind, and the hangar tells him next time what became of that battle.
#pragma once

#include "game/player/account_preferences.h"

namespace game {

class BrokenBattle {
public:
    static void Begin() { AccountPreferences::SetInt(c_Key, 1); }
    static void End() { // it was led to its end, or left on purpose, or pays without him
        if (WasLeftBehind()) AccountPreferences::Delete(c_Key);
    }
    static bool WasLeftBehind() { return AccountPreferences::Has(c_Key); }

private:
    static constexpr const char* c_Key = "in_battle";
};

} // namespace game
