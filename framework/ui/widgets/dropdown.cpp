/*
 * Lets the player choose one entry from a list that opens beside a button. SetEntries builds one
 * option object per entry; a click on an option closes the list, selects by id, updates the button
 * and raises the change event. Opening places the list on the side with room, sizes it and scrolls
 * to the selected option, and does so again a frame later. Options only note their next look, and
 * a late update passes it to their switch.
 */
#include "framework/ui/widgets/dropdown.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

// --- one option ---

void UIElement_Button_Dropdown_Option::Visit(Fields& v) {
    v("widget", m_Widget);
    v("label", m_Label);
    v("icon", m_Icon);
    v("switch", m_Switch);
}
void UIElement_Button_Dropdown_Option::OnTemplateSetup() {
    if (!m_Widget) m_Widget = GetComponent<Visual>();
    if (!m_Label) m_Label = GetComponentInChildren<TextLabel>(true);
    if (!m_Switch) m_Switch = GetComponent<UISwitch>();
}
void UIElement_Button_Dropdown_Option::Init(const ButtonDropdownEntry& i_Entry, Transform* i_AnchorParent,
                                            int i_CellHeight) {
    m_Entry = i_Entry;
    UIBinder::Bind(m_Label, i_Entry.label());
    UIBinder::Bind(m_Icon, i_Entry.icon());
    // Without a widget the texts are still set, but there is nothing to size or anchor.
    if (!m_Widget) return;
    m_Widget->SetHeight(i_CellHeight);
    // Left at 0 and right at 1 of the parent, both without offset, stretch the option over the
    // parent's full width.
    UIRectExtension::SetUILeftAnchor(m_Widget.get(), i_AnchorParent, 0.f, 0);
    UIRectExtension::SetUIRightAnchor(m_Widget.get(), i_AnchorParent, 1.f, 0);
    UIRectExtension::UpdateHierarchyAnchors(m_Widget.get(), true);
}
void UIElement_Button_Dropdown_Option::OnHover(bool i_bOver) {
    // A selected option ignores the pointer, so hovering over it and leaving can't take its look
    // away.
    if (m_NextState != EButtonDropdownOptionState::Selected)
        m_NextState = i_bOver ? EButtonDropdownOptionState::Hovered : EButtonDropdownOptionState::Normal;
}
void UIElement_Button_Dropdown_Option::OnLateUpdate() {
    // The look changes at most once a frame: a pointer that enters and leaves within the same
    // frame causes no switch at all.
    if (std::exchange(m_State, m_NextState) == m_NextState || !m_Switch) return;
    m_Switch->SetState(m_State == EButtonDropdownOptionState::Normal    ? "normal"
                       : m_State == EButtonDropdownOptionState::Hovered ? "hovered"
                                                                        : "selected",
                       true);
}

// --- the list ---

void UIElement_Button_Dropdown::Visit(Fields& v) {
    v("button", m_Button);
    v("buttonLabel", m_ButtonLabel);
    v("buttonIcon", m_ButtonIcon);
    v("container", m_ScrollViewContainer);
    v("background", m_CoveringBackground);
    v("scrollView", m_ScrollView);
    v("grid", m_Grid);
    v("position", m_DropdownPosition);
    v("maxVisible", m_MaxVisibleElements);
    v("option", m_DropdownOptionPrefab);
    v("hideWhenDisabled", m_HideWhenDisabled);
    v("placeholder", m_Placeholder);
    v("iconPlaceholder", m_IconPlaceholder);
}
void UIElement_Button_Dropdown::OnCreated() {
    if (!m_Button) m_Button = GetComponent<PushButton>();
    ShowSelection();
}

