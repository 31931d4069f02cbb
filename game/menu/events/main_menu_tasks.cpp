/*
 * Shows the tasks as a state of the menu and turns what the player does there into server
 * requests. Entering the state opens the purchase page and wires the screen's events to the
 * handlers below, and leaving it stops the listening and closes the page. A handler checks its id,
 * starts a purchase, and reports to analytics once that is done. Beside this a decorator looks
 * about once a second for an empty place that is due, and writes the answer into the player's
 * daily tasks. The home button at the end opens the state.
 */
#include "game/menu/events/main_menu_tasks.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/analytics.h"
#include "game/common/game_time.h"
#include "game/economy/events/daily_task_rules.h"
#include "game/economy/features.h"
#include "game/economy/store/price_utility.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/need_currency.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/events/tasks_screen.h"
#include "game/meta/events/daily_deal.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/player/daily_tasks.h"
#include "game/publisher/ads.h"
#include "game/requests/functions/events.h"
#include "game/requests/request_builder.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/events/task_results.h"

namespace game {

void MainMenu_Tasks::OnInitializeState() {
    AddDecorator<FsmStateDecorator_SyncTasks>();
}
void MainMenu_Tasks::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Tasks>();
    // Leaves before the page is opened or an event is wired, so nothing is half set up when the
    // screen can't be had.
    if (!screen) return Return();
    m_Page.Open();
    m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
    m_WhileHere.To(screen->onCollectEvent(), this, &MainMenu_Tasks::Collect);
    m_WhileHere.To(screen->onChangeEvent(), this, &MainMenu_Tasks::Change);
    m_WhileHere.To(screen->onFilmEvent(), this, &MainMenu_Tasks::WatchFilm);
    m_WhileHere.To(screen->onRedeemEvent(), this, &MainMenu_Tasks::Redeem);
    screen->ShowImmediate();
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({});
        bar->ShowImmediate();
    }
}
void MainMenu_Tasks::OnExitState() {
    m_WhileHere.Stop();
    m_Page.Close();
    if (auto* screen = UIManager::GetContentMain<UIContent_Tasks>(true)) screen->HideImmediate();
}

// Collect and Redeem both send "Redeem", so only the id tells a daily task from an achievement in
// the analytics.
static void Tell(const char* i_What, const std::string& i_Id) {
    GA::NewDesignEventMain({"ACH_TASK", i_What, i_Id, GAUtility::GetPlayerLevel()});
}
// An amount of zero or less gives no entry: 50 silver and 0 gold make a list of one, and two zeros
// make an empty list.
static std::vector<Reward> PaidFor(const DailyTasksResult& i_Result) {
    std::vector<Reward> rewards;
    if (i_Result.vcsReward > 0) rewards.emplace_back(Currency::Silver, i_Result.vcsReward);
    if (i_Result.vcpReward > 0) rewards.emplace_back(Currency::Gold, i_Result.vcpReward);
    return rewards;
}

