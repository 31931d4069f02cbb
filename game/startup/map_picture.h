// The picture of the land over which the next match takes place, on pages that are seen on the way there: beside a TextureImage,
// which shows another one until somebody knows.
//
//   MapPicture::Show("map_02");
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

class MapPicture : public Component {
public:
    static void Show(const std::string& i_MapId); // on all pages, also on those that come later

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Refresh();
};

} // namespace game
