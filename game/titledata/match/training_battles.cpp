/*
 * Maps one fixed match to its document keys; the number of won battles, stored as playedBattles,
 * also serves as its identifier.
 */
#include "game/titledata/match/training_battles.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_TrainingBattle::Visit(Fields& v) {
    v("playedBattles", battles);
    v("enabled", bEnabled, FlagAsText{});
    v("gameModeId", gameModeId);
    v("mapId", mapId);
    v("mapTier", mapTier);
    v("mapVariant", mapVariant);
    v("mapCondition", mapCondition);
}

} // namespace game
