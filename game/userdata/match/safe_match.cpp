/*
 * Maps the two documents about offline matches; the state passes through the BackendEnum form and
 * the counter through NotNegative.
 */
#include "game/userdata/match/safe_match.h"

#include "game/records/stored_forms.h"

namespace game {

void SafeMatch::Visit(Fields& v) {
    v("state", state, BackendEnum<SafeMatchState>{});
}
void ForcedOfflineBattles::Visit(Fields& v) {
    v("counter", counter, NotNegative{});
}

} // namespace game

template struct framework::Document<game::PUD_SafeMatch>;
template struct framework::Document<game::PUD_ForcedOfflineBattles>;
