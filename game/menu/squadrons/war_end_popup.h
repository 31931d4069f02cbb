// The end of a war between two squadrons: who has won it, which targets are held, and what that brought the player, or
// why it brought him nothing.
#pragma once

#include "game/menu/events/event_popups.h"
#include "game/userdata/events/milestone_events.h"

namespace game {

class UIElement_SquadronWar_Front;

class UIContent_SquadronWar_End : public UIContent_EventPopup {
public:
    static Routine Tell(std::shared_ptr<const PUD_MilestoneEvent> i_War);
    static void Dismiss();
    void Visit(Fields& v) override;

private:
    void Fill(const PUD_MilestoneEvent& i_War);
    Ref<UIElement_SquadronWar_Front> m_Front;
    Ref<TextLabel> m_Place, m_Why;
};

} // namespace game
