// Explains the widget that it sits on, while the mouse rests there. On a touch screen nothing hovers, so nothing that matters
// may be said here alone.
//
//   <object name="Coin"><TouchArea/><UIElement_HoverTooltip text="tooltip_currency_soft" side="Bottom"/></object>
#pragma once

#include "engine/ui/pointer.h"
#include "framework/ui/tooltip.h"

namespace framework {

class UIElement_HoverTooltip : public Component, public PointerHandler {
public:
    void SetText(std::string i_Text); // as it is shown; empty: nothing shows
    void OnHover(bool i_bOver) override;
    void OnPress(bool i_bDown) override;
    void Visit(Fields& v) override;

protected:
    void OnDisabled() override { Leave(); }

private:
    Routine Wait();
    void Leave();
    std::string m_Key, m_Text;
    TooltipPosition m_Side = TooltipPosition::Top;
    RoutineHandle m_Waiting;
    bool m_bShown = false;
};

} // namespace framework
