// The trade shop: its chests in a row with the super chest, the coins that one has, and how many more battles bring today.
#pragma once

#include "engine/ui/layout.h"
#include "framework/runtime/fsm.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/menu/base/purchase.h"
#include "game/meta/store/trade_shop.h"

namespace game {

class UIElement_MarketGood;
struct MarketGood;

class UIContent_TradeShop : public UIContent_Screen {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void ShowTimes();
    std::vector<MarketGood> Goods() const;
    void Open(UIElement_MarketGood& i_Good);
    std::optional<TradeShop> m_Shop;
    double m_NextLook = 0;
    uint64_t m_SeenVersion = 0;
    PurchasePage m_Page;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<TextLabel> m_Limit, m_Description;
    Ref<CellGrid> m_Grid;
    std::vector<Ref<UIElement_MarketGood>> m_Goods;
};

class MainMenu_TradeShop : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};

} // namespace game
