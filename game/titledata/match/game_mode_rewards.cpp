/*
 * Ties the fields of a level's reward to the short keys of its document.
 */
#include "game/titledata/match/game_mode_rewards.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_GameModeRewardConfig::Visit(Fields& v) {
    // The level is also the identifier, as text: 7 is found as "7".
    v("uL", level);
    v("vM", vcsMax);
    v("grows", bGrows);
    v("dMM", deathMalusMultiplier);
    v("dM", defeatMultiplier);
    v("cxM", expPerCurrencyMultiplier);
    v("vP", victoryPremiumCurrencyRewards, Piped{});
    v("bK", bonusKill);
    v("bT", bonusTarget);
}
void PTD_RewardConfig::Visit(Fields& v) {
    // Visit is not virtual and this one hides the base's, so without the call level would stay 0
    // and each entry would be known as "0".
    PTD_GameModeRewardConfig::Visit(v);
    v("kV", killVcs);
    v("tV", targetVcs);
    v("dV", damageAircraftVcs);
}

} // namespace game

template struct framework::Document<game::PTD_AnnihilationGameModeRewardConfigs>;
template struct framework::Document<game::PTD_DogfightGameModeRewardConfigs>;
template struct framework::Document<game::PTD_KothGameModeRewardConfigs>;
template struct framework::Document<game::PTD_KothAceGameModeRewardConfigs>;
template struct framework::Document<game::PTD_RewardConfigs>;
