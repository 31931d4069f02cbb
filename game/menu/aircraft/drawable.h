// This widget shows something that can be drawn again and again: a skill or a trait. It has its sign, what it does and
// for whom, its value on the wheel, and what one can do with it now. The same widget stands beside the tree, beside the
// line of traits, and in the list of all that can get better.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "game/menu/aircraft/value_wheel.h"
#include "game/records/prices.h"
#include "game/results/hangar/draw_results.h"

namespace game {

class UIElement_Drawable : public UIElementBase {
public:
    enum class State : int32_t { Locked, Open, Dear, Unlocked, Best }; // Dear: it could be unlocked if one could pay
    struct Offer {
        int index = -1; // among the prices; -1: a free one
        int quantity = 0;
        Price price; // of all of them; none: it is free
        bool bAlternative = false;
        int freeLeft = 0;                                  // draws that cost nothing
        int discount = 0;                                  // in percent, against single draws
        Price KeptAfter(const DrawResult& i_Result) const; // none follows the best, and only those made are paid
    };
    struct Data {
        std::string owner; // a tier or an aircraft: the trees of all tiers have the same skills
        std::string id, icon, name, about, whom, note; // the note: why it is locked, or what a draw brings
        framework::AssetRef picture;                   // in place of the sign: of the one aircraft that it is for
        State state = State::Locked;
        ValueLadder ladder; // in percent
        float held = 0;
        Price unlockPrice;              // none: it is free
        std::optional<Offer> offers[2]; // one draw, and several at once
    };
    void SetData(Data i_Data);
    const Data& data() const { return m_Data; }
    bool IsTurning() const { return m_Wheel && m_Wheel->IsTurning(); } // whoever shows the value elsewhere waits for it
    void Spin() {                                                      // a draw is on its way
        if (m_Wheel) m_Wheel->Spin();
    }
    void StopSpinning() { // it never came
        if (m_Wheel) m_Wheel->StopSpinning();
    }
    // In percent; what is better is the player's already. When the wheel stands he hears what was not taken of the price.
    void ShowDraw(const std::vector<float>& i_Values, const Price& i_Kept = {});
    static void TellWhatWasKept(const Price& i_Kept); // nothing, for none
    EventPort<UIElement_Drawable&>& onUnlockEvent() { return m_OnUnlockEvent.port(); }
    EventPort<UIElement_Drawable&, const Offer&>& onDrawEvent() { return m_OnDrawEvent.port(); }
    void Visit(Fields& v) override;

    static void ShowSign(const Data& i_Data, const Ref<AtlasImage>& i_Icon,
                         const Ref<framework::UIElement_ABSprite>& i_Picture);
    static std::string Odds(); // what a draw brings, in words and from its numbers

protected:
    void OnEnabled() override;
    void OnDisabled() override {
        m_WhileEnabled.Stop();
        TellWhatWasKept(std::exchange(m_Kept, {}));
    }

private:
    struct DrawButton {
        Ref<ZoNGUIButtonHandle> button;
        Ref<TextLabel> count, price;
        Ref<AtlasImage> sign;
        void Visit(Fields& v);
    };
    void UpdateUI();
    void ShowPrices();
    void RestDrawing();
    Data m_Data;
    Price m_Kept;
    Ref<AtlasImage> m_Icon, m_UnlockSign;
    Ref<framework::UIElement_ABSprite> m_Picture;
    Ref<TextLabel> m_Name, m_About, m_Whom, m_Note, m_UnlockPrice;
    Ref<UISwitchController> m_Switch; // layer "default": the states
    Ref<Gauge> m_Bar;
    Ref<UIElement_ValueWheel> m_Wheel;
    Ref<ZoNGUIButtonHandle> m_UnlockButton, m_LearnButton; // for a price, and for nothing
    DrawButton m_Once, m_Several;
    Listening m_WhileEnabled;
    Event<UIElement_Drawable&> m_OnUnlockEvent;
    Event<UIElement_Drawable&, const Offer&> m_OnDrawEvent;
};

} // namespace game
