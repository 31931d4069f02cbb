#include "engine/ui/tween.h"

#include "engine/objects/fields.h"
#include "engine/ui/box.h"

namespace engine {

void Tween::Visit(Fields& v) {
    v("duration", duration), v("delay", delay), v("curve", curve), v("style", style), v("playOnEnable", bPlayOnEnable);
}
void Tween::OnEnabled() {
    if (bPlayOnEnable) ResetToBeginning(), PlayForward();
}

void Tween::Play(bool i_bForward) {
    m_bForward = i_bForward;
    m_bPlaying = true;
    if (!enabled()) SetEnabled(true);
}
void Tween::ResetToBeginning() {
    m_Factor = m_bForward ? 0 : 1;
    m_Waited = 0;
    Sample(m_Factor);
}
void Tween::Finish() {
    m_Factor = m_bForward ? 1 : 0;
    m_bPlaying = false;
    Sample(m_Factor, true);
    onFinished.Raise();
}
void Tween::Sample(float i_Factor, bool i_bFinished) {
    m_Factor = i_Factor;
    float f = Clamp01(i_Factor);
    Apply(curve.IsEmpty() ? f * f * (3 - 2 * f) : curve.Evaluate(f), i_bFinished);
}

void Tween::OnUpdate() {
    if (!m_bPlaying) return;
    float dt = Clock::unscaledDeltaTime;
    if (m_Waited < delay) {
        m_Waited += dt;
        if (m_Waited < delay) return;
        dt = m_Waited - delay;
    }
    float next = m_Factor + (duration > 0 ? dt / duration : 1) * (m_bForward ? 1.f : -1.f);
    if (next >= 0 && next <= 1) return Sample(next);
    if (style == TweenStyle::Once) return Finish();
    if (style == TweenStyle::Loop) return Sample(next - std::floor(next));
    m_bForward = !m_bForward;
    Sample(next > 1 ? 2 - std::min(next, 2.f) : std::min(-next, 1.f));
}

void FadeTween::Visit(Fields& v) { Tween::Visit(v), v("from", from), v("to", to); }
void FadeTween::Apply(float i_Value, bool) {
    if (auto* box = GetComponent<Box>()) box->SetAlpha(LerpUnclamped(from, to, i_Value));
}
FadeTween* FadeTween::Begin(SceneObject& i_Object, float i_Duration, float i_To) {
    auto* box = i_Object.GetComponent<Box>();
    float now = box ? box->alpha() : 1;
    if (auto* tween = i_Object.GetComponent<FadeTween>()) tween->from = tween->to = now;
    auto* tween = BeginOn<FadeTween>(i_Object, i_Duration);
    tween->from = now, tween->to = i_To;
    tween->Sample(0);
    return tween;
}

void MoveTween::Visit(Fields& v) { Tween::Visit(v), v("from", from), v("to", to), v("world", bWorld); }
void MoveTween::Apply(float i_Value, bool) {
    Vector3 at = LerpUnclamped(from, to, i_Value);
    bWorld ? transform().SetPosition(at) : transform().SetLocalPosition(at);
}
MoveTween* MoveTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To, bool i_bWorld) {
    Vector3 now = i_bWorld ? i_Object.transform().position() : i_Object.transform().localPosition();
    auto* tween = BeginOn<MoveTween>(i_Object, i_Duration);
    tween->bWorld = i_bWorld, tween->from = now, tween->to = i_To;
    tween->Sample(0);
    return tween;
}

void ScaleTween::Visit(Fields& v) { Tween::Visit(v), v("from", from), v("to", to); }
void ScaleTween::Apply(float i_Value, bool) { transform().SetLocalScale(LerpUnclamped(from, to, i_Value)); }
ScaleTween* ScaleTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To) {
    Vector3 now = i_Object.transform().localScale();
    auto* tween = BeginOn<ScaleTween>(i_Object, i_Duration);
    tween->from = now, tween->to = i_To;
    tween->Sample(0);
    return tween;
}

void TurnTween::Visit(Fields& v) { Tween::Visit(v), v("from", from), v("to", to); }
void TurnTween::Apply(float i_Value, bool) { transform().SetLocalRotation(Quaternion::Euler(LerpUnclamped(from, to, i_Value))); }
TurnTween* TurnTween::Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To) {
    Vector3 now = i_Object.transform().localRotation().euler();
    auto* tween = BeginOn<TurnTween>(i_Object, i_Duration);
    tween->from = now, tween->to = i_To;
    tween->Sample(0);
    return tween;
}

} // namespace engine

template struct engine::Class<engine::FadeTween>;
template struct engine::Class<engine::MoveTween>;
template struct engine::Class<engine::ScaleTween>;
template struct engine::Class<engine::TurnTween>;
