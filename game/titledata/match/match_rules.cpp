/*
 * Maps the settings common to all matches onto their document keys; one Visit serves whichever
 * direction the Fields object runs in.
 */
#include "game/titledata/match/match_rules.h"

#include "engine/objects/fields.h"

namespace game {

void GameplaySettings::Visit(Fields& v) {
    v("offlineFixedTeamSize", offlineFixedTeamSize);
    v("onlineFixedTeamSize", onlineFixedTeamSize);
    // The 0.f handed over here differs from the member's initial value, the largest float, so
    // settings that were never visited keep a practically unlimited distance.
    v("maxDistanceFromCombatXZ", maxDistanceFromCombatXZ, 0.f);
    v("maxDistanceFromCombatY", maxDistanceFromCombatY, 0.f);
    v("ui_targetLockedMinWorldDistance", ui_TargetLockedMinWorldDistance);
    v("ui_targetLockedMaxWorldDistance", ui_TargetLockedMaxWorldDistance);
    v("ui_targetLockedThresholdAtMinDistance", ui_TargetLockedThresholdAtMinDistance);
    v("ui_targetLockedThresholdAtMaxDistance", ui_TargetLockedThresholdAtMaxDistance);
    v("ui_AircraftsHealthBarsVisible", ui_AircraftsHealthBarsVisible);
    v("gunMinimumFireTime", gunMinimumFireTime);
}

} // namespace game
