/*
 * Collects the kinds of activities as they register, asks them one after the other for news, and
 * keeps the earliest moment at which the game should ask again.
 */
#include "backend/activities/activity_kinds.h"

#include "backend/player/battles.h"

#include <algorithm>

namespace backend {

// The map is made on first use, so it is there for a kind that registers while the program's
// statics are still being set up.
static std::map<std::string, ActivityKind::Refresh>& Kinds() { // by name: the order of the sources decides nothing
    static std::map<std::string, ActivityKind::Refresh> s_Kinds;
    return s_Kinds;
}
ActivityKind::ActivityKind(const char* i_Name, Refresh i_Refresh) {
    Kinds()[i_Name] = i_Refresh;
}
ActivityNews ActivityKind::RefreshAll(Call& call) {
    ActivityNews news;
    for (const auto& [name, refresh] : Kinds()) refresh(news, call);
    return news;
}

void ActivityNews::ChangesAt(DateTime i_Moment) {
    result.nextRefreshDate = result.nextRefreshDate ? std::min(*result.nextRefreshDate, i_Moment) : i_Moment;
}
bool ActivityNews::MayEnd(DateTime i_End, Call& call) {
    if (!Battles(call.player).IsWaiting(i_End)) return true;
    // The end is put off, not dropped: the game asks again in a minute, when the match may have
    // been paid.
    ChangesAt(call.now.AddSeconds(60));
    return false;
}

} // namespace backend
