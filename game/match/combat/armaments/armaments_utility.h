// These functions say where bombs come down, and whose they are.
#pragma once

#include "engine/math/vector.h"
#include "game/common/namespace.h"

#include <cstdint>
#include <string>

namespace engine {
class SceneObject;
}

namespace game {

class Projectile;
class Team;
struct IEntityAircraft;

namespace ArmamentsUtility {

// For a bomb that is released there with that velocity: the point where it meets ground or sea, and after how long. The
// origin when it meets none. A search over the heights of the map and a single ray, so that who aims may ask in every frame.
Vector3 ComputeBombImpactPoint(const Vector3& i_StartPosition, const Vector3& i_StartVelocity,
                               uint32_t i_ImpactLayerMask, float& o_ImpactTime);

// Of bombs and rockets. Without an owner they are nobody's friend.
bool HasOwner(const Projectile* i_Projectile);
Team* GetTeam(const Projectile* i_Projectile);
bool CheckOwner(const Projectile* i_Projectile, const std::string& i_PlayerId);
bool IsAlly(const Projectile* i_Projectile, const std::string& i_PlayerId);
bool IsAlly(const Projectile* i_Projectile, const IEntityAircraft* i_Aircraft);
bool IsAllyArmament(const SceneObject* i_Object, const std::string& i_PlayerId);

} // namespace ArmamentsUtility

} // namespace game
