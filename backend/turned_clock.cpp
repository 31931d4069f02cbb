/*
 * Gives developers a clock that starts at a chosen moment and runs on with real time, plus a
 * shared shift that can be enlarged later.
 */
#include "backend/turned_clock.h"

#include <optional>

namespace backend {

static std::optional<TimeSpan> s_Further; // none: no clock is turned

std::function<DateTime()> TurnedClock(const std::string& i_Utc) {
    DateTime there;
    if (!DateTime::Parse(i_Utc, "yyyy-MM-dd H:mm", there)) return {};
    s_Further = TimeSpan{};
    return [there = there.As(DateTime::Kind::Utc), from = DateTime::UtcNow()] {
        // The shift is read at each call, so turning further also moves a clock already handed
        // out.
        return there + (DateTime::UtcNow() - from) + *s_Further;
    };
}
bool TurnClockFurther(TimeSpan i_By) {
    if (s_Further) s_Further = *s_Further + i_By;
    return s_Further.has_value();
}

} // namespace backend
