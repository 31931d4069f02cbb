/*
 * Builds the popup that tells a player what he lacks and, where a market page is given, leads him
 * there. ShowIfMissing checks a price and gathers name, text, sign and page from the currency;
 * ShowCards and ShowTokens start from an amount their caller has already worked out. All of them
 * end in Show, which fills the popup. One short word, such as "gold", ties it together: it
 * completes the text keys and selects the window names that are reported.
 */
#include "game/menu/base/need_currency.h"

#include "engine/audio/audio_clip.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/app/common_popups.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/price_sign.h"
#include "game/publisher/tamblor.h"

namespace game {

void UIContent_Popup_NeedCurrency::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("sign", m_Sign);
    v("amount", m_Amount);
}

struct Windows { // the popup, and the market to which it leads
    UiClickWindow popup, market;
};
// Words without a line of their own, such as "tokens", get the last pair. "fame" and "custom"
// share a popup name but report the market under the name used for tokens.
static Windows WindowsOf(std::string_view i_What) {
    using enum UiClickWindow;
    if (i_What == "gold") return {NoCurrencyPopupHC, StoreFromNoCurrencyPopupHC};
    if (i_What == "silver") return {NoCurrencyPopupSC, StoreFromNoCurrencyPopupSC};
    if (i_What == "cards") return {NoCurrencyPopupParts, StoreFromNoCurrencyPopupParts};
    if (i_What == "coins") return {NoCurrencyPopupSalvageCoins, StoreFromSalvageCoins};
    if (i_What == "skilltokens") return {NoCurrencyPopupSkillTokens, StoreFromSkillTokens};
    if (i_What == "fame" || i_What == "custom") return {NoCurrencyPopupFame, StoreFromNoCurrencyPopupTokens};
    return {NoCurrencyPopupTokens, StoreFromNoCurrencyPopupTokens};
}
void NeedCurrency::Show(const Shortage& i_Shortage) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_NeedCurrency>();
    // Without the popup nothing is reported, shown or played.
    if (!popup) return;
    const Windows windows = WindowsOf(i_Shortage.what);
    Tamblor::SendUiClickWindowEvent(windows.popup);
    PriceSign::Put(popup->m_Sign.get(), i_Shortage.sign);
    UIBinder::Bind(popup->m_Amount, AppUtils::PrintAmount(i_Shortage.missing));
    UIContent_Popup_Message::InitParameters told{i_Shortage.title, i_Shortage.message};
    const UIContent_Popup_Message::Option close(QLocalization::Get("popup_ui_generic_ok"), {});
    // With no page there is nothing to offer, so the only button is the one that closes. With a
    // page, closing moves to the negative side and the way to the market becomes the positive one.
    if (i_Shortage.page.empty()) {
        told.m_PositiveOption = close;
    } else { // Escape and a click beside the popup are its negative button, and only close it
        // Page and window are captured by value, because the button is pressed after this call has
        // returned and i_Shortage may be gone.
        told.m_PositiveOption = {
            QLocalization::Get("missing_get_more"),
            [page = i_Shortage.page, window = windows.market] { MarketUtility::Show(page, window); }};
        told.m_NegativeOption = close;
    }
    told.m_bClickableOnBackground = true;
    popup->Init(told);
    popup->Show();
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>("sounds/ui_error").get(), 0.8f);
}

// The result must fit both the text keys and WindowsOf: "gold" gives "missing_title_gold" and
// "missing_text_gold". A new word needs both texts, and a line in WindowsOf unless the last pair
// suits it.
static const char* TextsOf(const Currency& i_Currency) {
    switch (i_Currency.kind()) {
        case Currency::Gold:
            return "gold";
        case Currency::Silver:
            return "silver";
        case Currency::SalvageCoins:
            return "coins";
        case Currency::Fame:
            return "fame";
        case Currency::SkillTokens:
            return "skilltokens";
        default:
            return "custom";
    }
}
// True means that the caller must not go on. That includes a currency nobody knows, for which an
// error is shown in place of this popup.
bool NeedCurrency::ShowIfMissing(const Price& i_Price) {
    const Currency& currency = i_Price.currency;
    // Comes before CanPay, so that an unknown currency is reported as an error and not as a
    // shortage.
    if (!PriceUtility::IsKnown(currency)) {
        Log::Error("[Currency] Something costs '{}', which is no currency", currency.priceId());
        CommonPopups::ShowInformationPopupKeysProceed("popup_ui_generic_error_title", "price_unknown", {});
        return true;
    }
    // CanPay fills it in; it is used only when the price can't be paid.
    int32_t missing = 0;
    if (PriceUtility::CanPay(i_Price, &missing)) return false;
    const std::string what = TextsOf(currency), counted = AppUtils::PrintAmount(missing);
    // Fame and salvage coins are only earned: their pages take them.
    const bool bSold = currency != Currency::Fame && currency != Currency::SalvageCoins;
    std::string message = QLocalization::Format("missing_text_" + what, counted);
    // The shared text for custom currencies can't say where each comes from, so the explanation
    // follows on a second line.
    if (currency.kind() == Currency::Custom) message += "\n" + CurrencyInfo::Explain(currency);
    // An empty page for what isn't sold leaves the popup with its closing button alone.
    Show({what, QLocalization::Format("missing_title_" + what, CurrencyInfo::NameOf(currency)), message,
          CurrencyInfo::SignOf(currency), bSold ? CurrencyInfo::PageOf(currency) : "", missing});
    return true;
}
// Checks no balance: the caller has found the shortage. For "cards" and 12 missing, the title is
// the text of "missing_title_cards", and "missing_text_cards" is given the 12.
void NeedCurrency::ShowForAircraft(const char* i_What, const char* i_Sign, int64_t i_Missing,
                                   const std::string& i_Page) {
    const std::string what = i_What;
    Show({what, QLocalization::Get("missing_title_" + what),
          QLocalization::Format("missing_text_" + what, AppUtils::PrintAmount(i_Missing)), i_Sign, i_Page, i_Missing});
}
void NeedCurrency::ShowCards(int64_t i_Missing) {
    ShowForAircraft("cards", "icon cards", i_Missing, CurrencyInfo::PageWithCards());
}
void NeedCurrency::ShowTokens(int64_t i_Missing) {
    ShowForAircraft("tokens", "icon star", i_Missing, CurrencyInfo::PageWithTokens());
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_NeedCurrency>;
