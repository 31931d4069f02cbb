#include "backend/functions/hangar/item_place.h"

namespace backend {

static const Function s_BuyItem("BuyItem",
                                [](Call& call) { game::Workshop::BuyItem(ItemPlaceOf(call.parameters), call.state); });

} // namespace backend
