// This is the base of all screens of the menu with a bar at the top. It has what they share: a title, and a way back. A
// new one is a template that changes "ui/screen", and a class that fills it:
//
//   <object name="Friends" template="ui/screen">                       content/QUI/profile/p_UIContent_Friends.xml
//     <UIContent_Friends list="List"/>
//     <object name="Screen/Title"><UILocalizedLabel key="friends_title"/></object>
//     <object name="Screen/Room/List" template="ui/list"><Frame left="0" right="0.5" bottom="0" top="1"/></object>
//   </object>
//
//   class UIContent_Friends : public UIContent_Screen {
//   public:
//       void ContentWillAppear() override {
//           m_List->Fill<UIElement_ListRow>(count, [&](UIElement_ListRow& row, int i) { row.Set(...); });
//       }
//       void Visit(Fields& v) override { UIContent_Screen::Visit(v); v("list", m_List); }
//   private:
//       Ref<ListView> m_List;
//   };
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"

namespace framework {

class UIContent_Screen : public UIContent {
public:
    // The button and the back key. Who listens decides what happens; with nobody there the screen goes.
    EventPort<>& onBackEvent() { return m_OnBackEvent.port(); }
    void SetTitle(const std::string& i_Text);

    void ContentDidAppear() override; // screens that override it call the base
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    UIContent_Screen() = default;

private:
    void GoBack();
    Ref<TextLabel> m_Title;
    Ref<ZoNGUIButtonHandle> m_BackButton;
    Event<> m_OnBackEvent;
};

// On the backdrop of a screen: while nothing shines through, the world behind it is not drawn.
class WorldCover : public Component {
protected:
    void OnLateUpdate() override;
    void OnDisabled() override { Cover(false); }

private:
    void Cover(bool i_bCovers);
    bool m_bCovers = false;
};

// A row of a list: a title, and a value at its end.
class UIElement_ListRow : public Component {
public:
    void Set(const std::string& i_Label, const std::string& i_Value = "");
    void Visit(Fields& v) override;

private:
    Ref<TextLabel> m_Label, m_Value;
};

} // namespace framework
