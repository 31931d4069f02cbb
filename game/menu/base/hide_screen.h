// This helper lets states of the menu take their screens with them when they are left.
#pragma once

#include "framework/ui/screens/ui_manager.h"
#include "game/common/namespace.h"

namespace game {

template <class T>
void Hide() { // one that was never shown is not made for that
    if (T* screen = UIManager::GetContentMain<T>(true)) screen->HideImmediate();
}

} // namespace game
