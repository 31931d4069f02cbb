/*
 * Fills the lists of daily tasks and achievements from the player's data and keeps them, their
 * badges and timers current while the screen is visible. Refresh is the centre: ShowTab calls it,
 * and so does OnUpdate once the data version has moved. A click climbs from the inner row to the
 * daily or achievement row, which replaces it by an id, and then to the screen, which raises it
 * once more for its owner. These handlers change no data themselves, so a result shows only when
 * new data arrives.
 */
#include "game/menu/events/tasks_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/player_culture.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/measures.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/features.h"
#include "game/menu/base/hear.h"
#include "game/meta/events/achievement_rules.h"
#include "game/meta/events/daily_deal.h"
#include "game/meta/events/task_words.h"
#include "game/meta/hangar/suggestions.h"
#include "game/meta/store/reward_display.h"
#include "game/player/application_context.h"
#include "game/player/daily_tasks.h"
#include "game/visuals/widgets/notification_counter.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

// --- a task of the day ---

void UIElement_Tasks_Daily::Visit(Fields& v) {
    v("row", m_Row);
    v("changeButton", m_ChangeButton);
    v("changePrice", m_ChangePrice);
}
void UIElement_Tasks_Daily::OnEnabled() {
    // The id is read at the click and not when listening begins, so a row that was given another
    // task meanwhile reports the present one.
    m_WhileEnabled.To(m_Row, &UIElement_Task::onTaskSelectedEvent,
                      [this](UIElement_Task&) { m_OnCollectClickEvent.Raise(m_Task.id); });
    m_WhileEnabled.To(m_ChangeButton, &ZoNGUIButtonHandle::onClickEvent,
                      [this] { m_OnChangeClickEvent.Raise(m_Task.id); });
    m_WhileEnabled.To(m_Row, &UIElement_Task::onTaskAdSelectedEvent,
                      [this](UIElement_Task&) { m_OnFilmClickEvent.Raise(m_Task.id); });
}
void UIElement_Tasks_Daily::ShowTimer() {
    if (!m_Row) return;
    // A place with a task only has its film button checked again. Everything below is for an empty
    // place, which is drawn anew at each call so that the time counts down.
    if (!m_Task.id.empty()) return m_Row->ShowFilm(FilmFor(m_Task.id));
    const int64_t left = DailyTasksUtility::SecondsToNext(m_Task, GameTime::utcNowMain());
    UIElement_Task::Data data;
    data.icon = "icon clock";
    data.interactionState = UIElement_Task::InteractionState::NotInteractable;
    // Once the time has run out the description stays empty until new data brings a task.
    if (left > 0)
        data.description = QLocalization::Format(
            "daily_tasks_timer", AppUtils::FormatPrettyTime(left, AppUtils::PrettyTimeFormat::Two_Major));
    m_Row->SetData(data);
}
// A finished task uses the placement for its reward, an unfinished one that for progress. The
// answer changes when the task is completed, so it is asked anew at each use.
AdsPlacementType UIElement_Tasks_Daily::FilmFor(const std::string& i_TaskId) {
    return DailyTasksUtility::IsDailyTaskCompleted(i_TaskId) ? AdsPlacementType::DailyTaskReward
                                                             : AdsPlacementType::Tasks;
}
void UIElement_Tasks_Daily::SetData(const PUD_DailyTask& i_Task) {
    // The ids have to be compared before m_Task is overwritten below.
    const bool bAnother = m_Task.id != i_Task.id; // a double click would pay to be rid of one that nobody has read
    if (bAnother && m_ChangeButton) m_ChangeButton->Rest();
    m_Task = i_Task;
    // Hidden before the early return, or an empty place would keep the change button of the task
    // that stood there before.
    BindActive(m_ChangeButton, false);
    if (m_Task.id.empty()) return ShowTimer();
    const PlayerTask task = DailyTasksUtility::AsPlayerTask(m_Task.id);
    const int32_t gold = DailyTasksUtility::GetGold(m_Task.id), silver = DailyTasksUtility::GetSilver(m_Task.id);
    const int32_t price = DailyTasksUtility::GetChangePrice(m_Task.id);
    const bool bDone = DailyTasksUtility::IsDailyTaskCompleted(m_Task.id);
    UIElement_Task::Data data;
    data.icon = TaskWords::IconOf(task);
    data.description = TasksUtility::GetTaskDescription(task);
    data.SetProgress(DailyTasksUtility::GetDailyTaskProgress(m_Task), DailyTasksUtility::GetRefValue(m_Task.id));
    // Gold goes first: a task that has both shows its gold only.
    data.valueKind = gold > 0 ? "gold" : "silver";
    data.valueText = AppUtils::PrintAmount(gold > 0 ? gold : silver);
    data.bCanBeTaken = bDone;
    if (bDone) data.buttonText = QLocalization::Get("daily_tasks_claim");
    const int32_t films = DailyTasksUtility::GetFilms(m_Task.id);
    data.bCanCompleteWithAds = bDone || films > 0;
    // A film is shown as an equal share of the task, in whole percent: 3 films give 33, 1 gives
    // 100. The division is reached only with films above 0. A finished task offers "x2" instead,
    // whatever its number of films.
    data.adsText = bDone ? "x2" : films > 0 ? "+" + UnitConversionUtils::WithPercentSign(100 / films) : "";
    if (m_Row) m_Row->SetData(data);
    // Has to follow the row's SetData, which shows the film button by its flag alone; this call
    // hides it again if no film is available.
    ShowTimer();
    BindActive(m_ChangeButton, !bDone && price > 0);
    Bind(m_ChangePrice, std::to_string(price));
}

