/*
 * Shows the current pass on a page with two tabs, the road of rewards and the tasks, and lets the
 * player claim and buy there. What is drawn comes from the player's own data through Own() and
 * from the definitions behind BattlePassUtility. Refresh() draws it all again once DataVersion has
 * moved on, so a claim or a purchase needs no redraw of its own. Clicks end in server functions,
 * and purchases for gold first pass through the question in AskToBuy. A menu state opens the page
 * and leaves it, and the home button and the announcement at the end use the same helpers for end,
 * steps and texts.
 */
#include "game/menu/events/battle_pass_screen.h"

#include "engine/objects/fields.h"
#include "engine/render/texture.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/provide.h"
#include "game/app/game_ui.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/theme.h"
#include "game/economy/features.h"
#include "game/menu/base/hear.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/refresh_activities.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/sticker.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/base/unasked.h"
#include "game/menu/events/road.h"
#include "game/menu/events/task_way.h"
#include "game/menu/home/new_feature_card.h"
#include "game/meta/events/task_words.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/events.h"
#include "game/results/events/task_results.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

// Asked for at each use and not kept by the page, so that code which runs after an update sees the
// new points, claims and pass id.
static const BattlePass& Own() {
    return *GamePlayFab::Get<PUD_BattlePass>();
}
// Empty if the activities hold none with the id of this pass, or if its present state has no end.
// The callers read that differently: OnUpdate shows the pass as over, ShowTimes leaves the timers
// blank, and IsToBeAnnounced stays quiet.
static std::optional<DateTime> EndOfPass() {
    const Activity* pass = ApplicationContext::userMain()->activities().Get(ActivityType::BattlePass, Own().id);
    return pass ? pass->currentStateEnd : std::nullopt;
}
static std::string PictureOf(const std::string& i_Theme) {
    return "ui/passes/" + i_Theme;
}

static bool IsPremiumSold() { // a host may sell the plain one, the extended one, both or none
    // A price below 1 means not sold. ShowHead and AskToBuy read prices the same way, so the three
    // must change together.
    return BattlePassUtility::GetPremiumPrice(false) > 0 || BattlePassUtility::GetPremiumPrice(true) > 0;
}

// --- a step ---

void UIElement_BattlePass_Side::Visit(Fields& v) {
    v("reward", m_Reward);
    v("button", m_Button);
    v("buyButton", m_BuyButton);
    v("switch", m_Switch);
}
void UIElement_BattlePass_Side::OnEnabled() {
    // Both buttons raise the same event; whether it becomes a claim or an offer to buy is decided
    // in UIContent_BattlePass::Claim. The id and the side are read at the click, so a station that
    // was given another step reports the new one without a new subscription.
    for (const auto& button : {m_Button, m_BuyButton})
        m_WhileEnabled.To(button, &ZoNGUIButtonHandle::onClickEvent,
                          [this] { m_OnClaimEvent.Raise(m_StepId, m_bPremium); });
}
void UIElement_BattlePass_Side::SetReward(const PTD_BattlePass::Step& i_Step, bool i_bPremium) {
    m_StepId = i_Step.id;
    m_bPremium = i_bPremium;
    const std::optional<Reward>& reward = i_bPremium ? i_Step.premiumReward : i_Step.freeReward;
    // Without a reward the widget keeps what it showed before; the state "nothing" bound below
    // tells the layout that there is none.
    if (reward && m_Reward) m_Reward->SetReward(*reward);
    // A step counts as reached when the points equal its threshold, not only when they pass it.
    const bool bReached = Own().points >= i_Step.pointsToUnlock, bClosed = i_bPremium && !Own().IsPremium();
    // The first match wins, so a claimed premium reward stays "claimed" whatever follows. With 350
    // points and no premium side, an unclaimed step at 300 is "reached" on the free side, and
    // "offered" on the premium side if that is sold, else "closed". With 250 points the same step
    // is "locked" and "closed".
    Bind(m_Switch, "state",
         !reward                                  ? "nothing"
         : Own().IsClaimed(i_Step.id, i_bPremium) ? "claimed"
         : bClosed                                ? (bReached && IsPremiumSold() ? "offered" : "closed")
         : bReached                               ? "reached"
                                                  : "locked");
}
void UIElement_BattlePass_Step::Visit(Fields& v) {
    v("number", m_Number);
    v("free", m_Free);
    v("premium", m_Premium);
}
void UIElement_BattlePass_Step::SetStep(const PTD_BattlePass::Step& i_Step, int i_Number) {
    Bind(m_Number, std::to_string(i_Number));
    if (m_Free) m_Free->SetReward(i_Step, false);
    if (m_Premium) m_Premium->SetReward(i_Step, true);
}

// --- the page ---