void MainMenu_Tasks::Collect(const std::string& i_TaskId) {
    if (i_TaskId.empty()) return;
    // The function takes a list of ids, so the single id is wrapped in an array.
    Purchase::Begin<DailyTasksResult>(m_Page, {.function = &PlayFabHandlers::Main::CollectDailyTasksRewards,
                                               .parameters = Json::Object({{"ids", Json::Array({i_TaskId})}}),
                                               .title = "daily_tasks_reward",
                                               .rewards = &PaidFor,
                                               .onDone = [i_TaskId](const auto&) { Tell("Redeem", i_TaskId); }});
}
void MainMenu_Tasks::Change(const std::string& i_TaskId) {
    const int32_t price = DailyTasksUtility::GetChangePrice(i_TaskId);
    // The id is tested first, so an empty place never brings up the question for gold. A true
    // answer from ShowIfMissing ends the change before a request is made.
    if (i_TaskId.empty() || NeedCurrency::ShowIfMissing({Currency::Gold, price})) return;
    // The request names only the task. The price serves the check above and is not sent along, and
    // no rewards are given to show.
    Purchase::Begin<DailyTasksResult>(m_Page, {.function = &PlayFabHandlers::Main::ChangeDailyTask,
                                               .parameters = Json::Object({{"id", i_TaskId}}),
                                               .onDone = [i_TaskId](const auto&) { Tell("Change", i_TaskId); }});
}
// A film pays a finished task twice, and brings another one nearer to its end.
void MainMenu_Tasks::WatchFilm(const std::string& i_TaskId) {
    // A film is not started while a purchase runs, since its reward is a purchase too.
    if (i_TaskId.empty() || Purchase::IsRunning()) return;
    // Read once before the film and captured below, so the placement and the function called
    // afterwards agree even if the task gets finished while the film plays.
    const bool bDone = DailyTasksUtility::IsDailyTaskCompleted(i_TaskId);
    // The callback holds the page and copies of its values, but not this state, because the player
    // may have left the tasks before the film ends.
    Ads::Watch(bDone ? AdsPlacementType::DailyTaskReward : AdsPlacementType::Tasks,
               [page = m_Page.here(), i_TaskId, bDone](bool i_bWatched) {
                   // A film that was broken off changes nothing and sends nothing.
                   if (!i_bWatched) return;
                   Purchase::Start<DailyTasksResult>( // also when the page is gone by now
                       page, {.function = bDone ? &PlayFabHandlers::Main::DoubleDailyTaskRewardWithAd
                                                : &PlayFabHandlers::Main::SpeedUpDailyTaskProgress,
                              .parameters = Json::Object({{"id", i_TaskId}}),
                              .title = "daily_tasks_reward",
                              .rewards = &PaidFor,
                              .onDone = [i_TaskId, bDone](const auto&) {
                                  // Only the speeding up is told here. Doubling a finished task
                                  // sends no event from this place.
                                  if (!bDone) Tell("ReduceAds", i_TaskId);
                              }});
               });
}
void MainMenu_Tasks::Redeem(const std::string& i_AchievementId) {
    if (i_AchievementId.empty()) return;
    // The result already carries a list of rewards, so it is passed on as it is and PaidFor is not
    // needed.
    Purchase::Begin<GrantedRewardsResult>(
        m_Page, {.function = &PlayFabHandlers::Main::AchievementsClaimStep,
                 .parameters = Json::Object({{"achievementId", i_AchievementId}}),
                 .title = "achievements_reward",
                 .rewards = [](const auto& i_Result) { return i_Result.grantedRewards; },
                 .onDone = [i_AchievementId](const auto&) { Tell("Redeem", i_AchievementId); }});
}

// --- the next task ---

void FsmStateDecorator_SyncTasks::OnStateStep(float) {
    if (Clock::realtime() < m_NextLook) return;
    // Set before the checks below, so a feature that is off or a list with nothing due also waits
    // a second for the next look.
    m_NextLook = Clock::realtime() + 1;
    if (!FeaturesFlagsUtility::IsEnabled(Feature::DailyTasks)) return;
    const std::vector<PUD_DailyTask>& tasks = GamePlayFab::Get<PUD_DailyTasks>()->tasks;
    const DateTime now = GameTime::utcNowMain();
    // Due when there are no tasks at all, or when a place without an id has no seconds left. With
    // two tasks and an empty place at 40 s nothing is asked; once that place is at 0 it is.
    const bool bDue = tasks.empty() || std::any_of(tasks.begin(), tasks.end(), [now](const PUD_DailyTask& i_Task) {
                          return i_Task.id.empty() && DailyTasksUtility::SecondsToNext(i_Task, now) == 0;
                      });
    if (!bDue) return;
    constexpr double c_Patience = 60; // s; there may be none that fits
    // Comes on top of the second added above: a look at 100 s that asks is followed by the next
    // one at 161 s.
    m_NextLook += c_Patience;
    Ask();
}
void FsmStateDecorator_SyncTasks::Ask() {
    auto request =
        std::make_shared<ScheduledCloudScriptRequest<DailyTasksResult>>(PlayFabHandlers::Main::GetDailyTasks);
    request->requestName = "GetDailyTasks";
    // Captures nothing and goes through the application context, so the answer does not depend on
    // this decorator. Only success is handled here; a place that stays empty and due is asked for
    // again by a later look.
    request->successCallback = [](const DailyTasksResult& i_Result) {
        ApplicationContext::userMain()->dailyTasks().UpdateDailyTasks(i_Result.dailyTasks);
    };
    Queue(request);
}

static const HomeButton s_Tasks({.name = "tasks",
                                 .icon = "icon check",
                                 .place = HomePlace::Own,
                                 .features = {Feature::DailyTasks, Feature::Achievements},
                                 .badge =
                                     [] {
                                         const TaskCounts counts = TaskCounts::Now();
                                         // Two finished daily tasks and three achievements would
                                         // show as 5; the unseen ones are handed over separately.
                                         return HomeBadge{counts.dailyTasks + counts.achievements, counts.unseen()};
                                     },
                                 .step = "achievements",
                                 .event = "Task",
                                 .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_Tasks>(); }});

} // namespace game

template struct engine::Class<game::MainMenu_Tasks>;
template struct engine::Class<game::FsmStateDecorator_SyncTasks>;
