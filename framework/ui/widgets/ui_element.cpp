/*
 * Setters that put up with a missing target, and the lock and button widgets built from parts of a
 * template. UIElement_Button listens to its handle while it is enabled and passes clicks and state
 * changes on as its own events. It also remembers one palette state for enabled and one for
 * disabled, and applies the one that fits the handle. The lock overlay keeps its picture square
 * inside the area it covers.
 */
#include "framework/ui/widgets/ui_element.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/widgets/dynamic_sprite.h"

namespace framework {

void UIBinder::BindActive(SceneObject* i_Object, bool i_bActive) {
    if (i_Object) i_Object->SetActive(i_bActive);
}
void UIBinder::Bind(TextLabel* i_Label, const std::string& i_Text) {
    if (i_Label) i_Label->SetText(i_Text);
}
void UIBinder::Bind(SpriteImage* i_Graphic, Sprite* i_Sprite) {
    if (i_Graphic) i_Graphic->SetSprite(i_Sprite);
}
void UIBinder::Bind(UIElement_DynamicSprite* i_Element, const AssetRef& i_Asset) {
    if (i_Element) i_Element->Set(i_Asset);
}
void UIBinder::Bind(UIElement_DynamicSprite* i_Element, const DynamicSprite& i_DynamicSprite) {
    if (i_Element) i_Element->Set(i_DynamicSprite);
}
void UIBinder::Bind(Visual* i_Widget, const Color& i_Color) {
    if (i_Widget) i_Widget->SetColor(i_Color);
}
void UIBinder::Bind(Gauge* i_ProgressBar, float i_Value) {
    // Callers may pass a raw ratio: 1.3 shows as 1, and -0.2 as 0.
    if (i_ProgressBar) i_ProgressBar->Set(Clamp01(i_Value));
}
void UIBinder::Bind(UISwitchController* i_SwitchController, std::string_view i_LayerId,
                    const UISwitchState& i_StateId) {
    if (i_SwitchController) i_SwitchController->SetLayerState(i_LayerId, i_StateId);
}

bool UIElementBase::ShouldShowDebug() {
    // The string_view makes this compare characters, even where both sides are plain pointers.
    return std::string_view(RemoteStaticConf::BuildType) == RemoteStaticConf::BuildTypeTest;
}

// --- lock ---

void UIElement_WidgetOverlay_Lock::Visit(Fields& v) {
    v("switch", m_SwitchController);
    v("area", m_LockerArea);
    v("locker", m_LockerWidget);
    v("maxSize", m_MaxSize);
}
void UIElement_WidgetOverlay_Lock::SetLocked(bool i_bValue) {
    UIBinder::Bind(m_SwitchController, "default", i_bValue ? "locked" : "unlocked");
}
void UIElement_WidgetOverlay_Lock::OnEnabled() {
    m_WhileEnabled.To(m_LockerArea, &Visual::onResized, this, &UIElement_WidgetOverlay_Lock::UpdateLockerSize);
    // Changes of size while this was disabled were not heard, so the size is brought up to date
    // once by hand.
    UpdateLockerSize();
}
void UIElement_WidgetOverlay_Lock::UpdateLockerSize() {
    if (!m_LockerArea || !m_LockerWidget) return;
    // The largest square that fits, up to m_MaxSize: with 64, an area of 120 by 50 gives 50, and
    // one of 200 by 90 gives 64.
    int side = std::min(m_MaxSize, std::min(m_LockerArea->width(), m_LockerArea->height()));
    m_LockerWidget->SetSize(side, side);
}
void UIElement_WidgetOverlay::Visit(Fields& v) {
    v("lock", m_Lock);
}
void UIElement_WidgetOverlay::SetLocked(bool i_bValue) {
    if (m_Lock) m_Lock->SetLocked(i_bValue);
}

// --- buttons ---

void UIElement_Button::Visit(Fields& v) {
    v("button", m_Button);
    v("paletteHandler", m_PaletteHandler);
    v("overlay", m_Overlay);
    v("disabledState", m_DisabledState);
}
void UIElement_Button::OnTemplateSetup() {
    // Searches only for what the template has left empty; a part that was assigned stays.
    if (!m_Button) m_Button = GetComponentInChildren<ZoNGUIButtonHandle>(true);
    if (!m_PaletteHandler) m_PaletteHandler = GetComponentInChildren<UIElement_PaletteHandler>(true);
}
void UIElement_Button::OnCreated() {
    // The look the palette starts with counts as the enabled one. This replaces a state set
    // earlier, so SetEnabledState has to come after creation.
    if (m_PaletteHandler) m_EnabledState = m_PaletteHandler->initialState();
}
void UIElement_Button::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_Button::OnClick);
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onStateChangedEvent, this, &UIElement_Button::OnStateChanged);
}
void UIElement_Button::Apply(const std::string& i_State) {
    if (m_PaletteHandler) m_PaletteHandler->SetCurrentState(i_State);
}
// The palette changes here and not in OnStateChanged, which only passes the event on; whoever
// switches the handle directly leaves the look as it was. Without a handle nothing happens, not
// even to the palette.
void UIElement_Button::SetIsEnabled(bool i_bValue) {
    if (!m_Button) return;
    m_Button->SetIsEnabled(i_bValue);
    Apply(i_bValue ? m_EnabledState : m_DisabledState);
}
void UIElement_Button::SetEnabledState(const std::string& i_StateId) {
    // Remembered in any case: on a disabled button it shows with the next SetIsEnabled(true).
    m_EnabledState = i_StateId;
    if (m_Button && m_Button->isEnabled()) Apply(i_StateId);
}
void UIElement_Button::SetDisabledState(const std::string& i_StateId) {
    m_DisabledState = i_StateId;
    if (m_Button && !m_Button->isEnabled()) Apply(i_StateId);
}
// Changes only the overlay. The handle stays as enabled as it was, so a locked button can still
// report clicks.
void UIElement_Button::SetLocked(bool i_bValue) {
    if (m_Overlay) m_Overlay->SetLocked(i_bValue);
}

void UIElement_Button_IconLabel::Visit(Fields& v) {
    v("table", m_Table);
    v("icon", m_Icon);
    v("labels", m_Labels);
}
void UIElement_Button_IconLabel::SetIcon(Sprite* i_Sprite) {
    if (!m_Icon) return;
    m_Icon->SetSprite(i_Sprite);
    // The row is laid out again, since another sprite may take up another width.
    if (m_Table) m_Table->Reposition();
}
void UIElement_Button_IconLabel::SetLabel(int i_Index, const std::string& i_Text) {
    // With two labels, 0 and 1 are accepted; -1, 2 or an entry left empty is ignored, and the
    // table is not laid out again.
    if (i_Index < 0 || i_Index >= labelCount() || !m_Labels[size_t(i_Index)]) return;
    m_Labels[size_t(i_Index)]->SetText(i_Text);
    if (m_Table) m_Table->Reposition();
}

} // namespace framework

template struct engine::Class<framework::UIElement_WidgetOverlay_Lock>;
template struct engine::Class<framework::UIElement_WidgetOverlay>;
template struct engine::Class<framework::UIElement_Button>;
template struct engine::Class<framework::UIElement_Button_IconLabel>;