void UIContent_BattlePass::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("picture", m_Picture);
    v("tabs", m_Tabs);
    v("tasksBadge", m_TasksBadge);
    v("rewardsPage", m_RewardsPage);
    v("road", m_Road);
    v("tasksPage", m_TasksPage);
    v("groups", m_Groups);
    v("group", m_GroupTabs);
    v("taskList", m_TaskList);
    v("points", m_Points);
    v("side", m_Side);
    v("afterLast", m_AfterLast);
    v("timer", m_Timer);
    v("nextPrice", m_NextPrice);
    v("premiumPrice", m_PremiumPrice);
    v("extendedPrice", m_ExtendedPrice);
    v("extendedLabel", m_ExtendedLabel);
    v("premiumSticker", m_PremiumSticker);
    v("extendedSticker", m_ExtendedSticker);
    v("loop", m_Loop);
    v("nextButton", m_NextButton);
    v("premiumButton", m_PremiumButton);
    v("extendedButton", m_ExtendedButton);
    v("loopButton", m_LoopButton);
}
void UIContent_BattlePass::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // The theme derived from the pass id picks both the title text and the picture, so a new theme
    // needs a text under "battle_pass_" and a texture under "ui/passes/".
    const std::string theme(ThemeOf(Own().id));
    SetTitle(QLocalization::Get("battle_pass_" + theme));
    if (m_Picture) m_Picture->SetTexture(Assets::Load<Texture>(PictureOf(theme)).get());
    if (const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment(); segment && m_Road) {
        std::vector<int32_t> needed;
        for (const PTD_BattlePass::Step& step : segment->rewards) needed.push_back(step.pointsToUnlock);
        // The road gets the points of each step as its stations; their order is that of
        // segment->rewards, which the index in the callback below and the goal in Refresh rely on.
        m_Road->SetStations(std::move(needed));
        m_Road->Fill<UIElement_BattlePass_Step>([this](UIElement_BattlePass_Step& station, int i) {
            // Looked up again and not captured, because the segment found above can be replaced
            // while the page stays open. The size check covers a successor with fewer steps.
            const PTD_BattlePass::Segment* now = BattlePassUtility::GetSegment();
            if (!now || size_t(i) >= now->rewards.size()) return; // the pass has ended meanwhile
            // Steps are counted from 0 in the data and from 1 for the player.
            station.SetStep(now->rewards[size_t(i)], i + 1);
            for (auto* side : {station.free(), station.premium()})
                if (side) Hear(&UIElement_BattlePass_Side::onClaimEvent, *side, this, &UIContent_BattlePass::Claim);
        });
    }
    ShowTab(0);
    // Has to follow ShowTab, whose Refresh sets the goal that is shown here.
    if (m_Road) m_Road->ShowGoal(true);
}
void UIContent_BattlePass::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Purchases begun on the page are tied to m_Page, which is open from here until
    // ContentDidDisappear closes it.
    m_Page.Open();
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, this, &UIContent_BattlePass::ShowTab);
    m_WhileShown.To(m_NextButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_BattlePass::BuyNext);
    m_WhileShown.To(m_LoopButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_BattlePass::ClaimLoop);
    m_WhileShown.To(m_PremiumButton, &ZoNGUIButtonHandle::onClickEvent, [this] { BuyPremium(false); });
    m_WhileShown.To(m_ExtendedButton, &ZoNGUIButtonHandle::onClickEvent, [this] { BuyPremium(true); });
}
void UIContent_BattlePass::ContentDidDisappear() {
    UIContent_Screen::ContentDidDisappear();
    m_Page.Close();
}
void UIContent_BattlePass::ShowTab(int i_Tab) {
    m_Tab = i_Tab;
    // Selected from here as well, since ContentWillAppear calls this without a click on a tab.
    if (m_Tabs) m_Tabs->Select(i_Tab);
    UIBinder::BindActive(m_RewardsPage, i_Tab == 0);
    UIBinder::BindActive(m_TasksPage, i_Tab == 1);
    // Needs m_Tab to be set already: Refresh fills the tasks only for tab 1, and ShowHead hides
    // the badge of the tasks there.
    Refresh();
    // After Refresh has filled the list, so that the tab starts at its first row. Refresh itself
    // does not do this, and so an update of the data does not ask the list to go back to the top.
    if (m_TaskList) m_TaskList->Show(0);
}
void UIContent_BattlePass::Refresh() {
    // Noted before anything is drawn; OnUpdate compares it with the current version and calls this
    // method again when they differ.
    m_SeenVersion = DataVersion::Now();
    // Makes the timer due at the next update instead of up to a second later.
    m_NextTime = 0;
    ShowHead();
    if (m_Tab == 1) {
        // Comes before ShowTasks, because it may replace m_GroupId when the chosen group is gone.
        ShowGroups();
        ShowTasks();
    }
    const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment();
    if (!segment || !m_Road) return;
    // A step waits while it is not reached or something on it is not claimed; the premium side
    // counts only for who has it. Take steps at 100, 200 and 300, 250 points and no premium side:
    // if only the first is claimed, the goal is index 1, and once the second is claimed too it is
    // index 2.
    auto waits = [](const PTD_BattlePass::Step& i_Step) {
        return i_Step.pointsToUnlock > Own().points || !Own().IsClaimed(i_Step.id, false) ||
               (Own().IsPremium() && !Own().IsClaimed(i_Step.id, true));
    };
    const auto next = std::find_if(segment->rewards.begin(), segment->rewards.end(), waits);
    // -1 stands for no goal, when each step is reached and claimed.
    m_Road->SetGoal(next == segment->rewards.end() ? -1 : int(next - segment->rewards.begin()));
    m_Road->SetThumbText(AppUtils::PrintAmount(Own().points));
    m_Road->SetProgress(Own().points, Own().points);
    m_Road->Refresh();
}
static bool IsLocked(const PTD_BattlePassTasksPool::Task& i_Task) {
    return i_Task.bPremium && !Own().IsPremium();
}
// A film can finish some of the tasks. The player is told while one of them is still open.
static bool DoesFilmWait(const BattlePass::TasksGroup& i_Group) {
    // Tasks that the definitions do not know are passed over, and so are finished ones and those
    // locked behind the premium side, for which ShowTask offers no film either.
    return std::ranges::any_of(i_Group.tasks, [&](const BattlePass::Task& i_Own) {
        const auto* known = BattlePassUtility::GetTask(i_Group.id, i_Own.task.id);
        return known && known->bCanUseAdsToComplete && !known->task.IsCompleted(i_Own.task) && !IsLocked(*known);
    });
}
static bool AreFilmsMarked() {
    // Both switches for red dots must be on, the general one and that of the pass, and a film must
    // be available. Otherwise the player would be called to a film that he cannot watch or a mark
    // that is turned off.
    return FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
           FeaturesFlagsUtility::IsEnabled(Feature::RedDots_BattlePassTasks) &&
           Ads::IsAvailable(AdsPlacementType::BattlePassTasks);
}
static bool DoesFilmWait() {
    return AreFilmsMarked() &&
           std::ranges::any_of(Own().tasksGroups, [](const auto& i_Group) { return DoesFilmWait(i_Group); });
}
static std::string ExtendedInWords() {
    return QLocalization::Format("battle_pass_extended", BattlePassUtility::GetStepsAhead());
}
static std::string StickerOf(bool i_bExtended) {
    // 0 means that there is no sticker, and the empty text is handed on to the widget.
    const int32_t number = BattlePassUtility::GetPremiumSticker(i_bExtended);
    if (number == 0) return "";
    const auto type = i_bExtended ? Reward::Type::ExtendedPremiumBattlePass : Reward::Type::PremiumBattlePass;
    // The key contains the lower-case name of the reward type, so renaming that type also changes
    // which text is looked up.
    return QLocalization::Format("battle_pass_store_" + ToLower(NameOf(type)) + "_sticker_message", number);
}
void UIContent_BattlePass::ShowHead() {
    // On the page of the tasks each task shows a badge of its own.
    if (m_TasksBadge) m_TasksBadge->SetCounters(m_Tab != 1 && DoesFilmWait(), 0);
    // Hides the button when there is nothing to sell, by the same limit at which AskToBuy refuses.
    // The label is still written, but under a price of 0 there is no button to press.
    auto price = [](const Ref<ZoNGUIButtonHandle>& i_Button, const Ref<TextLabel>& i_Label, int32_t i_Price) {
        UIBinder::BindActive(i_Button, i_Price > 0);
        UIBinder::Bind(i_Label, std::to_string(i_Price));
    };
    price(m_NextButton, m_NextPrice, BattlePassUtility::ConvertPointsToVcp(BattlePassUtility::GetPointsToNextReward()));
    price(m_PremiumButton, m_PremiumPrice, BattlePassUtility::GetPremiumPrice(false));
    price(m_ExtendedButton, m_ExtendedPrice, BattlePassUtility::GetPremiumPrice(true));
    UIBinder::Bind(m_ExtendedLabel, ExtendedInWords());
    if (m_PremiumSticker) m_PremiumSticker->SetText(StickerOf(false));
    if (m_ExtendedSticker) m_ExtendedSticker->SetText(StickerOf(true));
    const int32_t loops = BattlePassUtility::GetLoopStepsToClaim();
    // The button goes once no repeated step is left to claim; the text beside it is written even
    // for 0.
    UIBinder::BindActive(m_LoopButton, loops > 0);
    UIBinder::Bind(m_Loop, QLocalization::Format("battle_pass_loop", loops));
    UIBinder::Bind(m_Side, QLocalization::Get(Own().IsPremium() ? "battle_pass_premium_yours" : "battle_pass_premium"));
    const auto* segment = BattlePassUtility::GetSegment();
    // The choice yields a temporary optional, which the const reference keeps alive until the
    // method ends. It is empty without a segment as well as without a repeated reward, and then
    // the label is cleared.
    const auto& again = segment ? segment->loopReward : std::nullopt;
    UIBinder::Bind(m_AfterLast, again ? QLocalization::Format("battle_pass_loop_about",
                                                              RewardDisplay::GetNameAndAmount(UIReward(again->reward)),
                                                              again->pointsPerStep)
                                      : "");
    UIBinder::Bind(m_Points, QLocalization::Format("battle_pass_points", AppUtils::PrintAmount(Own().points)));
}
void UIContent_BattlePass::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // A change of data that comes while the page is not fully visible is not lost: m_SeenVersion
    // stays old, and the first visible update catches up.
    if (currentTargetState() != TargetState::Visible) return;
    if (m_SeenVersion != DataVersion::Now()) Refresh();
    // The clocks are written once a second, while the version above is compared at each update.
    if (Clock::realtime() < m_NextTime || !m_Timer) return;
    m_NextTime = Clock::realtime() + 1;
    ShowTimes();
    const std::optional<DateTime> end = EndOfPass();
    // An unknown end counts as 0 seconds left. With the end 90 s ahead, left is 90 and the timer
    // runs; 5 s after the end it is -5, the text is held at 0 and the ended layout is shown.
    const int64_t left = end ? end->unixSeconds() - GameTime::utcNowMain().unixSeconds() : 0;
    m_Timer->SetEndedText(QLocalization::Get("battle_pass_over"));
    m_Timer->SetTimerText(
        AppUtils::FormatPrettyTime(std::max<int64_t>(left, 0), AppUtils::PrettyTimeFormat::Two_Major));
    left > 0 ? m_Timer->SetActiveTimerLayout() : m_Timer->SetEndedTimerLayout();
}

