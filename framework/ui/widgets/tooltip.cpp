/*
 * Shows a bubble with rows of buttons beside a target and takes it away again. TooltipUtility
 * works out the point to stand at, gets the screen and passes the request to UIContent_Tooltip,
 * which remembers the target and starts a coroutine. That has UIElement_Tooltip fill itself with
 * pooled rows, stand on the wanted side and move into the reference area, and it ends the display
 * when the time is up. The bubble also closes on a row's action, on a press elsewhere, when
 * content at a greater depth appears, and when the target is gone or inactive.
 */
#include "framework/ui/widgets/tooltip.h"

#include "engine/objects/fields.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"
#include "framework/core/scene_helpers.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ngui_utils.h"
#include "framework/ui/widgets/rect_extension.h"

#include <cfloat>

namespace framework {

// --- a row ---

void UITooltipPosition::Visit(Fields& v) {
    v("position", m_TooltipTransformPosition);
}
void UIElement_TooltipElementLayout_Button::Visit(Fields& v) {
    v("button", m_Button);
    v("label", m_ButtonLabel);
}
void UIElement_TooltipElement::Visit(Fields& v) {
    v("switch", m_SwitchController);
    v("layouts", m_ButtonLayout);
}
void UIElement_TooltipElementLayout_Button::OnTemplateSetup() {
    if (!m_Button) m_Button = GetComponent<ZoNGUIButtonHandle>();
    if (!m_ButtonLabel) m_ButtonLabel = GetComponentInChildren<TextLabel>(true);
}
void UIElement_TooltipElementLayout_Button::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this,
                      &UIElement_TooltipElementLayout_Button::OnClick);
}
void UIElement_TooltipElementLayout_Button::OnClick() {
    auto action = m_ConfigAction; // the tooltip goes first, and its rows may be filled anew
    m_ButtonAction.Raise();
    // A row without an action of its own still raises the event above.
    if (action) action();
}
void UIElement_TooltipElementLayout_Button::ConfigureElement(const TooltipElementConfiguration& i_Configuration) {
    SetButtonText(i_Configuration.text());
    SetButtonAction(i_Configuration.onClickAction());
}
void UIElement_TooltipElementLayout_Button::SetButtonText(const std::string& i_Text) {
    if (m_ButtonLabel) m_ButtonLabel->SetText(i_Text);
}
bool UIElement_TooltipElementLayout_Button::ValidateCameraClick(const SceneObject* i_Object, bool) const {
    // Only the button's own object counts, not a child of it; whether it is a press or a release
    // makes no difference.
    return m_Button && i_Object == &m_Button->object();
}

void UIElement_TooltipElement::OnTemplateSetup() {
    m_SwitchController = GetComponent<UISwitchController>();
    // The list is built anew from the children, so running the setup again adds no duplicates.
    m_ButtonLayout.clear();
    for (auto* layout : GetComponentsInChildren<UIElement_TooltipElementLayout_Button>(true))
        m_ButtonLayout.push_back(layout);
}
void UIElement_TooltipElement::OnEnabled() {
    for (const auto& layout : m_ButtonLayout)
        m_WhileEnabled.To(layout, &UIElement_TooltipElementLayout_Button::onButtonAction, this,
                          &UIElement_TooltipElement::OnAction);
}
// The switch comes first because it decides which layout is active, and only active layouts
// receive the configuration. Active means in the hierarchy: below a hidden parent, no layout of
// this row would be filled.
void UIElement_TooltipElement::ConfigureElement(const TooltipElementConfiguration& i_Configuration) {
    if (m_SwitchController) m_SwitchController->SetLayerState("layout", i_Configuration.type(), true);
    for (const auto& layout : m_ButtonLayout)
        if (layout && layout->object().activeInHierarchy()) layout->ConfigureElement(i_Configuration);
}
bool UIElement_TooltipElement::ValidateCameraClick(const SceneObject* i_Object, bool i_bPressed) const {
    for (const auto& layout : m_ButtonLayout)
        if (layout && layout->ValidateCameraClick(i_Object, i_bPressed)) return true;
    return false;
}

