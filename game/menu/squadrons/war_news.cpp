#include "game/menu/squadrons/war_news.h"

#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/game_time.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/requests/functions/squadrons.h"
#include "game/requests/scheduled_requests.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

static constexpr const char* c_ToldWars = "told_wars";

static Routine TellWithRewards(std::string i_Title, std::string i_Message, std::vector<Reward> i_Rewards) {
    engine::Answer<bool> read;
    if (i_Rewards.empty())
        CommonPopups::ShowInformationPopupProceed(i_Title, i_Message, [read] { read(true); });
    else
        UIContent_Rewards::ShowRewards(i_Title, i_Rewards, [read] { read(true); }, {.message = i_Message});
    co_await read;
}

// --- a war that is over

static std::shared_ptr<const PUD_MilestoneEvent> FindUntoldWar() {
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (event->type == MilestoneEventType::SquadronWar && event->bEnded && event->squadronWar.mySquadron &&
            !AccountPreferences::IsMarked(c_ToldWars, event->id))
            return event;
    return nullptr;
}
// A machine that has told none yet is a new one, and its player has heard of all but the latest elsewhere.
static void ForgetOldWars() {
    if (AccountPreferences::Has(c_ToldWars)) return;
    std::string latest;
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>()) {
        if (event->type != MilestoneEventType::SquadronWar || !event->bEnded) continue;
        AccountPreferences::Mark(c_ToldWars, latest);
        latest = event->id;
    }
}
static Routine TellWar(std::shared_ptr<const PUD_MilestoneEvent> i_War) {
    const auto &mine = *i_War->squadronWar.mySquadron,
               other = i_War->squadronWar.opponentSquadron.value_or(SquadronWarProgress::Squadron());
    std::string message =
        QLocalization::Format("squadron_war_end_message", mine.name, mine.points, other.points, other.name);
    if (i_War->granted.empty()) message += "\n" + QLocalization::Get("squadron_war_end_no_part");
    co_await TellWithRewards(SquadronWarsUtility::GetResultText(*i_War), message, i_War->granted);
    AccountPreferences::Mark(c_ToldWars, i_War->id);
}

void FsmStateDecorator_SquadronWarNews::OnStateEnter() {
    m_WhileHere.To(GamePlayFab::Get<PUD_MilestoneEvents>()->onChangedEvent(), [this](const auto&...) { Plan(); });
    m_WhileHere.To(ApplicationContext::userMain()->squadron().onInfoUpdatedEvent(), [this] { Plan(); });
    ForgetOldWars();
    Plan();
}
void FsmStateDecorator_SquadronWarNews::OnStateExit() {
    m_WhileHere.Stop();
    if (IsHandling()) UIContent_Rewards::Dismiss();
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_SquadronWarNews::Plan() {
    if (IsHandling()) return;
    CancelQueued();
    if (FindUntoldWar()) {
        auto request =
            std::make_shared<ScheduledCustomActionRequest>([self = Ref<FsmStateDecorator_SquadronWarNews>(this)] {
                if (const auto war = FindUntoldWar(); self && war) self->Handle(TellWar(war));
            });
        request->requestName = "SquadronWarEnd";
        request->priority = RequestsSchedulerUtility::GetBasePriority(RequestsSchedulerUtility::Scope::Milestone);
        Queue(request);
    }
    if (SquadronWarsUtility::AreEnabled() && SquadronsUtility::AlreadyInASquadron()) PlanSeasons();
}

// --- seasons

static Routine TellSeason(EndSquadronWarSeasonResult::Outcome i_Outcome) {
    using Movement = EndSquadronWarSeasonResult::MovementState;
    const char* text = i_Outcome.movementState == Movement::Promote  ? "squadron_war_season_promoted"
                       : i_Outcome.movementState == Movement::Demote ? "squadron_war_season_demoted"
                                                                     : "squadron_war_season_stayed";
    co_await TellWithRewards(QLocalization::Get("squadrons_ladder_season_ended"),
                             QLocalization::Format(text, i_Outcome.squadronPlace,
                                                   SquadronWarsUtility::GetDivisionName(i_Outcome.currentDivisionId)),
                             i_Outcome.grantedRewards);
}
template <class T>
static std::shared_ptr<ScheduledCloudScriptRequest<T>> AskForSeason(const CloudScriptFunctionKey& i_Function,
                                                                    const std::string& i_Season) {
    auto request = std::make_shared<ScheduledCloudScriptRequest<T>>(i_Function, Json::Object({{"seasonId", i_Season}}));
    request->requestName = i_Function.name + (" " + i_Season);
    request->bSilent = true;
    request->failCallback = [i_Season] { Log::Warning("The season {} of wars: the next visit asks again", i_Season); };
    return request;
}
void FsmStateDecorator_SquadronWarNews::PlanSeasons() {
    const DateTime now = GameTime::utcNowMain();
    const auto* own = GamePlayFab::Get<PUD_SquadronWarSeasons>();
    for (const auto& season : *GamePlayFab::Get<PTD_SquadronWarSeasons>()) {
        if (!season->activeRange) continue;
        const auto record = own->GetById(season->id);
        constexpr double c_LastWar = 3700; // s: its last reports
        if (season->activeRange->IsCompatibleWith(now) && !record)
            Queue(AskForSeason<StartSquadronWarSeasonResult>(PlayFabHandlers::Squadron::StartWarSeason, season->id));
        if (season->activeRange->toDate.AddSeconds(c_LastWar) > now || !record || record->bEnded) continue;
        auto request = AskForSeason<EndSquadronWarSeasonResult>(PlayFabHandlers::Squadron::EndWarSeason, season->id);
        request->priority = 1; // before the next one begins
        request->successCallback =
            [self = Ref<FsmStateDecorator_SquadronWarNews>(this)](const EndSquadronWarSeasonResult& i_Result) {
                if (self && i_Result.outcome) self->Handle(TellSeason(*i_Result.outcome));
            };
        Queue(request);
    }
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_SquadronWarNews>;
