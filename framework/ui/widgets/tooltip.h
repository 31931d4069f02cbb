// A bubble beside something on the screen: a line about it, and buttons where there is something to do. There is one at a
// time. It points at its target, keeps inside the screen, and goes with time, with a press anywhere else, when a screen
// opens above it, or with its target.
//
//   TooltipUtility::ShowTooltip(&lock, QLocalization::Get("needs_level_5"), TooltipPosition::Right, 0, false);
#pragma once

#include "engine/ui/layout.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/ui_pools.h"
#include "framework/ui/widgets/ui_switch.h"

#include <functional>

namespace engine {
class TextLabel;
}

namespace framework {

// One row. Its type is also the name of the look that shows it.
class TooltipElementConfiguration {
public:
    using Action = std::function<void()>;
    TooltipElementConfiguration() = default;
    TooltipElementConfiguration(std::string i_Text, std::string i_Type, Action i_OnClickAction)
        : m_Text(std::move(i_Text)), m_Type(std::move(i_Type)), m_OnClickAction(std::move(i_OnClickAction)) {}
    static TooltipElementConfiguration Label(std::string i_Text) { return {std::move(i_Text), "label", nullptr}; }
    static TooltipElementConfiguration PowerUp(std::string i_Text, Action i_Action) {
        return {std::move(i_Text), "btPowerUp", std::move(i_Action)};
    }
    static TooltipElementConfiguration RedButton(std::string i_Text, Action i_Action) {
        return {std::move(i_Text), "btRed", std::move(i_Action)};
    }
    static TooltipElementConfiguration GreenButton(std::string i_Text, Action i_Action) {
        return {std::move(i_Text), "btGreen", std::move(i_Action)};
    }
    static TooltipElementConfiguration BlueButton(std::string i_Text, Action i_Action) {
        return {std::move(i_Text), "btBlue", std::move(i_Action)};
    }
    static TooltipElementConfiguration LockButton(std::string i_Text, Action i_Action) {
        return {std::move(i_Text), "btLock", std::move(i_Action)};
    }
    const std::string& text() const { return m_Text; }
    const std::string& type() const { return m_Type; }
    const Action& onClickAction() const { return m_OnClickAction; }
    bool HasText() const { return !m_Text.empty(); }

private:
    std::string m_Text, m_Type;
    Action m_OnClickAction;
};
using TooltipElementsConfiguration = std::vector<TooltipElementConfiguration>; // from top to bottom

// Where a tooltip stands, seen from its target.
enum class TooltipPosition : int32_t { Left, Right, Bottom, Top };
ENUM_NAMES(TooltipPosition)

struct TooltipArgs {
    Vector3 targetPosition; // in the world
    TooltipElementsConfiguration elementsConfiguration;
    TooltipPosition toTargetRelativePosition = TooltipPosition::Top;
};

// Stands on a target, and says which point of it is meant where that is not the middle.
class UITooltipPosition : public Component {
public:
    Vector3 tooltipPosition() const {
        return m_TooltipTransformPosition ? m_TooltipTransformPosition->position() : transform().position();
    }
    void Visit(Fields& v) override;

private:
    Ref<Transform> m_TooltipTransformPosition;
};

// --- a row ---

class UIElement_TooltipElementLayout_Button
    : public Component { // a line or a button; a row has one for each of its looks
public:
    void ConfigureElement(const TooltipElementConfiguration& i_Configuration);
    void SetButtonText(const std::string& i_Text);
    void SetButtonAction(std::function<void()> i_Action) { m_ConfigAction = std::move(i_Action); }
    bool ValidateCameraClick(const SceneObject* i_Object, bool i_bPressed) const;
    auto& onButtonAction() { return m_ButtonAction.port(); }
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    Listening m_WhileEnabled;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_ButtonLabel;
    std::function<void()> m_ConfigAction;
    Event<> m_ButtonAction;
};

class UIElement_TooltipElement : public Component {
public:
    void ConfigureElement(const TooltipElementConfiguration& i_Configuration);
    bool ValidateCameraClick(const SceneObject* i_Object, bool i_bPressed) const;
    auto& onButtonAction() { return m_ButtonAction.port(); }
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnAction() { m_ButtonAction.Raise(); }
    Listening m_WhileEnabled;
    Ref<UISwitchController> m_SwitchController; // layer "layout": the types of rows
    std::vector<Ref<UIElement_TooltipElementLayout_Button>> m_ButtonLayout;
    Event<> m_ButtonAction;
};

// --- the bubble ---

class UIElement_Tooltip : public Component {
public:
    void Setup(Transform* i_ReferenceAreaTransform, const TooltipArgs& i_TooltipArgs);
    void Clear();
    bool ValidateCameraClick(const SceneObject* i_Object, bool i_bPressed) const; // true: one of its own buttons
    auto& onPostTooltipActionEvent() { return m_OnPostTooltipActionEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    void OnAction() { m_OnPostTooltipActionEvent.Raise(); }
    void Layout();
    Vector2 ShiftInto(const Transform* i_Area) const;
    Ref<SceneObject> m_TooltipGO; // the body, which stands beside the point
    Ref<Visual> m_TooltipWidget, m_BackWidget;
    Ref<FitToContent> m_EnvelopContent;
    Ref<FlowTable> m_Table;
    Ref<Visual> m_Arrows[4];                      // by the side on which the bubble stands
    Ref<UISwitchController> m_UISwitchController; // layer "background": "left", "right", "bottom", "top"
    Ref<UIElement_TooltipElement> m_TooltipElementPrefab;
    Ref<Transform> m_InactiveElementsRoot;
    UIPrefabPool<UIElement_TooltipElement> m_Pool;
    Listening m_WhileFilled; // to its rows
    Event<> m_OnPostTooltipActionEvent;
};

class UIContent_Tooltip : public UIContent {
public:
    // i_Timer: seconds of the game's time; 0: until something hides it.
    void ShowTooltip(SceneObject* i_Context, const TooltipArgs& i_TooltipArgs, float i_Timer, bool i_bUseBackground);
    void HideTooltip();

