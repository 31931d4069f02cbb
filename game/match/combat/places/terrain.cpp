/*
 * Casts rays to find land or water and sets transforms down on it. SnapToTerrain builds the ray,
 * FindTerrain runs it.
 */
#include "game/match/combat/places/terrain.h"

#include "engine/objects/layers.h"
#include "engine/objects/transform.h"

namespace game::TransformUtility {

uint32_t TerrainLayers() {
    return 1u << LayerGround | 1u << LayerSea | 1u << LayerWater;
}
bool FindTerrain(const Vector3& i_From, const Vector3& i_Down, float i_Length, uint32_t i_LayerMask, RayHit& o_Hit) {
    // The sea is a trigger: ships would stand on its floor otherwise.
    return Physics::Raycast(i_From, i_Down, i_Length, std::span(&o_Hit, 1), i_LayerMask, true) > 0;
}
bool SnapToTerrain(Transform* i_Transform, bool i_bAccountForRotation) {
    constexpr float c_RayLength = 100000;
    if (!i_Transform) return false;
    const Vector3 up = i_bAccountForRotation ? i_Transform->up() : Vector3::Up();
    RayHit hit;
    // The ray starts 50000 above and ends 50000 below the transform, so one that is sunk in the
    // ground is lifted out of it.
    if (!FindTerrain(i_Transform->position() + up * (c_RayLength / 2), up * -1, c_RayLength, TerrainLayers(), hit))
        return false;
    // Only the position changes; the rotation stays even when the ray followed it.
    i_Transform->SetPosition(hit.point);
    return true;
}

} // namespace game::TransformUtility
