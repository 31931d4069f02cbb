// Puts a battle chest into a free slot, as a victory does.
#include "backend/player/function.h"
#include "game/titledata/store/chests.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/store/chests.h"

#include <algorithm>

namespace backend {

using namespace game;

static const Function s_ReceiveChest(
    "DebugReceiveChest",
    [](Call& call) { // as a victory brings it, into the first free slot
        const std::string& id = call.parameters["chestId"].AsText();
        Expect(call.content.Get<PTD_Chests>().GetEntryById(id) != nullptr, "There is no such chest");
        const int tier = call.state.Get<PUD_UnlockedTiers>().highestUnlockedTier;
        call.state.Get<PUD_Chests>().Change([&](Chests& o_Chests) {
            const auto free = std::ranges::find(o_Chests.slots, "", &PUD_ChestsSlot::chestId);
            Expect(free != o_Chests.slots.end(), "All slots are taken");
            free->chestId = id;
            free->playerTierWhenReceived = tier;
        });
        call.result.Set("Chests", call.state.Get<PUD_Chests>().ToJson());
    },
    Function::Caller::Developer);

} // namespace backend
