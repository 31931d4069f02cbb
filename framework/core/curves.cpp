/*
 * Reads and edits the keys of curves, works out areas, averages and extremes, and carries curves
 * to and from CSV text. Index-based access goes through GetKeyframe, mostly after clamping, so an
 * index out of range does not reach the key array. The areas and the extremes are sampled or taken
 * from the keys, not solved exactly. The dump functions collect rows in a CurveFile, which writes
 * them when it goes out of scope, under the same X and Y headings that the loader looks up.
 */
#include "framework/core/curves.h"

#include "engine/files/files.h"
#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/text_tables.h"

#include <cfloat>

namespace framework {

void ZoFloatCurve::Visit(Fields& v) {
    v("curve", m_AnimationCurve);
}
void ZoRuntimeFloatCurve::Visit(Fields& v) {
    v("external", m_ExternalCurve);
    v("curve", m_Curve);
    v("forceOwn", m_ForceUseInternalCurve);
}

namespace ZoCurveFunctionLibrary {

Key GetKeyframe(const Curve& i_Curve, int i_Index) {
    return i_Index < 0 || i_Index >= int(i_Curve.keys().size()) ? Key() : i_Curve.keys()[size_t(i_Index)];
}
static int ClampIndex(const Curve& i_Curve, int i_Index) {
    // The inner max keeps the upper bound at 0 for an empty curve, as std::clamp needs bounds in
    // order; GetKeyframe then answers index 0 with an empty key.
    return std::clamp(i_Index, 0, std::max(int(i_Curve.keys().size()) - 1, 0));
}
Key ClampedKey(const Curve& i_Curve, int i_Index) {
    return GetKeyframe(i_Curve, ClampIndex(i_Curve, i_Index));
}
// Changes one member of a key and leaves the others: index 9 on a curve of three keys changes the
// last one. An empty curve stays empty.
void SetKeyPart(Curve& io_Curve, int i_Index, float Key::*i_Part, float i_Value) {
    if (io_Curve.IsEmpty()) return;
    Key key = ClampedKey(io_Curve, i_Index);
    key.*i_Part = i_Value;
    io_Curve.MoveKey(ClampIndex(io_Curve, i_Index), key);
}

// Relies on keys in order of time. With keys (1, 2) and (3, 4), bounds 0 and 4, and a curve that
// evaluates to 2 and 4 there, the two ends add 2 and 4 and the middle adds 6, which makes 12.
float IntegralAsSegment(const Curve& i_Curve, float i_From, float i_To) {
    const auto& keys = i_Curve.keys();
    int first = -1, last = -1;
    for (int i = 0; i < int(keys.size()); ++i) {
        if (keys[size_t(i)].time < i_From || keys[size_t(i)].time > i_To) continue;
        if (first < 0) first = i;
        last = i;
    }
    float atFrom = i_Curve.Evaluate(i_From), atTo = i_Curve.Evaluate(i_To);
    if (last <= first) return (i_To - i_From) * (atFrom + atTo) / 2; // one key alone is no run
    const Key &a = keys[size_t(first)], &b = keys[size_t(last)];
    float area = (a.time - i_From) * (atFrom + a.value) / 2 + (i_To - b.time) * (atTo + b.value) / 2;
    for (int i = first; i < last; ++i) {
        const Key &k = keys[size_t(i)], &next = keys[size_t(i) + 1];
        area += (next.time - k.time) * (next.value + k.value) / 2;
    }
    return area;
}
// The trapezoid rule: both ends count half, the points between them fully. For f(x) = x from 0 to
// 2 in 2 steps, h is 1 and the sum 1 + 1, so the area is 2. Swapped bounds turn the sign.
float Integrate(const std::function<float(float)>& f, float i_From, float i_To, int i_Steps) {
    if (!f) return 0;
    int steps = std::max(i_Steps, 1);
    float h = (i_To - i_From) / float(steps), sum = (f(i_From) + f(i_To)) / 2;
    for (int k = 1; k < steps; ++k) sum += f(i_From + float(k) * h);
    return h * sum;
}
float ComputeAverageValueUntilTime(const Curve& i_Curve, float i_Time) {
    // At time 0 the average would be 0 / 0, so the value there stands in for it.
    return i_Time == 0 ? i_Curve.Evaluate(0) : IntegralAsSegment(i_Curve, 0, i_Time) / i_Time;
}

static void Take(Extremes& io_E, float i_Time, float i_Value) {
    // Two separate tests, since the first value has to replace both starting limits. Being strict,
    // they keep the earliest time among equal values.
    if (i_Value > io_E.maxValue) {
        io_E.maxValue = i_Value;
        io_E.maxTime = i_Time;
    }
    if (i_Value < io_E.minValue) {
        io_E.minValue = i_Value;
        io_E.minTime = i_Time;
    }
}
Extremes GetMinAndMaxValue(const Curve& i_Curve, int i_Steps) {
    // One key spans no time to sample, so its own value is taken; a curve without keys falls
    // through to the zeros below.
    if (i_Curve.keys().size() == 1) return GetMinAndMaxValueOnKeyframe(i_Curve);
    float first = GetFirstTime(i_Curve), last = GetLastTime(i_Curve);
    if (last == first) return {};
    Extremes e{0, FLT_MAX, 0, -FLT_MAX};
    int steps = std::max(i_Steps, 2);
    float step = (last - first) / float(steps), t = first;
    // From 0 to 1 in 4 steps this samples 0, 0.25, 0.5 and 0.75; min keeps summed rounding from
    // passing the last key.
    for (int i = 0; i < steps; ++i, t = std::min(last, t + step)) Take(e, t, i_Curve.Evaluate(t));
    return e;
}
Extremes GetMinAndMaxValueOnKeyframe(const Curve& i_Curve) {
    if (i_Curve.IsEmpty()) return {};
    Extremes e{0, FLT_MAX, 0, -FLT_MAX};
    for (const Key& key : i_Curve.keys()) Take(e, key.time, key.value);
    return e;
}

static float Slope(const Key& a, const Key& b) {
    // The least gap of 0.001 avoids a division by zero for two keys at one time.
    return (b.value - a.value) / std::max(b.time - a.time, 0.001f);
}
void AdjustTangents(Curve& io_Curve) {
    if (io_Curve.IsEmpty()) return;
    std::vector<Key> keys = io_Curve.keys();
    keys.front().inTangent = keys.back().outTangent = 0;
    // Both sides of a segment get its slope: between (0, 0) and (2, 4) each tangent is 2.
    for (size_t i = 1; i < keys.size(); ++i) keys[i - 1].outTangent = keys[i].inTangent = Slope(keys[i - 1], keys[i]);
    for (size_t i = 0; i < keys.size(); ++i) io_Curve.MoveKey(int(i), keys[i]);
}
// Drops inner keys where the slope hardly changes: slopes 1 and 1.05 with a tolerance of 0.1 lose
// the key between them. After a removal i stays, so the next key is judged against the last one
// kept. The first and last keys remain, and a tolerance of 0 removes nothing.
Curve SimplifyCurve(const Curve& i_Curve, float i_Tolerance) {
    std::vector<Key> keys = i_Curve.keys();
    for (size_t i = 1; i_Tolerance != 0 && i + 1 < keys.size();) {
        if (std::abs(Slope(keys[i - 1], keys[i]) - Slope(keys[i], keys[i + 1])) < i_Tolerance)
            keys.erase(keys.begin() + long(i));
        else
            ++i;
    }
    return Curve(keys);
}
Curve BuildAbsoluteFromLocalCurve(const Curve& i_LocalCurve, float i_Length, float i_LocalMin, float i_LocalMax) {
    Curve curve;
    for (const Key& key : i_LocalCurve.keys()) {
        // A length of zero or less counts as 0.001, so the keys do not all fall on one time. For
        // length 10 and range 0 to 5, a key at 0.5 with value 0.4 lands at 5 with value 2.
        float time = std::max(i_Length, 0.001f) * key.time;
        curve.AddKey({time, Lerp(i_LocalMin, i_LocalMax, key.value), time * key.inTangent, time * key.outTangent});
    }
    return curve;
}

// Numbers are written as they are read: with a point, whatever the machine's language.
std::optional<Curve> LoadCurveFromCSV(const std::string& i_FilePath) {
    auto rows = i_FilePath.empty() ? std::vector<ZoCSVReader::Row>() : ZoCSVReader::ReadFromFile(i_FilePath);
    if (rows.empty()) return std::nullopt;
    Curve curve;
    for (const auto& row : rows) {
        auto x = row.find("X"), y = row.find("Y");
        double time, value;
        // A row that lacks a column or holds no number is skipped, so a file with rows can still
        // give an empty curve rather than nullopt.
        if (x != row.end() && y != row.end() && ReadNumber(x->second, time, true) && ReadNumber(y->second, value, true))
            curve.AddKey({float(time), float(value)});
    }
    return curve;
}
namespace {
// Writes once, in its destructor, so each return of a dump function saves what was gathered. Do
// not copy it: the copy would write too. An empty path writes nothing.
struct CurveFile {
    std::string path, text = "X,Y\n";
    void Row(float x, float y) { text += Format("{0},{1}\n", x, y); }
    ~CurveFile() {
        if (!path.empty()) Files::Write(path, text);
    }
};
} // namespace
void DumpCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift, Vector2 i_Scale) {
    CurveFile file{i_OutputFilePath};
    for (const Key& key : i_Curve.keys()) {
        float time = i_Shift.x + i_Scale.x * key.time;
        file.Row(time, i_Shift.y + i_Scale.y * i_Curve.Evaluate(time));
    }
}
void DumpDetailedCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift, Vector2 i_Scale,
                     int i_DumpSteps) {
    CurveFile file{i_OutputFilePath};
    float first = GetFirstTime(i_Curve), last = GetLastTime(i_Curve);
    if (i_Curve.keys().size() == 1) file.Row(first, ComputeValue(i_Curve, first, i_Shift, i_Scale));
    int steps = std::max(i_DumpSteps, 2);
    // Stops one step short of the last key. Each time is computed from i, so rounding does not add
    // up.
    for (int i = 0; last > first && i < steps; ++i) {
        float time = std::min(last, first + float(i) * (last - first) / float(steps));
        file.Row(time, ComputeValue(i_Curve, time, i_Shift, i_Scale));
    }
}
// Told apart from the overload above only by the type of the last argument: an int is a number of
// steps, a float is a width in time.
void DumpDetailedCSV(const Curve& i_Curve, const std::string& i_OutputFilePath, Vector2 i_Shift, Vector2 i_Scale,
                     float i_TimeStep) {
    CurveFile file{i_OutputFilePath};
    float first = GetFirstTime(i_Curve), last = GetLastTime(i_Curve), step = std::max(i_TimeStep, 1e-5f);
    if (i_Curve.keys().size() == 1) file.Row(first, ComputeValue(i_Curve, first, i_Shift, i_Scale));
    if (last <= first) return;
    // Unlike the fixed count, this includes the last key: 0 to 0.25 by 0.1 gives 0, 0.1, 0.2 and
    // 0.25.
    for (float time = first;; time = std::min(time + step, last)) {
        file.Row(time, ComputeValue(i_Curve, time, i_Shift, i_Scale));
        if (time >= last) return;
    }
}

} // namespace ZoCurveFunctionLibrary

Curve ZoAnimationCurveFunctionLibrary::Clone(const Curve& i_Curve) {
    Curve copy;
    // Taken by value, so that clearing weightedMode leaves the source curve alone.
    for (Key key : i_Curve.keys()) {
        key.weightedMode = 0;
        copy.AddKey(key);
    }
    return copy;
}

} // namespace framework

template struct engine::Class<framework::ZoFloatCurve>;
