/*
 * Carries what an engine control reports on to screens. Each handle looks its control up on its
 * own object, subscribes through m_WhileEnabled in OnEnabled and lets go in OnDisabled; in
 * between, its private callbacks raise the handle's own events. For sliders the control holds only
 * a normalized value, and the handle maps it to the range, writes the label and turns the step
 * buttons into new normalized values. ZoNGUIToggleTrigger hears a button handle rather than the
 * button, so it falls silent together with that handle. The two sound classes play their clip
 * straight from the click.
 */
#include "framework/ui/widgets/handles.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/player_culture.h"
#include "framework/audio/sfx_player.h"
#include "framework/core/math_library.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

// --- button ---

void ZoNGUIButtonHandle::OnEnabled() {
    // Without a PushButton on the object nothing is hooked up, and the handle stays mute instead
    // of failing.
    if (PushButton* button = handledButton())
        m_WhileEnabled.To(button->onClick.port(), this, &ZoNGUIButtonHandle::OnClick);
}
void ZoNGUIButtonHandle::OnClick() {
    m_OnClickEvent.Raise();
    m_OnClickWithSenderEvent.Raise(*this);
}
void ZoNGUIButtonHandle::SetIsEnabled(bool i_bEnabled) {
    PushButton* button = handledButton();
    if (!button) return;
    // Read before SetUsable, since afterwards the old state is gone. Asking for the state the
    // button already has raises no event.
    bool before = button->IsEnabled();
    button->SetUsable(i_bEnabled);
    if (before != i_bEnabled) m_OnStateChangedEvent.Raise(i_bEnabled);
}

// --- text field ---

void ZoNGUIInputFieldHandle::Visit(Fields& v) {
    v("button", m_Button);
}
void ZoNGUIInputFieldHandle::OnEnabled() {
    if (TextField* input = handledInput()) {
        m_WhileEnabled.To(input->onChange.port(), this, &ZoNGUIInputFieldHandle::OnChange);
        m_WhileEnabled.To(input->onSubmit.port(), this, &ZoNGUIInputFieldHandle::OnSubmit);
    }
}
void ZoNGUIInputFieldHandle::OnChange() {
    m_OnChangeEvent.Raise();
    m_OnChangeWithSenderEvent.Raise(*this);
}
void ZoNGUIInputFieldHandle::OnSubmit() {
    m_OnSubmitEvent.Raise();
    m_OnSubmitWithSenderEvent.Raise(*this);
    // Runs after the listeners, so a button that one of them has just disabled counts as disabled
    // here, and the field gets the focus back.
    if (m_Button && !m_Button->isEnabled() && handledInput()) handledInput()->Focus(true);
}

// --- slider ---

void ZoNGUISliderHandle::Visit(Fields& v) {
    v("min", m_MinValue);
    v("max", m_MaxValue);
    v("step", m_Step);
    v("label", m_Label);
    v("decimals", m_DecimalCount);
    v("suffix", m_LabelSuffix);
    v("decrease", m_ButtonDecrease);
    v("increase", m_ButtonIncrease);
    v("adjustThumb", m_AdjustThumb);
    v("thumb", m_Thumb);
    v("area", m_Area);
}
void ZoNGUISliderHandle::OnEnabled() {
    if (SlideBar* slider = handledSlider())
        m_WhileEnabled.To(slider->onChange.port(), this, &ZoNGUISliderHandle::OnChange);
    if (m_ButtonDecrease) m_WhileEnabled.To(m_ButtonDecrease->onClick.port(), this, &ZoNGUISliderHandle::StepBack);
    if (m_ButtonIncrease) m_WhileEnabled.To(m_ButtonIncrease->onClick.port(), this, &ZoNGUISliderHandle::StepForward);
    UpdateLabel();
}
// Linear from min to max: with 10 to 20, a normalized 0.25 gives 12.5. The clamp keeps the result
// inside the range even if the control reports something beyond 0 to 1.
float ZoNGUISliderHandle::floatValue() const {
    return m_MinValue + (m_MaxValue - m_MinValue) * Clamp01(normalizedValue());
}
int ZoNGUISliderHandle::intValue() const {
    // Halves go to the even neighbour: 12.5 becomes 12, 13.5 becomes 14.
    return int(RoundHalfEven(floatValue()));
}
void ZoNGUISliderHandle::SetNormalizedValue(float i_Value, bool i_bNotify) {
    if (SlideBar* slider = handledSlider()) slider->Set(i_Value, i_bNotify);
}
void ZoNGUISliderHandle::SetValue(float i_Value, bool i_bNotify) {
    SetNormalizedValue(ZoMath::GetClampedPercentage(i_Value, m_MinValue, m_MaxValue), i_bNotify);
}
void ZoNGUISliderHandle::Step(float i_Direction) {
    // m_Step is in units of the range, so it is divided by the range's length: a step of 10 on 0
    // to 200 moves the control by 0.05. The floor of 0.01 avoids dividing by zero when min and max
    // are equal.
    SetNormalizedValue(normalizedValue() + i_Direction * m_Step / std::max(m_MaxValue - m_MinValue, 0.01f), true);
}
void ZoNGUISliderHandle::UpdateLabel() {
    if (!m_Label) return;
    const PlayerCulture& culture = PlayerCulture::Current();
    // Below one decimal the rounded integer is shown; otherwise 2 decimals, say, ask for the
    // format F2. Only OnEnabled and OnChange lead here, so a change the control does not report
    // leaves the old label standing.
    m_Label->SetText((m_DecimalCount < 1 ? culture.Number(intValue())
                                         : culture.Number(floatValue(), "F" + std::to_string(m_DecimalCount))) +
                     m_LabelSuffix);
}
void ZoNGUISliderHandle::OnChange() {
    // The label comes first, so listeners already find it up to date. The value is read afresh for
    // each event: if a listener moves the slider, the later events carry the new value.
    UpdateLabel();
    m_OnValueChangedEvent.Raise(floatValue());
    m_OnNormalizedValueChangedEvent.Raise(normalizedValue());
    m_OnValueChangedWithSenderEvent.Raise(*this, floatValue());
    m_OnNormalizedValueChangedWithSenderEvent.Raise(*this, normalizedValue());
}
void ZoNGUISliderHandle::OnUpdate() {
    SlideBar* slider = handledSlider();
    if (!m_AdjustThumb || !m_Thumb || !m_Area || !slider) return;
    bool bDown =
        slider->direction == Gauge::Direction::BottomToTop || slider->direction == Gauge::Direction::TopToBottom;
    // Half the thumb along the direction of travel, in whole units: a thumb 31 wide gives 15, so
    // the area starts 15 after its left anchor and ends 15 before its right one.
    int half = (bDown ? m_Thumb->height() : m_Thumb->width()) / 2;
    Anchor &from = bDown ? m_Area->bottomAnchor : m_Area->leftAnchor,
           &to = bDown ? m_Area->topAnchor : m_Area->rightAnchor;
    // This runs every frame; the anchors are rebuilt only when the thumb's size or the direction
    // has changed them.
    if (from.absolute == half && to.absolute == -half) return;
    from.absolute = half;
    to.absolute = -half;
    UIRectExtension::UpdateHierarchyAnchors(m_Area.get(), false);
    slider->ForceUpdate();
}

