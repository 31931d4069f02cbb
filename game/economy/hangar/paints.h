// These rules say who may wear which paint, and what it costs. The factory's own belongs to everybody.
//
//   SkinsUtility::GetEquipped("spmk5b")                 // "default"
//   SkinsUtility::Parse("spmk5b.arctic")                // as rewards name one: {"spmk5b", "arctic"}
#pragma once

#include "game/economy/player_state.h"
#include "game/records/reward.h"
#include "game/titledata/hangar/paints.h"

namespace game::SkinsUtility {

inline constexpr const char *c_Mastery = "mastery", // at the end of an aircraft's mastery
    *c_AnyAircraft = "*";                           // a reward "*.arctic" is for one that lacks it

struct SkinnedAircraft {
    std::string aircraftId, skinId; // both empty when it names no aircraft
    bool operator==(const SkinnedAircraft&) const = default;
};
SkinnedAircraft Parse(const std::string& i_Text);
SkinnedAircraft ShownOn(const std::string& i_RewardId, PlayerState& p = LivePlayer()); // one of his, when it is for any

bool AreSkinsAccessible(PlayerState& p = LivePlayer());
// None: there is no such paint, or no such aircraft.
const PTD_AircraftsSkin::Skin* Find(const std::string& i_AircraftId, const std::string& i_SkinId,
                                    PlayerState& p = LivePlayer());
bool IsSkinOwned(const std::string& i_AircraftId, const std::string& i_SkinId, PlayerState& p = LivePlayer());
std::string GetEquipped(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
Reward Buy(const std::string& i_AircraftId, const std::string& i_SkinId, PlayerState& p); // not yet granted

// The player's aircraft that lack a paint: those in the hangar, or all of them when none there does.
std::vector<std::string> GetLacking(const std::string& i_SkinId, PlayerState& p = LivePlayer());

} // namespace game::SkinsUtility
