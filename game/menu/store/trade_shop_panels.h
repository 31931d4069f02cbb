// These two panels lie inside the page of the trade shop: what each of its chests can hold, and where its coins are
// sold for money.
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/sub_panel.h"
#include "framework/ui/widgets/toggles.h"
#include "game/menu/base/purchase.h"
#include "game/meta/store/trade_shop.h"

namespace game {

class UIElement_MarketGood;
class UIElement_Rewards;

// Shows what the chests can hold: a tab for each chest, and one for the super chest.
class UIContent_TradeShop_ChestsDetails : public ZoNGUISubPanel {
public:
    void SetEvent(PTD_TradeShopEvents::Record i_Event) { m_Event = std::move(i_Event); }
    void SetChestId(std::string i_ChestId) { m_ChestId = std::move(i_ChestId); } // whose tab is selected first
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::vector<const PTD_TradeShopEvent::Chest*> Chests() const;
    void MakeTabs();
    void FillGrid();
    PTD_TradeShopEvents::Record m_Event;
    std::string m_ChestId;
    Ref<UIElement_Tabs> m_Tabs;
    Ref<SceneObject> m_TabTemplate;
    std::vector<Ref<SceneObject>> m_MadeTabs;
    Ref<UIElement_Rewards> m_Rewards;
    Listening m_WhileEnabled;
};

class UIContent_TradeShop_CurrencyStore : public ZoNGUISubPanel {
public:
    struct ItemData { // a pack of coins
        std::string productId, priceText;
        int32_t amount = 0;
    };
    // Those that this shop sells here. The store that ships knows none, and then no button leads to this panel.
    static std::vector<ItemData> PacksOf(const PTD_TradeShopEvent& i_Event);
    void SetEvent(PTD_TradeShopEvents::Record i_Event, const std::string& i_CoinSign) {
        m_Event = std::move(i_Event);
        m_CoinSign = i_CoinSign;
    }
    EventPort<const std::string&>& onItemSelectedEvent() { return m_OnItemSelectedEvent.port(); } // the product
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    PTD_TradeShopEvents::Record m_Event;
    std::string m_CoinSign;
    std::vector<ItemData> m_Packs; // as they stand there
    std::vector<Ref<UIElement_MarketGood>> m_Cards;
    Ref<CellGrid> m_Grid;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnItemSelectedEvent;
};

} // namespace game