// --- toggle ---

void ZoNGUIToggleHandle::Visit(Fields& v) {
    v("label", m_Label);
}
void ZoNGUIToggleHandle::OnCreated() {
    // Kept from before the first change, because OnChange overwrites the label's colour and needs
    // this one to go back to.
    if (m_Label) m_LabelColor = m_Label->color();
}
void ZoNGUIToggleHandle::OnEnabled() {
    if (CheckBox* toggle = handledToggle())
        m_WhileEnabled.To(toggle->onChange.port(), this, &ZoNGUIToggleHandle::OnChange);
}
void ZoNGUIToggleHandle::OnChange() {
    CheckBox* toggle = handledToggle();
    bool bOn = toggle && toggle->value();
    if (m_Label && !bOn) m_Label->SetColor(m_LabelColor);
    if (m_Label && bOn && toggle->activeSprite)
        m_Label->SetColor(toggle->activeSprite->color().WithAlpha(1)); // it may still be fading in
    m_OnChangeEvent.Raise(bOn);
}

void ZoNGUIToggleTrigger::Visit(Fields& v) {
    v("button", m_Button);
}
void ZoNGUIToggleTrigger::OnEnabled() {
    // Goes through the handle's event, so the trigger gets its clicks only while that handle is
    // itself listening.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &ZoNGUIToggleTrigger::OnClick);
}
void ZoNGUIToggleTrigger::OnClick() {
    if (CheckBox* toggle = m_Toggle.Find(*this)) toggle->Set(!toggle->value());
}

void ZoNGUIButtonSFX::Visit(Fields& v) {
    v("clip", m_Clip);
    v("volume", m_VolumeScale);
}
void ZoNGUIButtonSFX::OnCreated() { // before anybody listens who might close the screen
    // Added once at creation and not through a Listening, so disabling this component does not
    // unsubscribe it.
    if (auto* button = GetComponent<PushButton>())
        button->onClick.Add(Callback<>(this, [this] { ZoSFXPlayer::PlayMain(m_Clip.get(), m_VolumeScale); }));
}
void ZoNGUIClickSFX::Visit(Fields& v) {
    v("clip", m_Clip);
    v("volume", m_VolumeScale);
}
void ZoNGUIClickSFX::OnClick() {
    ZoSFXPlayer::PlayMain(m_Clip.get(), m_VolumeScale);
}

} // namespace framework

// Explicit instantiations have to stand in a namespace that encloses the template, hence out here,
// after framework is closed.
template struct engine::Class<framework::ZoNGUIButtonHandle>;
template struct engine::Class<framework::ZoNGUIInputFieldHandle>;
template struct engine::Class<framework::ZoNGUISliderHandle>;
template struct engine::Class<framework::ZoNGUIToggleHandle>;
template struct engine::Class<framework::ZoNGUIToggleTrigger>;
template struct engine::Class<framework::ZoNGUIButtonSFX>;
template struct engine::Class<framework::ZoNGUIClickSFX>;
