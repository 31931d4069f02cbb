/*
 * Decides which achievements a player sees, in what state they are, and whether the next step may
 * be claimed. The title data gives the steps, the player's record gives the progress and the
 * number of claimed steps, and the state is worked out from both at each call rather than stored.
 * ClaimStep changes the record but leaves it to the caller to hand out the rewards.
 */
#include "game/meta/events/achievement_rules.h"

#include "game/economy/features.h"

#include <algorithm>

namespace game {

bool AchievementsUtility::AreAchievementsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Achievements, p);
}
// An achievement without dependencies is offered to everyone.
bool AchievementsUtility::IsOffered(const PTD_Achievement& i_Achievement, PlayerState& p) {
    return std::all_of(i_Achievement.dependencyFeatures.begin(), i_Achievement.dependencyFeatures.end(),
                       [&p](const std::string& i_Name) {
                           // A name that is no known feature leaves bVisible false and so hides
                           // the achievement. The returned value of IsEnabled is ignored on
                           // purpose: visible is enough.
                           Feature feature = Feature::Unknown;
                           bool bVisible = false;
                           if (FromName(i_Name, feature)) FeaturesFlagsUtility::IsEnabled(feature, bVisible, p);
                           return bVisible;
                       });
}
PUD_Achievement AchievementsUtility::GetPlayerAchievement(const std::string& i_Id, PlayerState& p) {
    const auto own = p.Get<PUD_Achievements>().GetById(i_Id);
    return own ? *own : PUD_Achievement{.id = i_Id};
}
AchievementState AchievementsUtility::GetAchievementState(const PTD_Achievement& i_Achievement,
                                                          const PUD_Achievement& i_Own) {
    // The max comes before the cast, since a negative number would turn into a huge size_t and
    // pass for completed. An achievement without steps is completed at once.
    if (size_t(std::max(i_Own.numClaimedStep, 0)) >= i_Achievement.steps.size()) return AchievementState::Completed;
    return i_Achievement.GetClaimableStep(i_Own.progress, i_Own.numClaimedStep) ? AchievementState::Redeemable
                                                                                : AchievementState::InProgress;
}
std::vector<PTD_Achievements::Record> AchievementsUtility::SelectAchievements(AchievementState i_State,
                                                                              PlayerState& p) {
    std::vector<PTD_Achievements::Record> found;
    for (const auto& achievement : p.Title<PTD_Achievements>())
        if (IsOffered(*achievement, p) &&
            GetAchievementState(*achievement, GetPlayerAchievement(achievement->id, p)) == i_State)
            found.push_back(achievement);
    return found;
}

std::vector<Reward> AchievementsUtility::ClaimStep(const std::string& i_Id, PlayerState& p) {
    Expect(AreAchievementsAccessible(p), "Achievements are not open yet");
    const auto achievement = p.Title<PTD_Achievements>().GetEntryById(i_Id);
    Expect(achievement && IsOffered(*achievement, p), "There is no achievement '" + i_Id + "' for this player");
    // A copy from before the change. The step is picked by its numClaimedStep, and raising the
    // count below does not shift that choice.
    const PUD_Achievement own = GetPlayerAchievement(i_Id, p);
    const PTD_Achievement::Step* step = achievement->GetClaimableStep(own.progress, own.numClaimedStep);
    Expect(step, "The next step of '" + i_Id + "' is not reached, or was claimed");
    // Comes after all checks, so a refused claim leaves the record as it was. The raised count
    // makes the next call ask for the following step.
    p.Get<PUD_Achievements>().Change(i_Id, [](PUD_Achievement& o_Own) { ++o_Own.numClaimedStep; });
    return step->rewards;
}

} // namespace game
