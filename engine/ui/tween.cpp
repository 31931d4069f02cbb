/*
 * Moves a factor between 0 and 1 in unscaled time, bends it by a curve and hands it to Apply,
 * where each kind of tween sets its own property. The static Begin functions take the present
 * state as the start, then call the shared Begin. The enabled state is the running state: Play
 * switches the component on, and Finish switches it off.
 */
#include "engine/ui/tween.h"

#include "engine/objects/fields.h"
#include "engine/ui/box.h"

namespace engine {

void Tween::Visit(Fields& v) {
    v("duration", duration);
    v("delay", delay);
    v("curve", curve);
    v("style", style);
    v("playOnEnable", bPlayOnEnable);
}
void Tween::OnEnabled() {
    // Once played, enabling goes on from the present factor instead of starting over.
    if (s_bQuiet || m_bPlayed) return;
    if (!bPlayOnEnable) return SetEnabled(false);
    ResetToBeginning();
    m_bPlayed = true;
}

void Tween::Play(bool i_bForward) {
    m_bForward = i_bForward;
    // Must be set before enabling, or OnEnabled would reset the tween or switch it off again. The
    // factor is kept, so a change of direction half way starts from there.
    m_bPlayed = true;
    SetEnabled(true);
}
void Tween::ResetToBeginning() {
    m_Factor = m_bForward ? 0 : 1;
    m_Waited = 0;
    Sample(m_Factor);
}
void Tween::Finish() {
    m_Factor = m_bForward ? 1 : 0;
    Sample(m_Factor, true);
    // Disabled before the event, so that a listener can play it again without being switched off
    // afterwards.
    SetEnabled(false);
    onFinished.Raise();
}
void Tween::Begin() {
    m_bForward = true;
    ResetToBeginning();
    // Without a duration the end is applied at once: the delay is skipped and onFinished is not
    // raised.
    if (duration > 0) return PlayForward();
    m_bPlayed = true;
    Sample(1, true);
    SetEnabled(false);
}
void Tween::Sample(float i_Factor, bool i_bFinished) {
    m_Factor = i_Factor;
    float f = Clamp01(i_Factor);
    // Without a curve it eases in and out: 0.25 gives 0.0625 * 2.5 = 0.156.
    Apply(curve.IsEmpty() ? f * f * (3 - 2 * f) : curve.Evaluate(f), i_bFinished);
}

void Tween::OnUpdate() {
    float dt = Clock::unscaledDeltaTime;
    if (m_Waited < delay) {
        m_Waited += dt;
        if (m_Waited < delay) return;
        // Only the time beyond the delay counts: 0.09 s waited plus a frame of 0.03 s, with a
        // delay of 0.1 s, leaves 0.02 s.
        dt = m_Waited - delay;
    }
    float next = m_Factor + (duration > 0 ? dt / duration : 1) * (m_bForward ? 1.f : -1.f);
    if (next > 0 && next < 1) return Sample(next);
    if (style == TweenStyle::Once) return Finish();
    // Keeps the overshoot: 1.2 goes on at 0.2, and backwards -0.2 at 0.8.
    if (style == TweenStyle::Loop) return Sample(next - std::floor(next));
    m_bForward = !m_bForward;
    // Reflected at the end it passed: 1.2 becomes 0.8, and -0.2 becomes 0.2. The limits keep a
    // very long frame within 0 to 1.
    Sample(next >= 1 ? 2 - std::min(next, 2.f) : std::min(-next, 1.f));
}

void FadeTween::Visit(Fields& v) {
    Tween::Visit(v);
    v("from", from);
    v("to", to);
}
void FadeTween::Apply(float i_Value, bool) {
    if (auto* box = GetComponent<Box>()) box->SetAlpha(LerpUnclamped(from, to, i_Value));
}
FadeTween* FadeTween::Begin(SceneObject& i_Object, float i_Duration, float i_To) {
    auto* tween = Prepare<FadeTween>(i_Object, i_Duration);
    auto* box = i_Object.GetComponent<Box>();
    tween->from = box ? box->alpha() : 1;
    tween->to = i_To;
    // Qualified because the static Begin hides the inherited one. It applies the start value at
    // once, so from and to must be set by now.
    tween->Tween::Begin();
    return tween;
}

void MoveTween::Visit(Fields& v) {
    Tween::Visit(v);
    v("from", from);
    v("to", to);
    v("world", bWorld);
}
void MoveTween::Apply(float i_Value, bool) {
    Vector3 at = LerpUnclamped(from, to, i_Value), now = transform().localPosition();
    auto* box = GetComponent<Box>();
    if (bWorld)
        transform().SetPosition(at);
    else if (box && box->IsAnchored())
        box->Move(at.x - now.x, at.y - now.y); // its anchors go along
    else
        transform().SetLocalPosition(at);
}
MoveTween* MoveTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To, bool i_bWorld) {
    auto* tween = Prepare<MoveTween>(i_Object, i_Duration);
    tween->bWorld = i_bWorld;
    tween->from = i_bWorld ? i_Object.transform().position() : i_Object.transform().localPosition();
    tween->to = i_To;
    tween->Tween::Begin();
    return tween;
}

void ScaleTween::Visit(Fields& v) {
    Tween::Visit(v);
    v("from", from);
    v("to", to);
}
void ScaleTween::Apply(float i_Value, bool) {
    transform().SetLocalScale(LerpUnclamped(from, to, i_Value));
}
ScaleTween* ScaleTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To) {
    auto* tween = Prepare<ScaleTween>(i_Object, i_Duration);
    tween->from = i_Object.transform().localScale();
    tween->to = i_To;
    tween->Tween::Begin();
    return tween;
}

void TurnTween::Visit(Fields& v) {
    Tween::Visit(v);
    v("from", from);
    v("to", to);
}
void TurnTween::Apply(float i_Value, bool) {
    // Each angle is blended by itself, so 0 to 360 makes a full turn, where blending rotations
    // would stand still.
    transform().SetLocalRotation(Quaternion::Euler(LerpUnclamped(from, to, i_Value)));
}
TurnTween* TurnTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To) {
    auto* tween = Prepare<TurnTween>(i_Object, i_Duration);
    tween->from = i_Object.transform().localRotation().euler();
    tween->to = i_To;
    tween->Tween::Begin();
    return tween;
}

} // namespace engine

template struct engine::Class<engine::FadeTween>;
template struct engine::Class<engine::MoveTween>;
template struct engine::Class<engine::ScaleTween>;
template struct engine::Class<engine::TurnTween>;
