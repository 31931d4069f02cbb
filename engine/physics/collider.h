// Shapes that things hit. A collider belongs to the nearest body above it, or stands still without one.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"

#include <memory>
#include <vector>

class btCollisionShape;

namespace engine {

class Body;
struct RayHit;

class Collider : public Component {
public:
    Collider();
    ~Collider() override;
    bool bTrigger = false; // reports what enters it, stops nothing
    Vector3 center;

    Body* body() const { return m_Body.get(); }
    Bounds worldBounds() const;
    Bounds BoundsIn(const Transform& i_Frame) const;
    Vector3 ClosestPoint(const Vector3& i_WorldPoint) const; // of its bounds for meshes and height fields
    int number() const { return m_Number; }                  // in order of creation: breaks ties between hits
    void Rebuild();                                          // after its fields changed

    // Shapes without end, and grounds of many triangles, meet rays and moving spheres themselves: the solver would be
    // metres off, or slow. A ray is a sphere without radius; the direction has length 1.
    virtual bool MeetsSweeps() const { return false; }
    virtual bool Sweep(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, float i_Radius,
                       RayHit& o_Hit) const;

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual btCollisionShape* MakeShape(const Vector3& i_Scale) = 0;

private:
    friend class PhysicsWorld;
    Ref<Body> m_Body;
    int m_Number;
    struct Proxy;
    std::unique_ptr<Proxy> m_Proxy;
};

class BoxCollider : public Collider {
public:
    Vector3 size{1, 1, 1};
    void Visit(Fields& v) override;

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;
};

class SphereCollider : public Collider {
public:
    float radius = 0.5f;
    void Visit(Fields& v) override;

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;
};

class CapsuleCollider : public Collider {
public:
    float radius = 0.5f, height = 2; // from end to end
    int32_t axis = 1;                // 0 x, 1 y, 2 z
    void Visit(Fields& v) override;

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;
};

// Triangles for what stands still; their hull for what a body moves.
class MeshCollider : public Collider {
public:
    void SetMesh(std::vector<Vector3> i_Points, std::vector<int32_t> i_Triangles);

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;

private:
    std::vector<Vector3> m_Points;
    std::vector<int32_t> m_Triangles;
    std::shared_ptr<void> m_Interface;
};

// A level surface without end, such as the sea's: all below the object is inside.
class PlaneCollider : public Collider {
public:
    bool MeetsSweeps() const override { return true; }
    bool Sweep(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, float i_Radius,
               RayHit& o_Hit) const override;

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;
};

// Ground: heights on a square grid. The grid's corner with the lowest x and z lies on the object.
class HeightFieldCollider : public Collider {
public:
    void SetHeights(int i_CountX, int i_CountZ, float i_Cell, std::vector<float> i_Heights); // row by row along x
    bool MeetsSweeps() const override { return true; }
    bool Sweep(const Vector3& i_Origin, const Vector3& i_Direction, float i_Distance, float i_Radius,
               RayHit& o_Hit) const override;

protected:
    btCollisionShape* MakeShape(const Vector3& i_Scale) override;

private:
    int m_CountX = 0, m_CountZ = 0;
    float m_Cell = 1, m_Lowest = 0, m_Highest = 0;
    std::vector<float> m_Heights;
};

} // namespace engine
