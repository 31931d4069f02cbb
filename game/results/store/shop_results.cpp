#include "game/results/store/shop_results.h"

namespace game {

void BuyShopSilverResult::Visit(Fields& v) {
    v("SilverRewards", rewards);
}
void BuyShopChestResult::Visit(Fields& v) {
    v("ChestRewards", chestsRewards);
}
void BuyConsumablesPackResult::Visit(Fields& v) {
    v("Consumables", consumables);
}

} // namespace game
