// Functions of the backend for aircraft, their equipment, skills and paints.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
// The constant is what callers write; the first string is the name that goes out with the call.
// Renaming the constant changes nothing on the wire, changing the string does. Five purchases here
// share ERR_PURCHASE.
inline constexpr CloudScriptFunctionKey BuySlot{"BuySlot", "ERR_PURCHASE"};
// No second string: this key leaves the error code at its default.
inline constexpr CloudScriptFunctionKey AssignSlot{"AssignSlot"};
inline constexpr CloudScriptFunctionKey BuyAircraft{"BuyAircraft", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey BuyItem{"BuyItem", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey PromoteItem{"PromoteItem", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey UpgradeItem{"UpgradeItem", "ERR_PURCHASE"};
inline constexpr CloudScriptFunctionKey UnlockTrait{"Traits.unlockTrait", "ERR_TRAIT_UNLOCK"};
// The words are turned round: a search for rerollTrait finds the string, not the constant.
inline constexpr CloudScriptFunctionKey AircraftTraitsReroll{"Traits.rerollTrait", "ERR_TRAIT_REROLL"};
inline constexpr CloudScriptFunctionKey ClaimTierRewards{"Tiers.claimTierRewards", "ERR_TIER_CLAIM"};
} // namespace Main

namespace SkillTree {
inline constexpr CloudScriptFunctionKey DrawSkill{"SkillTrees.drawSkill", "ERR_DrawSkill"};
inline constexpr CloudScriptFunctionKey UnlockSkill{"SkillTrees.unlockSkill", "ERR_UnlockSkill"};
// The error code follows the constant, ClaimSkillBattleReward, while the string leaves out Skill,
// which its SkillTrees prefix already tells.
inline constexpr CloudScriptFunctionKey ClaimSkillBattleReward{"SkillTrees.claimBattleReward",
                                                               "ERR_ClaimSkillBattleReward"};
inline constexpr CloudScriptFunctionKey ClaimSkillBattleRewardBonus{"SkillTrees.claimBattleRewardBonus",
                                                                    "ERR_ClaimSkillBattleRewardBonus"};
} // namespace SkillTree

namespace AircraftSkins {
// The string has AircraftsSkins where the namespace has AircraftSkins, so neither can be derived
// from the other.
inline constexpr CloudScriptFunctionKey BuySkin{"AircraftsSkins.buySkin", "ERR_BuySkin"};
} // namespace AircraftSkins

} // namespace game::PlayFabHandlers
