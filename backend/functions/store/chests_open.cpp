// Opens a battle chest that is ready, or for gold one that is not.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "backend/rewards/opened_chest.h"
#include "backend/tasks/tasks.h"
#include "game/meta/match/active_modifiers.h"
#include "game/meta/store/chests.h"
#include "game/userdata/store/chests.h"

namespace backend {

using namespace game;

// The handler takes the chest out of its slot, draws from the copy that TakeChest returned, grants
// the draw and answers with the rewards and the chests left over. It is the granted list, not the
// drawn one, that is remembered and sent. The contents follow the tier the player had on receiving
// the chest, not his present one. When no contents are found the draw is empty, and the other
// steps still run.
static std::vector<Reward> DrawContents(const PUD_ChestsSlot& i_Taken, Call& call) {
    auto chest = call.state.Title<PTD_Chests>().GetChestById(i_Taken.chestId);
    auto content = call.state.Title<PTD_ChestsContents>().GetChestContentByIdAndTier(chest ? chest->contentId : "",
                                                                                     i_Taken.playerTierWhenReceived);
    std::vector<Reward> rewards;
    if (!content) return rewards;
    const auto moreSilver = ActiveModifiersUtility::ComputeTotal(TargetProperty::ChestsVCS, call.state, call.now);
    for (size_t i = 0; i < content->rewardTypes.size(); ++i) {
        Reward::Type type = Reward::Type::None;
        FromName(content->rewardTypes[i], type);
        const int amount = Between(content->rewardMinAmounts[i], content->rewardMaxAmounts[i]);
        if (amount > 0) rewards.emplace_back(content->rewardIds[i], type, amount);
        if (type != Reward::Type::Currency || Currency::InReward(content->rewardIds[i]) != Currency::Silver) continue;
        // The extra silver is a second reward beside the drawn one, cut to a whole number: 150
        // drawn with a modifier of 0.25 adds 37. A share that comes to zero is left out.
        Reward more(content->rewardIds[i], type, int(float(amount) * moreSilver.value));
        if (moreSilver.bFromVip) more.customData = R"({"isVip":true})";
        if (more.amount > 0) rewards.push_back(std::move(more));
    }
    return rewards;
}

static const Function s_ChestsOpen("ChestsOpen", [](Call& call) {
    const Json& p = call.parameters;
    const PUD_ChestsSlot taken = ChestsUtility::TakeChest(
        p["slot"].AsInt(), p["openNow"].AsBool(), p["estimatedOpenNowPriceAmount"].AsInt(), call.state, call.now);
    const Json granted = GrantAll(DrawContents(taken, call), call);
    OpenedChest::Remember(taken.chestId, granted, call);
    call.result.Set("ChestRewards", granted);
    Tasks::Count({.word = "OpenChest"}, call);
    call.result.Set("Chests", call.state.Get<PUD_Chests>().ToJson());
});

} // namespace backend
