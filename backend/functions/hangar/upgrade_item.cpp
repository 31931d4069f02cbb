// Sells levels of an item.
#include "backend/functions/hangar/item_place.h"
#include "backend/tasks/tasks.h"
#include "game/userdata/hangar/aircraft.h"

namespace backend {

static const Function s_UpgradeItem("UpgradeItem", [](Call& call) {
    const game::ItemPlace place = ItemPlaceOf(call.parameters);
    const int target = call.parameters["targetLevel"].AsInt();
    // Read before the upgrade, because afterwards the old level is gone. The task counts levels,
    // not purchases: from level 3 to level 7 it is 4.
    const int before =
        game::ItemLines::OwnedLevel(call.state.Depot(place.aircraftId), place.type, place.itemId, place.socketId);
    game::Workshop::UpgradeItem(place, target, call.state);
    Tasks::Count({.word = "UpgradeItem", .amount = target - before}, call);
});

} // namespace backend
