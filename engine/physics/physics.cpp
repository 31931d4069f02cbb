/*
 * Passes settings and steps on to the one PhysicsWorld, and asks it for rays, sphere casts and
 * overlaps. A query first syncs the transforms, then empties a list kept for its thread, lets
 * Bullet call back with candidates and contacts that fill the list, and last sorts it and copies
 * what fits to the caller. Because the list is shared within a thread, one query must end before
 * the next begins there.
 */
#include "engine/physics/physics.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/physics_world.h"

#include <algorithm>

namespace engine {

void Physics::SetAutomatic(bool i_bAutomatic) {
    PhysicsWorld::Get().bAutomatic = i_bAutomatic;
}
void Physics::Step(float i_DeltaTime) {
    PhysicsWorld::Get().Advance(i_DeltaTime);
}
void Physics::SyncTransforms() {
    PhysicsWorld::Get().SyncTransforms();
}
void Physics::SetInterpolation(float i_Part) {
    PhysicsWorld::Get().interpolation = Clamp01(i_Part);
}
float Physics::interpolation() {
    return PhysicsWorld::Get().interpolation;
}

// A set bit b in layers[a] means that the two layers meet. Both directions are written to keep the
// table symmetrical: ignoring 3 and 5 clears bit 5 of layers[3] and bit 3 of layers[5]. Layers
// must lie between 0 and 31.
void Physics::IgnoreLayers(int i_Layer, int i_Other, bool i_bIgnore) {
    auto& layers = PhysicsWorld::Get().layers;
    for (auto [a, b] : {std::pair(i_Layer, i_Other), std::pair(i_Other, i_Layer)}) {
        layers[size_t(a)] &= ~(1u << b);
        if (!i_bIgnore) layers[size_t(a)] |= 1u << b;
    }
}

namespace {

thread_local std::vector<RayHit> s_Hits; // kept: queries run many times a frame

// The object's user index is its layer, and the shift binds tighter than the mask. Triggers are
// known by their lack of contact response.
bool IsWanted(const btCollisionObject* i_Object, uint32_t i_LayerMask, bool i_bTriggers) {
    return i_LayerMask & 1u << i_Object->getUserIndex() &&
           (i_bTriggers || !(i_Object->getCollisionFlags() & btCollisionObject::CF_NO_CONTACT_RESPONSE));
}

// Equal distances fall back on the collider's number, so the order does not depend on how the
// solver found them. Hits A at 2, B at 3 and A at 5 become A at 2 and B at 3. When there is no
// more room, the farthest are dropped.
int Deliver(std::span<RayHit> o_Hits) {
    auto nearer = [](const RayHit& a, const RayHit& b) {
        return a.distance != b.distance ? a.distance < b.distance : a.collider->number() < b.collider->number();
    };
    std::sort(s_Hits.begin(), s_Hits.end(), nearer);
    size_t count = 0;
    for (const RayHit& hit : s_Hits) { // one hit for each collider: the nearest
        bool bKnown = std::any_of(o_Hits.begin(), o_Hits.begin() + ptrdiff_t(count),
                                  [&](const RayHit& other) { return other.collider == hit.collider; });
        if (count < o_Hits.size() && !bKnown) o_Hits[count++] = hit;
    }
    return int(count);
}

// What rays and sphere casts have in common. The direction must have length 1, so that Bullet's
// fraction times length is a distance.
template <class Base>
struct Collect : Base {
    Vector3 origin, direction;
    float length, radius = 0;
    uint32_t layerMask;
    bool bTriggers;
    // Replaces Bullet's own test of groups and masks. A collider that meets sweeps itself is swept
    // right here, and the answer false keeps the solver from testing it a second time.
    bool needsCollision(btBroadphaseProxy* i_Proxy) const override {
        auto* object = static_cast<btCollisionObject*>(i_Proxy->m_clientObject);
        if (!IsWanted(object, layerMask, bTriggers)) return false;
        // Rigid bodies go to the solver before the user pointer is read, as it is taken for a
        // Collider only on other objects.
        if (btRigidBody::upcast(object)) return true;
        auto* collider = static_cast<Collider*>(object->getUserPointer());
        if (!collider->MeetsSweeps()) return true;
        RayHit hit;
        if (collider->Sweep(origin, direction, length, radius, hit)) {
            // Sweep leaves the collider null, and sorting needs its number.
            hit.collider = collider;
            s_Hits.push_back(hit);
        }
        return false;
    }
};

struct RayCollect : Collect<btCollisionWorld::RayResultCallback> {
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& i_Hit, bool i_bWorldNormal) override {
        btVector3 normal = i_bWorldNormal
                               ? i_Hit.m_hitNormalLocal
                               : i_Hit.m_collisionObject->getWorldTransform().getBasis() * i_Hit.m_hitNormalLocal;
        // For a compound shape Bullet puts the number of the child here, which tells the colliders
        // of one body apart; -1 means there is none.
        int child = i_Hit.m_localShapeInfo ? i_Hit.m_localShapeInfo->m_triangleIndex : -1;
        if (Collider* collider = PhysicsWorld::ColliderOf(i_Hit.m_collisionObject, child))
            s_Hits.push_back({collider, origin + direction * (length * i_Hit.m_hitFraction),
                              FromBt(normal).normalized(), length * i_Hit.m_hitFraction});
        // Bullet goes on with the returned fraction as its limit. 1 keeps the full length, so hits
        // behind this one are reported too.
        return 1;
    }
};

struct SweepCollect : Collect<btCollisionWorld::ConvexResultCallback> {
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& i_Hit, bool i_bWorldNormal) override {
        btVector3 normal = i_bWorldNormal
                               ? i_Hit.m_hitNormalLocal
                               : i_Hit.m_hitCollisionObject->getWorldTransform().getBasis() * i_Hit.m_hitNormalLocal;
        int child = i_Hit.m_localShapeInfo ? i_Hit.m_localShapeInfo->m_triangleIndex : -1;
        // Bullet gives this point in world space in spite of its name, so only the normal may need
        // turning. At length 20, a fraction of 0.25 is a distance of 5.
        if (Collider* collider = PhysicsWorld::ColliderOf(i_Hit.m_hitCollisionObject, child))
            s_Hits.push_back(
                {collider, FromBt(i_Hit.m_hitPointLocal), FromBt(normal).normalized(), length * i_Hit.m_hitFraction});
        return 1;
    }
};

