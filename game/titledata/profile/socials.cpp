/*
 * Ties a social page, its rewards and its display fields to their stored names.
 */
#include "game/titledata/profile/socials.h"

namespace game {

void PTD_Social::Visit(Fields& v) {
    v("id", id);
    v("enabled", bEnabled);
    v("rewards", rewards);
    v("icon", icon);
    v("url", url);
    v("name", name);
}

} // namespace game

template struct framework::Document<game::PTD_Socials>;
