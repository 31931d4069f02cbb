/*
 * Passes the state of a button, toggle or dropdown on to other objects. Three of the components
 * subscribe to their control and react to its events, while the button disabler waits to be told.
 * References that are not set are skipped, so a template may leave parts out.
 */
#include "framework/ui/widgets/control_followers.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace framework {

void UIButtonDisabler::Visit(Fields& v) {
    v("button", m_Button);
    v("glow", m_Glow);
}
void UIButtonDisabler::SetButtonInDisableState(bool i_bDisabled) {
    if (m_Button) m_Button->SetUsable(!i_bDisabled);
    if (m_Glow) m_Glow->SetActive(!i_bDisabled);
}

void UIButtonStateSwitch::Visit(Fields& v) {
    v("button", m_Button);
    v("switch", m_UISwitch);
}
void UIButtonStateSwitch::OnTemplateSetup() {
    // What the template named stays; only an empty reference is looked up on the same object.
    if (!m_Button) m_Button = GetComponent<ZoNGUIButtonHandle>();
    if (!m_UISwitch) m_UISwitch = GetComponent<UISwitch>();
}
void UIButtonStateSwitch::OnCreated() {
    // Subscribed once at creation and not tied to being enabled, unlike the toggled objects below.
    if (m_Button) m_Button->onStateChangedEvent().Subscribe(this, &UIButtonStateSwitch::OnStateChanged);
}
void UIButtonStateSwitch::OnStateChanged(bool i_bEnabled) {
    if (m_UISwitch) m_UISwitch->SetState(i_bEnabled ? "enabled" : "disabled");
}

void QUIToggledObjects::Visit(Fields& v) {
    v("toggle", m_Toggle);
    v("selected", m_WhileSelected);
    v("deselected", m_WhileDeselected);
}
void QUIToggledObjects::OnEnabled() {
    m_WhileEnabled.To(m_Toggle, &ZoNGUIToggleHandle::onChangeEvent, this, &QUIToggledObjects::OnChange);
}
void QUIToggledObjects::OnChange(bool i_bValue) {
    // The two lists get opposite values, so one is on while the other is off.
    UIBinder::BindActive(m_WhileSelected, i_bValue);
    UIBinder::BindActive(m_WhileDeselected, !i_bValue);
}

void DropdownIndexManager::Visit(Fields& v) {
    v("index", m_Index);
}
void DropdownIndexManager::OnCreated() {
    if (UIElement_Button_Dropdown* dropdown = handledDropdown())
        dropdown->onChange().Subscribe(
            this, [this](const ButtonDropdownEntry* i_Entry) { m_OnDropdownEntrySelected.Raise(m_Index, i_Entry); });
}

} // namespace framework

template struct engine::Class<framework::UIButtonDisabler>;
template struct engine::Class<framework::UIButtonStateSwitch>;
template struct engine::Class<framework::QUIToggledObjects>;
template struct engine::Class<framework::DropdownIndexManager>;
