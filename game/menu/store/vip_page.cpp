// VIP days for gold, and what a VIP has of them.
#include "framework/runtime/localization.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/shops.h"
#include "game/menu/base/home_button.h"
#include "game/menu/store/market.h"
#include "game/menu/store/store_purchases.h"
#include "game/meta/events/event_words.h"
#include "game/meta/store/offer_rules.h"
#include "game/meta/store/vip.h"
#include "game/publisher/platform_store.h"
#include "game/publisher/tamblor.h"
#include "game/requests/functions/store.h"
#include "game/results/store/shop_results.h"

#include <cmath>

namespace game {

// The player's level goes along with each event, so purchases can be told apart by progress.
static void CountVip(const char* i_What, const std::string& i_Id) {
    GA::NewDesignEventMain({"VIP", i_What, i_Id, GAUtility::GetPlayerLevel()});
}
// Makes the good for one VIP entry, priced in gold; AllVips() also uses it as the base for entries
// sold through the platform's store. The buy action keeps only the id, not a reference to the
// entry.
static MarketGood SellVip(const PTD_VIP& i_Vip) {
    const int days = VipUtility::GetVipDurationInDays(i_Vip);
    auto buy = [id = i_Vip.id](const PurchasePage& i_Page, Transform*) {
        CountVip("Choose", id);
        // Decided before the purchase begins: once it is granted VIP is active, and a first
        // purchase would be counted as an extension. "Choose" is counted at the press, this one
        // only after the grant.
        const char* done = VipUtility::IsVipActive() ? "BuyExtend" : "Buy";
        Purchase::Begin<BuyVipResult>(
            i_Page, {.function = &PlayFabHandlers::Main::BuyVip,
                     .parameters = Json::Object({{"vipId", id}}),
                     .title = "market_bought",
                     .onGranted = [id, done](const auto&) { CountVip(done, id); },
                     .rewards = [id](const auto&) { return std::vector<Reward>{Reward(id, Reward::Type::Vip, 1)}; }});
    };
    return {.icon = "icon crown",
            .title = QLocalization::Format(days == 1 ? "vip_day" : "vip_days", days),
            .text = QLocalization::Get(VipUtility::IsVipActive() ? "vip_prolongs" : "vip_begins"),
            .price = {Currency::Gold, i_Vip.vcpCost},
            .buy = buy};
}
// Entries sold for gold come first, then those of the platform's store. One that is on both lists
// appears twice, once for each way to pay.
static std::vector<MarketGood> AllVips() {
    std::vector<MarketGood> goods;
    for (const auto& vip : VipUtility::GetOnSale()) goods.push_back(SellVip(*vip));
    for (const auto& vip : *GamePlayFab::Get<PTD_VIPs>()) { // those that the platform's store knows, too
        // An entry that isn't meant for the store or whose product the store doesn't know gives
        // null and is left out, so no good stands there without a price text.
        const auto* product = vip->bVisibleInStore ? PlatformStore::Get().Find(vip->storeProductId) : nullptr;
        if (!product) continue;
        MarketGood good = SellVip(*vip);
        // Title, icon and text stay as SellVip() made them; the gold price gives way to the
        // store's own price text, and buying goes through StorePurchases instead of the BuyVip
        // request.
        good.price = {};
        good.action = product->priceText;
        good.buy = [id = product->id](const PurchasePage& i_Page, Transform*) { StorePurchases::Buy(i_Page, id); };
        goods.push_back(std::move(good));
    }
    return goods;
}
// What it does, each in a few words.
static std::vector<std::string> GetBenefits() {
    std::vector<std::string> benefits;
    // Ids without a matching modifier are skipped. Amounts are fractions shown as whole
    // percentages: 0.25 becomes 25, and rounding keeps a product just below that from reading 24.
    for (const std::string& id : GamePlayFab::Get<PTD_VIPData>()->modifierIds)
        if (const auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id))
            benefits.push_back(QLocalization::Format("vip_benefit_" + ToLower(NameOf(modifier->targetProperty)),
                                                     int(std::lround(modifier->amount * 100))));
    const auto chests = Shops::Chests(LivePlayer(), true); // also for who is no VIP yet
    // The free chest is promised only while the chest shop is enabled and at least one of its
    // chests is for VIPs only.
    if (FeaturesFlagsUtility::IsEnabled(Feature::ChestsShop) &&
        std::any_of(chests.begin(), chests.end(), [](const auto& i_Chest) { return i_Chest->bVipOnly; }))
        benefits.push_back(QLocalization::Get("vip_benefit_free_chest"));
    return benefits;
}
static std::string Explain() { // with how long it still holds
    std::string text = Join(GetBenefits(), "  \u00B7  ");
    // The remaining time gets a line of its own only while VIP is active; otherwise the benefits
    // stand alone.
    if (const int64_t left = VipUtility::GetActiveVipDuration(); left > 0)
        text += "\n" + QLocalization::Format("vip_timer",
                                             AppUtils::FormatPrettyTime(left, AppUtils::PrettyTimeFormat::Two_Major));
    return text;
}

// Its name is what the home button below passes to MarketUtility::Show(), so the two must stay the
// same.
static const MarketPage s_Vip({.name = "vip", .feature = Feature::Vip, .goods = &AllVips, .note = &Explain});

// At home it is offered where a host wants that, and only while no offer takes its place there.
static bool IsOfferedAtHome() {
    return GamePlayFab::Get<PTD_VIPData>()->bShowAsOffer && !OffersUtility::GetPreviewed();
}
static std::string GetOfferTitle() {
    std::string title; // of the season or the week for which a host has written one
    // The key ends in the asset key from the VIP data. Where no text exists for it, the plain
    // feature name is shown instead of a raw key.
    const std::string key = "vip_preview_title_" + GamePlayFab::Get<PTD_VIPData>()->offerAssetKey;
    return QLocalization::TryGet(key, title) ? title : QLocalization::Get("feature_name_vip");
}
static const HomeButton s_VipOffer({.name = "vip",
                                    .icon = "icon crown",
                                    .place = HomePlace::Elsewhere, // a sign with a picture
                                    .features = {Feature::Vip},
                                    .isThere = &IsOfferedAtHome,
                                    .tip = [] { return Join(GetBenefits(), "\n"); },
                                    .title = &GetOfferTitle,
                                    .event = "VipPreview",
                                    .open =
                                        [](Menu_MainMenu&) { MarketUtility::Show("vip", UiClickWindow::VipPreview); }});

} // namespace game
