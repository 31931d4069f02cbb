// Things that follow a button, a toggle or a dropdown by themselves, so that no screen has to tell them.
//
//   <object name="Buy" template="ui/button"><UIButtonStateSwitch/><UISwitch states="enabled, disabled"> ...
#pragma once

#include "framework/ui/widgets/dropdown.h"

namespace framework {

class UIButtonDisabler : public Component { // a button, and a glow that it only has while one can use it
public:
    void SetButtonInDisableState(bool i_bDisabled);
    void Visit(Fields& v) override;

private:
    Ref<PushButton> m_Button;
    Ref<SceneObject> m_Glow;
};

class UIButtonStateSwitch : public Component { // a switch goes to "enabled" and "disabled" with its button
public:
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnCreated() override;

private:
    void OnStateChanged(bool i_bEnabled);
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitch> m_UISwitch;
};

class QUIToggledObjects : public Component { // from its first change on; until then they are as they were authored
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnChange(bool i_bValue);
    Ref<ZoNGUIToggleHandle> m_Toggle;
    std::vector<Ref<SceneObject>> m_WhileSelected, m_WhileDeselected;
    Listening m_WhileEnabled;
};

class DropdownIndexManager : public Component { // one handler serves several dropdowns
public:
    // The number of the dropdown, and what was chosen; none: nothing could be.
    EventPort<int, const ButtonDropdownEntry*>& onDropdownEntrySelected() { return m_OnDropdownEntrySelected.port(); }
    void SetIndex(int i_Index) { m_Index = i_Index; }
    UIElement_Button_Dropdown* handledDropdown() const { return m_Dropdown.Find(*this); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    Handled<UIElement_Button_Dropdown> m_Dropdown;
    int32_t m_Index = 0;
    Event<int, const ButtonDropdownEntry*> m_OnDropdownEntrySelected;
};

} // namespace framework
