// What is sold for gold: chests, consumables and silver.
#include "framework/runtime/localization.h"
#include "game/economy/price_utility.h"
#include "game/economy/shops.h"
#include "game/menu/store/market.h"
#include "game/meta/consumables.h"
#include "game/results/store/shop_results.h"

namespace game {

static Price InGold(int32_t i_Amount) {
    return PriceUtility::OnePrice(0, i_Amount);
}

static MarketGood SellChest(const PTD_ChestsShopEntry& i_Chest) {
    auto buy = [id = i_Chest.id](const PurchasePage& i_Page, Transform* i_Picture) {
        Purchase::Begin<BuyShopChestResult>(i_Page, {.function = &PlayFabHandlers::Main::BuyShopChest,
                                                     .parameters = Json::Object({{"chestId", id}}),
                                                     .title = "market_chest_opened",
                                                     .rewards = [](const auto& r) { return r.chestsRewards; },
                                                     .chest = i_Picture});
    };
    return {.icon = "icon chest",
            .title = QLocalization::Get("chests_shop_" + i_Chest.id + "_name"),
            .contents = Shops::ContentsOf(i_Chest),
            .price = InGold(i_Chest.vcpCost),
            .buy = buy};
}
static MarketGood SellSilver(const PTD_SilverShopEntry& i_Pack) {
    auto buy = [id = i_Pack.id](const PurchasePage& i_Page, Transform*) {
        Purchase::Begin<BuyShopSilverResult>(i_Page, {.function = &PlayFabHandlers::Main::BuyShopSilver,
                                                      .parameters = Json::Object({{"entryId", id}}),
                                                      .title = "market_bought",
                                                      .rewards = [](const auto& r) { return r.rewards; }});
    };
    return {.icon = "icon coin",
            .title = QLocalization::Get("market_" + i_Pack.id),
            .contents = Shops::ContentsOf(i_Pack),
            .price = InGold(i_Pack.vcpCost),
            .buy = buy};
}
// How many, and what one does for an aircraft.
static std::string InWords(const PTD_ConsumablesStoreEntry& i_Pack, const ConsumableKind* i_Kind) {
    if (!i_Kind) return "";
    return QLocalization::Format("market_pieces", i_Pack.*i_Kind->inPack) + "\n" + ConsumablesUtility::GetInfo(*i_Kind);
}
static MarketGood SellConsumables(const PTD_ConsumablesStoreEntry& i_Pack) {
    const ConsumableKind* kind = ConsumablesUtility::GetDominantKind(i_Pack);
    const Reward bought(i_Pack.id, Reward::Type::Consumable, 1);
    auto buy = [bought](const PurchasePage& i_Page, Transform*) {
        Purchase::Begin<BuyConsumablesPackResult>(
            i_Page, {.function = &PlayFabHandlers::Main::BuyConsumablesPack,
                     .parameters = Json::Object({{"packId", bought.id}, {"quantity", 1}}),
                     .title = "market_bought",
                     .rewards = [bought](const auto&) { return std::vector<Reward>{bought}; }});
    };
    return {.icon = "icon " + std::string(kind ? kind->sign : "star"),
            .title = kind ? ConsumablesUtility::GetName(*kind) : i_Pack.id,
            .text = InWords(i_Pack, kind),
            .price = InGold(i_Pack.priceVcp),
            .buy = buy};
}

template <class Records, class Sell>
static std::vector<MarketGood> SellAll(const Records& i_Records, Sell i_Sell) {
    std::vector<MarketGood> goods;
    for (const auto& record : i_Records) goods.push_back(i_Sell(*record));
    return goods;
}
static const MarketPage s_Pages[] = {
    MarketPage({.name = "chests",
                .feature = Feature::ChestsShop,
                .goods = [] { return SellAll(Shops::Chests(), &SellChest); }}),
    MarketPage({.name = "consumables",
                .feature = Feature::Consumables,
                .goods = [] { return SellAll(Shops::ConsumablesPacks(), &SellConsumables); }}),
    MarketPage({.name = "silver", .feature = Feature::SilverShop, .goods = [] {
                    return SellAll(Shops::SilverPacks(), &SellSilver);
                }})};

} // namespace game
