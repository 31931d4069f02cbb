// These documents say what fame and salvage coins buy. Each good can be had so often a week, and some only in their
// season.
#pragma once

#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

#include <optional>

namespace game {

struct LimitedShopEntry {
    std::string id, translationKey;
    bool bVisible = true;
    std::optional<IntRange> tierRange; // of the player's highest open tier; none: all
    std::optional<DateRange> dateRange;
    int32_t cost = 0, limit = 0; // purchases in a week; below 1: as many as one likes
    // Sold in every so manieth league season, which takes turns with others; 0: always.
    int32_t everySeasons = 0, seasonTurn = 0;
    Reward reward;
    const std::string& GetTranslationKey() const { return translationKey.empty() ? id : translationKey; }
    bool IsVisibleFor(int32_t i_Tier, DateTime i_Date) const;
    bool IsKept() const { return !id.empty(); }
    void Parse(const Json& i_Json);
};
struct PTD_FameShop final : TitleList<LimitedShopEntry> {
    static constexpr const char* c_Key = "FameShop";
};

// A good for salvage coins. It is sold at all times; without tiers to beginners only.
struct PTD_SalvageCoinsShopEntry : LimitedShopEntry {
    void Parse(const Json& i_Json);
};
struct PTD_SalvageCoinsShop final : TitleList<PTD_SalvageCoinsShopEntry> {
    static constexpr const char* c_Key = "SalvageCoinsShop";
};

struct SalvageCoinsConfig { // what a card that nobody needs any more is worth
    struct Rarity {
        std::string id;
        float multiplier = 0;
        void Visit(Fields& v);
    };
    float cardsMultiplier = 0;
    std::vector<Rarity> rarities; // one that is not named changes nothing
    void Visit(Fields& v);
};
struct PTD_SalvageCoinsConfig final : TitleSettings<SalvageCoinsConfig> {
    static constexpr const char* c_Key = "SalvageCoinsConfig";
};

} // namespace game
