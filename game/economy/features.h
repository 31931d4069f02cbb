// These rules say which features are open to the player, and what is missing for the others. The title data says for
// each how far one must have come to see it and to use it.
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

enum class Feature : int32_t {
    Unknown,
    Traits,
    RetentionCalendar,
    Squadrons,
    Consumables,
    WheelOfFortune,
    MilestoneEvents,
    TradeShop,
    Offers,
    ChestsShop,
    SilverShop,
    Vip,
    DailyTasks,
    Achievements,
    BattlePass,
    FameShop,
    SkillTrees,
    RedDots,
    RedDots_BattleReward,
    RedDots_Tasks,
    RedDots_DailyTaskReward,
    RedDots_Chests,
    RedDots_ShopChests,
    RedDots_BattleChestsBonuses,
    RedDots_BattlePassTasks,
    RedDots_WheelOfFortuneSpin,
    RedDots_SkillBattleRewards,
    Profile,
    Inbox,
    Leagues,
    Paints,
    Salvage,
    Masteries,
};
ENUM_NAMES(Feature)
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
