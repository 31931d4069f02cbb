/*
 * Binds the fields of a VIP offer and of the VIP settings to their stored keys, with visibility,
 * color and modifiers passing through converting forms.
 */
#include "game/titledata/store/vips.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_VIP::Visit(Fields& v) {
    v("id", id);
    v("trKey", translationKey);
    v("aKey", assetKey);
    v("d", duration);
    v("v", bVisibleInStore, FlagAsText{});
    v("c", color, ColorAsHex{});
    v("sPId", storeProductId);
    v("vcpCost", vcpCost);
}
void VipData::Visit(Fields& v) {
    v("showAsOffer", bShowAsOffer);
    v("offerAssetKey", offerAssetKey);
    v("mods", modifierIds, Piped{});
}

} // namespace game
