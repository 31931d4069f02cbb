/*
 * Finds the picture of an aircraft in a paint and falls back on the paint "default". Load uses
 * Known for the 2D picture; callers with another kind of reference pass their own function to
 * Known.
 */
#include "game/common/aircraft_picture.h"

#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "game/common/asset_refs.h"

namespace game {

framework::AssetRef AircraftPicture::Known(AssetRef (*i_Kind)(const std::string& i_Id, const std::string& i_Second),
                                           const std::string& i_AircraftId, const std::string& i_SkinId) {
    const AssetRef painted = i_Kind(i_AircraftId, i_SkinId);
    // The fallback is not looked up in its turn, so it may lead to nothing; Load then returns
    // null.
    return framework::AssetUtility::FindPath(painted).empty() ? i_Kind(i_AircraftId, "default") : painted;
}
Ref<Texture> AircraftPicture::Load(const std::string& i_AircraftId, const std::string& i_SkinId) {
    if (i_AircraftId.empty()) return nullptr;
    const AssetRef picture = Known(&AssetRefUtility::GetAircraft2DRef, i_AircraftId, i_SkinId);
    const Ref<Sprite> sprite = framework::AssetUtility::GetAsset<Sprite>(picture);
    return sprite ? sprite->texture : nullptr;
}

} // namespace game
