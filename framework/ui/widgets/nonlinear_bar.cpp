/*
 * Translates between values and the filled part of a bar by finding the step between two sorted
 * key values and interpolating inside it. The bar hands its copy of the data to these functions,
 * so SetData has to come before Set, and new data shows only with the next Set.
 */
#include "framework/ui/widgets/nonlinear_bar.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

#include <algorithm>

namespace framework {

void UINonLinearProgressBarData::AddKeyValue(float i_KeyValue) {
    // Equal keys are kept, and each still takes up a step.
    m_KeyValues.insert(std::upper_bound(m_KeyValues.begin(), m_KeyValues.end(), i_KeyValue), i_KeyValue);
}

float UINonLinearProgressBarUtility::FromValueToProgressBar(const UINonLinearProgressBarData& i_Data,
                                                            float i_RefValue) {
    const int steps = i_Data.keyValueCount() - 1;
    if (steps < 0) return i_RefValue;
    for (int i = 0; i < steps; ++i) {
        const float low = i_Data.GetKeyValue(i), high = i_Data.GetKeyValue(i + 1);
        // With keys 0, 100 and 1000, the value 550 lies halfway in the second step: (1 + 0.5) / 2
        // = 0.75. A value below the first step is clamped to its start, and steps between equal
        // keys are passed over, which avoids a division by zero.
        if (i_RefValue < high && high > low)
            return (float(i) + std::clamp((i_RefValue - low) / (high - low), 0.f, 1.f)) / float(steps);
    }
    return 1;
}
float UINonLinearProgressBarUtility::FromProgressBarToValue(const UINonLinearProgressBarData& i_Data, float i_Value) {
    const float filled = std::clamp(i_Value, 0.f, 1.f);
    const int steps = i_Data.keyValueCount() - 1;
    if (steps < 0) return filled;
    const float place = filled * float(steps);
    const int i = int(place);
    // Catches the full bar, which has no next key, and a single key, where steps is 0.
    if (i >= steps) return i_Data.GetKeyValue(steps);
    const float low = i_Data.GetKeyValue(i);
    return low + (place - float(i)) * (i_Data.GetKeyValue(i + 1) - low);
}

Gauge* UINonLinearProgressBar::Bar() const {
    // Looked up at first use and, as long as none is found, again with each call.
    if (!m_ProgressBar) m_ProgressBar = GetComponent<Gauge>();
    return m_ProgressBar.get();
}
void UINonLinearProgressBar::Set(float i_RefValue) {
    const float filled = UINonLinearProgressBarUtility::FromValueToProgressBar(m_Data, i_RefValue);
    if (Gauge* bar = Bar()) bar->Set(m_bDescending ? 1 - filled : filled);
}
float UINonLinearProgressBar::value() const {
    const Gauge* bar = Bar();
    return UINonLinearProgressBarUtility::FromProgressBarToValue(m_Data, bar ? bar->value() : 0);
}
void UINonLinearProgressBar::Visit(Fields& v) {
    v("descending", m_bDescending);
}

} // namespace framework

template struct engine::Class<framework::UINonLinearProgressBar>;