    bool IsPage() const override { return false; }
    void ContentDidLoad() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void StopRoutine();
    void Present(bool i_bTooltip, bool i_bBackground);
    Routine TooltipRoutine(TooltipArgs i_Args, bool i_bUseBackground);
    void OnContentWillAppear(UIContent* i_Content);
    void OnAnyPress(SceneObject* i_Object, bool i_bPressed);
    Ref<Transform> m_TooltipReferenceAreaTransform;
    Ref<SceneObject> m_BackgroundWidget;
    Ref<UIElement_Tooltip> m_TooltipElement;
    float m_Timer = 0;
    Ref<SceneObject> m_Context;
    bool m_bHasContext = false; // of a target that is gone something remains to be hidden
    int m_ContextPanelDepth = 0;
    RoutineHandle m_TooltipCoroutine;
};

namespace TooltipUtility {
void ShowTooltip(SceneObject* i_Target, const TooltipArgs& i_TooltipArgs, float i_Timer, bool i_bUseBackground);

struct What { // a text, a text with a button below, or rows
    TooltipElementsConfiguration rows;
    What(TooltipElementsConfiguration i_Rows) : rows(std::move(i_Rows)) {}
    What(std::string i_Text) : rows{TooltipElementConfiguration::Label(std::move(i_Text))} {}
    What(const char* i_Text) : What(std::string(i_Text)) {}
    What(std::string i_Text, TooltipElementConfiguration i_Button)
        : rows{TooltipElementConfiguration::Label(std::move(i_Text)), std::move(i_Button)} {}
};
void ShowTooltip(SceneObject* i_Target, What i_What, TooltipPosition i_PreferredSide, float i_Timer,
                 bool i_bUseBackground);
void ShowTooltip(SceneObject* i_Target, const Vector3& i_PreferredTooltipPosition, What i_What,
                 TooltipPosition i_PreferredSide, float i_Timer, bool i_bUseBackground);
// The same for a component's object.
template <class... A>
void ShowTooltip(const Component* i_Target, A&&... i_Args) {
    if (i_Target) ShowTooltip(const_cast<SceneObject*>(&i_Target->object()), std::forward<A>(i_Args)...);
}
void HideTooltip();
} // namespace TooltipUtility

} // namespace framework
