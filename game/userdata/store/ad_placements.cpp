/*
 * Stores the count of films for each placement, with the earlier periods beside the current one.
 */
#include "game/userdata/store/ad_placements.h"

#include "game/records/stored_forms.h"

namespace game {

void PUD_AdPlacement::Visit(Fields& v) {
    v("placement", id);
    v("lastReset", lastReset, Milliseconds{});
    v("count", count);
    v("earlier", earlier);
}
void PUD_AdPlacement::Period::Visit(Fields& v) {
    // Stored as plain seconds, whereas lastReset goes through Milliseconds.
    v("began", began);
    v("count", count);
}

} // namespace game
