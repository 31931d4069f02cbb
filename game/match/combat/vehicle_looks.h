// A camera asks this interface of the vehicle that it shows: not to hide its own view behind a pilot's head, and to
// show a cockpit.
#pragma once

#include "game/common/namespace.h"

namespace game {

struct IVehicleLooks {
    virtual void SetPilotsCanBeVisible(bool i_bVisible) = 0;
    virtual void SetCockpitCanBeVisible(bool i_bVisible) = 0;

protected:
    ~IVehicleLooks() = default;
};

} // namespace game
