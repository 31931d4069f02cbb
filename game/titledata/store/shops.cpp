/*
 * Reads the market's silver packs, its chests and their settings. Most records map straight to
 * their fields through Visit. A chest of the shop has a Parse instead, because its rewards are
 * stored as three texts side by side and have to be joined into one list.
 */
#include "game/titledata/store/shops.h"

#include "engine/json/json_fields.h"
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
    std::string rewardTypes, rewardIds, rewardAmounts;
    {
        JsonReader reader(i_Json);
        // Through the base type the lines read as they would in a Visit.
        Fields& v = reader;
        v("id", id);
        v("assetKey", assetKey);
        v("visible", bVisible, FlagAsText{});
        v("vipOnly", bVipOnly, FlagAsText{});
        v("minTier", minTier);
        v("maxTier", maxTier);
        v("vcpCost", vcpCost);
        v("ads", ads);
        v("rewardTypes", rewardTypes);
        v("rewardIds", rewardIds);
        v("rewardAmounts", rewardAmounts);
    }
    // A price rules out films: with vcpCost 50 and ads 3, ads becomes 0.
    if (vcpCost >= 1) ads = std::min(ads, 0);
    const auto types = Split(rewardTypes, '|'), ids = Split(rewardIds, '|'), amounts = Split(rewardAmounts, '|');
    rewards.clear();
    // Three types and ids with the amounts "5|0" give one reward at most: the second amount is not
    // above 0, and the third is missing.
    for (size_t i = 0; i < std::min({types.size(), ids.size(), amounts.size()}); ++i) {
        Reward::Type type = Reward::Type::None;
        int32_t amount = 0;
        // A line that fails is skipped alone, and those after it still count.
        if (FromName(types[i], type) && type != Reward::Type::None && !ids[i].empty() &&
            ReadNumber(amounts[i], amount) && amount > 0)
            rewards.emplace_back(ids[i], type, amount);
    }
}

} // namespace game

template struct framework::Document<game::PTD_SilverShop>;
template struct framework::Document<game::PTD_ChestsShop>;
template struct framework::Document<game::PTD_ChestsShopConfig>;
