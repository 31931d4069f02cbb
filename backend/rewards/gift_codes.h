// Gift codes: some come with the game, and a host has more in a file of his own, gift_codes.json in his data folder. It is read
// whenever somebody types a code:
//
//   [{"code": "SUNDAY", "lastDay": "2027-03-14", "uses": 50, "rewards": [{"type": "Currency", "id": "vcp", "amount": 30}]}]
//
// Without a last day a code holds for ever, without a number of uses for everybody; a player uses each once. Letters and digits
// count, and no letter is large or small.
#pragma once

#include "backend/player/function.h"
#include "game/records/reward.h"

namespace backend::GiftCodes {

// A good code is the player's from here on, whatever happens before he claims it. Else the answer says why not: "wrong", "used",
// "over", or "wait" after too many wrong ones.
std::string Redeem(const std::string& i_Code, Call& call);
int CountToClaim(Player& i_Player);
std::vector<game::Reward> Claim(Call& call); // of all that he has redeemed

std::string HostsFile();

} // namespace backend::GiftCodes
