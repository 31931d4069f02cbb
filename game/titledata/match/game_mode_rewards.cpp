#include "game/titledata/match/game_mode_rewards.h"

namespace game {

struct PipedNumbers {
    std::vector<int32_t> In(const std::string& i_Text) const { return ZoPlayFabUtils::ReadList<int32_t>(i_Text); }
    std::string Out(const std::vector<int32_t>& i_List) const { return ZoPlayFabUtils::WriteList(i_List); }
};
void PTD_GameModeRewardConfig::Visit(Fields& v) {
    v("uL", level);
    v("vM", vcsMax);
    v("dMM", deathMalusMultiplier);
    v("dM", defeatMultiplier);
    v("cxM", expPerCurrencyMultiplier);
    v("vP", victoryPremiumCurrencyRewards, PipedNumbers{});
    v("bK", bonusKill);
    v("bT", bonusTarget);
}

} // namespace game
