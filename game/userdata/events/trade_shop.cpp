/*
 * Binds the player's progress in a trade shop to stored keys and tells how often a chest was
 * opened.
 */
#include "game/userdata/events/trade_shop.h"

#include "game/records/stored_forms.h"

namespace game {

void PUD_TradeShop::ChestState::Parse(const Json& i_Json) { // older records hold each opening
    id = i_Json["id"].AsText();
    // Without "historyCount" the size of "history" is the count, so three stored openings give 3.
    // ToJson writes the number alone.
    historyCount = i_Json.Has("historyCount") ? i_Json["historyCount"].AsInt() : int32_t(i_Json["history"].size());
}
Json PUD_TradeShop::ChestState::ToJson() const {
    return Json::Object({{"id", id}, {"historyCount", historyCount}});
}
void PUD_TradeShop::Visit(Fields& v) {
    v("id", id);
    v("superChestProgress", superChestProgress);
    v("chestStates", chestStates);
    v("battleRewards", battleRewards);
    v("battleRewardsResetDate", battleRewardsResetDate, Milliseconds{});
}
// An empty id or a chest without a state gives 0.
int32_t PUD_TradeShop::GetOpened(std::string_view i_ChestId) const {
    for (const ChestState& chest : chestStates)
        if (!i_ChestId.empty() && chest.id == i_ChestId) return chest.historyCount;
    return 0;
}

} // namespace game

template struct framework::Document<game::PUD_TradeShops>;
