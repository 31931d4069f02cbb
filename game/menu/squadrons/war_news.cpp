/*
 * Tells the player what has happened in the squadron wars since he last looked, and asks the
 * server to end or start seasons. Everything goes through Plan, which runs on entry and whenever
 * the wars, the seasons or the squadron change. It queues one request for all the popups, and
 * TellAll then shows ended wars, ended seasons and a new beginning in that order. What has been
 * told is marked in the account's preferences, and the finders skip what is marked.
 */
#include "game/menu/squadrons/war_news.h"

#include "game/common/game_time.h"
#include "game/menu/squadrons/war_end_popup.h"
#include "game/menu/squadrons/war_season_popup.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

// Ends and beginnings of seasons are marked under separate keys, since both are told for the same
// season id.
static constexpr const char *c_ToldWars = "told_wars", *c_ToldSeasons = "told_war_seasons",
                            *c_ToldBeginnings = "told_war_season_beginnings";

// --- a war that is over

static std::shared_ptr<const PUD_MilestoneEvent> FindUntoldWar() {
    // A war without a record of one's own squadron is passed over, though it has ended.
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (event->type == MilestoneEventType::SquadronWar && event->bEnded && event->squadronWar.mySquadron &&
            !AccountPreferences::IsMarked(c_ToldWars, event->id))
            return event;
    return nullptr;
}
// --- seasons

using Season = UIContent_Squadrons_WarSeason::Season;

static Season FindUntoldEnd() {
    for (const Season season : *GamePlayFab::Get<PUD_SquadronWarSeasons>())
        if (season->end && !AccountPreferences::IsMarked(c_ToldSeasons, season->id)) return season;
    return nullptr;
}
// Gives the running season if its start can be told now. It has to be in the player's record with
// a division, and he has to be in a squadron.
static Season FindUntoldBeginning() {
    const auto running = SquadronWarsUtility::GetSeason();
    if (!running || !SquadronsUtility::AlreadyInASquadron()) return nullptr;
    Season begun;
    for (const Season season : *GamePlayFab::Get<PUD_SquadronWarSeasons>()) {
        if (season->id == running->id)
            begun = season;
        else if (!season->bEnded)
            return nullptr; // first things first
    }
    return begun && !begun->divisionId.empty() && !AccountPreferences::IsMarked(c_ToldBeginnings, begun->id) ? begun
                                                                                                             : nullptr;
}

// --- all of it, one after the other. Each is noted when the player has gone on: who leaves before sees it again.

static bool IsAnythingUntold() {
    // Asks the same finders as TellAll, so no request is queued that would have nothing to show.
    return FindUntoldWar() || FindUntoldEnd() || FindUntoldBeginning();
}
static Routine TellAll() {
    // Searches again after each popup instead of walking a list made beforehand, as the records
    // may change during the wait. The mark is what moves the search on; without it the same war
    // would be found forever.
    while (const auto war = FindUntoldWar()) {
        co_await UIContent_SquadronWar_End::Tell(war);
        AccountPreferences::Mark(c_ToldWars, war->id);
    }
    while (const Season season = FindUntoldEnd()) {
        co_await UIContent_Squadrons_WarSeason::TellEnd(season);
        AccountPreferences::Mark(c_ToldSeasons, season->id);
    }
    if (const Season season = FindUntoldBeginning()) {
        co_await UIContent_Squadrons_WarSeason::TellBeginning(season);
        AccountPreferences::Mark(c_ToldBeginnings, season->id);
    }
}
// A machine that has told none yet is a new one, and its player has heard of all but the latest elsewhere.
static void ForgetAllButLast(const char* i_Told, const std::vector<std::string>& i_Ended) {
    if (AccountPreferences::Has(i_Told)) return;
    // Written as i + 1 < size because size() - 1 would wrap round for an empty list. Of three
    // ended ones the first two are marked and the third is still told; a single one is told as
    // well. It relies on the latest being last.
    for (size_t i = 0; i + 1 < i_Ended.size(); ++i) AccountPreferences::Mark(i_Told, i_Ended[i]);
}
static void ForgetOld() {
    std::vector<std::string> wars, seasons;
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (event->type == MilestoneEventType::SquadronWar && event->bEnded) wars.push_back(event->id);
    for (const Season season : *GamePlayFab::Get<PUD_SquadronWarSeasons>())
        if (season->end) seasons.push_back(season->id);
    ForgetAllButLast(c_ToldWars, wars);
    ForgetAllButLast(c_ToldSeasons, seasons);
}

