// Puts what an aircraft carries where its shape has the place for it: barrels, exhausts, wing tips and the pilot's head at
// its sockets, and the boxes that bullets hit around engine, hull, wings and tail. So a new aircraft says this once, in its
// shape. It is done when the template is read; what a template places itself stays there.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

class AircraftFittings : public Component {
public:
    // Tracers and flashes leave a gun from here. Another gun than the first has its own places: they are said before it is live.
    static void PlaceMuzzles(SceneObject& io_Aircraft, const std::string& i_SocketId,
                             const std::vector<Vector3>& i_Muzzles);

protected:
    void OnTemplateSetup() override;
};

} // namespace game
