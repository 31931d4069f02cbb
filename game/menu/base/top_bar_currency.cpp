/*
 * Shows one amount with its icon and tip, and opens a market page on a click. Show, ShowCards and
 * ShowTokens set the figure and the reason for the visit, then pass the page to LeadTo. The click
 * handler reads page and reason when it is pressed, so it need not be registered again when the
 * currency changes.
 */
#include "game/menu/base/top_bar_currency.h"

#include "engine/objects/fields.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/currency_info.h"
#include "game/menu/base/market_utility.h"
#include "game/publisher/tamblor.h"

namespace game {

void UIElement_TopBarCurrency::Visit(Fields& v) {
    v("amount", m_Amount);
    v("icon", m_Icon);
    v("plus", m_Plus);
    v("button", m_Button);
    v("tip", m_Tip);
}
// None does not block the click: only an empty page does that.
static UiClickWindow WindowOf(const Currency& i_Currency) {
    switch (i_Currency.kind()) {
        case Currency::Silver:
            return UiClickWindow::StoreFromSC;
        case Currency::Gold:
            return UiClickWindow::StoreFromHC;
        case Currency::SalvageCoins:
            return UiClickWindow::StoreFromSalvageCoins;
        case Currency::SkillTokens:
            return UiClickWindow::StoreFromSkillTokens;
        default:
            return UiClickWindow::None;
    }
}
void UIElement_TopBarCurrency::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (!m_Page.empty()) MarketUtility::Show(m_Page, m_Why);
    });
}

void UIElement_TopBarCurrency::Show(const Currency& i_Currency) {
    m_Why = WindowOf(i_Currency);
    Bind(m_Amount, AppUtils::PrintAmount(PriceUtility::Held(i_Currency)));
    if (m_Icon) m_Icon->SetShape(CurrencyInfo::SignOf(i_Currency));
    if (m_Tip) m_Tip->SetText(CurrencyInfo::Explain(i_Currency));
    LeadTo(CurrencyInfo::PageOf(i_Currency));
}
// Leaves icon and tip as they are, since only Show sets them.
void UIElement_TopBarCurrency::ShowParts(int32_t i_Amount, const std::string& i_Page, UiClickWindow i_Why) {
    m_Why = i_Why;
    Bind(m_Amount, AppUtils::PrintAmount(i_Amount));
    LeadTo(i_Page);
}
void UIElement_TopBarCurrency::ShowCards(int32_t i_Amount) {
    ShowParts(i_Amount, CurrencyInfo::PageWithCards(), UiClickWindow::StoreFromParts);
}
void UIElement_TopBarCurrency::ShowTokens(int32_t i_Amount) {
    ShowParts(i_Amount, CurrencyInfo::PageWithTokens(), UiClickWindow::StoreFromTokens);
}
void UIElement_TopBarCurrency::Rest() {
    LeadTo("");
}
// Plus, button and click all hang on this one value: an empty page hides the plus, disables the
// button and makes the handler do nothing. The amount stays on show.
void UIElement_TopBarCurrency::LeadTo(const std::string& i_Page) {
    m_Page = i_Page;
    BindActive(m_Plus, !m_Page.empty());
    if (m_Button) m_Button->SetIsEnabled(!m_Page.empty());
}

} // namespace game

template struct engine::Class<game::UIElement_TopBarCurrency>;
