#include "backend/functions/hangar/item_place.h"

namespace backend {

static const Function s_UpgradeItem("UpgradeItem", [](Call& call) {
    game::Workshop::UpgradeItem(ItemPlaceOf(call.parameters), call.parameters["targetLevel"].AsInt(), call.state);
});

} // namespace backend
