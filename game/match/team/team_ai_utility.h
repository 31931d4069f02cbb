// A team's mind measures the match with these functions: what an aircraft does to others, and how much a target on the
// ground still takes.
#pragma once

#include "game/common/namespace.h"

namespace game {

class Aircraft;
class GroupObjective;
class Unit;

namespace TeamAiUtility {

// Health a second that its machine guns take.
float ComputeAircraftDps(const Aircraft* i_Aircraft);
// Of the strongest single bomb, loaded or not.
float ComputeAircraftGroundDamage(const Aircraft* i_Aircraft);
// Of all bombs when it starts.
float ComputeAircraftTotalBombDamage(const Aircraft* i_Aircraft);
// With its best bomb, or with its guns in that many seconds: what does more.
float ComputeDamage(const Aircraft* i_Aircraft, float i_DpsTime);

float GetCurrentHealth(const Aircraft* i_Aircraft);
float GetCurrentHealth(const GroupObjective* i_Objective);      // of all its units
const Unit* GetStrongerUnit(const GroupObjective* i_Objective); // the one with most health left; none is alive: none
float GetStrongerUnitCurrentHealth(const GroupObjective* i_Objective); // 0 without one

} // namespace TeamAiUtility

} // namespace game
