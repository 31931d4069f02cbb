// These functions say what the traits and skills of an aircraft do to it in a match.
#pragma once

#include "game/economy/player_state.h"
#include "game/records/in_game_hangar.h"
#include "game/titledata/hangar/traits.h"

namespace game::EffectsUtility {

struct Change {
    TargetProperty target = TargetProperty::None;
    float value = 0; // 0.15: 15 % more
    bool operator==(const Change&) const = default;
};
// For a value, and for its place between the least and the greatest (ValueLadder::IntensityOf). Some effects ask for more than
// that: see HasSynergy.
std::vector<Change> ComputeChanges(const std::vector<Effect>& i_Effects, float i_Value, float i_Intensity,
                                   const InGameHangar& i_Hangar);

// All that the player's aircraft has learned: its traits, and the skills of its tier.
std::vector<Change> ComputeLearned(const std::string& i_AircraftId, PlayerState& p = LivePlayer());

bool HasSynergy(const InGameHangar& i_Hangar); // all aircraft in it are of one tier

} // namespace game::EffectsUtility
