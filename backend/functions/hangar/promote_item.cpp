#include "backend/functions/hangar/item_place.h"
#include "backend/tasks/tasks.h"

namespace backend {

// The next mark of a line is bought like any item; the rules see to it that the mark before is complete.
static const Function s_PromoteItem("PromoteItem", [](Call& call) {
    const game::ItemPlace place = ItemPlaceOf(call.parameters);
    const auto level = game::ItemLines::Find(place.type, place.itemId, 1, call.state);
    game::Expect(level && level->markIndex > 0, "This is no later mark of anything");
    game::Workshop::BuyItem(place, call.state);
    Tasks::Count({.word = "BuyItem"}, call);
});

} // namespace backend
