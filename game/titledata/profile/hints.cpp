/*
 * Ties hints and hint groups to their stored names and finds the group for a level.
 */
#include "game/titledata/profile/hints.h"

#include "game/records/stored_forms.h"

namespace game {

void EXT_Hint::Visit(Fields& v) {
    v("id", id);
    v("hasImage", bHasImage, FlagAsText{});
    v("hasVideo", bHasVideo, FlagAsText{});
    v("modes", modes, Piped{});
}
void EXT_HintGroup::Visit(Fields& v) {
    v("id", id);
    v("lvl", level);
    v("hints", hintIds, Piped{});
}
EXT_HintGroups::Record EXT_HintGroups::GetHintGroup(int32_t i_Level) const {
    Record last;
    // There is no early end, so the last group reached wins: with levels 1, 5, 10, level 7 gives
    // 5.
    for (const Record group : *this)
        if (group->level <= i_Level) last = group;
    return last;
}

} // namespace game
