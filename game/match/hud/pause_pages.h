// The pause page lies over the running match: Escape, or the button for fingers, opens a panel with the options, and
// closes it again. The match goes on meanwhile. Every option is a row of the table of options; a template says which
// ones are on which tab:
//
//   <tabs><t options="VolumeMaster VolumeMusic" fingers="VolumeMaster"/></tabs> <!-- other ones on a touch screen -->
#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/game_definitions.h"
#include "game/match/hud/hud_page.h"
#include "game/match/rules/match_options.h"

namespace game {

// A row of the options: a switch, a slider, or three ways to choose from.
class UIElement_MatchOption : public Component, protected UIBinder {
public:
    void Show(const MatchOption& i_Option, const GameModeClient* i_Client);
    void SetUsable(bool i_bUsable);
    const MatchOption* option() const { return m_Option; }
    auto& onChangedEvent() { return m_OnChangedEvent.port(); } // by the player's hand
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void Change(float i_Value);
    Ref<TextLabel> m_Label, m_Number;
    float m_Value = 0;
    Ref<ZoNGUIToggleHandle> m_Toggle;
    Ref<ZoNGUISliderHandle> m_Slider;
    Ref<UIElement_Tabs> m_Choice;
    const MatchOption* m_Option = nullptr;
    Listening m_WhileEnabled;
    Event<const MatchOption&, float> m_OnChangedEvent;
};

class UIPage_InGameOptions : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { m_WhileOpen.Stop(); }

private:
    struct Tab {
        std::string options, fingers;
        Ref<SceneObject> keys; // below the options, for who holds no touch screen
        void Visit(Fields& v);
    };
    void ShowTab(int i_Index);
    void ShowLayout(); // as it will be after the change
    Ref<UIElement_Tabs> m_Toggles;
    std::vector<Tab> m_Tabs;
    Ref<UIElement_MatchOption> m_Row;
    float m_RowHeight = 62;
    Ref<ZoNGUIButtonHandle> m_ButtonCancel, m_ButtonLeave, m_ButtonCalibrate;
    Ref<TextureImage> m_InputPreview;
    std::vector<Ref<UIElement_MatchOption>> m_Rows;
    Listening m_WhileOpen, m_WhileThere;
};

// The button that opens the pause panel.
class UIPage_InGamePause : public HudPage {
public:
    void Visit(Fields& v) override;

protected:
    void OnOpen() override;
    void OnTick() override;
    void OnClose() override { m_WhileOpen.Stop(); }

private:
    void Pause();
    Ref<ZoNGUIButtonHandle> m_Button;
    Listening m_WhileOpen;
};

} // namespace game