// --- the bubble ---

void UIElement_Tooltip::Visit(Fields& v) {
    v("body", m_TooltipGO);
    v("widget", m_TooltipWidget);
    v("back", m_BackWidget);
    v("envelop", m_EnvelopContent);
    v("table", m_Table);
    v("arrowLeft", m_Arrows[0]);
    v("arrowRight", m_Arrows[1]);
    v("arrowBottom", m_Arrows[2]);
    v("arrowTop", m_Arrows[3]);
    v("switch", m_UISwitchController);
    v("row", m_TooltipElementPrefab);
    v("inactiveRows", m_InactiveElementsRoot);
}
void UIElement_Tooltip::OnCreated() {
    m_Pool = {m_TooltipElementPrefab.get(), m_InactiveElementsRoot.get(), m_InactiveElementsRoot.get(), 0};
    // The row in the template serves only as a model for the pool and must not show up itself.
    if (m_TooltipElementPrefab) m_TooltipElementPrefab->object().SetActive(false);
}
void UIElement_Tooltip::Layout() {
    // The rows need their final places before the envelope is fitted around them.
    if (m_Table) m_Table->Reposition();
    if (m_EnvelopContent) m_EnvelopContent->Execute();
}
void UIElement_Tooltip::Clear() {
    transform().SetPosition({});
    m_Pool.RecycleAll();
    Layout();
}
bool UIElement_Tooltip::ValidateCameraClick(const SceneObject* i_Object, bool i_bPressed) const {
    // A press that hit no object belongs to no row, so the answer is false and the screen closes
    // the bubble.
    for (const auto& row : m_Pool.activeItems())
        if (i_Object && row && row->ValidateCameraClick(i_Object, i_bPressed)) return true;
    return false;
}

// The smallest move that brings the bubble into the area. A longer one sticks out by no more than its surplus.
Vector2 UIElement_Tooltip::ShiftInto(const Transform* i_Area) const {
    if (!i_Area || !m_TooltipWidget) return {};
    // Both bounds are taken relative to the area, so that their edges can be compared directly.
    Bounds area = QNGUIUtils::CalculateRelativeWidgetBounds(i_Area, i_Area, false, false, true);
    Bounds bubble = QNGUIUtils::CalculateRelativeWidgetBounds(i_Area, &m_TooltipWidget->transform(), true, true, true);
    // In an area from 0 to 100, a bubble from -10 to 30 moves by +10 and one from 90 to 120 by
    // -20. One from -30 to 90 is 120 long, a surplus of 20, so its low edge may stay at -20: it
    // moves by +10 and then covers -20 to 100. At most one of the two conditions can hold, so the
    // corrections never cancel each other.
    auto shift = [](float i_AreaLow, float i_AreaHigh, float i_Low, float i_High) {
        float surplus = std::max(0.f, (i_High - i_Low) - (i_AreaHigh - i_AreaLow)), by = 0;
        if (i_Low < i_AreaLow - surplus) by += i_AreaLow - surplus - i_Low;
        if (i_High > i_AreaHigh + surplus) by -= i_High - i_AreaHigh - surplus;
        return by;
    };
    return {shift(area.min().x, area.max().x, bubble.min().x, bubble.max().x),
            shift(area.min().y, area.max().y, bubble.min().y, bubble.max().y)};
}

