// Rain and snow in front of the eye: streaks that lean with one's own speed. How much falls says the sky.
#pragma once

namespace engine {

struct View;
void DrawWeather(const View& i_View); // among what is blended, after all else

} // namespace engine
