#include "game/titledata/match/game_mode_rewards.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_GameModeRewardConfig::Visit(Fields& v) {
    v("uL", level);
    v("vM", vcsMax);
    v("dMM", deathMalusMultiplier);
    v("dM", defeatMultiplier);
    v("cxM", expPerCurrencyMultiplier);
    v("vP", victoryPremiumCurrencyRewards, Piped{});
    v("bK", bonusKill);
    v("bT", bonusTarget);
}

} // namespace game