// --- an achievement ---

void UIElement_Tasks_Achievement::Visit(Fields& v) {
    v("row", m_Row);
    v("step", m_Step);
    v("take", m_Take);
    v("switch", m_Switch);
}
void UIElement_Tasks_Achievement::OnEnabled() {
    m_WhileEnabled.To(m_Row, &UIElement_Task::onTaskSelectedEvent,
                      [this](UIElement_Task&) { m_OnRedeemSelectedEvent.Raise(m_AchievementId); });
}
// The currency is asked for only once the type is known to be Currency. One other than gold is
// drawn as silver.
static const char* KindOf(const Reward& i_Reward) {
    return i_Reward.type == Reward::Type::RandomAircraftCards ? "cards"
           : i_Reward.type != Reward::Type::Currency          ? "other"
           : i_Reward.currency() == Currency::Gold            ? "gold"
                                                              : "silver";
}
void UIElement_Tasks_Achievement::SetAchievement(const PTD_Achievement& i_Achievement) {
    m_AchievementId = i_Achievement.id;
    const PUD_Achievement own = AchievementsUtility::GetPlayerAchievement(m_AchievementId);
    const AchievementState state = AchievementsUtility::GetAchievementState(i_Achievement, own);
    const auto steps = int(i_Achievement.steps.size()), claimed = std::clamp(own.numClaimedStep, 0, steps);
    UIElement_Task::Data data;
    data.icon = TaskWords::IconOf(i_Achievement.task);
    data.description = TasksUtility::GetTaskDescription(i_Achievement.task);
    if (state == AchievementState::Completed) {
        data.taskType = UIElement_Task::TaskType::Completed;
        data.progressBarValue = 1;
        data.progressText = QLocalization::Get("achievements_completed");
    } else {
        // The count of claimed steps is also the index of the next one: with 2 claimed, the third
        // step is shown. This relies on a state other than Completed meaning that a step is left.
        const PTD_Achievement::Step& step = i_Achievement.steps[size_t(claimed)];
        data.SetProgress(own.progress, step.progressToClaim);
        // A step without rewards leaves the kind empty, and the row then hides its value sign. Of
        // several rewards only the first is shown.
        if (!step.rewards.empty()) {
            data.valueKind = KindOf(step.rewards.front());
            data.valueText = AppUtils::PrintAmount(UIReward(step.rewards.front()).minAmount);
        }
        data.bCanBeTaken = state == AchievementState::Redeemable;
        if (data.bCanBeTaken) data.buttonText = QLocalization::Get("daily_tasks_claim");
    }
    if (m_Row) m_Row->SetData(data);
    if (m_Take) SuggestionMark::Mean(*m_Take, TutorialSuggestions::GetCurrent().achievementId == m_AchievementId);
    // The step being worked on is one past those claimed, held at the last: 2 claimed of 5 shows 3
    // of 5, and 5 claimed shows 5 of 5, not 6.
    Bind(m_Step, QLocalization::Format("achievements_step", std::min(claimed + 1, steps), steps));
    // Thirds are compared by multiplying, as whole division would round them. Of 5 steps, 1
    // claimed gives none, 2 give bronze (6 against 5), 3 are still bronze (9 against 10), 4 give
    // silver and 5 gold. The order matters, since a higher medal also meets the lower conditions.
    Bind(m_Switch, "medal",
         claimed >= steps           ? "gold"
         : claimed * 3 >= steps * 2 ? "silver"
         : claimed * 3 >= steps     ? "bronze"
                                    : "none");
}

