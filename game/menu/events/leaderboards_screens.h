// The tables of the leagues: a frame with tabs and the season's time, and in it one of three boards: all players of one's rank,
// the season with what its places bring, and the best with each aircraft (aircraft_board.h).
#pragma once

#include "engine/json/json.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_Leaderboard;
class UIElement_Leaderboard_RankingRewards;
class UIElement_NotificationCounter;

class UIContent_Leagues_Leaderboards_Main : public UIContent_Screen {
public:
    enum class Layout : int32_t { AllPlayers, RankPlayers, Aircrafts };
    void SetSeasonId(std::string i_SeasonId) { m_SeasonId = std::move(i_SeasonId); } // before it is shown
    void SetLayout(Layout i_Layout);                                                 // the tab that is selected
    EventPort<Layout>& onLayoutSelectedEvent() { return m_OnLayoutSelectedEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    std::string m_SeasonId;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<UIElement_Tab> m_Tabs[3];                       // by layout
    Ref<UIElement_NotificationCounter> m_AircraftBadge; // rewards of masteries that wait
    double m_NextTime = 0;
    Event<Layout> m_OnLayoutSelectedEvent;
};

// A board within that frame, whose back button it leaves alone.
class UIContent_Leagues_Board : public UIContent {
public:
    void SetSeasonId(std::string i_SeasonId) { m_SeasonId = std::move(i_SeasonId); }
    void Visit(Fields& v) override;

protected:
    UIContent_Leagues_Board() = default;
    bool HasWon() const; // in this season: only then there is a place to look for
    static Json PlaceRange();
    std::string m_SeasonId;
    Ref<TextLabel> m_Title;
    Ref<UIElement_Leaderboard> m_Leaderboard;
};

class UIContent_Leagues_Leaderboards_RankPlayers : public UIContent_Leagues_Board {
public:
    void ContentWillAppear() override;
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Medal;
    Ref<TextLabel> m_RankName, m_NextRank;
};

class UIContent_Leagues_Leaderboards_AllPlayers : public UIContent_Leagues_Board {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Leaderboard_RankingRewards> m_PlaceRewards;
};

} // namespace game
