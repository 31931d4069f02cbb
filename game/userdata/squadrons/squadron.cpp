/*
 * Names the stored fields of the player's squadron, of the war seasons and of the access to the
 * VIP chat. Each Visit serves reading and writing, and a season nests its result under its own
 * key.
 */
#include "game/userdata/squadrons/squadron.h"

#include "game/records/stored_forms.h"

namespace game {

void CurrentSquadron::Visit(Fields& v) {
    v("squadronId", squadronId);
    v("ladderDivisionId", currentDivisionId);
}
void PUD_SquadronWarSeason::End::Visit(Fields& v) {
    // BackendEnum converts between the enum and its stored form; the divisions beside it are plain
    // ids.
    v("movementState", movement, BackendEnum<Movement>{});
    v("divisionBeforeMovement", previousDivisionId);
    v("divisionAfterMovement", currentDivisionId);
    v("squadronPlace", squadronPlace);
    v("grantedRewards", grantedRewards);
    v("ownPoints", ownPoints);
    v("missingPoints", missingPoints);
}
void PUD_SquadronWarSeason::Visit(Fields& v) {
    v("id", id);
    v("ended", bEnded);
    v("paid", bPaid);
    v("lowestActiveDivision", lowestActiveDivisionId);
    v("division", divisionId);
    v("end", end);
}
void VipChatAccess::Visit(Fields& v) {
    v("status", status, BackendEnum<VipChatStatus>{});
    // No form converts this number, so it is stored in milliseconds, just as it is held.
    v("lastAnswer", lastAnswer);
    v("answers", answers);
}

} // namespace game

template struct framework::Document<game::PUD_CurrentSquadron>;
template struct framework::Document<game::PUD_SquadronWarSeasons>;
template struct framework::Document<game::PUD_VipChat>;
