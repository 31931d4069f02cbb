/*
 * Queues the requests that begin and end league seasons, and the windows that tell of an ended
 * season and of a new rank. SeasonWork drives the first two decorators: on entry and after a
 * level-up, PlanAnew empties the queue and calls the Plan of the derived class. The closing
 * decorator also listens to the season records, and the rank decorator works from those records
 * alone, without SeasonWork. What has been told or celebrated is kept in AccountPreferences, which
 * is how a later entry knows to leave it out.
 */
#include "game/menu/flow/season_decorators.h"

#include "game/common/game_time.h"
#include "game/menu/events/rank_up_screen.h"
#include "game/menu/events/season_end_screen.h"
#include "game/meta/events/trophies.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/requests/functions/events.h"
#include "game/requests/scheduled_requests.h"

namespace game {

// Two days, or 172800 s. A season further ahead is left out, and gets its request only from a
// later PlanAnew, with another entry or level-up.
static constexpr double c_Ahead = 48 * 3600; // s

void SeasonWork::OnStateEnter() {
    m_WhileHere.To(ApplicationContext::userMain()->statistics().onLevelUpEvent(), this, &SeasonWork::PlanAnew);
    PlanAnew();
}
void SeasonWork::OnStateExit() {
    // The listening ends first, so that a level-up cannot plan new work while the base leaves.
    m_WhileHere.Stop();
    QueuedWork::OnStateExit();
}
void SeasonWork::PlanAnew() {
    // Without this, a level-up would queue the same seasons a second time. While the leagues are
    // closed to the player the queue then stays empty, until a later call finds them open.
    CancelQueued();
    if (LeaguesUtility::AreLeagueAccessible()) Plan();
}

// What was due while nobody played is due now: behind the matches that are still to be paid, and the end before the beginning.
template <class T>
static std::shared_ptr<ScheduledCloudScriptRequest<T>> MakeRequest(const CloudScriptFunctionKey& i_Function,
                                                                   const std::string& i_SeasonId, DateTime i_Due,
                                                                   int i_Priority) {
    auto request =
        std::make_shared<ScheduledCloudScriptRequest<T>>(i_Function, Json::Object({{"seasonId", i_SeasonId}}));
    request->requestName = i_Function.name + (" " + i_SeasonId);
    // A due time two hours ahead becomes the timestamp; one that has passed leaves the timestamp
    // as the request was made with.
    if (i_Due > GameTime::utcNowMain()) request->timestamp = i_Due;
    request->priority = i_Priority;
    request->bSilent = true;
    request->failCallback = [i_Function, i_SeasonId] {
        Log::Warning("Leagues: {} {} failed; the next visit asks again", i_Function.name, i_SeasonId);
    };
    return request;
}

// --- the beginning ---

void FsmStateDecorator_LeaguesStartSeasons::Plan() {
    const DateTime now = GameTime::utcNowMain();
    for (const std::string& id : LeaguesUtility::GetNextStartingSeasons(now, now.AddSeconds(c_Ahead))) {
        const auto season = LeaguesUtility::GetSeasonById(id);
        auto request = MakeRequest<StartLeaguesSeasonResult>(PlayFabHandlers::Main::StartLeagueSeason, id,
                                                             season->startDateTimeUtc, 0);
        // A start expires with its season. An end gets no such limit, and is checked through
        // isWanted instead.
        request->expirationTimestamp = season->endDateTimeUtc;
        Queue(request);
    }
}

// --- the end ---

static constexpr const char* c_ToldSeasons = "told_seasons";
// Gives the first ended season without a mark, or null. Of two untold seasons the second is found
// only after the first has been marked.
static LeaguesUtility::PlayerSeason FindUntold() {
    for (const auto season : *GamePlayFab::Get<PUD_LeaguesSeasons>())
        if (season->end && !AccountPreferences::IsMarked(c_ToldSeasons, season->id)) return season;
    return nullptr;
}
static Routine TellEnd(LeaguesUtility::PlayerSeason i_Season) {
    co_await UIContent_LeaguesSeasonEnd::Tell(i_Season);
    // Reached only when Tell has finished. If the routine is cut off before that, the season stays
    // unmarked and FindUntold gives it again.
    AccountPreferences::Mark(c_ToldSeasons, i_Season->id);
}

void FsmStateDecorator_LeaguesCloseSeasons::OnStateEnter() {
    // A season that ends while the player sits here changes the records, so its telling can be
    // planned without another entry.
    m_Seasons.To(GamePlayFab::Get<PUD_LeaguesSeasons>()->onChangedEvent(), [this](const auto&...) { PlanTelling(); });
    SeasonWork::OnStateEnter();
}
void FsmStateDecorator_LeaguesCloseSeasons::OnStateExit() {
    m_Seasons.Stop();
    if (IsHandling()) UIContent_LeaguesSeasonEnd::Dismiss();
    SeasonWork::OnStateExit();
}
void FsmStateDecorator_LeaguesCloseSeasons::Plan() {
    // PlanAnew has just cancelled a waiting telling together with the rest, so it has to be queued
    // again.
    PlanTelling();
    const DateTime now = GameTime::utcNowMain();
    for (const std::string& id : LeaguesUtility::GetNextClosingSeasons(now, now.AddSeconds(c_Ahead)))
        if (LeaguesUtility::GetSeasonById(id)) PlanEnd(id);
}
void FsmStateDecorator_LeaguesCloseSeasons::PlanEnd(const std::string& i_SeasonId) {
    auto request = MakeRequest<EndLeaguesSeasonResult>(PlayFabHandlers::Main::EndLeagueSeason, i_SeasonId,
                                                       LeaguesUtility::GetSeasonById(i_SeasonId)->endDateTimeUtc, 1);
    // Looks at the record when it is called, not when the request is planned: a season that has
    // ended meanwhile, or has no record, is not wanted.
    request->isWanted = [i_SeasonId] {
        const auto record = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(i_SeasonId);
        return record && !record->bEnded;
    };
    Queue(request);
}
void FsmStateDecorator_LeaguesCloseSeasons::PlanTelling() {
    if (!FindUntold()) return;
    Ref<FsmStateDecorator_LeaguesCloseSeasons> self = this;
    // Several of these can wait at once, since a change of the records may queue another. So each
    // looks again for an untold season when it runs, and does nothing if there is none left.
    auto request = std::make_shared<ScheduledCustomActionRequest>([self] {
        if (const auto season = FindUntold(); self && season) self->Handle(TellEnd(season));
    });
    request->requestName = "SeasonEnd";
    request->timestamp = DateTime::Min(); // before the next one begins
    request->priority = RequestsSchedulerUtility::GetBasePriority(RequestsSchedulerUtility::Scope::Leagues);
    Queue(request);
}

// --- a new rank ---

std::string FsmStateDecorator_LeaguesSeasonRankUpNotification::TakeNewRank() {
    static constexpr const char *c_Season = "Leagues_RankSeason", *c_Trophies = "Leagues_RankTrophies";
    const auto season = LeaguesUtility::GetFirstOpenedPlayerSeason();
    if (!season) return "";
    // Before the season's first match he has the rank that he brought along, and nobody celebrates that one.
    const int32_t most = season->highestScore > 0 ? season->highestScore : GamePlayFab::Get<PUD_Trophies>()->trophies;
    const auto rank = TrophiesUtility::GetLeaguesRankAt(most);
    if (!rank) return "";
    // Tells whether the stored values belong to this season; in a new one the rank is stored but
    // not returned. Suppose ranks begin at 400 and 600 trophies and 400 is stored: a best of 650
    // returns the second rank and stores 600, and the next call finds 600 <= 600 and returns an
    // empty string.
    const bool bKnown = AccountPreferences::Get(c_Season) == season->id;
    if (bKnown && rank->minTrophies <= AccountPreferences::GetInt(c_Trophies)) return "";
    AccountPreferences::Set(c_Season, season->id);
    AccountPreferences::SetInt(c_Trophies, rank->minTrophies);
    return bKnown ? rank->id : "";
}
void FsmStateDecorator_LeaguesSeasonRankUpNotification::OnStateEnter() {
    m_WhileHere.To(GamePlayFab::Get<PUD_LeaguesSeasons>()->onChangedEvent(), [this](const auto&...) { Look(); });
    Look();
}
void FsmStateDecorator_LeaguesSeasonRankUpNotification::OnStateExit() {
    m_WhileHere.Stop();
    if (IsHandling()) UIContent_RankUpCelebration::Dismiss();
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_LeaguesSeasonRankUpNotification::Look() {
    // Of several changes in a row only the last request is left waiting.
    CancelQueued();
    Ref<FsmStateDecorator_LeaguesSeasonRankUpNotification> self = this;
    auto request = std::make_shared<ScheduledCustomActionRequest>([self] {
        // TakeNewRank also stores what it returns, so it waits for the request's turn. Called
        // directly in Look, it would use up a rank whose celebration might still be cancelled.
        const std::string rank = self ? TakeNewRank() : "";
        if (!rank.empty()) self->Handle(UIContent_RankUpCelebration::Celebrate(rank));
    });
    request->requestName = "RankUp";
    Queue(request);
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_LeaguesStartSeasons>;
template struct engine::Class<game::FsmStateDecorator_LeaguesCloseSeasons>;
template struct engine::Class<game::FsmStateDecorator_LeaguesSeasonRankUpNotification>;
