// Two cameras that circle something: one that the mouse turns while its right button is held, and one that turns by itself.
// Each moves the object it stands on.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/objects/transform.h"
#include "game/common/namespace.h"

namespace game {

class CameraMouseOrbit : public Component {
public:
    Transform* target() const { return m_Target.get(); }
    void SetTarget(Transform* i_Target) { m_Target = i_Target; } // none: the middle of the world
    auto& onCameraUpdated() { return m_OnCameraUpdated.port(); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnLateUpdate() override;

private:
    Ref<Transform> m_Target;
    float m_Distance = 5, m_DistanceMin = 0.5f, m_DistanceMax = 15;
    float m_SpeedX = 120, m_SpeedY = 120, m_MinLimitY = -20, m_MaxLimitY = 80; // degrees
    float m_X = 0, m_Y = 0;                                                    // yaw and pitch
    Event<> m_OnCameraUpdated;
};

class CameraOrbit : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override;

private:
    Ref<Transform> m_Target;
    float m_Distance = 10000, m_Speed = 5, m_Angle = 15; // m, degrees a second, degrees of pitch
    float m_X = 0;
};

} // namespace game
