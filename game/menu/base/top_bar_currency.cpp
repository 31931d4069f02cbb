#include "game/menu/base/top_bar_currency.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/price_sign.h"
#include "game/titledata/store/goods.h"

namespace game {

void UIElement_TopBarCurrency::Visit(Fields& v) {
    v("amount", m_Amount);
    v("icon", m_Icon);
    v("plus", m_Plus);
    v("button", m_Button);
    v("tip", m_Tip);
}
void UIElement_TopBarCurrency::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (!m_Page.empty()) MarketUtility::Show(m_Page);
    });
}

static std::string PageOf(const Price& i_Currency) {
    if (i_Currency.type == Price::Type::Fame) return "fame";
    if (PriceUtility::IsCurrencySoft(i_Currency)) return "silver";
    if (PriceUtility::IsCurrencyPremium(i_Currency)) return "gold";
    if (PriceUtility::IsCurrencyConversion(i_Currency)) return "conversion";
    return MarketUtility::PageThatSells([&](const Reward& i_Reward) {
        const bool bTokens = i_Reward.type == Reward::Type::RandomSkillTokens;
        return i_Currency.type == Price::Type::SkillToken ? bTokens : i_Reward.id == i_Currency.id;
    });
}
static std::string Explain(const Price& i_Currency) {
    if (i_Currency.type == Price::Type::Fame) return QLocalization::Get("tooltip_fame");
    if (i_Currency.type == Price::Type::SkillToken) return QLocalization::Get("tooltip_skill_tokens");
    if (PriceUtility::IsCurrencySoft(i_Currency)) return QLocalization::Get("tooltip_currency_soft");
    if (PriceUtility::IsCurrencyPremium(i_Currency)) return QLocalization::Get("tooltip_currency_hard");
    if (PriceUtility::IsCurrencyConversion(i_Currency)) return QLocalization::Get("tooltip_currency_conversion");
    const auto currency = GamePlayFab::Get<PTD_CustomCurrencies>()->GetEntryById(i_Currency.id);
    return QLocalization::Get("custom_currency_" + (currency ? currency->assetKey : i_Currency.id) + "_tooltip");
}
void UIElement_TopBarCurrency::Show(const Price& i_Currency) {
    Bind(m_Amount, AppUtils::PrintAmount(PriceUtility::Held(i_Currency)));
    if (m_Icon) m_Icon->SetShape(PriceSign::IconOf(i_Currency));
    if (m_Tip) m_Tip->SetText(Explain(i_Currency));
    // Nobody is led to where he stands, or to a page that has nothing for him.
    m_Page = PageOf(i_Currency);
    if (MarketUtility::ShownPage() == m_Page || (!m_Page.empty() && !MarketUtility::IsOpen(m_Page))) m_Page.clear();
    BindActive(m_Plus, !m_Page.empty());
    if (m_Button) m_Button->SetIsEnabled(!m_Page.empty());
}

} // namespace game

template struct engine::Class<game::UIElement_TopBarCurrency>;
