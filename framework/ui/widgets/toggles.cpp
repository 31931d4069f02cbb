/*
 * Turns clicks and checkbox changes into selection events, and keeps track of what is selected.
 * Toggles, row elements and tabs connect to their handles when enabled and pass changes upward: an
 * element reports to its group, which passes on the id, and a tab reports to its row, which passes
 * on the index. Toggle buttons need no parent; they find each other through a static list of the
 * enabled ones and deselect their peers themselves. The group also narrows its toggles when the
 * active ones would not fit into the maximum width.
 */
#include "framework/ui/widgets/toggles.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/ui/widgets/rect_extension.h"

#include <algorithm>

namespace framework {

// --- toggle ---

void UIElement_Toggle::Visit(Fields& v) {
    v("handle", m_Handle);
    v("overlay", m_Overlay);
}
void UIElement_Toggle::OnTemplateSetup() {
    // A handle assigned in the template wins; the search only fills an empty field.
    if (!m_Handle) m_Handle = GetComponentInChildren<ZoNGUIToggleHandle>(true);
}
void UIElement_Toggle::OnEnabled() {
    m_WhileEnabled.To(m_Handle, &ZoNGUIToggleHandle::onChangeEvent, this, &UIElement_Toggle::OnChange);
}
void UIElement_Toggle::OnChange(bool i_bValue) {
    m_OnChangeEvent.Raise(i_bValue);
    if (i_bValue) m_OnSelectedEvent.Raise();
}
void UIElement_Toggle::Set(bool i_bValue, bool i_bNotify) {
    if (CheckBox* toggle = m_Handle ? m_Handle->handledToggle() : nullptr) toggle->Set(i_bValue, i_bNotify);
}
void UIElement_Toggle::SetLocked(bool i_bValue) {
    if (m_Overlay) m_Overlay->SetLocked(i_bValue);
}

// --- buttons of which one is selected ---

namespace {
// These are raw pointers, so a button has to leave the list in OnDisabled.
std::vector<UIElement_ToggleButton*> s_ToggleButtons; // enabled ones, in the order in which they became so
bool s_bTelling = false;                              // one selected meanwhile is selected silently
} // namespace

void UIElement_ToggleButton::Visit(Fields& v) {
    v("group", m_Group);
    v("background", m_Background);
    v("label", m_Label);
    v("backgroundNormal", m_BackgroundNormalColor);
    v("backgroundSelected", m_BackgroundSelectedColor);
    v("labelNormal", m_LabelNormalColor);
    v("labelSelected", m_LabelSelectedColor);
}
void UIElement_ToggleButton::OnEnabled() {
    // A button comes back unselected each time it is enabled. InternalSet is called directly
    // because Set would return early on an unchanged value and leave the colours unapplied.
    InternalSet(false, false);
    s_ToggleButtons.push_back(this);
}
void UIElement_ToggleButton::OnDisabled() {
    std::erase(s_ToggleButtons, this);
}
bool UIElement_ToggleButton::isColliderEnabled() const {
    auto* area = GetComponent<TouchArea>();
    return area && area->enabled();
}
void UIElement_ToggleButton::SetLabel(const std::string& i_Label) {
    UIBinder::Bind(m_Label, i_Label);
}
void UIElement_ToggleButton::GetToggleButtonsByGroup(int i_Group, std::vector<UIElement_ToggleButton*>& o_List) {
    o_List.clear();
    // Group 0 means "no group", so asking for it gives an empty list rather than all ungrouped
    // buttons.
    for (auto* button : s_ToggleButtons)
        if (i_Group && button->m_Group == i_Group) o_List.push_back(button);
}
void UIElement_ToggleButton::OnClick() {
    if (isColliderEnabled()) Set(true);
}
void UIElement_ToggleButton::Set(bool i_bValue, bool i_bNotify) {
    // Setting the present value again does nothing, so a click on the selected button raises no
    // second event.
    if (i_bValue != m_bValue) InternalSet(i_bValue, i_bNotify);
}
// Peers are switched off before this button is switched on, so a group never holds two selected
// ones. If A is selected in group 3 and B is clicked, A turns false and takes its normal colours,
// then B turns true, is recoloured and raises its event. The loop runs over a copy, so a change to
// the list meanwhile cannot break the iteration.
void UIElement_ToggleButton::InternalSet(bool i_bValue, bool i_bNotify) {
    if (m_Group && i_bValue)
        for (auto* other : std::vector(s_ToggleButtons))
            if (other != this && other->m_Group == m_Group && other->m_bValue) other->InternalSet(false, true);
    m_bValue = i_bValue;
    UIBinder::Bind(m_Background, i_bValue ? m_BackgroundSelectedColor : m_BackgroundNormalColor);
    UIBinder::Bind(m_Label, i_bValue ? m_LabelSelectedColor : m_LabelNormalColor);
    if (!i_bValue || !i_bNotify || s_bTelling) return;
    // While the listeners run, any button they select changes state and colours but raises
    // nothing, in whichever group it is. This keeps handlers that select buttons from calling each
    // other without end. The destructor clears the flag even if a listener throws.
    struct Telling {
        Telling() { s_bTelling = true; }
        ~Telling() { s_bTelling = false; }
    } telling;
    m_OnSelected.Raise();
}

// --- a row of toggles ---

void UIElement_ToggleGroupElement::Visit(Fields& v) {
    v("toggle", m_ToggleHandle);
    v("button", m_ButtonHandle);
    v("widget", m_Widget);
    v("id", m_ToggleId);
    v("selectedLabel", m_SelectedLabel);
    v("deselectedLabel", m_DeselectedLabel);
}
void UIElement_ToggleGroupElement::OnTemplateSetup() {
    if (!m_ToggleHandle) m_ToggleHandle = GetComponentInChildren<ZoNGUIToggleHandle>(true);
    if (!m_ButtonHandle) m_ButtonHandle = GetComponentInChildren<ZoNGUIButtonHandle>(true);
    if (!m_Widget) m_Widget = GetComponent<Visual>();
}
void UIElement_ToggleGroupElement::OnEnabled() {
    m_WhileEnabled.To(m_ToggleHandle, &ZoNGUIToggleHandle::onChangeEvent, this,
                      &UIElement_ToggleGroupElement::OnChange);
    m_WhileEnabled.To(m_ButtonHandle, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_ToggleGroupElement::OnClick);
}
void UIElement_ToggleGroupElement::OnChange(bool i_bValue) {
    // Being switched off is not reported; the group hears only of the element that was turned on.
    if (i_bValue) m_OnSelectedEvent.Raise(*this);
}
void UIElement_ToggleGroupElement::SetData(const Data& i_Data) {
    m_Data = i_Data;
    // Both labels get the same text. A caller that wants them to differ sets one of them after
    // SetData, since this call overwrites both.
    SetSelectedLabelText(m_Data.text());
    SetDeselectedLabelText(m_Data.text());
}
void UIElement_ToggleGroupElement::Select(bool i_bSelected) {
    if (CheckBox* toggle = m_ToggleHandle ? m_ToggleHandle->handledToggle() : nullptr) toggle->Set(i_bSelected);
}

void UIElement_ToggleGroup::Visit(Fields& v) {
    v("toggles", m_Toggles);
    v("grid", m_TogglesGrid);
    v("size", m_ToggleDesiredSize);
    v("spacing", m_ToggleSpacing);
    v("maxSize", m_MaxTogglesSize);
}
void UIElement_ToggleGroup::OnEnabled() {
    for (const auto& toggle : m_Toggles) {
        m_WhileEnabled.To(toggle, &UIElement_ToggleGroupElement::onSelectedEvent, this,
                          &UIElement_ToggleGroup::OnSelected);
        m_WhileEnabled.To(toggle, &UIElement_ToggleGroupElement::onClickEvent, this, &UIElement_ToggleGroup::OnClick);
    }
}
// Gives null for an index out of range as well as for an empty entry. The -1 of GetIndexFromId can
// therefore be passed on without a check.
UIElement_ToggleGroupElement* UIElement_ToggleGroup::At(int i_Index) const {
    return i_Index >= 0 && i_Index < int(m_Toggles.size()) ? m_Toggles[size_t(i_Index)].get() : nullptr;
}
int UIElement_ToggleGroup::GetIndexFromId(const std::string& i_Id) const {
    for (int i = 0; i < int(m_Toggles.size()); ++i)
        if (At(i) && At(i)->toggleId() == i_Id) return i;
    return -1;
}
void UIElement_ToggleGroup::SetToggleActiveByIndex(int i_Index, bool i_bActive) {
    // Showing or hiding a toggle changes how many share the width, but nothing is resized here;
    // Refresh has to follow.
    UIBinder::BindActive(At(i_Index), i_bActive);
}
void UIElement_ToggleGroup::SetToggleSelectedByIndex(int i_Index) {
    if (auto* toggle = At(i_Index)) toggle->Select(true);
}
// With a size of 200, spacing 10 and a maximum of 1000, four active toggles want 840 and keep
// cells of 210 and widths of 200. Five want 1050, which is too much, so the cell becomes 1000 / 5
// = 200 and the width 190.
void UIElement_ToggleGroup::ResizeToggles() {
    // Only the toggle's own active flag counts, so the result is right even while a parent is
    // hidden.
    auto active = std::count_if(m_Toggles.begin(), m_Toggles.end(),
                                [](const auto& toggle) { return toggle && toggle->object().activeSelf(); });
    float wanted = m_ToggleDesiredSize + m_ToggleSpacing;
    // The test for active > 0 also protects the division below.
    bool bTight = active > 0 && wanted * float(active) > m_MaxTogglesSize;
    float cell = std::floor(bTight ? m_MaxTogglesSize / float(active) : wanted),
          width = bTight ? cell - m_ToggleSpacing : m_ToggleDesiredSize;
    for (const auto& toggle : m_Toggles) {
        if (!toggle) continue;
        if (Visual* widget = toggle->widget()) {
            // With spacing wider than a tight cell the width would be negative, for example 5 - 10
            // = -5, so it stops at 0.
            widget->SetWidth(std::max(0, int(std::floor(width))));
            UIRectExtension::UpdateHierarchyAnchors(widget, false);
        }
        if (CheckBox* box = toggle->toggleHandle() ? toggle->toggleHandle()->handledToggle() : nullptr) box->StartUp();
    }
    if (m_TogglesGrid) m_TogglesGrid->cellWidth = std::max(cell, 0.f);
}
void UIElement_ToggleGroup::Refresh() {
    // The grid places its cells by the cell width, so that must be set before it repositions.
    ResizeToggles();
    if (m_TogglesGrid) m_TogglesGrid->Reposition();
}

// --- tab ---

void UIElement_Tab::Visit(Fields& v) {
    v("button", m_Button);
    v("switch", m_UISwitchController);
}
void UIElement_Tab::OnTemplateSetup() {
    if (!m_Button) m_Button = GetComponentInChildren<ZoNGUIButtonHandle>(true);
    if (!m_UISwitchController) m_UISwitchController = GetComponentInChildren<UISwitchController>(true);
}
void UIElement_Tab::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_Tab::OnClick);
}
void UIElement_Tab::SetSelected(bool i_bSelected) {
    UIBinder::Bind(m_UISwitchController, "default", i_bSelected ? "selected" : "unselected");
}

