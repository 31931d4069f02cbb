// The bridge to the solver. Only engine/physics includes it.
#pragma once

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

#include <btBulletDynamicsCommon.h>

#include <array>
#include <memory>
#include <vector>

namespace engine {

inline btVector3 ToBt(const Vector3& v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBt(const Quaternion& q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vector3 FromBt(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quaternion FromBt(const btQuaternion& q) {
    return {q.x(), q.y(), q.z(), q.w()};
}

struct Body::Proxy {
    btCompoundShape shape;
    std::unique_ptr<btRigidBody> body;
    std::vector<Collider*> colliders; // those that are no triggers, in the order of the compound's children
    btVector3 givenVelocity, givenAngular;
    btTransform givenPose;
    bool bInWorld = false, bStale = true; // the shape has to be put together again
};

struct Collider::Proxy {
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btCollisionObject> object; // of one without a body, and of a trigger
    uint32_t seen = 0;                         // transform version
};

class PhysicsWorld final : public btDiscreteDynamicsWorld, btOverlapFilterCallback {
public:
    static inline bool s_bStale = true; // a body or collider changed otherwise than by moving
    static PhysicsWorld& Get();
    PhysicsWorld();
    ~PhysicsWorld() override;

    void Add(Body& i_Body);
    void Remove(Body& i_Body);
    void Add(Collider& i_Collider);
    void Remove(Collider& i_Collider);
    void Refresh(Body& i_Body); // mass, inertia, flags
    void SyncTransforms();
    void Advance(float i_DeltaTime);
    void Show(); // interpolated poses, for drawing
    void Hide();

    static Collider* ColliderOf(const btCollisionObject* i_Object, int i_Child);

    bool bAutomatic = true;
    float interpolation = 1;
    std::array<uint32_t, 32> layers;

protected:
    void predictUnconstraintMotion(btScalar i_DeltaTime) override;
    void integrateTransforms(btScalar i_DeltaTime) override;

private:
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    void PutTogether(Body& i_Body);
    void PlaceCollider(Collider& i_Collider);
    void ReportContacts();

    struct Touch {
        Ref<Collider> a, b;
        int numberA, numberB;
        bool bTrigger;
        int first, count; // points
    };
    void Tell(const Touch& i_Touch, int i_Phase);

    std::vector<Body*> m_Bodies;
    uint64_t m_SeenMoves = 0;
    std::vector<Collider*> m_Loose; // colliders with an object of their own
    std::vector<Touch> m_Touches, m_LastTouches;
    std::vector<Contact::Point> m_Points, m_Turned; // the latter for who is told now
    std::vector<Ref<Component>> m_Listeners;
    bool m_bShown = false;
};

} // namespace engine
