/*
 * Binds the player's delay, held in whole seconds, to a time span under "value".
 */
#include "game/userdata/events/activities_delay.h"

#include "game/records/date_forms.h"

namespace game {

void ActivitiesDelay::Visit(Fields& v) {
    v("value", seconds, TimeSpanText());
}

} // namespace game

template struct framework::Document<game::PUD_ActivitiesDelay>;
