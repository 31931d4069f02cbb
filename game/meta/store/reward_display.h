// RewardDisplay says how a reward is shown: its name, its amount, its picture and what a tooltip says. Chests show
// ranges, so what widgets draw has a least and a greatest amount.
//
//   UIReward shown(reward);
//   SetTexts(RewardDisplay::GetName(shown), RewardDisplay::PrettifyAmount(shown));
#pragma once

#include "game/records/reward.h"

namespace game {

enum class DropMode : int32_t;

struct UIReward {
    Reward::Type type = Reward::Type::None;
    std::string id;
    int32_t minAmount = 0, maxAmount = 0;
    Reward::Source source;
    std::string customData;

    UIReward() = default;
    explicit UIReward(const Reward& i_Reward); // as much as this player gets for it now
    UIReward(Reward::Type i_Type, std::string i_Id, int32_t i_Min, int32_t i_Max)
        : type(i_Type), id(std::move(i_Id)), minAmount(i_Min), maxAmount(i_Max) {}
    bool operator==(const UIReward&) const = default;
};

namespace RewardDisplay {            // in the player's language
UIReward AsGiven(UIReward i_Reward); // what comes instead, if this player has no use for it
// To what is shown together, where each kind stands once: silver, and silver instead of blueprints.
void Add(const UIReward& i_Reward, std::vector<UIReward>& io_Shown);
std::string GetName(const UIReward& i_Reward);
std::string GetTooltip(const UIReward& i_Reward);
// The least and the most of it. A pack of consumables counts as what is in it.
std::pair<int32_t, int32_t> CountPieces(const UIReward& i_Reward);
std::string GetNameAndAmount(const UIReward& i_Reward); // "300 silver", in the order that the language likes
std::vector<std::string> GetNamesAndAmounts(const std::vector<Reward>& i_Rewards);
std::string PrettifyAmount(int32_t i_Min, int32_t i_Max, bool i_bIsBonus = false); // "300 - 600"
// How the aircraft of random cards or blueprints is chosen, and what that is called: "" when it may be any.
DropMode GetDropMode(const UIReward& i_Reward);
std::string GetDropModeName(DropMode i_Mode);
// The address of its picture, for what a host thought up himself; empty for all that the game knows.
std::string GetRemotePicture(const UIReward& i_Reward);
} // namespace RewardDisplay

} // namespace game
