// These behaviours turn the camera to where the player wants to look: around his aircraft with a finger or the camera
// stick, and down to where a bomb would fall.
#pragma once

#include "game/common/game_input.h"
#include "game/match/cameras/vehicle_camera_style.h"

namespace game {

struct SwipeCameraBehaviorData : VehicleCameraBehaviorData {
    Vector2 validStartSwipeRangeX{0, 1}, validStartSwipeRangeY{0, 1}; // of the screen, where a swipe may begin
    Vector2 rotationSpeed{0.25f, 0.25f};                              // degrees a pixel
    Vector2 controllerCoefficient{0.235f, 0.235f};                    // of the screen, that a full stick stands for
    float realigningTime = 0.5f;                                      // s, until it looks ahead again
    bool bInvertY = false;
    void Visit(Fields& v) override;
};
struct BombTargetCameraBehaviorData : VehicleCameraBehaviorData {
    float verticalOffset = 0, minAltitude = 15; // m
    float maxAngle = 89;                        // degrees off the belly
    float maxRotSpeed = 15;                     // degrees a second; 0 turns at once
    float dropPointSpeed = 0;                   // 0 follows at once
    int32_t layer = 0;                          // what it looks at beyond that angle
    void Visit(Fields& v) override;
};

#define CAMERA_RUN                                                                                                 \
    void Run(const VehicleCameraComponent& i_Camera, float i_DeltaTime, const VehicleCameraView& i_LastCameraView, \
             const VehicleCameraView& i_CurrentView, bool i_bFirstApply, VehicleCameraView& o_View) override

class SwipeCameraBehavior : public VehicleCameraBaseBehavior<SwipeCameraBehaviorData> {
public:
    void OnInputEnabledValueChanged(bool i_bEnabled) { m_bInputEnabled = i_bEnabled; }

protected:
    bool Init() override;
    void Uninit() override;
    CAMERA_RUN;
    virtual Quaternion StepFrame(int i_Frame, const Quaternion& i_Rotation, float i_DeltaTime);
    const Touch* PickTouch(int i_Frame, Touch& o_Touch) const; // the finger that leads, or one that may begin to
    Quaternion Turned(Vector2 i_Degrees) const;                // from where the swipe began
    Quaternion Realign(float i_DeltaTime);
    Ref<InputHelper> m_InputHelper;
    int m_SwipeTouchFingerId = -1; // none
    Vector2 m_SwipeStart;
    float m_RealigningTimer = 0;
    Quaternion m_RealigningStartRot, m_Rot;

private:
    Vector2 StickAxes(int i_Frame) const; // yaw and pitch, degrees
    Vector2 TouchAxes(int i_Frame);
    bool m_bInputPresent = false, m_bInputEnabled = true;
};

class BombTargetCameraBehavior : public VehicleCameraBaseBehavior<BombTargetCameraBehaviorData> {
public:
    Space space() const override { return Space::World; }

protected:
    CAMERA_RUN;

private:
    Vector3 EnsureConstraint(const Vector3& i_SourcePosition, const Vector3& i_SourceForward, const Vector3& i_Target,
                             float i_Angle) const;
    Vector3 m_DropPointPosition, m_DropPointVelocity;
};
#undef CAMERA_RUN

} // namespace game
