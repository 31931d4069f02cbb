// Squadrons of pilots of the game. As long as no person has joined one it is written nowhere: who is in it follows from the pilots
// alone. The first person makes it one like all others.
#pragma once

#include "backend/squadrons/squadrons.h"

namespace backend::PilotSquadrons {

constexpr int32_t c_FirstId = 1'000'000; // people found no million of them
constexpr int c_Count = 150;

std::optional<Squadron> Find(int32_t i_Id, Call& call); // none: there is none, or a person has joined it
std::vector<Squadron> All(Call& call);
std::optional<Squadron> Of(int64_t i_Pilot, Call& call); // of this pilot, by his number; none as above
void Write(const Squadron& i_Squadron, Call& call);

// Who is in none, nearest to this level first: they join those that people found.
std::vector<PilotFigures> FreePilots(int i_Level, int32_t i_RequiredTrophies, Call& call);

// A number that always comes of the same two: who does what, and when.
uint64_t Drawn(int64_t i_Of, int64_t i_For);

} // namespace backend::PilotSquadrons
