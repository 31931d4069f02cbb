// These documents describe what the market sells: packs of silver, and chests that are opened at once.
#pragma once

#include "game/records/feature_conditions.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_SilverShopEntry {
    std::string id, assetKey;
    bool bVisible = false;
    int32_t vcpCost = 0, amount = 0;
    void Visit(Fields& v);
};
struct PTD_SilverShop final : TitleList<PTD_SilverShopEntry> {
    static constexpr const char* c_Key = "SilverShop";
};

struct SilverShopConfig {
    std::vector<float> factors;       // by tier: what silver is worth to a player rises with his aircraft
    std::vector<float> battleFactors; // the same for what battles pay; none: as the others
    void Visit(Fields& v);
};
struct PTD_SilverShopConfig final : TitleSettings<SilverShopConfig> {
    static constexpr const char* c_Key = "SilverShopConfig";
};

struct PTD_ChestsShopEntry {
    std::string id, assetKey;
    bool bVisible = false, bVipOnly = false;
    int32_t minTier = 0, maxTier = 0; // of the player's highest open tier, both included
    int32_t vcpCost = 0;              // below 1: no price
    int32_t ads = 0;                  // films that pay for it; a chest with a price takes none
    std::vector<Reward> rewards;      // what is listed; random ones are drawn when it is bought
    bool IsVisibleFor(int32_t i_Tier) const { return bVisible && minTier <= i_Tier && i_Tier <= maxTier; }
    bool IsKept() const { return !id.empty(); }
    void Parse(const Json& i_Json);
};
struct ChestsShopConfig {
    static constexpr bool c_bFirstOfArray = true;
    FeatureConditions shortcutVisibility; // from when on it can be reached from beside the battle chests
    void Visit(Fields& v);
};
struct PTD_ChestsShopConfig final : TitleSettings<ChestsShopConfig> {
    static constexpr const char* c_Key = "ChestsShopConfig";
};
struct PTD_ChestsShop final : TitleList<PTD_ChestsShopEntry> {
    static constexpr const char* c_Key = "ChestsShop";
};

} // namespace game
