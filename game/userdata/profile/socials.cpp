/*
 * Stores the rewarded pages as a list of entries, each with its id.
 */
#include "game/userdata/profile/socials.h"

namespace game {

void RewardedSocials::Social::Visit(Fields& v) {
    v("id", id);
}
void RewardedSocials::Visit(Fields& v) {
    v("rewardedSocials", rewarded);
}

} // namespace game

template struct framework::Document<game::PUD_Socials>;
