// The pages on which goods are limited: one pays with fame, the other with salvage coins.
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/store/limited_shops.h"
#include "game/economy/store/reward_worth.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/store/market.h"
#include "game/meta/store/consumables.h"
#include "game/meta/store/reward_display.h"
#include "game/requests/functions/store.h"
#include "game/results/store/shop_results.h"

namespace game {

// Serves both shops, whose answers differ in type; T must have a rewards member. Only the entry's
// id is sent, not the price that the page showed.
template <class T>
static void BuyLimited(const PurchasePage& i_Page, const CloudScriptFunctionKey& i_Function, const std::string& i_Id) {
    Purchase::Begin<T>(i_Page, {.function = &i_Function,
                                .parameters = Json::Object({{"entryId", i_Id}}),
                                .title = "market_bought",
                                .rewards = [](const T& r) { return r.rewards; }});
}
static std::string SignOf(const Reward& i_Reward) {
    using Type = Reward::Type;
    // Random and specific rewards of a kind share one sign. Consumables and currencies look theirs
    // up, and a type without a case gets the star.
    switch (i_Reward.type) {
        case Type::Chest:
            return "icon chest";
        case Type::RandomAircraftCards:
        case Type::SpecificAircraftCard:
            return "icon cards";
        case Type::RandomAircraftBlueprints:
        case Type::SpecificAircraftBlueprint:
            return "icon plane";
        case Type::Consumable:
            return ConsumablesUtility::SignOfPack(i_Reward.id);
        case Type::Vip:
            return "icon crown";
        case Type::Currency:
            return CurrencyInfo::SignOf(i_Reward.currency());
        default:
            return "icon star";
    }
}
static std::string WhatIsLeft(const LimitedGood& i_Good) {
    // A limit below 1 means that there is none, so nothing is said. Otherwise a known reset time
    // takes precedence over the count; without one, a limit of 5 with 2 bought says 3.
    if (i_Good.entry->limit < 1) return "";
    if (i_Good.nextReset)
        return QLocalization::Format("market_more_in",
                                     TimeUtility::GetFormattedDifference(LimitedShops::Now(), *i_Good.nextReset));
    return QLocalization::Format("market_left_this_week", i_Good.entry->limit - i_Good.bought);
}
static MarketGood SellOne(const LimitedGood& i_Good, LimitedShop i_Shop) {
    const Reward& reward = i_Good.entry->reward;
    std::string name;
    // The shop's own name for the good comes first, under a key in lower case: "Fuel" would look
    // for "market_good_fuel". Without such a text the general name of the reward is used.
    if (!QLocalization::TryGetTextMain("market_good_" + ToLower(i_Good.entry->GetTranslationKey()), name))
        name = RewardDisplay::GetName(UIReward(reward));
    MarketGood good{.icon = SignOf(reward), .title = name, .price = i_Good.price, .note = WhatIsLeft(i_Good)};
    // Consumables and VIP are told as a number of pieces in the text. Other rewards go into the
    // contents, where a chest is replaced by what RewardWorth gives for this player.
    if (reward.type == Reward::Type::Consumable || reward.type == Reward::Type::Vip)
        good.text = QLocalization::Format("market_pieces", RewardDisplay::CountPieces(UIReward(reward)).first);
    else
        good.contents = reward.type == Reward::Type::Chest ? RewardWorth::ForPlayer(reward) : std::vector{reward};
    // The time until the good leaves is added to the text, on a new line only if the pieces
    // already stand there.
    if (i_Good.ends)
        good.text += (good.text.empty() ? "" : "\n") +
                     QLocalization::Format("market_leaves_in",
                                           TimeUtility::GetFormattedDifference(LimitedShops::Now(), *i_Good.ends));
    // A sold out good stays in the list, so that its note can still be read, but is not available.
    good.bAvailable = !i_Good.IsSoldOut();
    // Shop and id are copied into the action, which may run long after i_Good has gone.
    good.buy = [i_Shop, id = i_Good.entry->id](const PurchasePage& i_Page, Transform*) {
        using Main = CloudScriptFunctionKey;
        // These must stay references: BuyLimited passes on the address of the key, and that of a
        // local copy would be invalid once this action returns.
        const Main &fame = PlayFabHandlers::Main::BuyFameShopEntry,
                   &coins = PlayFabHandlers::Main::BuySalvageCoinsShopEntry;
        // Whatever is not the fame shop buys with salvage coins, so a third shop would need a case
        // of its own here.
        if (i_Shop == LimitedShop::Fame) return BuyLimited<BuyFameShopEntryResult>(i_Page, fame, id);
        BuyLimited<BuySalvageCoinsShopEntryResult>(i_Page, coins, id);
    };
    return good;
}
static std::vector<MarketGood> SellLimited(LimitedShop i_Shop) {
    std::vector<MarketGood> goods;
    // A closed shop gives an empty list, and its goods are not even asked for.
    if (!LimitedShops::IsOpen(i_Shop)) return goods;
    for (const LimitedGood& good : LimitedShops::Goods(i_Shop)) goods.push_back(SellOne(good, i_Shop));
    return goods;
}

// Each page ties its name and feature to one shop through its goods function. Keep the shop here
// in line with the branch in SellOne that chooses the purchase.
static const MarketPage s_LimitedPages[] = {
    MarketPage({.name = "conversion",
                .feature = Feature::Salvage,
                .goods = [] { return SellLimited(LimitedShop::SalvageCoins); },
                .note = [] { return QLocalization::Get("market_note_conversion"); }}),
    MarketPage({.name = "fame",
                .feature = Feature::FameShop,
                .goods = [] { return SellLimited(LimitedShop::Fame); },
                .note = [] { return QLocalization::Get("market_note_fame"); }})};

} // namespace game
