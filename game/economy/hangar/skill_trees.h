// The rules of skill trees: which tree a tier has, which skills can be unlocked now, and what is left to do.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/skill_trees.h"
#include "game/userdata/hangar/skills.h"

namespace game {

enum class SkillStatus : int32_t { None, Locked, ToBeUnlocked, Unlocked, Maxed };

namespace BrokenRules {
inline constexpr const char *SkillNotAvailable = "SkillNotAvailableException",
                            *SkillNotUnlocked = "SkillNotUnlockedException";
}

namespace SkillTreeUtility {

bool IsAccessible(PlayerState& p = LivePlayer());
PTD_SkillTrees::Record GetTree(int i_Tier, PlayerState& p = LivePlayer()); // null if the tier has no tree
const PUD_SkillTree::UnlockedSkill* GetUnlockedSkill(int i_Tier, std::string_view i_SkillId,
                                                     PlayerState& p = LivePlayer()); // until the document changes

SkillStatus GetSkillStatus(int i_Tier, const PTD_SkillTree& i_Tree, const PTD_SkillTree::Node& i_Skill,
                           PlayerState& p = LivePlayer());
SkillStatus GetSkillStatus(int i_Tier, std::string_view i_SkillId, PlayerState& p = LivePlayer());

struct Cost {
    int32_t total = 0, spent = 0; // in tokens, of the whole tree
};
Cost GetCost(int i_Tier, PlayerState& p = LivePlayer());
bool IsSkillTreeFullyUnlocked(int i_Tier, PlayerState& p = LivePlayer());
bool NeedsTokens(int i_Tier, PlayerState& p = LivePlayer()); // those held do not pay for all that is left
// The first that can be unlocked now; empty: none.
std::string GetFirstUnlockableSkill(int i_Tier, PlayerState& p = LivePlayer());

float GetLearned(const std::string& i_AircraftId,
                 PlayerState& p = LivePlayer());              // one for each skill at its best, parts for less
float GetProgress(int i_Tier, PlayerState& p = LivePlayer()); // of the tree, 0 to 1

// Those that do something for an aircraft, out of the tree of its tier: as long as the title data stay as they are.
std::vector<const PTD_SkillTree::Node*> Choose(const PTD_SkillTree& i_Tree, const PTD_AircraftMatch& i_Aircraft);
std::vector<const PTD_SkillTree::Node*> GetSkillsFor(const std::string& i_AircraftId, PlayerState& p = LivePlayer());

// What the backend does, and nobody else. RuleBroken for a skill that is not open, or a price that one cannot pay.
void Unlock(int i_Tier, const std::string& i_SkillId, PlayerState& p);
struct Drawn {
    std::vector<float> values; // one after the other; only a better one is kept
    Price spent;               // for those that were made: none follows the best
};
Drawn Draw(int i_Tier, const std::string& i_SkillId, int i_PriceIndex, bool i_bAlternative, PlayerState& p);

} // namespace SkillTreeUtility

} // namespace game
