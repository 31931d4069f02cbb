/*
 * Ties both kinds of score entry to their keys; numObjectives is what they are looked up by.
 */
#include "game/titledata/match/koth_scores.h"

namespace game {

void PTD_KothScoreConfigEntry::Visit(Fields& v) {
    v("numObjectives", numObjectives);
    v("scorePerSecond", scorePerSecond);
}
void PTD_KothTotalScoreConfigEntry::Visit(Fields& v) {
    v("numObjectives", numObjectives);
    v("multiplier", multiplier);
}

} // namespace game
