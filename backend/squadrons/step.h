// Step makes up what the pilots of the game have done in a squadron since somebody last looked: they come and go,
// answer who asks to join, say a little, and hand the lead to a person who has earned it. It is made up by whoever
// looks, in steps of ten minutes, and is the same for whoever looks first.
#pragma once

#include "backend/squadrons/squadrons.h"

namespace backend::Squadrons {

bool Step(const Squadron& i_Squadron, Call& call); // true: the record is old now

// Leaders of the game answer some minutes after they were asked: also those whom the player has asked.
void StepApplications(Call& call);

constexpr int c_SentencesOfPilots = 40;
constexpr int64_t c_RequestLapses = 14 * 86400; // s

} // namespace backend::Squadrons
