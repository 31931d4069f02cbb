#include "backend/turned_clock.h"

namespace backend {

std::function<DateTime()> TurnedClock(const std::string& i_Utc) {
    DateTime there;
    if (!DateTime::Parse(i_Utc, "yyyy-MM-dd H:mm", there)) return {};
    return [there = there.As(DateTime::Kind::Utc), from = DateTime::UtcNow()] {
        return there + (DateTime::UtcNow() - from);
    };
}

} // namespace backend
