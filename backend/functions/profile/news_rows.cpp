// What begins by the calendar is news, too.
#include "backend/content/calendar.h"

namespace backend {

// The name is a template argument, so each kind gets a plain function without captures that
// CalendarRows can take.
template <const char* const& kind>
static Json WriteNews(const Occasion& i_Occasion, Json o_Row) {
    // The kind in front keeps a league and a pass with the same id apart.
    o_Row.Set("id", std::string(kind) + "_" + i_Occasion.id);
    o_Row.Set("dateTime", i_Occasion.begin.unixMilliseconds());
    return o_Row;
}
static constexpr const char *c_League = "league", *c_Pass = "pass", *c_Event = "event";
static const CalendarRows s_Seasons("News", "league", WriteNews<c_League>), s_Passes("News", "pass", WriteNews<c_Pass>),
    s_Events("News", "event", WriteNews<c_Event>);

} // namespace backend
