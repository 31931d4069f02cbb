// Personal offers: their page in the market, the popup that shows one with its chain, and how the game comes by them.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/purchase.h"
#include "game/menu/base/queued_work.h"
#include "game/menu/store/colored_widgets.h"
#include "game/meta/store/offer_rules.h"

namespace game {

class UIElement_Rewards;
class UIElement_Sticker;

// One step of a chain of offers.
class UIElement_OfferStep : public UIElementBase {
public:
    void SetData(int i_Index, int i_Current, bool i_bSelected, const Offer& i_Step);
    EventPort<int>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int m_Index = 0;
    Ref<TextLabel> m_Number, m_Price;
    Ref<SceneObject> m_Selected;
    Ref<UISwitchController> m_State; // "done", "current", "future"
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UIElement_Sticker> m_Sticker;
    Listening m_WhileEnabled;
    Event<int> m_OnSelectedEvent;
};

// The popup that shows an offer. There is no simpler one, whatever its name says.
class UIContent_Offers_Popup_Advanced : public UIContent {
public:
    static void Open(int64_t i_OfferId);
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh(); // the offer, or what has taken its place in its chain
    void Select(int i_Step);
    void ShowStickers(const Offer& i_Offer);
    void Buy();
    void HearSteps(); // a host's chain may have more of them than the page begins with
    int64_t m_ChainId = 0;
    Offer m_Offer; // whose turn it is
    int m_Selected = 0;
    double m_NextLook = 0;
    PurchasePage m_Page;
    Ref<TextLabel> m_Title, m_Banner, m_Timer, m_Price;
    Ref<UIElement_Sticker> m_LeftSticker, m_RightSticker, m_ButtonSticker;
    Ref<UIElement_DynamicSprite> m_Background, m_Foreground;
    Ref<Visual> m_Tint;
    Ref<ColoredWidgets> m_Colors;
    Ref<UIElement_Rewards> m_Rewards;
    std::vector<Ref<UIElement_OfferStep>> m_Steps;
    Listening m_WhileStepsAreThese;
    Ref<FlowTable> m_StepsTable;
    Ref<AtlasImage> m_Currency;
    Ref<ZoNGUIButtonHandle> m_BuyButton, m_CloseButton;
};

// Asks the backend for new offers while the hangar is shown, as often as it wants to be asked.
class FsmStateDecorator_GetOffers : public QueuedWork {
protected:
    void OnStateStep(float) override;

private:
    double m_NextLook = 0;
};

namespace OfferPages {
// Pays and claims, also when the page is left meanwhile. False: another purchase is under way, or there is too little gold.
bool Buy(const Offer& i_Offer, const PurchasePage& i_Page, std::function<void()> i_OnEnded = {});
void TakePushed(const Json& i_Answer); // sent by a publisher's services, in place of being asked for
} // namespace OfferPages

} // namespace game