// --- tasks ---

static std::string NameOf(const BattlePass::TasksGroup& i_Group) {
    const auto* segment = BattlePassUtility::GetSegment();
    // The player can still own a group that the present segment does not list; it then gets an
    // empty name.
    const auto* group = segment ? segment->GetTasksGroupById(i_Group.id) : nullptr;
    return group ? QLocalization::Get(group->localizationKey) : "";
}
void UIContent_BattlePass::ShowGroups() {
    const std::vector<BattlePass::TasksGroup>& groups = Own().tasksGroups;
    if (!m_Groups) return;
    // Keeps the player's choice as long as that group exists, else takes the first. Without groups
    // the id becomes empty and ShowTasks lists nothing.
    if (std::ranges::none_of(groups, [this](const auto& i_Group) { return i_Group.id == m_GroupId; }))
        m_GroupId = groups.empty() ? "" : groups.front().id;
    // The tabs can outnumber the groups when there were more before; the loop therefore runs over
    // the tabs and hides the surplus.
    Provide(m_GroupTabs, groups.size());
    const bool bMarked = AreFilmsMarked();
    for (size_t i = 0; i < m_GroupTabs.size(); ++i) {
        UIBinder::BindActive(m_GroupTabs[i], i < groups.size());
        if (i >= groups.size()) continue;
        int done = 0, all = 0; // of those that can be finished
        for (const BattlePass::Task& own : groups[i].tasks) {
            const auto* known = BattlePassUtility::GetTask(groups[i].id, own.task.id);
            // Endless and best-of tasks cannot be completed for good, and locked ones cannot be
            // done, so they count in neither number. Of five tasks with one endless, one locked
            // and two of the other three done, the tab says "2/3".
            if (!known || known->task.bIsInfinite || known->task.bIsBestOf || IsLocked(*known)) continue;
            ++all;
            done += known->task.IsCompleted(own.task);
        }
        UIElement_TaskGroupToggle& tab = *m_GroupTabs[i];
        Hear(&UIElement_TaskGroupToggle::onSelectedClickEvent, tab, this, &UIContent_BattlePass::PickGroup);
        // A group with nothing to count gets no numbers at all, instead of "0/0".
        tab.SetData(
            {.text = NameOf(groups[i]), .taskCompletionAmountText = all > 0 ? Format("{0}/{1}", done, all) : ""});
        // The test for all > 0 keeps such a group from looking completed, since 0 == 0 would hold.
        tab.SetLayout(all > 0 && done == all ? UIElement_TaskGroupToggle::Layout::Completed
                                             : UIElement_TaskGroupToggle::Layout::Default);
        tab.SetSelected(groups[i].id == m_GroupId);
        tab.SetAdsNotificationVisible(bMarked && DoesFilmWait(groups[i]));
    }
    ShowTimes();
    // After the loop, because it changes which tabs are visible and how they are filled.
    m_Groups->Reposition();
}
// Runs each second from OnUpdate, also before the tasks were ever opened, so there may be groups
// without tabs yet, or more tabs than groups. The smaller number bounds the loop.
void UIContent_BattlePass::ShowTimes() {
    const std::vector<BattlePass::TasksGroup>& groups = Own().tasksGroups;
    // An unknown end becomes the latest possible date, which the test below recognises in order to
    // show no time at all.
    const DateTime now = GameTime::utcNowMain(), end = EndOfPass().value_or(DateTime::Max());
    for (size_t i = 0; i < std::min(groups.size(), m_GroupTabs.size()); ++i) {
        const DateTime reset = groups[i].resetDate;
        // With a reset in 3 hours and the end in 2 days, the tab counts down to the reset. With a
        // reset in 5 days it counts down to the end of the pass, under another text, because no
        // new tasks will come.
        const bool bMore = reset < end; // else they go with the pass
        const std::string time = TimeUtility::GetToFutureFormattedDifference(bMore ? reset : end);
        // A moment that has already passed gives an empty text until new data brings the next
        // date.
        m_GroupTabs[i]->SetRefreshTimer(
            (bMore ? reset : end) <= now || end == DateTime::Max()
                ? ""
                : QLocalization::Format(bMore ? "battle_pass_tasks_timer" : "events_time_left", time));
    }
}
void UIContent_BattlePass::PickGroup(UIElement_TaskGroupToggle& i_Tab) {
    const std::vector<BattlePass::TasksGroup>& groups = Own().tasksGroups;
    // The tab carries no group id; its place among the tabs is the index of its group, as
    // ShowGroups has laid them out. If no tab matches, the choice stays as it was.
    for (size_t i = 0; i < std::min(groups.size(), m_GroupTabs.size()); ++i)
        if (m_GroupTabs[i].get() == &i_Tab) m_GroupId = groups[i].id;
    // Draws the tabs again so that the mark moves to the chosen one.
    ShowGroups();
    ShowTasks();
    if (m_TaskList) m_TaskList->Show(0);
}
void UIContent_BattlePass::ShowTasks() {
    // Rebuilt with copies of the tasks and their group ids, so the callback that fills rows reads
    // from the page and not from player data that an update may replace.
    m_Tasks.clear();
    for (const BattlePass::TasksGroup& group : Own().tasksGroups)
        for (const BattlePass::Task& task : group.tasks)
            if (group.id == m_GroupId && BattlePassUtility::GetTask(group.id, task.task.id))
                m_Tasks.push_back({group.id, task});
    if (m_TaskList)
        m_TaskList->Fill<UIElement_Task>(int(m_Tasks.size()),
                                         [this](UIElement_Task& row, int i) { ShowTask(row, m_Tasks[size_t(i)]); });
}
void UIContent_BattlePass::ShowTask(UIElement_Task& o_Row, const ListedTask& i_Task) {
    const PTD_BattlePassTasksPool::Task* known = BattlePassUtility::GetTask(i_Task.groupId, i_Task.own.task.id);
    // The definitions can change between the listing and the filling of a row; the row is then
    // left as it is.
    if (!known) return;
    const PlayerTask& task = known->task;
    const bool bDone = task.IsCompleted(i_Task.own.task), bLocked = IsLocked(*known);
    UIElement_Task::Data data;
    data.icon = TaskWords::IconOf(task);
    data.description = TasksUtility::GetTaskDescription(task);
    // An endless task has no amount to reach, so it gets no progress.
    if (!task.bIsInfinite) data.SetProgress(i_Task.own.task.progress, task.progressToComplete);
    data.SetGain(task, i_Task.own.task);
    // Completed is tested first, and best-of tasks share the look of the endless ones.
    data.taskType = bDone                                ? UIElement_Task::TaskType::Completed
                    : task.bIsInfinite || task.bIsBestOf ? UIElement_Task::TaskType::Infinite
                                                         : UIElement_Task::TaskType::Default;
    if (bLocked) {
        data.interactionState = UIElement_Task::InteractionState::Unaccessible;
        data.lockedText = QLocalization::Get("battle_pass_tasks_locked_description");
        // While no premium side is sold the row still tells why it is locked, but offers no button
        // text for it.
        if (IsPremiumSold()) data.lockedButtonText = QLocalization::Get("battle_pass_tasks_locked_button");
    }
    data.bCanCompleteWithAds = known->bCanUseAdsToComplete && !bDone && !bLocked;
    data.adsText = QLocalization::Get("battle_pass_ad_text");
    if (!bDone) data.buttonText = TaskWay::InWords(task);
    o_Row.SetData(data);
    o_Row.ShowFilm(AdsPlacementType::BattlePassTasks);
    // The events of a row bring only the row. This map tells which task it shows, and it is
    // overwritten when the list uses the row for another one.
    m_ShownTasks[&o_Row] = i_Task;
    Hear(&UIElement_Task::onTaskAdSelectedEvent, o_Row, this, &UIContent_BattlePass::WatchFilm);
    Hear(&UIElement_Task::onTaskSelectedEvent, o_Row, this, &UIContent_BattlePass::GoToTask);
    Hear(&UIElement_Task::onTaskLockedSelectedEvent, o_Row, this, &UIContent_BattlePass::UnlockTask);
}
void UIContent_BattlePass::GoToTask(UIElement_Task& i_Row) {
    const ListedTask& task = m_ShownTasks[&i_Row];
    // Looked up again at the click; if the task is gone by then, nothing is raised. The listener
    // gets a copy, so it does not depend on the entry in the definitions while the page is being
    // left.
    if (const auto* known = BattlePassUtility::GetTask(task.groupId, task.own.task.id))
        m_OnTaskSelectedEvent.Raise(PlayerTask(known->task));
}
void UIContent_BattlePass::WatchFilm(UIElement_Task& i_Row) { // for which the task counts as done
    const ListedTask& task = m_ShownTasks[&i_Row];
    if (Purchase::IsRunning()) return;
    // Built before the film starts, since the row may show another task and the pass may be
    // another one when the film ends.
    const Json parameters =
        Json::Object({{"battlePassId", Own().id}, {"tasksGroupId", task.groupId}, {"taskId", task.own.task.id}});
    // The callback holds neither the page object nor the row, only the handle from m_Page and the
    // parameters, so it can run after both are gone.
    Ads::Watch(AdsPlacementType::BattlePassTasks, [page = m_Page.here(), parameters](bool i_bWatched) {
        if (i_bWatched) // also when the page is gone by now
            Purchase::Start<GrantedRewardsResult>(
                page, {.function = &PlayFabHandlers::Main::BattlePassCompleteTaskWithAd, .parameters = parameters});
    });
}