void UIElement_Button_Dropdown::SetEntries(std::vector<ButtonDropdownEntry> i_Entries) {
    Close();
    // Forgotten before FillGrid destroys the old options, so the selection below doesn't call
    // Deselect on one of them.
    m_SelectedOption = nullptr;
    m_DropdownEntries = std::move(i_Entries);
    FillGrid();
    bool bAny = !m_DropdownEntries.empty();
    if (m_Button) m_Button->SetUsable(bAny);
    if (m_HideWhenDisabled) object().SetActive(bAny);
    // An empty id selects the default or the first entry, and tells listeners even when the list
    // is now empty.
    SetSelectedOption("");
}
void UIElement_Button_Dropdown::FillGrid() {
    if (!m_Grid || !m_ScrollView) return;
    // The loop walks a copy of the children, since taking one off its parent changes the original
    // list.
    for (SceneObject* child : std::vector(m_Grid->object().children())) {
        child->SetActive(false);
        // Taken off the grid at once, so the old options aren't laid out among the new ones,
        // whenever their destruction takes effect.
        child->transform().SetParent(nullptr);
        Destroy(child);
    }
    m_Options.clear();
    if (!m_DropdownOptionPrefab) return;
    for (const ButtonDropdownEntry& entry : m_DropdownEntries) {
        SceneObject* made = CopyBelow(m_DropdownOptionPrefab->object(), &m_Grid->transform());
        made->transform().SetLocalPose({}, {});
        made->SetActive(true);
        auto* option = made->GetComponent<UIElement_Button_Dropdown_Option>();
        option->Init(entry, &m_ScrollView->transform(), int(m_Grid->cellHeight));
        option->onClick().Subscribe(this, &UIElement_Button_Dropdown::OnDropdownOptionClick);
        m_Options.push_back(option);
    }
}

UIElement_Button_Dropdown_Option* UIElement_Button_Dropdown::Find(const std::string& i_Id) const {
    // With two entries of the same id, the earlier one is found.
    for (const auto& option : m_Options)
        if (option && option->entry().id() == i_Id) return option.get();
    return nullptr;
}
void UIElement_Button_Dropdown::SetSelectedOption(const std::string& i_Id) {
    // An unknown or empty id falls back to the default when one is set, and otherwise to the first
    // entry. With entries a and b and b as default, asking for x selects b.
    auto* option = i_Id.empty() ? nullptr : Find(i_Id);
    if (!option && !m_DefaultId.empty())
        option = Find(m_DefaultId);
    else if (!option && !m_DropdownEntries.empty())
        option = Find(m_DropdownEntries[0].id());
    if (m_SelectedOption) m_SelectedOption->Deselect();
    m_SelectedOption = option;
    if (option) option->Select();
    ShowSelection();
    // Raised on every call, even if the selection is the same as before.
    m_OnChange.Raise(GetSelectedEntry());
}
void UIElement_Button_Dropdown::ShowSelection() {
    const ButtonDropdownEntry* entry = GetSelectedEntry();
    UIBinder::Bind(m_ButtonLabel, entry ? entry->label() : m_Placeholder);
    UIBinder::Bind(m_ButtonIcon, entry ? entry->icon() : m_IconPlaceholder.get());
}
void UIElement_Button_Dropdown::OnDropdownOptionClick(UIElement_Button_Dropdown_Option& i_Option) {
    // Closed first, so a listener of the change event finds the list already shut.
    Close();
    SetSelectedOption(i_Option.entry().id());
}

void UIElement_Button_Dropdown::Open() {
    if (m_bOpen || (m_Button && !m_Button->IsEnabled())) return;
    m_bOpen = true;
    // The container is switched on before its size and scroll position are worked out.
    UIBinder::BindActive(m_ScrollViewContainer, true);
    UIBinder::BindActive(m_CoveringBackground, true);
    ResetScroll();
    StartRoutine(ScrollAgain());
}
// A scroll area that is seen for the first time goes to its start, away from what is selected.
Routine UIElement_Button_Dropdown::ScrollAgain() {
    co_await NextFrame{};
    // The list may have been closed during the frame that was waited for.
    if (m_bOpen) ResetScroll();
}
void UIElement_Button_Dropdown::Close() {
    UIBinder::BindActive(m_ScrollViewContainer, false);
    UIBinder::BindActive(m_CoveringBackground, false);
    m_bOpen = false;
}
void UIElement_Button_Dropdown::OnLateUpdate() { // a touch anywhere else closes it
    if (!m_bOpen) return;
    // Climbs from the selected object through its parents. Reaching this dropdown keeps the list
    // open; reaching the covering background, which may itself lie below the dropdown, closes it,
    // and so does running out of parents or having nothing selected.
    SceneObject* selected = Pointer::selected();
    const SceneObject* above = selected;
    while (above && above != &object() && above != m_CoveringBackground.get()) above = above->parent();
    if (above != &object()) Close();
}

