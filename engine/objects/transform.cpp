/*
 * Keeps each object's place twice, relative to its parent and in the world, and computes the world
 * copy only when someone asks for it. Setters write local values and mark the object and
 * everything below it dirty; getters go through Clean, which runs Update and pulls fresh values
 * from the parents first. World setters convert their argument through the parent into local
 * values. Reparenting and sibling order go through World, which holds the lists.
 */
#include "engine/objects/transform.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/world.h"

#include <algorithm>

namespace engine {

void Transform::Update() const {
    m_bDirty = false;
    // Counts recomputations, not setter calls: three moves before the next query raise it by one.
    ++m_Version;
    if (const Transform* up = parent()) {
        up->Clean();
        // The parent's scale applies first, then its rotation, then its position: under an
        // unrotated parent at x = 10 with scale 2, local x = 3 lands at 16.
        m_Position = up->m_Position + up->m_Rotation * (up->m_Scale * m_LocalPosition);
        m_Rotation = up->m_Rotation * m_LocalRotation;
        m_Scale = up->m_Scale * m_LocalScale;
    } else {
        m_Position = m_LocalPosition;
        m_Rotation = m_LocalRotation;
        m_Scale = m_LocalScale;
    }
}

void Transform::MarkDirty() { // whoever is clean has clean parents: below a dirty one all are dirty already
    // Also means that further moves before the next query neither raise s_Moves nor set Moved
    // again; a watcher that cleared its bits hears of new moves only after the place was read.
    if (m_bDirty) return;
    m_bDirty = true;
    ++s_Moves;
    if (m_Signs) *m_Signs |= Moved;
    if (SceneObject* owner = &object())
        for (SceneObject* child : owner->children()) child->transform().MarkDirty();
}

void Transform::SetLocalPosition(const Vector3& v) {
    m_LocalPosition = v;
    MarkDirty();
}
void Transform::SetLocalRotation(const Quaternion& q) {
    m_LocalRotation = q;
    MarkDirty();
}
void Transform::SetLocalScale(const Vector3& v) {
    m_LocalScale = v;
    MarkDirty();
}
void Transform::SetLocalPose(const Vector3& i_Position, const Quaternion& i_Rotation) {
    m_LocalPosition = i_Position;
    m_LocalRotation = i_Rotation;
    MarkDirty();
}
void Transform::SetPosition(const Vector3& v) {
    const Transform* up = parent();
    SetLocalPosition(up ? up->InverseTransformPoint(v) : v);
}
void Transform::SetRotation(const Quaternion& q) {
    const Transform* up = parent();
    SetLocalRotation(up ? up->rotation().inverse() * q : q);
}
// Both steps depend on the parent alone, so the first doesn't disturb the second, whose MarkDirty
// returns at once.
void Transform::SetPose(const Vector3& i_Position, const Quaternion& i_Rotation) {
    SetRotation(i_Rotation);
    SetPosition(i_Position);
}

void Transform::LookAt(const Vector3& i_Point, const Vector3& i_Up) {
    // A point at the object's own position gives no direction, so the rotation stays as it is.
    if (Vector3 to = i_Point - position(); to.normalized() != Vector3())
        SetRotation(Quaternion::LookRotation(to, i_Up));
}
void Transform::Turn(const Vector3& i_Axis, float i_Degrees, bool i_bWorldAxis) {
    Quaternion turn = Quaternion::AngleAxis(i_Degrees, i_Axis);
    // Multiplying from the left turns about the world's axes, from the right about the object's
    // own.
    if (i_bWorldAxis)
        SetRotation(turn * rotation());
    else
        SetLocalRotation(m_LocalRotation * turn);
}
void Transform::TurnAround(const Vector3& i_Point, const Vector3& i_WorldAxis, float i_Degrees) {
    Quaternion turn = Quaternion::AngleAxis(i_Degrees, i_WorldAxis);
    SetPose(i_Point + turn * (position() - i_Point), turn * rotation());
}

Matrix4 Transform::localToWorld() const {
    Clean();
    return Matrix4::TRS(m_Position, m_Rotation, m_Scale);
}

// Divides per component, with 0 for an axis of scale 0 instead of infinity: (6, 4, 5) by (2, 0, 1)
// gives (3, 0, 5).
static Vector3 Divide(const Vector3& v, const Vector3& i_By) {
    return {i_By.x != 0 ? v.x / i_By.x : 0, i_By.y != 0 ? v.y / i_By.y : 0, i_By.z != 0 ? v.z / i_By.z : 0};
}
Vector3 Transform::InverseTransformPoint(const Vector3& p) const {
    Clean();
    return Divide(m_Rotation.inverse() * (p - m_Position), m_Scale);
}
Vector3 Transform::InverseTransformVector(const Vector3& v) const {
    Clean();
    return Divide(m_Rotation.inverse() * v, m_Scale);
}

Transform* Transform::parent() const {
    SceneObject* up = object().parent();
    return up ? &up->transform() : nullptr;
}
int Transform::childCount() const {
    return int(object().children().size());
}
Transform* Transform::GetChild(int i_Index) const {
    const auto& children = object().children();
    return i_Index >= 0 && i_Index < int(children.size()) ? &children[size_t(i_Index)]->transform() : nullptr;
}
Transform* Transform::Find(std::string_view i_Path) const {
    SceneObject* found = object().Find(i_Path);
    return found ? &found->transform() : nullptr;
}

void Transform::SetParent(Transform* i_Parent, bool i_bKeepWorldPlace) {
    // position() must come first: it cleans, so that m_Scale and m_Rotation are current when
    // copied.
    Vector3 position = this->position(), scale = m_Scale;
    Quaternion rotation = m_Rotation;
    if (!World::Get().SetParent(object(), i_Parent ? &i_Parent->object() : nullptr)) return;
    if (i_bKeepWorldPlace) {
        m_LocalScale = i_Parent ? Divide(scale, i_Parent->scale()) : scale;
        SetPose(position, rotation);
    }
    // Needed when the local values are kept: the new parent changes the world place, and a clean
    // child must not sit below a dirty parent.
    MarkDirty();
}

int Transform::GetSiblingIndex() const {
    const auto& siblings = World::Get().SiblingsOf(object());
    return int(std::find(siblings.begin(), siblings.end(), &object()) - siblings.begin());
}
void Transform::SetSiblingIndex(int i_Index) {
    auto& siblings = World::Get().SiblingsOf(object());
    auto it = std::find(siblings.begin(), siblings.end(), &object());
    if (it == siblings.end()) return;
    SceneObject* self = *it;
    siblings.erase(it);
    // The clamp uses the size after the erase: with four siblings, index 9 becomes 3, the last
    // place.
    siblings.insert(siblings.begin() + std::clamp(i_Index, 0, int(siblings.size())), self);
    // Order reaches the whole subtree, dirty or not, while s_Moves and the world place stay
    // untouched.
    auto tell = [](auto& again, SceneObject& o) -> void {
        if (o.transform().m_Signs) *o.transform().m_Signs |= Reordered;
        for (SceneObject* child : o.children()) again(again, *child);
    };
    tell(tell, object());
}

void Transform::Visit(Fields& v) {
    v("position", m_LocalPosition);
    v("rotation", m_LocalRotation);
    v("scale", m_LocalScale);
    // Reading fills the local fields without the setters, so the world copy is out of date.
    if (v.IsReading()) m_bDirty = true;
}

} // namespace engine

template struct engine::Class<engine::Transform>;