// --- what is taken and bought ---

void UIContent_BattlePass::Claim(const std::string& i_StepId, bool i_bPremium) {
    // If no premium side is sold, this leads to a price below 1, at which AskToBuy returns, and
    // the click has no effect.
    if (i_bPremium && !Own().IsPremium()) return OpenPremiumSide(); // which brings it
    Purchase::Begin<GrantedRewardsResult>(
        m_Page,
        {.function = &PlayFabHandlers::Main::BattlePassClaimRewards,
         .parameters = Json::Object({{"battlePassId", Own().id}, {"rewardId", i_StepId}, {"isPremium", i_bPremium}}),
         .title = "battle_pass_reward",
         .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; }});
}
void UIContent_BattlePass::ClaimLoop() {
    // The number of steps is asked for at the click and not taken from the label, which may be
    // older.
    Purchase::Begin<GrantedRewardsResult>(
        m_Page, {.function = &PlayFabHandlers::Main::BattlePassClaimLoopReward,
                 .parameters = Json::Object(
                     {{"battlePassId", Own().id}, {"expectedStepsToClaim", BattlePassUtility::GetLoopStepsToClaim()}}),
                 .title = "battle_pass_reward",
                 .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; }});
}
// Gold is only spent after a question that tells what comes for it. Who lacks some may read it, too.
void UIContent_BattlePass::AskToBuy(const std::string& i_Title, const std::string& i_Message, int32_t i_Price,
                                    const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
    // A price below 1 means not sold or nothing left to buy, so callers need not check it
    // themselves.
    if (i_Price < 1) return;
    // The popup keeps the address of i_Function and not a copy. Callers must pass a key that
    // outlives the popup, such as the PlayFabHandlers members used here, and not a local one.
    UIContent_Popup_Common::InitParameters popup{i_Title, i_Message};
    popup.m_PositiveOption = {QLocalization::Format("price_gold", i_Price),
                              [self = Ref<UIContent_BattlePass>(this), function = &i_Function, i_Parameters, i_Price] {
                                  // The popup can outlive the page, hence the test of self.
                                  // Whether the gold suffices is tested only when the player
                                  // agrees, so that he can read the offer without having it.
                                  if (!self || NeedCurrency::ShowIfMissing({Currency::Gold, i_Price})) return;
                                  Purchase::Begin<GrantedRewardsResult>(
                                      self->m_Page, {.function = function, .parameters = i_Parameters});
                              }};
    popup.m_NegativeOption = {QLocalization::Get("popup_ui_generic_cancel"), {}};
    popup.m_bClickableOnBackground = true;
    UIGameUtility::ShowPopup(popup);
}
static std::string AtOnce(const std::vector<Reward>& i_Rewards) {
    const std::vector<std::string> names = RewardDisplay::GetNamesAndAmounts(i_Rewards);
    // Empty without rewards, so that no heading stands there with nothing behind it.
    return names.empty() ? "" : QLocalization::Format("battle_pass_at_once", Join(names, ", "));
}
static std::string WhatNextStepBrings() {
    std::vector<Reward> rewards;
    const auto& steps = BattlePassUtility::GetSegment()->rewards;
    // Strictly more points than the player has: with 100 points and steps at 100 and 200, the next
    // is the one at 200.
    const auto next =
        std::ranges::find_if(steps, [](const auto& i_Step) { return i_Step.pointsToUnlock > Own().points; });
    if (next == steps.end()) return "";
    if (next->freeReward) rewards.push_back(*next->freeReward);
    // The premium reward is promised only to who has that side, because reaching the step alone
    // does not give it to the others.
    if (next->premiumReward && Own().IsPremium()) rewards.push_back(*next->premiumReward);
    return AtOnce(rewards);
}
void UIContent_BattlePass::BuyNext() {
    const int32_t points = BattlePassUtility::GetPointsToNextReward();
    // The same price stands in the question and in the request, so the server is told the number
    // that the player agreed to.
    const int32_t price = BattlePassUtility::ConvertPointsToVcp(points);
    AskToBuy(
        QLocalization::Get("battle_pass_next"),
        QLocalization::Format("battle_pass_points", "+" + AppUtils::PrintAmount(points)) + "\n" + WhatNextStepBrings(),
        price, PlayFabHandlers::Main::BattlePassProgressWithVcp,
        Json::Object({{"battlePassId", Own().id}, {"expectedVcpToNextReward", price}}));
}
static std::string WhatPremiumBrings(bool i_bExtended) {
    std::vector<std::string> lines;
    // Who already has the premium side is told only what comes at once, since the general
    // advantages are his already.
    if (!Own().IsPremium())
        lines = {QLocalization::Get("battle_pass_store_rewards_line"), QLocalization::Get("battle_pass_more_tasks")};
    const std::string atOnce = AtOnce(BattlePassUtility::GetRewardsOfPremium(i_bExtended));
    if (!atOnce.empty()) lines.push_back(atOnce);
    return Join(lines, "\n");
}
void UIContent_BattlePass::BuyPremium(bool i_bExtended) {
    const int32_t price = BattlePassUtility::GetPremiumPrice(i_bExtended);
    AskToBuy(i_bExtended ? ExtendedInWords() : QLocalization::Get("battle_pass_premium"),
             WhatPremiumBrings(i_bExtended), price, PlayFabHandlers::Main::BattlePassBuyPremium,
             Json::Object({{"battlePassId", Own().id}, {"extended", i_bExtended}, {"expectedVcp", price}}));
}
void UIContent_BattlePass::OpenPremiumSide() {
    // With a plain price of 0 and an extended one of 1200, the extended side is offered; as soon
    // as the plain one has a price, that one is.
    BuyPremium(BattlePassUtility::GetPremiumPrice(false) < 1);
}

