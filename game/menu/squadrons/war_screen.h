// A war between two squadrons: the front with its three targets, what they bring, and who has done how much.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/menu/squadrons/squadron_page.h"
#include "game/meta/squadrons/squadron_wars.h"

namespace game {

class UIElement_Flag;
class UIElement_Leaderboard_RankingRewards;
class UIElement_Rewards;
class UIElement_SquadronBadge;
class UIElement_Squadrons_DivisionEntry;
class UIElement_SquadronWar_Leaderboard;
struct GetSquadronWarLeaderboardResult;

class UIElement_SquadronWar_Target : public UIElementBase {
public:
    void SetData(const std::string& i_TargetId, SquadronWarsUtility::Owner i_Owner, int32_t i_PointsToCapture);
    void Visit(Fields& v) override;

private:
    Ref<UISwitch> m_Owner; // "neutral", "mySquadron", "opponentSquadron"
    Ref<TextLabel> m_Name, m_Points;
};

class UIElement_SquadronWar_Front : public UIElementBase {
public:
    void SetWar(const PUD_MilestoneEvent& i_War, bool i_bOver);
    EventPort<int32_t>& onSquadronEvent() { return m_OnSquadronEvent.port(); } // whose badge was clicked
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override {
        m_WhileEnabled.Stop();
        m_War.clear();
    }
    void OnUpdate() override; // the front moves to its new place, and both numbers count up

private:
    struct Side {
        Ref<UIElement_SquadronBadge> badge;
        Ref<TextLabel> name, points;
        Ref<Gauge> front;
        Ref<SceneObject> ahead;
        Ref<ZoNGUIButtonHandle> button;
        int32_t squadron = SquadronId::invalidId;
        Vector2 from, to, shown; // points, and the part of the line
        void Visit(Fields& v);
        void Set(const std::optional<SquadronWarProgress::Squadron>& i_Squadron, float i_Total, bool i_bAhead,
                 bool i_bAtOnce);
        void Show(float i_Progress);
    } m_Own, m_Opponent;
    Ref<TextLabel> m_AheadText;
    std::vector<Ref<UIElement_SquadronWar_Target>> m_Targets;
    float m_Length = 1000; // of the line between both
    std::string m_War;
    SquadronWarsUtility::Score m_Score; // that is shown, or to which it moves
    float m_Moved = 0;                  // s
    Listening m_WhileEnabled;
    Event<int32_t> m_OnSquadronEvent;
};

class UIContent_SquadronWar : public UIContent_Screen {
public:
    void BeginVisit(); // the table of pilots begins at its top, and is asked for
    void SetRanking(const GetSquadronWarLeaderboardResult& i_Result);
    void TellNoRanking(); // nobody has answered
    EventPort<>& onRetryEvent() { return m_OnRetryEvent.port(); }
    EventPort<>& onLadderEvent() { return m_OnLadderEvent.port(); }
    EventPort<int32_t>& onSquadronEvent() { return m_OnSquadronEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void ShowTime();
    void ShowTargetRewards();
    void ShowPlaces(const PUD_MilestoneEvent& i_War);
    Ref<UIElement_SquadronWar_Front> m_Front;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<TextLabel> m_Explanation, m_Part, m_Tasks;
    std::vector<Ref<TextLabel>> m_TargetNames;
    std::vector<Ref<UIElement_Rewards>> m_TargetRewards;
    Ref<UIElement_SquadronWar_Leaderboard> m_Heroes;
    Ref<UIElement_Leaderboard_RankingRewards> m_PlaceRewards;
    Ref<ZoNGUIButtonHandle> m_LadderButton, m_RewardsButton;
    double m_NextTime = 0;
    Event<> m_OnLadderEvent, m_OnRetryEvent;
    Event<int32_t> m_OnSquadronEvent;
};

// --- the season

class UIElement_Squadrons_LadderEntry : public UIElementBase {
public:
    void SetData(const SquadronWarSeasonLadderEntry& i_Entry, int i_Place, bool i_bMine);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layers "status": promotion, normal, demotion; "highlight"
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<UIElement_Flag> m_Flag;
    Ref<TextLabel> m_Place, m_Name, m_Wins, m_Targets, m_Score;
};

class UIContent_Squadrons_Ladder : public SquadronPage {
public:
    EventPort<>& onWarEvent() { return m_OnWarEvent.port(); }
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Ladder; }
    void Refresh() override;
    void OnUpdate() override; // times run on, and a war may begin or end meanwhile

private:
    void ChooseDivision(ZoNGUIButtonHandle& i_Button);
    void ShowDivisions(const PTD_SquadronWarSeason* i_Season, const std::string& i_Own);
    void ShowRewards(const PTD_SquadronWarSeason* i_Season, const SquadronWarSeasonLadder& i_Ladder);
    void ShowTimes();
    Ref<FlowTable> m_Divisions;
    std::vector<Ref<UIElement_Squadrons_DivisionEntry>> m_Entries;
    double m_NextTime = 0;
    std::string m_ChosenDivision; // whose rewards are shown; empty: that of the squadron
    Ref<TextLabel> m_Time, m_StillChanges, m_OwnPoints;
    Ref<ListView> m_List;
    Ref<UIElement_Leaderboard_RankingRewards> m_PlaceRewards;
    Ref<ZoNGUIButtonHandle> m_WarButton;
    Event<> m_OnWarEvent;
};

} // namespace game
