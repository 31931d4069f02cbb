/*
 * Chooses the paint to show for an aircraft and the picture that goes with it. Thumbnail goes
 * through Equipped and so shares its fallback, while ThumbnailIn takes the skin id as given.
 */
#include "game/menu/base/aircraft_skins.h"

#include "game/common/aircraft_picture.h"
#include "game/common/asset_refs.h"
#include "game/economy/hangar/paints.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/aircraft_shape.h"

namespace game {

std::string AircraftSkins::Equipped(const std::string& i_AircraftId) {
    const std::string skin = SkinsUtility::GetEquipped(i_AircraftId);
    const framework::AssetRef paint = AssetRefUtility::GetSkinAircraftRef(i_AircraftId, skin);
    // Being equipped is not enough: the paint's asset must also be found, or the default skin's id
    // is returned.
    return framework::AssetUtility::GetAsset<AircraftSkin>(paint) ? skin : PUD_AircraftsSkins::c_DefaultSkin;
}
framework::AssetRef AircraftSkins::Thumbnail(const std::string& i_AircraftId) {
    return ThumbnailIn(i_AircraftId, Equipped(i_AircraftId));
}
framework::AssetRef AircraftSkins::ThumbnailIn(const std::string& i_AircraftId, const std::string& i_SkinId) {
    return AircraftPicture::Known(&AssetRefUtility::GetAircraftSkinThumbnailRef, i_AircraftId, i_SkinId);
}

} // namespace game
