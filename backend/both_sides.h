// For tests: what the running game knows of its player is what the backend holds, in every document, balance and figure.
#pragma once

#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "game/economy/player_state.h"

#include <gtest/gtest.h>

namespace backend {

// Asks the backend for documents, balances and statistics, and compares them with what the game
// holds at that moment. Tests call it after the actions whose outcome it shall judge.
inline void ExpectBothSidesAgree() {
    using namespace framework;
    using namespace game;
    // The answer is returned straight after the call, so the backend must call back before Call
    // returns.
    auto ask = [&](const char* i_Call) {
        Json answer;
        PlayFabClient::Call(i_Call, Json::Object(), [&](const Json& i_Answer) { answer = i_Answer; }, {});
        return answer;
    };
    const Json all = ask("GetUserData")["Data"], balances = ask("GetUserInventory")["VirtualCurrency"];
    // Without this an empty answer would pass, as the loop would have nothing to compare.
    ASSERT_GT(all.size(), 20u);
    for (const auto& [key, entry] : all.members()) {
        auto* here = CurrentPlayerData()->GetEntry(ZoName(key));
        if (!here) continue;
        // Written before Parse overwrites the entry. Both texts come from ToJson, so the backend's
        // own formatting makes no difference.
        const std::string held = here->ToJson().Write();
        here->Parse(entry["Value"]);
        EXPECT_EQ(held, here->ToJson().Write()) << key;
    }
    for (const auto& [code, amount] : balances.members())
        EXPECT_EQ(LivePlayer().Balance(Currency::InBalances(code).kind()), amount.AsInt()) << code;
    const Json figures = ask("GetPlayerStatistics")["Statistics"];
    for (const Json& figure : figures.elements())
        EXPECT_EQ(LivePlayer().Statistic(figure["StatisticName"].AsText().c_str()), figure["Value"].AsInt());
}

} // namespace backend
