// The wheel of fortune: it turns from the click on, stops where the backend said, and what it brought gathers beside it until the
// player takes it. All of it is his from the answer on: who leaves, or is thrown out, is shown it in the hangar.
#pragma once

#include "framework/runtime/fsm.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/flying_sprite.h"
#include "game/menu/base/purchase.h"
#include "game/menu/store/wheel_disc.h"
#include "game/meta/store/wheel.h"
#include "game/results/store/wheel_results.h"

namespace game {

class UIElement_Rewards;
class UIElement_WheelOfFortune_EventToggle;

// A button that turns the wheel, with its price.
class UIElement_SpinOffer : public UIElementBase {
public:
    void SetData(const PTD_WheelRewardsEntry::SpinCost& i_Cost, bool i_bEnabled);
    void Rest() {
        if (m_Button) m_Button->Rest();
    }
    EventPort<UIElement_SpinOffer&>& onClickEvent() { return m_OnClickEvent.port(); }
    const PTD_WheelRewardsEntry::SpinCost& cost() const { return m_Cost; }
    Price price() const;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    PTD_WheelRewardsEntry::SpinCost m_Cost;
    Ref<TextLabel> m_Title, m_Price;
    Ref<AtlasImage> m_Currency;
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileEnabled;
    Event<UIElement_SpinOffer&> m_OnClickEvent;
};

class UIContent_WheelOfFortune : public UIContent_Screen {
public:
    void BeginWith(std::string i_EventId) { m_Wanted = std::move(i_EventId); } // when it appears; else the first wheel
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    struct Flight { // of a picture, from where it was won to all that was won
        Ref<UIElement_SpriteAnimator> animator;
        Ref<UIElement_Reward> flying;
        Ref<CubicBezierComponent> way;
        void Visit(Fields& v);
    };
    bool IsBusy() const;
    void TellThatItIsOver();
    std::string TextBelow() const;
    void Show(const Wheel& i_Wheel);
    void ShowToggles();
    void Choose(UIElement_WheelOfFortune_EventToggle& i_Toggle);
    void Refresh();
    void ShowProgress();
    void ShowWon();
    void Spin(const CloudScriptFunctionKey& i_Function, Json i_Parameters);
    void Buy(UIElement_SpinOffer& i_Offer);
    void WatchFilm();
    void Land(const SpinsResult& i_Result);
    void OnStopped(int i_Slice);
    void Fly(const Flight& i_Flight, const Reward& i_Reward, Transform* i_From);
    void ShowTopBar();
    void Take();

    std::string m_Wanted;
    std::optional<Wheel> m_Shown;
    std::deque<SpinResultEntry> m_ToLand; // what the wheel has still to show
    PUD_WheelEvent m_Counted;             // grows with each stop: the documents know all at once
    std::vector<Reward> m_Won;            // not taken yet
    int m_WonSpins = 0;                   // that brought it
    bool m_bFreeShown = false;            // the free spin's button stands where those with a price come next
    bool m_bTaking = false;
    double m_NextLook = 0;
    uint64_t m_SeenVersion = 0;
    PurchasePage m_Page;

    Ref<UIElement_WheelOfFortune> m_Wheel;
    Ref<CellGrid> m_ToggleGrid; // seen when there is more than one wheel
    std::vector<Ref<UIElement_WheelOfFortune_EventToggle>> m_Toggles;
    std::vector<std::string> m_ToggleEvents; // as they stand there
    Ref<UIElement_DynamicSprite> m_Background;
    Ref<TextLabel> m_Timer, m_SpinsLeft, m_Chances;
    Ref<SceneObject> m_SpecialRoot;
    Ref<TextLabel> m_SpecialLabel, m_SpecialCount;
    Ref<Gauge> m_SpecialBar;
    Ref<SceneObject> m_WonRoot, m_WonHint;
    Ref<UIElement_Rewards> m_WonCards;
    Ref<ZoNGUIButtonHandle> m_TakeButton, m_FreeButton, m_FilmButton, m_HurryButton;
    Ref<TextLabel> m_FreeLabel;
    std::vector<Ref<UIElement_SpinOffer>> m_Offers;
    Ref<FlowTable> m_Buttons;
    Flight m_Flight, m_SpecialFlight;
    Ref<UIElement_Reward> m_Special;
    Ref<TextLabel> m_WonTitle;
    Ref<UIElement_ParticlesEffect> m_JackpotSparks;
};

class MainMenu_WheelOfFortune : public ZoFsmState {
public:
    void BeginWith(std::string i_EventId) { m_Wanted = std::move(i_EventId); } // before it is opened

protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    std::string m_Wanted;
    Listening m_WhileHere;
};

// Shows in the hangar what the wheel brought and nobody took there.
class FsmStateDecorator_UnseenSpins : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override;
};

} // namespace game
