// These documents say what the player has bought where goods are limited, and when he can buy them again.
#pragma once

#include "engine/text/date_time.h"
#include "game/userdata/entry.h"

#include <optional>

namespace game {

struct ShopHistory {
    struct Purchase {
        std::string id; // of the good
        int32_t current = 0;
        std::optional<DateTime> last, nextReset;
        void Parse(const Json& i_Json);
        Json ToJson() const;
        bool operator==(const Purchase&) const = default;
    };
    std::vector<Purchase> purchases;
    const Purchase* GetPurchaseEntryById(std::string_view i_Id) const;
    void Visit(Fields& v);
    bool operator==(const ShopHistory&) const = default;
};
struct PUD_FameShopHistory final : UserRecord<ShopHistory> {
    static constexpr const char* c_Key = "FameShopHistory";
};
struct SalvageCoinsShop {
    bool bUnlocked = false; // he has had such coins, and their shop stays open
    void Visit(Fields& v);
    bool operator==(const SalvageCoinsShop&) const = default;
};
struct PUD_SalvageCoinsShop final : UserRecord<SalvageCoinsShop> {
    static constexpr const char* c_Key = "SalvageCoinsShop";
};
struct PUD_SalvageCoinsShopHistory final : UserRecord<ShopHistory> {
    static constexpr const char* c_Key = "SalvageCoinsShopHistory";
};

} // namespace game
