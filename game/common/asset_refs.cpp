/*
 * Writes the bodies of the functions that asset_refs.h declares, most of them from its two lists.
 */
#include "game/common/asset_refs.h"

#include "engine/text/text.h"

namespace game::AssetRefUtility {

#define X(Name, bundle, asset)                                                  \
    AssetRef Name(const std::string& i_Id, const std::string& i_Second) {       \
        return {Format(bundle, i_Id, i_Second), Format(asset, i_Id, i_Second)}; \
    }
// For "tank" GetUnitPrefabRef gives the bundle "units/tank/unit_tank" and the asset "p_Unit_tank".
ASSET_REFS(X)
#undef X
#define X(Name, bundle, asset, standard)                                \
    AssetRef Name(const std::string& i_Id) {                            \
        return {bundle, i_Id.empty() ? standard : Format(asset, i_Id)}; \
    }
ASSET_REFS_WITH_DEFAULT(X)
#undef X
AssetRef GetVipPreviewRef(const std::string& i_Key) {
    // An empty key gives an empty reference, not an asset with the bare name "vip_preview_".
    return i_Key.empty() ? AssetRef() : AssetRef{"vips", "vip_preview_" + i_Key};
}
AssetRef GetVipThumbRef(const std::string& i_Key) {
    return i_Key.empty() ? AssetRef() : AssetRef{"vips", "vip_" + i_Key};
}

} // namespace game::AssetRefUtility
