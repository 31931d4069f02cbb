// A pilot who faints sees his sight close in from the edges, and colours come apart. On the object of the camera that follows
// him.
#pragma once

#include "engine/render/camera.h"
#include "game/common/namespace.h"

namespace game {

class AircraftPhysics;
class VehicleCameraComponent;

class GLocEffect : public Component {
public:
    void SetReferenceAircraft(const SceneObject* i_Aircraft); // none: clear sight
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override { UpdateIntensities(); }

private:
    void OnTargetChanged(VehicleCameraComponent&, SceneObject* i_Aircraft) { SetReferenceAircraft(i_Aircraft); }
    void UpdateIntensities();
    Vector2 m_VignetteMapping{0, 0.5f}, m_ChromaticAberrationMapping{0, 1}; // awake, and fainted
    Ref<Camera> m_Camera;
    Ref<AircraftPhysics> m_TargetPhysics;
};

} // namespace game
