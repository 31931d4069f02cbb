// The trade shop that comes with each event: battles bring coins of its own, which buy chests, and each chest bought brings the
// super chest nearer.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_TradeShopEvent {
    struct Chest {
        std::string id, rewardsId, assetKey;
        int32_t priceAmount = 0; // coins; of the super chest: chests that have to be bought
        void Visit(Fields& v);
    };
    struct BattleLimit {
        int32_t limit = 0;           // coins from battles in a period; 0: no limit
        int32_t refreshInterval = 0; // s; 0: all of the event is one period
        void Parse(const Json& i_Json);
        Json ToJson() const;
    };
    std::string id, translationsKey, battleRewards, customCurrencyId; // the currency in lower case
    BattleLimit battleLimits;
    std::vector<Chest> chests;         // in the order in which they are shown
    Chest superChest;                  // none without an id
    std::vector<std::string> iapSlots; // products of the platform's store that bring its coins
    const Chest* GetChestById(std::string_view i_Id) const;
    void Visit(Fields& v);
};
struct PTD_TradeShopEvents final : TitleList<PTD_TradeShopEvent> {
    static constexpr const char* c_Key = "TradeShopEvents";
};

struct PTD_TradeShopRewardsEntry {
    struct SpecialReward {
        std::string id;
        int32_t rewardAfter = 0; // after so many openings comes one with it
        Reward reward;
        bool bVisible = false;
        void Visit(Fields& v);
    };
    struct Line {
        std::string id;
        Reward reward;
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Line> rewards;
    SpecialReward specialReward;
    void Visit(Fields& v);
};
struct PTD_TradeShopRewards final : TitleList<PTD_TradeShopRewardsEntry> {
    static constexpr const char* c_Key = "TradeShopRewards";
};

struct PTD_TradeShopBattleReward {
    struct Amount {
        int32_t placement = 0, amount = 0; // from 1; whoever came later than all of them gets the last one's
        void Visit(Fields& v);
    };
    struct Mode {
        std::string id; // an empty id stands for every mode that is not named
        std::vector<Amount> winnerAmounts, loserAmounts;
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Mode> modes;
    int32_t GetAmount(std::string_view i_Mode, bool i_bWon, int32_t i_Placement) const;
    void Visit(Fields& v);
};
struct PTD_TradeShopBattleRewards final : TitleList<PTD_TradeShopBattleReward> {
    static constexpr const char* c_Key = "TradeShopBattleRewards";
};

} // namespace game
