/*
 * Reads and writes named lists of rewards, with their flag for links.
 */
#include "game/titledata/store/reward_sets.h"

namespace game {

void PTD_Reward::Visit(Fields& v) {
    v("id", id);
    v("rewards", rewards);
    v("links", bForLinks);
}

} // namespace game

template struct framework::Document<game::PTD_Rewards>;
