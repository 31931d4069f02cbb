// More things that run from one value to another, and groups of them that run as one: all at once or one after the other.
#pragma once

#include "engine/objects/routine.h"
#include "engine/ui/tween.h"
#include "framework/core/namespace.h"
#include "framework/ui/widgets/graphic_effects.h"
#include "framework/ui/widgets/rect_extension.h"

namespace framework {

// Moves one edge of its widget: the part of the target to which it is tied, or the units more.
class TweenAnchor : public Tween {
public:
    UIRectAnchor side = UIRectAnchor::LeftAnchor;
    bool bRelative = false;
    float from = 0, to = 0;
    static TweenAnchor* Begin(SceneObject& i_Object, float i_Duration, UIRectAnchor i_Side, bool i_bRelative,
                              float i_To);
    float value() const;
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};

enum class ShineValue : int32_t { Center, Width, Intensity, Softness, LineAngle };
ENUM_NAMES(ShineValue)

// Moves the band of a UIGfx_Shine, or changes how it looks.
class TweenShine : public Tween {
public:
    ShineValue what = ShineValue::Center;
    float from = -1, to = 1;
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};

// Changes nothing, and only takes its time.
class TweenDummy : public Tween {
protected:
    void Apply(float, bool) override {}
};

// Lets several tweens keep step with one, however long they last by themselves.
class TweenSynchronizer : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

private:
    Ref<Tween> m_ReferenceTweener; // mostly a TweenDummy
    std::vector<Ref<Tween>> m_Tweeners;
};

// Plays its tween each time its object is shown.
class TweenAutoPlayer : public Component {
public:
    void PlayTweeners(bool i_bReset);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { PlayTweeners(true); }

private:
    std::vector<Ref<SceneObject>> m_Objects; // every tween on them
    std::vector<Ref<Tween>> m_Tweeners;
};

class TweenComplex : public Component {
public:
    int tweenCount() const { return int(m_Tweeners.size()); }
    Tween* GetTweener(int i_Index) const {
        return i_Index >= 0 && i_Index < tweenCount() ? m_Tweeners[size_t(i_Index)].get() : nullptr;
    }
    bool IsRunning() const { return m_bRunning; }
    void Play(); // from the beginning; ignored while it runs
    void Stop(); // without a word
    void ResetToBeginning();
    void ResetAndPlay() {
        ResetToBeginning();
        Play();
    }
    void ResetAllTweeners();
    auto& onFinishedEvent() { return m_OnFinishedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override {
        if (m_bPlayOnEnable) Play();
    }
    void OnDisabled() override { Stop(); }
    virtual Routine MainRoutine() = 0;
    Routine PlayOne(Ref<Tween> i_Tween); // until it has finished, or nobody sees it any more

private:
    struct Hearing : Tracked { // ends with the routine that holds it, however that ends
        bool bFinished = false;
    };
    Routine Run();
    std::vector<Ref<Tween>> m_Tweeners;
    bool m_bPlayOnEnable = false; // each time it is shown
    bool m_bRunning = false;
    RoutineHandle m_AnimationRoutine;
    Event<> m_OnFinishedEvent;
};

class TweenParallel : public TweenComplex {
protected:
    Routine MainRoutine() override;
};

class TweenSequence : public TweenComplex {
public:
    auto& onLoopCycleCompletedEvent() { return m_OnLoopCycleCompletedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    Routine MainRoutine() override;

private:
    bool m_bLoop = false; // then it runs until it is stopped
    Event<> m_OnLoopCycleCompletedEvent;
};

} // namespace framework
