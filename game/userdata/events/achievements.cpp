/*
 * Binds the progress in one goal to its stored keys; numClaimedStep stands under
 * "lastClaimedStep".
 */
#include "game/userdata/events/achievements.h"

namespace game {

void PUD_Achievement::Visit(Fields& v) {
    v("id", id);
    v("progress", progress);
    v("lastClaimedStep", numClaimedStep);
}

} // namespace game

template struct framework::Document<game::PUD_Achievements>;
