// The places from which an aircraft is seen: from behind, from the pilot's head, from a fixed point, and around its wreck.
// None of these says anything about the angle of view: that is a behaviour of its own.
#pragma once

#include "game/match/cameras/vehicle_camera_style.h"

namespace game {

struct ThirdPersonCameraBehaviorData : VehicleCameraBehaviorData {
    Vector3 arm{0, 3.5f, -15};      // above and behind; x does not count
    float timeMult = 3, speed = 12; // how fast it follows, and how fast its gaze does
    float kV = 0.02f;               // it looks where the aircraft flies, not only where it points
    float kCRU = 0.3f;              // and to the horizon while the wings do not carry
    float kY = 0.8f, kRU = 0.1f;
    void Visit(Fields& v) override;
};
struct FirstPersonCameraBehaviorData : VehicleCameraBehaviorData {
    Vector3 arm{0, 1, -1};
    std::string seat; // an object of the aircraft that the arm begins at; empty: its origin
    void Visit(Fields& v) override;
};
struct FixedVehicleCameraBehaviorData : VehicleCameraBehaviorData {
    Vector3 localOffset{0, 5, -10}, localEulerAngles{25, 0, 0};
    void Visit(Fields& v) override;
};
// A camera on an arm, which stands on the layers before it.
struct CameraArmBehaviorData : VehicleCameraBehaviorData {
    Vector3 arm, armRot;
    void Visit(Fields& v) override;
};
struct ArcadeFlyCameraBehaviorData : VehicleCameraBehaviorData {
    float cameraSmoothSpeed = 5; // a second
    void Visit(Fields& v) override;
};
struct DeathCameraBehaviorData : VehicleCameraBehaviorData {
    float pitchAngle = 15, speed = 5; // degrees, and degrees a second
    float minAltitude = 0;            // over the sea or the land
    float distance = 0;               // as far behind as the land lets it
    void Visit(Fields& v) override;
};

struct BaseFovCameraBehaviorData : VehicleCameraBehaviorData {
    float fov = 60; // vertical, degrees
    void Visit(Fields& v) override;
};

#define CAMERA_RUN                                                                                                 \
    void Run(const VehicleCameraComponent& i_Camera, float i_DeltaTime, const VehicleCameraView& i_LastCameraView, \
             const VehicleCameraView& i_CurrentView, bool i_bFirstApply, VehicleCameraView& o_View) override

class ThirdPersonCameraBehavior : public VehicleCameraBaseBehavior<ThirdPersonCameraBehaviorData> {
public:
    Space space() const override { return Space::World; }

protected:
    CAMERA_RUN;

private:
    Vector3 m_Up, m_To; // m_To: from the aircraft to the camera
    float m_RelativeX = 0, m_RelativeY = 0;
};
class FirstPersonCameraBehavior : public VehicleCameraBaseBehavior<FirstPersonCameraBehaviorData> {
protected:
    CAMERA_RUN;
};
class FixedVehicleCameraBehavior : public VehicleCameraBaseBehavior<FixedVehicleCameraBehaviorData> {
protected:
    CAMERA_RUN;
};
class CameraArmBehavior : public VehicleCameraBaseBehavior<CameraArmBehaviorData> {
protected:
    CAMERA_RUN;
};
class ArcadeFlyCameraBehavior : public VehicleCameraBaseBehavior<ArcadeFlyCameraBehaviorData> {
public:
    Space space() const override { return Space::World; }
    static Quaternion Damp(const Quaternion& a, const Quaternion& b, float i_Lambda,
                           float i_DeltaTime); // the same at any frame rate

protected:
    CAMERA_RUN;
};
class DeathCameraBehavior : public VehicleCameraBaseBehavior<
                                DeathCameraBehaviorData> { // an arm in a later layer takes it away from the wreck
public:
    Space space() const override { return Space::World; }

protected:
    CAMERA_RUN;
};
class BaseFovCameraBehavior : public VehicleCameraBaseBehavior<BaseFovCameraBehaviorData> {
public:
    bool bWriteFov() const override { return true; }

protected:
    CAMERA_RUN;
};
#undef CAMERA_RUN

} // namespace game
