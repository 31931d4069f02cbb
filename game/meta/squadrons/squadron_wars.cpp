/*
 * Reckons who holds each target of a war's front and who wins, and finds the player's own war, its
 * season and the words for them. ComputeScore gives the length of the front, MakeTargets puts the
 * places on it, and GetOwner compares points with those places. So the targets in a progress must
 * have been made from the same total that ComputeScore gives for it. The rest reads documents
 * through GamePlayFab and holds their dates against GameTime.
 */
#include "game/meta/squadrons/squadron_wars.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/common/wrong_clock.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"

namespace game {

using namespace SquadronWarsUtility;

static int32_t PointsOf(const std::optional<SquadronWarProgress::Squadron>& i_Squadron) {
    return i_Squadron ? i_Squadron->points : 0;
}
// A missing squadron counts as 0 points. With 310 and 100 points and a least of 1000 the total is
// 1000, and 590 of the front is still open; with 800 and 300 it is 1100, and nothing is open.
Score SquadronWarsUtility::ComputeScore(const SquadronWarProgress& i_War, const MilestoneEvent::SquadronWar& i_Rules) {
    const int32_t mine = PointsOf(i_War.mySquadron), opponent = PointsOf(i_War.opponentSquadron);
    return {std::max(mine + opponent, i_Rules.minWarPoints), mine, opponent};
}
// Whom a war names for when both are equal: nobody before its least points are reached.
static Owner WinnerOfDraw(const SquadronWarProgress& i_War, const MilestoneEvent::SquadronWar& i_Rules) {
    const int32_t winner = i_War.targetDrawWinner;
    if (winner == SquadronWarProgress::c_NoSquadron || !i_War.mySquadron || !i_War.opponentSquadron ||
        i_War.mySquadron->points + i_War.opponentSquadron->points < i_Rules.minWarPoints)
        return Owner::Nobody;
    return winner == i_War.mySquadron->id         ? Owner::Mine
           : winner == i_War.opponentSquadron->id ? Owner::Opponent
                                                  : Owner::Nobody;
}
// Looks at points and not at the clock, so for a war that still runs it tells who is ahead. The
// rules matter only when points are equal.
Result SquadronWarsUtility::GetResult(const SquadronWarProgress& i_War, const MilestoneEvent::SquadronWar& i_Rules) {
    if (!i_War.mySquadron || !i_War.opponentSquadron) return Result::None;
    const int32_t mine = i_War.mySquadron->points, opponent = i_War.opponentSquadron->points;
    if (mine != opponent) return mine > opponent ? Result::Win : Result::Lose;
    const Owner winner = WinnerOfDraw(i_War, i_Rules);
    return winner == Owner::Mine ? Result::Win : winner == Owner::Opponent ? Result::Lose : Result::Draw;
}
Owner SquadronWarsUtility::GetOwner(const SquadronWarProgress& i_War, size_t i_Target,
                                    const MilestoneEvent::SquadronWar& i_Rules) {
    if (i_Target >= i_War.targets.size()) return Owner::Nobody;
    const Score score = ComputeScore(i_War, i_Rules);
    const int32_t needed = i_War.targets[i_Target].minPointsToCapture, his = score.total - needed;
    // Once both fronts have met, the one who has just come so far stands opposite the other: it is nobody's,
    // unless the war says who wins a draw.
    const int32_t beyond = score.mine + score.opponent >= i_Rules.minWarPoints;
    // Once the points fill the front, one more than the place is needed: with 600 against 600 and
    // a target at 600 neither has 601, and the draw decides. Before that 310 points hold a target
    // at 300, and both can't reach the same one, as their points together are less than the total.
    if (score.mine >= needed + beyond) return Owner::Mine;
    return score.opponent >= his + beyond ? Owner::Opponent : WinnerOfDraw(i_War, i_Rules);
}
std::vector<SquadronWarProgress::Target> SquadronWarsUtility::MakeTargets(int32_t i_Total, bool i_bFirst,
                                                                          const MilestoneEvent::SquadronWar& i_Rules) {
    std::vector<SquadronWarProgress::Target> targets;
    for (const MilestoneEvent::SquadronWarTarget& target : i_Rules.targets) {
        // Each place is rounded once, from the first one's end.
        const double share = i_bFirst ? target.minPercentageToCapture : 100 - target.minPercentageToCapture;
        // Both squadrons cut the fraction off the same number. Of 1101 points the first has a
        // target at 30 percent, which is 330; the second has it at 70 percent, reckons 330 as well
        // and gets 771. Cutting its own 770.7 would give 770, and the two would differ by a point.
        const auto fromFirst = int32_t(double(i_Total) * share / 100);
        targets.push_back({target.id, i_bFirst ? fromFirst : i_Total - fromFirst});
    }
    return targets;
}

bool SquadronWarsUtility::AreEnabled() {
    return SquadronsUtility::AreSquadronsAccessible() && GamePlayFab::Get<PTD_SquadronWarsConfig>()->bFeatureEnabled;
}
std::shared_ptr<const PUD_MilestoneEvent> SquadronWarsUtility::GetWar() {
    std::shared_ptr<const PUD_MilestoneEvent> last;
    // The latest start wins. Whether that war is ours is asked only after the loop; asked within
    // it, an older war could come back when the latest belongs to another squadron.
    for (const auto& event : *GamePlayFab::Get<PUD_MilestoneEvents>())
        if (event->type == MilestoneEventType::SquadronWar && (!last || event->startDate > last->startDate) &&
            !WrongClock::Wrote(event->startDate, GameTime::utcNowMain()))
            last = event;
    // Who has changed his squadron has the war of the old one, until the backend tells him of the new one's.
    const bool bOurs = last && SquadronsUtility::AlreadyInASquadron() && last->squadronWar.mySquadron &&
                       last->squadronWar.mySquadron->id == SquadronsUtility::GetMySquadronId();
    return bOurs ? last : nullptr;
}
std::shared_ptr<const PUD_MilestoneEvent> SquadronWarsUtility::GetRunningWar() {
    const auto war = AreEnabled() ? GetWar() : nullptr;
    return war && GameTime::utcNowMain() < war->endDate ? war : nullptr;
}
std::string SquadronWarsUtility::GetScoreText(const PUD_MilestoneEvent& i_War) {
    return std::to_string(PointsOf(i_War.squadronWar.mySquadron)) + " : " +
           std::to_string(PointsOf(i_War.squadronWar.opponentSquadron));
}
std::string SquadronWarsUtility::GetNamedScoreText(const PUD_MilestoneEvent& i_War) {
    const auto mine = i_War.squadronWar.mySquadron.value_or(SquadronWarProgress::Squadron()),
               other = i_War.squadronWar.opponentSquadron.value_or(SquadronWarProgress::Squadron());
    return QLocalization::Format("squadron_war_end_message", mine.name, mine.points, other.points, other.name);
}
const MilestoneEvent::SquadronWar* SquadronWarsUtility::GetRules(const std::string& i_WarId) {
    const PTD_MilestoneEvent* event = MilestoneEventsUtility::GetMilestoneEvent(i_WarId);
    // The pointer leads into the event itself, so it is good only as long as the event is.
    return event && event->squadronWar ? &*event->squadronWar : nullptr;
}
std::shared_ptr<const PTD_SquadronWarSeason> SquadronWarsUtility::GetSeason() {
    const DateTime now = GameTime::utcNowMain();
    for (const auto& season : *GamePlayFab::Get<PTD_SquadronWarSeasons>())
        if (season->activeRange && season->activeRange->IsCompatibleWith(now)) return season;
    return nullptr;
}

static constexpr const char* c_SeenSeasons = "seen_war_seasons";
bool SquadronWarsUtility::IsSeasonNew() {
    // Without a ladder in the squadron's info no season counts as new. The mark is kept by the
    // season's id, so the next one is new again.
    const auto season = ApplicationContext::userMain()->squadron().info().seasonLadder ? GetSeason() : nullptr;
    return season && !AccountPreferences::IsMarked(c_SeenSeasons, season->id);
}
void SquadronWarsUtility::MarkSeasonSeen() {
    if (const auto season = GetSeason()) AccountPreferences::Mark(c_SeenSeasons, season->id);
}

std::string SquadronWarsUtility::GetDivisionName(const std::string& i_DivisionId) {
    std::string name = i_DivisionId; // a host may have divisions of his own
    if (!i_DivisionId.empty()) QLocalization::TryGet("squadron_war_division_" + ToLower(i_DivisionId), name);
    return name;
}
bool SquadronWarsUtility::IsLadderMoving() {
    const int32_t seconds = GamePlayFab::Get<PTD_SquadronWarsConfig>()->displayedLadderRefreshTime;
    // GetRunningWar would not do here, as it gives nothing from the end on. With 600 seconds in
    // the config this is true from the end until just before ten minutes later.
    const auto war = GetWar();
    const DateTime now = GameTime::utcNowMain();
    return war && now >= war->endDate && now < war->endDate.AddSeconds(seconds);
}
std::string SquadronWarsUtility::GetTargetName(const std::string& i_TargetId) {
    return QLocalization::Get("squadron_war_target_" + i_TargetId);
}
std::string SquadronWarsUtility::GetResultText(const PUD_MilestoneEvent& i_War) {
    // Indexed by Result, so the order must stay that of the enum: None, Win, Lose, Draw.
    constexpr const char* c_Keys[] = {"events_ended", "squadron_war_end_popup_title_won",
                                      "squadron_war_end_popup_title_lost", "squadron_war_end_popup_title_draw"};
    const MilestoneEvent::SquadronWar* rules = GetRules(i_War.id);
    return QLocalization::Get(
        c_Keys[size_t(GetResult(i_War.squadronWar, rules ? *rules : MilestoneEvent::SquadronWar()))]);
}

} // namespace game