struct OverlapCollect : btCollisionWorld::ContactResultCallback {
    std::vector<Collider*>* found;
    uint32_t layerMask;
    bool bTriggers;
    const btCollisionObject* self;
    bool needsCollision(btBroadphaseProxy* i_Proxy) const override {
        return IsWanted(static_cast<btCollisionObject*>(i_Proxy->m_clientObject), layerMask, bTriggers);
    }
    btScalar addSingleResult(btManifoldPoint& i_Point, const btCollisionObjectWrapper* a, int, int i_IndexA,
                             const btCollisionObjectWrapper* b, int, int i_IndexB) override {
        // Bullet also reports pairs that are close but still apart; these have a positive
        // distance.
        if (i_Point.getDistance() > 0) return 0;
        // The query's sphere may come on either side, and the collider wanted is on the other,
        // with that side's index.
        bool bSelfFirst = a->getCollisionObject() == self;
        Collider* collider = bSelfFirst ? PhysicsWorld::ColliderOf(b->getCollisionObject(), i_IndexB)
                                        : PhysicsWorld::ColliderOf(a->getCollisionObject(), i_IndexA);
        // One collider can give many contacts but is listed once.
        if (collider && std::find(found->begin(), found->end(), collider) == found->end()) found->push_back(collider);
        return 0;
    }
};

} // namespace

int Physics::Raycast(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, std::span<RayHit> o_Hits,
                     uint32_t i_LayerMask, bool i_bTriggers) {
    if (o_Hits.empty() || i_Distance <= 0) return 0;
    PhysicsWorld& world = PhysicsWorld::Get();
    world.SyncTransforms();
    // Must come before the test, since needsCollision already adds hits.
    s_Hits.clear();
    RayCollect collect;
    collect.layerMask = i_LayerMask;
    collect.bTriggers = i_bTriggers;
    collect.origin = i_Origin;
    collect.direction = i_Direction.normalized();
    collect.length = i_Distance;
    world.rayTest(ToBt(i_Origin), ToBt(i_Origin + collect.direction * i_Distance), collect);
    return Deliver(o_Hits);
}

int Physics::SphereCast(const Vector3& i_Origin, float i_Radius, const Vector3& i_Direction, float i_Distance,
                        std::span<RayHit> o_Hits, uint32_t i_LayerMask, bool i_bTriggers) {
    if (o_Hits.empty() || i_Distance <= 0) return 0;
    PhysicsWorld& world = PhysicsWorld::Get();
    world.SyncTransforms();
    s_Hits.clear();
    btSphereShape sphere(i_Radius);
    SweepCollect collect;
    collect.layerMask = i_LayerMask;
    collect.bTriggers = i_bTriggers;
    collect.origin = i_Origin;
    collect.direction = i_Direction.normalized();
    collect.length = i_Distance;
    // Colliders that sweep themselves take the radius from here; a ray leaves it at 0.
    collect.radius = i_Radius;
    // A sphere looks the same however it is turned, so it only moves.
    btTransform from(btQuaternion::getIdentity(), ToBt(i_Origin));
    btTransform to(btQuaternion::getIdentity(), ToBt(i_Origin + collect.direction * i_Distance));
    world.convexSweepTest(&sphere, from, to, collect);
    return Deliver(o_Hits);
}

int Physics::OverlapSphere(const Vector3& i_Center, float i_Radius, std::span<Collider*> o_Found, uint32_t i_LayerMask,
                           bool i_bTriggers) {
    PhysicsWorld& world = PhysicsWorld::Get();
    world.SyncTransforms();
    static thread_local std::vector<Collider*> s_Found;
    s_Found.clear();
    btSphereShape sphere(i_Radius);
    // Never added to the world: it lives for this test only, as does the shape it points to.
    btCollisionObject object;
    object.setCollisionShape(&sphere);
    object.setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBt(i_Center)));
    OverlapCollect collect;
    collect.found = &s_Found;
    collect.layerMask = i_LayerMask;
    collect.bTriggers = i_bTriggers;
    collect.self = &object;
    world.contactTest(&object, collect);
    // Sorted before it is cut: with five found and room for three, the three made first are
    // returned, whatever order Bullet used.
    std::sort(s_Found.begin(), s_Found.end(), [](Collider* a, Collider* b) { return a->number() < b->number(); });
    size_t count = std::min(o_Found.size(), s_Found.size());
    std::copy_n(s_Found.begin(), count, o_Found.begin());
    return int(count);
}

} // namespace engine
