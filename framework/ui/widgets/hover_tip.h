// Explains its widget when the mouse rests on it: an icon, a figure, something that is locked. It needs a touch area.
//
//   <object name="Boost"><AtlasImage shape="icon boost"/><TouchArea/><HoverTip key="tip_boost" side="Bottom"/></object>
//   m_Tip->SetText(state.BuildUnlockConditionText());        // an empty text: there is nothing to say
#pragma once

#include "engine/ui/pointer.h"
#include "framework/ui/widgets/tooltip.h"

namespace framework {

class HoverTip : public Component, public PointerHandler {
public:
    void SetText(std::string i_Text) { m_Text = std::move(i_Text); }
    void OnHover(bool i_bOver) override;
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override { Hide(); }

private:
    Routine ShowAfterRest();
    void Hide();
    std::string m_Key, m_Text;
    TooltipPosition m_Side = TooltipPosition::Top;
    bool m_bShown = false;
    RoutineHandle m_Waiting;
};

} // namespace framework
