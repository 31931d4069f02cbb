/*
 * Keeps one document for each player about the chest opened last, and pays a share of its content
 * on request. Remember writes it, or drops it when the chest is unknown or names no bonuses;
 * TakeBonus reads it, pays and drops it, so a second call in a row finds nothing to pay and fails.
 */
#include "backend/rewards/opened_chest.h"

#include "backend/rewards/draw.h"
#include "game/economy/store/ads_utility.h"
#include "game/titledata/store/bonuses.h"
#include "game/titledata/store/chests.h"

namespace backend {

using namespace game;

static constexpr const char* c_Key = "OpenedChest";

void OpenedChest::Remember(const std::string& i_ChestId, const Json& i_Granted, Call& call) {
    const auto chest = call.state.Title<PTD_Chests>().GetChestById(i_ChestId);
    if (!chest || chest->bonusesId.empty()) return call.player.Drop(c_Key); // nor is there more of the one before
    const auto bonuses = call.state.Title<PTD_Bonuses>().GetEntryById(chest->bonusesId);
    call.player.Write(
        c_Key, Json::Object({{"granted", i_Granted}, {"part", BonusesUtility::GetPart(bonuses.get(), "Chest")}}));
}
Json OpenedChest::TakeBonus(Call& call) {
    std::vector<Reward> bonus;
    const Json opened = call.player.Document(c_Key);
    // A part of zero or less counts as a quarter.
    const float named = opened["part"].AsFloat(), part = named > 0 ? named : 0.25f;
    for (const Json& granted : (opened.IsObject() ? opened["granted"] : opened).elements()) { // it was a bare list once
        Reward reward = FromJson<Reward>(granted);
        // Rounds towards zero: 7 at 0.25 gives 1, while 3 gives 0 and is left out.
        reward.amount = int32_t(float(reward.amount) * part);
        reward.source.type = Reward::SourceType::ChestAdsBonus;
        if (reward.amount > 0) bonus.push_back(std::move(reward));
    }
    // Comes before the film is counted, so a call with nothing to pay uses up no watch.
    Expect(!bonus.empty(), "There is no opened chest to add to");
    AdsUtility::CountWatch(AdsPlacementType::BattleChestsBonuses, call.state, call.now);
    call.player.Drop(c_Key);
    return GrantAll(bonus, call);
}

static const Function s_ApplyChestAdsRewardsBonus("ApplyChestAdsRewardsBonus", [](Call& call) {
    call.result.Set("grantedRewardsDelta", OpenedChest::TakeBonus(call));
});

} // namespace backend
