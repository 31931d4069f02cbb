/*
 * Gathers small scene components that read a transform, the window or the mouse and write a pose
 * or a viewport from it. The followers share one step that reads the target, while the derived
 * types decide how position and rotation are written, directly or through a body. Bounds and
 * picture format are applied in the late update, after the ordinary updates have moved things.
 * Parallax and mouse look carry state from frame to frame and take their starting point in
 * OnStart.
 */
#include "framework/graphics/view_helpers.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"
#include "engine/render/camera.h"
#include "engine/render/window.h"

namespace framework {

void ZoTransformFollower::Visit(Fields& v) {
    v("target", m_Target);
    v("following", m_Following);
    v("followPosition", m_FollowPosition);
    v("followTargetLocalPosition", m_FollowTargetLocalPosition);
    v("followRotation", m_FollowRotation);
    v("followTargetLocalRotation", m_FollowTargetLocalRotation);
    v("followScale", m_FollowScale);
    v("followTargetLocalScale", m_FollowTargetLocalScale);
}
// Reads the target and leaves the writing to virtual methods. As t is a plain reference, m_Target
// is asked again before the later reads, in case a write has led to its being cleared.
void ZoTransformFollower::FollowStep() {
    if (!m_Target) return;
    const Transform& t = *m_Target;
    if (m_FollowPosition) OnWritePosition(m_FollowTargetLocalPosition ? t.localPosition() : t.position());
    if (m_FollowRotation && m_Target) OnWriteRotation(m_FollowTargetLocalRotation ? t.localRotation() : t.rotation());
    if (m_FollowScale && m_Target && canFollowScale())
        OnWriteScale(m_FollowTargetLocalScale ? t.localScale() : t.scale());
}
void ZoSimpleTransformFollower::Visit(Fields& v) {
    ZoTransformFollower::Visit(v);
    v("withLocalPosition", m_FollowTargetWithLocalPosition);
    v("withLocalRotation", m_FollowTargetWithLocalRotation);
}
// The space written to is chosen apart from the one the target is read in, so both flags must be
// looked at together. Local and world differ as soon as the follower has a parent.
void ZoSimpleTransformFollower::OnWritePosition(const Vector3& i_Position) {
    m_FollowTargetWithLocalPosition ? transform().SetLocalPosition(i_Position) : transform().SetPosition(i_Position);
}
void ZoSimpleTransformFollower::OnWriteRotation(const Quaternion& i_Rotation) {
    m_FollowTargetWithLocalRotation ? transform().SetLocalRotation(i_Rotation) : transform().SetRotation(i_Rotation);
}
void RigidbodyTransformFollower::OnCreated() {
    m_RigidbodyComponent = GetComponent<Body>();
}
// Looked up at each call, so a collider added or removed later counts from the next step on. While
// there is one, the scale is not followed.
bool RigidbodyTransformFollower::hasCollider() const {
    return GetComponent<Collider>() != nullptr;
}
void RigidbodyTransformFollower::OnWritePosition(const Vector3& i_Position) {
    m_RigidbodyComponent->MovePosition(i_Position);
}
void RigidbodyTransformFollower::OnWriteRotation(const Quaternion& i_Rotation) {
    m_RigidbodyComponent->MoveRotation(i_Rotation);
}

// A height of 0, as a minimized window may have, counts as 1, so nothing is divided by 0.
static float ScreenAspect() {
    return float(Window::width()) / float(std::max(Window::height(), 1));
}

void ZoCameraBoundsComponent::Visit(Fields& v) {
    v("upperLeft", upperLeft);
    v("bottomRight", bottomRight);
    v("minX", MinX);
    v("maxX", MaxX);
    v("minY", MinY);
    v("maxY", MaxY);
}
// The marks are read once: moving them later does not move the bounds. Since y grows upwards, the
// upper mark gives MaxY and the lower one MinY. With both marks set, the values from the template
// are overwritten.
void ZoCameraBoundsComponent::OnStart() {
    if (!upperLeft || !bottomRight) return;
    MinX = upperLeft->position().x;
    MaxX = bottomRight->position().x;
    MinY = bottomRight->position().y;
    MaxY = upperLeft->position().y;
}
void ZoCameraBoundsComponent::OnLateUpdate() {
    auto* camera = GetComponent<Camera>();
    if (!camera || !upperLeft || !bottomRight) return;
    // orthographicSize is half the height of the view. A size of 5 at an aspect of 1.6 shows 16 by
    // 10.
    float height = 2 * camera->orthographicSize, width = height * ScreenAspect();
    Vector3 place = transform().position();
    // The centre is held half a view away from the edges: with X from -10 to 10 and a width of 16
    // it may go from -2 to 2. If the view is wider than the bounds, these limits would cross, so
    // the axis is left alone; the same goes for the height.
    if (width < MaxX - MinX) place.x = Clamp(place.x, MinX + width / 2, MaxX - width / 2);
    if (height < MaxY - MinY) place.y = Clamp(place.y, MinY + height / 2, MaxY - height / 2);
    transform().SetPosition(place);
}

void ZoFixedAspectRatio::Visit(Fields& v) {
    v("ratio", m_TargetAspectRatio);
}
void ZoFixedAspectRatio::Refresh(bool i_bForced) {
    auto* camera = GetComponent<Camera>();
    if (!camera || (!i_bForced && m_Width == Window::width() && m_Height == Window::height())) return;
    // Above 1 the screen is wider than wanted and the bars stand at the sides: 2400 by 1080 for
    // 16:9 gives 1.25, so a width of 0.8 starting at 0.1. Below 1 they lie above and below: 1024
    // by 768 gives 0.75, so a height of 0.75 starting at 0.125.
    float r = ScreenAspect() / m_TargetAspectRatio;
    camera->viewport = r >= 1 ? Rect{(1 - 1 / r) / 2, 0, 1 / r, 1} : Rect{0, (1 - r) / 2, 1, r};
    // Noted only once a camera was found, so an object that gets its camera later is still fitted
    // in a following frame.
    m_Width = Window::width();
    m_Height = Window::height();
}

void ZoParallaxController::Visit(Fields& v) {
    v("backgrounds", backgrounds);
    v("minZ", minZ);
    v("maxZ", maxZ);
    v("scaleAtMinZ", parallaxScaleAtMinZ);
    v("scaleAtMaxZ", parallaxScaleAtMaxZ);
    v("linearity", linearityFactor);
    v("smoothing", smoothing);
    v("maxDistance", maxDistance);
}
// The depth becomes a share of the range, bent by the exponent: with 0 to 10, a depth of 5 gives
// 0.5, and with a linearity of 2 it gives 0.25. Clamping comes before the power, because a
// negative base with a broken exponent has no real result.
float ZoParallaxController::EvaluateParallaxScale(float i_Z) const {
    return Lerp(parallaxScaleAtMinZ, parallaxScaleAtMaxZ,
                std::pow(Clamp01((i_Z - minZ) / (maxZ - minZ)), linearityFactor));
}
// Noting the position here keeps the first update from seeing the whole way from the origin as a
// movement. Without a main camera at this moment the component stays idle.
void ZoParallaxController::OnStart() {
    if (Camera* main = Camera::main()) {
        m_CameraTransform = &main->transform();
        m_PreviousCameraPosition = main->transform().position();
    }
}
void ZoParallaxController::OnUpdate() {
    if (!m_CameraTransform) return;
    Vector3 camera = m_CameraTransform->position();
    // Old minus new, so backgrounds go against the camera: 2 to the right at a scale of 0.5 asks
    // for 1 to the left.
    float dx = m_PreviousCameraPosition.x - camera.x;
    for (const auto& background : backgrounds) {
        if (!background || std::abs(camera.x - background->position().x) >= maxDistance) continue;
        Vector3 place = background->position(), wanted = place + Vector3(dx * EvaluateParallaxScale(place.z), 0, 0);
        // With smoothing, a frame covers only a share of the way, 8 / 60 or 13 percent at 60
        // frames a second. At 0 or below, the step is taken whole.
        background->SetPosition(smoothing > 0 ? Lerp(place, wanted, smoothing * Clock::deltaTime) : wanted);
    }
    // Set after the loop, so all backgrounds are moved by the same dx.
    m_PreviousCameraPosition = camera;
}

void ZoSmoothMouseLook::Visit(Fields& v) {
    v("target", m_Target);
    v("sensitivityY", m_SensitivityY);
    v("sensitivityX", m_SensitivityX);
    v("minimumY", m_MinimumY);
    v("maximumY", m_MaximumY);
    v("minimumX", m_MinimumX);
    v("maximumX", m_MaximumX);
    v("random", m_RandomMovement);
}
// The remainder keeps its sign: 370 becomes 10 and -370 becomes -10. Limits of -360 and 360
// therefore never stop the turning, while narrower ones do.
float ZoSmoothMouseLook::ClampAngle(float i_Angle, float i_Min, float i_Max) {
    return Clamp(std::fmod(i_Angle, 360.f), i_Min, i_Max);
}
void ZoSmoothMouseLook::OnStart() {
    if (!m_Target) m_Target = &transform();
    // The angles gathered later are applied to this rotation and not to the current one, so
    // rounding does not pile up in the target.
    m_OriginalRotation = m_Target->localRotation();
    Random& dice = Random::Shared();
    m_RandomYFactor = dice.Range(-10.f, 10.f);
    m_RandomXFactor = dice.Range(-10.f, 10.f);
    m_RandomYShift = dice.Range(-c_Pi, c_Pi);
    m_RandomXShift = dice.Range(-c_Pi, c_Pi);
}
void ZoSmoothMouseLook::OnUpdate() {
    float t = float(Clock::time);
    Vector2 move = Input::mouseDelta() * 0.05f;
    // The sway takes the place of the mouse, not of the angles: a sine between -1 and 1 is added
    // to them as a step and is subject to the same sensitivity and limits.
    if (m_RandomMovement)
        move = {std::sin(m_RandomXFactor * t + m_RandomXShift), std::sin(m_RandomYFactor * t + m_RandomYShift)};
    m_RotationY = ClampAngle(m_RotationY + move.y * m_SensitivityY, m_MinimumY, m_MaximumY);
    m_RotationX = ClampAngle(m_RotationX + move.x * m_SensitivityX, m_MinimumX, m_MaximumX);
    // The order matters: yaw goes about the original up axis and pitch about the axis already
    // turned by it, so looking around does not tilt the head sideways.
    if (m_Target)
        m_Target->SetLocalRotation(m_OriginalRotation * Quaternion::AngleAxis(m_RotationX, Vector3::Up()) *
                                   Quaternion::AngleAxis(m_RotationY, {-1, 0, 0}));
}

// o_Bounds is emptied first, so after false it holds nothing from an earlier call. A null camera
// is allowed and gives false. The box is flat, with 0 along z, and lies at the depth of the
// camera.
bool ZoCameraFunctionLibrary::GetOrtographicBounds(const Camera* i_Camera, Bounds& o_Bounds) {
    o_Bounds = {};
    if (!i_Camera || !i_Camera->bOrthographic) return false;
    o_Bounds = {i_Camera->transform().position(),
                {i_Camera->orthographicSize * ScreenAspect(), i_Camera->orthographicSize, 0}};
    return true;
}

} // namespace framework

template struct engine::Class<framework::ZoSimpleTransformFollower>;
template struct engine::Class<framework::RigidbodyTransformFollower>;
template struct engine::Class<framework::ZoCameraBoundsComponent>;
template struct engine::Class<framework::ZoFixedAspectRatio>;
template struct engine::Class<framework::ZoParallaxController>;
template struct engine::Class<framework::ZoSmoothMouseLook>;
