#include "game/titledata/store/shops.h"

#include "engine/text/text.h"
#include "game/records/stored_forms.h"

#include <algorithm>

namespace game {

void PTD_SilverShopEntry::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
    v("visible", bVisible, FlagAsText{});
    v("vcpCost", vcpCost);
    v("amount", amount);
}

void SilverShopConfig::Visit(Fields& v) {
    v("factors", factors);
    v("battleFactors", battleFactors);
}

void ChestsShopConfig::Visit(Fields& v) {
    v("chestsShopShortcutVisibility", shortcutVisibility);
}
void PTD_ChestsShopEntry::Parse(const Json& i_Json) {
    id = i_Json["id"].AsText();
    assetKey = i_Json["assetKey"].AsText();
    bVisible = FlagAsText{}.In(i_Json["visible"].AsText());
    bVipOnly = FlagAsText{}.In(i_Json["vipOnly"].AsText());
    minTier = i_Json["minTier"].AsInt();
    maxTier = i_Json["maxTier"].AsInt();
    vcpCost = i_Json["vcpCost"].AsInt();
    ads = vcpCost >= 1 ? std::min(i_Json["ads"].AsInt(), 0) : i_Json["ads"].AsInt();

    const auto types = Split(i_Json["rewardTypes"].AsText(), '|'), ids = Split(i_Json["rewardIds"].AsText(), '|'),
               amounts = Split(i_Json["rewardAmounts"].AsText(), '|');
    rewards.clear();
    for (size_t i = 0; i < std::min({types.size(), ids.size(), amounts.size()}); ++i) {
        Reward::Type type = Reward::Type::None;
        int32_t amount = 0;
        if (FromName(types[i], type) && type != Reward::Type::None && !ids[i].empty() &&
            ReadNumber(amounts[i], amount) && amount > 0)
            rewards.emplace_back(ids[i], type, amount);
    }
}

} // namespace game

template struct framework::Document<game::PTD_SilverShop>;
template struct framework::Document<game::PTD_ChestsShop>;
template struct framework::Document<game::PTD_ChestsShopConfig>;
