/*
 * Ties each condition to its document key; the two battle counts have keys unlike their field
 * names.
 */
#include "game/records/feature_conditions.h"

#include "engine/objects/fields.h"

namespace game {

void FeatureConditions::Visit(Fields& v) {
    v("minTier", minTier);
    v("minLevel", minLevel);
    v("minBattlesPlayed", minPlayedBattles);
    v("minBattlesWon", minWonBattles);
}

} // namespace game