// --- the way there ---

// Leaves by itself when the pass is over, but not before the player has seen what he has just taken.
class MainMenu_BattlePass : public ZoFsmState {
protected:
    void OnInitializeState() override { AddDecorator<FsmStateDecorator_RefreshActivities>(); }
    void OnEnterState() override {
        auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_BattlePass>();
        // Without a segment there is nothing to show, so the state ends before it listens to
        // anything or shows the screen.
        if (!screen || !BattlePassUtility::GetSegment()) return Return();
        // Remembered so that OnStepState can notice when another pass has taken the place of this
        // one.
        m_PassId = Own().id;
        m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
        m_WhileHere.To(screen->onTaskSelectedEvent(), [this](const PlayerTask& i_Task) {
            TaskWay::Take(i_Task, dynamic_cast<Menu_MainMenu*>(ownerFsm()), [this] { Return(); });
        });
        screen->ShowImmediate();
        if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
            bar->SetState({});
            bar->ShowImmediate();
        }
    }
    void OnStepState(float i_DeltaTime) override {
        ZoFsmState::OnStepState(i_DeltaTime);
        // A running purchase or the window with the rewards holds the state back; the test is
        // repeated at each step, so it leaves as soon as both are over.
        const bool bBusy = Purchase::IsRunning() || UIManager::GetVisibleContentMain<UIContent_Rewards>(true);
        if (Own().id != m_PassId && !bBusy) Return(); // what was left there waits in the hangar
    }
    void OnExitState() override {
        // Listening ends before the screen is hidden, so that no event of the screen can call
        // Return on a state that is already leaving.
        m_WhileHere.Stop();
        if (auto* screen = UIManager::GetContentMain<UIContent_BattlePass>(true)) screen->HideImmediate();
    }

