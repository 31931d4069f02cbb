// How long ago somebody has touched keys, mouse, gamepad or screen. A stick that trembles does not count.
#pragma once

namespace engine {

double SecondsSinceLastUse();

} // namespace engine
