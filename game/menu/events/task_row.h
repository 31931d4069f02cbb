// A task as all lists show it: what, how far, what for, and one button. And the tab of a group of them. Both draw what they are
// given and tell what was clicked; the screens compute it (Tasks_Data in their sources).
//
//   UIElement_Task::Data data;
//   data.description = TasksUtility::GetTaskDescription(task);
//   data.SetProgress(state.progress, task.progressToComplete);
//   row.SetData(data);
#pragma once

#include "framework/ui/widgets/tooltip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/meta/events/tasks.h"
#include "game/titledata/store/ads.h"

#include <functional>

namespace game {

class UIElement_NotificationCounter;

class UIElement_Task : public UIElementBase {
public:
    enum class TaskType : int32_t { Default, Completed, Infinite, BestOf };
    enum class InteractionState : int32_t { Interactable, NotInteractable, Unaccessible };
    struct Data {
        std::string id;                 // by which the screen knows it again
        std::string icon = "icon star"; // what it is about
        std::string description;
        TaskType taskType = TaskType::Default;
        float progressBarValue = 0; // 0 to 1
        std::string progressText;
        std::string valueText, valueKind; // what it brings, and of what: "silver", "gold", "cards", "points", "other"
        std::string completionText, totalPointsText; // of one that is done again and again
        InteractionState interactionState = InteractionState::Interactable;
        std::string buttonText;   // none: there is nothing to do here
        bool bCanBeTaken = false; // the button is the one that everybody looks for
        std::string lockedText, lockedButtonText;
        bool bCanCompleteWithAds = false;
        std::string adsText;
        void SetProgress(int64_t i_Progress, int64_t i_Target);
        void SetGain(const PlayerTask& i_Task, const PlayerTaskState& i_Own); // points, and all that it has brought
    };
    void SetData(const Data& i_Data);
    void ShowFilm(AdsPlacementType i_Place); // if there is one now: that can change while the row stands
    const Data& data() const { return m_Data; }
    EventPort<UIElement_Task&>& onTaskSelectedEvent() { return m_OnTaskSelectedEvent.port(); }
    EventPort<UIElement_Task&>& onTaskLockedSelectedEvent() { return m_OnTaskLockedSelectedEvent.port(); }
    EventPort<UIElement_Task&>& onTaskAdSelectedEvent() { return m_OnTaskAdSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    Data m_Data;
    Ref<AtlasImage> m_Icon;
    Ref<SceneObject> m_ValueSign;
    Ref<TextLabel> m_Description, m_Progress, m_Value, m_Completions, m_Total, m_ButtonLabel, m_LockedText,
        m_LockedButtonLabel, m_AdsLabel;
    Ref<Gauge> m_ProgressBar;
    Ref<ZoNGUIButtonHandle> m_Button, m_TakeButton, m_LockedButton, m_AdsButton;
    Ref<TextLabel> m_TakeLabel;
    Ref<UIElement_NotificationCounter> m_AdsBadge;
    Ref<UISwitchController> m_Switch; // layers "default", "interaction", "value"
    Listening m_WhileEnabled;
    Event<UIElement_Task&> m_OnTaskSelectedEvent, m_OnTaskLockedSelectedEvent, m_OnTaskAdSelectedEvent;
};

class UIElement_TaskGroupToggle : public UIElementBase {
public:
    enum class Layout : int32_t { Default, Completed, Locked };
    struct Data {
        std::string text, taskCompletionAmountText;      // its name, and how many are done: "2/3"
        std::function<std::string()> computeTooltipText; // why it is locked; asked at the click
    };
    void SetData(Data i_Data);
    void SetLayout(Layout i_Layout);
    void SetSelected(bool i_bSelected);
    void SetRefreshTimer(const std::string& i_Text);
    void SetAdsNotificationVisible(bool i_bVisible);
    EventPort<UIElement_TaskGroupToggle&>& onSelectedClickEvent() { return m_OnSelectedClickEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void OnClick();
    Data m_Data;
    Layout m_Layout = Layout::Default;
    bool m_bSelected = false;
    Ref<TextLabel> m_Name, m_Amount, m_Timer;
    Ref<UIElement_NotificationCounter> m_AdsBadge;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_Switch; // layers "taskGroupStatus", "selectionStatus"
    Listening m_WhileEnabled;
    Event<UIElement_TaskGroupToggle&> m_OnSelectedClickEvent;
};

} // namespace game
