#include "game/titledata/store/goods.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_ConsumablesStoreEntry::Visit(Fields& v) {
    v("id", id);
    v("visible", bVisible, FlagAsText{});
    v("priceVcp", priceVcp);
    v("availableWithAds", bAvailableWithAds, FlagAsText{});
    v("wepCount", wepCount);
    v("evasiveManeuverCount", evasiveManeuverCount);
    v("shieldCount", shieldCount);
    v("turboCount", turboCount);
    v("dexterityCount", dexterityCount);
    v("ammoCount", ammoCount);
}
void PTD_CustomCurrency::Visit(Fields& v) {
    v("id", id, LowerCase{});
    v("assetKey", assetKey);
}
void Drop::Visit(Fields& v) {
    v("id", id);
    v("translationKey", translationKey);
    v("mode", mode);
    v("aircraftPackId", aircraftPackId);
}

} // namespace game

template struct framework::Document<game::PTD_ConsumablesStore>;
template struct framework::Document<game::PTD_CustomCurrencies>;
template struct framework::Document<game::PTD_Drops>;