// The arrow stays over the target as far as the bubble reaches.
static Vector3 ArrowAgainst(const Vector2& i_Shift, const Vector2& i_Size, const Vector2& i_Back, const Vector2& i_Half,
                            bool i_bOnSide) {
    // Moves the arrow opposite to the bubble, by the same amount up to a limit. With a length of
    // 200, a back of 180 and half an arrow of 10, the limit is 100 - (10 + 10) = 80: a shift of 30
    // gives -30, a shift of 120 gives -80. In a bubble too short for the arrow the limit is 0 and
    // the arrow stays in the middle.
    auto against = [](float i_Shift, float i_Length, float i_Back, float i_Half) {
        const float limit = std::max(0.f, i_Length / 2 - (i_Half + std::fabs((i_Length - i_Back) / 2)));
        return std::copysign(std::min(std::fabs(i_Shift), limit), -i_Shift);
    };
    // An arrow on the left or right can slide only up and down, one at the bottom or top only
    // sideways.
    if (i_bOnSide) return {0, against(i_Shift.y, i_Size.y, i_Back.y, i_Half.y), 0};
    return {against(i_Shift.x, i_Size.x, i_Back.x, i_Half.x), 0, 0};
}
void UIElement_Tooltip::Setup(Transform* i_ReferenceAreaTransform, const TooltipArgs& i_TooltipArgs) {
    transform().SetPosition(i_TooltipArgs.targetPosition);
    m_Pool.RecycleAll();
    // Rows come from a pool, so subscriptions from the last filling are dropped before rows are
    // connected again.
    m_WhileFilled.Stop();
    for (const TooltipElementConfiguration& configuration : i_TooltipArgs.elementsConfiguration) {
        UIElement_TooltipElement* row = m_Pool.SpawnItem();
        if (!row) continue;
        // Must happen before ConfigureElement, which skips layouts that are not active in the
        // hierarchy.
        if (m_Table) PutBelow(row->object(), &m_Table->transform(), false);
        row->ConfigureElement(configuration);
        m_WhileFilled.To(row->onButtonAction(), this, &UIElement_Tooltip::OnAction);
    }

    // One index serves this table and m_Arrows, so both must keep the order left, right, bottom,
    // top. The offsets are fractions of the bubble's size: at 200 by 80, "left" moves the body by
    // -100 and "top" by +40.
    static const struct {
        const char* state;
        Vector2 offset;
    } c_Sides[] = {{"left", {-0.5f, 0}}, {"right", {0.5f, 0}}, {"bottom", {0, -0.5f}}, {"top", {0, 0.5f}}};
    size_t side = size_t(i_TooltipArgs.toTargetRelativePosition);
    // Any other value, including a negative one that the cast makes huge, means no side: the body
    // is not offset and no arrow is moved.
    bool bSide = side < std::size(c_Sides);
    if (m_UISwitchController) m_UISwitchController->SetLayerState("background", bSide ? c_Sides[side].state : "", true);
    // The size read next depends on the rows, so they have to be laid out first.
    Layout();
    Vector2 size = m_TooltipWidget ? m_TooltipWidget->size() : Vector2(),
            offset = bSide ? c_Sides[side].offset * size : Vector2();
    if (m_TooltipGO) m_TooltipGO->transform().SetLocalPosition({offset.x, offset.y, 0});
    Transform* body = m_TooltipGO ? &m_TooltipGO->transform() : nullptr;
    Visual* arrow = bSide ? m_Arrows[side].get() : nullptr;
    // An earlier showing may have left the arrow off centre, and the return below would keep it
    // there.
    if (arrow) arrow->transform().SetLocalPosition({});
    // Anchored parts must follow the body before ShiftInto measures the bubble.
    UIRectExtension::UpdateHierarchyAnchors(body, false);

    Vector2 shift = ShiftInto(i_ReferenceAreaTransform);
    // The bubble already fits, so it stays at the target with its arrow in the middle.
    if (shift.x * shift.x + shift.y * shift.y <= FLT_MIN) return;
    transform().SetLocalPosition(transform().localPosition() + Vector3(shift.x, shift.y, 0));
    const Vector2 back = m_BackWidget ? m_BackWidget->size() : Vector2();
    if (arrow) arrow->transform().SetLocalPosition(ArrowAgainst(shift, size, back, arrow->size() / 2, side < 2));
    // Needed a second time because bubble and arrow have moved since the last update.
    UIRectExtension::UpdateHierarchyAnchors(body, false);
}

// --- the screen ---

