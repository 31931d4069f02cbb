/*
 * Runs the leagues in the main menu: the trophies, the ranks and the tables, each a state under
 * one feature. The season's id is read once on entering and handed from there to the screens, so a
 * visit stays with one season; OnStepState watches for its end and then leaves. Claimed rewards go
 * through a purchase on m_Page. In the tables state a frame stays up while ShowBoard swaps the
 * boards in it, on entering and on each tab selection.
 */
#include "game/menu/events/main_menu_leagues.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/events/aircraft_board.h"
#include "game/menu/events/ranks_screen.h"
#include "game/menu/events/trophies_screen.h"
#include "game/meta/hangar/masteries.h"
#include "game/requests/functions/events.h"
#include "game/requests/scheduler.h"
#include "game/results/events/league_results.h"

namespace game {

// Empty when GetSeasonAt finds no season for the present time.
static std::string CurrentSeasonId() {
    const auto season = GamePlayFab::Get<PTD_LeaguesSeasons>()->GetSeasonAt(GameTime::utcNowMain());
    return season ? season->id : "";
}

void MainMenu_Leagues::OnInitializeState() {
    AddState<Leagues_Trophies>(s_StateName_Trophies);
    AddState<Leagues_Ranks>(s_StateName_Ranks);
    AddState<Leagues_Leaderboards>(s_StateName_Leaderboards);
}
// The aircraft id is kept for Leagues_Leaderboards, where it decides which board comes first.
void MainMenu_Leagues::Open(std::string i_AircraftId) {
    ClearStack();
    m_AircraftId = std::move(i_AircraftId);
}
void MainMenu_Leagues::GoBack() {
    if (!PopState()) Return();
}
void MainMenu_Leagues::OnEnterState() {
    m_Page.Open();
    // Fixed for the whole visit: if it followed the clock, OnStepState would look at the new
    // season and miss the end of the old one.
    m_SeasonId = CurrentSeasonId();
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({.bTrophies = true});
        bar->ShowImmediate();
    }
}
void MainMenu_Leagues::OnStepState(float) {
    const auto season = LeaguesUtility::GetSeasonById(m_SeasonId);
    // The season is over from the very moment of its end. Without a known season there is no end
    // to watch for, and the feature stays open.
    if (!season || GameTime::utcNowMain() < season->endDateTimeUtc) return;
    // Leaving waits while a purchase runs or the request queue is not running; the next step tests
    // again.
    if (Purchase::IsRunning() || !RequestsScheduler::bScheduledRequestsQueueRunningMain()) return;
    if (auto* menu = dynamic_cast<Menu_MainMenu*>(ownerFsm())) menu->ForgetWayBack(); // its end is told at home
    Return();
}

// --- a reward of the road ---

template <class T>
static void Take(const PurchasePage& i_Page, const CloudScriptFunctionKey& i_Function, Json i_Parameters) {
    // T needs a grantedRewards member. The function goes in by address, so its key has to outlive
    // the purchase, as the ones in PlayFabHandlers::Main do.
    Purchase::Begin<T>(i_Page, {.function = &i_Function,
                                .parameters = std::move(i_Parameters),
                                .title = "pending_rewards_title_default",
                                .rewards = [](const T& i_Result) { return i_Result.grantedRewards; },
                                .source = Reward::SourceType::Leagues});
}
void MainMenu_Leagues::Claim(const TrophiesReward& i_Reward) {
    if (!i_Reward.reward) return;
    const std::string& id = i_Reward.reward->id;
    // A seasonal reward is claimed for the season of this visit, the other kind by its id alone.
    if (i_Reward.reward->bSeasonal)
        Take<ClaimSeasonalTrophiesRewardResult>(m_Page, PlayFabHandlers::Main::ClaimSeasonalTrophiesReward,
                                                Json::Object({{"seasonId", m_SeasonId}, {"rewardId", id}}));
    else
        Take<ClaimTrophiesRewardResult>(m_Page, PlayFabHandlers::Main::ClaimTrophiesReward,
                                        Json::Object({{"rewardId", id}}));
}

// --- its screens ---

void Leagues_Trophies::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Leagues_Trophies>();
    // Without its screen the state steps back at once instead of staying with nothing shown.
    if (!screen) return feature().GoBack();
    screen->SetLeaguesSeasonId(feature().seasonId());
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(screen->onRanksInfoEvent(), [this] { feature().PushState(MainMenu_Leagues::s_StateName_Ranks); });
    m_WhileHere.To(screen->onLeaderboardEvent(),
                   [this] { feature().PushState(MainMenu_Leagues::s_StateName_Leaderboards); });
    m_WhileHere.To(screen->onClaimTrophiesRewardEvent(),
                   [this](const TrophiesReward& i_Reward) { feature().Claim(i_Reward); });
    screen->ShowImmediate();
}
void Leagues_Trophies::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Leagues_ExplanationPopup>(); // the season may have ended under it
    Hide<UIContent_Leagues_Trophies>();
}

