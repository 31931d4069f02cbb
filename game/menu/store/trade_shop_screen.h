// The trade shop: its chests in a row with the super chest, the coins that one has, and how many more battles bring today.
#pragma once

#include "engine/ui/layout.h"
#include "framework/runtime/fsm.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/screens/sub_panel.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/menu/base/purchase.h"
#include "game/meta/store/trade_shop.h"

namespace game {

class UIContent_TradeShop_ChestsDetails;
class UIContent_TradeShop_CurrencyStore;
class UIElement_MarketGood;
struct MarketGood;

class UIContent_TradeShop : public UIContent_Screen {
public:
    bool ClosePanel(); // the one that lies over the shop; false: none does
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void ShowTimes();
    std::vector<MarketGood> Goods(); // and notes whose they are
    void Arrange(size_t i_Goods);
    void Open(UIElement_MarketGood& i_Good);
    std::array<ZoNGUISubPanel*, 2> Panels() const;
    void ShowDetails(size_t i_Good);
    void ShowCoinStore();
    void ShowCoins();
    std::optional<TradeShop> m_Shop;
    double m_NextLook = 0;
    uint64_t m_SeenVersion = 0;
    PurchasePage m_Page;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<TextLabel> m_Coins, m_Limit, m_Description;
    Ref<AtlasImage> m_CoinIcon;
    Ref<CellGrid> m_Grid;
    std::vector<Ref<UIElement_MarketGood>> m_Goods;
    std::vector<std::string> m_ChestIds; // that stand there
    Ref<UIContent_TradeShop_ChestsDetails> m_Details;
    Ref<UIContent_TradeShop_CurrencyStore> m_CoinStore;
    Ref<ZoNGUIButtonHandle> m_CoinStoreButton; // there where coins are sold for money
    Ref<SceneObject> m_Gain;                   // copied for coins that came while one looked, and ends by itself
    int32_t m_ShownCoins = -1;
};

class MainMenu_TradeShop : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};

} // namespace game
