/*
 * Runs two effects that report their end through an event. The flight turns elapsed time into a
 * progress from 0 to 1 at each update, and Apply maps that onto position, rotation, size and
 * alpha. The sparks have no timer and are asked at each late update whether any still play. In
 * both a running flag guards start and stop: a start while running or a stop while idle does
 * nothing and raises no event.
 */
#include "framework/ui/widgets/flying_sprite.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"

#include <algorithm>

namespace framework {

void UIElement_SpriteAnimator::Visit(Fields& v) {
    v("root", m_DynamicSpriteWidgetRoot);
    v("sprite", m_DynamicSprite);
}
void UIElement_SpriteAnimator::OnCreated() {
    if (m_DynamicSpriteWidgetRoot) m_DynamicSpriteWidgetRoot->SetActive(false);
}
void UIElement_SpriteAnimator::SetSprite(DynamicSprite i_Sprite) {
    if (m_DynamicSprite) m_DynamicSprite->Set(std::move(i_Sprite));
}
void UIElement_SpriteAnimator::SetDefaultImage(Sprite* i_DefaultImage) {
    if (m_DynamicSprite) m_DynamicSprite->SetDefaultImage(i_DefaultImage);
}
void UIElement_SpriteAnimator::StartAnimation() {
    if (m_bAnimate) return;
    if (!IsActiveAndEnabled()) return m_OnAnimationCompleted.Raise(); // nobody would see it, and nothing would end it
    m_bAnimate = true;
    m_Timer = 0;
    if (m_DynamicSpriteWidgetRoot) m_DynamicSpriteWidgetRoot->SetActive(true);
    // Puts the picture at its start at once. Otherwise it could be seen where the last flight left
    // it until the next update.
    Apply(0);
}
void UIElement_SpriteAnimator::StopAnimation() {
    if (!m_bAnimate) return;
    // Lowered before the event is raised, so a listener may start the next flight from it. A
    // further stop on the way returns at the check above.
    m_bAnimate = false;
    if (m_DynamicSpriteWidgetRoot) m_DynamicSpriteWidgetRoot->SetActive(false);
    m_OnAnimationCompleted.Raise();
}
void UIElement_SpriteAnimator::OnUpdate() {
    if (!m_bAnimate) return;
    m_Timer += Clock::deltaTime;
    // With a time of 1 s, a timer of 0.25 gives 0.25, and 1.2 is cut to 1. The end is therefore
    // applied exactly before the flight stops. A time of 0 goes straight to 1 and avoids dividing
    // by zero.
    Apply(animationData.animationTime > 0 ? Clamp01(m_Timer / animationData.animationTime) : 1);
    if (m_Timer > animationData.animationTime) StopAnimation();
}
static float Along(const Curve& i_Curve, float i_Progress) {
    return i_Curve.IsEmpty() ? i_Progress : i_Curve.Evaluate(i_Progress);
}
void UIElement_SpriteAnimator::Apply(float i_Progress) {
    if (!m_DynamicSprite) return;
    const AnimationData& a = animationData;
    if (a.bAnimateTransform) {
        const float c = Along(a.transformAnimationCurve, i_Progress);
        // The ends are read anew at each step, so the flight follows them if they move meanwhile.
        const Vector3 from = a.fromTransform ? a.fromTransform->position() : Vector3();
        const Vector3 to = a.toTransform ? a.toTransform->position() : Vector3();
        const Quaternion fromTurn = a.fromTransform ? a.fromTransform->rotation() : Quaternion();
        const Quaternion toTurn = a.toTransform ? a.toTransform->rotation() : Quaternion();
        // The curve's value is not clamped here. On the straight line from 0 to 100, a value of
        // 1.1 gives 110, past the target.
        m_DynamicSprite->transform().SetPosition(a.way ? a.way->cubicBezier().GetValue(c) : from + (to - from) * c);
        m_DynamicSprite->transform().SetRotation(Lerp(fromTurn, toTurn, c));
    }
    // The visual beside the dynamic sprite is preferred, and its image is used only when there is
    // none.
    Visual* widget = m_DynamicSprite->uiWidget() ? m_DynamicSprite->uiWidget() : m_DynamicSprite->uiSpriteWidget();
    if (!widget) return;
    if (a.bAnimateSize) {
        const float c = Along(a.sizeAnimationCurve, i_Progress);
        auto between = [c](float i_From, float i_To) {
            // From 0 to 100 at half way, the start is raised to 2, which gives 2 + 98 * 0.5 = 51.
            // Fractions are cut off.
            const float from = std::max(2.f, i_From), to = std::max(2.f, i_To); // nothing is drawn smaller
            return int(from + (to - from) * c);
        };
        widget->SetSize(between(a.fromSize.x, a.toSize.x), between(a.fromSize.y, a.toSize.y));
    }
    if (a.bAnimateAlpha)
        widget->SetAlpha(Clamp01(a.fromAlpha + (a.toAlpha - a.fromAlpha) * Along(a.alphaAnimationCurve, i_Progress)));
    // Comes after position and size are written, so that it works with the values of this step.
    UpdateHierarchyAnchors(m_DynamicSpriteWidgetRoot ? &m_DynamicSpriteWidgetRoot->transform() : &widget->transform(),
                           false);
}

// --- sparks ---

void UIElement_ParticlesEffect::Visit(Fields& v) {
    v("particles", m_Particles);
}
void UIElement_ParticlesEffect::OnTemplateSetup() {
    Component::OnTemplateSetup();
    // A list filled by hand is left alone. The search below is only for an empty one.
    if (!m_Particles.empty()) return;
    for (Sparks* sparks : GetComponentsInChildren<Sparks>(true)) m_Particles.emplace_back(sparks);
}
void UIElement_ParticlesEffect::Play() {
    if (m_bIsPlaying) return;
    // No late update would notice the end while this is off, so the end is reported at once.
    if (!IsActiveAndEnabled()) return m_OnCompletedEvent.Raise();
    m_bIsPlaying = true;
    for (const auto& sparks : m_Particles)
        if (sparks) sparks->Play();
}
void UIElement_ParticlesEffect::Stop() {
    if (!m_bIsPlaying) return;
    m_bIsPlaying = false;
    for (const auto& sparks : m_Particles)
        if (sparks) sparks->StopAndClear();
    m_OnCompletedEvent.Raise();
}
void UIElement_ParticlesEffect::OnLateUpdate() {
    if (!m_bIsPlaying) return;
    // An empty list, or one whose references are all gone, counts as finished. The effect then
    // ends at the next late update and still raises its event.
    const bool bAnyLeft = std::any_of(m_Particles.begin(), m_Particles.end(),
                                      [](const auto& i_Sparks) { return i_Sparks && i_Sparks->IsPlaying(); });
    if (!bAnyLeft) Stop();
}

} // namespace framework

template struct engine::Class<framework::UIElement_SpriteAnimator>;
template struct engine::Class<framework::UIElement_ParticlesEffect>;