void Leagues_Ranks::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Leagues_Ranks>();
    if (!screen) return feature().GoBack();
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().GoBack(); });
    screen->SetSeasonId(feature().seasonId());
    screen->ShowImmediate();
}
void Leagues_Ranks::OnExitState() {
    m_WhileHere.Stop();
    Hide<UIContent_Leagues_Ranks>();
}

void Leagues_Leaderboards::OnEnterState() {
    auto* frame = UIManager::GetOrLoadContentByTypeMain<UIContent_Leagues_Leaderboards_Main>();
    if (!frame) return feature().GoBack();
    frame->SetSeasonId(feature().seasonId());
    m_WhileHere.To(frame->onBackEvent(), [this] { feature().GoBack(); });
    m_WhileHere.To(frame->onLayoutSelectedEvent(), this, &Leagues_Leaderboards::ShowBoard);
    frame->ShowImmediate();
    // The aircraft is chosen before ShowBoard can show that board; an empty id is passed on too.
    if (auto* aircrafts = UIManager::GetOrLoadContentByTypeMain<UIContent_Leagues_Leaderboards_Aircrafts>())
        aircrafts->SetInitialAircraftSelection(feature().aircraftId());
    // Open with an aircraft id starts on the aircraft board, without one on the player's rank.
    ShowBoard(feature().aircraftId().empty() ? Layout::RankPlayers : Layout::Aircrafts);
}
void Leagues_Leaderboards::OnExitState() {
    m_WhileHere.Stop();
    // Whichever board is up, hiding the three covers it; the frame goes last.
    Hide<UIContent_Leagues_Leaderboards_RankPlayers>();
    Hide<UIContent_Leagues_Leaderboards_AllPlayers>();
    Hide<UIContent_Leagues_Leaderboards_Aircrafts>();
    Hide<UIContent_Leagues_Leaderboards_Main>();
}

template <class T>
static void SetShown(bool i_bShown, const std::string& i_SeasonId) {
    if (!i_bShown) return Hide<T>();
    if (T* board = UIManager::GetOrLoadContentByTypeMain<T>()) {
        // The id must be there before the board is shown, since the rank and season boards look up
        // the score with it when they are about to appear.
        board->SetSeasonId(i_SeasonId);
        board->ShowImmediate();
    }
}
void Leagues_Leaderboards::ShowBoard(Layout i_Layout) {
    if (auto* frame = UIManager::GetContentMain<UIContent_Leagues_Leaderboards_Main>(true)) frame->SetLayout(i_Layout);
    const std::string& season = feature().seasonId();
    // The three lines test the same layout, so one board is shown and the others are hidden; a new
    // Layout needs its own line here.
    SetShown<UIContent_Leagues_Leaderboards_RankPlayers>(i_Layout == Layout::RankPlayers, season);
    SetShown<UIContent_Leagues_Leaderboards_AllPlayers>(i_Layout == Layout::AllPlayers, season);
    SetShown<UIContent_Leagues_Leaderboards_Aircrafts>(i_Layout == Layout::Aircrafts, season);
}

// --- the way in: the trophies in the top bar ---

static const HomeButton s_Leagues({.name = "leagues",
                                   .icon = "icon cup",
                                   .place = HomePlace::Elsewhere,
                                   .features = {Feature::Leagues},
                                   .badge =
                                       [] {
                                           // Adds both kinds of waiting rewards: 2 from trophies
                                           // and 1 from masteries show as 3. The season is looked
                                           // up anew, because m_SeasonId is set only when the
                                           // feature is entered.
                                           return HomeBadge{.toTake =
                                                                TrophiesUtility::CountClaimable(CurrentSeasonId()) +
                                                                MasteriesUtility::CountAllClaimable()};
                                       },
                                   .event = "Leagues",
                                   .open =
                                       [](Menu_MainMenu& io_Menu) {
                                           // Comes before the menu opens the feature, as it clears
                                           // the stack of an earlier visit.
                                           io_Menu.GetFeature<MainMenu_Leagues>().Open();
                                           io_Menu.Open<MainMenu_Leagues>();
                                       }});

} // namespace game

template struct engine::Class<game::MainMenu_Leagues>;
template struct engine::Class<game::Leagues_Trophies>;
template struct engine::Class<game::Leagues_Ranks>;
template struct engine::Class<game::Leagues_Leaderboards>;
