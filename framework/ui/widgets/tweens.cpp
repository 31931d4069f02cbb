/*
 * Tweens for the edge of a widget and for the band of a shine, and components that drive several
 * tweens together. A tween's Apply gets a factor and turns it into a value between from and to. A
 * group goes from Play to Run, which waits for MainRoutine; that plays the tweens through PlayOne,
 * and only when it has ended is the finished event raised. TweenSynchronizer does without routines
 * and samples its tweens by hand at the factor of its reference.
 */
#include "framework/ui/widgets/tweens.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"

namespace framework {

ENUM_NAMES(UIRectAnchor, {UIRectAnchor::LeftAnchor, "Left"}, {UIRectAnchor::RightAnchor, "Right"},
           {UIRectAnchor::BottomAnchor, "Bottom"}, {UIRectAnchor::TopAnchor, "Top"})

void TweenAnchor::Visit(Fields& v) {
    Tween::Visit(v);
    v("side", side);
    v("relative", bRelative);
    v("from", from);
    v("to", to);
}
// Reads where the edge is now; 0 without a Box. The array is indexed by side, so its order has to
// follow that of UIRectAnchor.
float TweenAnchor::value() const {
    auto* box = GetComponent<Box>();
    if (!box) return 0;
    const Anchor* anchors[] = {&box->leftAnchor, &box->rightAnchor, &box->bottomAnchor, &box->topAnchor};
    return bRelative ? anchors[size_t(side)]->relative : float(anchors[size_t(side)]->absolute);
}
void TweenAnchor::Apply(float i_Value, bool) {
    auto* box = GetComponent<Box>();
    // Unclamped, so a curve may overshoot: from 10 to 20, a factor of 1.2 gives 22.
    float value = LerpUnclamped(from, to, i_Value);
    if (bRelative)
        UIRectExtension::SetUIAnchorRelative(box, side, value, true);
    else
        UIRectExtension::SetUIAnchorAbsolute(box, side, int(RoundHalfEven(value)), true);
}
TweenAnchor* TweenAnchor::Begin(SceneObject& i_Object, float i_Duration, UIRectAnchor i_Side, bool i_bRelative,
                                float i_To) {
    auto* tween = Prepare<TweenAnchor>(i_Object, i_Duration);
    tween->side = i_Side;
    tween->bRelative = i_bRelative;
    // value() reads side and bRelative, so both must be set before. Starting from the present
    // value keeps the edge from jumping.
    tween->from = tween->value();
    tween->to = i_To;
    // Qualified, because the static Begin of this class hides the one of Tween.
    tween->Tween::Begin();
    return tween;
}

void TweenShine::Visit(Fields& v) {
    Tween::Visit(v);
    v("what", what);
    v("from", from);
    v("to", to);
}
void TweenShine::Apply(float i_Value, bool) {
    // Indexed by ShineValue: a new value there needs its setter at the same place here.
    constexpr void (UIGfx_Shine::*c_Set[])(float) = {&UIGfx_Shine::SetCenter, &UIGfx_Shine::SetWidth,
                                                     &UIGfx_Shine::SetIntensity, &UIGfx_Shine::SetSoftness,
                                                     &UIGfx_Shine::SetLineAngle};
    if (auto* shine = GetComponent<UIGfx_Shine>()) (shine->*c_Set[int(what)])(LerpUnclamped(from, to, i_Value));
}

void TweenSynchronizer::Visit(Fields& v) {
    v("reference", m_ReferenceTweener);
    v("tweens", m_Tweeners);
}
// The tweens must not run by themselves, as OnLateUpdate alone sets their progress from here on.
void TweenSynchronizer::OnCreated() {
    for (const auto& tween : m_Tweeners)
        if (tween) {
            tween->ResetToBeginning();
            tween->SetEnabled(false);
        }
}
void TweenSynchronizer::OnEnabled() {
    if (!m_ReferenceTweener) return;
    m_ReferenceTweener->ResetToBeginning();
    m_ReferenceTweener->PlayForward();
}
void TweenSynchronizer::OnDisabled() {
    if (m_ReferenceTweener) m_ReferenceTweener->SetEnabled(false);
}
void TweenSynchronizer::OnLateUpdate() {
    // Without a reference the tweens are held at their beginning. At a factor of 0.5 each one
    // stands at 0.5, whatever its own duration.
    const float factor = m_ReferenceTweener ? Clamp01(m_ReferenceTweener->factor()) : 0;
    for (const auto& tween : m_Tweeners)
        if (tween) tween->Sample(factor);
}

void TweenAutoPlayer::Visit(Fields& v) {
    v("objects", m_Objects);
    v("tweens", m_Tweeners);
}
// Without i_bReset a tween goes on from where it stands. One that is listed and also sits on a
// listed object is handled twice.
void TweenAutoPlayer::PlayTweeners(bool i_bReset) {
    auto play = [&](Tween* i_Tween) {
        if (!i_Tween) return;
        if (i_bReset) i_Tween->ResetToBeginning();
        i_Tween->PlayForward();
    };
    for (const auto& object : m_Objects)
        if (object)
            for (Tween* tween : object->GetComponents<Tween>()) play(tween);
    for (const auto& tween : m_Tweeners) play(tween.get());
}

// --- groups ---

void TweenComplex::Visit(Fields& v) {
    v("tweens", m_Tweeners);
    v("playOnEnable", m_bPlayOnEnable);
}
void TweenComplex::ResetAllTweeners() {
    for (const auto& tween : m_Tweeners)
        if (tween) tween->ResetToBeginning();
}
void TweenComplex::Play() {
    if (m_bRunning || !IsActiveAndEnabled()) return;
    ResetAllTweeners();
    // Set before the start, since Run clears it at its end; set afterwards, it could cover up a
    // run that was over at once.
    m_bRunning = true;
    StartRoutine(Run(), m_AnimationRoutine);
}
// Ends the routine before Run can raise the finished event. The tweens themselves get no call
// here.
void TweenComplex::Stop() {
    if (std::exchange(m_bRunning, false)) m_AnimationRoutine.Stop();
}
void TweenComplex::ResetToBeginning() {
    Stop();
    ResetAllTweeners();
}
Routine TweenComplex::Run() {
    if (m_bPlayOnEnable) co_await NextFrame{}; // what lies below is shown in the same moment, but later
    co_await MainRoutine();
    // Cleared before the event, so that IsRunning() is already false for the listeners and Play()
    // is not ignored.
    m_bRunning = false;
    m_OnFinishedEvent.Raise();
}
// The Ref is taken by value because the routine outlives the call that made it.
Routine TweenComplex::PlayOne(Ref<Tween> i_Tween) {
    if (!i_Tween) co_return;
    Hearing hearing;
    // Listens before the tween starts, so that one which finishes at once is heard too.
    i_Tween->onFinished.Add(Callback<>(&hearing, [&hearing] { hearing.bFinished = true; }));
    i_Tween->PlayForward();
    while (i_Tween && !hearing.bFinished && i_Tween->IsActiveAndEnabled()) co_await NextFrame{};
}

Routine TweenParallel::MainRoutine() {
    std::vector<std::unique_ptr<Routine>> all;
    for (int i = 0; i < tweenCount(); ++i) {
        all.push_back(std::make_unique<Routine>(PlayOne(GetTweener(i))));
        // The first step starts the tween, so all of them start in the same frame.
        all.back()->Step();
    }
    while (true) {
        bool bAll = true;
        // With &= every routine is stepped in each frame; a short-circuiting && would hold up
        // those behind the first unfinished one. Finished ones are stepped again and have to go on
        // answering true. An empty group ends at once.
        for (auto& one : all) bAll &= one->Step();
        if (bAll) co_return;
        co_await NextFrame{};
    }
}

void TweenSequence::Visit(Fields& v) {
    TweenComplex::Visit(v);
    v("loop", m_bLoop);
}
Routine TweenSequence::MainRoutine() {
    do {
        for (int i = 0; i < tweenCount(); ++i) co_await PlayOne(GetTweener(i));
        // Leaves before the reset, so the tweens keep their final values. A looping sequence never
        // gets here, and so never raises the finished event.
        if (!m_bLoop) co_return;
        ResetAllTweeners();
        m_OnLoopCycleCompletedEvent.Raise();
        co_await NextFrame{}; // one without any length must not hold up the frame
    } while (true);
}

} // namespace framework

// TweenComplex has no line here: its MainRoutine is pure virtual, so only the groups derived from
// it can be created.
template struct engine::Class<framework::TweenSynchronizer>;
template struct engine::Class<framework::TweenAnchor>;
template struct engine::Class<framework::TweenShine>;
template struct engine::Class<framework::TweenDummy>;
template struct engine::Class<framework::TweenAutoPlayer>;
template struct engine::Class<framework::TweenParallel>;
template struct engine::Class<framework::TweenSequence>;
