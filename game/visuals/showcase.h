// The first scene's life: an aircraft on an endless patrol, and a camera that the mouse leads around it.
#pragma once

#include "engine/math/vector.h"

#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

class PatrolFlight : public Component { // wide turns, banked as they should be
public:
    Vector3 center{0, 330, 0};
    float radius = 1200, speed = 95, phase = 0;
    void Wag() { m_Wag = 1; } // the wings, as a greeting
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    float m_Wag = 0, m_Angle = 0, m_Propeller = 0;
};

class ParkedAircraft : public Component { // beside the model: stands where its object is
protected:
    void OnStart() override;
};

class OrbitCamera : public Component {
public:
    Ref<Transform> target;
    float distance = 19, yaw = 205, pitch = 9, drift = 3.5f; // drift: degrees a second while nobody touches it
    float aside = 0; // how far from the middle of the picture the target stands, in parts of its width
    Vector3 offset;
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override;

private:
    Vector2 m_Spin;
};

} // namespace game
