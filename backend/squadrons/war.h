// The wars that squadrons wage each week. The first who looks after a war has begun pairs all that have people: neighbours in strength.
// Who finds nobody gets pilots of the game. What those do follows from numbers drawn for this war, and never from the player.
#pragma once

#include "backend/squadrons/squadrons.h"
#include "game/userdata/events/milestone_events.h"

namespace backend::SquadronWars {

bool AreWaged(Call& call);
struct Side {
    int32_t squadron = game::SquadronId::invalidId, points = 0;
};
struct War {
    Side own, opponent;
    bool bFirst = false; // of the two; both agree
    int32_t targets = 0; // that the own squadron holds
    bool bWon() const { return own.points > opponent.points; }
};
War Of(const Squadron& i_Squadron, const Occasion& i_War, Call& call); // as it stands now; once it is over it stays so
game::SquadronWarProgress Describe(const Squadron& i_Squadron, const Occasion& i_War, Call& call);

// What one member has done in a war, on either side.
struct Hero {
    int64_t player = 0;
    int32_t points = 0; // -1: he counts for another squadron until this is over
    int32_t squadron = game::SquadronId::invalidId;
    bool bMember = true; // of it, still
};
// Both squadrons together, the best first: by these places the page lists them, and the end pays them.
std::vector<Hero> Heroes(const Squadron& i_Squadron, const Occasion& i_War, Call& call);
constexpr double c_LastReports =
    3600; // s: matches that ended in time are paid a little later, and then it ends for all
void Refresh(const Occasion& i_War, Call& call); // the player's record of it; begins one for who has come to it

// By how much pilots are ahead of a squadron whose only person does not fly: of a hundred wars he wins 25 with no match, 50 with 5, 75
// with 10 and 90 with 20.
double LeadOfPilots(double i_Drawn); // 0 to 1

} // namespace backend::SquadronWars
