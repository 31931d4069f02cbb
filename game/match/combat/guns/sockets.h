// A socket is a place for a weapon on an aircraft or a unit: a place of the template, below it the nodes that turn, and
// how far they may.
//
//   <s id="back" root="Turret" yaw="true" pitch="true" maxElevation="70" leftLimit="110" rightLimit="110"/>
//
// Angles are degrees: a positive yaw turns to the right, a negative pitch raises the barrel.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <string>

namespace game {

struct SocketDescriptor {
    std::string id;
    Ref<Transform> socketRoot;
    bool bYawMovement = false, bPitchMovement = false;
    float maxElevation = 30, maxDepression = 0;
    float leftLimit = 120, rightLimit = 120;
    float yawRotSpeed = 90, pitchRotSpeed = 90; // degrees a second
    bool IsValid() const { return !id.empty() && socketRoot; }

protected:
    void VisitPlace(Fields& v);
    void VisitTurning(Fields& v);
};

class WeaponSocket {
public:
    explicit WeaponSocket(const SocketDescriptor& i_Descriptor);
    WeaponSocket(const WeaponSocket&) = delete;

    const std::string& id() const { return m_Place.id; }
    const SocketDescriptor& place() const { return m_Place; }
    Transform* pivot() const { return m_Pivot.get(); }
    Transform* attachYaw() const { return m_AttachYaw.get(); }
    Transform* attachPitch() const { return m_AttachPitch.get(); }
    bool bOperating() const { return m_bOperating; }
    void SetOperating(bool i_bOperating) { m_bOperating = i_bOperating; }

    Vector2 aim() const; // yaw, pitch
    void SetAim(const Vector2& i_Aim);
    void Turn(float i_Horizontal, float i_Vertical, float i_DeltaTime); // -1..1: right, up
    void BeforeDestroy();

private:
    SocketDescriptor m_Place;
    Ref<Transform> m_Pivot, m_AttachYaw, m_AttachPitch;
    bool m_bOperating = true;
};

} // namespace game
