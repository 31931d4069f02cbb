// Marks the widget that the player should press next: an arrow beside it, or a ring that closes on it. The client settings
// choose which, for the whole game. A hint follows its target, fades while that is hidden, and goes with whoever asked.
//
//   ClickHints::Show(&object(), &m_BattleButton->transform());        there is one at a time: the last asked for
//   ClickHints::Hide(&object());
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/ui_switch.h"
#include "game/common/namespace.h"

#include <optional>

namespace game {

enum class HintPosition : int32_t { None, Top, Bottom, Left, Right }; // None: where there is room
ENUM_NAMES(HintPosition)

// One way to mark a target.
class UIElement_ClickHint : public Component {
public:
    void Setup(Transform* i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition);
    void Hide();
    void SetVisible(bool i_bVisible); // whether its target is seen
    void SetDepth(int i_Depth);       // of the lowest widget; the others keep their distance

protected:
    virtual void Place(Transform& i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition) = 0;
    void OnTemplateSetup() override;
    void OnLateUpdate() override;

private:
    void Present();
    std::vector<std::pair<Ref<Visual>, int>> m_Depths; // as authored
    Ref<Frame> m_MainWidget;
    Ref<Transform> m_Target, m_ReferenceArea;
    HintPosition m_DesiredPosition = HintPosition::None;
    using Corners = std::array<Vector3, 4>;
    std::optional<std::pair<Corners, Corners>> m_Seen; // of its target and its area, where it was placed last
    bool m_bActive = false, m_bVisible = false;
};

class UIElement_ClickHint_Arrow : public UIElement_ClickHint {
public:
    void Visit(Fields& v) override;

protected:
    void Place(Transform& i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition) override;

private:
    HintPosition SideWithRoom(const Transform& i_Target, const Transform& i_Area) const;
    Ref<Box> m_ClickHintWidget;                 // lies over the target
    Ref<UISwitchController> m_SwitchController; // layer "layout": "top", "bottom", "left", "right"
    float m_Reach = 120;                        // from the target's edge to the arrow's end
};

class UIElement_ClickHint_Dot : public UIElement_ClickHint {
public:
    void Visit(Fields& v) override;

protected:
    void Place(Transform& i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition) override;
    void OnEnabled() override;
    void OnUpdate() override;

private:
    Ref<Box> m_Widget; // lies over the target
    Ref<Visual> m_AnimatedWidget;
    Curve m_Alpha = Curve::Linear(0, 0, 1, 1), m_Size = Curve::Linear(0, 1, 1, 0); // over one pulse
    float m_MinAlpha = 0, m_MaxAlpha = 0.8f, m_ScaleMultiplier = 3;
    float m_ProgressTime = 0; // of the current pulse, which takes a second
};

class UIContent_ClickHint : public UIContent {
public:
    void ShowHint(SceneObject* i_Context, Transform* i_Target, HintPosition i_DesiredPosition);
    void HideHint(const SceneObject* i_Context); // of somebody else: stays
    bool IsFree() const { return !m_bHasContext; }

    bool IsPage() const override { return false; }
    void ContentDidLoad() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    Ref<Pane> m_ReferencePanel;
    Ref<Transform> m_ReferenceArea; // in which the arrow has to stay
    Ref<UIElement_ClickHint> m_DotElement, m_ArrowElement, m_Element;
    int32_t m_DefaultPanelDepth = 150, m_DefaultWidgetDepth = 0; // for a target outside all panes
    int32_t m_PanelDepthOffset = 1, m_WidgetDepthOffset = 1;
    Ref<SceneObject> m_Context;
    Ref<Transform> m_Target;
    bool m_bHasContext = false; // one that is gone still has a hint to take along
};

namespace ClickHints {
void Show(SceneObject* i_Context, Transform* i_Target, HintPosition i_DesiredPosition = HintPosition::None);
void Hide(const SceneObject* i_Context);
bool IsFree(); // nobody's hint is there
} // namespace ClickHints

} // namespace game
