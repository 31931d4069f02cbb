// These behaviours shape the view without placing the camera: angles of view that widen and narrow, and a shake while
// the guns fire. Those that multiply stand behind a base angle, in its layer.
#pragma once

#include "game/match/cameras/vehicle_camera_style.h"

namespace game {

// The angle of view that a developer has chosen, once he has changed it.
struct FovOverrideCameraBehaviorData : VehicleCameraBehaviorData {
    std::string optionKey = "FovOverrideTP";
    float defaultOptionKeyValue = 65;
    void Visit(Fields& v) override;
};
struct WepCameraBehaviorData : VehicleCameraBehaviorData {
    float fadeInTime = 0.5f, fadeOutTime = 0.5f; // s
    void Visit(Fields& v) override;
};
struct AimAssistCameraBehaviorData : VehicleCameraBehaviorData {
    float fadeInTime = 0.5f, fadeOutTime = 0.5f;
    void Visit(Fields& v) override;
};
enum class ShakeReason : int32_t { None, Firing, Wep };
ENUM_NAMES(ShakeReason)
struct FireShakeCameraBehaviorData : VehicleCameraBehaviorData {
    struct ShakeEntry {
        ShakeReason reason = ShakeReason::None;
        float scaleX = 0.1f, scaleY = 0.1f;     // degrees up and down, and to the sides
        float frequencyX = 51, frequencyY = 57; // radians a second
        void Visit(Fields& v);
    };
    std::vector<ShakeEntry> shakeEntries;
    const ShakeEntry* GetShakeEntryByReason(ShakeReason i_Reason) const; // the first
    void Visit(Fields& v) override;
};

// Goes from 0 to 1 and back, each way in its time.
class CameraFade {
public:
    void Reset(bool i_bIn = false) { m_Factor = i_bIn ? 1 : 0; }
    void Step(bool i_bIn, float i_DeltaTime, float i_FadeInTime, float i_FadeOutTime);
    float Scale(float i_Multiplier) const { return 1 + (std::max(i_Multiplier, 0.01f) - 1) * m_Factor; }

private:
    float m_Factor = 0;
};

#define CAMERA_RUN                                                                                                 \
    void Run(const VehicleCameraComponent& i_Camera, float i_DeltaTime, const VehicleCameraView& i_LastCameraView, \
             const VehicleCameraView& i_CurrentView, bool i_bFirstApply, VehicleCameraView& o_View) override

class FovOverrideCameraBehavior : public VehicleCameraBaseBehavior<FovOverrideCameraBehaviorData> {
public:
    bool bWriteFov() const override { return true; }

protected:
    CAMERA_RUN;
};
class WepCameraBehavior : public VehicleCameraBaseBehavior<WepCameraBehaviorData> {
public:
    bool bWriteFov() const override { return true; }

protected:
    bool Init() override {
        m_Fade.Reset();
        return true;
    }
    CAMERA_RUN;

private:
    CameraFade m_Fade;
};
class AimAssistCameraBehavior : public VehicleCameraBaseBehavior<AimAssistCameraBehaviorData> {
public:
    bool bWriteFov() const override { return true; }

protected:
    bool Init() override {
        m_Fade.Reset();
        return true;
    }
    CAMERA_RUN;

private:
    CameraFade m_Fade;
};
class FireShakeCameraBehavior : public VehicleCameraBaseBehavior<FireShakeCameraBehaviorData> {
protected:
    CAMERA_RUN;
};
#undef CAMERA_RUN

} // namespace game
