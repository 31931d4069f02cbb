// On this screen the player sets what counts for the whole game. Everything counts at once and is kept. A template says
// what is on which tab; each name is an option that a match knows, too, or one of the list in the source. Features add
// rows of their own to a tab that has a name (setting.h):
//
//   <tabs><t name="controls" settings="Sensitivity AutoAimEnabled" fingers="FlightInputMethod"/></tabs>    <!-- more on a touch screen -->
//
// A tab may have a page of its own in place of rows (settings_page.h). One with nothing on it is hidden.
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/game_definitions.h"
#include "game/match/hud/pause_pages.h"
#include "game/menu/settings/setting.h"
#include "game/menu/settings/settings_page.h"

namespace game {

// A row of the settings.
class UIElement_Setting : public UIElementBase {
public:
    void Show(const std::string& i_Name);
    UIElement_MatchOption* option() const { return GetComponent<UIElement_MatchOption>(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Choose(const std::string& i_Id);
    const Setting* m_Setting = nullptr;
    Ref<TextLabel> m_Label;
    Ref<UIElement_Button_Dropdown> m_List;
    Ref<ZoNGUIToggleHandle> m_OnOff;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<TextLabel> m_ButtonLabel, m_Value; // the value: of what cannot be changed now
    Ref<SceneObject> m_Others[3];          // what shows the other kinds
    Listening m_WhileEnabled;
};

class UIContent_Settings : public UIContent_Screen {
public:
    void AskForTab(std::string i_Name) { m_AskedTab = std::move(i_Name); } // once, when it appears next
    void ContentDidLoad() override;
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentWillDisappear() override;
    void Visit(Fields& v) override;

private:
    struct Tab {
        std::string name, settings, fingers;
        Ref<SettingsPage> page; // in place of rows
        Ref<SceneObject> button, badge;
        Ref<SceneObject> keys; // below the rows, for who holds no touch screen
        std::vector<std::string> GetRows() const;
        bool HasContent() const { return page ? page->HasContent() : !GetRows().empty(); }
        void Visit(Fields& v);
    };
    static constexpr int c_WidestTab = 200;
    void ShowTabs();
    void ShowTab(int i_Index);
    void ShowRows();
    void OnChanged(const MatchOption& i_Option, float i_Value);
    void ShowLayout(); // of the buttons for fingers, as a match will show them
    Ref<UIElement_Tabs> m_Toggles;
    std::vector<Tab> m_Tabs;
    Ref<UIElement_Setting> m_Row;
    Ref<ScrollArea> m_View;
    float m_RowHeight = 72;
    int m_Tab = 0;
    std::string m_AskedTab;
    Ref<TextureImage> m_InputPreview;
    std::vector<Ref<UIElement_Setting>> m_Rows;
    std::vector<std::string> m_Names; // of those that are shown
    Listening m_OfRows;
    FlightInputMethod m_EnterMethod{};
    bool m_bEnterAutoAim = false, m_bEnterThreatMarkers = false;
};

} // namespace game