// --- the screen ---

void UIContent_Tasks::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("dailyTab", m_DailyTab);
    v("achievementsTab", m_AchievementsTab);
    v("dailyBadge", m_DailyBadge);
    v("achievementsBadge", m_AchievementsBadge);
    v("daily", m_Daily);
    v("achievements", m_Achievements);
}
void UIContent_Tasks::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    const bool bDaily = FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks),
               bAchievements = AchievementsUtility::AreAchievementsAccessible();
    UIBinder::BindActive(m_DailyTab, bDaily);
    UIBinder::BindActive(m_AchievementsTab, bAchievements);
    const TaskCounts counts = TaskCounts::Now(); // where there is something to take
    // Daily tasks open first unless they are switched off, or have nothing to collect while
    // achievements do. With 1 daily task and 2 achievements ready it is the daily tab, with 0 and
    // 2 the other.
    ShowTab(!bDaily || (!counts.dailyTasks && counts.achievements) ? Tab::Achievements : Tab::DailyTasks);
}
void UIContent_Tasks::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // The index is cast straight to Tab, so the tabs must stand in the order of the enum.
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) { ShowTab(Tab(i_Tab)); });
}
void UIContent_Tasks::ShowTab(Tab i_Tab) {
    // Set before Refresh, which decides by m_Tab what counts as seen and which badge is cleared.
    m_Tab = i_Tab;
    if (m_Tabs) m_Tabs->Select(int(i_Tab));
    UIBinder::BindActive(m_Daily, i_Tab == Tab::DailyTasks);
    UIBinder::BindActive(m_Achievements, i_Tab == Tab::Achievements);
    Refresh();
    if (m_Achievements) m_Achievements->Show(0); // what can be taken stands first
}
void UIContent_Tasks::Refresh() {
    // Noted before the data is read, so that a change during the filling still differs from it and
    // OnUpdate refreshes again.
    m_SeenVersion = DataVersion::Now();
    const std::vector<PUD_DailyTask>& tasks = GamePlayFab::Get<PUD_DailyTasks>()->tasks;
    if (m_Daily)
        m_Daily->Fill<UIElement_Tasks_Daily>(int(tasks.size()), [this](UIElement_Tasks_Daily& row, int i) {
            // The list is fetched anew for the row and the index checked against its present size,
            // so a row filled after the list has shrunk does not read past the end.
            const auto& now = GamePlayFab::Get<PUD_DailyTasks>()->tasks;
            if (size_t(i) < now.size()) row.SetData(now[size_t(i)]);
            Hear(&UIElement_Tasks_Daily::onCollectClickEvent, row, this, &UIContent_Tasks::CollectDaily);
            Hear(&UIElement_Tasks_Daily::onChangeClickEvent, row, this, &UIContent_Tasks::ChangeDaily);
            Hear(&UIElement_Tasks_Daily::onFilmClickEvent, row, this, &UIContent_Tasks::WatchFilm);
        });
    // The records are kept in a member because the callback below finds them by index. The order
    // of the states is the order on the screen: to be claimed, under way, finished.
    m_Listed.clear();
    for (AchievementState state :
         {AchievementState::Redeemable, AchievementState::InProgress, AchievementState::Completed})
        for (const auto& achievement : AchievementsUtility::SelectAchievements(state)) m_Listed.push_back(achievement);
    if (m_Achievements)
        m_Achievements->Fill<UIElement_Tasks_Achievement>(
            int(m_Listed.size()), [this](UIElement_Tasks_Achievement& row, int i) {
                row.SetAchievement(*m_Listed[size_t(i)]);
                Hear(&UIElement_Tasks_Achievement::onRedeemSelectedEvent, row, this, &UIContent_Tasks::Redeem);
            });
    // What is looked at needs no mark, nor does what comes meanwhile.
    if (m_Tab == Tab::DailyTasks) ApplicationContext::userMain()->dailyTasks().MarkDailyTasksAsSeen();
    // Counted after the marking above, so that the badges take it into account.
    const TaskCounts counts = TaskCounts::Now();
    if (m_AchievementsTab) SuggestionMark::Mean(*m_AchievementsTab, m_Tab == Tab::DailyTasks);
    // The badge of the open tab is cleared, while the other tab shows what waits there.
    if (m_DailyBadge)
        m_Tab == Tab::DailyTasks ? m_DailyBadge->SetCounters(0, 0)
                                 : m_DailyBadge->SetCounters(counts.unseen(), counts.dailyTasks);
    if (m_AchievementsBadge) m_AchievementsBadge->SetCounters(0, m_Tab == Tab::Achievements ? 0 : counts.achievements);
}
void UIContent_Tasks::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // While the screen is not the visible target nothing is redrawn. The version noted last stays,
    // so a change in the meantime is caught at the next visible update.
    if (currentTargetState() != TargetState::Visible) return;
    if (m_SeenVersion != DataVersion::Now()) Refresh();
    // Timers and film buttons are renewed about once a second. m_NextTimer begins at 0, so the
    // first round need not wait for a second to pass.
    if (Clock::realtime() < m_NextTimer || !m_Daily) return;
    m_NextTimer = Clock::realtime() + 1;
    for (auto* row : m_Daily->GetComponentsInChildren<UIElement_Tasks_Daily>(false)) row->ShowTimer();
}

