// Moves the backend's clock on, for developers who do not want to wait.
#include "backend/player/function.h"
#include "backend/turned_clock.h"

namespace backend {

static const Function s_TurnClock(
    "Clock.Debug.turn",
    [](Call& call) {
        const int64_t seconds = call.parameters["seconds"].AsInt64();
        game::Expect(seconds > 0, "Time goes on, and never back");
        game::Expect(TurnClockFurther(TimeSpan{seconds * TimeSpan::c_PerSecond}), "This clock shows the real time");
    },
    Function::Caller::Developer);

} // namespace backend
