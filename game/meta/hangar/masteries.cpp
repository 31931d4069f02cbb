/*
 * Builds the list of mastery steps of an aircraft, tells the state of a step, and records a claim.
 * Counting, progress and Claim go through GetSteps, so while the feature is off there is nothing
 * to count or to claim. States are not stored but worked out from the aircraft's trophies and from
 * the marks of what was claimed; Claim writes only those marks.
 */
#include "game/meta/hangar/masteries.h"

#include "game/economy/features.h"
#include "game/economy/hangar/paints.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"

#include <algorithm>

namespace game {

using Step = PTD_AircraftMasteryLine::StepReward;

static int32_t HighestTrophies(const std::string& i_AircraftId, PlayerState& p) {
    const PUD_AircraftTrophies* trophies = p.Get<PUD_Trophies>().GetAircraftTrophiesByAircraftId(i_AircraftId);
    return trophies ? std::max(trophies->value, trophies->highestValue) : 0;
}

bool MasteriesUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Masteries, p);
}
std::vector<Step> MasteriesUtility::GetSteps(const std::string& i_AircraftId, PlayerState& p) {
    if (!IsAccessible(p)) return {};
    const auto& masteries = p.Title<PTD_AircraftMasteries>();
    const auto mastery = masteries.GetEntryByIndex(masteries.FindEntryIndexById(i_AircraftId));
    if (!mastery) return {};
    const auto line = p.Title<PTD_AircraftMasteryLines>().GetEntryById(mastery->masteryLineId);
    // A copy, because the list is extended and sorted below and the title data must stay as it is.
    // A mastery whose line is not found can still have the skin as its step.
    std::vector<Step> steps = line ? line->steps : std::vector<Step>();
    if (mastery->lastTrophies > 0 && SkinsUtility::Find(i_AircraftId, SkinsUtility::c_Mastery, p))
        steps.push_back({c_LastStepId, mastery->lastTrophies,
                         Reward(i_AircraftId + "." + SkinsUtility::c_Mastery, Reward::Type::AircraftSkin, 1)});
    // The skin was appended without regard to its threshold, and GetProgress needs rising order to
    // find the next step and the one before it.
    std::stable_sort(steps.begin(), steps.end(),
                     [](const Step& a, const Step& b) { return a.minTrophies < b.minTrophies; });
    return steps;
}
MasteriesUtility::StepState MasteriesUtility::GetState(const std::string& i_AircraftId, const Step& i_Step,
                                                       PlayerState& p) {
    const auto record = p.Get<PUD_AircraftMasteries>().GetById(i_AircraftId);
    // The last step has a flag of its own, the others are found by id. Claims are asked before
    // trophies, so a step once taken stays claimed even if its threshold rises later.
    const bool bClaimed =
        record && (i_Step.id == c_LastStepId ? record->lastClaimed : record->IsStepClaimed(i_Step.id));
    if (bClaimed) return StepState::Claimed;
    return HighestTrophies(i_AircraftId, p) >= i_Step.minTrophies ? StepState::Claimable : StepState::NotReached;
}
int MasteriesUtility::CountClaimable(const std::string& i_AircraftId, PlayerState& p) {
    const std::vector<Step> steps = GetSteps(i_AircraftId, p);
    return int(std::count_if(steps.begin(), steps.end(), [&](const Step& i_Step) {
        return GetState(i_AircraftId, i_Step, p) == StepState::Claimable;
    }));
}

MasteriesUtility::Progress MasteriesUtility::GetProgress(const std::string& i_AircraftId, PlayerState& p) {
    const PUD_AircraftTrophies* own = p.Get<PUD_Trophies>().GetAircraftTrophiesByAircraftId(i_AircraftId);
    // This is the present number, while GetState goes by the highest: after a fall from 210 to
    // 150, a step at 200 still waits to be claimed.
    Progress progress{.trophies = own ? own->value : 0};
    progress.claimable = CountClaimable(i_AircraftId, p);
    // These values remain if no unclaimed step is found; part also stays 1 when the next step is
    // already claimable.
    progress.needed = progress.trophies;
    progress.part = 1;
    int32_t before = 0;
    for (const Step& step : GetSteps(i_AircraftId, p)) {
        const StepState state = GetState(i_AircraftId, step, p);
        if (state != StepState::Claimed) {
            progress.next = step;
            progress.needed = step.minTrophies;
            // Measured from the last claimed step: with 100 claimed, 200 next and 150 trophies,
            // part is 50 / 100 = 0.5. Trophies below 100 are clamped to 0, and comparing with
            // before keeps the divisor above zero.
            if (state == StepState::NotReached && step.minTrophies > before)
                progress.part =
                    std::clamp(float(progress.trophies - before) / float(step.minTrophies - before), 0.f, 1.f);
            break;
        }
        before = step.minTrophies;
    }
    return progress;
}
Reward MasteriesUtility::Claim(const std::string& i_AircraftId, const std::string& i_StepId, PlayerState& p) {
    const std::vector<Step> steps = GetSteps(i_AircraftId, p);
    const auto step =
        std::find_if(steps.begin(), steps.end(), [&](const Step& i_Step) { return i_Step.id == i_StepId; });
    // Both checks must stand before the change, since the lambda below adds its mark without
    // looking whether it is there already.
    Expect(step != steps.end() && step->reward, "There is no mastery '" + i_StepId + "' of " + i_AircraftId);
    Expect(GetState(i_AircraftId, *step, p) == StepState::Claimable, "This mastery is not reached, or was claimed");
    p.Get<PUD_AircraftMasteries>().Change(i_AircraftId, [&](PUD_AircraftMastery& o_Mastery) {
        o_Mastery.claimedSteps.push_back(i_StepId);
        if (i_StepId == c_LastStepId) o_Mastery.lastClaimed = true; // readers ask for either mark
    });
    // The reward is handed back and not credited here, so the caller has to see to that.
    return *step->reward;
}

int MasteriesUtility::CountAllClaimable(PlayerState& p) {
    int count = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) count += CountClaimable(owned->id, p);
    return count;
}

} // namespace game
