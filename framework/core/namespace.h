// The studio's kit stands on the engine and uses its names as its own.
#pragma once

namespace engine {}

namespace framework {
using namespace engine;
}
