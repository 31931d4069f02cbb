/*
 * Copies a prepared set of texts, numbers and flags onto the widgets of a task row or of a group's
 * tab, and turns button clicks into events that carry the row or the tab itself. Data goes one
 * way: a caller fills Data, SetData keeps a copy and binds it, and later calls such as ShowFilm or
 * a click on a locked tab read that copy. SetData therefore comes before ShowFilm, and again after
 * a change of the data. Clicks are heard from OnEnabled until OnDisabled stops m_WhileEnabled.
 */
#include "game/menu/events/task_row.h"

#include "engine/objects/fields.h"
#include "game/common/formats.h"
#include "game/economy/features.h"
#include "game/publisher/ads.h"
#include "game/visuals/widgets/notification_counter.h"

#include <algorithm>

namespace game {

void UIElement_Task::Data::SetProgress(int64_t i_Progress, int64_t i_Target) {
    // std::clamp needs its lower bound not to exceed the upper, so a negative target is raised to
    // 0 first. Progress of 12 towards 10 is shown as 10 with a full bar, and -3 as 0.
    const int64_t shown = std::clamp<int64_t>(i_Progress, 0, std::max<int64_t>(i_Target, 0));
    // Without a positive target the bar stays empty instead of dividing by zero. Dividing as
    // double keeps the fraction, which whole numbers would cut to 0: 3 of 4 gives 0.75.
    progressBarValue = i_Target > 0 ? float(double(shown) / double(i_Target)) : 0;
    progressText = AppUtils::PrintAmount(shown) + "/" + AppUtils::PrintAmount(i_Target);
}

void UIElement_Task::Data::SetGain(const PlayerTask& i_Task, const PlayerTaskState& i_Own) {
    valueKind = "points";
    valueText = (i_Task.bIsBestOf ? "x" : "+") + std::to_string(i_Task.pointsPerCompletion);
    // The two texts below are for tasks that can be done again and were done at least once.
    // Otherwise they are left as they were, which in fresh Data is empty. Three completions at 20
    // points give "x3" and a total of 60.
    if (!(i_Task.bIsInfinite || i_Task.bIsBestOf) || i_Own.completions < 1) return;
    completionText = "x" + std::to_string(i_Own.completions);
    totalPointsText = "+" + AppUtils::PrintAmount(int64_t(i_Own.completions) * i_Task.pointsPerCompletion);
}

void UIElement_Task::Visit(Fields& v) {
    v("icon", m_Icon);
    v("description", m_Description);
    v("progressBar", m_ProgressBar);
    v("progress", m_Progress);
    v("valueSign", m_ValueSign);
    v("value", m_Value);
    v("completions", m_Completions);
    v("total", m_Total);
    v("button", m_Button);
    v("buttonLabel", m_ButtonLabel);
    v("takeButton", m_TakeButton);
    v("takeLabel", m_TakeLabel);
    v("lockedText", m_LockedText);
    v("lockedButton", m_LockedButton);
    v("lockedButtonLabel", m_LockedButtonLabel);
    v("adsButton", m_AdsButton);
    v("adsLabel", m_AdsLabel);
    v("adsBadge", m_AdsBadge);
    v("switch", m_Switch);
}
void UIElement_Task::OnEnabled() {
    auto tell = [this](const Ref<ZoNGUIButtonHandle>& i_Button, Event<UIElement_Task&>& i_Event) {
        // The handler outlives this call, but what it refers to is an event of the row, passed in
        // below, and not the local helper.
        m_WhileEnabled.To(i_Button, &ZoNGUIButtonHandle::onClickEvent, [this, &i_Event] { i_Event.Raise(*this); });
    };
    // Both ways of drawing the main button raise the same event, so a listener need not know which
    // of them was visible.
    tell(m_Button, m_OnTaskSelectedEvent);
    tell(m_TakeButton, m_OnTaskSelectedEvent);
    tell(m_LockedButton, m_OnTaskLockedSelectedEvent);
    tell(m_AdsButton, m_OnTaskAdSelectedEvent);
}
void UIElement_Task::SetData(const Data& i_Data) {
    m_Data = i_Data;
    const bool bAgain = m_Data.taskType == TaskType::Infinite || m_Data.taskType == TaskType::BestOf;
    if (m_Icon) m_Icon->SetShape(m_Data.icon);
    // With no kind the sign is hidden and the switch keeps its former layer, so a reused row does
    // not ask for a layer with an empty name.
    BindActive(m_ValueSign, !m_Data.valueKind.empty());
    if (!m_Data.valueKind.empty()) Bind(m_Switch, "value", m_Data.valueKind);
    Bind(m_Description, m_Data.description);
    Bind(m_ProgressBar, m_Data.progressBarValue);
    BindActive(m_ProgressBar,
               !m_Data.progressText.empty() && m_Data.interactionState != InteractionState::Unaccessible);
    Bind(m_Progress, m_Data.progressText);
    Bind(m_Value, m_Data.valueText);
    Bind(m_Completions, m_Data.completionText);
    Bind(m_Total, m_Data.totalPointsText);
    Bind(m_LockedText, m_Data.lockedText);
    Bind(m_LockedButtonLabel, m_Data.lockedButtonText);
    BindActive(m_LockedButton, !m_Data.lockedButtonText.empty());
    Bind(m_AdsLabel, m_Data.adsText);
    Bind(m_ButtonLabel, m_Data.buttonText);
    Bind(m_TakeLabel, m_Data.buttonText);
    // One text serves two buttons, and bCanBeTaken picks which is seen. Without a text both are
    // hidden.
    BindActive(m_Button, !m_Data.buttonText.empty() && !m_Data.bCanBeTaken);
    BindActive(m_TakeButton, !m_Data.buttonText.empty() && m_Data.bCanBeTaken);
    // This follows the flag alone. ShowFilm narrows it to whether a film is available now, so it
    // has to be called after SetData, which would otherwise bring the button back.
    BindActive(m_AdsButton, m_Data.bCanCompleteWithAds);
    Bind(m_Switch, "default", bAgain ? "infinite" : m_Data.taskType == TaskType::Completed ? "completed" : "default");
    Bind(m_Switch, "interaction",
         m_Data.interactionState == InteractionState::Unaccessible      ? "unaccessible"
         : m_Data.interactionState == InteractionState::NotInteractable ? "notInteractable"
                                                                        : "interactable");
}
// A placement other than the two named here falls to the flag of the battle pass, so a new one
// needs its own branch.
static Feature DotsOf(AdsPlacementType i_Place) {
    return i_Place == AdsPlacementType::Tasks             ? Feature::RedDots_Tasks
           : i_Place == AdsPlacementType::DailyTaskReward ? Feature::RedDots_DailyTaskReward
                                                          : Feature::RedDots_BattlePassTasks;
}
void UIElement_Task::ShowFilm(AdsPlacementType i_Place) {
    const bool bThere = m_Data.bCanCompleteWithAds && Ads::IsAvailable(i_Place);
    BindActive(m_AdsButton, bThere);
    // The general flag and that of the placement must both be on. The badge then gets a count of 1
    // or 0 from the bool, while the button itself does not depend on these flags.
    const bool bDots =
        FeaturesFlagsUtility::IsEnabled(Feature::RedDots) && FeaturesFlagsUtility::IsEnabled(DotsOf(i_Place));
    if (m_AdsBadge) m_AdsBadge->SetCounters(bThere && bDots, 0);
}

// --- the tab of a group ---

void UIElement_TaskGroupToggle::Visit(Fields& v) {
    v("name", m_Name);
    v("amount", m_Amount);
    v("timer", m_Timer);
    v("adsBadge", m_AdsBadge);
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_TaskGroupToggle::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_TaskGroupToggle::OnClick);
}
void UIElement_TaskGroupToggle::OnClick() {
    // An open tab reports a click unless it is selected already, which spares the listener a
    // needless change. A locked one raises nothing and can only explain itself.
    if (m_Layout != Layout::Locked) {
        if (!m_bSelected) m_OnSelectedClickEvent.Raise(*this);
        return;
    }
    // Calling an empty std::function throws, so a tab without an explanation is tested first and
    // then shows no tooltip.
    const std::string why = m_Data.computeTooltipText ? m_Data.computeTooltipText() : "";
    if (!why.empty()) TooltipUtility::ShowTooltip(this, why, TooltipPosition::Bottom, 0, false);
}
void UIElement_TaskGroupToggle::SetData(Data i_Data) {
    m_Data = std::move(i_Data);
    Bind(m_Name, m_Data.text);
    Bind(m_Amount, m_Data.taskCompletionAmountText);
}
void UIElement_TaskGroupToggle::SetLayout(Layout i_Layout) {
    m_Layout = i_Layout;
    // Status and selection are separate layers of the switch, so either can change without setting
    // the other again.
    Bind(m_Switch, "taskGroupStatus",
         i_Layout == Layout::Locked      ? "locked"
         : i_Layout == Layout::Completed ? "completed"
                                         : "default");
}
void UIElement_TaskGroupToggle::SetSelected(bool i_bSelected) {
    m_bSelected = i_bSelected;
    Bind(m_Switch, "selectionStatus", i_bSelected ? "selected" : "notSelected");
}
void UIElement_TaskGroupToggle::SetRefreshTimer(const std::string& i_Text) {
    Bind(m_Timer, i_Text);
}
void UIElement_TaskGroupToggle::SetAdsNotificationVisible(bool i_bVisible) {
    if (m_AdsBadge) m_AdsBadge->SetCounters(i_bVisible, 0);
}

} // namespace game

template struct engine::Class<game::UIElement_Task>;
template struct engine::Class<game::UIElement_TaskGroupToggle>;
