/*
 * Ties a survey to its stored names; its level and time bounds are what IsFor compares against,
 * ends included.
 */
#include "game/titledata/profile/surveys.h"

namespace game {

void PTD_Survey::Visit(Fields& v) {
    v("id", id);
    v("minLevel", minLevel);
    v("maxLevel", maxLevel);
    v("startTimestamp", startTimestamp);
    v("endTimestamp", endTimestamp);
    v("interval", interval);
    v("url", url);
    v("title", title);
    v("text", text);
}

} // namespace game

template struct framework::Document<game::PTD_Surveys>;
