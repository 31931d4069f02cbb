// This function says which paint an aircraft of the player wears.
#pragma once

#include "framework/runtime/asset_ref.h"

namespace game::AircraftSkins {

std::string Equipped(
    const std::string& i_AircraftId); // "default" for one that is not his, or whose paint this version lacks
framework::AssetRef Thumbnail(const std::string& i_AircraftId); // its picture in that paint
framework::AssetRef ThumbnailIn(const std::string& i_AircraftId, const std::string& i_SkinId);

} // namespace game::AircraftSkins
