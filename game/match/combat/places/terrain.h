// These functions find what lies below a place of the map: land, or the sea, which only stops rays that ask for it.
#pragma once

#include "engine/physics/physics.h"
#include "game/common/namespace.h"

namespace engine {
class Transform;
}

namespace game::TransformUtility {

uint32_t TerrainLayers();
bool FindTerrain(const Vector3& i_From, const Vector3& i_Down, float i_Length, uint32_t i_LayerMask, RayHit& o_Hit);
// Moves it to what is straight below or above it, or along its own up axis. False, and nothing moves, over nothing.
bool SnapToTerrain(Transform* i_Transform, bool i_bAccountForRotation = false);

} // namespace game::TransformUtility
