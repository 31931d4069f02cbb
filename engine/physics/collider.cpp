#include "engine/physics/collider.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics_world.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>

#include <algorithm>

namespace engine {

static int s_LastColliderNumber = 0;

Collider::Collider() : m_Number(++s_LastColliderNumber) {}
Collider::~Collider() = default;

void Collider::OnEnabled() {
    m_Body = GetComponentInParent<Body>(true);
    PhysicsWorld::Get().Add(*this);
}
void Collider::OnDisabled() {
    PhysicsWorld::Get().Remove(*this);
}
void Collider::Rebuild() {
    if (!IsActiveAndEnabled()) return;
    OnDisabled();
    OnEnabled();
}

void Collider::Visit(Fields& v) {
    v("trigger", bTrigger);
    v("center", center);
}

Bounds Collider::worldBounds() const {
    if (!m_Proxy || !m_Proxy->shape) return {transform().position(), {}};
    btVector3 lo, hi;
    const Transform& place = transform();
    m_Proxy->shape->getAabb(btTransform(ToBt(place.rotation()), ToBt(place.TransformPoint(center))), lo, hi);
    return Bounds::MinMax(FromBt(lo), FromBt(hi));
}

Vector3 Collider::ClosestPoint(const Vector3& i_WorldPoint) const {
    const Transform& place = transform();
    Vector3 middle = place.TransformPoint(center);
    Vector3 local = place.rotation().inverse() * (i_WorldPoint - middle);
    if (auto* sphere = dynamic_cast<const btSphereShape*>(m_Proxy ? m_Proxy->shape.get() : nullptr)) {
        float radius = sphere->getRadius(), length = local.magnitude();
        return length <= radius ? i_WorldPoint : middle + (i_WorldPoint - middle) * (radius / length);
    }
    if (auto* box = dynamic_cast<const btBoxShape*>(m_Proxy ? m_Proxy->shape.get() : nullptr)) {
        Vector3 half = FromBt(box->getHalfExtentsWithMargin());
        return middle + place.rotation() * Vector3(Clamp(local.x, -half.x, half.x), Clamp(local.y, -half.y, half.y),
                                                   Clamp(local.z, -half.z, half.z));
    }
    Bounds bounds = worldBounds();
    Vector3 lo = bounds.min(), hi = bounds.max();
    return {Clamp(i_WorldPoint.x, lo.x, hi.x), Clamp(i_WorldPoint.y, lo.y, hi.y), Clamp(i_WorldPoint.z, lo.z, hi.z)};
}

static Vector3 Absolute(const Vector3& v) {
    return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)};
}

void BoxCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("size", size);
}
btCollisionShape* BoxCollider::MakeShape(const Vector3& i_Scale) {
    return new btBoxShape(ToBt(Absolute(size * i_Scale) / 2));
}

void SphereCollider::Visit(Fields& v) {
    Collider::Visit(v);
    v("radius", radius);
}
btCollisionShape* SphereCollider::MakeShape(const Vector3& i_Scale) {
    Vector3 scale = Absolute(i_Scale);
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
    float middle = std::max(0.f, height * along - 2 * r);
    if (axis == 0) return new btCapsuleShapeX(r, middle);
    if (axis == 2) return new btCapsuleShapeZ(r, middle);
    return new btCapsuleShape(r, middle);
}

void MeshCollider::SetMesh(std::vector<Vector3> i_Points, std::vector<int32_t> i_Triangles) {
    m_Points = std::move(i_Points);
    m_Triangles = std::move(i_Triangles);
    Rebuild();
}
Bounds MeshCollider::meshBounds() const {
    if (m_Points.empty()) return {};
    Bounds bounds{m_Points[0], {}};
    for (const Vector3& p : m_Points) bounds.Encapsulate(p);
    return bounds;
}
btCollisionShape* MeshCollider::MakeShape(const Vector3& i_Scale) {
    if (m_Points.empty() || (m_Triangles.empty() && !body())) return new btEmptyShape;
    if (body()) {
        auto* hull = new btConvexHullShape;
        for (const Vector3& p : m_Points) hull->addPoint(ToBt(p * i_Scale), false);
        hull->recalcLocalAabb();
        if (hull->getNumPoints() > 64) hull->optimizeConvexHull();
        return hull;
    }
    auto triangles = std::make_shared<btTriangleIndexVertexArray>(int(m_Triangles.size() / 3), m_Triangles.data(),
                                                                  int(3 * sizeof(int32_t)), int(m_Points.size()),
                                                                  &m_Points[0].x, int(sizeof(Vector3)));
    triangles->setScaling(ToBt(i_Scale));
    m_Interface = triangles;
    return new btBvhTriangleMeshShape(triangles.get(), true);
}

void HeightFieldCollider::SetHeights(int i_CountX, int i_CountZ, float i_Cell, std::vector<float> i_Heights) {
    if (i_CountX < 2 || i_CountZ < 2 || i_Heights.size() != size_t(i_CountX) * size_t(i_CountZ)) return;
    m_CountX = i_CountX;
    m_CountZ = i_CountZ;
    m_Cell = i_Cell;
    m_Heights = std::move(i_Heights);
    auto [lo, hi] = std::minmax_element(m_Heights.begin(), m_Heights.end());
    m_Lowest = *lo;
    m_Highest = *hi;
    // The solver's grid is centred on its own middle.
    center = {float(m_CountX - 1) * m_Cell / 2, (m_Lowest + m_Highest) / 2, float(m_CountZ - 1) * m_Cell / 2};
    Rebuild();
}
btCollisionShape* HeightFieldCollider::MakeShape(const Vector3& i_Scale) {
    if (m_Heights.empty()) return new btEmptyShape;
    auto* field = new btHeightfieldTerrainShape(m_CountX, m_CountZ, m_Heights.data(), m_Lowest, m_Highest, 1, false);
    field->setLocalScaling(ToBt(Vector3(m_Cell, 1, m_Cell) * i_Scale));
    field->buildAccelerator();
    return field;
}

} // namespace engine

template struct engine::Class<engine::Collider>;
template struct engine::Class<engine::BoxCollider>;
template struct engine::Class<engine::SphereCollider>;
template struct engine::Class<engine::CapsuleCollider>;
template struct engine::Class<engine::MeshCollider>;
template struct engine::Class<engine::HeightFieldCollider>;
