/*
 * Puts together the reward steps of an aircraft and tells for each whether it can be taken, from
 * the trophies and the record of claimed steps. The counting functions build on GetSteps and
 * GetState and change nothing.
 */
#include "game/meta/masteries.h"

#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"

#include <algorithm>

namespace game {

using Step = PTD_AircraftMasteryLine::StepReward;

std::vector<Step> MasteriesUtility::GetSteps(const std::string& i_AircraftId, PlayerState& p) {
    const auto& masteries = p.Title<PTD_AircraftMasteries>();
    const auto mastery = masteries.GetEntryByIndex(masteries.FindEntryIndexById(i_AircraftId));
    if (!mastery) return {};
    const auto line = p.Title<PTD_AircraftMasteryLines>().GetEntryById(mastery->masteryLineId);
    std::vector<Step> steps = line ? line->steps : std::vector<Step>();
    // The skin is no part of the line's own steps, so it is added here under its fixed id. An
    // aircraft whose line is not found can still have it.
    if (mastery->lastTrophies > 0)
        steps.push_back(
            {c_LastStepId, mastery->lastTrophies, Reward(i_AircraftId + ".mastery", Reward::Type::AircraftSkin, 1)});
    // Stable, so that among steps with equal trophies the last step, added last, stays last.
    std::stable_sort(steps.begin(), steps.end(),
                     [](const Step& a, const Step& b) { return a.minTrophies < b.minTrophies; });
    return steps;
}
MasteriesUtility::StepState MasteriesUtility::GetState(const std::string& i_AircraftId, const Step& i_Step,
                                                       PlayerState& p) {
    const PUD_AircraftTrophies* trophies = p.Get<PUD_Trophies>().GetAircraftTrophiesByAircraftId(i_AircraftId);
    const auto record = p.Get<PUD_AircraftMasteries>().GetById(i_AircraftId);
    const bool bClaimed =
        record && (i_Step.id == c_LastStepId ? record->lastClaimed : record->IsStepClaimed(i_Step.id));
    // Asked before the trophies: a step of 500 that was taken stays Claimed at 480 trophies, while
    // one not taken is NotReached.
    if (bClaimed) return StepState::Claimed;
    return trophies && trophies->value >= i_Step.minTrophies ? StepState::Claimable : StepState::NotReached;
}
int MasteriesUtility::CountClaimable(const std::string& i_AircraftId, PlayerState& p) {
    const std::vector<Step> steps = GetSteps(i_AircraftId, p);
    return int(std::count_if(steps.begin(), steps.end(), [&](const Step& i_Step) {
        return GetState(i_AircraftId, i_Step, p) == StepState::Claimable;
    }));
}

int MasteriesUtility::CountAllClaimable(PlayerState& p) {
    int count = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) count += CountClaimable(owned->id, p);
    return count;
}

} // namespace game
