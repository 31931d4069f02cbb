/*
 * Sells products in two steps: the platform's store takes the purchase, then a cloud function
 * grants the rewards for its receipt. Buy goes through both, while PayWhatIsOpen enters at the
 * second with a receipt left unpaid. Both end in NotePaid once the backend has granted, and
 * between the steps the receipt is kept by PlatformStore, not here.
 */
#include "game/menu/store/store_purchases.h"

#include "framework/runtime/localization.h"
#include "game/app/game_ui.h"
#include "game/common/analytics.h"
#include "game/meta/events/event_words.h"
#include "game/publisher/acquisition.h"
#include "game/publisher/platform_store.h"
#include "game/titledata/store/products.h"

namespace game {

static constexpr CloudScriptFunctionKey c_PayReceipt{"Store.Debug.payReceipt", "ERR_MARKET_BUYCHEST"};
struct PayReceiptResult : CloudScriptResult {
    std::vector<Reward> rewards;
    void Visit(Fields& v) { v("rewards", rewards); }
};

static void CountPack(const char* i_What, const std::string& i_ProductId) {
    GA::NewDesignEventMain({"MONEYSHOP", i_What, i_ProductId, GAUtility::GetPlayerLevel()});
}
static void NotePaid(const PlatformStore::Receipt& i_Receipt) {
    // Finishing waits for the grant: a receipt finished earlier could no longer be found among the
    // unpaid ones if the call to the backend failed.
    PlatformStore::Get().Finish(i_Receipt);
    CountPack("Buy", i_Receipt.productId);
    const auto product = GamePlayFab::Get<PTD_InAppPurchases>()->GetEntryById(i_Receipt.productId);
    // An unknown product and one without a context both end up empty here, and are reported as
    // "vc_box".
    const std::string type = product ? product->analyticsContext : "";
    UserAcquisition::ReportPurchase({.transactionId = i_Receipt.id,
                                     .id = i_Receipt.productId,
                                     .type = type.empty() ? "vc_box" : type,
                                     .currency = "USD"});
}
static void Pay(const PurchasePage& i_Page, const PlatformStore::Receipt& i_Receipt) {
    Purchase::Begin<PayReceiptResult>(
        i_Page, {.function = &c_PayReceipt,
                 .parameters = Json::Object({{"receipt", i_Receipt.id}, {"productId", i_Receipt.productId}}),
                 .title = "market_bought",
                 .onGranted = [i_Receipt](const auto&) { NotePaid(i_Receipt); },
                 .rewards = [](const PayReceiptResult& r) { return r.rewards; }});
}
void StorePurchases::Buy(const PurchasePage& i_Page, const std::string& i_ProductId) {
    CountPack("Choose", i_ProductId);
    PlatformStore::Get().Buy(i_ProductId, [page = i_Page](PlatformStore::Answer i_Answer) {
        // Takes the last unpaid receipt for the one just bought, which relies on the store having
        // added it before it answers Bought; back() needs a list that isn't empty.
        if (i_Answer == PlatformStore::Answer::Bought) return Pay(page, PlatformStore::Get().unpaid().back());
        CountPack("StoreError", "");
        const bool bRefused = i_Answer == PlatformStore::Answer::Refused;
        UIContent_Popup_Common::InitParameters told;
        told.m_Title = QLocalization::Get("market_not_bought_title");
        told.m_Message = QLocalization::Get(bRefused ? "market_store_refused" : "market_store_broken_off");
        told.m_PositiveOption = UIContent_Popup_Common::Option(QLocalization::Get("popup_ui_generic_ok"), {});
        told.m_bClickableOnBackground = true;
        UIGameUtility::ShowPopup(told);
    });
}
void StorePurchases::PayWhatIsOpen() {
    const auto open = PlatformStore::Get().unpaid();
    if (open.empty()) return;
    PurchasePage nowhere; // the hangar shows what it brought
    // One receipt for each call, from the front of the list; further ones wait for later calls.
    Pay(nowhere, open.front());
}

} // namespace game
