/*
 * Points the player at a target with a ring or an arrow, on behalf of a context object. ClickHints
 * loads and shows the screen and hands it the request. UIContent_ClickHint sets the depths,
 * prepares the chosen look, and in OnUpdate tells it whether the target can be seen, or hides it
 * once the context is gone or inactive. The look follows its target in OnLateUpdate and calls its
 * own Place only when corners have changed. A new request replaces the former one, whose context
 * can then no longer hide the hint while the new context lives.
 */
#include "game/app/click_hint.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "engine/ui/layout.h"
#include "engine/ui/pane.h"
#include "framework/core/scene_helpers.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ngui_utils.h"
#include "framework/ui/widgets/rect_extension.h"
#include "game/common/documents.h"
#include "game/titledata/client_settings.h"

namespace game {

// --- one look ---

void UIElement_ClickHint::OnTemplateSetup() {
    Component::OnTemplateSetup();
    m_MainWidget = GetComponent<Frame>();
    // The authored depths are kept as offsets, so SetDepth can be called repeatedly without adding
    // up: a widget authored at 2 gets 12 for depth 10, and 22 for depth 20 afterwards.
    for (Visual* widget : GetComponentsInChildren<Visual>(true)) m_Depths.emplace_back(widget, widget->depth());
}
void UIElement_ClickHint::SetDepth(int i_Depth) {
    for (auto& [widget, offset] : m_Depths)
        if (widget) widget->SetDepth(i_Depth + offset);
}
void UIElement_ClickHint::Setup(Transform* i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition) {
    m_Target = i_Target;
    m_ReferenceArea = i_ReferenceArea;
    m_DesiredPosition = i_DesiredPosition;
    // Forgetting the last corners forces a Place for the new target, even if it stands exactly
    // where the old one did.
    m_Seen.reset();
    m_bActive = true;
    m_bVisible = false; // until somebody has looked whether the target is
    object().SetActive(true);
    Present();
}
void UIElement_ClickHint::Hide() {
    m_bActive = false;
    m_Target = nullptr;
    object().SetActive(false);
}
void UIElement_ClickHint::SetVisible(bool i_bVisible) {
    m_bVisible = i_bVisible;
    Present();
}
void UIElement_ClickHint::Present() {
    constexpr float c_Hidden = 0.01f; // not gone: its tweens go on, and it comes back in step
    if (m_MainWidget) m_MainWidget->SetAlpha(m_bActive && m_bVisible ? 1 : c_Hidden);
}
void UIElement_ClickHint::OnLateUpdate() { // when all others have moved
    if (!m_Target) return;
    auto cornersOf = [](const Transform* i_Place) {
        const Box* box = i_Place ? i_Place->object().GetComponent<Box>() : nullptr;
        return box ? box->worldCorners() : Corners{i_Place ? i_Place->position() : Vector3()};
    };
    const std::pair now(cornersOf(m_Target.get()), cornersOf(m_ReferenceArea.get())); // a window may change its shape
    if (m_Seen == now) return;
    m_Seen = now;
    Place(*m_Target, m_ReferenceArea.get(), m_DesiredPosition);
}

// --- the arrow ---

void UIElement_ClickHint_Arrow::Visit(Fields& v) {
    v("widget", m_ClickHintWidget);
    v("switch", m_SwitchController);
    v("reach", m_Reach);
}
// Both bounds are taken in the area's space, so the gaps can be compared. The first side with at
// least m_Reach wins, not the widest: with a reach of 100 and gaps of 40 (top), 60 (bottom), 250
// (right) and 300 (left), it is the right. If none is enough, the widest gap is taken.
HintPosition UIElement_ClickHint_Arrow::SideWithRoom(const Transform& i_Target, const Transform& i_Area) const {
    const Bounds area = WidgetBounds(i_Area, i_Area, false, false);
    const Bounds target = WidgetBounds(i_Area, i_Target, true, false);
    const std::pair<HintPosition, float> rooms[] = {{HintPosition::Top, area.max().y - target.max().y},
                                                    {HintPosition::Bottom, target.min().y - area.min().y},
                                                    {HintPosition::Right, area.max().x - target.max().x},
                                                    {HintPosition::Left, target.min().x - area.min().x}};
    for (const auto& [side, room] : rooms)
        if (room >= m_Reach) return side;
    return std::max_element(std::begin(rooms), std::end(rooms),
                            [](const auto& a, const auto& b) { return a.second < b.second; })
        ->first;
}
void UIElement_ClickHint_Arrow::Place(Transform& i_Target, Transform* i_ReferenceArea, HintPosition i_DesiredPosition) {
    UIRectExtension::AnchorExtendTo(m_ClickHintWidget.get(), &i_Target, true);
    // A side that was asked for is kept even if it has little room; only None leaves the choice to
    // SideWithRoom.
    if (i_DesiredPosition == HintPosition::None && i_ReferenceArea)
        i_DesiredPosition = SideWithRoom(i_Target, *i_ReferenceArea);
    // Indexed by the value of HintPosition, so the order here must follow that enum.
    static constexpr const char* c_Layouts[] = {"", "top", "bottom", "left", "right"};
    if (m_SwitchController && i_DesiredPosition != HintPosition::None)
        m_SwitchController->SetLayerState("layout", c_Layouts[size_t(i_DesiredPosition)], true);
}

// --- the ring ---

void UIElement_ClickHint_Dot::Visit(Fields& v) {
    v("widget", m_Widget);
    v("ring", m_AnimatedWidget);
    v("alpha", m_Alpha);
    v("minAlpha", m_MinAlpha);
    v("maxAlpha", m_MaxAlpha);
    v("size", m_Size);
    v("scale", m_ScaleMultiplier);
}
void UIElement_ClickHint_Dot::Place(Transform& i_Target, Transform*, HintPosition) {
    UIRectExtension::AnchorExtendTo(m_Widget.get(), &i_Target, true);
}
void UIElement_ClickHint_Dot::OnEnabled() {
    m_ProgressTime = 0;
}
void UIElement_ClickHint_Dot::OnUpdate() { // also while the game stands still
    m_ProgressTime += Clock::unscaledDeltaTime;
    // Carries the remainder into the next round, 1.02 to 0.02. After a very long frame, 3.5 leaves
    // 2.5, which is clamped to 1.
    if (m_ProgressTime > 1) m_ProgressTime = Clamp01(m_ProgressTime - 1);
    if (!m_AnimatedWidget) return;
    const float scale = m_Size.Evaluate(m_ProgressTime) * m_ScaleMultiplier;
    m_AnimatedWidget->SetAlpha(Lerp(m_MinAlpha, m_MaxAlpha, Clamp01(m_Alpha.Evaluate(m_ProgressTime))));
    m_AnimatedWidget->transform().SetLocalScale({scale, scale, 1});
}

// --- the screen ---

void UIContent_ClickHint::Visit(Fields& v) {
    UIContent::Visit(v);
    v("panel", m_ReferencePanel);
    v("area", m_ReferenceArea);
    v("dot", m_DotElement);
    v("arrow", m_ArrowElement);
    v("defaultPanelDepth", m_DefaultPanelDepth);
    v("defaultWidgetDepth", m_DefaultWidgetDepth);
    v("panelDepthOffset", m_PanelDepthOffset);
    v("widgetDepthOffset", m_WidgetDepthOffset);
}
void UIContent_ClickHint::ContentDidLoad() {
    for (const auto& look : {m_DotElement, m_ArrowElement})
        if (look) look->Hide();
    // The choice is made once at loading; the other look stays hidden from then on.
    m_Element = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.bFtueWithArrows ? m_ArrowElement : m_DotElement;
}

void UIContent_ClickHint::ShowHint(SceneObject* i_Context, Transform* i_Target, HintPosition i_DesiredPosition) {
    m_Context = i_Context;
    m_bHasContext = true;
    m_Target = i_Target;
    // Above both of them, and so above its target's pane, but below a popup that opens later.
    int panel = 0, widget = 0, targetPanel = 0, targetWidget = 0;
    // If only one of the two lies under a pane, the other's smallest depth loses in the max below,
    // so the found one decides. With neither, the defaults step in, as adding an offset to that
    // smallest value would give no usable depth.
    const bool bContext = QNGUIUtils::GetDepth(i_Context, panel, widget);
    const bool bTarget = QNGUIUtils::GetDepth(i_Target ? &i_Target->object() : nullptr, targetPanel, targetWidget);
    if (bContext || bTarget) { // who lies under no pane has the smallest depth of all
        panel = std::max(panel, targetPanel);
        widget = std::max(widget, targetWidget);
    } else {
        panel = m_DefaultPanelDepth;
        widget = m_DefaultWidgetDepth;
    }
    if (m_ReferencePanel) m_ReferencePanel->depth = panel + m_PanelDepthOffset;
    for (const auto& look : {m_DotElement, m_ArrowElement})
        if (look) look->SetDepth(widget + m_WidgetDepthOffset);
    ZoGameObjectFunctionLibrary::SetLayer(&object(), i_Context ? i_Context->layer() : object().layer(), true);
    if (m_Element)
        m_Element->Setup(i_Target, m_ReferenceArea ? m_ReferenceArea.get() : &transform(), i_DesiredPosition);
}
void UIContent_ClickHint::HideHint(const SceneObject* i_Context) {
    // Another object's call is ignored while the context that asked is alive. Once that context
    // has been destroyed, m_Context is null although m_bHasContext is still true, and any caller
    // may clear the hint.
    if (m_bHasContext && m_Context && m_Context.get() != i_Context) return;
    m_Context = nullptr;
    m_bHasContext = false;
    m_Target = nullptr;
    if (m_Element) m_Element->Hide();
}
void UIContent_ClickHint::OnUpdate() {
    UIContent::OnUpdate();
    if (!m_bHasContext) return;
    // Passing the hint's own context gets past the check in HideHint. A hint shown with a null
    // context also ends here, at the next update.
    if (!m_Context || !m_Context->activeInHierarchy()) return HideHint(m_Context.get());
    const Visual* widget = m_Target ? m_Target->object().GetComponent<Visual>() : nullptr;
    // Setup starts the look as not visible, so it appears only after this has run. A target
    // without a Visual counts as seen while it is active.
    if (m_Element)
        m_Element->SetVisible(m_Target && (widget ? widget->IsVisible() : m_Target->object().activeInHierarchy()));
}

// --- from anywhere ---

void ClickHints::Show(SceneObject* i_Context, Transform* i_Target, HintPosition i_DesiredPosition) {
    auto* hints = UIManager::GetOrLoadContentByTypeMain<UIContent_ClickHint>();
    if (!hints) return;
    if (!hints->object().activeSelf()) hints->ShowImmediate();
    hints->ShowHint(i_Context, i_Target, i_DesiredPosition);
}
void ClickHints::Hide(const SceneObject* i_Context) {
    // Unlike Show, this does not ask for the screen to be loaded; without one there is nothing to
    // hide.
    if (auto* hints = UIManager::GetContentMain<UIContent_ClickHint>(false)) hints->HideHint(i_Context);
}
bool ClickHints::IsFree() {
    const auto* hints = UIManager::GetContentMain<UIContent_ClickHint>(false);
    return !hints || hints->IsFree();
}

} // namespace game

template struct engine::Class<game::UIElement_ClickHint>;
template struct engine::Class<game::UIElement_ClickHint_Arrow>;
template struct engine::Class<game::UIElement_ClickHint_Dot>;
template struct engine::Class<game::UIContent_ClickHint>;
