/*
 * Draws one button of the row that switches between wheels, with its name, time left and marks.
 * The page pushes state in through the setters; the toggle keeps its own countdown going and
 * reports clicks with itself as the argument, by which the page finds the event.
 */
#include "game/menu/store/wheel_toggle.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"

namespace game {

void UIElement_WheelOfFortune_EventToggle::Visit(Fields& v) {
    v("name", m_Name);
    v("timer", m_Timer);
    v("mark", m_Mark);
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_WheelOfFortune_EventToggle::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnButtonClick.Raise(*this); });
}
void UIElement_WheelOfFortune_EventToggle::SetData(const Data& i_Data) {
    m_Data = i_Data;
    Bind(m_Name, m_Data.name);
    ShowTime();
    ShowMark();
}
void UIElement_WheelOfFortune_EventToggle::SetSelected(bool i_bSelected) {
    m_bSelected = i_bSelected;
    Bind(m_Switch, "selectionStatus", i_bSelected ? "selected" : "unselected");
    ShowMark();
}
void UIElement_WheelOfFortune_EventToggle::SetAdsNotificationCounterVisible(bool i_bVisible) {
    m_bFilmWaits = i_bVisible;
    ShowMark();
}
void UIElement_WheelOfFortune_EventToggle::SetNewWidgetVisible(bool i_bVisible) {
    Bind(m_Switch, "newWidgetStatus", i_bVisible ? "visible" : "hidden");
}
void UIElement_WheelOfFortune_EventToggle::ShowTime() {
    // Set here and not in OnUpdate, so a call from SetData also starts the half second anew.
    m_NextTime = Clock::realtime() + 0.5;
    // The last second counts: with an end of 1000, 998 leaves 3 and 1000 leaves 1. Later times
    // would go below zero and are shown as 0.
    const int64_t left = m_Data.end.unixSeconds() + 1 - GameTime::utcNowMain().unixSeconds();
    Bind(m_Timer, AppUtils::FormatPrettyTime(std::max<int64_t>(left, 0), AppUtils::PrettyTimeFormat::Two_Major));
}
void UIElement_WheelOfFortune_EventToggle::OnUpdate() {
    if (Clock::realtime() >= m_NextTime) ShowTime();
}

} // namespace game

template struct engine::Class<game::UIElement_WheelOfFortune_EventToggle>;
