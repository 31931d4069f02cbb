// WavePilots fly the aircraft of the waves. They are a team of their own, which the match's teams do not list, with one
// bot for each. All of a group take off at once.
#pragma once

#include "game/match/combat/teams.h"
#include "game/match/modes/waves.h"

namespace game::WavePilots {

std::unique_ptr<Team> CreateTeam(const WaveDirector& i_Director);
struct Ability {
    float skill = 0, performance = 0;
};
Ability ComputeAbility(); // as good as the players are experienced
void Launch(const WaveGroup& i_Group, const Team& i_Team, const Vector3& i_Goal); // on the deciding side

} // namespace game::WavePilots
