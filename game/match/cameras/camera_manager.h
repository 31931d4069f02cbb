// Cameras that have work to do in every frame. The manager drives them, in the order in which they were enabled: a tick
// with the updates, a late one when everything in the scene has moved, and the phases of the physics steps. One more camera
// may stand behind all others while no match is seen.
//
// Nothing is driven until the manager is initialised; a camera that was enabled before has to be enabled again.
#pragma once

#include "engine/render/camera.h"
#include "framework/runtime/physics_manager.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

class CameraComponent : public Component {
public:
    virtual Camera* targetCamera() const = 0;
    virtual void Tick(float) {}
    virtual void LateTick(float) {}
    virtual void OnPreparePhysics() {}
    virtual void OnBeginPhysics() {}
    virtual void OnPrePhysicsStep(float) {}
    virtual void OnPhysicsStep(float) {}
    virtual void OnPostPhysicsStep(float) {}
    virtual void OnEndPhysics() {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

class CameraManager : public ZoSingleton<CameraManager>, public IZoPhysicsObject {
public:
    void Initialize() { m_bInitialized = true; }
    void Uninitialize() {
        m_CameraComponents.clear();
        m_bInitialized = false;
    }
    bool bInitialized() const { return m_bInitialized; }
    int cameraComponentCount() const { return int(m_CameraComponents.size()); }
    CameraComponent* GetCameraComponentByIndex(int i_Index) const;
    void RegisterCameraComponent(CameraComponent* i_CameraComponent);
    void UnregisterCameraComponent(CameraComponent* i_CameraComponent);
    CameraComponent* backgroundCameraComponent() const { return m_BackgroundCameraComponent.get(); }
    void RegisterAsBackgroundCameraComponent(CameraComponent* i_CameraComponent);
    void UnregisterAsBackgroundCameraComponent(CameraComponent* i_CameraComponent);

    static constexpr Main<&CameraManager::Initialize> InitializeMain{};
    static constexpr Main<&CameraManager::Uninitialize> UninitializeMain{};
    static constexpr Main<&CameraManager::bInitialized> bInitializedMain{};
    static constexpr Main<&CameraManager::GetCameraComponentByIndex> GetCameraComponentByIndexMain{};
    static constexpr Main<&CameraManager::RegisterCameraComponent> RegisterCameraComponentMain{};
    static constexpr Main<&CameraManager::UnregisterCameraComponent> UnregisterCameraComponentMain{};
    static constexpr Main<&CameraManager::backgroundCameraComponent> backgroundCameraComponentMain{};
    static constexpr Main<&CameraManager::RegisterAsBackgroundCameraComponent>
        RegisterAsBackgroundCameraComponentMain{};
    static constexpr Main<&CameraManager::UnregisterAsBackgroundCameraComponent>
        UnregisterAsBackgroundCameraComponentMain{};

    void PreparePhysics() override;
    void BeginPhysics(int, float) override;
    void PrePhysicsStep(float i_DeltaTime) override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void EndPhysics(int, float) override;

protected:
    void OnCreated() override;
    void OnEnabled() override { ZoPhysicsManager::RegisterObjectMain(this); }
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
    void OnDestroyed() override;

private:
    void OnFrame();
    void OnLateFrame();
    template <class F>
    void ForAll(F i_Call);
    bool m_bInitialized = false;
    std::vector<Ref<CameraComponent>> m_CameraComponents;
    Ref<CameraComponent> m_BackgroundCameraComponent;
};

class CameraComponentBackground : public CameraComponent {
public:
    Camera* targetCamera() const override { return m_Camera ? m_Camera.get() : GetComponent<Camera>(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Camera> m_Camera;
};

// The camera beside it sees as far in the corners of the picture as in its middle, and every layer up to the far plane.
class CameraCullingParams : public Component {
protected:
    void OnCreated() override;
};

struct CameraParameters {
    static constexpr float s_CameraParam_ZoomTransitionTime = 0.3f;
};

} // namespace game
