// Pictures of the real ground, tile by tile (game/common/geo_map.h), from the map service that content/settings/map_service.xml
// names. As shipped it names none, and nobody is asked.
//
//   co_await GeoMapUtility::GetWorldMapTexture(538, 352, GeoMapUtility::c_DefaultZoom, [](auto i_Picture) { ... }, nullptr);
#pragma once

#include "engine/objects/asset.h"
#include "engine/objects/routine.h"
#include "game/common/geo_map.h"

namespace engine {
class Texture;
}

namespace game {

class MapServiceSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    std::string address, key; // https://maps.example, and what it knows its customers by; empty: there is none
};

namespace GeoMapUtility {
using OnTile = std::function<void(std::unique_ptr<Texture> i_Picture)>;
// Seen from above, and the heights there (Color2Height). One of the two callbacks is called, where it is given.
Routine GetWorldMapTexture(int i_TileX, int i_TileY, int i_Zoom, OnTile i_OnCompleted,
                           std::function<void()> i_OnFailed);
Routine GetWorldHeightTexture(int i_TileX, int i_TileY, int i_Zoom, OnTile i_OnCompleted,
                              std::function<void()> i_OnFailed);
} // namespace GeoMapUtility

} // namespace game