private:
    std::string m_PassId;
    Listening m_WhileHere;
};

// How far the player is: "4/30".
static int CountSteps(bool i_bReached) {
    // Called with false it counts all steps, with true only those whose points are reached.
    // Without a segment both are 0, and the button reads "0/0".
    const PTD_BattlePass::Segment* segment = BattlePassUtility::GetSegment();
    if (!segment) return 0;
    return int(std::ranges::count_if(segment->rewards, [&](const PTD_BattlePass::Step& i_Step) {
        return !i_bReached || i_Step.pointsToUnlock <= Own().points;
    }));
}
static std::string DescribeSteps() {
    const int32_t missing = BattlePassUtility::GetPointsToNextReward();
    const std::optional<DateTime> end = EndOfPass();
    std::vector<std::string> lines;
    // Left out once no points are missing; the tip then tells only the time, or is empty if the
    // end is unknown too.
    if (missing > 0)
        lines.push_back(QLocalization::Format("battle_pass_tip", CountSteps(true), CountSteps(false), missing));
    if (end)
        lines.push_back(QLocalization::Format("events_time_left", TimeUtility::GetToFutureFormattedDifference(*end)));
    return Join(lines, "\n");
}
static void OpenPass(Menu_MainMenu& io_Menu) {
    io_Menu.Open<MainMenu_BattlePass>();
}
// Badge, detail and tip are given as functions and not as values, so they can be asked anew as
// points and claims change. The object must stay alive, because AnnouncePass hands out its
// address.
static const HomeButton s_BattlePass(
    {.name = "battle_pass",
     .icon = "icon cup",
     .place = HomePlace::Runs,
     .features = {Feature::BattlePass},
     .ends = &EndOfPass,
     .badge = [] { return HomeBadge{.toTake = BattlePassUtility::GetNumRewardsToClaim(), .unseen = DoesFilmWait()}; },
     .detail = [] { return Format("{0}/{1}", CountSteps(true), CountSteps(false)); },
     .tip = &DescribeSteps,
     .event = "BattlePass",
     .open = &OpenPass});

