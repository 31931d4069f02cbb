// The game stands on the studio's kit and the engine, and uses their names as its own.
#pragma once

#include "framework/core/namespace.h"

namespace game {
using namespace engine;
using namespace framework;
} // namespace game
