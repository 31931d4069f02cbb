// Points that the members of a squadron gather for something that it does together for some days: its chest, and its war. Who changes
// his squadron meanwhile counts for the new one from the next time on. What pilots of the game have done follows from their careers
// and is written down only when they leave.
//
//   const auto war = call.content.calendar().At("war", call.now);
//   Contributions::Add(*war, 12, match.end, call);                       // the player's, for his squadron
//   int32_t all = Contributions::Sum(squadron, *war, call);
//
// It stays true when the occasion is long over and half of its members have gone.
#pragma once

#include "backend/squadrons/squadrons.h"

namespace backend::Contributions {

struct Share {
    int64_t player = 0;
    int32_t points = 0;  // -1: he counts for another squadron until this is over
    bool bMember = true; // of this one, still
};
std::vector<Share> Of(const Squadron& i_Squadron, const Occasion& i_Occasion, Call& call); // the highest first
int32_t Sum(const std::vector<Share>& i_Shares);
inline int32_t Sum(const Squadron& i_Squadron, const Occasion& i_Occasion, Call& call) {
    return Sum(Of(i_Squadron, i_Occasion, call));
}
// For whom the player counts with what he did then, even when he has left since. None: for nobody.
std::optional<int32_t> SquadronAt(DateTime i_When, const Occasion& i_Occasion, Call& call);
// How many points the calling player has given, for whichever squadron.
int32_t Own(const Occasion& i_Occasion, Call& call);
// What the player has done at this moment. False: nobody counts it.
bool Add(const Occasion& i_Occasion, int32_t i_Points, DateTime i_When, Call& call);
void Keep(const Member& i_Member, Call& call); // before he leaves his squadron

} // namespace backend::Contributions
