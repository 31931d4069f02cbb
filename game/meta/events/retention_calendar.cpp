/*
 * Hands out a row of gifts one by one with a wait between them, and may begin anew after the last.
 * The record holds only the steps of the present round, the number of rounds before it and the
 * times of claims; next step, state and visibility are worked out from these at each call.
 * ClaimStep alone changes the record, after asking the same functions that tell the state of a
 * step.
 */
#include "game/meta/events/retention_calendar.h"

#include "game/economy/features.h"

namespace game {

using State = RetentionCalendarUtility::StepState;

static const RetentionCalendar& Calendar(PlayerState& p) {
    return p.Title<PTD_RetentionCalendar>();
}
static const CalendarProgress& Progress(PlayerState& p) {
    return p.Get<PUD_RetentionCalendar>();
}
static int32_t CountSteps(PlayerState& p) {
    return int32_t(Calendar(p).stepRewards.size());
}
static bool IsCompleted(PlayerState& p) {
    return int32_t(Progress(p).claimedSteps.size()) >= CountSteps(p);
}
static bool CanBeginAnew(PlayerState& p) {
    // completions counts the rounds before the present one, hence + 1. With a maximum of 2, the
    // first round may be followed by another (0 + 1 < 2), the second may not (1 + 1 is not below
    // 2).
    return Calendar(p).maxCompletions < 0 || Progress(p).completions + 1 < Calendar(p).maxCompletions;
}
static bool BeginsAnew(DateTime i_Now, PlayerState& p) {
    return IsCompleted(p) && CanBeginAnew(p) && RetentionCalendarUtility::GetNextClaimTime(i_Now, p) <= i_Now;
}

bool RetentionCalendarUtility::IsAccessible(PlayerState& p) {
    if (!FeaturesFlagsUtility::IsEnabled(Feature::RetentionCalendar, p) || CountSteps(p) == 0) return false;
    const bool bStarted = !Progress(p).claimedSteps.empty() || Progress(p).completions > 0;
    // The conditions keep out only those who have not begun; whoever has taken a gift keeps the
    // calendar.
    return bStarted || !FeaturesFlagsUtility::Check(Calendar(p).disableConditions, p).Check();
}
bool RetentionCalendarUtility::IsMaxedOut(PlayerState& p) {
    return IsCompleted(p) && !CanBeginAnew(p);
}
bool RetentionCalendarUtility::IsVisible(DateTime i_Now, PlayerState& p) {
    return IsAccessible(p) && (!IsMaxedOut(p) || i_Now <= GetNextClaimTime(i_Now, p));
}
// Each time has one gift, and a gift that lies ahead was taken by a wrong clock: only one that is near keeps the next one back.
DateTime RetentionCalendarUtility::GetNextClaimTime(DateTime i_Now, PlayerState& p) {
    const int64_t now = i_Now.unixSeconds(), wait = Calendar(p).secondsToNextClaim;
    std::optional<int64_t> next;
    auto look = [&](int64_t i_Claim) {
        // With a wait of 20 hours, a claim 1 hour ago gives 19 hours from now, one 3 hours ahead
        // gives 23, and one 500 hours ahead counts for nothing. The latest result wins.
        if (std::abs(now - i_Claim) < wait) next = std::max(next.value_or(0), i_Claim + wait);
    };
    if (!Progress(p).lastClaim.IsMin()) look(Progress(p).lastClaim.unixSeconds());
    for (const int64_t claim : Progress(p).earlierClaims) look(claim);
    return next ? DateTime::Epoch().AddSeconds(double(*next)) : DateTime::Min();
}
int32_t RetentionCalendarUtility::GetNextStep(DateTime i_Now, PlayerState& p) {
    if (CountSteps(p) == 0 || IsMaxedOut(p)) return -1;
    const std::vector<int32_t>& claimed = Progress(p).claimedSteps;
    return claimed.empty() || BeginsAnew(i_Now, p) ? 0 : (claimed.back() + 1) % CountSteps(p);
}
bool RetentionCalendarUtility::IsStepClaimable(DateTime i_Now, PlayerState& p) {
    return GetNextStep(i_Now, p) >= 0 && GetNextClaimTime(i_Now, p) <= i_Now;
}
State RetentionCalendarUtility::GetStepState(int32_t i_Step, DateTime i_Now, PlayerState& p) {
    if (i_Step < 0 || i_Step >= CountSteps(p)) return State::None;
    // Steps are taken in order from 0, so their count is enough to tell which are claimed.
    if (!BeginsAnew(i_Now, p) && i_Step < int32_t(Progress(p).claimedSteps.size())) return State::Claimed;
    if (i_Step != GetNextStep(i_Now, p)) return State::WaitToClaim;
    return IsStepClaimable(i_Now, p) ? State::Claimable : State::NextToClaim;
}

Reward RetentionCalendarUtility::ClaimStep(int32_t i_Step, PlayerState& p, DateTime i_Now) {
    Expect(IsAccessible(p), "There is no calendar for this player");
    if (IsMaxedOut(p)) throw RuleBroken("All gifts are taken", BrokenRules::MaxCompletionsReached);
    if (GetStepState(i_Step, i_Now, p) != State::Claimable)
        throw RuleBroken("This gift is not next, or its time has not come", BrokenRules::PreviousStepNotClaimed);
    // Asked before the change, since clearing the steps and setting lastClaim would alter the
    // answer.
    const bool bAnew = BeginsAnew(i_Now, p);
    p.Get<PUD_RetentionCalendar>().Change([&](CalendarProgress& o_Progress) {
        if (bAnew) {
            o_Progress.claimedSteps.clear();
            ++o_Progress.completions;
        }
        o_Progress.claimedSteps.push_back(i_Step);
        constexpr size_t c_Remembered = 30;
        std::vector<int64_t>& earlier = o_Progress.earlierClaims;
        // The old time has to be saved before lastClaim is overwritten below.
        if (!o_Progress.lastClaim.IsMin()) earlier.push_back(o_Progress.lastClaim.unixSeconds());
        if (earlier.size() > c_Remembered) earlier.erase(earlier.begin());
        o_Progress.lastClaim = i_Now;
    });
    return Calendar(p).stepRewards[size_t(i_Step)].reward;
}

} // namespace game
