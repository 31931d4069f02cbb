// A camera that the player's finger turns about a point, and that glides on when it is let go. A drag that begins on a
// widget turns nothing.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

namespace framework {

class MenuCameraOrbit : public Component {
public:
    void EnableCamera(Transform* i_RotationPivot);
    void DisableCamera();
    void PauseCamera(); // and forgets its motion
    void UnpauseCamera() { SetEnabled(true); }
    void SetVerticalClamp(bool i_ClampXAxis, float i_MinXAngle, float i_MaxXAngle) {
        m_Elevations = {i_ClampXAxis, i_MinXAngle, i_MaxXAngle};
    }
    void SetHorizontalClamp(bool i_ClampYAxis, float i_MinYAngle, float i_MaxYAngle) {
        m_Polars = {i_ClampYAxis, i_MinYAngle, i_MaxYAngle};
    }
    float polar() const { return m_Polar; } // radians
    float elevation() const { return m_Elevation; }
    float radius() const { return m_Radius; }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnStart() override { SetupCoordinates(); }
    void OnUpdate() override;

private:
    struct Limits {
        bool bClamp = false;
        float min = 0, max = 0; // degrees
        float Keep(float i_Radians) const {
            return bClamp ? Clamp(i_Radians, min * c_DegToRad, max * c_DegToRad) : i_Radians;
        }
    };
    void SetupCoordinates();
    void HandleCameraInputs();
    void OrbitPolar(float dx, float dy);
    float ComputeInputRotationDelta(float i_Velocity, float i_Acceleration, float i_RotationUnit) const;

    Ref<Transform> m_CameraRotationPivot;
    Limits m_Elevations, m_Polars;
    float m_CameraHorizontalRotationUnit = 1, m_CameraVerticalRotationUnit = 1, m_CameraDecelerationUnit = 1;
    float m_CameraMaxVelocity = 15, m_CameraMaxAcceleration = 20, m_CameraDeceleration = -20;
    float m_Polar = 0, m_Elevation = 0, m_Radius = 0;
    Vector2 m_Screen;
    int m_FingerId = 0;
    bool m_IsTouching = false, m_IsOnUI = false;
    Vector2 m_TouchInitialPosition, m_TouchFinalPosition, m_Velocity, m_Acceleration;
    double m_TouchInitialTime = 0, m_TouchFinalTime = 0;
};

} // namespace framework
