// Pages elsewhere, some of which bring a reward once.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/profile/socials.h"

namespace game::SocialsUtility {

std::vector<std::shared_ptr<const PTD_Social>> GetShown(); // those with an address
bool HasRewardsToClaim(const PTD_Social& i_Social);
bool HasNews(); // rewards wait, and the player has never looked
void MarkSeen();

std::vector<Reward> Claim(const std::string& i_Id, PlayerState& io_State); // once each

} // namespace game::SocialsUtility
