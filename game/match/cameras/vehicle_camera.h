// The camera of a match: follows one aircraft, in one of several styles, and glides from one style to the next.
//
//   camera->SetCameraStyles(*set);                                   // what this aircraft offers
//   camera->SetTargetVehicleGo(aircraft);
//   camera->SelectCameraById(CameraSetEntryId::EXTERNAL, 0);         // 0 seconds: a cut
//
// Its pose is worked out once a frame, when everything in the scene has moved.
#pragma once

#include "engine/objects/event.h"
#include "game/match/cameras/camera_manager.h"
#include "game/match/cameras/vehicle_camera_style.h"

namespace game {

class VehicleCameraComponent : public CameraComponent {
public:
    SceneObject* targetVehicleGo() const { return m_TargetVehicleGo.get(); }
    void SetTargetVehicleGo(SceneObject* i_TargetVehicleGo);
    Camera* targetCamera() const override { return m_CameraComponent.get(); }
    float GetCameraFov() const { return m_CameraComponent ? m_CameraComponent->fieldOfView : 0; }
    void SetCameraFov(float i_Fov);

    int cameraStyleCount() const { return int(m_CameraStyles.size()); }
    bool IsValidCameraStyleIndex(int i_Index) const { return i_Index >= 0 && i_Index < cameraStyleCount(); }
    ZoName currentCameraStyleId() const;
    void AddCameraStyle(std::unique_ptr<VehicleCameraStyle> i_CameraStyle);
    void ClearCameraStyles(); // which one is selected stays as it is: a rebuilt list goes on with the same
    void SetCameraStyles(const CameraSetDataAsset& i_Set);
    bool HasCameraStyle(ZoName i_Id) const { return GetCameraStyleById(i_Id) != nullptr; }
    VehicleCameraStyle* GetCameraStyleById(ZoName i_Id) const { return GetCameraStyleByIndex(IndexOf(i_Id)); }
    VehicleCameraStyle* GetCameraStyleByIndex(int i_Index) const {
        return IsValidCameraStyleIndex(i_Index) ? m_CameraStyles[size_t(i_Index)].get() : nullptr;
    }

    void SelectCameraById(ZoName i_Id, float i_TransitionTime);
    void SelectCameraByIndex(int i_Index, float i_TransitionTime); // wraps around
    void SelectNextCamera(float i_TransitionTime) {
        SelectCameraByIndex(m_CurrentCameraStyleIndex + 1, i_TransitionTime);
    }
    void SelectPrevCamera(float i_TransitionTime) {
        SelectCameraByIndex(m_CurrentCameraStyleIndex - 1, i_TransitionTime);
    }
    void SelectFirst(float i_TransitionTime) { SelectCameraByIndex(0, i_TransitionTime); }
    void AlignToTarget(); // at once

    void NotifyGamePause() { m_bGamePausedChanged = m_bGamePausedValue = true; } // with the next frame
    void NotifyGameUnpause() {
        m_bGamePausedChanged = true;
        m_bGamePausedValue = false;
    }

    auto& onCameraStyleChangedEvent() { return m_OnCameraStyleChangedEvent.port(); }
    auto& onTargetChangedEvent() { return m_OnTargetChangedEvent.port(); }

    static int CircularIndex(int i_Current, int i_Length) {
        return i_Length < 1 ? -1 : (i_Current % i_Length + i_Length) % i_Length;
    }

    void LateTick(float i_DeltaTime) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { ClearCameraStyles(); }

private:
    int IndexOf(ZoName i_Id) const;
    void EvaluateTransition();
    void Frame(float i_DeltaTime);
    void Show(const VehicleCameraView& i_View);
    void CacheTarget();
    static void ApplyStyleSetup(SceneObject* i_Target, const VehicleCameraStyle* i_Style);

    Ref<SceneObject> m_TargetVehicleGo;
    std::vector<std::unique_ptr<VehicleCameraStyle>> m_CameraStyles;
    Ref<Camera> m_CameraComponent;
    int m_CurrentCameraStyleIndex = -1, m_ThisFrameCameraStyle = -1, m_LastCameraStyleIndexRun = -1;
    bool m_TargetChanged = false, m_bGamePausedChanged = false, m_bGamePausedValue = false;
    float m_TransitionTimer = 0, m_TransitionTime = 0;
    VehicleCameraView m_TransitionStartView; // in the aircraft's frame: it travels along
    Vector3 m_LastTargetGoPosition, m_LastTargetGoScale;
    Quaternion m_LastTargetGoRotation;
    Event<VehicleCameraComponent&, ZoName> m_OnCameraStyleChangedEvent;
    Event<VehicleCameraComponent&, SceneObject*> m_OnTargetChangedEvent;
};

} // namespace game
