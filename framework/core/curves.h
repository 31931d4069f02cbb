// These helpers work with authored curves: safe access to keys, areas, extremes, straightening, and CSV for looking at
// them elsewhere.
#pragma once

#include "engine/math/curve.h"
#include "engine/math/vector.h"
#include "engine/objects/asset.h"
#include "framework/core/namespace.h"

#include <functional>
#include <optional>

namespace framework {

// A curve that many share, as an asset.
class ZoFloatCurve : public SettingsAsset {
public:
    Curve m_AnimationCurve{{{0, 0, 1, 1}, {1, 1, 1, 0}}};
    const Curve& animationCurve() const { return m_AnimationCurve; }
    void Visit(Fields& v) override;
};

// A field that takes a shared curve, or holds one of its own.
struct ZoRuntimeFloatCurve {
    Ref<ZoFloatCurve> m_ExternalCurve;
    Curve m_Curve;
    bool m_ForceUseInternalCurve = false;

    bool bIsUsingExternalCurve() const { return m_ExternalCurve && !m_ForceUseInternalCurve; }
    const Curve& curve() const { return bIsUsingExternalCurve() ? m_ExternalCurve->m_AnimationCurve : m_Curve; }
    const Curve& GetCurve() const { return curve(); }
    bool bIsValidCurve() const { return !curve().IsEmpty(); }
    float Evaluate(float i_Time) const { return curve().Evaluate(i_Time); }
    void Visit(Fields& v);
};

namespace ZoCurveFunctionLibrary {

Key GetKeyframe(const Curve& i_Curve, int i_Index); // none there: all zeros
inline Key GetFirstKeyframe(const Curve& i_Curve) {
    return GetKeyframe(i_Curve, 0);
}
inline Key GetLastKeyframe(const Curve& i_Curve) {
    return GetKeyframe(i_Curve, int(i_Curve.keys().size()) - 1);
}
Key ClampedKey(const Curve& i_Curve, int i_Index);
inline float GetTime(const Curve& c, int i) {
    return ClampedKey(c, i).time;
}
inline float GetValue(const Curve& c, int i) {
    return ClampedKey(c, i).value;
}
inline float GetInTangent(const Curve& c, int i) {
    return ClampedKey(c, i).inTangent;
}
inline float GetOutTangent(const Curve& c, int i) {
    return ClampedKey(c, i).outTangent;
}
inline float GetFirstTime(const Curve& c) {
    return GetFirstKeyframe(c).time;
}
inline float GetLastTime(const Curve& c) {
    return GetLastKeyframe(c).time;
}
inline float GetFirstValue(const Curve& c) {
    return GetFirstKeyframe(c).value;
}
inline float GetLastValue(const Curve& c) {
    return GetLastKeyframe(c).value;
}
void SetKeyPart(Curve& io_Curve, int i_Index, float Key::*i_Part, float i_Value);
inline void SetTime(Curve& c, int i, float v) {
    SetKeyPart(c, i, &Key::time, v);
}
inline void SetValue(Curve& c, int i, float v) {
    SetKeyPart(c, i, &Key::value, v);
}
inline void SetInTangent(Curve& c, int i, float v) {
    SetKeyPart(c, i, &Key::inTangent, v);
}
inline void SetOutTangent(Curve& c, int i, float v) {
    SetKeyPart(c, i, &Key::outTangent, v);
}

inline float ComputeValue(const Curve& c, float i_Time, Vector2 i_Shift, Vector2 i_Scale) {
    return i_Shift.y + i_Scale.y * c.Evaluate(i_Shift.x + i_Scale.x * i_Time);
}
float IntegralAsSegment(const Curve& i_Curve, float i_From, float i_To); // under the straight lines through the keys
float Integrate(const std::function<float(float)>& i_Function, float i_From, float i_To, int i_Steps);
inline float Integrate(const Curve& c, float i_From, float i_To, int i_Steps) {
    return Integrate([&](float t) { return c.Evaluate(t); }, i_From, i_To, i_Steps);
}
float ComputeAverageValueUntilTime(const Curve& i_Curve, float i_Time);

struct Extremes {
    float minTime = 0, minValue = 0, maxTime = 0, maxValue = 0;
};
Extremes GetMinAndMaxValue(const Curve& i_Curve, int i_Steps); // sampled; the last key itself is not
Extremes GetMinAndMaxValueOnKeyframe(const Curve& i_Curve);
inline float GetMinValue(const Curve& c, int i_Steps) {
    return GetMinAndMaxValue(c, i_Steps).minValue;
}
inline float GetMaxValue(const Curve& c, int i_Steps) {
    return GetMinAndMaxValue(c, i_Steps).maxValue;
}
inline float GetMinValueOnKeyframe(const Curve& c) {
    return GetMinAndMaxValueOnKeyframe(c).minValue;
}
inline float GetMaxValueOnKeyframe(const Curve& c) {
    return GetMinAndMaxValueOnKeyframe(c).maxValue;
}

void AdjustTangents(Curve& io_Curve); // straight between its keys, flat at the ends
Curve SimplifyCurve(const Curve& i_Curve, float i_Tolerance);
// From a curve over 0..1 to one over a length and a range. Tangents are scaled by the key's own time.
Curve BuildAbsoluteFromLocalCurve(const Curve& i_LocalCurve, float i_Length, float i_LocalMin, float i_LocalMax);

std::optional<Curve> LoadCurveFromCSV(const std::string& i_FilePath);
void DumpCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift = {}, Vector2 i_Scale = {1, 1});
void DumpDetailedCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift, Vector2 i_Scale,
                     int i_DumpSteps);
void DumpDetailedCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift, Vector2 i_Scale,
                     float i_TimeStep = 0.01f);

} // namespace ZoCurveFunctionLibrary

namespace ZoAnimationCurveFunctionLibrary {
Curve Clone(const Curve& i_Curve); // with the usual wrap modes
inline float Evaluate(const ZoFloatCurve* i_Curve, float i_T, float i_DefaultValue) {
    return !i_Curve || i_Curve->m_AnimationCurve.IsEmpty() ? i_DefaultValue : i_Curve->m_AnimationCurve.Evaluate(i_T);
}
} // namespace ZoAnimationCurveFunctionLibrary

} // namespace framework
