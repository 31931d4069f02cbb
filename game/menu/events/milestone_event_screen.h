// An event, in three answers from top to bottom: how long it runs, what there is to do and who is ahead, and what the points bring.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/timer_display.h"
#include "game/common/namespace.h"
#include "game/menu/events/task_row.h"
#include "game/meta/events/milestone_events.h"

namespace game {

class UIElement_Leaderboard;
class UIElement_Leaderboard_RankingRewards;
class UIElement_Rewards;
class UIElement_Road;

// A station of the road.
class UIElement_MilestoneEvent_Milestone : public UIElementBase {
public:
    void SetMilestone(const MilestoneEvent::Milestone& i_Milestone, bool i_bGranted);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layer "state": locked, reached
    Ref<TextLabel> m_Points;
    Ref<UIElement_Rewards> m_Rewards;
};

// What both pages of an event have in common: its picture, and how long it goes on.
class UIContent_EventPage : public UIContent_Screen {
public:
    void SetMilestoneEventId(std::string i_EventId) { m_EventId = std::move(i_EventId); } // before it is shown
    void ContentWillAppear() override;
    void Visit(Fields& v) override;

protected:
    UIContent_EventPage() = default;
    void OnUpdate() override;
    virtual void OnSecond() {}                                                  // twice in each
    bool AskForTable(UIElement_Leaderboard* i_Leaderboard, int i_Places) const; // false: he has too few points for it
    std::string m_EventId;

private:
    void ShowTime();
    Ref<UIElement_DynamicSprite> m_Background;
    Ref<UIElement_TimerDisplay> m_Timer;
    double m_NextTime = 0;
};

class UIContent_MilestoneEvent : public UIContent_EventPage {
public:
    EventPort<const PlayerTask&>& onTaskSelectedEvent() { return m_OnTaskSelectedEvent.port(); }
    EventPort<>& onLeaderboardFullRankButtonEvent() { return m_OnLeaderboardEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnSecond() override;

private:
    struct ListedTask {
        PlayerTask task;
        PlayerTaskState state;
    };
    void Refresh(const PUD_MilestoneEvent& i_Event);
    void ShowStages(const PUD_MilestoneEvent& i_Event);
    void ShareWidth(size_t i_Stages);
    void ShowTasks(const PUD_MilestoneEvent& i_Event);
    void ShowRoad(const PUD_MilestoneEvent& i_Event);
    void ShowTask(UIElement_Task& o_Row, const ListedTask& i_Listed);
    void Pick(UIElement_TaskGroupToggle& i_Stage);
    void Choose(UIElement_Task& i_Row);
    void OnRecordChanged(const std::string& i_Id, const PUD_MilestoneEvent& i_Before, const PUD_MilestoneEvent& i_Now);

    std::string m_SelectedStageId;
    std::vector<ListedTask> m_Tasks;
    std::vector<bool> m_OpenStages;
    Ref<TextLabel> m_Description;
    Ref<UIElement_TaskGroupToggle> m_StageTemplate;
    Ref<FlowTable> m_Stages;
    std::vector<Ref<UIElement_TaskGroupToggle>> m_StageTabs;
    Ref<ListView> m_TaskList;
    Ref<UIElement_Road> m_Road;
    Ref<UIElement_Leaderboard> m_Leaderboard;
    Ref<ZoNGUIButtonHandle> m_LeaderboardButton;
    Ref<SceneObject> m_LeaderboardSide;
    Event<const PlayerTask&> m_OnTaskSelectedEvent;
    Event<> m_OnLeaderboardEvent;
};

// The page with all places of an event, and what they bring.
class UIContent_MilestoneLeaderboard : public UIContent_EventPage {
public:
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    Ref<UIElement_Leaderboard> m_Leaderboard;
    Ref<UIElement_Leaderboard_RankingRewards> m_PlaceRewards;
};

} // namespace game
