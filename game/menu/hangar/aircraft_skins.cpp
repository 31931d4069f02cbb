/*
 * Chooses the paint that an aircraft is shown in: the equipped one if GetAsset finds it, otherwise
 * the default, as also when nothing is equipped. Thumbnail asks Equipped too, so the picture
 * follows the same choice.
 */
#include "game/menu/hangar/aircraft_skins.h"

#include "game/common/asset_refs.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/aircraft_shape.h"

namespace game {

std::string AircraftSkins::Equipped(const std::string& i_AircraftId) {
    const auto skins = GamePlayFab::Get<PUD_AircraftsSkins>()->GetById(i_AircraftId);
    if (!skins || skins->equipped.empty()) return PUD_AircraftsSkins::c_DefaultSkin;
    const framework::AssetRef paint = AssetRefUtility::GetSkinAircraftRef(i_AircraftId, skins->equipped);
    return framework::AssetUtility::GetAsset<AircraftSkin>(paint) ? skins->equipped : PUD_AircraftsSkins::c_DefaultSkin;
}
framework::AssetRef AircraftSkins::Thumbnail(const std::string& i_AircraftId) {
    return AssetRefUtility::GetAircraftSkinThumbnailRef(i_AircraftId, Equipped(i_AircraftId));
}

} // namespace game
