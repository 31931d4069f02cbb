// This is the base of the menu's widgets. A widget shows a value of its nested type Data; every part of it may be
// absent from its template, and then nothing happens:
//
//   void UIElement_Rank::UpdateUI() {
//       Bind(m_NameLabel, m_Data.name());
//       BindActive(m_NewBadge, m_Data.bNew());
//       Bind(m_Switch, "layout", m_Data.bEmpty() ? "empty" : "default");
//   }
#pragma once

#include "engine/ui/glide.h"
#include "engine/ui/layout.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/palette.h"
#include "framework/ui/widgets/ui_switch.h"

namespace framework {

// Used here only through pointers and references, so declarations are enough; the source file
// includes the full types.
class UIElement_DynamicSprite;
struct AssetRef;
struct DynamicSprite;

// Picks the setter by the type of the target. The overloads are static and keep nothing, so a
// value is shown once per call and has to be bound again when it changes. A class that declares a
// Bind of its own hides all of these.
struct UIBinder {
    static void BindActive(SceneObject* i_Object, bool i_bActive);
    // Switches the whole object of the component, and with it everything else on that object.
    static void BindActive(Component* i_Component, bool i_bActive) {
        BindActive(i_Component ? &i_Component->object() : nullptr, i_bActive);
    }
    static void Bind(TextLabel* i_Label, const std::string& i_Text);
    static void Bind(SpriteImage* i_Graphic, Sprite* i_Sprite);
    static void Bind(UIElement_DynamicSprite* i_Element, const AssetRef& i_Asset);
    static void Bind(UIElement_DynamicSprite* i_Element, const DynamicSprite& i_DynamicSprite);
    static void Bind(Visual* i_Widget, const Color& i_Color);
    static void Bind(Gauge* i_ProgressBar, float i_Value);
    static void Bind(UISwitchController* i_SwitchController, std::string_view i_LayerId,
                     const UISwitchState& i_StateId);

    // Unwraps the Ref and calls again with the plain pointer, so that the overloads above decide.
    // The check for null is left to them.
    template <class T, class... A>
    static void Bind(const Ref<T>& i_Target, const A&... args) {
        Bind(i_Target.get(), args...);
    }
    // Only colours can be bound to a whole list; a list with a text or a sprite does not compile.
    // Empty entries are skipped.
    template <class T>
    static void Bind(const std::vector<Ref<T>>& i_Widgets, const Color& i_Color) {
        for (const auto& widget : i_Widgets) Bind(widget, i_Color);
    }
    // T may be SceneObject or a component; the pointer picks the matching overload.
    template <class T>
    static void BindActive(const Ref<T>& i_Target, bool i_bActive) {
        BindActive(i_Target.get(), i_bActive);
    }
    template <class T>
    static void BindActive(const std::vector<Ref<T>>& i_Targets, bool i_bActive) {
        for (const auto& target : i_Targets) BindActive(target, i_bActive);
    }
};

// UIBinder is a protected base: widgets call Bind without a prefix, but nobody outside can call it
// through a widget.
class UIElementBase : public Component, protected UIBinder {
protected:
    static bool ShouldShowDebug(); // in test builds only
    // Takes whatever has a Reposition(), so tables and grids need no common base.
    template <class L>
    static void Reposition(const Ref<L>& i_Layout) { // table or grid
        if (i_Layout) i_Layout->Reposition();
    }
    static void ResetPosition(const Ref<ScrollArea>& i_ScrollView) {
        if (i_ScrollView) i_ScrollView->ResetPosition();
    }
    static void ExecuteEnvelop(const Ref<FitToContent>& i_EnvelopContent) {
        if (i_EnvelopContent) i_EnvelopContent->Execute();
    }
};

// --- a lock over a widget ---

class UIElement_WidgetOverlay_Lock : public Component {
public:
    void SetLocked(bool i_bValue);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void UpdateLockerSize();
    // Holds the listening to the area's size from OnEnabled to OnDisabled. Without the Stop there,
    // each time it is shown could add another listener.
    Listening m_WhileEnabled;
    Ref<UISwitchController> m_SwitchController; // layer "default": "locked", "unlocked"
    Ref<Visual> m_LockerArea, m_LockerWidget;
    // Upper limit for the side of the locker, in the units of Visual::width(); a smaller area wins
    // over it.
    int32_t m_MaxSize = 64;
};
// Widgets speak to the overlay and need not know whether their template has a lock; without one,
// SetLocked does nothing.
class UIElement_WidgetOverlay : public Component {
public:
    void SetLocked(bool i_bValue);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_WidgetOverlay_Lock> m_Lock;
};

// --- buttons ---

class UIElement_Button : public UIElementBase {
public:
    // Listeners get the port, while the event itself stays private and is raised from OnClick.
    EventPort<>& onClickEvent() { return m_OnClickEvent.port(); }
    EventPort<bool>& onStateChangedEvent() { return m_OnStateChangedEvent.port(); }
    // Null where the template has no button.
    ZoNGUIButtonHandle* handle() const { return m_Button.get(); }
    // Also false when there is no handle, so false does not prove that there is a disabled button.
    bool isEnabled() const { return m_Button && m_Button->isEnabled(); }
    void SetIsEnabled(bool i_bValue);
    const std::string& enabledState() const { return m_EnabledState; } // of its palettes
    const std::string& disabledState() const { return m_DisabledState; }
    void SetEnabledState(const std::string& i_StateId);
    void SetDisabledState(const std::string& i_StateId);
    void SetLocked(bool i_bValue);
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick() { m_OnClickEvent.Raise(); }
    void OnStateChanged(bool i_bEnabled) { m_OnStateChangedEvent.Raise(i_bEnabled); }
    // Only shows the state. Remembering it is up to the setters, which is why SetIsEnabled can go
    // back and forth between the two.
    void Apply(const std::string& i_State);
    Listening m_WhileEnabled;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UIElement_PaletteHandler> m_PaletteHandler;
    Ref<UIElement_WidgetOverlay> m_Overlay;
    // Only the disabled state is a field of the template; the enabled one is taken from the
    // palette in OnCreated.
    std::string m_EnabledState, m_DisabledState;
    Event<> m_OnClickEvent;
    Event<bool> m_OnStateChangedEvent;
};

// Not a UIElement_Button but a component of its own: it fills the icon and the texts, and leaves
// clicks to the handles it gives out.
class UIElement_Button_IconLabel : public Component {
public:
    PushButton* uiButton() const { return m_UiButton.Find(*this); }
    ZoNGUIButtonHandle* zoButton() const { return m_ZoButton.Find(*this); }
    int labelCount() const { return int(m_Labels.size()); }
    void SetIcon(Sprite* i_Sprite);
    void SetLabel(int i_Index, const std::string& i_Text);
    void Visit(Fields& v) override;

private:
    // Neither of these two is visited as a field; they are found starting from this component when
    // somebody asks.
    Handled<PushButton> m_UiButton;
    Handled<ZoNGUIButtonHandle> m_ZoButton;
    Ref<FlowTable> m_Table;
    Ref<SpriteImage> m_Icon;
    // The position in the list is the index for SetLabel. An empty entry still counts in
    // labelCount(), so the labels behind it keep their numbers.
    std::vector<Ref<TextLabel>> m_Labels;
};

} // namespace framework
