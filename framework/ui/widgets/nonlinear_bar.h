// A bar over values of very different size: each step between two of its key values is as long as any other, so that what is
// small stays visible beside what is large. Screens also use the two functions alone, for tracks with rewards.
#pragma once

#include "engine/ui/controls.h"
#include "framework/core/namespace.h"

#include <vector>

namespace framework {

class UINonLinearProgressBarData {
public:
    int keyValueCount() const { return int(m_KeyValues.size()); }
    float GetKeyValue(int i_Index) const {
        return i_Index >= 0 && i_Index < keyValueCount() ? m_KeyValues[size_t(i_Index)] : 0;
    }
    void AddKeyValue(float i_KeyValue); // keeps them in order
    void Reset() { m_KeyValues.clear(); }

private:
    std::vector<float> m_KeyValues;
};

namespace UINonLinearProgressBarUtility { // without key values both give back what they are given
float FromValueToProgressBar(const UINonLinearProgressBarData& i_Data, float i_RefValue);
float FromProgressBarToValue(const UINonLinearProgressBarData& i_Data, float i_Value);
} // namespace UINonLinearProgressBarUtility

class UINonLinearProgressBar : public Component {
public:
    void SetData(const UINonLinearProgressBarData& i_Data) { m_Data = i_Data; }
    void Set(float i_RefValue);
    float value() const;
    void Visit(Fields& v) override;

private:
    Gauge* Bar() const;
    mutable Ref<Gauge> m_ProgressBar; // the one on the same object
    bool m_bDescending = false;       // fills from the other end
    UINonLinearProgressBarData m_Data;
};

} // namespace framework
