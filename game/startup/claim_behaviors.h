// What the player has paid or redeemed when his game ended is claimed at the next login. The hangar shows it.
#pragma once

#include "game/startup/initialization_behavior.h"

namespace game {

class IbClaimGiftCodes : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