void FsmStateDecorator_SquadronWarNews::OnStateEnter() {
    // Takes any arguments, so that the same callback fits both events whatever they pass along.
    auto plan = [this](const auto&...) { Plan(); };
    m_WhileHere.To(GamePlayFab::Get<PUD_MilestoneEvents>()->onChangedEvent(), plan);
    m_WhileHere.To(GamePlayFab::Get<PUD_SquadronWarSeasons>()->onChangedEvent(), plan);
    m_WhileHere.To(ApplicationContext::userMain()->squadron().onInfoUpdatedEvent(), [this] { Plan(); });
    // Must come before the first Plan, which would otherwise find every old war and season on a
    // new machine still untold.
    ForgetOld();
    Plan();
}
void FsmStateDecorator_SquadronWarNews::OnStateExit() {
    // Stopped first, so that no change in the records can plan anything new while the state is
    // being left.
    m_WhileHere.Stop();
    if (IsHandling()) {
        UIContent_SquadronWar_End::Dismiss();
        UIContent_Squadrons_WarSeason::Dismiss();
    }
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_SquadronWarNews::Plan() {
    // While popups are being shown nothing is planned anew; TellAll itself looks into the records
    // again after each of them.
    if (IsHandling()) return;
    // Clears what an earlier call has queued. Several changes in a row would otherwise pile up the
    // same requests.
    CancelQueued();
    if (IsAnythingUntold()) {
        // The scheduler may run this after the state object is gone, so it holds a Ref and checks
        // it. What to tell is looked up at that moment, not when it was queued.
        auto request =
            std::make_shared<ScheduledCustomActionRequest>([self = Ref<FsmStateDecorator_SquadronWarNews>(this)] {
                if (self) self->Handle(TellAll());
            });
        request->requestName = "SquadronWarNews";
        request->priority = RequestsSchedulerUtility::GetBasePriority(RequestsSchedulerUtility::Scope::Milestone);
        Queue(request);
    }
    if (SquadronWarsUtility::AreEnabled()) PlanSeasons();
}

// What an answer brings stands in the player's record, so it does not matter who hears it.
template <class T>
static std::shared_ptr<ScheduledCloudScriptRequest<T>> AskForSeason(const CloudScriptFunctionKey& i_Function,
                                                                    const std::string& i_Season) {
    // The season's id goes into the request's name as well, so requests for different seasons can
    // be told apart. A failure is just logged: the record stays unchanged, and the next Plan
    // therefore asks again.
    auto request = std::make_shared<ScheduledCloudScriptRequest<T>>(i_Function, Json::Object({{"seasonId", i_Season}}));
    request->requestName = i_Function.name + (" " + i_Season);
    request->bSilent = true;
    request->failCallback = [i_Season] { Log::Warning("The season {} of wars: the next visit asks again", i_Season); };
    return request;
}
// Goes by the player's own record: each season there that is over but not marked as ended gets a
// request to end it, and a running one that is absent gets a request to start it.
void FsmStateDecorator_SquadronWarNews::PlanSeasons() {
    constexpr double c_LastReports = 3700; // s: of its last war
    const DateTime now = GameTime::utcNowMain();
    const auto* own = GamePlayFab::Get<PUD_SquadronWarSeasons>();
    for (const Season season : *own) {
        const auto dates = GamePlayFab::Get<PTD_SquadronWarSeasons>()->GetEntryById(season->id); // none: long over
        // A season whose range ends at 12:00:00 counts as running until 13:01:40. One without
        // dates or without a range does not count as running.
        const bool bRuns = dates && dates->activeRange && dates->activeRange->toDate.AddSeconds(c_LastReports) > now;
        if (season->bEnded || bRuns) continue;
        auto request = AskForSeason<EndSquadronWarSeasonResult>(PlayFabHandlers::Squadron::EndWarSeason, season->id);
        request->priority = 1; // before the next one begins
        Queue(request);
    }
    const auto running = SquadronWarsUtility::GetSeason();
    const Season begun = running ? own->GetById(running->id) : nullptr;
    // Without a squadron no start is asked for. Joining one changes the squadron's info, which
    // leads to Plan and back here.
    if (running && (!begun || begun->bEnded) && SquadronsUtility::AlreadyInASquadron()) // ended by a wrong clock
        Queue(AskForSeason<StartSquadronWarSeasonResult>(PlayFabHandlers::Squadron::StartWarSeason, running->id));
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_SquadronWarNews>;
