// The market: a page of goods for each kind, over the hangar. A feature brings its page in its own source, and needs no screen:
//
//   static const MarketPage s_Silver({.name = "silver",                          // its tab: "market_silver"
//                                     .feature = Feature::SilverShop,
//                                     .goods = [] { return std::vector<MarketGood>{...}; }});
//
//   MarketUtility::Show("silver");       from anywhere: the page on which something is to be had
//
// All cards are alike: a picture, what is in it, and one button with the price, or with a word where there is none. What one
// cannot pay keeps its price, and a click says what is missing.
#pragma once

#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/toggles.h"
#include "game/economy/features.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/purchase.h"
#include "game/menu/base/top_bar.h"
#include "game/records/prices.h"

namespace game {

struct MarketGood {
    std::string icon, title, text; // a shape, and words in the player's language
    std::vector<Reward> contents;  // each in a line; none: the text says it
    Price price;
    std::string action;                             // stands on the button in place of a price
    std::string note;                               // above the button: how many are left, or when there are more
    std::string color;                              // of the icon: "$bronze"; none: that of what it is
    bool bAvailable = true;                         // what is not available has a dead button, and its note says why
    bool bOpensPage = false;                        // a click takes nothing yet: also who cannot pay may look
    struct Look {                                   // of its own
        std::string background, foreground, banner; // two pictures' addresses, and words
        Color tint;
    };
    std::optional<Look> look;
    std::function<void(const PurchasePage& i_Page, Transform* i_Picture)> buy;
    struct Count { // where one chooses how many
        std::string text;
        bool bLess = false, bMore = false; // there are
        std::function<void(int i_Difference)> change;
    };
    std::optional<Count> count;
};

class MarketPage {
public:
    struct Options {
        const char* name;
        Feature feature; // that opens it; Unknown: it is there as soon as the market is
        std::vector<MarketGood> (*goods)();
        std::string (*note)() = nullptr; // below the goods
        void (*onShown)() = nullptr;     // the player looks at them
        bool (*hasNews)() = nullptr;     // something waits here: a dot at its tab, and at home
    };
    explicit MarketPage(Options i_Options);
    static std::vector<const MarketPage*> Open(); // those that have something for this player, in their order
    const Options& options() const { return m_Options; }

private:
    Options m_Options;
};

class UIElement_MarketGood : public UIElementBase {
public:
    void SetData(const MarketGood& i_Good);
    EventPort<UIElement_MarketGood&>& onBuyEvent() { return m_OnBuyEvent.port(); }
    EventPort<UIElement_MarketGood&, int>& onCountEvent() { return m_OnCountEvent.port(); } // one more, or one less
    const MarketGood& good() const { return m_Good; }
    Transform* picture() const;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void ShowLook(const MarketGood::Look& i_Look);
    MarketGood m_Good;
    Ref<AtlasImage> m_Icon, m_Currency;
    Ref<TextLabel> m_Title, m_Text, m_Price, m_Note, m_Action, m_Count, m_Banner;
    Ref<UIElement_DynamicSprite> m_Background, m_Foreground;
    Ref<Visual> m_Tint;
    Ref<ZoNGUIButtonHandle> m_Button, m_ActionButton, m_LessButton, m_MoreButton;
    Ref<SceneObject> m_CountRow;
    Ref<UISwitchController> m_PriceState; // "enough", "missing"
    Listening m_WhileEnabled;
    Event<UIElement_MarketGood&> m_OnBuyEvent;
    Event<UIElement_MarketGood&, int> m_OnCountEvent;
};

class UIContent_Market : public UIContent_Screen {
public:
    void ShowPage(const std::string& i_Name); // the first one when this is not open
    std::string shownPage() const { return m_Page ? m_Page->options().name : ""; }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void MakeTabs();
    void ShowGoods();
    void Arrange(int i_Goods);
    float RoomWidth() const;
    void Refresh();
    void ShowTopBar();
    void Buy(UIElement_MarketGood& i_Good);
    Ref<UIElement_Tabs> m_Tabs;
    Ref<SceneObject> m_TabTemplate;
    Ref<UIElement_MarketGood> m_GoodTemplate, m_FlatTemplate; // a few goods stand upright, more of them lie
    Ref<CellGrid> m_Grid;
    Ref<TextLabel> m_Note;
    std::vector<const MarketPage*> m_Pages;
    std::vector<Ref<SceneObject>> m_MadeTabs;
    std::vector<Ref<UIElement_MarketGood>> m_Goods, m_FlatGoods;
    void ShowNews();
    const MarketPage* m_Page = nullptr;
    uint64_t m_SeenVersion = 0;
    double m_NextRefresh = 0;
    PurchasePage m_Purchases;
    std::optional<UIContent_TopBar::State> m_TopBarBefore;
};

} // namespace game
