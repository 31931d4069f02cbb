// Widgets that choose: toggles, buttons of which one is selected, rows of named toggles, tabs.
#pragma once

#include "framework/ui/widgets/ui_element.h"

namespace framework {

// Passes the changes of a checkbox handle on as two events, one for every change and one for
// turning on only. It keeps no value of its own; the state lives in the checkbox behind the
// handle. The handle is listened to only between OnEnabled and OnDisabled.
class UIElement_Toggle : public Component {
public:
    EventPort<bool>& onChangeEvent() { return m_OnChangeEvent.port(); }
    EventPort<>& onSelectedEvent() { return m_OnSelectedEvent.port(); } // only when it turns on
    // Has no effect when there is no handle or the handle has no checkbox.
    void Set(bool i_bValue, bool i_bNotify = true);
    void SetLocked(bool i_bValue);
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnChange(bool i_bValue);
    Ref<ZoNGUIToggleHandle> m_Handle;
    Ref<UIElement_WidgetOverlay> m_Overlay;
    Listening m_WhileEnabled;
    Event<bool> m_OnChangeEvent;
    Event<> m_OnSelectedEvent;
};

// Of those with one group number, other than 0, at most one is selected. A click only selects.
class UIElement_ToggleButton : public Component, public PointerHandler {
public:
    // Raised after the button and its peers have their new state. Being deselected raises nothing,
    // whatever i_bNotify says.
    EventPort<>& onSelected() { return m_OnSelected.port(); }
    bool value() const { return m_bValue; }
    // Passing false may leave a group with nothing selected; no other button steps in.
    void Set(bool i_bValue, bool i_bNotify = true);
    int group() const { return m_Group; }
    // False also when the object has no TouchArea. OnClick checks this, whereas Set works
    // regardless.
    bool isColliderEnabled() const;
    void SetLabel(const std::string& i_Label);
    // Replaces the contents of o_List. The pointers are not owned, and only buttons enabled at the
    // time of the call are included.
    static void GetToggleButtonsByGroup(int i_Group, std::vector<UIElement_ToggleButton*>& o_List);
    void OnClick() override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // Applies the value even if it is unchanged, which OnEnabled relies on to set the first
    // colours.
    void InternalSet(bool i_bValue, bool i_bNotify);
    // 0 leaves the button on its own: selecting it deselects no other.
    int32_t m_Group = 0;
    Ref<Visual> m_Background;
    Ref<TextLabel> m_Label;
    // Unless the template sets them, the normal background and the selected label are black, and
    // the other two have the default of Color.
    Color m_BackgroundNormalColor{0, 0, 0}, m_BackgroundSelectedColor, m_LabelNormalColor,
        m_LabelSelectedColor{0, 0, 0};
    bool m_bValue = false;
    Event<> m_OnSelected;
};

// One entry in a row of toggles. It may carry a toggle handle, a button handle or both: the first
// reports selection, the second plain clicks, and each event hands over the element itself so that
// the group can read its id.
class UIElement_ToggleGroupElement : public Component {
public:
    struct Data {
        std::string m_Text;
        const std::string& text() const { return m_Text; }
        void SetText(std::string i_Text) { m_Text = std::move(i_Text); }
        void Clear() { m_Text.clear(); }
    };
    EventPort<UIElement_ToggleGroupElement&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    EventPort<UIElement_ToggleGroupElement&>& onClickEvent() { return m_OnClickEvent.port(); }
    const std::string& toggleId() const { return m_ToggleId; }
    Visual* widget() const { return m_Widget.get(); }
    ZoNGUIToggleHandle* toggleHandle() const { return m_ToggleHandle.get(); }
    ZoNGUIButtonHandle* buttonHandle() const { return m_ButtonHandle.get(); }
    void SetData(const Data& i_Data);
    void SetSelectedLabelText(const std::string& i_Text) { UIBinder::Bind(m_SelectedLabel, i_Text); }
    void SetDeselectedLabelText(const std::string& i_Text) { UIBinder::Bind(m_DeselectedLabel, i_Text); }
    void Select(bool i_bSelected);
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnChange(bool i_bValue);
    void OnClick() { m_OnClickEvent.Raise(*this); }
    Ref<ZoNGUIToggleHandle> m_ToggleHandle;
    Ref<ZoNGUIButtonHandle> m_ButtonHandle;
    Ref<Visual> m_Widget;
    // The key by which the group finds this element and which its events carry. If two elements
    // share an id, lookups find only the first.
    std::string m_ToggleId;
    Ref<TextLabel> m_SelectedLabel, m_DeselectedLabel;
    Data m_Data;
    Listening m_WhileEnabled;
    Event<UIElement_ToggleGroupElement&> m_OnSelectedEvent, m_OnClickEvent;
};

// A row of toggles that fits into a width. Which of them exclude each other is up to their templates.
class UIElement_ToggleGroup : public Component {
public:
    // The string is the element's own id, passed by reference; a listener that keeps it for later
    // should take a copy.
    EventPort<const std::string&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    EventPort<const std::string&>& onClickEvent() { return m_OnClickEvent.port(); }
    int GetIndexFromId(const std::string& i_Id) const; // -1: none
    void SetToggleActiveByIndex(int i_Index, bool i_bActive);
    void SetToggleActiveById(const std::string& i_Id, bool i_bActive) {
        SetToggleActiveByIndex(GetIndexFromId(i_Id), i_bActive);
    }
    void SetToggleSelectedByIndex(int i_Index);
    // An unknown id becomes -1, for which no element is found, so nothing is selected.
    void SetToggleSelectedById(const std::string& i_Id) { SetToggleSelectedByIndex(GetIndexFromId(i_Id)); }
    // To be called after toggles were shown or hidden, since widths and positions are worked out
    // only here.
    void Refresh();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    UIElement_ToggleGroupElement* At(int i_Index) const;
    void ResizeToggles();
    void OnSelected(UIElement_ToggleGroupElement& e) { m_OnSelectedEvent.Raise(e.toggleId()); }
    void OnClick(UIElement_ToggleGroupElement& e) { m_OnClickEvent.Raise(e.toggleId()); }
    std::vector<Ref<UIElement_ToggleGroupElement>> m_Toggles;
    Ref<CellGrid> m_TogglesGrid;
    // With these defaults five toggles fill the width exactly; a sixth brings each down to 166,
    // which is 1000 / 6 rounded down.
    float m_ToggleDesiredSize = 200, m_ToggleSpacing = 0, m_MaxTogglesSize = 1000;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnSelectedEvent, m_OnClickEvent;
};

// A tab. The screen decides which one is selected.
class UIElement_Tab : public Component {
public:
    EventPort<UIElement_Tab&>& onTabClickEvent() { return m_OnTabClickEvent.port(); }
    // Changes only the look. The tab does not remember the state, and a click alone does not alter
    // it.
    void SetSelected(bool i_bSelected);
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick() { m_OnTabClickEvent.Raise(*this); }
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_UISwitchController; // layer "default": "selected", "unselected"
    Listening m_WhileEnabled;
    Event<UIElement_Tab&> m_OnTabClickEvent;
};

// The tabs below this object, of which one is selected: the first one, until the hand or the screen takes another.
class UIElement_Tabs : public Component {
public:
    EventPort<int>& onSelectedEvent() { return m_OnSelectedEvent.port(); } // of a click on another one
    int selected() const { return m_Selected; }
    void Select(int i_Index); // silently
    // Keeps the selected index, not the selected tab: a tab inserted before it moves the selection
    // to a neighbour.
    void Connect();           // anew, after a tab was added

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick(UIElement_Tab& i_Tab);
    Listening m_WhileEnabled;
    // Kept while disabled and applied again by OnEnabled, so the row returns with the same index.
    int m_Selected = 0;
    Event<int> m_OnSelectedEvent;
};

} // namespace framework
