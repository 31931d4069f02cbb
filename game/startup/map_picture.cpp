/*
 * Keeps one picture path for the whole game and puts that picture on the enabled MapPictures. Show
 * stores the path and refreshes those that are enabled now; one that is enabled later catches up
 * in OnEnabled, so either may come first.
 */
#include "game/startup/map_picture.h"

#include "engine/objects/scene_object.h"
#include "engine/render/texture.h"
#include "engine/text/log.h"
#include "engine/ui/image.h"
#include "framework/backend/data_cache.h"
#include "game/titledata/match/maps.h"

#include <algorithm>

namespace game {

// Enabled components, not owned. OnDisabled has to take them out, or Show would call one that may
// be gone.
static std::vector<MapPicture*> s_Pictures;
static std::string s_Path;

// An unknown id changes nothing: the previous path and pictures stay.
void MapPicture::Show(const std::string& i_MapId) {
    const auto map = GamePlayFab::Get<PTD_Maps>()->GetEntryById(i_MapId);
    if (!map) return;
    s_Path = "maps/" + map->assetName + "/picture";
    for (MapPicture* picture : s_Pictures) picture->Refresh();
}
void MapPicture::OnEnabled() {
    s_Pictures.push_back(this);
    Refresh();
}
void MapPicture::OnDisabled() {
    std::erase(s_Pictures, this);
}
void MapPicture::Refresh() {
    auto* image = object().GetComponent<TextureImage>();
    // Before the first Show the path is empty, and the image keeps what it has.
    if (!image || s_Path.empty()) return;
    if (Ref<Texture> picture = Assets::Load<Texture>(s_Path))
        image->SetTexture(picture.get());
    else
        Log::Warning("[MapPicture] {} is missing: build/pictures makes it", s_Path);
}

} // namespace game

template struct engine::Class<game::MapPicture>;
