/*
 * Moves widgets frame by frame, by the lean of the device or the mouse, by the clock, or by the
 * places of other objects. The parallax effect turns its input into a shift between -1 and 1 on
 * each axis and lets its layers glide after it, each with a velocity of its own. UVMovement keeps
 * the rectangle it finds when enabled and puts it back when disabled. The arrow and the line work
 * out their pose afresh each time and keep no state.
 */
#include "framework/ui/widgets/moving_widgets.h"

#include "engine/input/input.h"
#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "framework/core/scene_helpers.h"
#include "framework/core/vector_libraries.h"

namespace framework {

// --- layers ---

void UIParallaxLayer::Visit(Fields& v) {
    v("name", m_Name);
    v("target", m_Target);
    v("distance", m_Distance);
}
void UIParallaxEffect::Visit(Fields& v) {
    v("layers", m_Layers);
    v("movement", m_Movement);
    v("speed", m_Speed);
    v("pitchOffset", m_PitchOffset);
    v("pitchRange", m_PitchRange);
    v("yawOffset", m_YawOffset);
    v("yawRange", m_YawRange);
    v("sensitivity", m_Sensitivity);
}
Vector2 UIParallaxEffect::ReadInput() const {
    const Vector3 pull = Input::acceleration();
    // A device lying flat would also give exactly (0, 0, -1), so the mouse steps in only when the
    // input device is the keys as well.
    if (pull == Vector3(0, 0, -1) && Input::device() == InputDevice::Keys) { // nothing here can be leaned
        const Vector2 mouse = Input::mousePosition();
        // The middle of the window gives 0 and its edges give -1 and 1: with a width of 1920, x =
        // 1440 gives 0.5.
        return {Clamp(2 * mouse.x / float(Window::width()) - 1, -1, 1),
                Clamp(2 * mouse.y / float(Window::height()) - 1, -1, 1)};
    }
    const float sensitivity = Clamp01(m_Sensitivity);
    auto part = [&](float i_Angle, const Vector2& i_Range) {
        // With {30, 60} and sensitivity 0.5 the range is 45 degrees, so an angle of 9 gives 0.2. A
        // range of 0 turns the axis off instead of dividing by it.
        const float range = Lerp(i_Range.y, i_Range.x, sensitivity);
        return range != 0 ? Clamp(i_Angle / range, -1, 1) : 0;
    };
    return {-part(pull.x * -90 - m_YawOffset, m_YawRange),
            part(std::atan2(pull.y, -pull.z) * c_RadToDeg - m_PitchOffset, m_PitchRange)};
}
void UIParallaxEffect::OnUpdate() {
    constexpr float c_Frame = 1 / 60.f; // the speed is meant for frames of that length, and is the same with others
    m_Input = ReadInput();
    m_Delta = {m_Movement.x * m_Input.x, m_Movement.y * m_Input.y};
    for (UIParallaxLayer& layer : m_Layers) {
        if (!layer.m_Target) continue;
        // With movement 40, input 1 and distance 0.6 the goal is -16. Its z is 0, so the layer's
        // local z is drawn to 0 as well.
        const Vector3 goal = Vector3(-m_Delta.x, -m_Delta.y, 0) * (1 - layer.m_Distance);
        const Vector3 now = layer.m_Target->localPosition();
        // The smoothing time is a frame divided by the speed: 0.1 gives a sixth of a second, and
        // the floor of 0.01 keeps it finite.
        const Vector3 next =
            SmoothDamp(now, goal, layer.m_Velocity, c_Frame / std::max(m_Speed, 0.01f), Clock::unscaledDeltaTime);
        layer.m_Target->SetLocalPosition(next);
    }
}

// --- a picture that drifts ---

void UVMovement::Visit(Fields& v) {
    v("offsetScaleX", m_OffsetScaleX);
    v("timeScaleX", m_TimeScaleX);
    v("offsetScaleY", m_OffsetScaleY);
    v("timeScaleY", m_TimeScaleY);
}
void UVMovement::OnEnabled() {
    m_Image = GetComponent<TextureImage>();
    if (m_Image) m_Authored = m_Image->uv;
}
void UVMovement::OnDisabled() {
    // Without this the next OnEnabled would take a shifted rectangle for the authored one.
    Shift({});
}
void UVMovement::OnUpdate() {
    const float time = float(Clock::unscaledTime);
    Shift({std::sin(m_TimeScaleX * time) * m_OffsetScaleX, std::cos(m_TimeScaleY * time) * m_OffsetScaleY});
}
void UVMovement::Shift(const Vector2& i_Offset) {
    if (!m_Image) return;
    // Both corners get the same offset, so the picture slides without being stretched.
    m_Image->uv = m_Authored + Vector4(i_Offset.x, i_Offset.y, i_Offset.x, i_Offset.y);
    m_Image->MarkChanged();
}

// --- an arrow ---

void UILookOrigin::Visit(Fields& v) {
    v("origin", m_Origin);
}
void UILookOrigin::OnLateUpdate() {
    const Vector2 away = transform().position().xy() - ZoTransformFunctionLibrary::GetPositionXY(m_Origin.get());
    transform().SetLocalRotation(Quaternion::Euler(0, 0, ZoVector2FunctionLibrary::GetAngle(away)));
}

void UILine::Visit(Fields& v) {
    v("from", m_From);
    v("to", m_To);
}
void UILine::Draw() {
    const Vector3 own = transform().localPosition();
    // Without a start object the line begins where it stands; its own z is kept in both cases.
    const Vector2 start = m_From ? m_From->localPosition().xy() : own.xy();
    transform().SetLocalPosition({start.x, start.y, own.z});
    Visual* widget = GetComponent<Visual>();
    if (!m_To || !widget) return;
    const Vector2 way = m_To->localPosition().xy() - start;
    const float length = way.magnitude();
    // Two ends in one place have no direction, so the angle is then 0. Otherwise a way of (30, 40)
    // gives a height of 50.
    const float angle = length > 0.00001f ? ZoVector2FunctionLibrary::GetAngle(way) : 0;
    transform().SetLocalRotation(Quaternion::Euler(0, 0, angle));
    widget->SetHeight(RoundToInt(length));
}

} // namespace framework

template struct engine::Class<framework::UIParallaxEffect>;
template struct engine::Class<framework::UVMovement>;
template struct engine::Class<framework::UILookOrigin>;
template struct engine::Class<framework::UILine>;
