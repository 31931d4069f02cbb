// A war between two squadrons: the front with its three targets, what they bring, and who has done how much.
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/menu/squadrons/squadron_page.h"
#include "game/meta/squadrons/squadron_wars.h"

namespace game {

class UIElement_Leaderboard_RankingRewards;
class UIElement_Rewards;
class UIElement_SquadronBadge;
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
    void Visit(Fields& v) override;

private:
    struct Side {
        Ref<UIElement_SquadronBadge> badge;
        Ref<TextLabel> name, points;
        Ref<Gauge> front;
        Ref<SceneObject> ahead;
        void Visit(Fields& v);
        void Show(const std::optional<SquadronWarProgress::Squadron>& i_Squadron, float i_Share, bool i_bAhead);
    } m_Own, m_Opponent;
    Ref<TextLabel> m_AheadText;
    std::vector<Ref<UIElement_SquadronWar_Target>> m_Targets;
    float m_Length = 1000; // of the line between both
};

class UIContent_SquadronWar : public UIContent_Screen {
public:
    void SetRanking(const GetSquadronWarLeaderboardResult& i_Result);
    EventPort<>& onLadderEvent() { return m_OnLadderEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh();
    void ShowTime();
    Ref<UIElement_SquadronWar_Front> m_Front;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<TextLabel> m_Explanation, m_Part;
    std::vector<Ref<TextLabel>> m_TargetNames;
    std::vector<Ref<UIElement_Rewards>> m_TargetRewards;
    Ref<ListView> m_Heroes;
    Ref<ZoNGUIButtonHandle> m_LadderButton;
    double m_NextTime = 0;
    Event<> m_OnLadderEvent;
};

// --- the season

class UIElement_Squadrons_DivisionEntry : public UIElementBase { // its picture, and its name
public:
    void SetData(const std::string& i_DivisionId, bool i_bCurrent);
    void Visit(Fields& v) override;

private:
    Ref<UISwitch> m_Picture;
    Ref<SceneObject> m_Current;
    Ref<TextLabel> m_Name;
};

class UIElement_Squadrons_LadderEntry : public UIElementBase {
public:
    void SetData(const SquadronWarSeasonLadderEntry& i_Entry, int i_Place, bool i_bMine);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layers "status": promotion, normal, demotion; "highlight"
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<TextLabel> m_Place, m_Name, m_Wins, m_Targets, m_Score;
};

class UIContent_Squadrons_Ladder : public SquadronPage {
public:
    EventPort<>& onWarEvent() { return m_OnWarEvent.port(); }
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    Tab tab() const override { return Tab::Ladder; }
    void Refresh() override;

private:
    void ShowRewards(const SquadronWarSeasonLadder& i_Ladder);
    std::vector<Ref<UIElement_Squadrons_DivisionEntry>> m_Divisions;
    Ref<TextLabel> m_Time;
    Ref<ListView> m_List;
    Ref<UIElement_Leaderboard_RankingRewards> m_PlaceRewards; // of its division
    Ref<ZoNGUIButtonHandle> m_WarButton;
    Event<> m_OnWarEvent;
};

} // namespace game
