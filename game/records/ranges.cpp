/*
 * Reads, writes and shifts periods of dates, and names the stored fields of number ranges.
 */
#include "game/records/ranges.h"

#include "engine/json/json.h"
#include "engine/objects/fields.h"
#include "game/records/stored_forms.h"

namespace game {

void DateRange::Parse(const Json& i_Json) {
    *this = Always();
    if (i_Json.IsObject()) *this = {ReadBackendDate(i_Json["from"].AsText()), ReadBackendDate(i_Json["to"].AsText())};
}
Json DateRange::ToJson() const {
    return Json::Object({{"from", WriteBackendDate(fromDate)}, {"to", WriteBackendDate(toDate)}});
}
void DateRange::Delay(int64_t i_Seconds) {
    TimeSpan span = TimeSpan::FromSeconds(i_Seconds);
    // The extreme dates mean an open end and must not move: an hour's delay of a period open at
    // the start shifts only its end.
    if (!fromDate.IsMin()) fromDate = fromDate.AddSaturated(span);
    if (toDate != DateTime::Max()) toDate = toDate.AddSaturated(span);
}
void IntRange::Visit(Fields& v) {
    v("from", from);
    v("to", to);
}

} // namespace game
