// With these functions a player reads his letters, and takes what lies in one.
#include "backend/letters/letters.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/rewards.h"
#include "game/meta/profile/inbox.h"

namespace backend {

using namespace game;

static const Function s_GetMessages("Inbox.getMessages", [](Call& call) {
    call.bRepeatable = true;
    // Letters that are due are written before the inbox is read, so they are in this answer
    // already. Those that are too old are dropped before it is turned into JSON.
    Letters::WriteDue(call);
    auto& inbox = call.state.Get<PUD_Inbox>();
    inbox.Change([&](Inbox& o_Inbox) { Letters::DropOld(o_Inbox, call.now); });
    call.result = inbox.ToJson();
});
static const Function s_ClaimRewardMessage("Inbox.claimRewardMessage", [](Call& call) {
    // Filled while the inbox is changed, and granted only when that change is done.
    std::vector<Reward> rewards;
    call.state.Get<PUD_Inbox>().Change([&](Inbox& o_Inbox) {
        // Old letters go first, so one whose time is over is not found and is refused as expired.
        Letters::DropOld(o_Inbox, call.now);
        InboxMessage* letter = o_Inbox.Find(call.parameters["id"].AsText());
        if (!letter) throw RuleBroken("This letter is gone", BrokenRules::RewardMessageExpired);
        Expect(letter->HasRewardsToClaim(), "Nothing is left in this letter");
        std::vector<Reward> unknown; // what this backend cannot give stays in the letter
        for (const Reward& reward : letter->rewards)
            (RewardUtility::CanBeGiven(reward, call.state) ? rewards : unknown).push_back(reward);
        Expect(!rewards.empty(), "What lies in this letter does not exist");
        // Of three rewards with one unknown, two are granted, and the letter stays open with the
        // third.
        letter->bClaimed = unknown.empty();
        if (!letter->bClaimed) letter->rewards = unknown;
    });
    call.result = call.state.Get<PUD_Inbox>().ToJson();
    call.result.Set("grantedRewards", GrantAll(rewards, call));
});

} // namespace backend
