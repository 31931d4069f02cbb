/*
 * Reads and writes the three documents of the trade shop: the events with their chests, what
 * chests bring, and the coins for battles. The Visit methods pair members with keys, while
 * BattleLimit converts itself by hand. Lookups answer from the lists as they were read, without an
 * index.
 */
#include "game/titledata/events/trade_shop.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_TradeShopEvent::Chest::Visit(Fields& v) {
    v("id", id);
    v("priceAmount", priceAmount);
    v("rewardsId", rewardsId);
    v("assetKey", assetKey);
}
void PTD_TradeShopEvent::BattleLimit::Parse(const Json& i_Json) {
    limit = i_Json["limit"].AsInt();
    // An interval below 0 is raised to 0, so it counts as one period for the whole event.
    refreshInterval = std::max(ZoPlayFabUtils::ReadTimeSpan(i_Json, "refreshInterval"), 0);
}
Json PTD_TradeShopEvent::BattleLimit::ToJson() const {
    // The interval goes out as a text with its unit: 3600 becomes "3600s".
    return Json::Object({{"limit", limit}, {"refreshInterval", std::to_string(refreshInterval) + "s"}});
}
void PTD_TradeShopEvent::Visit(Fields& v) {
    v("id", id);
    v("translationsKey", translationsKey);
    v("battleLimits", battleLimits);
    v("battleRewards", battleRewards);
    v("chests", chests);
    v("superChest", superChest);
    v("customCurrencyId", customCurrencyId, LowerCase{});
    v("iapSlots", iapSlots);
}
const PTD_TradeShopEvent::Chest* PTD_TradeShopEvent::GetChestById(std::string_view i_Id) const {
    // The first chest with the id wins. The super chest is not in this list and is never found
    // here. The pointer leads into the vector, so it dies when the list changes.
    const auto found = std::find_if(chests.begin(), chests.end(), [&](const Chest& c) { return c.id == i_Id; });
    return found == chests.end() ? nullptr : &*found;
}

void PTD_TradeShopRewardsEntry::SpecialReward::Visit(Fields& v) {
    v("id", id);
    v("rewardAfter", rewardAfter, NotNegative{});
    v("reward", reward);
    v("visible", bVisible);
}
void PTD_TradeShopRewardsEntry::Line::Visit(Fields& v) {
    v("id", id);
    v("reward", reward);
}
void PTD_TradeShopRewardsEntry::Visit(Fields& v) {
    v("id", id);
    v("specialReward", specialReward);
    v("rewards", rewards);
}

void PTD_TradeShopBattleReward::Amount::Visit(Fields& v) {
    v("placement", placement);
    v("amount", amount);
}
void PTD_TradeShopBattleReward::Mode::Visit(Fields& v) {
    v("id", id);
    v("winnerAmounts", winnerAmounts);
    v("loserAmounts", loserAmounts);
}
void PTD_TradeShopBattleReward::Visit(Fields& v) {
    v("id", id);
    v("gameModeRewards", modes);
}
int32_t PTD_TradeShopBattleReward::GetAmount(std::string_view i_Mode, bool i_bWon, int32_t i_Placement) const {
    auto find = [&](std::string_view i_Id) {
        return std::find_if(modes.begin(), modes.end(), [&](const Mode& i_One) { return i_One.id == i_Id; });
    };
    auto mode = find(i_Mode);
    // A mode without an entry of its own falls back to the one with the empty id; without that one
    // too, the amount is 0.
    if (mode == modes.end()) mode = find("");
    int32_t amount = 0, nearest = 0;
    if (mode == modes.end()) return amount;
    // Takes the entry with the highest placement not beyond the player's, in whatever order they
    // stand. With 1 for 50 coins and 3 for 20, place 2 gets 50 and place 3 gets 20. Of two equal
    // placements the later one wins.
    for (const Amount& each : i_bWon ? mode->winnerAmounts : mode->loserAmounts)
        if (each.placement <= i_Placement && each.placement >= nearest) {
            nearest = each.placement;
            amount = each.amount;
        }
    return amount;
}

} // namespace game

template struct framework::Document<game::PTD_TradeShopEvents>;
template struct framework::Document<game::PTD_TradeShopRewards>;
template struct framework::Document<game::PTD_TradeShopBattleRewards>;
