// The camera that goes about something: a finger or a button of the mouse leads it, the wheel brings it nearer, and it glides on
// when it is let go. A drag that begins on a widget turns nothing; one that fills the whole screen may lead it by Hold, Turn and
// Approach.
//
//   <MenuCameraOrbit pivot="Middle" yaw="20" pitch="20" distance="120" nearest="9" farthest="120" drift="12"/>
//
// Without a pivot in its template it rests until EnableCamera, and then begins where it stands. Angles are in degrees, as one
// looks: more pitch is higher up. With steered="false" it only drifts.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

namespace engine {
class Camera;
}

namespace framework {

class MenuCameraOrbit : public Component {
public:
    void EnableCamera(Transform* i_RotationPivot);
    void DisableCamera();
    void PauseCamera(); // and forgets its motion
    void UnpauseCamera() { SetEnabled(true); }
    void SetVerticalClamp(bool i_bClamp, float i_Least, float i_Most) { m_Pitches = {i_bClamp, i_Least, i_Most}; }
    void SetHorizontalClamp(bool i_bClamp, float i_Least, float i_Most) { m_Yaws = {i_bClamp, i_Least, i_Most}; }
    void SetDistances(float i_Nearest, float i_Farthest);

    void Hold(bool i_bHeld) { m_bHeld = i_bHeld; } // by a widget: it glides only once that has let go
    void Turn(Vector2 i_Delta);                    // as far as a finger went, in units of the interface
    void Approach(float i_Notches);

    auto& onCameraUpdatedEvent() { return m_OnCameraUpdated.port(); } // it has been placed for this frame
    float yaw() const { return m_Yaw; }
    float pitch() const { return m_Pitch; }
    float distance() const { return m_Distance; }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnLateUpdate() override;

private:
    struct Limits {
        bool bClamp = false;
        float least = 0, most = 0;
        float Keep(float i_Degrees) const { return bClamp ? Clamp(i_Degrees, least, most) : i_Degrees; }
    };
    void HandleCameraInputs();
    void FollowHand(float i_Seconds);
    void TurnBy(float i_Yaw, float i_Pitch);
    void Place();

    Ref<Transform> m_Pivot;
    Ref<Camera> m_Camera;
    Limits m_Pitches{true, -85, 85}, m_Yaws;
    float m_Yaw = 0, m_Pitch = 0, m_Distance = 0;
    float m_Nearest = 0, m_Farthest = 0, m_ShownDistance = 0;
    bool m_bSteered = true;
    float m_Drift = 0; // degrees a second, while nobody leads it
    Vector2 m_Glide;   // degrees a second, yaw and pitch: as fast as the hand was at last
    Vector2 m_Led;     // degrees that a hand has turned it since the last frame
    bool m_bHeld = false;
    int m_FingerId = -1;   // the mouse is one, too, with either button
    bool m_bLeads = false; // the finger that is down began beside all widgets
    Vector2 m_LastPlace;
    Event<> m_OnCameraUpdated;
};

} // namespace framework
