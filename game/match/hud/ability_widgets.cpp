/*
 * Draws the ability button and the throttle lever from the state they are given, and passes on
 * what the player does as events. A new AbilityState goes through SetState, which redraws only on
 * a change; a click comes back as a request and changes no state here. The throttle holds such a
 * button for emergency power and reads that button's state to choose its own colour, its text and
 * whether the lever can be touched. Both subscribe to their controls while enabled and let go when
 * disabled.
 */
#include "game/match/hud/ability_widgets.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/measures.h"

namespace game {

// --- a button that rests ---

void UIElement_AbilityButton::Visit(Fields& v) {
    v("root", m_Root);
    v("background", m_Background);
    v("icon", m_Icon);
    v("label", m_Label);
    v("button", m_Button);
    v("touchArea", m_Collider);
    v("locked", m_LockedLayout);
    v("unlocked", m_UnlockedLayout);
    v("alpha", m_AlphaDefault);
    v("alphaDisabled", m_AlphaDisabled);
    v("color", m_ColorDefault);
    v("colorActive", m_ColorActive);
    v("colorCooldown", m_ColorCooldown);
}
void UIElement_AbilityButton::OnEnabled() {
    if (m_Button) m_Button->onClickEvent().Subscribe(this, &UIElement_AbilityButton::OnClick);
    // Draws even if SetState was never called: the default state is not visible, so the root
    // starts hidden.
    Refresh();
}
void UIElement_AbilityButton::OnDisabled() {
    if (m_Button) m_Button->onClickEvent().Unsubscribe(this, &UIElement_AbilityButton::OnClick);
}
void UIElement_AbilityButton::SetState(const AbilityState& i_State) {
    // exchange stores the new state and returns the old one for the comparison, so being told the
    // same thing every frame costs no redraw.
    if (std::exchange(m_State, i_State) != i_State) Refresh();
}
bool UIElement_AbilityButton::CanBePressed() const {
    return m_State.bVisible && !m_State.bLocked && m_State.bCanBeActivated && !m_State.bActive &&
           m_State.cooldown <= 0 && m_State.bAvailable;
}
void UIElement_AbilityButton::Refresh() {
    const AbilityState& s = m_State;
    BindActive(m_Root, s.bVisible);
    BindActive(m_LockedLayout, s.bLocked);
    BindActive(m_UnlockedLayout, !s.bLocked);
    // These flags exclude each other in the order of the table at AbilityState: hidden or locked
    // comes first, then running, then resting. An ability that was not brought neither runs nor
    // rests, whatever its cooldown says.
    bool bHidden = !s.bVisible || s.bLocked, bRuns = s.bCanBeActivated && s.bActive,
         bRests = s.bCanBeActivated && !s.bActive && s.cooldown > 0;
    // Faded means shown and unlocked, but either not brought, or ready to go and not available. A
    // running or resting button keeps its full alpha.
    bool bFaded = !bHidden && (!s.bCanBeActivated || (!bRuns && !bRests && !s.bAvailable));
    if (m_Root) m_Root->SetAlpha(bFaded ? m_AlphaDisabled : m_AlphaDefault);
    // Only the hue comes from the chosen colour; the background keeps the alpha it has.
    if (m_Background)
        m_Background->SetColor((bHidden  ? m_ColorDefault
                                : bRuns  ? m_ColorActive
                                : bRests ? m_ColorCooldown
                                         : m_ColorDefault)
                                   .WithAlpha(m_Background->color().a));
    BindActive(m_Icon, !bHidden && !bRests);
    Bind(m_Label, !bHidden && bRests ? Format("{0:F0} s", s.cooldown) : std::string());
    // Presses are held back here, by the touch area; OnClick raises its event without asking
    // again.
    if (m_Collider) m_Collider->SetEnabled(CanBePressed());
}

// --- throttle ---

void UIElement_Throttle::Visit(Fields& v) {
    v("slider", m_ThrottleSlider);
    v("sliderArea", m_ThrottleSliderCollider);
    v("sliderBackground", m_ThrottleSliderBackground);
    v("label", m_ThrottleLabel);
    v("wep", m_WepButton);
    v("color", m_ThrottleColorDefault);
    v("colorActive", m_ThrottleColorActive);
}
void UIElement_Throttle::OnCreated() {
    m_WepText = QLocalization::Get("hud_input_wep_active");
}
void UIElement_Throttle::OnEnabled() {
    if (m_ThrottleSlider)
        m_ThrottleSlider->onNormalizedValueChangedEvent().Subscribe(this, &UIElement_Throttle::OnSlider);
    if (m_WepButton) m_WepButton->onRequested().Subscribe(this, &UIElement_Throttle::OnWep);
    Refresh();
}
void UIElement_Throttle::OnDisabled() {
    if (m_ThrottleSlider)
        m_ThrottleSlider->onNormalizedValueChangedEvent().Unsubscribe(this, &UIElement_Throttle::OnSlider);
    if (m_WepButton) m_WepButton->onRequested().Unsubscribe(this, &UIElement_Throttle::OnWep);
}
// With a slider in place the value goes to it, and m_Throttle follows through OnSlider when the
// slider reports. Without one the value is clamped and handed to OnSlider directly, if it is new:
// 1.2 at the start becomes 1, equals m_Throttle and raises nothing.
void UIElement_Throttle::SetThrottleValue(float i_Value) {
    if (m_ThrottleSlider && m_ThrottleSlider->handledSlider())
        m_ThrottleSlider->SetNormalizedValue(i_Value, true);
    else if (float value = Clamp01(i_Value); value != m_Throttle)
        OnSlider(value);
}
void UIElement_Throttle::OnSlider(float i_Value) {
    m_Throttle = i_Value;
    // Redrawn before the event, so a listener finds the label already up to date.
    Refresh();
    m_OnThrottleValueChanged.Raise(i_Value);
}
void UIElement_Throttle::SetWep(const AbilityState& i_State) {
    if (!m_WepButton || m_WepButton->state() == i_State) return;
    m_WepButton->SetState(i_State);
    Refresh();
}
void UIElement_Throttle::Refresh() {
    // Without a button the default state stands in, which is not active, so the lever looks and
    // works as usual.
    const AbilityState wep = m_WepButton ? m_WepButton->state() : AbilityState();
    Bind(m_ThrottleSliderBackground, wep.bActive ? m_ThrottleColorActive : m_ThrottleColorDefault);
    Bind(m_ThrottleLabel,
         wep.bActive ? m_WepText : UnitConversionUtils::WithPercentSign(Format("{0:F0}", m_Throttle * 100)));
    // The lever is fixed only while emergency power is visible, unlocked, brought and active all
    // at once.
    if (m_ThrottleSliderCollider)
        m_ThrottleSliderCollider->SetEnabled(!(wep.bVisible && !wep.bLocked && wep.bCanBeActivated && wep.bActive));
}

} // namespace game

template struct engine::Class<game::UIElement_AbilityButton>;
template struct engine::Class<game::UIElement_Roll>;
template struct engine::Class<game::UIElement_Throttle>;
