// All ranks of the leagues beside each other: what each asks for, and where one stands among them.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/titledata/events/leagues.h"

namespace game {

class UIElement_Leagues_Ranks_Entry : public UIElementBase {
public:
    void SetData(const PTD_LeaguesRank& i_Rank);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "status": locked, default, highlight
    Ref<UISwitchController> m_Medal;
    Ref<TextLabel> m_Name, m_TrophiesRange;
};

class UIContent_Leagues_Ranks : public UIContent_Screen {
public:
    void SetSeasonId(std::string i_SeasonId) { m_SeasonId = std::move(i_SeasonId); } // before it is shown
    void ContentWillAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    std::string m_SeasonId;
    Ref<UIElement_TimerDisplay> m_Timer;
    double m_NextTime = 0;
    Ref<CellGrid> m_Grid;
    std::vector<Ref<UIElement_Leagues_Ranks_Entry>> m_Shown;
};

} // namespace game
