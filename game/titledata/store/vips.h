// VIP days: how long one is a VIP, what it costs, and what it does.
#pragma once

#include "engine/math/shapes.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_VIP {
    std::string id, translationKey, assetKey;
    float duration = 0; // s
    bool bVisibleInStore = false;
    Color color{1, 1, 1, 1};
    std::string storeProductId;
    int32_t vcpCost = 0; // gold
    void Visit(Fields& v);
};
struct PTD_VIPs final : TitleList<PTD_VIP> {
    static constexpr const char* c_Key = "VIPs";
};

struct VipData {
    static constexpr bool c_bFirstOfArray = true;
    bool bShowAsOffer = false;
    std::string offerAssetKey;
    std::vector<std::string> modifierIds;
    void Visit(Fields& v);
};
struct PTD_VIPData final : TitleSettings<VipData> {
    static constexpr const char* c_Key = "VIPData";
};

} // namespace game
