/*
 * Stores the amount of fame under the name "value".
 */
#include "game/userdata/store/fame.h"

namespace game {

void Fame::Visit(Fields& v) {
    v("value", value);
}

} // namespace game

template struct framework::Document<game::PUD_Fame>;
