// The columns of the home screen in which the features have their buttons.
#pragma once

#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/home_button.h"

namespace framework {
class HoverTip;
}

namespace game {

class UIElement_NotificationCounter;

class UIElement_HomeButton : public UIElementBase {
public:
    // Keeps only the address, so the HomeButton must outlive this element. It must be called
    // before Refresh or a click, as both follow the pointer.
    void Init(const HomeButton& i_Button) { m_HomeButton = &i_Button; }
    void Refresh();                    // asks the rules
    bool ShowTimeLeft(DateTime i_Now); // false: its time is over
    EventPort<const HomeButton&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    // Ends the click subscription, which OnEnabled makes again.
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    const HomeButton* m_HomeButton = nullptr;
    // Asked anew in each Refresh of a visible button; empty when the feature names no end.
    std::optional<DateTime> m_Ends;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Title, m_Detail;
    Ref<SceneObject> m_Lock;
    Ref<UIElement_NotificationCounter> m_Badge;
    Ref<HoverTip> m_Tip;
    Listening m_WhileEnabled;
    Event<const HomeButton&> m_OnSelectedEvent;
};

class UIElement_HomeButtons : public UIElementBase {
public:
    EventPort<const HomeButton&>& onSelectedEvent() { return m_OnSelectedEvent.port(); }
    void Refresh();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }
    void OnUpdate() override;

private:
    void Make();
    HomePlace m_Place = HomePlace::Own;
    // Without it or the table the column stays empty.
    Ref<UIElement_HomeButton> m_Pattern;
    Ref<FlowTable> m_Table; // may hold more below the buttons
    // In the order of display; while it is empty, OnEnabled tries to make the buttons.
    std::vector<Ref<UIElement_HomeButton>> m_Buttons;
    // The data version at the last Refresh; any other value makes OnUpdate refresh again.
    uint64_t m_SeenVersion = 0;
    // Both are moments of Clock::realtime(), in seconds. With 0, the times are due at the first
    // update.
    double m_NextTimes = 0, m_NextRefresh = 0;
    Listening m_WhileEnabled;
    Event<const HomeButton&> m_OnSelectedEvent;
};

} // namespace game
