// These documents describe what the platform's store sells: how a pack of gold looks, and what a bought product brings.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_GoldShopEntry {
    std::string productId, assetKey, tagTranslationKey;
    const std::string& GetIdentifier() const { return productId; }
    void Visit(Fields& v);
};
struct PTD_GoldShop final : TitleList<PTD_GoldShopEntry> {
    static constexpr const char* c_Key = "GoldShop";
};

struct PTD_InAppPurchase {
    enum class RewardType : int32_t { None, Currency, VIP, RewardSet, Offer };
    ENUM_NAMES_FRIEND(RewardType)
    std::string productId, analyticsContext, rewardVipId, rewardSetId;
    RewardType rewardType = RewardType::None;
    const std::string& GetIdentifier() const { return productId; }
    void Visit(Fields& v);
};
struct PTD_InAppPurchases final : TitleList<PTD_InAppPurchase> {
    static constexpr const char* c_Key = "InAppPurchases";
};

struct PTD_RewardSet {
    std::string id;
    std::vector<Reward> rewards;
    void Visit(Fields& v);
};
struct PTD_RewardIAPs final : TitleList<PTD_RewardSet> {
    static constexpr const char* c_Key = "RewardIAPs";
};

} // namespace game
