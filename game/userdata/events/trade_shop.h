// This document says how far the player has come in each trade shop.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_TradeShop {
    struct ChestState {
        std::string id;
        int32_t historyCount = 0; // how often it was opened
        void Parse(const Json& i_Json);
        Json ToJson() const;
        bool operator==(const ChestState&) const = default;
    };
    std::string id;
    int32_t superChestProgress = 0;
    std::vector<ChestState> chestStates;
    int32_t battleRewards = 0;       // coins that battles brought in this period
    DateTime battleRewardsResetDate; // its end
    int32_t GetOpened(std::string_view i_ChestId) const;
    void Visit(Fields& v);
    bool operator==(const PUD_TradeShop&) const = default;
};
struct PUD_TradeShops final : UserList<PUD_TradeShop> {
    static constexpr const char* c_Key = "TradeShops";
};

} // namespace game
