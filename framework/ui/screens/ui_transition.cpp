/*
 * Runs a screen's show and hide animations, with a fade of its panel as the concrete kind. Show
 * and Hide go through Begin, which keeps the two callbacks and calls OnShow or OnHide; the fade
 * then moves on with each Step until its time is up, and CompleteTransition frees the object for
 * the next one. Init has to come first, since the other public calls do nothing before it.
 */
#include "framework/ui/screens/ui_transition.h"

#include "engine/time/clock.h"
#include "engine/ui/pane.h"
#include "framework/ui/screens/ui_content.h"

namespace framework {

void UITransitionBehavior::Init(UIContent* i_Content) {
    if (m_bInitialized || !i_Content) return;
    OnInit(i_Content);
    m_bInitialized = true;
}
void UITransitionBehavior::SetupAsVisible() {
    if (!m_bInitialized) return;
    // A transition still under way is brought to its end first, so its completion callback is
    // called instead of being lost.
    Skip();
    OnSetupAsVisible();
}
void UITransitionBehavior::SetupAsHidden() {
    if (!m_bInitialized) return;
    Skip();
    OnSetupAsHidden();
}
void UITransitionBehavior::Begin(Running i_Kind, Callback i_Started, Callback i_Completed) {
    // A request that comes while another runs is dropped whole: neither of its callbacks is ever
    // called.
    if (!m_bInitialized || m_Running != Running::Nothing) return;
    m_Running = i_Kind;
    ++m_Number;
    m_Started = std::move(i_Started);
    m_Completed = std::move(i_Completed);
    i_Kind == Running::Show ? OnShow() : OnHide();
}
void UITransitionBehavior::Show(Callback i_Started, Callback i_Completed) {
    Begin(Running::Show, std::move(i_Started), std::move(i_Completed));
}
void UITransitionBehavior::Hide(Callback i_Started, Callback i_Completed) {
    Begin(Running::Hide, std::move(i_Started), std::move(i_Completed));
}
void UITransitionBehavior::Step() {
    if (IsRunning()) OnStep();
}
void UITransitionBehavior::Skip() {
    if (IsRunning()) OnSkip();
}
void UITransitionBehavior::BeforeDestroy() {
    if (m_bInitialized) OnBeforeDestroy();
}
void UITransitionBehavior::OnBeforeDestroy() {
    // Both callbacks are dropped uncalled, so nothing reaches their listeners once the screen goes
    // away.
    m_Running = Running::Nothing;
    m_Started = m_Completed = nullptr;
}

bool UITransitionBehavior::TellStarted() {
    // The listener may skip this transition and begin another at once. IsRunning alone would then
    // say true; the number, gone from 4 to 5, shows that it is a different one.
    int number = m_Number;
    if (Callback started = std::exchange(m_Started, nullptr)) started();
    return IsRunning() && m_Number == number;
}
void UITransitionBehavior::CompleteTransition() {
    // The state is cleared and the callback taken out before the call, so a listener can call Show
    // or Hide from within it and its new callbacks are kept.
    m_Running = Running::Nothing;
    if (Callback completed = std::exchange(m_Completed, nullptr)) completed();
}

std::unique_ptr<UITransitionBehavior> UITransitionBehaviorFactory::CreateTransitionBehaviour(Id i_Id) {
    return i_Id == Id::ScriptAnimation ? std::make_unique<UITransitionScriptAnimationBehavior>() : nullptr;
}

float UITransitionScriptAnimationBehavior::transitionDuration() const {
    return ownerContent() ? ownerContent()->transitionDuration() : 0;
}

void UITransitionScriptAnimationBehavior::OnInit(UIContent* i_Content) {
    UITransitionBehavior::OnInit(i_Content);
    m_RefPanel = i_Content->mainPanel();
}
void UITransitionScriptAnimationBehavior::Aim(bool i_bVisible) {
    // Starting from the alpha the panel has now avoids a jump when it isn't at either end.
    m_StartingAlpha = m_RefPanel ? m_RefPanel->alpha() : i_bVisible ? 0.01f : 1;
    m_TargetAlpha = i_bVisible ? ownerContent()->visibleAlpha() : ownerContent()->hiddenAlpha();
}
void UITransitionScriptAnimationBehavior::OnSetupAsVisible() {
    Aim(true);
    Fade(1);
}
void UITransitionScriptAnimationBehavior::OnSetupAsHidden() {
    Aim(false);
    Fade(1);
}
void UITransitionScriptAnimationBehavior::Start(bool i_bVisible) {
    m_AnimationTime = 0;
    Aim(i_bVisible);
    // A step of zero seconds draws the first value at once, and completes right here when the
    // duration is 0.
    if (TellStarted()) Advance(0);
}
void UITransitionScriptAnimationBehavior::OnStep() {
    Advance(Clock::unscaledDeltaTime);
}

void UITransitionScriptAnimationBehavior::Advance(float i_Seconds) {
    m_AnimationTime += std::max(0.f, i_Seconds);
    float duration = transitionDuration();
    // With a duration of 0.5 and 0.2 seconds gone, the curve is read at 0.4. A duration of 0 reads
    // it at 1, without a division.
    Fade(ownerContent()->animationCurve().Evaluate(duration > 0 ? Clamp01(m_AnimationTime / duration) : 1));
    if (m_AnimationTime >= duration) CompleteTransition();
}
void UITransitionScriptAnimationBehavior::Fade(float i_Part) {
    if (m_RefPanel) m_RefPanel->SetAlpha(Lerp(m_StartingAlpha, m_TargetAlpha, i_Part));
}

} // namespace framework
