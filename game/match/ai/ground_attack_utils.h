// These functions answer what a pilot asks about bombs, rockets and targets on the ground; the rest is in
// aircraft_ai_utils.h.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

namespace engine {
class SceneObject;
}

namespace game {

class Aircraft;
class Armaments;
class ControlPoint;
class GroundTarget;
class Unit;

namespace AircraftAIUtils {

bool ComputeArmamentImpactPoint(const Armaments* i_Armaments, int i_Index, Vector3& o_Point);
bool SelectAvailableBombs(const Armaments* i_Armaments, int& o_Index); // -1 when there are none
bool SelectAvailableRockets(const Armaments* i_Armaments, int& o_Index);
bool HasAvailableBombs(const Armaments* i_Armaments, int i_Index);
bool HasAvailableRockets(const Armaments* i_Armaments, int i_Index);
// Of all that hangs there by then: what reloads longer does not count.
bool ComputeBombDamage(const Armaments* i_Armaments, float i_LookAheadTime, int i_Index, float& o_Damage);
bool ComputeRocketDamage(const Armaments* i_Armaments, float i_LookAheadTime, int i_Index, float& o_Damage);
bool ComputeTotalBombDamage(const Armaments* i_Armaments, float i_LookAheadTime, float& o_Damage);
bool ComputeTotalRocketDamage(const Armaments* i_Armaments, float i_LookAheadTime, float& o_Damage);
bool SelectBestBomb(const Armaments* i_Armaments, float i_LookAheadTime, int& o_Index);
bool SelectBestRocket(const Armaments* i_Armaments, float i_LookAheadTime, int& o_Index);
bool ComputeBombImpactPoint(const Armaments* i_Armaments, int i_Index, Vector3& o_Point, float& o_MinRadius,
                            float& o_MaxRadius, float& o_Damage);

// The nearest that it can dive on, or only turn towards.
bool FindNearestUnit(const Aircraft* i_Aircraft, float i_MinDistance, float i_MaxDistance,
                     float i_MaxAltitudePercentage, float i_Angle, Unit*& o_Unit);
bool FindNearestUnit(const Aircraft* i_Aircraft, float i_MinDistance, float i_MaxDistance, Unit*& o_Unit);
bool FindNearestUnitInsideUnitGroup(const Unit* i_Unit, Unit*& o_Nearest);
bool ComputeGroundAttackPosition(const Aircraft* i_Aircraft, const Unit* i_Unit, Vector3& o_Position);

// By the bombs that its side has in the air. Asked by every bot in every step, and computed once a step.
bool WillControlPointBeConqueredBy(const Aircraft* i_ReferenceAircraft, const ControlPoint* i_ControlPoint);
bool WillGroundTargetBeDestroyedBy(const Aircraft* i_ReferenceAircraft, const GroundTarget* i_GroundTarget);

} // namespace AircraftAIUtils

} // namespace game
