// An object's place: position, rotation and scale, relative to its parent and in the world.
#pragma once

#include "engine/math/matrix.h"
#include "engine/objects/component.h"

namespace engine {

class Transform final : public Component {
public:
    const Vector3& localPosition() const { return m_LocalPosition; }
    const Quaternion& localRotation() const { return m_LocalRotation; }
    const Vector3& localScale() const { return m_LocalScale; }
    const Vector3& position() const {
        Clean();
        return m_Position;
    }
    const Quaternion& rotation() const {
        Clean();
        return m_Rotation;
    }
    const Vector3& scale() const {
        Clean();
        return m_Scale; // in the world
    }

    void SetLocalPosition(const Vector3& v);
    void SetLocalRotation(const Quaternion& q);
    void SetLocalScale(const Vector3& v);
    void SetLocalPose(const Vector3& i_Position, const Quaternion& i_Rotation);
    void SetPosition(const Vector3& v);
    void SetRotation(const Quaternion& q);
    void SetPose(const Vector3& i_Position, const Quaternion& i_Rotation);

    Vector3 right() const { return rotation() * Vector3::Right(); }
    Vector3 up() const { return rotation() * Vector3::Up(); }
    Vector3 forward() const { return rotation() * Vector3::Forward(); }

    void LookAt(const Vector3& i_Point, const Vector3& i_Up = Vector3::Up());
    void Turn(const Vector3& i_Axis, float i_Degrees, bool i_bWorldAxis = false);
    void TurnAround(const Vector3& i_Point, const Vector3& i_WorldAxis, float i_Degrees);

    Matrix4 localToWorld() const;
    // A point takes scale and position, a vector only the scale, a direction neither.
    Vector3 TransformPoint(const Vector3& p) const { return position() + m_Rotation * (m_Scale * p); }
    Vector3 TransformVector(const Vector3& v) const { return rotation() * (m_Scale * v); }
    Vector3 TransformDirection(const Vector3& v) const { return rotation() * v; }
    Vector3 InverseTransformPoint(const Vector3& p) const;
    Vector3 InverseTransformVector(const Vector3& v) const;
    Vector3 InverseTransformDirection(const Vector3& v) const { return rotation().inverse() * v; }

    // The hierarchy, in sibling order.
    Transform* parent() const;
    int childCount() const;
    Transform* GetChild(int i_Index) const;
    Transform* Find(std::string_view i_Path) const; // "a" or "a/b": direct children by name
    void SetParent(Transform* i_Parent, bool i_bKeepWorldPlace = true);
    int GetSiblingIndex() const;
    void SetSiblingIndex(int i_Index);

    uint32_t version() const {
        Clean();
        return m_Version; // grows with every change of the place in the world
    }

    // For who keeps something built from this place: when it moves or changes its order among its siblings, bits are
    // added to theirs. The last one who watches wins.
    static inline uint64_t s_Moves = 1; // of all transforms together: nothing moved while it stands still
    static constexpr uint8_t Moved = 1, Reordered = 2;
    void Watch(uint8_t& o_Signs) { m_Signs = &o_Signs; }
    void Unwatch(const uint8_t& i_Signs) {
        if (m_Signs == &i_Signs) m_Signs = nullptr;
    }

    void Visit(Fields& v) override;

private:
    friend class SceneObject;
    friend class World;
    void Clean() const {
        if (m_bDirty) Update();
    }
    void Update() const;
    void MarkDirty();

    Vector3 m_LocalPosition, m_LocalScale = Vector3::One();
    Quaternion m_LocalRotation;
    mutable Vector3 m_Position, m_Scale = Vector3::One();
    mutable Quaternion m_Rotation;
    mutable uint32_t m_Version = 1;
    mutable bool m_bDirty = false;
    uint8_t* m_Signs = nullptr;
};

} // namespace engine
