// Throttle lever with the button for emergency power, and the button for the evasive roll. The flight page tells them every
// frame how things stand; they draw it, and report what the player does.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

// A button for something that runs for a while and then rests. The first row that holds decides how it looks:
//   locked          no icon, nothing to press
//   not brought     faded icon
//   running         in the colour of what runs
//   resting         seconds in place of the icon
//   ready           can be pressed when it is available, else faded
struct AbilityState {
    bool bVisible = false, bLocked = false, bCanBeActivated = false, bAvailable = false, bActive = false;
    float cooldown = 0; // s
    bool operator==(const AbilityState&) const = default;
};

class UIElement_AbilityButton : public Component, protected UIBinder {
public:
    void SetState(const AbilityState& i_State);
    const AbilityState& state() const { return m_State; }
    bool CanBePressed() const;
    auto& onRequested() { return m_OnRequested.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnClick() { m_OnRequested.Raise(); }
    void Refresh();
    Ref<Visual> m_Root, m_Background, m_Icon;
    Ref<TextLabel> m_Label;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TouchArea> m_Collider;
    Ref<SceneObject> m_LockedLayout, m_UnlockedLayout;
    float m_AlphaDefault = 1, m_AlphaDisabled = 0.65f;
    Color m_ColorDefault, m_ColorActive{0, 1, 0}, m_ColorCooldown{1, 235 / 255.f, 4 / 255.f};
    AbilityState m_State;
    Event<> m_OnRequested;
};

class UIElement_Roll : public UIElement_AbilityButton {};

class UIElement_Throttle : public Component, protected UIBinder {
public:
    void SetThrottleValue(float i_Value);     // moves the lever, which tells when it did
    void SetWep(const AbilityState& i_State); // while it runs the lever is fixed
    auto& onThrottleValueChanged() { return m_OnThrottleValueChanged.port(); }
    auto& onWepRequested() { return m_OnWepRequested.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnSlider(float i_Value);
    void OnWep() { m_OnWepRequested.Raise(); }
    void Refresh();
    Ref<ZoNGUISliderHandle> m_ThrottleSlider;
    Ref<TouchArea> m_ThrottleSliderCollider;
    Ref<Visual> m_ThrottleSliderBackground;
    Ref<TextLabel> m_ThrottleLabel;
    Ref<UIElement_AbilityButton> m_WepButton;
    Color m_ThrottleColorDefault, m_ThrottleColorActive{0, 1, 0};
    float m_Throttle = 1;
    std::string m_WepText;
    Event<float> m_OnThrottleValueChanged;
    Event<> m_OnWepRequested;
};

} // namespace game
