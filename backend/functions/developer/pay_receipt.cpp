// Pays what a developer has "bought" in the scripted store.
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/economy/store/products.h"

namespace backend {

using namespace game;

static const Schema s_Receipts("receipts", {"CREATE TABLE receipt (id TEXT PRIMARY KEY, account TEXT NOT NULL "
                                            "REFERENCES account ON DELETE CASCADE) WITHOUT ROWID"});

// Nobody can check a receipt of the scripted store, so this is no function for players, and on a host nobody can call it.
static const Function s_PayReceipt(
    "Store.Debug.payReceipt",
    [](Call& call) {
        const std::string receipt = call.parameters["receipt"].AsText();
        const std::vector<Reward> rewards = Products::RewardsOf(call.parameters["productId"].AsText(), call.state);
        Expect(!receipt.empty() && !rewards.empty(), "There is no such product");
        const bool bNew = call.player.database().Run("INSERT OR IGNORE INTO receipt (id, account) VALUES (?, ?)",
                                                     receipt, call.player.id()) > 0;
        call.result.Set("rewards", bNew ? GrantAll(rewards, call) : Json::Array());
    },
    Function::Caller::Developer);

} // namespace backend
