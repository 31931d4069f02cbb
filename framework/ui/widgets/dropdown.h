// A button that opens a list of options. Choosing one closes the list and shows it on the button.
#pragma once

#include "framework/ui/widgets/ui_element.h"

namespace framework {

// label() falls back at each call: an entry with id "eu" and no label reads "eu", one with both
// empty gives an empty text. The returned references point into the entry and end with it.
struct ButtonDropdownEntry {
    std::string m_Id, m_Label; // without a label the id is shown
    Ref<Sprite> m_Icon;
    const std::string& id() const { return m_Id; }
    const std::string& label() const { return m_Label.empty() ? m_Id : m_Label; }
    Sprite* icon() const { return m_Icon.get(); }
};

enum class EButtonDropdownOptionState : int32_t { Normal, Hovered, Selected };

class UIElement_Button_Dropdown_Option : public Component, public PointerHandler {
public:
    void Init(const ButtonDropdownEntry& i_Entry, Transform* i_AnchorParent, int i_CellHeight);
    const ButtonDropdownEntry& entry() const { return m_Entry; }
    // Select and Deselect only write the wanted state. When both run before the late update, the
    // last call wins and the earlier one is not seen.
    void Select() { m_NextState = EButtonDropdownOptionState::Selected; }
    void Deselect() { m_NextState = EButtonDropdownOptionState::Normal; }
    EventPort<UIElement_Button_Dropdown_Option&>& onClick() { return m_OnClick.port(); }
    // The option passes itself along, so that a listener knows which one was clicked without
    // having to look it up.
    void OnClick() override { m_OnClick.Raise(*this); }
    void OnHover(bool i_bOver) override;
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnLateUpdate() override; // a new state shows at the end of the frame

private:
    // Held by value, so entry() does not depend on the object that was handed to Init.
    ButtonDropdownEntry m_Entry;
    EButtonDropdownOptionState m_State = EButtonDropdownOptionState::Normal,
                               m_NextState = EButtonDropdownOptionState::Normal;
    Ref<Visual> m_Widget;
    Ref<TextLabel> m_Label;
    Ref<SpriteImage> m_Icon;
    Ref<UISwitch> m_Switch; // "normal", "hovered", "selected"
    Event<UIElement_Button_Dropdown_Option&> m_OnClick;
};

class UIElement_Button_Dropdown : public Component, public PointerHandler {
public:
    enum class EDropdownPosition : int32_t { Top, Bottom };
    ENUM_NAMES_FRIEND(EDropdownPosition)
    static constexpr int m_DistanceFromButton = 10;

    EventPort<const ButtonDropdownEntry*>& onChange() {
        return m_OnChange.port(); // after every selection; none: nothing could be selected
    }
    void SetEntries(std::vector<ButtonDropdownEntry> i_Entries);
    // An empty list takes the same way as a filled one, so SetEntries has to cope with no entries
    // at all.
    void Clear() { SetEntries({}); }
    // Only the id is stored here. The call itself neither selects an option nor raises onChange.
    void SetDefaultOption(std::string i_Id) { m_DefaultId = std::move(i_Id); }
    void SetSelectedOption(const std::string& i_Id);
    // The pointer leads into the selected option's own entry, so it is good only as long as that
    // option lives. Copy the entry to keep it longer. Null means that nothing is selected.
    const ButtonDropdownEntry* GetSelectedEntry() const {
        return m_SelectedOption ? &m_SelectedOption->entry() : nullptr;
    }
    bool IsOpen() const { return m_bOpen; }
    void Close();
    // m_bOpen alone decides what a click does, so it has to be kept in step with whether the list
    // is shown.
    void OnClick() override { m_bOpen ? Close() : Open(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    // Closing both here and in OnDisabled means that a list left open when the widget goes off is
    // not found open when it comes back.
    void OnEnabled() override { Close(); }
    void OnDisabled() override { Close(); }
    void OnLateUpdate() override;

private:
    void Open();
    void FillGrid();
    void ResetScroll();
    Routine ScrollAgain();
    int RowsWithRoom(const Visual& i_Button, bool i_bBelow) const;
    void ShowSelection();
    void OnDropdownOptionClick(UIElement_Button_Dropdown_Option& i_Option);
    UIElement_Button_Dropdown_Option* Find(const std::string& i_Id) const;

    Ref<PushButton> m_Button;
    Ref<TextLabel> m_ButtonLabel;
    Ref<SpriteImage> m_ButtonIcon;
    Ref<Box> m_ScrollViewContainer;
    Ref<SceneObject> m_CoveringBackground;
    Ref<ScrollArea> m_ScrollView;
    Ref<CellGrid> m_Grid;
    EDropdownPosition m_DropdownPosition = EDropdownPosition::Bottom;
    int32_t m_MaxVisibleElements = 5;
    Ref<UIElement_Button_Dropdown_Option> m_DropdownOptionPrefab;
    bool m_HideWhenDisabled = false, m_bOpen = false;
    std::string m_Placeholder = "-", m_DefaultId;
    Ref<Sprite> m_IconPlaceholder;
    std::vector<ButtonDropdownEntry> m_DropdownEntries;
    std::vector<Ref<UIElement_Button_Dropdown_Option>> m_Options;
    // GetSelectedEntry reads through this on each call. While it is empty, no entry is reported,
    // whatever m_DefaultId says.
    Ref<UIElement_Button_Dropdown_Option> m_SelectedOption;
    Event<const ButtonDropdownEntry*> m_OnChange;
};

} // namespace framework
