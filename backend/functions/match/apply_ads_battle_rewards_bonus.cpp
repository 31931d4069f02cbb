/*
 * Raises the pay of the newest match by the percentages of the title data, books the difference
 * and writes the changed record back in its old place.
 */
#include "backend/player/function.h"
#include "game/economy/store/ads_utility.h"
#include "game/userdata/match/results.h"

namespace backend {

using namespace game;

// More of what the last match paid, once. Its record in the list changes with it, so the summary shows what it brought in all.
static const Function s_ApplyAdsBattleRewardsBonus("ApplyAdsBattleRewardsBonus", [](Call& call) {
    const Json all = call.player.Document(PUD_Redeems::c_Key);
    Expect(all.size() > 0, "No match was paid yet");
    // New matches are appended, so the last entry is the newest.
    auto redeem = FromJson<PUD_Redeem>(all[int(all.size()) - 1]);
    Expect(redeem.GUID == call.parameters["matchGuid"].AsText(), "There was another match since");
    Expect(!redeem.bAdsBonusApplied, "This match has its bonus already");
    AdsUtility::CountWatch(AdsPlacementType::BattleReward, call.state, call.now);
    // Only the increase is returned, since the balance already holds the first pay: 250 at 30
    // percent makes the record 325 and returns 75. The product is taken in 64 bits so that it
    // can't overflow, and fractions are dropped.
    auto grow = [](int32_t& o_Amount, int32_t i_Percent) {
        const int32_t more = int32_t(int64_t(o_Amount) * i_Percent / 100);
        o_Amount += more;
        return more;
    };
    // Two rows for the same property build on each other: 100 with twice 50 percent becomes 150,
    // then 225.
    for (const auto& bonus : call.state.Title<PTD_AdsBattleRewards>()) {
        using Property = PTD_AdsBattleRewardsEntry::Property;
        if (bonus->property == Property::VCS)
            call.state.ChangeBalance(Currency::Silver, grow(redeem.vcs, bonus->percent));
        if (bonus->property == Property::VCP)
            call.state.ChangeBalance(Currency::Gold, grow(redeem.vcp, bonus->percent));
        if (bonus->property == Property::EXP)
            call.state.SetStatistic("Exp", call.state.Statistic("Exp") + grow(redeem.exp, bonus->percent));
    }
    // Set before the record is written, or the same match could be raised again.
    redeem.bAdsBonusApplied = true;
    call.player.ChangeEntry(PUD_Redeems::c_Key, "$.gid", redeem.GUID, engine::ToJson(redeem));
    call.result.Set("updatedRedeem", engine::ToJson(redeem));
});

} // namespace backend
