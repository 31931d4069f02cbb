// These pieces of the login claim what the player has paid or redeemed when his game ended. The hangar shows it.
#pragma once

#include "game/startup/initialization_behavior.h"

namespace game {

class IbClaimGiftCodes : public InitializationRoutine {
protected:
    Routine Run() override;
};

} // namespace game
