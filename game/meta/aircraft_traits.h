// What an aircraft has learned, and what it can learn next: the state, the value and the medal of each trait of its line.
#pragma once

#include "engine/text/enum.h"
#include "game/player/aircraft_documents.h"
#include "game/titledata/hangar/traits.h"

namespace game::AircraftTraitsUtility {

enum class AircraftTraitState : int32_t { None, Locked, ReadyToUnlock, Unlocked, Maximized };
enum class AircraftTraitTier : int32_t { None, Bronze, Silver, Gold };
using Range = PTD_AircraftTrait::Range;
using UnlockedTrait = PUD_AircraftTraits::UnlockedTrait;

std::shared_ptr<const PTD_AircraftTraitsLine> GetAircraftTraitsLine(const std::string& i_AircraftId);
std::optional<UnlockedTrait> GetPlayerAircraftUnlockedTrait(const std::string& i_AircraftId, const std::string& i_TraitId);
AircraftTraitState GetTraitState(const std::string& i_AircraftId, const PTD_AircraftTraitsLine::Keypoint& i_Keypoint);

struct MedalRanges {
    Range bronze, silver, gold;
};
MedalRanges GetTraitTiersValuesRange(const PTD_AircraftTrait& i_Trait);
AircraftTraitTier GetTraitTier(const PTD_AircraftTrait& i_Trait, float i_Value, bool* o_bMaxed = nullptr);
std::string GetTraitBadgeId(const PTD_AircraftTrait* i_Trait, const UnlockedTrait* i_Unlocked); // "locked", "bronze", ...
std::string DisplayValue(float i_Value);                                                        // 0.125 is "12.5%"
std::string DisplayValue(const Range& i_Range);

} // namespace game::AircraftTraitsUtility
