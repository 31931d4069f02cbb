/*
 * Plays a shop from a turn counter and a list of receipts, both kept in Preferences so that they
 * outlive the process. Buy moves the turn on and, when it sells, stores a receipt before it
 * answers; unpaid reads the receipts back, and Finish takes one away.
 */
#include "game/publisher/scripted_store.h"

#include "engine/files/preferences.h"
#include "engine/json/json.h"
#include "engine/random/random.h"

#include <algorithm>
#include <csignal>

namespace game {

static constexpr const char *c_Receipts = "scripted_store_receipts", *c_Turn = "scripted_store_turn";

// emplace leaves an entry that is already there, and a std::map does not move its nodes, so the
// pointer holds as long as the store lives.
const PlatformStore::Product* ScriptedStore::Find(const std::string& i_Id) const {
    return &m_Products.emplace(i_Id, Product{i_Id, "$0"}).first->second;
}
void ScriptedStore::Buy(const std::string& i_Id, std::function<void(Answer)> i_Done) {
    const int turn = Preferences::GetInt(c_Turn);
    // Saved before the turn is played: turn 3 kills the process, and the next start must go on
    // with turn 0.
    Preferences::SetInt(c_Turn, (turn + 1) % 4);
    Preferences::Save();
    if (turn == 1 || turn == 2) return i_Done(turn == 1 ? Answer::Refused : Answer::BrokenOff);
    auto receipts = unpaid();
    receipts.push_back({SecretHex(8), i_Id});
    Keep(receipts);
    // The receipt is stored by now, so unpaid finds it after a restart although i_Done was not
    // called.
    if (turn == 3) KillTheGame();
    i_Done(Answer::Bought);
}
void ScriptedStore::KillTheGame() {
    std::raise(SIGKILL);
}

std::vector<PlatformStore::Receipt> ScriptedStore::unpaid() const {
    std::vector<Receipt> receipts;
    Json kept;
    if (Json::TryParse(Preferences::GetText(c_Receipts), kept))
        for (const auto& [id, product] : kept.members()) receipts.push_back({id, product.AsText()});
    return receipts;
}
void ScriptedStore::Finish(const Receipt& i_Receipt) {
    auto receipts = unpaid();
    std::erase(receipts, i_Receipt);
    Keep(receipts);
}
void ScriptedStore::Keep(const std::vector<Receipt>& i_Receipts) {
    Json kept = Json::Object();
    for (const Receipt& receipt : i_Receipts) kept.Set(receipt.id, receipt.productId);
    Preferences::SetText(c_Receipts, kept.Write());
    Preferences::Save(); // the game may be killed at any moment
}

} // namespace game
