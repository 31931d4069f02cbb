// The beginning and the end of a season of wars: in which division the squadron fights, whether it has risen or fallen, and what
// its place has brought.
#pragma once

#include "engine/ui/layout.h"
#include "game/menu/events/event_popups.h"
#include "game/userdata/squadrons/squadron.h"

namespace game {

class UIElement_Squadrons_DivisionEntry;

class UIContent_Squadrons_WarSeason : public UIContent_EventPopup {
public:
    using Season = std::shared_ptr<const PUD_SquadronWarSeason>;
    static Routine TellBeginning(Season i_Season);
    static Routine TellEnd(Season i_Season);
    static void Dismiss();
    void Visit(Fields& v) override;

private:
    struct Page {
        std::string title, message, from, to; // divisions; none to come from: it stays where it is
        std::vector<Reward> rewards;
    };
    static Routine Tell(Page i_Page);
    void Fill(const Page& i_Page);
    Ref<TextLabel> m_Message;
    Ref<FlowTable> m_Divisions;
    Ref<SceneObject> m_Arrow;
    Ref<UIElement_Squadrons_DivisionEntry> m_From, m_To;
};

} // namespace game
