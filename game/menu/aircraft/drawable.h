// This widget shows something that can be drawn again and again: a skill or a trait. It has its sign, what it does and
// for whom, its value on the wheel, and what one can do with it now. The same widget stands beside the tree, beside the
// line of traits, and in the list of all that can get better.
#pragma once

#include "engine/ui/image.h"
#include "game/menu/aircraft/value_wheel.h"
#include "game/records/prices.h"

namespace game {

class UIElement_Drawable : public UIElementBase {
public:
    enum class State : int32_t { Locked, Open, Dear, Unlocked, Best }; // Dear: it could be unlocked if one could pay
    struct Offer {
        int index = -1; // among the prices; -1: a free one
        int quantity = 0;
        Price price; // of all of them; none: it is free
        bool bAlternative = false;
        int freeLeft = 0; // draws that cost nothing
        int discount = 0; // in percent, against single draws
    };
    struct Data {
        std::string id, icon, name, about, whom, note; // the note: why it is locked, or what a draw brings
        State state = State::Locked;
        ValueLadder ladder; // in percent
        float held = 0;
        Price unlockPrice;              // none: it is free
        std::optional<Offer> offers[2]; // one draw, and several at once
    };
    void SetData(Data i_Data);
    const Data& data() const { return m_Data; }
    bool IsTurning() const { return m_Wheel && m_Wheel->IsTurning(); } // whoever shows the value elsewhere waits for it
    void ShowDraw(const std::vector<float>& i_Values); // in percent; what is better is the player's already
    EventPort<UIElement_Drawable&>& onUnlockEvent() { return m_OnUnlockEvent.port(); }
    EventPort<UIElement_Drawable&, const Offer&>& onDrawEvent() { return m_OnDrawEvent.port(); }
    void Visit(Fields& v) override;

    static std::string Odds(); // what a draw brings, in words and from its numbers

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    struct DrawButton {
        Ref<ZoNGUIButtonHandle> button;
        Ref<TextLabel> count, price;
        Ref<AtlasImage> sign;
        void Visit(Fields& v);
    };
    void UpdateUI();
    void ShowPrices();
    Data m_Data;
    Ref<AtlasImage> m_Icon, m_UnlockSign;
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
