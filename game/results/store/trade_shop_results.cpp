/*
 * Ties the rewards of a trade shop chest to their key.
 */
#include "game/results/store/trade_shop_results.h"

namespace game {

void TradeShopChestResult::Visit(Fields& v) {
    v("grantedRewards", grantedRewards);
}

} // namespace game