// Only unfinished tasks that films can advance count here. The film that doubles a finished task's
// reward does not, as that task is already counted as ready to collect.
static bool DoesFilmWaitForTasks() {
    return FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
           FeaturesFlagsUtility::IsEnabled(Feature::RedDots_Tasks) && Ads::IsAvailable(AdsPlacementType::Tasks) &&
           std::ranges::any_of(GamePlayFab::Get<PUD_DailyTasks>()->tasks, [](const PUD_DailyTask& i_Task) {
               return DailyTasksUtility::GetFilms(i_Task.id) > 0 && !DailyTasksUtility::IsDailyTaskCompleted(i_Task.id);
           });
}
// What is switched off or not accessible keeps its zeros, so it neither lights a badge nor sways
// the choice of the first tab.
TaskCounts TaskCounts::Now() {
    TaskCounts counts;
    DailyTasks& daily = ApplicationContext::userMain()->dailyTasks();
    if (FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks)) {
        // A finished task adds 1, as its bool is summed: two finished of three give 2.
        for (const PUD_DailyTask& task : GamePlayFab::Get<PUD_DailyTasks>()->tasks)
            counts.dailyTasks += DailyTasksUtility::IsDailyTaskCompleted(task.id);
        counts.newTasks = daily.GetNewDailyTaskCount();
        counts.bFilm = DoesFilmWaitForTasks();
    }
    if (AchievementsUtility::AreAchievementsAccessible())
        counts.achievements = int(AchievementsUtility::SelectAchievements(AchievementState::Redeemable).size());
    return counts;
}

} // namespace game

// These stand outside the namespace because an explicit instantiation must be in one that encloses
// the template's own.
template struct engine::Class<game::UIElement_Tasks_Daily>;
template struct engine::Class<game::UIElement_Tasks_Achievement>;
template struct engine::Class<game::UIContent_Tasks>;
