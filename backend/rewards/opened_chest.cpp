#include "backend/rewards/opened_chest.h"

#include "backend/rewards/draw.h"
#include "game/economy/store/ads_utility.h"

namespace backend {

using namespace game;

static constexpr const char* c_Key = "OpenedChest";

void OpenedChest::Remember(const Json& i_Granted, Call& call) {
    call.player.Write(c_Key, i_Granted);
}
Json OpenedChest::TakeBonus(Call& call) {
    std::vector<Reward> bonus;
    const Json opened = call.player.Document(c_Key);
    for (const Json& granted : opened.elements()) {
        Reward reward = FromJson<Reward>(granted);
        reward.amount /= 4;
        reward.source.type = Reward::SourceType::ChestAdsBonus;
        if (reward.amount > 0) bonus.push_back(std::move(reward));
    }
    Expect(!bonus.empty(), "There is no opened chest to add to");
    AdsUtility::CountWatch(AdsPlacementType::BattleChestsBonuses, call.state, call.now);
    call.player.Drop(c_Key);
    return GrantAll(bonus, call);
}

static const Function s_ApplyChestAdsRewardsBonus("ApplyChestAdsRewardsBonus", [](Call& call) {
    call.result.Set("grantedRewardsDelta", OpenedChest::TakeBonus(call));
});

} // namespace backend
