/*
 * Two ways of steering the camera: a swipe or stick turns it away from straight ahead and lets it
 * return, and a bomb sight looks from the aircraft at the computed drop point. The swipe's Run
 * replays the buffered input frames through the virtual StepFrame, each starting from the rotation
 * the last one gave. Its state is a tracked finger, a base rotation and a realigning timer, and a
 * new turn cannot begin while that timer runs. The bomb sight smooths the drop point, keeps it
 * within a cone about the belly, and then limits how fast the view turns.
 */
#include "game/match/cameras/look_behaviors.h"

#include "engine/math/smoothing.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "engine/render/window.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/combat/armaments/armaments.h"

namespace game {

using View = VehicleCameraView;

void SwipeCameraBehaviorData::Visit(Fields& v) {
    v("startX", validStartSwipeRangeX);
    v("startY", validStartSwipeRangeY);
    v("speed", rotationSpeed);
    v("stick", controllerCoefficient);
    v("realigningTime", realigningTime);
    v("invertY", bInvertY);
}
void BombTargetCameraBehaviorData::Visit(Fields& v) {
    v("verticalOffset", verticalOffset);
    v("minAltitude", minAltitude);
    v("maxAngle", maxAngle);
    v("maxRotSpeed", maxRotSpeed);
    v("dropPointSpeed", dropPointSpeed);
    v("layer", layer, LayerIndex{});
}

// --- looking around ---

bool SwipeCameraBehavior::Init() {
    m_InputHelper = SceneObject::Make("[SwipeCamera] InputHelper")->AddComponent<InputHelper>();
    return true;
}
void SwipeCameraBehavior::Uninit() {
    if (m_InputHelper) Destroy(&m_InputHelper->object());
    m_InputHelper = nullptr;
}
void SwipeCameraBehavior::Run(const VehicleCameraComponent&, float dt, const View&, const View& i_CurrentView,
                              bool i_bFirstApply, View& o_View) {
    if (!m_InputHelper) return;
    const bool bAllowed = m_bInputEnabled && !bIsGamePaused();
    m_InputHelper->SetInputAllowed(bAllowed);
    // Input gathered before this behaviour took over must not turn its first view.
    if (i_bFirstApply) m_InputHelper->ConsumeAll();
    Quaternion rotation = i_CurrentView.rotation;
    const int count = bAllowed ? m_InputHelper->frameCount() : 0;
    for (int frame = 0; frame < count; ++frame) rotation = StepFrame(frame, rotation, dt);
    // Without input one step still runs, with frame -1: it reads no stick and drops the finger, so
    // a turned view goes on realigning during a pause, as far as dt advances.
    if (!bAllowed) rotation = StepFrame(-1, rotation, dt);
    m_InputHelper->ConsumeAll();
    o_View.rotation = rotation;
}
Quaternion SwipeCameraBehavior::StepFrame(int i_Frame, const Quaternion& i_Rotation, float i_DeltaTime) {
    // Kept before TouchAxes runs, since that forgets the finger once its touch is gone; below, it
    // still has to tell a lifted finger from a released stick.
    const int finger = m_SwipeTouchFingerId;
    Vector2 turn = StickAxes(i_Frame);
    if (turn.sqrMagnitude() <= c_Tiny) turn = TouchAxes(i_Frame);
    const bool bInput = turn.sqrMagnitude() > c_Tiny;
    if (bInput && !m_bInputPresent && m_RealigningTimer <= 0) {
        // Turns are measured from the view at the moment input begins, so this is set once and not
        // on each frame.
        m_Rot = i_Rotation;
        m_bInputPresent = true;
    }
    if (m_bInputPresent && bInput && m_RealigningTimer <= 0) return Turned(turn);
    if (!bInput && std::exchange(m_bInputPresent, false)) {
        // With the timer at 0, Realign gives the view straight ahead in this same step; after a
        // finger it takes realigningTime.
        m_RealigningTimer = finger < 0 ? 0 : data()->realigningTime; // a stick springs back by itself
        m_RealigningStartRot = i_Rotation;
    }
    return Realign(i_DeltaTime);
}
Quaternion SwipeCameraBehavior::Turned(Vector2 i_Degrees) const {
    // The angles are whole offsets from m_Rot, not additions to the last view, so a finger resting
    // 100 pixels from its start holds 25 degrees at the default speed however many frames pass.
    // Yaw comes before pitch, which makes the pitch turn about the already yawed right axis.
    return m_Rot * Quaternion::AngleAxis(i_Degrees.x, Vector3::Up()) *
           Quaternion::AngleAxis(data()->bInvertY ? i_Degrees.y : -i_Degrees.y, Vector3::Right());
}
Quaternion SwipeCameraBehavior::Realign(float i_DeltaTime) {
    m_RealigningTimer = std::max(m_RealigningTimer - i_DeltaTime, 0.f);
    // The share of the turn still left: 0.3 s remaining of 0.5 s keeps 0.6 of it. At 0, or with no
    // realigning time, the result is the identity, which is straight ahead, so this also serves as
    // the resting state.
    const float left = data()->realigningTime > c_Tiny ? Clamp01(m_RealigningTimer / data()->realigningTime) : 0;
    return Slerp(Quaternion(), m_RealigningStartRot, left);
}
Vector2 SwipeCameraBehavior::StickAxes(int i_Frame) const {
    if (i_Frame < 0) return {};
    const Vector2 stick = GameInput::GetVector2(GameInput::Action::CameraMove);
    const auto& d = *data();
    // The stick stands for a swipe of that many pixels, so holding it holds an angle instead of
    // turning on and on. Fully aside on a screen 1920 wide, the defaults give 1920 * 0.235 * 0.25
    // = 112.8 degrees.
    return {stick.x * float(Window::width()) * d.controllerCoefficient.x * d.rotationSpeed.x,
            stick.y * float(Window::height()) * d.controllerCoefficient.y * d.rotationSpeed.y};
}
const Touch* SwipeCameraBehavior::PickTouch(int i_Frame, Touch& o_Touch) const {
    auto inside = [](float i_Pixels, int i_Size, Vector2 i_Range) {
        const float part = i_Size < 1 ? 0.5f : Clamp01(i_Pixels / float(i_Size));
        return part >= i_Range.x && part <= i_Range.y;
    };
    for (int i = 0; i < m_InputHelper->GetFrameTouchCount(i_Frame); ++i) {
        if (!m_InputHelper->TryGetTouch(i_Frame, i, o_Touch)) continue;
        // The start range binds only a finger that is just coming down; one already tracked may
        // wander anywhere. If none fits, the result is null, but o_Touch may still hold another
        // finger's touch.
        const bool bOwn = m_SwipeTouchFingerId >= 0
                              ? o_Touch.fingerId == m_SwipeTouchFingerId
                              : o_Touch.phase == TouchPhase::Began &&
                                    inside(o_Touch.position.x, Window::width(), data()->validStartSwipeRangeX) &&
                                    inside(o_Touch.position.y, Window::height(), data()->validStartSwipeRangeY);
        if (bOwn) return &o_Touch;
    }
    return nullptr;
}
Vector2 SwipeCameraBehavior::TouchAxes(int i_Frame) {
    Touch touch;
    const bool bTracked = m_SwipeTouchFingerId >= 0;
    // A finger that comes down during realigning is not taken up, and since only Began starts a
    // swipe, it has to be lifted and set down again.
    if (i_Frame < 0 || !PickTouch(i_Frame, touch) || m_RealigningTimer > c_Tiny) {
        m_SwipeTouchFingerId = -1;
        return {};
    }
    if (!bTracked) {
        m_SwipeTouchFingerId = touch.fingerId;
        m_SwipeStart = touch.position;
        // The first frame only marks the start; there is no way to measure yet.
        return {};
    }
    if (touch.phase != TouchPhase::Moved && touch.phase != TouchPhase::Stationary) return {};
    const Vector2 way = touch.position - m_SwipeStart; // back to where it began is back to the old view
    return {way.x * data()->rotationSpeed.x, way.y * data()->rotationSpeed.y};
}

// --- where a bomb would fall ---

void BombTargetCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&,
                                   const View& i_CurrentView, bool i_bFirstApply, View& o_View) {
    const SceneObject* target = i_Camera.targetVehicleGo();
    if (!target) return;
    const auto& d = *data();
    const Transform& plane = target->transform();
    const auto* physics = target->GetComponent<AircraftPhysics>();
    const float sea = physics ? physics->aircraftState().environment.seaLevel : 0;
    o_View.position = plane.position() + plane.up() * d.verticalOffset;
    // Taken after the offset, which points along the aircraft's own up and so leads downwards when
    // it flies inverted.
    o_View.position.y = std::max(o_View.position.y, sea + d.minAltitude);

    const auto* armaments = target->GetComponent<Armaments>();
    const Vector3 drop = armaments ? armaments->ComputeGenericDropPoint() : Vector3();
    constexpr float c_Frame = 1 / 60.f; // the speed is that of such frames; on a slow machine the sight keeps up, too
    // The smoothing time is a frame divided by the speed: 0.1 gives about 0.17 s. On the first
    // apply the point jumps and its velocity is cleared, or the sight would sweep over from
    // wherever it was last used.
    if (!i_bFirstApply && d.dropPointSpeed > c_Tiny)
        m_DropPointPosition =
            SmoothDamp(m_DropPointPosition, drop, m_DropPointVelocity, c_Frame / d.dropPointSpeed, dt);
    else {
        m_DropPointPosition = drop;
        m_DropPointVelocity = {};
    }
    const Vector3 aim = EnsureConstraint(o_View.position, -plane.up(), m_DropPointPosition, d.maxAngle);
    const Quaternion wanted = Quaternion::LookRotation((aim - o_View.position).normalized(), Vector3::Up());
    // At 15 degrees a second and a dt of 0.02 s the view turns at most 0.3 degrees.
    o_View.rotation = !i_bFirstApply && d.maxRotSpeed > c_Tiny
                          ? RotateTowards(i_CurrentView.rotation, wanted, d.maxRotSpeed * dt)
                          : wanted;
}
// What lies too far to the side is looked at along the edge of the cone.
Vector3 BombTargetCameraBehavior::EnsureConstraint(const Vector3& i_SourcePosition, const Vector3& i_SourceForward,
                                                   const Vector3& i_Target, float i_Angle) const {
    const Vector3 way = (i_Target - i_SourcePosition).normalized();
    // The cosine falls as the angle grows, so a larger dot product means closer to the axis; such
    // a target is returned unchanged.
    if (Dot(i_SourceForward, way) >= std::cos(i_Angle * c_DegToRad)) return i_Target;
    constexpr float c_Far = 100'000;
    const float apart = Angle(i_SourceForward, way);
    // Goes just as far from the axis as allowed: with a limit of 60 and a target 90 degrees off,
    // 60 / 90 of the way.
    const Vector3 edge = Slerp(i_SourceForward, way, apart > 0 ? std::min(i_Angle / apart, 1.f) : 0).normalized();
    RayHit hit;
    // The remainder keeps the shift below the 32 bits of the mask, as a larger one is undefined.
    const uint32_t mask = 1u << (uint32_t(data()->layer) % 32);
    if (Physics::Raycast(i_SourcePosition, edge, c_Far, std::span(&hit, 1), mask, true)) return hit.point;
    // With nothing hit, a far point on the same ray still gives the caller its direction.
    return i_SourcePosition + edge * c_Far;
}

} // namespace game

template struct engine::Class<game::SwipeCameraBehaviorData>;
template struct engine::Class<game::BombTargetCameraBehaviorData>;
template struct engine::Class<game::SwipeCameraBehavior>;
template struct engine::Class<game::BombTargetCameraBehavior>;
