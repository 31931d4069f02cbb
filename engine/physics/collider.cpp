/*
 * Makes solver shapes from the fields of colliders, and answers questions about their bounds and
 * closest points. Enabling a collider looks up its body and then hands it to PhysicsWorld;
 * disabling takes it out. The questions read the size from the shape in m_Proxy but the place from
 * the transform, so a changed size shows only once there is a new shape. Scale is already part of
 * the shape, so only position and rotation are applied to it later.
 */
#include "engine/physics/collider.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics_world.h"

#include <algorithm>

namespace engine {

static int s_LastColliderNumber = 0;

// Numbers start at 1 and grow with each collider made.
Collider::Collider() : m_Number(++s_LastColliderNumber) {}
Collider::~Collider() = default;

void Collider::OnEnabled() {
    // The body must be known first: MeshCollider::MakeShape chooses between hull and triangles by
    // it.
    m_Body = GetComponentInParent<Body>(true);
    PhysicsWorld::Get().Add(*this);
}
void Collider::OnDisabled() {
    PhysicsWorld::Get().Remove(*this);
}
// Also looks up the body again. A disabled collider has nothing to renew and enters with its
// current fields when enabled.
void Collider::Rebuild() {
    if (!IsActiveAndEnabled()) return;
    OnDisabled();
    OnEnabled();
}

void Collider::Visit(Fields& v) {
    v("trigger", bTrigger);
    v("center", center);
}

static Bounds BoundsOf(const btCollisionShape* i_Shape, const Vector3& i_Position, const Quaternion& i_Rotation) {
    // Without a shape the box has no size and lies at the position.
    if (!i_Shape) return {i_Position, {}};
    btVector3 lo, hi;
    i_Shape->getAabb(btTransform(ToBt(i_Rotation), ToBt(i_Position)), lo, hi);
    return Bounds::MinMax(FromBt(lo), FromBt(hi));
}
Bounds Collider::worldBounds() const {
    const Transform& place = transform();
    return BoundsOf(m_Proxy ? m_Proxy->shape.get() : nullptr, place.TransformPoint(center), place.rotation());
}
// The pose is brought into the frame before the box is fitted; turning the finished world box
// would give a looser one.
Bounds Collider::BoundsIn(const Transform& i_Frame) const {
    const Transform& place = transform();
    return BoundsOf(m_Proxy ? m_Proxy->shape.get() : nullptr,
                    i_Frame.InverseTransformPoint(place.TransformPoint(center)),
                    i_Frame.rotation().inverse() * place.rotation());
}

Vector3 Collider::ClosestPoint(const Vector3& i_WorldPoint) const {
    const Transform& place = transform();
    Vector3 middle = place.TransformPoint(center);
    Vector3 local = place.rotation().inverse() * (i_WorldPoint - middle);
    if (auto* sphere = dynamic_cast<const btSphereShape*>(m_Proxy ? m_Proxy->shape.get() : nullptr)) {
        float radius = sphere->getRadius(), length = local.magnitude();
        // With the middle at 0, radius 2 and a point at x = 6, this gives 6 * (2 / 6) = 2. A point
        // in the middle takes the first branch, so nothing is divided by zero.
        return length <= radius ? i_WorldPoint : middle + (i_WorldPoint - middle) * (radius / length);
    }
    if (auto* box = dynamic_cast<const btBoxShape*>(m_Proxy ? m_Proxy->shape.get() : nullptr)) {
        Vector3 half = FromBt(box->getHalfExtentsWithMargin());
        return middle + place.rotation() * Vector3(Clamp(local.x, -half.x, half.x), Clamp(local.y, -half.y, half.y),
                                                   Clamp(local.z, -half.z, half.z));
    }
    // Other shapes get the nearest point of their world box, which may lie off the shape itself.
    Bounds bounds = worldBounds();
    Vector3 lo = bounds.min(), hi = bounds.max();
    return {Clamp(i_WorldPoint.x, lo.x, hi.x), Clamp(i_WorldPoint.y, lo.y, hi.y), Clamp(i_WorldPoint.z, lo.z, hi.z)};
}

bool Collider::Sweep(const Vector3&, const Vector3&, float, float, RayHit&) const {
    return false;
}

static Vector3 Absolute(const Vector3& v) {
    return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)};
}

void BoxCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("size", size);
}
btCollisionShape* BoxCollider::MakeShape(const Vector3& i_Scale) {
    // Bullet takes half the edge: size 2 at scale -3 gives 3. Absolute keeps mirrored objects from
    // having negative extents.
    return new btBoxShape(ToBt(Absolute(size * i_Scale) / 2));
}

void SphereCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("radius", radius);
}
btCollisionShape* SphereCollider::MakeShape(const Vector3& i_Scale) {
    Vector3 scale = Absolute(i_Scale);
    // A sphere cannot stretch, so the largest axis counts: radius 0.5 at scale (1, 2, 3) gives
    // 1.5.
    return new btSphereShape(radius * std::max({scale.x, scale.y, scale.z}));
}

void CapsuleCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("radius", radius);
    v("height", height);
    v("axis", axis);
}
btCollisionShape* CapsuleCollider::MakeShape(const Vector3& i_Scale) {
    Vector3 s = Absolute(i_Scale);
    float along = axis == 0 ? s.x : axis == 1 ? s.y : s.z;
    float r = radius * (axis == 0 ? std::max(s.y, s.z) : axis == 1 ? std::max(s.x, s.z) : std::max(s.x, s.y));
    // Bullet takes the length between the centres of the caps: height 2 and radius 0.5 leave 1. A
    // capsule wider than high gets 0 and becomes a sphere.
    float middle = std::max(0.f, height * along - 2 * r);
    if (axis == 0) return new btCapsuleShapeX(r, middle);
    if (axis == 2) return new btCapsuleShapeZ(r, middle);
    return new btCapsuleShape(r, middle);
}

// A triangle shape points into these arrays, so it must be made anew whenever they are replaced.
void MeshCollider::SetMesh(std::vector<Vector3> i_Points, std::vector<int32_t> i_Triangles) {
    m_Points = std::move(i_Points);
    m_Triangles = std::move(i_Triangles);
    Rebuild();
}
btCollisionShape* MeshCollider::MakeShape(const Vector3& i_Scale) {
    // A hull needs points only; triangles are required just where no body moves the mesh.
    if (m_Points.empty() || (m_Triangles.empty() && !body())) return new btEmptyShape;
    if (body()) {
        auto* hull = new btConvexHullShape;
        // False puts off the bounds, which are then computed once for all points.
        for (const Vector3& p : m_Points) hull->addPoint(ToBt(p * i_Scale), false);
        hull->recalcLocalAabb();
        if (hull->getNumPoints() > 64) hull->optimizeConvexHull();
        return hull;
    }
    auto triangles = std::make_shared<btTriangleIndexVertexArray>(int(m_Triangles.size() / 3), m_Triangles.data(),
                                                                  int(3 * sizeof(int32_t)), int(m_Points.size()),
                                                                  &m_Points[0].x, int(sizeof(Vector3)));
    // The scale must be set before the shape below builds its tree from the scaled triangles.
    triangles->setScaling(ToBt(i_Scale));
    // The shape keeps only a bare pointer to the interface; this member keeps it alive.
    m_Interface = triangles;
    return new btBvhTriangleMeshShape(triangles.get(), true);
}

namespace {
// The solver wants a box around everything; this one ends where no aircraft ever gets.
struct PlaneShape : btStaticPlaneShape {
    PlaneShape() : btStaticPlaneShape({0, 1, 0}, 0) {}
    void getAabb(const btTransform& i_Pose, btVector3& o_Low, btVector3& o_High) const override {
        const btVector3 half(c_Reach, c_Depth / 2, c_Reach);
        // Lowered by half the depth, the box has its top on the plane and reaches 1000 below it.
        btTransform middle = i_Pose * btTransform(btQuaternion::getIdentity(), {0, -c_Depth / 2, 0});
        btTransformAabb(half, 0, middle, o_Low, o_High);
    }
    static constexpr float c_Reach = 100'000, c_Depth = 1000;
};
} // namespace

btCollisionShape* PlaneCollider::MakeShape(const Vector3&) {
    return new PlaneShape;
}
bool PlaneCollider::Sweep(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, float i_Radius,
                          RayHit& o_Hit) const {
    Vector3 up = transform().rotation() * Vector3(0, 1, 0);
    // Height of the sphere's lowest point. From 10 up with radius 1 it is 9; falling at 0.5 for
    // each metre of way, the sphere touches after 18.
    float height = Dot(up, i_Origin - transform().TransformPoint(center)) - i_Radius;
    float towards = -Dot(up, i_Direction);
    if (towards <= 0 || height > towards * i_Distance) return false;
    if (height < 0 && i_Radius <= 0) return false; // a ray that begins below the surface does not come through it
    float distance = std::max(height, 0.f) / towards;
    // A sphere that already overlaps hits at distance 0. The negative height shortens the way
    // down, so the point still lies on the plane.
    o_Hit = {nullptr, i_Origin + i_Direction * distance - up * (i_Radius + std::min(height, 0.f)), up, distance};
    return true;
}

} // namespace engine

template struct engine::Class<engine::Collider>;
template struct engine::Class<engine::BoxCollider>;
template struct engine::Class<engine::SphereCollider>;
template struct engine::Class<engine::CapsuleCollider>;
template struct engine::Class<engine::MeshCollider>;
template struct engine::Class<engine::PlaneCollider>;