void UIContent_Tooltip::Visit(Fields& v) {
    UIContent::Visit(v);
    v("area", m_TooltipReferenceAreaTransform);
    v("background", m_BackgroundWidget);
    v("tooltip", m_TooltipElement);
}
void UIContent_Tooltip::Present(bool i_bTooltip, bool i_bBackground) {
    if (m_TooltipElement) m_TooltipElement->object().SetActive(i_bTooltip);
    if (m_BackgroundWidget) m_BackgroundWidget->SetActive(i_bBackground);
}
// Closes the bubble but keeps target, timer and depth; HideTooltip forgets those too. The
// coroutine is stopped first so that it cannot go on working on an emptied bubble.
void UIContent_Tooltip::StopRoutine() {
    m_TooltipCoroutine.Stop();
    Present(false, false);
    if (m_TooltipElement) m_TooltipElement->Clear();
}

void UIContent_Tooltip::ShowTooltip(SceneObject* i_Context, const TooltipArgs& i_TooltipArgs, float i_Timer,
                                    bool i_bUseBackground) {
    // Without a target the request is dropped, and a tooltip already on show stays.
    if (!i_Context) return;
    StopRoutine();
    m_Context = i_Context;
    // Kept apart from m_Context so that OnUpdate can tell a target that has vanished from there
    // being none.
    m_bHasContext = true;
    m_Timer = i_Timer;
    int depthOfWidget = 0;
    if (!QNGUIUtils::GetDepth(i_Context, m_ContextPanelDepth, depthOfWidget)) m_ContextPanelDepth = 0;
    ZoGameObjectFunctionLibrary::SetLayer(&object(), i_Context->layer(), true);
    StartRoutine(TooltipRoutine(i_TooltipArgs, i_bUseBackground), m_TooltipCoroutine);
}
void UIContent_Tooltip::HideTooltip() {
    StopRoutine();
    m_Context = nullptr;
    m_bHasContext = false;
    m_Timer = 0;
    m_ContextPanelDepth = 0;
}

// The arguments are taken by value because the coroutine runs on for frames after its caller has
// returned, when a reference could dangle.
Routine UIContent_Tooltip::TooltipRoutine(TooltipArgs i_Args, bool i_bUseBackground) {
    // The bubble is made active before Setup, which fills only rows that are active in the
    // hierarchy.
    Present(true, i_bUseBackground);
    if (m_TooltipElement)
        m_TooltipElement->Setup(m_TooltipReferenceAreaTransform ? m_TooltipReferenceAreaTransform.get() : &transform(),
                                i_Args);
    while (m_Timer < FLT_MIN) co_await NextFrame{}; // until something hides it
    // With a timer of 2 and frames of 0.5 seconds, passed reaches 2 in the fourth round, and the
    // bubble closes on the frame after it. A timer of 0 or less never gets here, as the loop above
    // keeps waiting.
    for (float passed = 0; passed < m_Timer; co_await NextFrame{}) passed += Clock::deltaTime;
    Present(false, false);
    if (m_TooltipElement) m_TooltipElement->Clear();
}

void UIContent_Tooltip::OnUpdate() {
    UIContent::OnUpdate();
    if (m_bHasContext && (!m_Context || !m_Context->activeInHierarchy())) HideTooltip();
}
void UIContent_Tooltip::OnContentWillAppear(UIContent* i_Content) {
    Pane* panel = i_Content ? i_Content->GetComponentInChildren<Pane>() : nullptr;
    // Only content deeper than the target's panel closes the bubble: for a target at depth 10, a
    // pane at 11 does and one at 10 does not. Content without a pane is ignored.
    if (panel && panel->depth > m_ContextPanelDepth) StopRoutine();
}
void UIContent_Tooltip::OnAnyPress(SceneObject* i_Object, bool i_bPressed) {
    // A press on a row's button must leave the bubble open, since clearing it would recycle the
    // row before its click is handled.
    if (!m_TooltipElement || !m_TooltipElement->ValidateCameraClick(i_Object, i_bPressed)) StopRoutine();
}

