// Controls are the widgets that the hand works: buttons, toggles, bars, sliders and text fields.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"

#include <string>

namespace engine {

class PushButton : public Component, public PointerHandler {
public:
    enum class Look : int32_t { Normal, Hover, Pressed, Disabled };
    ENUM_NAMES_FRIEND(Look)
    Ref<Visual> target; // its colour shows the look; none: the own visual
    Color normal, hover{1, 1, 1}, pressed{0.82f, 0.82f, 0.82f}, disabled{0.5f, 0.5f, 0.5f, 0.7f};
    float blend = 0.12f;
    Ref<Box> words; // fade to this share while the button cannot be used
    float disabledWords = 1;
    Ref<Visual> sign; // loses its colour then
    Color disabledSign{0.5f, 0.5f, 0.5f};
    EventList onClick;

    bool IsEnabled() const { return m_bUsable; }
    void SetUsable(bool i_bUsable); // unusable: shows so, and takes no clicks
    // To be called when a click begins to do something else, as when the button costs more now or has taken another one's
    // place. The second half of a double click was meant for what was there before, so for a moment none counts.
    void Rest() { m_RestLeft = c_DoubleClick; }
    void SetLook(Look i_Look, bool i_bAtOnce = false);
    Look look() const { return m_Look; }

    void OnPress(bool i_bDown) override;
    void OnHover(bool i_bOver) override;
    void OnClick() override;
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_bOver = false; }
    void OnUpdate() override;

private:
    Color Wanted() const;
    static constexpr float c_DoubleClick = 0.5f; // s
    float m_RestLeft = 0;                        // s; runs only while the button is there to be seen
    bool m_bUsable = true, m_bOver = false, m_bSignGrey = false;
    Look m_Look = Look::Normal;
    Color m_SignColor;
};

class CheckBox : public Component, public PointerHandler {
public:
    int32_t group = 0; // of one group only one is on; 0: none
    bool bCanBeNone = false;
    Ref<Visual> activeSprite; // seen while it is on
    EventList onChange;

    bool value() const { return m_bValue; }
    void Set(bool i_bValue, bool i_bNotify = true); // raises only on a real change
    void StartUp();                                 // may be called early; does nothing twice
    static CheckBox* ActiveOf(int i_Group);

    void OnClick() override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnStart() override { StartUp(); }
    void OnDisabled() override;

private:
    void Show(bool i_bAtOnce);
    bool m_bValue = false, m_bStarted = false;
};

class Gauge : public Component {
public:
    enum class Direction : int32_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
    ENUM_NAMES_FRIEND(Direction)
    Direction direction = Direction::LeftToRight;
    Ref<Visual> background, foreground;
    Ref<Transform> thumb;
    int32_t steps = 0; // 0: any value
    EventList onChange;

    float value() const { return m_Value; }
    void Set(float i_Value, bool i_bNotify = true);
    float alpha() const { return m_Alpha; }
    void SetAlpha(float i_Alpha); // of all its parts
    void ForceUpdate();           // redraws now
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override { ForceUpdate(); }
    void OnStart() override { ForceUpdate(); }
    // The part of the way that is filled, and the value that a place on it stands for.
    virtual Vector2 Filled() const { return {0, m_Value}; }
    virtual float ValueOf(float i_Place) const { return i_Place; }
    float ValueAt(Vector2 i_Pixel) const;
    float m_Value = 0, m_Alpha = 1;
};

class SlideBar : public Gauge, public PointerHandler {
public:
    EventList onDragFinished;
    void OnPress(bool i_bDown) override;
    void OnDrag(Vector2) override;
};

// A bar beside scrolling contents; its foreground is as long as the part that is seen.
class ScrollBar : public SlideBar {
public:
    void SetBarSize(float i_Size);
    void SetHidden(bool i_bHidden);

protected:
    Vector2 Filled() const override { return {m_Value * (1 - m_BarSize), m_Value * (1 - m_BarSize) + m_BarSize}; }
    float ValueOf(float i_Place) const override;

private:
    float m_BarSize = 1;
};

class TextField : public Component, public PointerHandler {
public:
    Ref<TextLabel> label;
    std::string placeholder;
    int32_t limit = 0; // UTF-16 units; 0: none
    bool bMultiline = false;
    EventList onChange, onSubmit, onFocus; // the last one when it gets the focus and when it loses it

    const std::string& text() const { return m_Text; }
    void SetText(std::string i_Text); // notifies only when it differs
    bool IsFocused() const { return Pointer::selected() == &object(); }
    void Focus(bool i_bFocus);

    void OnText(const std::string& i_Text) override;
    bool TakesText() const override { return true; }
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override { Show(); }
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Show();
    std::string m_Text;
    bool m_bWasFocused = false, m_bCaret = false;
};

} // namespace engine
