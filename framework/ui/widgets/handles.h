// Handles are what screens listen to, beside a button, slider, toggle or text field: plain events, with and without the
// sender. A handle sits on the widget's own object, and is silent while it is disabled.
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/ui/controls.h"
#include "framework/core/namespace.h"

namespace framework {

// The control on the handle's object, found when it is first needed.
template <class T>
class Handled {
public:
    T* Find(const Component& i_Handle) const {
        if (!m_Control) m_Control = i_Handle.GetComponent<T>();
        return m_Control.get();
    }

private:
    mutable Ref<T> m_Control;
};

class ZoNGUIButtonHandle : public Component {
public:
    PushButton* handledButton() const { return m_Button.Find(*this); }
    int state() const { return handledButton() ? int(handledButton()->look()) : 0; } // normal, hover, pressed, disabled
    bool isEnabled() const { return handledButton() && handledButton()->IsEnabled(); }
    void SetIsEnabled(bool i_bEnabled);
    void Rest() { // a second click was not meant for what it does now
        if (PushButton* button = handledButton()) button->Rest();
    }

    EventPort<>& onClickEvent() { return m_OnClickEvent.port(); }
    EventPort<ZoNGUIButtonHandle&>& onClickWithSenderEvent() { return m_OnClickWithSenderEvent.port(); }
    EventPort<bool>& onStateChangedEvent() { return m_OnStateChangedEvent.port(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    Handled<PushButton> m_Button;
    Listening m_WhileEnabled;
    Event<> m_OnClickEvent;
    Event<ZoNGUIButtonHandle&> m_OnClickWithSenderEvent;
    Event<bool> m_OnStateChangedEvent;
};

class ZoNGUIInputFieldHandle : public Component {
public:
    TextField* handledInput() const { return m_Input.Find(*this); }
    std::string value() const { return handledInput() ? handledInput()->text() : std::string(); }

    EventPort<>& onChangeEvent() { return m_OnChangeEvent.port(); }
    EventPort<>& onSubmitEvent() { return m_OnSubmitEvent.port(); }
    EventPort<ZoNGUIInputFieldHandle&>& onChangeWithSenderEvent() { return m_OnChangeWithSenderEvent.port(); }
    EventPort<ZoNGUIInputFieldHandle&>& onSubmitWithSenderEvent() { return m_OnSubmitWithSenderEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnChange();
    void OnSubmit();
    Handled<TextField> m_Input;
    Ref<ZoNGUIButtonHandle>
        m_Button; // that takes what is typed: while it cannot, the return key leaves the cursor there
    Listening m_WhileEnabled;
    Event<> m_OnChangeEvent, m_OnSubmitEvent;
    Event<ZoNGUIInputFieldHandle&> m_OnChangeWithSenderEvent, m_OnSubmitWithSenderEvent;
};

// A slider with a range, a label that shows the value, and buttons for steps.
class ZoNGUISliderHandle : public Component {
public:
    SlideBar* handledSlider() const { return m_Slider.Find(*this); }
    float normalizedValue() const { return handledSlider() ? handledSlider()->value() : 0; }
    float floatValue() const;
    int intValue() const;
    void SetNormalizedValue(float i_Value, bool i_bNotify);
    void SetValue(float i_Value, bool i_bNotify);

    EventPort<float>& onValueChangedEvent() { return m_OnValueChangedEvent.port(); }
    EventPort<float>& onNormalizedValueChangedEvent() { return m_OnNormalizedValueChangedEvent.port(); }
    EventPort<ZoNGUISliderHandle&, float>& onValueChangedWithSenderEvent() {
        return m_OnValueChangedWithSenderEvent.port();
    }
    EventPort<ZoNGUISliderHandle&, float>& onNormalizedValueChangedWithSenderEvent() {
        return m_OnNormalizedValueChangedWithSenderEvent.port();
    }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    void OnChange();
    void StepBack() { Step(-1); }
    void StepForward() { Step(1); }
    void Step(float i_Direction);
    void UpdateLabel();
    float m_MinValue = 0, m_MaxValue = 1, m_Step = 0.05f;
    Ref<TextLabel> m_Label;
    int32_t m_DecimalCount = 0;
    std::string m_LabelSuffix;
    Ref<PushButton> m_ButtonDecrease, m_ButtonIncrease;
    bool m_AdjustThumb = false; // the track ends half a thumb earlier
    Ref<Visual> m_Thumb, m_Area;
    Handled<SlideBar> m_Slider;
    Listening m_WhileEnabled;
    Event<float> m_OnValueChangedEvent, m_OnNormalizedValueChangedEvent;
    Event<ZoNGUISliderHandle&, float> m_OnValueChangedWithSenderEvent, m_OnNormalizedValueChangedWithSenderEvent;
};

// A toggle, whose label takes the colour of the toggle's sprite while it is on.
class ZoNGUIToggleHandle : public Component {
public:
    CheckBox* handledToggle() const { return m_Toggle.Find(*this); }
    EventPort<bool>& onChangeEvent() { return m_OnChangeEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnChange();
    Handled<CheckBox> m_Toggle;
    Ref<TextLabel> m_Label;
    Color m_LabelColor;
    Listening m_WhileEnabled;
    Event<bool> m_OnChangeEvent;
};

// A button elsewhere that turns the toggle of this object over.
class ZoNGUIToggleTrigger : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    Listening m_WhileEnabled;
    Ref<ZoNGUIButtonHandle> m_Button;
    Handled<CheckBox> m_Toggle;
};

// A sound for every click of the button on its object: heard also when the click closes the button's own screen, and not
// while the button cannot be used.
class ZoNGUIButtonSFX : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    Ref<AudioClip> m_Clip;
    float m_VolumeScale = 1;
};

// Plays a sound for each click on what is no button.
class ZoNGUIClickSFX : public Component, public PointerHandler {
public:
    void OnClick() override;
    void Visit(Fields& v) override;

private:
    Ref<AudioClip> m_Clip;
    float m_VolumeScale = 1;
};

} // namespace framework
