/*
 * Ties a feature's switch to its stored name and state.
 */
#include "game/userdata/profile/features.h"

namespace game {

void PUD_FeatureFlags::Visit(Fields& v) {
    v("name", id);
    v("enabled", bEnabled);
}

} // namespace game
