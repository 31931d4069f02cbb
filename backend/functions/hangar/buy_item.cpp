// Sells an item for an aircraft.
#include "backend/functions/hangar/item_place.h"
#include "backend/tasks/tasks.h"

namespace backend {

static const Function s_BuyItem("BuyItem", [](Call& call) {
    game::Workshop::BuyItem(ItemPlaceOf(call.parameters), call.state);
    Tasks::Count({.word = "BuyItem"}, call);
});

} // namespace backend
