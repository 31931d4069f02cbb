// These rules say which traits of an aircraft are open, what medal a rolled value is worth, and which offer of new
// rolls to show.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/traits.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

enum class AircraftTraitState : int32_t { None, Locked, ReadyToUnlock, Unlocked, Maximized };
enum class AircraftTraitTier : int32_t { None, Bronze, Silver, Gold };

namespace AircraftTraitsUtility {

const PUD_AircraftTraits::UnlockedTrait* GetUnlockedTrait(const std::string& i_AircraftId, const std::string& i_TraitId,
                                                          PlayerState& p = LivePlayer());
PTD_AircraftTraitsLines::Record GetAircraftTraitsLine(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
AircraftTraitState GetTraitState(const std::string& i_AircraftId, const std::string& i_TraitId,
                                 PlayerState& p = LivePlayer());
bool IsBest(const PUD_AircraftTraits::UnlockedTrait& i_Unlocked, PlayerState& p = LivePlayer());
bool IsMaxed(const std::string& i_AircraftId, PlayerState& p = LivePlayer());        // all of them rolled to the end
bool HasMoreToLearn(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // else upgrades alone finish it

// The least and the greatest value of each medal.
struct Ranges {
    std::pair<float, float> bronze, silver, gold;
};
Ranges GetTraitTiersValuesRange(const PTD_AircraftTrait& i_Trait, PlayerState& p = LivePlayer());
AircraftTraitTier GetTraitTier(const PTD_AircraftTrait& i_Trait, float i_Value, bool* o_bMaxed = nullptr,
                               PlayerState& p = LivePlayer());
const char* NameOfMedal(AircraftTraitTier i_Tier);                           // "gold", as widgets call their states
std::string DisplayValue(float i_Value, bool i_bAddPercentageSymbol = true); // "12.5%"

bool IsAccessible(PlayerState& p = LivePlayer());
float GetLearned(const std::string& i_AircraftId,
                 PlayerState& p = LivePlayer()); // one for each at its best, parts for less
float GetProgress(const std::string& i_AircraftId, PlayerState& p = LivePlayer()); // of all its traits, 0 to 1

// One draw or several, by its place among the prices; one in a currency of its own comes first when the player can pay it.
// -1: nothing is offered.
int GetRerollPriceIndex(const PTD_AircraftTraitsLine& i_Line, bool i_bMulti, PlayerState& p = LivePlayer());

// What the backend does, and nobody else. Traits are known by their place in the line.
void Unlock(const std::string& i_AircraftId, int i_Index, PlayerState& p);
struct Drawn {
    std::vector<float> values;
    Price spent;
};
Drawn Reroll(const std::string& i_AircraftId, int i_Index, int i_PriceIndex, PlayerState& p); // -1: a free one

} // namespace AircraftTraitsUtility

} // namespace game
