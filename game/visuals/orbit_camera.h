// Looks at something from all around: the mouse leads it, the wheel goes nearer, and it drifts while nobody touches it.
#pragma once

#include "engine/math/vector.h"

#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace game {

class OrbitCamera : public Component {
public:
    Ref<Transform> target;
    float distance = 19, yaw = 205, pitch = 9, drift = 3.5f; // drift: degrees a second
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override;

private:
    Vector2 m_Spin;
};

} // namespace game