// --- a row of tabs ---

void UIElement_Tabs::OnEnabled() {
    Connect();
}
void UIElement_Tabs::Connect() {
    // The old subscriptions go first; otherwise a second Connect would listen twice to tabs
    // already known.
    m_WhileEnabled.Stop();
    for (UIElement_Tab* tab : GetComponentsInChildren<UIElement_Tab>(true)) // one may be shown later
        m_WhileEnabled.To(tab->onTabClickEvent(), this, &UIElement_Tabs::OnClick);
    // Applied again so that tabs added since the last call also get their look.
    Select(m_Selected);
}
void UIElement_Tabs::Select(int i_Index) {
    // The index is stored unchecked: one that fits no tab, such as -1, leaves all of them
    // unselected.
    m_Selected = i_Index;
    auto tabs = GetComponentsInChildren<UIElement_Tab>(true);
    for (int i = 0; i < int(tabs.size()); ++i) tabs[size_t(i)]->SetSelected(i == i_Index);
}
void UIElement_Tabs::OnClick(UIElement_Tab& i_Tab) {
    auto tabs = GetComponentsInChildren<UIElement_Tab>(true);
    int index = int(std::find(tabs.begin(), tabs.end(), &i_Tab) - tabs.begin());
    if (index == m_Selected) return;
    // The selection changes before the event is raised, so listeners already read the new index
    // from selected().
    Select(index);
    m_OnSelectedEvent.Raise(index);
}

} // namespace framework

template struct engine::Class<framework::UIElement_Toggle>;
template struct engine::Class<framework::UIElement_ToggleButton>;
template struct engine::Class<framework::UIElement_ToggleGroupElement>;
template struct engine::Class<framework::UIElement_ToggleGroup>;
template struct engine::Class<framework::UIElement_Tab>;
template struct engine::Class<framework::UIElement_Tabs>;
