// A countdown, and what stands in its place when the time is over. The screen writes both texts; what else changes between the
// two is said by the layer "timerStatus" of the template's switch, with the states "active" and "ended".
//
//   bOver ? m_Timer->SetEndedTimerLayout() : m_Timer->SetActiveTimerLayout();
//   m_Timer->SetTimerText(bOver ? "" : FormatPrettyTime(left));
#pragma once

#include "engine/ui/label.h"
#include "framework/ui/ui_switch.h"

namespace framework {

class UIElement_TimerDisplay : public Component {
public:
    enum class Layout : int32_t { Active, Ended };
    void SetTimerText(const std::string& i_Text);
    void SetEndedText(const std::string& i_Text);
    void SetActiveTimerLayout() { SetLayout(Layout::Active); }
    void SetEndedTimerLayout() { SetLayout(Layout::Ended); }
    Layout layout() const { return m_Layout; }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { RefreshUI(); }

private:
    void SetLayout(Layout i_Layout);
    void RefreshUI();
    Ref<TextLabel> m_TimerLabel;
    Ref<UISwitchController> m_UISwitchController;
    Layout m_Layout = Layout::Active;
    std::string m_ActiveTimerText, m_EndedTimerText;
};

} // namespace framework
