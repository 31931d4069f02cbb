// These pages of the market sell for gold: chests, consumables and silver. Some chests take a film instead.
#include "framework/runtime/localization.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/economy/store/shops.h"
#include "game/menu/store/film_words.h"
#include "game/menu/store/market.h"
#include "game/meta/events/event_words.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/consumables.h"
#include "game/meta/store/reward_display.h"
#include "game/meta/store/vip.h"
#include "game/player/account_preferences.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/store.h"
#include "game/results/store/shop_results.h"

namespace game {

// Paid and free chests differ in the server function alone; the chest's id is the one parameter of
// both. The free way is also taken after a film has been watched.
static void BuyChest(const PurchasePage& i_Page, const std::string& i_ChestId, bool i_bFree, Ref<Transform> i_Picture) {
    const auto& function = i_bFree ? PlayFabHandlers::Main::BuyShopChestFree : PlayFabHandlers::Main::BuyShopChest;
    Purchase::Begin<BuyShopChestResult>(i_Page, {.function = &function,
                                                 .parameters = Json::Object({{"chestId", i_ChestId}}),
                                                 .title = "market_chest_opened",
                                                 .rewards = [](const auto& r) { return r.chestsRewards; },
                                                 .chest = i_Picture});
}
// The order of the tests matters: a chest for VIPs is "$premium" whatever it costs. Otherwise 0
// gives "$bronze", 99 gives "$silver" and 100 gives "$gold".
static const char* ColorOf(const PTD_ChestsShopEntry& i_Chest) { // the dearer, the nobler
    constexpr int c_Dear = 100;                                  // gold
    return i_Chest.bVipOnly           ? "$premium"
           : i_Chest.vcpCost < 1      ? "$bronze"
           : i_Chest.vcpCost < c_Dear ? "$silver"
                                      : "$gold";
}
static MarketGood SellChest(const PTD_ChestsShopEntry& i_Chest) {
    MarketGood good{.icon = ChestsUtility::SignFor(i_Chest.assetKey),
                    .title = QLocalization::Get("chests_shop_" + i_Chest.id + "_name"),
                    .contents = Shops::ContentsOf(i_Chest),
                    .price = {Currency::Gold, i_Chest.vcpCost},
                    .color = ColorOf(i_Chest)};
    // A chest with a price is complete here: its empty action lets the card show the price and the
    // market check the currency. What follows is for chests that cost no gold.
    if (i_Chest.vcpCost > 0) {
        good.buy = [id = i_Chest.id](const PurchasePage& i_Page, Transform* i_Picture) {
            BuyChest(i_Page, id, false, i_Picture);
        };
        return good;
    }
    const AdsPlacementType films = Shops::FilmsFor(i_Chest);
    good.action = QLocalization::Get(i_Chest.ads > 0 ? "market_watch" : "market_take");
    good.note = FilmWords::HowManyAreLeft(films);
    // A chest with a film needs one that can be shown now. One without a film is there until its
    // placement is capped, so both kinds are limited through the ads placement.
    good.bAvailable = i_Chest.ads > 0 ? Ads::IsAvailable(films) : !Ads::GetPlacementState(films).IsCapped();
    // The id, the placement and whether there is a film are copied, so a later click does not
    // depend on the record from which the card was made.
    good.buy = [id = i_Chest.id, films, bFilm = i_Chest.ads > 0](const PurchasePage& i_Page, Transform* i_Picture) {
        if (!bFilm) return BuyChest(i_Page, id, true, i_Picture);
        // The answer comes after the film, so page, id and picture are copied into it. A film that
        // was not watched to the end asks the server for nothing.
        Ads::Watch(films, [page = i_Page, id, picture = Ref<Transform>(i_Picture)](bool i_bWatched) {
            if (i_bWatched) BuyChest(page, id, true, picture);
        });
    };
    return good;
}
static MarketGood SellSilver(const PTD_SilverShopEntry& i_Pack) {
    auto buy = [id = i_Pack.id](const PurchasePage& i_Page, Transform*) {
        Purchase::Begin<BuyShopSilverResult>(i_Page, {.function = &PlayFabHandlers::Main::BuyShopSilver,
                                                      .parameters = Json::Object({{"entryId", id}}),
                                                      .title = "market_bought",
                                                      .rewards = [](const auto& r) { return r.rewards; }});
    };
    return {.icon = "icon " + i_Pack.assetKey,
            .title = QLocalization::Get("market_" + i_Pack.id),
            .contents = Shops::ContentsOf(i_Pack),
            .price = {Currency::Gold, i_Pack.vcpCost},
            .buy = buy};
}
// How many packs one buys at once is kept for the next visit.
static std::string CountKey(const std::string& i_PackId) {
    return "consumables_quantity_" + i_PackId;
}
// Whatever number is stored, the result lies between 1 and c_MostPacks: a 0 is read as 1. The
// other functions rely on this and do not check again.
static int CountOf(const std::string& i_PackId) {
    return int(std::clamp<int64_t>(AccountPreferences::GetInt(CountKey(i_PackId), 1), 1, Shops::c_MostPacks));
}
static MarketGood SellConsumables(const PTD_ConsumablesStoreEntry& i_Pack) {
    const ConsumableKind* kind = ConsumablesUtility::GetDominantKind(i_Pack);
    const int count = CountOf(i_Pack.id);
    const Reward bought(i_Pack.id, Reward::Type::Consumable, count);
    // Multiplied in 64 bits, because a price of 50,000,000 for 50 packs is 2,500,000,000 and does
    // not fit into 32. The price on the card is then held to INT32_MAX.
    const int64_t price = int64_t(i_Pack.priceVcp) * count;
    // The count is fixed when the card is drawn, so a click buys the number that the card shows,
    // even if the stored one has changed since.
    auto buy = [bought, pack = i_Pack](const PurchasePage& i_Page, Transform*) {
        // Goes through all kinds in the pack, not just the dominant one that gives the card its
        // name, and does so before the purchase begins.
        for (const ConsumableKind& each : ConsumableKind::All())
            if (pack.counts[each.type] > 0) ConsumablesUtility::ActivateOnceHeld(each);
        Purchase::Begin<BuyConsumablesPackResult>(
            i_Page, {.function = &PlayFabHandlers::Main::BuyConsumablesPack,
                     .parameters = Json::Object({{"packId", bought.id}, {"quantity", bought.amount}}),
                     .title = "market_bought",
                     .onGranted =
                         [id = bought.id](const auto&) {
                             GA::NewDesignEventMain({"CONSUMABLES", "Buy", id, GAUtility::GetPlayerLevel()});
                         },
                     .rewards = [bought](const auto&) { return std::vector<Reward>{bought}; }});
    };
    // Stores the sum without a check, as CountOf brings it back into range on reading. The card
    // also disables the button that would lead beyond either end.
    auto change = [id = i_Pack.id](int i_Difference) {
        AccountPreferences::SetInt(CountKey(id), CountOf(id) + i_Difference);
    };
    return {.icon = "icon " + std::string(kind ? kind->sign : "star"),
            .title = kind ? ConsumablesUtility::GetName(*kind) : i_Pack.id,
            .text = kind ? ConsumablesUtility::GetInfo(*kind) : "",
            .price = {Currency::Gold, int32_t(std::min<int64_t>(price, INT32_MAX))},
            .buy = buy,
            .count =
                MarketGood::Count{"\u00D7 " + AppUtils::PrintAmount(RewardDisplay::CountPieces(UIReward(bought)).first),
                                  count > 1, count < Shops::c_MostPacks, change}};
}

// Turns each record into a card by the given function and keeps the order of the shop. Records are
// dereferenced unchecked, so the list must not hold a null.
template <class Records, class Sell>
static std::vector<MarketGood> SellAll(const Records& i_Records, Sell i_Sell) {
    std::vector<MarketGood> goods;
    for (const auto& record : i_Records) goods.push_back(i_Sell(*record));
    return goods;
}
// Both switches for dots have to be on. After that one free chest below its cap is enough, whether
// or not a film is ready at this moment, so the dot can show while the button is still dead.
static bool WaitsFilmChest() { // and the player can see it
    for (const Feature dots : {Feature::RedDots, Feature::RedDots_ShopChests})
        if (!FeaturesFlagsUtility::IsEnabled(dots)) return false;
    for (const auto& chest : Shops::Chests(LivePlayer(), VipUtility::IsVipActive()))
        if (chest->vcpCost < 1 && !Ads::GetPlacementState(Shops::FilmsFor(*chest)).IsCapped()) return true;
    return false;
}
// The pages are constructed directly in the array, so the addresses that they register are those
// of its elements. Their goods are functions, not lists, so each drawing sees the current player
// and VIP state.
static const MarketPage s_Pages[] = {
    MarketPage({.name = "chests",
                .feature = Feature::ChestsShop,
                .goods = [] { return SellAll(Shops::Chests(LivePlayer(), VipUtility::IsVipActive()), &SellChest); },
                .hasNews = &WaitsFilmChest}),
    MarketPage({.name = "consumables",
                .feature = Feature::Consumables,
                .goods = [] { return SellAll(Shops::ConsumablesPacks(), &SellConsumables); }}),
    MarketPage({.name = "silver", .feature = Feature::SilverShop, .goods = [] {
                    return SellAll(Shops::SilverPacks(), &SellSilver);
                }})};

} // namespace game
