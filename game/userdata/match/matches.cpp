/*
 * Ties a match's fields to the short names they are stored under.
 */
#include "game/userdata/match/matches.h"

namespace game {

void PUD_Match::Visit(Fields& v) {
    v("gid", GUID);
    v("mts", matchStartTS);
    v("ets", matchEndTS);
    v("ts", matchCreatedTS);
    v("onl", bIsOnline);
}

} // namespace game