void UIContent_Tooltip::ContentDidLoad() {
    Present(false, false);
}
void UIContent_Tooltip::ContentDidAppear() {
    m_WhileShown.To(m_TooltipElement, &UIElement_Tooltip::onPostTooltipActionEvent, this,
                    &UIContent_Tooltip::StopRoutine);
    m_WhileShown.To(UIManager::onContentWillAppearEventMain(), this, &UIContent_Tooltip::OnContentWillAppear);
    m_WhileShown.To(Pointer::onAnyPress(), this, &UIContent_Tooltip::OnAnyPress);
}
void UIContent_Tooltip::ContentWillDisappear() {
    // Forgets the target as well, so OnUpdate has nothing left to watch.
    HideTooltip();
}

// --- from anywhere ---

void TooltipUtility::ShowTooltip(SceneObject* i_Target, const TooltipArgs& i_TooltipArgs, float i_Timer,
                                 bool i_bUseBackground) {
    auto* tooltip = UIManager::GetOrLoadContentByTypeMain<UIContent_Tooltip>();
    if (!tooltip) return;
    tooltip->ShowImmediate();
    tooltip->ShowTooltip(i_Target, i_TooltipArgs, i_Timer, i_bUseBackground);
}
// The middle of the side on which the tooltip is to stand: it must not hide what it is about.
static Vector3 EdgeOf(const SceneObject& i_Target, TooltipPosition i_Side) {
    auto* box = i_Target.GetComponent<Box>();
    // Without a box there are no edges to choose from, so the object's own position has to do.
    if (!box) return i_Target.transform().position();
    auto corners = box->worldCorners(); // from the bottom left, clockwise
    // For corners (0,0), (0,40), (100,40) and (100,0), Left gives (0,20) and Top gives (50,40).
    // Any other value takes the midpoint of the diagonal, (50,20), which is the centre.
    switch (i_Side) {
        case TooltipPosition::Left:
            return (corners[0] + corners[1]) / 2;
        case TooltipPosition::Right:
            return (corners[2] + corners[3]) / 2;
        case TooltipPosition::Bottom:
            return (corners[0] + corners[3]) / 2;
        case TooltipPosition::Top:
            return (corners[1] + corners[2]) / 2;
        default:
            return (corners[0] + corners[2]) / 2;
    }
}
void TooltipUtility::ShowTooltip(SceneObject* i_Target, What i_What, TooltipPosition i_PreferredSide, float i_Timer,
                                 bool i_bUseBackground) {
    if (!i_Target) return;
    // A UITooltipPosition on the target replaces the computed edge; the preferred side still
    // decides the offset and the arrow.
    auto* point = i_Target->GetComponent<UITooltipPosition>();
    ShowTooltip(i_Target, point ? point->tooltipPosition() : EdgeOf(*i_Target, i_PreferredSide), std::move(i_What),
                i_PreferredSide, i_Timer, i_bUseBackground);
}
void TooltipUtility::ShowTooltip(SceneObject* i_Target, const Vector3& i_PreferredTooltipPosition, What i_What,
                                 TooltipPosition i_PreferredSide, float i_Timer, bool i_bUseBackground) {
    if (i_Target)
        ShowTooltip(i_Target, {i_PreferredTooltipPosition, std::move(i_What.rows), i_PreferredSide}, i_Timer,
                    i_bUseBackground);
}
void TooltipUtility::HideTooltip() {
    if (auto* tooltip = UIManager::GetContentMain<UIContent_Tooltip>(false)) tooltip->HideTooltip();
}

} // namespace framework

template struct engine::Class<framework::UITooltipPosition>;
template struct engine::Class<framework::UIElement_TooltipElementLayout_Button>;
template struct engine::Class<framework::UIElement_TooltipElement>;
template struct engine::Class<framework::UIElement_Tooltip>;
template struct engine::Class<framework::UIContent_Tooltip>;
