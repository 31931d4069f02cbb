/*
 * Fetches map tiles from a web service and hands them over as textures. Both public methods differ
 * only in the folder and the file ending that they pass to Fetch, which loads the settings, waits
 * for the answer frame by frame and then calls one of the two callbacks. Missing settings or an
 * empty address count as a failure, with no request and no log entry.
 */
#include "game/visuals/map_tiles.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"
#include "engine/web/web.h"

namespace game {

void MapServiceSettings::Visit(Fields& v) {
    v("address", address);
    v("key", key);
}

// A coroutine that outlives the call, so the callbacks are taken by value. The two texts are bare
// pointers and must stay valid until it ends, as literals do.
static Routine Fetch(const char* i_Folder, const char* i_Ending, int i_X, int i_Y, int i_Zoom,
                     GeoMapUtility::OnTile i_OnCompleted, std::function<void()> i_OnFailed) {
    const auto service = Assets::Load<MapServiceSettings>("settings/map_service");
    std::unique_ptr<Texture> picture;
    if (service && !service->address.empty()) {
        // Zoom comes first here, though it is the last of the numbers passed in: x 5, y 2 at zoom
        // 3 gives 3/5/2.
        const std::string tile =
            std::to_string(i_Zoom) + "/" + std::to_string(i_X) + "/" + std::to_string(i_Y) + i_Ending;
        const auto request =
            Web::Get(service->address + "/tiles/" + i_Folder + "/" + tile + "?key=" + UrlEscape(service->key));
        while (!request->bDone) co_await NextFrame{};
        if (request->IsGood()) picture = request->Picture();
        // The address has the key in it, so the tile's name has to do.
        if (!picture) Log::Error("The map service has no {}/{}: {}", i_Folder, tile, request->error);
    }
    // The picture is moved to the receiver, which then owns it. The second test of it matters: a
    // picture that nobody asked for is dropped and not reported as a failure.
    if (picture && i_OnCompleted)
        i_OnCompleted(std::move(picture));
    else if (!picture && i_OnFailed)
        i_OnFailed();
}

Routine GeoMapUtility::GetWorldMapTexture(int i_TileX, int i_TileY, int i_Zoom, OnTile i_OnCompleted,
                                          std::function<void()> i_OnFailed) {
    return Fetch("satellite", ".jpg", i_TileX, i_TileY, i_Zoom, std::move(i_OnCompleted), std::move(i_OnFailed));
}
// PNG keeps every colour value exactly, which heights read from colours depend on.
Routine GeoMapUtility::GetWorldHeightTexture(int i_TileX, int i_TileY, int i_Zoom, OnTile i_OnCompleted,
                                             std::function<void()> i_OnFailed) {
    return Fetch("terrain-rgb", ".png", i_TileX, i_TileY, i_Zoom, std::move(i_OnCompleted), std::move(i_OnFailed));
}

} // namespace game

// Stands outside namespace game, since a template can be instantiated explicitly only in a
// namespace that encloses it.
template struct engine::Class<game::MapServiceSettings>;
