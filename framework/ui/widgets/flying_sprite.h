// Two things that say when they are over, once, however they end: also when they are stopped or switched off meanwhile.
// Whoever locks the screen for their time gets it back in any case.
#pragma once

#include "engine/math/curve.h"
#include "engine/ui/sparks.h"
#include "framework/core/cubic_bezier.h"
#include "framework/ui/widgets/dynamic_sprite.h"

namespace framework {

// Flies one picture from a place, size and transparency to others: a won reward to where it is kept.
class UIElement_SpriteAnimator : public Component {
public:
    struct AnimationData { // without a curve: evenly
        bool bAnimateTransform = false;
        Ref<Transform> fromTransform, toTransform; // none: the middle of the world
        Ref<CubicBezierComponent> way;             // in the world, in place of the straight one between them
        Curve transformAnimationCurve = Curve::Linear(0, 0, 1, 1);
        bool bAnimateSize = false;
        Vector2 fromSize{2, 2}, toSize{2, 2}; // units
        Curve sizeAnimationCurve = Curve::Linear(0, 0, 1, 1);
        bool bAnimateAlpha = false;
        float fromAlpha = 1, toAlpha = 1;
        Curve alphaAnimationCurve = Curve::Linear(0, 0, 1, 1);
        float animationTime = 1; // s; 0: at its end at once
    };
    AnimationData animationData; // to be filled before the start

    void SetSprite(DynamicSprite i_Sprite);
    void SetDefaultImage(Sprite* i_DefaultImage);
    void StartAnimation();
    void StopAnimation();
    bool IsAnimating() const { return m_bAnimate; }
    auto& onAnimationCompleted() { return m_OnAnimationCompleted.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override { StopAnimation(); }

private:
    void Apply(float i_Progress);
    Ref<SceneObject> m_DynamicSpriteWidgetRoot; // seen only while it flies
    Ref<UIElement_DynamicSprite> m_DynamicSprite;
    bool m_bAnimate = false;
    float m_Timer = 0;
    Event<> m_OnAnimationCompleted;
};

// Several bursts of sparks as one effect.
class UIElement_ParticlesEffect : public Component {
public:
    void Play();
    void Stop();
    bool bIsPlaying() const { return m_bIsPlaying; }
    auto& onCompletedEvent() { return m_OnCompletedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnTemplateSetup() override;
    void OnLateUpdate() override;
    void OnDisabled() override { Stop(); }

private:
    std::vector<Ref<Sparks>> m_Particles; // none named: all below
    bool m_bIsPlaying = false;
    Event<> m_OnCompletedEvent;
};

} // namespace framework
