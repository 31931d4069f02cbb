// These functions say which equipment a property of an aircraft belongs to, and which of its figures it changes.
// Traits, skills and bonuses name properties; cards and bars ask here whether they are meant.
#pragma once

#include "game/meta/match/effects.h"

namespace game::TouchedItems {

enum class Kind : int32_t { None, Engine, Fuselage, Armor, MachineGun, Turret, Bomb, Rocket };

bool DoesAffect(TargetProperty i_Property, Kind i_Kind);
bool DoesAffect(const std::vector<Effect>& i_Effects, Kind i_Kind);
// What all changes together do to a figure of such an item, in parts: 0.15 is 15 % better.
float ChangeOf(const char* i_Statistic, Kind i_Kind, const std::vector<EffectsUtility::Change>& i_Changes);

} // namespace game::TouchedItems
