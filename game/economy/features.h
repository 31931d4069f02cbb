// Which features are open to the player, and what is missing for the others. The title data says for each how far one must
// have come to see it and to use it.
//
//   if (FeaturesFlagsUtility::IsEnabled(Feature::Consumables)) ...
//   FeatureState state = FeaturesFlagsUtility::ComputeState(Feature::ChestsShop);
//   if (!state.IsUnlocked()) Tooltip(state.BuildUnlockConditionText(Feature::ChestsShop));
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/profile/features.h"

#include <span>

namespace game {

// clang-format off
#define GAME_FEATURES(X) \
    X(Unknown) \
    X(Traits) \
    X(RetentionCalendar) \
    X(Squadrons) \
    X(Consumables) \
    X(WheelOfFortune) \
    X(MilestoneEvents) \
    X(TradeShop) \
    X(Offers) \
    X(ChestsShop) \
    X(SilverShop) \
    X(Vip) \
    X(DailyTasks) \
    X(Achievements) \
    X(BattlePass) \
    X(FameShop) \
    X(SkillTrees) \
    X(RedDots) \
    X(RedDots_BattleReward) \
    X(RedDots_Tasks) \
    X(RedDots_DailyTaskReward) \
    X(RedDots_Chests) \
    X(RedDots_ShopChests) \
    X(RedDots_BattleChestsBonuses) \
    X(RedDots_BattlePassTasks) \
    X(RedDots_WheelOfFortuneSpin) \
    X(RedDots_SkillBattleRewards) \
    X(Profile) \
    X(Inbox) \
    X(Leagues) \
    X(Paints) \
    X(Salvage) \
    X(Masteries)
// clang-format on

enum class Feature : int32_t {
#define X(name) name,
    GAME_FEATURES(X)
#undef X
};
inline std::span<const EnumName> EnumNames(Feature) {
    static constexpr EnumName names[] = {
#define X(name) {Feature::name, #name},
        GAME_FEATURES(X)
#undef X
    };
    return names;
}
namespace FeatureName {
std::string LocalizedNameOf(Feature i_Feature);
}

struct FeatureState {
    FeatureConditionsCheck accessibilityCheck, visibilityCheck;
    bool bUnlocked = false; // the player's own switch, as the backend sent it
    bool IsUnlocked() const { return accessibilityCheck.Check(); }
    bool IsVisible() const { return IsUnlocked() || visibilityCheck.Check(); }
    std::string BuildUnlockConditionText(Feature i_Feature = Feature::Unknown) const; // empty when it is open
};

namespace FeaturesFlagsUtility {

FeatureUserState ComputeUserState(PlayerState& p = LivePlayer());
FeatureConditionsCheck Check(const FeatureConditions& i_Conditions, PlayerState& p = LivePlayer());

// A feature that the title data does not mention is off, but its state reads as open to everybody.
bool IsEnabled(Feature i_Feature, PlayerState& p = LivePlayer());
bool IsEnabled(Feature i_Feature, bool& o_bVisible, PlayerState& p = LivePlayer());
bool IsGroupEnabled(std::span<const Feature> i_Features); // any of them; a group of none is
FeatureState ComputeState(Feature i_Feature, PlayerState& p = LivePlayer());
FeatureState ComputeState(const std::string& i_Name, const FeatureUserState& i_Progress, PlayerState& p = LivePlayer());

// What is still missing for something of this name.
std::string BuildConditionText(const FeatureConditionsCheck& i_Check, const std::string& i_Name);

std::vector<Feature> GetOpen(PlayerState& p = LivePlayer()); // all that are
// Level, battles or tier have opened something since the last look. The menu looks whenever something has changed.
EventPort<const std::vector<Feature>&>& onOpenedEvent();
void TellOpened();
void ForgetOpened(); // another player comes

inline auto& onFeatureChangedEvent() { // the player's own switches: name, before, after
    return GamePlayFab::Get<PUD_FeaturesFlags>()->onChangedEvent();
}

} // namespace FeaturesFlagsUtility

} // namespace game
