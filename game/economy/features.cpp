/*
 * Decides which features a player can see and use, by comparing his tier, level and battle counts
 * with the conditions in the title data. ComputeUserState gathers the progress, ComputeState pairs
 * it with both sets of conditions, and IsEnabled reduces the result to yes or no. The texts for
 * locked features come from the same checks. TellOpened compares the open features with those of
 * the last look, which are shared by the whole process, and raises an event for the new ones;
 * ForgetOpened has to come between two players, or the second would be compared with the first.
 */
#include "game/economy/features.h"

#include "framework/runtime/localization.h"
#include "game/common/sentences.h"
#include "game/economy/hangar/tiers.h"
#include "game/results/extra_result.h"
#include "game/userdata/hangar/tiers.h"

#include <algorithm>
#include <optional>

namespace game {

std::string FeatureName::LocalizedNameOf(Feature i_Feature) {
    // The key comes from the enum name in lower case: RedDots_Tasks gives
    // feature_name_reddots_tasks. Renaming a value changes this key and also the id by which
    // ComputeState looks it up.
    return QLocalization::Get("feature_name_" + ToLower(NameOf(i_Feature)));
}

static std::string Text(const char* i_Key, const auto& i_Value) {
    return QLocalization::Format(i_Key, i_Value);
}
std::string FeaturesFlagsUtility::BuildConditionText(const FeatureConditionsCheck& i_Check, const std::string& i_Name) {
    const auto& [needed, has] = i_Check;
    std::vector<std::string> missing;
    if (!i_Check.TierCheck())
        missing.push_back(
            Text("feature_flags_condition_tier", AircraftTierUtility::GetTierRomanNumber(needed.minTier)));
    if (!i_Check.LevelCheck()) missing.push_back(Text("feature_flags_condition_level", needed.minLevel));
    // Tier and level name the goal itself, but battles name what is left: with 50 needed and 42
    // played the text says 8.
    if (!i_Check.PlayedBattlesCheck())
        missing.push_back(
            Text("feature_flags_condition_played_battles", needed.minPlayedBattles - has.numPlayedBattles));
    if (!i_Check.WonBattlesCheck())
        missing.push_back(Text("feature_flags_condition_won_battles", needed.minWonBattles - has.numWonBattles));
    return QLocalization::Format("feature_flags_condition_tooltip", i_Name, ListOf(missing));
}
std::string FeatureState::BuildUnlockConditionText(Feature i_Feature) const {
    if (IsUnlocked()) return "";
    // Without a feature the name is the literal "{0}", which leaves a slot in the text for the
    // caller's own name.
    return FeaturesFlagsUtility::BuildConditionText(
        accessibilityCheck, i_Feature == Feature::Unknown ? "{0}" : FeatureName::LocalizedNameOf(i_Feature));
}

FeatureUserState FeaturesFlagsUtility::ComputeUserState(PlayerState& p) {
    // The four values go in by position, so their order must match the fields of FeatureUserState.
    return {p.Get<PUD_UnlockedTiers>().highestUnlockedTier, p.Title<PTD_Levels>().NumberFor(p.Statistic("Exp")),
            p.Statistic("TotPlayedBattles"), p.Statistic("TotalWonMatches")};
}
FeatureConditionsCheck FeaturesFlagsUtility::Check(const FeatureConditions& i_Conditions, PlayerState& p) {
    return {i_Conditions, ComputeUserState(p)};
}
FeatureState FeaturesFlagsUtility::ComputeState(const std::string& i_Name, const FeatureUserState& i_Progress,
                                                PlayerState& p) {
    const PTD_FeaturesFlags& features = p.Title<PTD_FeaturesFlags>();
    auto feature = features.GetEntryByIndex(features.FindEntryIndexById(i_Name));
    if (!feature) return {};
    auto own = p.Get<PUD_FeaturesFlags>().GetById(i_Name);
    // The player's own switch is only carried along in bUnlocked; IsUnlocked() and IsVisible() go
    // by the two checks.
    return {{feature->accessibilityConfig, i_Progress}, {feature->visibilityConfig, i_Progress}, own && own->bEnabled};
}
FeatureState FeaturesFlagsUtility::ComputeState(Feature i_Feature, PlayerState& p) {
    return ComputeState(NameOf(i_Feature), ComputeUserState(p), p);
}
bool FeaturesFlagsUtility::IsEnabled(Feature i_Feature, bool& o_bVisible, PlayerState& p) {
    o_bVisible = false;
    // This has to come before ComputeState, whose empty state for an unlisted feature would read
    // as open.
    if (p.Title<PTD_FeaturesFlags>().FindEntryIndexById(NameOf(i_Feature)) < 0) return false;
    const FeatureState state = ComputeState(i_Feature, p);
    o_bVisible = state.IsVisible();
    return state.IsUnlocked();
}
bool FeaturesFlagsUtility::IsEnabled(Feature i_Feature, PlayerState& p) {
    bool bVisible = false;
    return IsEnabled(i_Feature, bVisible, p);
}
bool FeaturesFlagsUtility::IsGroupEnabled(std::span<const Feature> i_Features) {
    bool bAny = false;
    for (Feature feature : i_Features) {
        if (feature == Feature::Unknown) continue;
        bAny = true;
        if (IsEnabled(feature)) return true;
    }
    // Unknown doesn't count as a member: a group that is empty or holds only Unknown is on, while
    // Unknown with Vip depends on Vip alone.
    return !bAny;
}

std::vector<Feature> FeaturesFlagsUtility::GetOpen(PlayerState& p) {
    std::vector<Feature> open;
    // The order of the enum names carries over to the result, and TellOpened relies on it being
    // ascending.
    for (const auto& [value, name] : EnumNames(Feature()))
        if (IsEnabled(Feature(value), p)) open.push_back(Feature(value));
    return open;
}
namespace {
struct Opened {
    std::optional<std::vector<Feature>> known; // none: nobody has looked yet
    Event<const std::vector<Feature>&> event;
};
Opened& OpenedFeatures() {
    static Opened s_Opened;
    return s_Opened;
}
} // namespace
EventPort<const std::vector<Feature>&>& FeaturesFlagsUtility::onOpenedEvent() {
    return OpenedFeatures().event.port();
}
void FeaturesFlagsUtility::ForgetOpened() {
    OpenedFeatures().known.reset();
}
void FeaturesFlagsUtility::TellOpened() {
    Opened& opened = OpenedFeatures();
    // At the first look there is nothing to compare with, so the current list stands in for the
    // earlier one and no event is raised. Otherwise everything open at login would be announced as
    // new.
    const std::vector<Feature> open = GetOpen(), before = opened.known.value_or(open);
    // Stored before the event is raised, so a listener that calls TellOpened again doesn't get the
    // same features twice.
    opened.known = open;
    std::vector<Feature> fresh;
    // set_difference needs both lists sorted by the same order. A feature that closed and opens
    // again counts as new, since only the last look is remembered.
    std::set_difference(open.begin(), open.end(), before.begin(), before.end(), std::back_inserter(fresh));
    if (!fresh.empty()) opened.event.Raise(fresh);
}

// Registers itself while the program starts. When a result carries a "featureFlags" part, the
// switches in it go into the live player's document.
static const ExtraResultPart s_FeatureFlags("featureFlags", [](const Json& i_Part) {
    PUD_FeaturesFlags newer;
    newer.Parse(i_Part);
    GamePlayFab::Get<PUD_FeaturesFlags>()->Update(newer);
});

} // namespace game
