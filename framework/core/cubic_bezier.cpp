/*
 * Evaluates curves given by four points, measures them, and finds places on them by length or by
 * nearness. The four-point constructor and a reading Visit both end in Measure, so the kept length
 * fits the points, while GetValue does the evaluating for the length and the searches. The
 * component holds one curve and raises an event when its setter replaces it. The library functions
 * turn tangents, level arcs and transforms into four points and build a curve from those.
 */
#include "framework/core/cubic_bezier.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"

#include <algorithm>

namespace framework {

CubicBezier::CubicBezier(const Vector3& i_P0, const Vector3& i_P1, const Vector3& i_P2, const Vector3& i_P3)
    : m_P0(i_P0), m_P1(i_P1), m_P2(i_P2), m_P3(i_P3) {
    Measure();
}
void CubicBezier::Visit(Fields& v) {
    v("p0", m_P0);
    v("p1", m_P1);
    v("p2", m_P2);
    v("p3", m_P3);
    // The length is not stored with the points, so it is worked out again once all four have been
    // read.
    if (v.IsReading()) Measure();
}
// Adds up 100 straight chords between points on the curve, so apart from rounding the result is
// never more than the true length.
void CubicBezier::Measure() {
    m_Length = 0;
    Vector3 before = m_P0;
    for (int i = 1; i <= s_NumSteps; ++i) {
        const Vector3 here = GetValue(float(i) / float(s_NumSteps));
        m_Length += (here - before).magnitude();
        before = here;
    }
}

Vector3 CubicBezier::GetValue(float i_T) const {
    const float t = Clamp01(i_T), u = 1 - t;
    return m_P0 * (u * u * u) + m_P1 * (3 * u * u * t) + m_P2 * (3 * u * t * t) + m_P3 * (t * t * t);
}
Vector3 CubicBezier::GetDerivative(float i_T) const {
    const float t = Clamp01(i_T), u = 1 - t;
    return (m_P1 - m_P0) * (3 * u * u) + (m_P2 - m_P1) * (6 * u * t) + (m_P3 - m_P2) * (3 * t * t);
}
Vector3 CubicBezier::GetSecondDerivative(float i_T) const {
    const float t = Clamp01(i_T), u = 1 - t;
    return (m_P2 - m_P1 * 2 + m_P0) * (6 * u) + (m_P3 - m_P2 * 2 + m_P1) * (6 * t);
}
Vector3 CubicBezier::GetSide(float i_T, const Vector3& i_Up) const {
    // The cross product is not normalized again: it has length 1 only where up is square to the
    // direction, and shrinks to zero as the two line up.
    return Cross(i_Up.normalized(), GetDerivative(i_T).normalized());
}
// Walks the same chords as Measure, then goes in proportion along the one where the length is
// reached. On an evenly spaced straight curve 10 long each chord is 0.1, so 2.55 stops at i = 26
// with 2.5 gone and gives (25 + 0.5) / 100 = 0.255. A length beyond the end gives 1.
float CubicBezier::GetPartAtLength(float i_Length) const {
    float gone = 0;
    Vector3 before = m_P0;
    for (int i = 1; i <= s_NumSteps; ++i) {
        const Vector3 here = GetValue(float(i) / float(s_NumSteps));
        const float step = (here - before).magnitude();
        // A chord without length is passed over, since the next line divides by it.
        if (gone + step >= i_Length && step > 0)
            return (float(i - 1) + Clamp01((i_Length - gone) / step)) / float(s_NumSteps);
        gone += step;
        before = here;
    }
    return 1;
}
void CubicBezier::Translate(const Vector3& i_Offset) {
    // Moving all four points alike leaves the length as it was, so nothing is measured again.
    for (Vector3* point : {&m_P0, &m_P1, &m_P2, &m_P3}) *point += i_Offset;
}

float CubicBezier::GetNearestPoint(const Vector3& i_FromPosition, int i_Iterations, int i_IterationSteps) const {
    const int samples = std::max(i_IterationSteps, 3);
    float start = 0, best = INFINITY;
    for (int i = 0; i < samples; ++i) {
        const float t = float(i) / float(samples - 1);
        const float distance = (GetValue(t) - i_FromPosition).sqrMagnitude();
        if (distance >= best) continue;
        best = distance;
        start = t;
    }
    // The coarse pass counts as the first iteration; with i_Iterations at 1 or less its best
    // sample comes back unrefined.
    return GetNearestPoint(i_FromPosition, i_Iterations - 1, samples, start);
}
float CubicBezier::GetNearestPoint(const Vector3& i_FromPosition, int i_Iterations, int i_IterationSteps,
                                   float i_StartPercentage) const {
    struct Sample {
        float t, distance;
    };
    auto sample = [&](float t) { return Sample{t, (GetValue(t) - i_FromPosition).sqrMagnitude()}; };
    const int samples = std::max(i_IterationSteps, 3);
    // second starts as a copy of best, so the blend at the end moves nothing unless some sample
    // beats the start.
    Sample best = sample(Clamp01(i_StartPercentage)), second = best;
    float step = 1 / float(samples - 1);
    for (int i = 0; i < i_Iterations; ++i) {
        constexpr float c_Half = 1 / 1.8f; // of the window, in steps: a little more than half, so that both meet
        // With 3 samples and best at 0.5, step is 0.5 and the window runs from about 0.22 to 0.78,
        // just past the midpoints to the neighbouring samples.
        const float low = Clamp01(best.t - step * c_Half), high = Clamp01(best.t + step * c_Half);
        step /= float(samples);
        const int count = int(std::ceil((high - low) / step));
        for (int j = 0; j <= count; ++j) {
            // count is rounded up, so the last sample could overshoot and is held at high.
            const Sample next = sample(std::min(low + float(j) * step, high));
            if (next.distance < best.distance) {
                second = best;
                best = next;
            } else if (next.distance < second.distance)
                second = next;
        }
    }
    // These are squared distances: 1 for best and 3 for second moves a quarter of the way towards
    // second.
    const float both = best.distance + second.distance;
    return both > 0 ? Clamp01(best.t + (second.t - best.t) * (best.distance / both))
                    : best.t; // 0: it lies on the curve
}

// --- in a scene ---

void CubicBezierComponent::Visit(Fields& v) {
    m_CubicBezier.Visit(v);
}
void CubicBezierComponent::SetCubicBezier(const CubicBezier& i_CubicBezier) {
    // Assigned before the event is raised, so that listeners who ask for the curve get the new
    // one.
    m_CubicBezier = i_CubicBezier;
    m_OnCurveChanged.Raise();
}

// --- ways to make one ---

namespace CubicBezierFunctionLibrary {

bool BuildFromPoints(const Vector3& i_P0, const Vector3& i_P1, const Vector3& i_P2, const Vector3& i_P3,
                     CubicBezier& o_CubicBezier) {
    o_CubicBezier = CubicBezier(i_P0, i_P1, i_P2, i_P3);
    return true;
}
bool BuildFromPointsAndTangents(const Vector3& i_StartPos, const Vector3& i_StartTangent, const Vector3& i_EndPos,
                                const Vector3& i_EndTangent, CubicBezier& o_CubicBezier) {
    // The end tangent points along the travel, hence the minus. Each tangent is a third of the
    // derivative at its end.
    return BuildFromPoints(i_StartPos, i_StartPos + i_StartTangent, i_EndPos - i_EndTangent, i_EndPos, o_CubicBezier);
}
bool TryBuildFromXZCircleArc(float i_ArcLength, float i_AngleRad, CubicBezier& o_CubicBezier) {
    return TryBuildFromXZCircleArc({}, Vector3::Forward(), i_ArcLength, i_AngleRad, o_CubicBezier);
}
bool TryBuildFromXZCircleArc(const Vector3& i_Position, const Vector3& i_Direction, float i_ArcLength, float i_AngleRad,
                             CubicBezier& o_CubicBezier) {
    constexpr float c_Turn = 6.2831855f, c_LeastAngle = 1e-5f;
    o_CubicBezier = {};
    // Only the heading counts: a direction straight up or down leaves nothing here and fails.
    const Vector3 level(i_Direction.x, 0, i_Direction.z);
    if (i_ArcLength <= 0 || level.sqrMagnitude() <= 0) return false;
    const Vector3 ahead = level / level.magnitude();
    const float angle = Clamp(i_AngleRad, -c_Turn, c_Turn);
    // The radius grows without bound as the angle nears zero, so an almost straight arc becomes a
    // line with its handles at the thirds.
    if (std::abs(angle) < c_LeastAngle) {
        const Vector3 way = ahead * i_ArcLength;
        return BuildFromPointsAndTangents(i_Position, way / 3, i_Position + way, way / 3, o_CubicBezier);
    }
    const float radius = i_ArcLength / std::abs(angle);
    const Vector3 aside = Vector3(ahead.z, 0, -ahead.x) * (angle > 0 ? -radius : radius); // to the middle of the circle
    const Vector3 out = -aside;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    const Vector3 end = i_Position + aside + Vector3(cosine * out.x - sine * out.z, 0, cosine * out.z + sine * out.x);
    const Vector3 endAhead(cosine * ahead.x - sine * ahead.z, 0, cosine * ahead.z + sine * ahead.x);
    constexpr float c_Widest = 1.4f; // a quarter of the angle: no single curve goes all the way round
    // For a quarter turn of radius 10 the handle is 4/3 * 10 * tan(0.3927), about 5.52.
    const float handle = 4.f / 3 * radius * std::tan(std::min(std::abs(angle) / 4, c_Widest));
    return BuildFromPointsAndTangents(i_Position, ahead * handle, end, endAhead * handle, o_CubicBezier);
}

// Placing the four points places the whole curve, and the constructor measures it anew, as a
// transform may scale. Without a transform the curve is copied as it is and the result is false;
// i_Place is then not called.
template <class F>
static bool Carry(const CubicBezier& i_Bezier, const Transform* i_Transform, CubicBezier& o_Bezier, F i_Place) {
    o_Bezier = i_Bezier;
    if (i_Transform)
        o_Bezier =
            CubicBezier(i_Place(i_Bezier.p0()), i_Place(i_Bezier.p1()), i_Place(i_Bezier.p2()), i_Place(i_Bezier.p3()));
    return i_Transform != nullptr;
}
bool LocalToWorldBezier(const CubicBezier& i_Bezier, const Transform* i_Transform, CubicBezier& o_Bezier) {
    return Carry(i_Bezier, i_Transform, o_Bezier, [&](const Vector3& p) { return i_Transform->TransformPoint(p); });
}
bool WorldToLocalBezier(const CubicBezier& i_Bezier, const Transform* i_Transform, CubicBezier& o_Bezier) {
    return Carry(i_Bezier, i_Transform, o_Bezier,
                 [&](const Vector3& p) { return i_Transform->InverseTransformPoint(p); });
}

} // namespace CubicBezierFunctionLibrary

} // namespace framework

template struct engine::Class<framework::CubicBezierComponent>;