// How many rows the view around the button shows on one side of it; all where nothing cuts them off.
int UIElement_Button_Dropdown::RowsWithRoom(const Visual& i_Button, bool i_bBelow) const {
    // The caller has to make sure that there is a grid, as its cell height is the divisor at the
    // end.
    const Pane* around = i_Button.pane();
    if (!around || !around->bClip) return m_MaxVisibleElements;
    const auto button = i_Button.worldCorners(), view = around->worldCorners();
    // World length of one unit of height. A button 40 high whose corners lie 0.2 apart gives
    // 0.005, so 1.0 of free space is 200 units; with a distance of 8 and cells of 48, that is 4
    // rows. The two lower limits keep the divisors above zero.
    const float unit = (button[2].y - button[0].y) / float(std::max(i_Button.height(), 1));
    const float room = (i_bBelow ? button[0].y - view[0].y : view[2].y - button[2].y) / std::max(unit, 1e-6f);
    return int((room - m_DistanceFromButton) / m_Grid->cellHeight);
}
void UIElement_Button_Dropdown::ResetScroll() {
    if (!m_ScrollView || !m_ScrollView->pane() || !m_Grid) return;
    auto* widget = m_Button ? m_Button->GetComponent<Visual>() : nullptr;
    const int count = int(m_DropdownEntries.size());
    constexpr int c_Fewest = 5; // are seen in any case, on the other side if need be
    // Never more than the maximum, which the clamp below relies on for its bounds.
    const int few = std::min({count, c_Fewest, m_MaxVisibleElements});
    bool bBelow = m_DropdownPosition == EDropdownPosition::Bottom;
    int room = widget ? RowsWithRoom(*widget, bBelow) : m_MaxVisibleElements;
    // The side changes only if the preferred one has too few rows and the other has more. With 12
    // entries, at most 8 visible, 3 rows below and 6 above, a list meant for below goes above with
    // 6.
    if (const int other = widget ? RowsWithRoom(*widget, !bBelow) : 0; room < few && other > room) {
        bBelow = !bBelow;
        room = other;
    }
    // If neither side has enough, the fewest are shown anyway: 3 rows on one side and 2 on the
    // other still give 5 of 12. A negative room is lifted the same way.
    const int rows = std::min(count, std::clamp(room, few, m_MaxVisibleElements));
    // Half a row more says that the list goes on.
    const int height = int(m_Grid->cellHeight * (float(rows) + (rows < count ? 0.5f : 0)));
    // Counted from the button's middle: a height of 40 and a distance of 8 give 28, so a list
    // below runs from -28 down to -28 minus its height.
    int near = (widget ? widget->height() : 0) / 2 + m_DistanceFromButton;
    Box* container = m_ScrollViewContainer.get();
    UIRectExtension::SetUIBottomAnchor(container, 0.5f, bBelow ? -near - height : near);
    UIRectExtension::SetUITopAnchor(container, 0.5f, bBelow ? -near : near + height);
    UIRectExtension::UpdateHierarchyAnchors(container, true);
    // The rows are laid out and the scroll put back to its start before the selected option's
    // position is measured.
    m_Grid->Reposition();
    m_ScrollView->ResetPosition();
    if (!m_SelectedOption) return;
    Transform& panel = m_ScrollView->transform();
    auto corners = m_ScrollView->pane()->worldCorners();
    // How far the option lies from the middle of the view, in the panel's own space; moving by the
    // opposite amount centres it, along the directions that can scroll.
    Vector3 away = panel.InverseTransformPoint(m_SelectedOption->transform().position()) -
                   panel.InverseTransformPoint((corners[0] + corners[2]) / 2);
    m_ScrollView->MoveRelative(
        {m_ScrollView->canMoveHorizontally() ? -away.x : 0, m_ScrollView->canMoveVertically() ? -away.y : 0});
    // Centring the first or last option would leave empty space beyond the end of the list, so the
    // content is pulled back within its bounds.
    m_ScrollView->RestrictWithinBounds(true, false, true);
}

} // namespace framework

template struct engine::Class<framework::UIElement_Button_Dropdown_Option>;
template struct engine::Class<framework::UIElement_Button_Dropdown>;
