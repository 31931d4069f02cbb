/*
 * Lists the fields of a squadron's chest and its contributors, and turns the remaining time that
 * was sent into a moment on the reader's clock.
 */
#include "game/records/squadron_chest.h"

#include "engine/json/json_fields.h"
#include "game/common/game_time.h"
#include "game/records/stored_forms.h"

namespace game {

void SquadronMemberInfo::Visit(Fields& v) {
    v("base", player);
    v("role", role, BackendEnum<SquadronRole>{});
}

void SquadronChestBasicInfo::Visit(Fields& v) {
    v("state", state, BackendEnum<SquadronChestState>{});
    v("id", id);
    v("timeToNextStateMs", timeToNextStateMs);
    v("level", level);
    v("points", points);
    // The moment is derived on reading only; writing leaves it alone.
    if (!v.IsReading()) return;
    // Cleared first, so a record read again keeps no old moment. Read at 12:00:00 with 1500 ms
    // left, it becomes 12:00:01.5; with 0 or less there is none.
    nextStateTimestamp.reset();
    if (timeToNextStateMs > 0)
        nextStateTimestamp = GameTime::utcNowMain() + TimeSpan{timeToNextStateMs * TimeSpan::c_PerMillisecond};
}
void SquadronChestContributor::Visit(Fields& v) {
    v("points", points, -1);
    v("member", member);
}
void SquadronChestInfo::Visit(Fields& v) {
    v("basicChestInfo", basicInfo);
    v("contributors", contributors);
}
const SquadronChestContributor* SquadronChestInfo::FindContributor(int64_t i_PlayerId) const {
    for (const SquadronChestContributor& contributor : contributors)
        if (i_PlayerId > 0 && contributor.member.player.playerId == i_PlayerId) return &contributor;
    return nullptr;
}

} // namespace game
