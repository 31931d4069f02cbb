/*
 * Fills two panels of the trade shop from the event that SetEvent gave them, which has to happen
 * before they open. The chest panel makes a tab for each chest and shows the rewards of the one
 * whose id is in m_ChestId; selecting a tab changes that id and fills the grid again. The currency
 * panel lists the packs that pay the event's own coins and raises the product id when a card's
 * button is pressed, leaving the purchase to its listener.
 */
#include "game/menu/store/trade_shop_panels.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/store/products.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/store/market.h"
#include "game/publisher/platform_store.h"
#include "game/titledata/store/products.h"

#include <cmath>

namespace game {

// --- what a chest can hold ---

void UIContent_TradeShop_ChestsDetails::Visit(Fields& v) {
    ZoNGUISubPanel::Visit(v);
    v("tabs", m_Tabs);
    v("tab", m_TabTemplate);
    v("rewards", m_Rewards);
}
// The order is that of the tabs, with the super chest last if it has an id, so an index means the
// same in both. The pointers lead into m_Event and hold only as long as that record does.
std::vector<const PTD_TradeShopEvent::Chest*> UIContent_TradeShop_ChestsDetails::Chests() const {
    std::vector<const PTD_TradeShopEvent::Chest*> chests;
    if (!m_Event) return chests;
    for (const auto& chest : m_Event->chests) chests.push_back(&chest);
    if (!m_Event->superChest.id.empty()) chests.push_back(&m_Event->superChest);
    return chests;
}
void UIContent_TradeShop_ChestsDetails::OnEnabled() {
    ZoNGUISubPanel::OnEnabled();
    m_WhileEnabled.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) {
        const auto chests = Chests();
        // The cast turns a negative index into a huge one, so this one test covers both ends.
        if (size_t(i_Tab) >= chests.size()) return;
        m_ChestId = chests[size_t(i_Tab)]->id;
        FillGrid();
    });
}
void UIContent_TradeShop_ChestsDetails::OnDisabled() {
    m_WhileEnabled.Stop();
    ZoNGUISubPanel::OnDisabled();
}
void UIContent_TradeShop_ChestsDetails::OnOpen() {
    MakeTabs();
    FillGrid();
}
// Each as wide as it likes, until they would need more room than there is.
void UIContent_TradeShop_ChestsDetails::MakeTabs() {
    const auto chests = Chests();
    if (!m_Tabs || !m_TabTemplate || chests.empty()) return;
    while (m_MadeTabs.size() < chests.size()) m_MadeTabs.emplace_back(CopyBelow(*m_TabTemplate, &m_Tabs->transform()));
    constexpr float c_Wide = 380, c_Gap = 20;
    const auto* room = m_Tabs->GetComponent<Visual>();
    // With three chests in a room of 1600, a share is 533, so the cell stays at 400 and the tab is
    // 380 wide. With five, the share is 320 and the tab shrinks to 300.
    const float cell = std::min(c_Wide + c_Gap, float(room ? room->width() : 1600) / float(chests.size()));
    for (size_t i = 0; i < m_MadeTabs.size(); ++i) {
        // Tabs made for an earlier event with more chests are kept and hidden, ready to be used
        // again.
        m_MadeTabs[i]->SetActive(i < chests.size());
        if (i >= chests.size()) continue;
        if (auto* tab = m_MadeTabs[i]->GetComponent<Visual>()) tab->SetWidth(int(std::floor(cell - c_Gap)));
        if (SceneObject* label = m_MadeTabs[i]->Find("Label"))
            UIBinder::Bind(label->GetComponent<TextLabel>(), QLocalization::Get(chests[i]->id + "_name"));
    }
    m_Tabs->SetEnabled(false); // it listens to those that it finds when it begins
    m_Tabs->SetEnabled(true);
    // Comes after the restart above, when the tabs are known to the widget. An id that matches no
    // chest selects nothing here, and FillGrid then shows an empty grid.
    for (size_t i = 0; i < chests.size(); ++i)
        if (chests[i]->id == m_ChestId) m_Tabs->Select(int(i));
    if (auto* row = m_Tabs->GetComponent<FlowTable>()) row->Reposition();
}
void UIContent_TradeShop_ChestsDetails::FillGrid() {
    std::vector<Reward> rewards;
    // A chest without contents leaves the list empty. The super chest passes true whatever its
    // special reward's bVisible says; comparing addresses works because Chests() points into
    // m_Event itself.
    for (const auto* chest : Chests())
        if (const auto contents = chest->id == m_ChestId ? TradeShopUtility::GetContents(*chest) : nullptr)
            rewards = TradeShopUtility::RewardsOf(*contents,
                                                  chest == &m_Event->superChest || contents->specialReward.bVisible);
    if (m_Rewards) m_Rewards->SetRewards(rewards);
}

// --- coins for money ---

void UIContent_TradeShop_CurrencyStore::Visit(Fields& v) {
    ZoNGUISubPanel::Visit(v);
    v("cards", m_Cards);
    v("grid", m_Grid);
}
std::vector<UIContent_TradeShop_CurrencyStore::ItemData> UIContent_TradeShop_CurrencyStore::PacksOf(
    const PTD_TradeShopEvent& i_Event) {
    std::vector<ItemData> packs;
    for (const std::string& slot : i_Event.iapSlots) {
        const auto* product = PlatformStore::Get().Find(slot);
        ItemData pack{.productId = slot, .priceText = product ? product->priceText : ""};
        // Adds up just the event's own coins: rewards of 100 and 20 of them beside 5 of another
        // currency make a pack of 120.
        for (const Reward& reward : Products::RewardsOf(slot))
            if (reward.currency() == Currency::OfItsOwn(i_Event.customCurrencyId)) pack.amount += reward.amount;
        // Drops slots that the platform doesn't know, which have no price to show, and products
        // that bring none of these coins.
        if (product && pack.amount > 0) packs.push_back(std::move(pack));
    }
    return packs;
}
void UIContent_TradeShop_CurrencyStore::OnEnabled() {
    ZoNGUISubPanel::OnEnabled();
    // Handlers keep the card's index, not its pack, since OnOpen may replace the packs while they
    // listen.
    for (size_t i = 0; i < m_Cards.size(); ++i)
        m_WhileEnabled.To(m_Cards[i], &UIElement_MarketGood::onBuyEvent, [this, i](UIElement_MarketGood&) {
            // Raises a copy of the id, which stays valid even if a listener causes m_Packs to be
            // replaced.
            if (i < m_Packs.size()) m_OnItemSelectedEvent.Raise(std::string(m_Packs[i].productId));
        });
}
void UIContent_TradeShop_CurrencyStore::OnDisabled() {
    m_WhileEnabled.Stop();
    ZoNGUISubPanel::OnDisabled();
}
void UIContent_TradeShop_CurrencyStore::OnOpen() {
    // Without an event the list is empty and the loop below switches the cards off.
    m_Packs = m_Event ? PacksOf(*m_Event) : std::vector<ItemData>();
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        UIBinder::BindActive(m_Cards[i], i < m_Packs.size());
        if (!m_Cards[i] || i >= m_Packs.size()) continue;
        m_Cards[i]->SetData(
            {.icon = m_CoinSign, .title = AppUtils::PrintAmount(m_Packs[i].amount), .action = m_Packs[i].priceText});
    }
    // Laid out last, once it is settled which cards are shown.
    if (m_Grid) m_Grid->Reposition();
}

} // namespace game

template struct engine::Class<game::UIContent_TradeShop_ChestsDetails>;
template struct engine::Class<game::UIContent_TradeShop_CurrencyStore>;
