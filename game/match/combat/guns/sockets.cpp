/*
 * Builds the nodes a weapon hangs on and turns them within the limits of the socket's descriptor.
 * Yaw and pitch sit on separate nodes, pitch below yaw, so each can be limited on its own; an axis
 * the descriptor forbids has no node and is passed over. BeforeDestroy removes the nodes, and aim
 * then reads 0.
 */
#include "game/match/combat/guns/sockets.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/core/math_library.h"

namespace game {

void SocketDescriptor::VisitPlace(Fields& v) {
    v("id", id);
    v("root", socketRoot);
    v("yaw", bYawMovement);
    v("pitch", bPitchMovement);
}
void SocketDescriptor::VisitTurning(Fields& v) {
    v("maxElevation", maxElevation);
    v("maxDepression", maxDepression);
    v("leftLimit", leftLimit);
    v("rightLimit", rightLimit);
    v("yawSpeed", yawRotSpeed);
    v("pitchSpeed", pitchRotSpeed);
}

WeaponSocket::WeaponSocket(const SocketDescriptor& i_Descriptor) : m_Place(i_Descriptor) {
    auto add = [](const char* i_Name, Transform& i_Parent) {
        return &SceneObject::Make(i_Name, &i_Parent.object())->transform();
    };
    m_Pivot = add("Pivot", *m_Place.socketRoot);
    if (m_Place.bYawMovement) m_AttachYaw = add("Yaw", *m_Pivot);
    if (m_Place.bPitchMovement) m_AttachPitch = add("Pitch", m_AttachYaw ? *m_AttachYaw : *m_Pivot);
}

Vector2 WeaponSocket::aim() const {
    return {m_AttachYaw ? m_AttachYaw->localRotation().euler().y : 0,
            m_AttachPitch ? m_AttachPitch->localRotation().euler().x : 0};
}
// Takes yaw in x and pitch in y, as aim returns them. The limits are applied only in Turn, so the
// caller must keep to them.
void WeaponSocket::SetAim(const Vector2& i_Aim) {
    if (m_AttachYaw) m_AttachYaw->SetLocalRotation(Quaternion::Euler(0, i_Aim.x, 0));
    if (m_AttachPitch) m_AttachPitch->SetLocalRotation(Quaternion::Euler(i_Aim.y, 0, 0));
}
void WeaponSocket::Turn(float i_Horizontal, float i_Vertical, float i_DeltaTime) {
    auto turned = [](const Transform& i_Node, const Vector3& i_Axis, float i_Degrees) {
        return (Quaternion::AngleAxis(i_Degrees, i_Axis) * i_Node.localRotation()).euler();
    };
    if (m_AttachYaw && i_Horizontal != 0) {
        const float step = m_Place.yawRotSpeed * i_Horizontal * i_DeltaTime;
        // Wrapping has to come before the clamp: an angle of -10 read as 350 would otherwise jump
        // to the right limit.
        const float yaw = ZoMath::WrapAngle(turned(*m_AttachYaw, Vector3::Up(), step).y);
        m_AttachYaw->SetLocalRotation(Quaternion::Euler(0, Clamp(yaw, -m_Place.leftLimit, m_Place.rightLimit), 0));
    }
    if (m_AttachPitch && i_Vertical != 0) {
        // Up is negative pitch, hence the sign: speed 30, a full upward wish and 0.02 seconds give
        // -0.6 degrees.
        const float step = -m_Place.pitchRotSpeed * i_Vertical * i_DeltaTime;
        const float pitch = ZoMath::WrapAngle(turned(*m_AttachPitch, Vector3::Right(), step).x);
        m_AttachPitch->SetLocalRotation(
            Quaternion::Euler(Clamp(pitch, -m_Place.maxElevation, m_Place.maxDepression), 0, 0));
    }
}
void WeaponSocket::BeforeDestroy() {
    if (m_Pivot) Destroy(&m_Pivot->object()); // with all below it
    m_Pivot = m_AttachYaw = m_AttachPitch = nullptr;
}

} // namespace game
