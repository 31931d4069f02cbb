// The picture of an aircraft in a paint, for lists and cards; as it left the factory when there is none in that paint.
#pragma once

#include "framework/runtime/asset_ref.h"
#include "game/common/namespace.h"

namespace engine {
class Texture;
}

namespace game::AircraftPicture {

Ref<Texture> Load(const std::string& i_AircraftId, const std::string& i_SkinId);
// Of those that are asked for by bundle and asset: the same one, or that of the factory's paint.
AssetRef Known(AssetRef (*i_Kind)(const std::string& i_Id, const std::string& i_Second),
               const std::string& i_AircraftId, const std::string& i_SkinId);

} // namespace game::AircraftPicture
