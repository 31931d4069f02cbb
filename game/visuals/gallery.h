// Pages that show every piece of the interface: one that is arranged by hand, see content/scenes/gallery.xml, and one for
// each feature, which puts the pieces and screens of its folders in rows by itself.
#pragma once

#include "engine/objects/component.h"
#include "engine/ui/controls.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/namespace.h"

namespace game {

// Keeps a widget in a state that needs a hand to come about.
class GalleryState : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnStart() override { Show(); }
    void OnLateUpdate() override { Show(); }

private:
    void Show();
    PushButton::Look m_Look = PushButton::Look::Normal;
    std::string m_State;
};

// Fills what only code can fill.
class Gallery : public Component {
public:
    static void ShowPopup();
    static void ShowWebPage();
    static void ShowTooltip();
    static void ShowHints();
    static void ShowScreen();
    // Of content/ui/<feature> and content/QUI/<feature>. Answers how many units high the page is, when it is 1920 wide.
    static int ShowFeature(const std::string& i_Feature);
    static std::vector<std::string> Features();

protected:
    void OnCreated() override;

private:
    Listening m_WhileThere;
};

// A screen as small as one with tabs, a list and a button can be.
class UIContent_GalleryScreen : public UIContent_Screen {
public:
    void ContentWillAppear() override { ShowList(0); }
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void ShowList(int i_Tab);
    void Choose(int i_Row);
    Ref<UIElement_Tabs> m_Tabs;
    Ref<ListView> m_List;
    Ref<TextLabel> m_Chosen;
    Ref<ZoNGUIButtonHandle> m_Button;
};

} // namespace game