// Each pass is announced when it begins, and again after some time to who has not bought its premium side.
static constexpr const char *c_Announced = "battle_pass_announced", *c_AnnouncedAt = "battle_pass_announced_at";
static bool IsToBeAnnounced() {
    if (!EndOfPass() || Own().IsPremium()) return false; // who has bought it knows it
    // The mark belongs to one pass id, so a new pass is announced without regard to the time of
    // the last card.
    if (!AccountPreferences::IsMarked(c_Announced, Own().id)) return true;
    const int64_t last = AccountPreferences::GetInt(c_AnnouncedAt); // s since 1970; none: nobody knows when it was
    const int32_t cooldown = GamePlayFab::Get<PTD_BattlePassConfig>()->startPopupSecondsCooldown;
    constexpr int32_t c_Cooldown = 600; // s, of a host who says none
    // With the last card at second 1000 and a cooldown of 3600, the next is due from 4600; with a
    // cooldown of 0 the 600 s apply and it is due from 1600. A pass that is marked but has no time
    // is not announced again.
    return last > 0 && GameTime::utcNowMain().unixSeconds() >= last + (cooldown < 1 ? c_Cooldown : cooldown);
}
static Routine AnnouncePass(Menu_MainMenu& io_Menu) {
    // Mark and time are written before the card is shown, so a card that is cut short does not
    // come back at once but waits for the cooldown.
    AccountPreferences::Mark(c_Announced, Own().id);
    AccountPreferences::SetInt(c_AnnouncedAt, GameTime::utcNowMain().unixSeconds());
    const std::string theme(ThemeOf(Own().id));
    // The card advertises the extended side, with its rewards and its sticker, and leads to the
    // pass through the home button.
    Routine card = UIContent_NewFeature::Announce(
        io_Menu, QLocalization::Get("battle_pass_" + theme), QLocalization::Get("feature_opened_battlepass"),
        &s_BattlePass, PictureOf(theme), {ExtendedInWords() + "\n" + WhatPremiumBrings(true), StickerOf(true)});
    co_await std::move(card);
}
static const OpensByItself s_NewPass({.what = Unasked::Pass, .bWaits = &IsToBeAnnounced, .show = &AnnouncePass});

} // namespace game

// Emits the engine's class code for these four types here. For MainMenu_BattlePass there is no
// other place, since the type is defined only in this source.
template struct engine::Class<game::UIElement_BattlePass_Side>;
template struct engine::Class<game::UIElement_BattlePass_Step>;
template struct engine::Class<game::UIContent_BattlePass>;
template struct engine::Class<game::MainMenu_BattlePass>;
