/*
 * Carries a click from the button on the same object to whoever listens. The feature button checks
 * its features and raises one of two events with the list; the toggle trigger answers the unlocked
 * one, the tooltip the locked one. All three listen from OnEnabled until OnDisabled, so a disabled
 * one does not react.
 */
#include "game/visuals/widgets/feature_button.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"

namespace game {

void UIElement_FeatureButton::Visit(Fields& v) {
    v("features", m_Features);
}
void UIElement_FeatureButton::OnEnabled() {
    m_WhileEnabled.To(Ref<UIElement_Button>(GetComponent<UIElement_Button>()), &UIElement_Button::onClickEvent, this,
                      &UIElement_FeatureButton::OnClick);
}
// Passed on to the button only; OnClick does not consult it.
void UIElement_FeatureButton::SetLocked(bool i_bValue) {
    if (auto* button = GetComponent<UIElement_Button>()) button->SetLocked(i_bValue);
}
void UIElement_FeatureButton::OnClick() {
    // Asked at each click, so a feature gained while the screen is open counts at once.
    const bool bOpen = FeaturesFlagsUtility::IsGroupEnabled(m_Features);
    (bOpen ? m_OnSelectedUnlockedEvent : m_OnSelectedLockedEvent).Raise(m_Features);
}

void UIElement_FeatureToggleTrigger::Visit(Fields& v) {
    v("button", m_Button);
}
void UIElement_FeatureToggleTrigger::OnEnabled() {
    m_WhileEnabled.To(m_Button, &UIElement_FeatureButton::onSelectedUnlockedEvent, [this](const auto&) {
        if (auto* toggle = GetComponent<CheckBox>()) toggle->Set(!toggle->value());
    });
}

void UIElement_FeatureTooltip::Visit(Fields& v) {
    v("button", m_Button);
    v("anchor", m_TooltipAnchor);
    v("side", m_TooltipPosition);
}
void UIElement_FeatureTooltip::OnEnabled() {
    m_WhileEnabled.To(m_Button, &UIElement_FeatureButton::onSelectedLockedEvent, this,
                      &UIElement_FeatureTooltip::Explain);
}
// Collects one text per locked feature. A single unlocked one ends it without a tooltip, even if
// texts were already gathered, since any of them opens the way.
void UIElement_FeatureTooltip::Explain(const UIElement_FeatureButton::Features& i_Features) {
    std::vector<std::string> lines;
    for (Feature feature : i_Features) {
        if (feature == Feature::Unknown) continue;
        const FeatureState state = FeaturesFlagsUtility::ComputeState(feature);
        if (!state.IsVisible()) continue; // nobody is told of what he cannot see
        if (state.IsUnlocked()) return;
        if (std::string text = state.BuildUnlockConditionText(feature); !text.empty()) lines.push_back(std::move(text));
    }
    // No empty tooltip when all were unknown, hidden or without a text.
    if (lines.empty()) return;
    const Transform& at = m_TooltipAnchor ? *m_TooltipAnchor : transform();
    TooltipUtility::ShowTooltip(&object(), at.position(), Join(lines, "\n"), m_TooltipPosition, 0, false);
}

} // namespace game

template struct engine::Class<game::UIElement_FeatureButton>;
template struct engine::Class<game::UIElement_FeatureToggleTrigger>;
template struct engine::Class<game::UIElement_FeatureTooltip>;
