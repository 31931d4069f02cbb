// One of several wheels that turn at the same time: its name, how long it still turns, and whether it has something for the player.
#pragma once

#include "engine/text/date_time.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_WheelOfFortune_EventToggle : public UIElementBase {
public:
    struct Data {
        std::string name;
        DateTime end;
    };
    void SetData(const Data& i_Data);
    void SetSelected(bool i_bSelected);
    void SetAdsNotificationCounterVisible(bool i_bVisible); // a film brings a spin; seen while another wheel is shown
    void SetNewWidgetVisible(bool i_bVisible);
    EventPort<UIElement_WheelOfFortune_EventToggle&>& onButtonClick() { return m_OnButtonClick.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    void ShowMark() { BindActive(m_Mark, m_bFilmWaits && !m_bSelected); }
    void ShowTime();
    Data m_Data;
    bool m_bSelected = false, m_bFilmWaits = false;
    double m_NextTime = 0;
    Ref<TextLabel> m_Name, m_Timer;
    Ref<SceneObject> m_Mark;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController>
        m_Switch; // layers "selectionStatus": selected, unselected; "newWidgetStatus": visible, hidden
    Listening m_WhileEnabled;
    Event<UIElement_WheelOfFortune_EventToggle&> m_OnButtonClick;
};

} // namespace game
