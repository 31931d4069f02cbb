// Today's tasks and the long goals: two lists of one kind of row. The screen computes what they say and tells what was picked;
// whoever shows it asks the backend.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/menu/events/task_row.h"
#include "game/publisher/ads.h"
#include "game/titledata/events/achievements.h"
#include "game/userdata/profile/daily_tasks.h"

namespace game {

// How many tasks wait for a click.
struct TaskCounts {
    int dailyTasks = 0, newTasks = 0, achievements = 0;
    bool bFilm = false; // can bring a daily task nearer to its end
    int unseen() const { return newTasks + bFilm; }
    static TaskCounts Now();
};

// A place for a daily task: with one, or waiting for the next.
class UIElement_Tasks_Daily : public UIElementBase {
public:
    void SetData(const PUD_DailyTask& i_Task);
    void ShowTimer(); // of an empty place; and whether there is a film for the task
    static AdsPlacementType FilmFor(const std::string& i_TaskId);
    EventPort<const std::string&>& onCollectClickEvent() { return m_OnCollectClickEvent.port(); }
    EventPort<const std::string&>& onChangeClickEvent() { return m_OnChangeClickEvent.port(); }
    EventPort<const std::string&>& onFilmClickEvent() { return m_OnFilmClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    PUD_DailyTask m_Task;
    Ref<UIElement_Task> m_Row;
    Ref<ZoNGUIButtonHandle> m_ChangeButton;
    Ref<TextLabel> m_ChangePrice;
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnCollectClickEvent, m_OnChangeClickEvent, m_OnFilmClickEvent;
};

class UIElement_Tasks_Achievement : public UIElementBase {
public:
    void SetAchievement(const PTD_Achievement& i_Achievement);
    EventPort<const std::string&>& onRedeemSelectedEvent() { return m_OnRedeemSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::string m_AchievementId;
    Ref<UIElement_Task> m_Row;
    Ref<TextLabel> m_Step;
    Ref<SceneObject> m_Take;          // its button: a beginner may be pointed at it
    Ref<UISwitchController> m_Switch; // layer "medal": "none", "bronze", "silver", "gold"
    Listening m_WhileEnabled;
    Event<const std::string&> m_OnRedeemSelectedEvent;
};

class UIContent_Tasks : public UIContent_Screen {
public:
    enum class Tab : int32_t { DailyTasks, Achievements };
    // With the id of what was clicked.
    EventPort<const std::string&>& onCollectEvent() { return m_OnCollectEvent.port(); }
    EventPort<const std::string&>& onChangeEvent() { return m_OnChangeEvent.port(); }
    EventPort<const std::string&>& onFilmEvent() { return m_OnFilmEvent.port(); }
    EventPort<const std::string&>& onRedeemEvent() { return m_OnRedeemEvent.port(); }
    void Refresh();

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void ShowTab(Tab i_Tab);
    void CollectDaily(const std::string& i_Id) { m_OnCollectEvent.Raise(i_Id); }
    void ChangeDaily(const std::string& i_Id) { m_OnChangeEvent.Raise(i_Id); }
    void WatchFilm(const std::string& i_Id) { m_OnFilmEvent.Raise(i_Id); }
    void Redeem(const std::string& i_Id) { m_OnRedeemEvent.Raise(i_Id); }
    Tab m_Tab = Tab::DailyTasks;
    std::vector<PTD_Achievements::Record> m_Listed;
    uint64_t m_SeenVersion = 0;
    double m_NextTimer = 0;
    Ref<UIElement_Tabs> m_Tabs;
    Ref<SceneObject> m_DailyTab, m_AchievementsTab;
    Ref<UIElement_NotificationCounter> m_DailyBadge, m_AchievementsBadge;
    Ref<ListView> m_Daily, m_Achievements;
    Event<const std::string&> m_OnCollectEvent, m_OnChangeEvent, m_OnFilmEvent, m_OnRedeemEvent;
};

} // namespace game
