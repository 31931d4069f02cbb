// The physics world. It steps itself at fixed ticks, or only on Step when the game drives it.
#pragma once

#include "engine/math/quaternion.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Body;
class Collider;

struct RayHit {
    Collider* collider = nullptr;
    Vector3 point, normal;
    float distance = 0;
};

// What a component hears of a touch. Normals point from the other one to the component's own.
struct Contact {
    Collider* own = nullptr;
    Collider* other = nullptr;
    Body* otherBody = nullptr;
    Vector3 relativeVelocity;
    struct Point {
        Vector3 point, normal;
    };
    std::span<const Point> points;
};

class Physics {
public:
    static void SetAutomatic(bool i_bAutomatic);
    static void Step(float i_DeltaTime);
    static void SyncTransforms(); // moved objects reach the world; queries and steps do it themselves
    static inline Vector3 gravity{0, -9.81f, 0};
    static void SetInterpolation(float i_Part); // where the shown frame lies between the last two steps, 0..1
    static float interpolation();

    static void IgnoreLayers(int i_Layer, int i_Other, bool i_bIgnore = true);

    // Hits go into the caller's buffer, nearest first, equal ones by collider number; when it is too small the farthest
    // are left out. A sweep that begins inside a shape reports distance 0, or nothing when it leads out of it.
    static int Raycast(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, std::span<RayHit> o_Hits,
                       uint32_t i_LayerMask = ~0u, bool i_bTriggers = false);
    static int SphereCast(const Vector3& i_Origin, float i_Radius, const Vector3& i_Direction, float i_Distance,
                          std::span<RayHit> o_Hits, uint32_t i_LayerMask = ~0u, bool i_bTriggers = false);
    static int OverlapSphere(const Vector3& i_Center, float i_Radius, std::span<Collider*> o_Found,
                             uint32_t i_LayerMask = ~0u, bool i_bTriggers = false); // by collider number
    static bool Raycast(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, RayHit& o_Hit,
                        uint32_t i_LayerMask = ~0u) {
        return Raycast(i_Origin, i_Direction, i_Distance, std::span(&o_Hit, 1), i_LayerMask) > 0;
    }
};

} // namespace engine
