// The rules of personal offers: which can be taken, what they cost, and what taking one does. The backend decides by them, and
// pages ask the same. Buying has two steps, since the first one pays and the second one gives: whatever lies between them, what
// was paid for is claimed at the next start.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/game_time.h"
#include "game/economy/player_state.h"
#include "game/records/prices.h"
#include "game/userdata/store/offers.h"

#include <optional>

namespace game::OffersUtility {

bool AreOffersAccessible(PlayerState& p = LivePlayer());
std::optional<Price> GetPrice(const Offer& i_Offer,
                              PlayerState& p = LivePlayer()); // an amount of 0: free; none: not for sale here
bool IsRedeemable(const Offer& i_Offer,
                  PlayerState& p = LivePlayer()); // all of it is still of use, and what comes after it, too
bool IsActive(const Offer& i_Offer, DateTime i_Now = GameTime::utcNowMain());
// Those that can be taken now, the most important one first.
std::vector<Offer> GetActive(PlayerState& p = LivePlayer(), DateTime i_Now = GameTime::utcNowMain());

std::optional<Offer> GetPreviewed(); // the first of them that has a picture for the home screen

// The backend's side. RuleBroken for what cannot be taken.
Price Pay(int64_t i_OfferId, PlayerState& p, DateTime i_Now);
int CountPaid(PlayerState& p);
// Of one that was paid, or of all (0): its rewards, once. The next step of its chain takes its place.
std::vector<Reward> Claim(int64_t i_OfferId, PlayerState& p);
void DropEnded(PlayerState& p, DateTime i_Now);

} // namespace game::OffersUtility
