// Sells the next place in the hangar.
#include "backend/player/function.h"
#include "game/economy/hangar/workshop.h"

namespace backend {

static const Function s_BuySlot("BuySlot", [](Call& call) {
    game::Workshop::BuySlot(call.parameters["slotId"].AsInt(-1), call.parameters["isVCConvAllowed"].AsBool(),
                            call.state);
});

} // namespace backend
