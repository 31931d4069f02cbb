// What the traits of an aircraft do to it in a match.
#pragma once

#include "game/records/in_game_hangar.h"
#include "game/titledata/hangar/traits.h"

namespace game::EffectsUtility {

struct Change {
    TargetProperty target = TargetProperty::None;
    float value = 0; // 0.15: 15 % more
    bool operator==(const Change&) const = default;
};
// For a value on the ladder of the trait. Some effects ask for more than that: see HasSynergy.
std::vector<Change> ComputeChanges(const PTD_AircraftTrait& i_Trait, float i_Value, const InGameHangar& i_Hangar);

bool HasSynergy(const InGameHangar& i_Hangar); // all aircraft in it are of one tier

} // namespace game::EffectsUtility
