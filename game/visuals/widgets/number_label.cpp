/*
 * Counts the number on a label towards a new value over time, and writes the build's version into
 * a label. Set fixes start, goal and duration and draws at once; OnUpdate then moves m_CurrValue
 * along until it equals the goal, and rests until the next Set.
 */
#include "game/visuals/widgets/number_label.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/text.h"
#include "game/app/version.h"
#include "game/common/formats.h"

#include <cmath>

namespace game {

void AnimatedNumberLabel::Visit(Fields& v) {
    v("label", m_TargetLabel);
    v("pretty", m_bPrettyFormat);
    v("format", m_StringFormat);
}
void AnimatedNumberLabel::Set(int32_t i_Value, float i_Time, SetBehavior i_Behavior) {
    if (i_Time <= 0)
        m_CurrValue = i_Value;
    else if (i_Behavior == SetBehavior::StartFromTarget)
        m_CurrValue = m_TargetValue;
    // A Set halfway through a count goes on from the number shown, without a jump, unless
    // StartFromTarget took the old goal, which must be read before the next line overwrites it.
    m_InitialValue = m_CurrValue;
    m_TargetValue = i_Value;
    m_ElapsedTime = 0;
    m_AnimationTime = i_Time;
    UpdateLabel();
}
void AnimatedNumberLabel::OnUpdate() {
    if (m_CurrValue == m_TargetValue) return;
    m_ElapsedTime += Clock::deltaTime;
    // The count is linear: from 100 to 200 in 0.8 s, 0.2 s give 0.25 and so 125.
    const double part = m_AnimationTime > 0 ? double(m_ElapsedTime) / m_AnimationTime : 1;
    // The end is the target itself: large numbers would lose their last digits on the way.
    m_CurrValue = part >= 1 ? m_TargetValue
                            : int32_t(std::nearbyint(m_InitialValue + part * (double(m_TargetValue) - m_InitialValue)));
    UpdateLabel();
}
void AnimatedNumberLabel::UpdateLabel() {
    if (!m_TargetLabel) m_TargetLabel = GetComponent<TextLabel>();
    if (!m_TargetLabel) return;
    const std::string text = m_bPrettyFormat ? AppUtils::PrettyPrintValue(m_CurrValue) : std::to_string(m_CurrValue);
    m_TargetLabel->SetText(m_StringFormat.empty() ? text : SafeFormat(m_StringFormat, text));
}

void DynamicBuildCodeNGUILabel::OnEnabled() {
    if (auto* label = GetComponent<TextLabel>()) label->SetText(VersionUtility::BuildVersionLabel());
}

} // namespace game

template struct engine::Class<game::AnimatedNumberLabel>;
template struct engine::Class<game::DynamicBuildCodeNGUILabel>;
