/*
 * Moves a widget between named looks. SetState on a switch, called directly or through a
 * controller's layer, picks the animation that fits the two states best and runs a routine that
 * applies every parameter once a frame until the end look is reached. Without a duration, or while
 * the switch is inactive, the end look is applied at once. The current state is already the new
 * one while the blend still runs, and disabling the switch finishes the blend.
 */
#include "framework/ui/widgets/ui_switch.h"

#include "engine/objects/fields.h"

#include <algorithm>

namespace framework {

const UISwitchState& UISwitchState::empty() {
    static const UISwitchState s_Empty;
    return s_Empty;
}

// --- animations ---

void UISwitchAnimation::Visit(Fields& v) {
    v("from", fromState);
    v("to", toState);
    v("duration", duration);
    v("curve", curve);
}

const UISwitchAnimation* UISwitchAnimation::Find(const std::vector<UISwitchAnimation>& i_All,
                                                 const UISwitchState& i_From, const UISwitchState& i_To) {
    // The outer loop goes from the closest fit to the loosest, so a close match late in the list
    // beats a loose one before it; within one step the first in the list wins. With one animation
    // for any states and one from "selected", going from "selected" to "normal" takes the second
    // and the way back takes the first.
    for (auto [from, to] : {std::pair(&i_From, &i_To),
                            {&UISwitchState::empty(), &i_To},
                            {&i_From, &UISwitchState::empty()},
                            {&UISwitchState::empty(), &UISwitchState::empty()}})
        for (const UISwitchAnimation& animation : i_All)
            if (animation.fromState == *from && animation.toState == *to) return &animation;
    return nullptr;
}
float UISwitchAnimation::Shape(const std::vector<UISwitchAnimation>& i_All, const UISwitchState& i_From,
                               const UISwitchState& i_To, float i_Part) {
    const UISwitchAnimation* animation = Find(i_All, i_From, i_To);
    float part = Clamp01(i_Part);
    // Only the input is held to 0..1; what the curve returns is passed on as it is.
    return animation && !animation->curve.IsEmpty() ? animation->curve.Evaluate(part) : part;
}

// --- the switch ---

void UISwitch::Visit(Fields& v) {
    v("states", m_States);
    v("parameters", m_Parameters);
    v("animations", m_Animations);
}

bool UISwitch::HasState(const UISwitchState& i_State) const {
    return !i_State.IsEmpty() && std::find(m_States.begin(), m_States.end(), i_State.name()) != m_States.end();
}

void UISwitch::SetState(const UISwitchState& i_State, bool i_bImmediate) {
    if (i_State.IsEmpty() || i_State == m_CurrentState) return;
    // The old target becomes the new start, even if a blend towards it was still running.
    UISwitchState from = std::exchange(m_CurrentState, i_State);
    if (!IsActiveAndEnabled()) return UpdateParameters(m_CurrentState);
    m_ChangeStateRoutine.Stop();
    // The routine takes its states by value, since it lives on over frames after this call has
    // returned.
    StartRoutine(ChangeStateRoutine(std::move(from), m_CurrentState, i_bImmediate), m_ChangeStateRoutine);
}

Routine UISwitch::ChangeStateRoutine(UISwitchState i_From, UISwitchState i_To, bool i_bImmediate) {
    const UISwitchAnimation* animation = UISwitchAnimation::Find(m_Animations, i_From, i_To);
    float duration = animation && !i_bImmediate ? animation->duration : 0;
    if (duration < c_Tiny) {
        // A blend that was stopped halfway by SetState leaves these set, so they are cleared here
        // too.
        m_bInTransition = false;
        m_TransitionFrom = m_TransitionTo = {};
        UpdateParameters(i_To);
        co_return;
    }
    m_bInTransition = true;
    m_TransitionFrom = i_From;
    m_TransitionTo = i_To;
    // The first pass shows the start look at 0. The loop ends before a part of 1 is applied, so
    // the end look comes from EndTransitionIfNeeded.
    for (float elapsed = 0; elapsed < duration; elapsed += Clock::deltaTime) {
        UpdateParameters(i_From, i_To, elapsed / duration);
        co_await NextFrame{};
    }
    EndTransitionIfNeeded();
}
void UISwitch::EndTransitionIfNeeded() {
    if (!std::exchange(m_bInTransition, false)) return;
    m_ChangeStateRoutine.Stop(); // it would go on from where it was
    m_TransitionFrom = m_TransitionTo = {};
    // The current state has been the target since SetState, so this lands on the end look.
    UpdateParameters(m_CurrentState);
}
void UISwitch::OnDisabled() {
    EndTransitionIfNeeded();
}

void UISwitch::UpdateParameters(const UISwitchState& i_From, const UISwitchState& i_To, float i_Percentage) {
    // The one-state overload comes through here as well, with an empty start and a part of 1, so a
    // matching curve is then read at its end.
    float part = UISwitchAnimation::Shape(m_Animations, i_From, i_To, i_Percentage);
    for (UISwitchParameter& parameter : m_Parameters) parameter.ApplyTo(i_From, i_To, part);
}

// --- the controller ---

void UISwitchController::Layer::Visit(Fields& v) {
    v("id", id);
    v("switch", target);
}
void UISwitchController::Visit(Fields& v) {
    v("layers", m_Layers);
}
void UISwitchController::OnTemplateSetup() {
    // An object without a switch gives null here, which AddLayer refuses, and the controller stays
    // without layers.
    if (m_Layers.empty()) AddLayer("default", GetComponent<UISwitch>());
}
UISwitch* UISwitchController::GetLayerById(std::string_view i_Id) const {
    for (const Layer& layer : m_Layers)
        if (layer.id == i_Id && !i_Id.empty()) return layer.target.get();
    return nullptr;
}
UISwitchState UISwitchController::GetLayerCurrentState(std::string_view i_Id) const {
    UISwitch* layer = GetLayerById(i_Id);
    // An unknown layer gives the same empty state as a switch that was never set.
    return layer ? layer->currentState() : UISwitchState();
}
void UISwitchController::SetLayerState(std::string_view i_Id, const UISwitchState& i_State, bool i_bImmediate) {
    if (UISwitch* layer = GetLayerById(i_Id)) layer->SetState(i_State, i_bImmediate);
}
bool UISwitchController::AddLayer(const std::string& i_Id, UISwitch* i_Switch) {
    // An id that already leads to a switch is refused, so adding cannot redirect it. Layers read
    // through Visit do not pass this check.
    if (i_Id.empty() || !i_Switch || GetLayerById(i_Id)) return false;
    m_Layers.push_back({i_Id, i_Switch});
    return true;
}

} // namespace framework

template struct engine::Class<framework::UISwitch>;
template struct engine::Class<framework::UISwitchController>;
