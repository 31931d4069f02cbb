// A countdown, and what stands in its place when the time is over. The screen writes both texts; what else changes between the
// two is said by the layer "timerStatus" of the template's switch, with the states "active" and "ended".
//
//   bOver ? m_Timer->SetEndedTimerLayout() : m_Timer->SetActiveTimerLayout();
//   m_Timer->SetTimerText(bOver ? "" : FormatPrettyTime(left));
//
// One template serves both edges of a screen and its middle: the table and the widgets beside it align to the side that is
// written where the template is used.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/ui/widgets/ui_switch.h"

namespace framework {

class UIElement_TimerDisplay : public Component {
public:
    enum class Layout : int32_t { Active, Ended };
    void SetTimerText(const std::string& i_Text);
    void SetEndedText(const std::string& i_Text);
    void SetActiveTimerLayout() { SetLayout(Layout::Active); }
    void SetEndedTimerLayout() { SetLayout(Layout::Ended); }
    enum class Anchoring : int32_t { Left, Center, Right };
    ENUM_NAMES_FRIEND(Anchoring)
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;

private:
    void SetLayout(Layout i_Layout);
    void RefreshUI();
    void UpdateAnchors();
    Ref<FlowTable> m_Table;
    Ref<TextLabel> m_TimerLabel;
    Ref<UISwitchController> m_UISwitchController;
    Anchoring m_Anchoring = Anchoring::Center;
    std::vector<Ref<Visual>> m_AnchorSwitchTargets;
    Layout m_Layout = Layout::Active;
    std::string m_ActiveTimerText, m_EndedTimerText;
};

} // namespace framework
