// Puts what an aircraft carries where its shape has the place for it: barrels, exhausts, wing tips and the pilot's head at
// its sockets, and the boxes that bullets hit around engine, hull, wings and tail. So a new aircraft says this once, in its
// shape. It is done when the template is read; what a template places itself stays there.
#pragma once

#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

class AircraftFittings : public Component {
protected:
    void OnTemplateSetup() override;
};

} // namespace game
