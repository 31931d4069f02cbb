#include "framework/core/spline.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "framework/core/math_library.h"
#include "framework/core/strings.h"
#include "framework/runtime/text_tables.h"

#include <cfloat>

namespace framework {

ZoSpline ZoSpline::BuildSplineFromFile(const std::string& i_FileContent, const Loading& i_Loading) {
    ZoSpline spline;
    for (const std::string& line : Split(i_FileContent, '\n', true)) {
        auto cells = Split(line, ',');
        double xyz[3];
        bool bGood = cells.size() >= 3;
        for (size_t i = 0; bGood && i < 3; ++i) bGood = ReadNumber(cells[i], xyz[i]);
        if (bGood)
            spline.m_Points.push_back(i_Loading.posOffset +
                                      i_Loading.rotOffset * Vector3(float(xyz[0]), float(xyz[1]), float(xyz[2])));
    }
    if (i_Loading.bSimplify) spline.Simplify(i_Loading.simplifyTolerance);
    spline.Refresh();
    if (i_Loading.bClamp) {
        std::vector<Vector3> kept;
        for (int i = 0; i < spline.pointCount(); ++i)
            if (float meter = spline.m_PointInfo[size_t(i)].meter;
                meter >= i_Loading.minMeter && meter <= i_Loading.maxMeter)
                kept.push_back(spline.m_Points[size_t(i)]);
        spline.m_Points = kept;
        spline.Refresh();
    }
    return spline;
}
ZoSpline ZoSpline::LoadAndBuildSplineFromFile(const std::string& i_ResourceFilePath, const Loading& i_Loading) {
    std::string text;
    return ReadBuiltInText(i_ResourceFilePath, text) ? BuildSplineFromFile(text, i_Loading) : ZoSpline();
}
void ZoSpline::Simplify(float i_Tolerance) {
    if (m_Points.size() < 3) return;
    int removed = 0;
    for (size_t k = 1; k + 1 < m_Points.size();) {
        Vector3 in = (m_Points[k] - m_Points[k - 1]).normalized(), out = (m_Points[k + 1] - m_Points[k]).normalized();
        if (i_Tolerance >= 1 - Dot(in, out)) {
            m_Points.erase(m_Points.begin() + long(k));
            ++removed;
        } else
            ++k;
    }
    Log::Info("{} points have been removed.", removed);
}

void ZoSpline::Refresh() {
    size_t n = m_Points.size();
    m_PointInfo.assign(n, {});
    m_Length = 0;
    for (size_t i = 1; i < n; ++i) {
        m_Length += Distance(m_Points[i], m_Points[i - 1]);
        m_PointInfo[i].meter = m_Length;
        Vector3 tangent = (m_Points[i] - m_Points[i - 1]).normalized();
        m_PointInfo[i - 1].tangent = m_PointInfo[i].tangent = tangent;
        m_PointInfo[i - 1].side = m_PointInfo[i].side = {-tangent.z, 0, tangent.x};
    }
    for (size_t i = 1; i < n; ++i)
        m_PointInfo[i].percentage = i + 1 == n ? 1 : m_Length > 0 ? Clamp01(m_PointInfo[i].meter / m_Length) : 0;
}
Vector3 ZoSpline::GetCenter() const {
    Vector3 sum;
    for (const Vector3& p : m_Points) sum += p;
    return m_Points.empty() ? sum : sum / float(m_Points.size());
}
const Vector3* ZoSpline::GetPointAtIndex(int i_Index) const {
    return i_Index < 0 || i_Index >= pointCount() ? nullptr : &m_Points[size_t(i_Index)];
}
const ZoSplinePointInfo* ZoSpline::GetPointInfoAtIndex(int i_Index) const {
    return m_PointInfo.empty() ? nullptr : &m_PointInfo[size_t(std::clamp(i_Index, 0, pointCount() - 1))];
}

int ZoSpline::FindSegment(float p, int i_FromIndex) const {
    int n = pointCount();
    if (n < 2) return n - 1;
    if (p <= 0) return 0;
    if (p >= 1) return n - 1;
    int from = std::clamp(i_FromIndex, 0, n - 1), step = p >= m_PointInfo[size_t(from)].percentage ? 1 : -1;
    for (int k = from; k >= 0 && k < n - 1 + (step < 0); k += step)
        if (m_PointInfo[size_t(k)].percentage <= p && p < GetPointInfoAtIndex(k + 1)->percentage) return k;
    return s_InvalidPointIndex;
}
bool ZoSpline::GetPositionAtPercentage(float i_Percentage, int i_FromIndex, int& o_NewIndex, Vector3& o_Position,
                                       Vector3& o_Tangent) const {
    o_NewIndex = FindSegment(i_Percentage, i_FromIndex);
    o_Position = {};
    o_Tangent = Vector3::Forward();
    if (o_NewIndex < 0) return false;
    const ZoSplinePointInfo &a = *GetPointInfoAtIndex(o_NewIndex), &b = *GetPointInfoAtIndex(o_NewIndex + 1);
    float f = ZoMath::GetClampedPercentage(i_Percentage, a.percentage, b.percentage);
    o_Tangent = Slerp(a.tangent, b.tangent, f).normalized();
    o_Position = Lerp(m_Points[size_t(o_NewIndex)], m_Points[size_t(std::min(o_NewIndex + 1, pointCount() - 1))], f);
    return true;
}
void ZoSpline::GetPositionAtPercentage(float i_Percentage, Vector3& o_Position, Vector3& o_Tangent) const {
    int index;
    GetPositionAtPercentage(i_Percentage, 0, index, o_Position, o_Tangent);
}
bool ZoSpline::GetPositionAtMeter(float i_Meter, int i_FromIndex, int& o_NewIndex, Vector3& o_Position,
                                  Vector3& o_Tangent) const {
    return GetPositionAtPercentage(PercentageAt(i_Meter), i_FromIndex, o_NewIndex, o_Position, o_Tangent);
}
void ZoSpline::GetPositionAtMeter(float i_Meter, Vector3& o_Position, Vector3& o_Tangent) const {
    GetPositionAtPercentage(PercentageAt(i_Meter), o_Position, o_Tangent);
}

Vector3 ZoSpline::GetNearestPointTo(const Vector3& i_Point, float& o_Meter) const {
    float best = FLT_MAX;
    Vector3 nearest;
    o_Meter = 0;
    for (size_t k = 0; k + 1 < m_Points.size(); ++k) {
        float t;
        Vector3 point;
        ZoMath::ClosestPtPointSegment(i_Point, m_Points[k], m_Points[k + 1], t, point);
        if (float distance = Distance(i_Point, point); distance < best) {
            best = distance;
            nearest = point;
            o_Meter = Lerp(m_PointInfo[k].meter, m_PointInfo[k + 1].meter, t);
        }
    }
    return nearest;
}

void ZoSpline::InsertPoint(int i_Index, const Vector3& i_SplinePoint) {
    if (i_Index < 0 || i_Index > pointCount()) throw RangeError("no place " + std::to_string(i_Index) + " in the path");
    m_Points.insert(m_Points.begin() + i_Index, i_SplinePoint);
    Refresh();
}
void ZoSpline::RemovePoint(int i_Index) {
    if (!GetPointAtIndex(i_Index)) return;
    m_Points.erase(m_Points.begin() + i_Index);
    Refresh();
}
void ZoSpline::SetPointPosition(int i_Index, const Vector3& i_SplinePointPosition) {
    if (!GetPointAtIndex(i_Index)) return InsertPoint(i_Index, i_SplinePointPosition);
    m_Points[size_t(i_Index)] = i_SplinePointPosition;
    Refresh();
}
void ZoSpline::Visit(Fields& v) {
    v("points", m_Points);
    if (v.IsReading()) Refresh();
}

void ZoSplineComponent::LoadSplineFromFile(const std::string& i_ResourceFilePath, ZoSpline::Loading i_Loading) {
    if (m_AssumesInLocalSpace) {
        i_Loading.posOffset = transform().position();
        i_Loading.rotOffset = transform().rotation();
    }
    m_Spline = ZoSpline::LoadAndBuildSplineFromFile(i_ResourceFilePath, i_Loading);
}
void ZoSplineComponent::OnCreated() {
    if (!m_ResourceFilePath.empty()) LoadSplineFromFile(m_ResourceFilePath, m_Loading);
}
void ZoSplineComponent::Visit(Fields& v) {
    v("spline", m_Spline);
    v("localSpace", m_AssumesInLocalSpace);
    v("file", m_ResourceFilePath);
    v("simplify", m_Loading.bSimplify);
    v("simplifyTolerance", m_Loading.simplifyTolerance);
    v("clamp", m_Loading.bClamp);
    v("clampFrom", m_Loading.minMeter);
    v("clampTo", m_Loading.maxMeter);
}

// ----------------------------------------------------------------------------------------------------------- animator

void ZoSplineAnimator::Visit(Fields& v) {
    v("target", m_Target);
    v("spline", m_Spline);
    v("unscaledTime", m_UseUnscaledTime);
    v("externalSpeed", m_IsSpeedControlledByExternalSource);
    v("fixedSpeed", m_UseFixedSpeed);
    v("speed", m_Speed);
    v("speedCurve", m_SpeedCurve);
    v("curveShift", m_SpeedCurveShift);
    v("curveScale", m_SpeedCurveScale);
    v("localSearch", m_UseLocalSearch);
    v("startMethod", m_StartMethod);
    v("startPercentage", m_StartAtPercentage);
    v("startMeter", m_StartAtMeter);
    v("smoothPosition", m_SmoothPosition);
    v("positionTime", m_PositionSmoothingTime);
    v("positionMaxSpeed", m_PositionSmoothingMaxSpeed);
    v("followRotation", m_FollowSplineRotation);
    v("smoothRotation", m_SmoothRotation);
    v("rotationTime", m_RotationSmoothingTime);
    v("rotationMaxSpeed", m_RotationSmoothingMaxSpeed);
}
float ZoSplineAnimator::SpeedAt(float i_Meter) const {
    return m_UseFixedSpeed
               ? m_Speed
               : m_SpeedCurve.Evaluate(m_SpeedCurveScale.x * i_Meter + m_SpeedCurveShift.x) * m_SpeedCurveScale.y +
                     m_SpeedCurveShift.y;
}
float ZoSplineAnimator::StartMeter() const {
    return !m_Spline ? 0 : m_StartMethod == StartMethod::Meter ? m_StartAtMeter : m_StartAtPercentage * splineLength();
}
float ZoSplineAnimator::originalSpeedAtStart() const {
    return SpeedAt(m_StartMethod == StartMethod::Meter ? m_StartAtMeter
                                                       : Clamp01(m_StartAtPercentage) * splineLength());
}
float ZoSplineAnimator::animationTime() const {
    return m_Spline && m_CurrentSpeed > c_Tiny ? (splineLength() - StartMeter()) / m_CurrentSpeed : 0;
}

void ZoSplineAnimator::OnStart() {
    if (!m_IsSpeedControlledByExternalSource) m_CurrentSpeed = originalSpeedAtStart();
    Restart();
}
void ZoSplineAnimator::TakePose(float i_Meter) {
    Vector3 tangent = Vector3::Forward();
    m_SplinePosition = {};
    if (m_Spline && m_UseLocalSearch)
        m_Spline->m_Spline.GetPositionAtMeter(i_Meter, m_IndexCache, m_IndexCache, m_SplinePosition, tangent);
    else if (m_Spline)
        m_Spline->m_Spline.GetPositionAtMeter(i_Meter, m_SplinePosition, tangent);
    m_SplineRotation = Quaternion::LookRotation(tangent);
    m_CurrentPercentage = splineLength() > 0 ? Clamp01(i_Meter / splineLength()) : 0;
}
void ZoSplineAnimator::Apply() {
    if (m_Target) m_Target->SetPose(m_CurrentPosition, m_CurrentRotation);
}
void ZoSplineAnimator::Restart() {
    m_CurrentTime = 0;
    m_CurrentMeter = StartMeter();
    m_IndexCache = -1;
    m_SmoothingVelocity = m_SmoothingAngularVelocity = {};
    TakePose(m_CurrentMeter);
    m_CurrentPosition = m_SplinePosition;
    m_CurrentRotation = m_SplineRotation;
    Apply();
    m_OnRestartEvent.Raise();
}
void ZoSplineAnimator::StartMovement() {
    if (std::exchange(m_Started, true)) return;
    m_OnStartMovementEvent.Raise();
}
void ZoSplineAnimator::StopMovement() {
    if (!m_Started) return;
    m_OnStopMovementEvent.Raise();
    m_Started = false;
}
void ZoSplineAnimator::SetSpeed(float i_Speed) {
    if (m_IsSpeedControlledByExternalSource) m_CurrentSpeed = i_Speed;
}
void ZoSplineAnimator::OnUpdate() {
    if (!m_Started) return;
    float dt = m_UseUnscaledTime ? Clock::unscaledDeltaTime : Clock::deltaTime;
    if (!m_IsSpeedControlledByExternalSource) m_CurrentSpeed = SpeedAt(m_CurrentMeter);
    m_CurrentTime += dt;
    m_CurrentMeter += m_CurrentSpeed * dt; // past the end it goes on growing, and the object rests there
    TakePose(m_CurrentMeter);
    auto limit = [](float i_Speed) { return i_Speed > 0 ? i_Speed : INFINITY; };
    m_CurrentPosition = m_SmoothPosition ? SmoothDamp(m_CurrentPosition, m_SplinePosition, m_SmoothingVelocity,
                                                      m_PositionSmoothingTime, dt, limit(m_PositionSmoothingMaxSpeed))
                                         : m_SplinePosition;
    if (m_FollowSplineRotation && m_SmoothRotation) {
        Vector3 now = m_CurrentRotation.euler(), to = m_SplineRotation.euler();
        auto damp = [&](float a, float b, float& io_Velocity) {
            return SmoothDamp(a, a + DeltaAngle(a, b), io_Velocity, m_RotationSmoothingTime, dt,
                              limit(m_RotationSmoothingMaxSpeed));
        };
        Vector3& v = m_SmoothingAngularVelocity;
        m_CurrentRotation = Quaternion::Euler(damp(now.x, to.x, v.x), damp(now.y, to.y, v.y), damp(now.z, to.z, v.z));
    } else if (m_FollowSplineRotation)
        m_CurrentRotation = m_SplineRotation;
    Apply();
}

void ZoSplineAnimatorEvents::OnEnabled() {
    m_SplineAnimator = GetComponent<ZoSplineAnimator>();
    if (m_SplineAnimator)
        m_SplineAnimator->onRestartEvent().Subscribe(this, &ZoSplineAnimatorEvents::OnSplineAnimatorRestart);
}
void ZoSplineAnimatorEvents::OnDisabled() {
    if (m_SplineAnimator)
        m_SplineAnimator->onRestartEvent().Unsubscribe(this, &ZoSplineAnimatorEvents::OnSplineAnimatorRestart);
}
void ZoSplineAnimatorEvents::OnSplineAnimatorRestart() {
    m_PrevPercentage = m_SplineAnimator ? m_SplineAnimator->currentPercentage() : 0;
}
int ZoSplineAnimatorEvents::AddEventAtMeter(float i_Meter, std::function<void()> i_Callback) {
    float length = m_SplineAnimator ? m_SplineAnimator->splineLength() : 0;
    return AddEventAtPercentage(length > 0 ? i_Meter / length : 0, std::move(i_Callback));
}
int ZoSplineAnimatorEvents::AddEventAtPercentage(float i_Percentage, std::function<void()> i_Callback) {
    m_Events.push_back({s_NextId, Clamp01(i_Percentage), std::move(i_Callback)});
    return s_NextId++;
}
void ZoSplineAnimatorEvents::RemoveEvent(int i_EventId) {
    std::erase_if(m_Events, [&](const auto& e) { return e.id == i_EventId; });
}
void ZoSplineAnimatorEvents::OnUpdate() {
    if (!m_SplineAnimator || !m_SplineAnimator->isStarted()) return;
    float now = m_SplineAnimator->currentPercentage();
    for (const auto& e : std::vector(m_Events))
        if (e.percentage > m_PrevPercentage && now >= e.percentage && e.callback) e.callback();
    m_PrevPercentage = now;
}

} // namespace framework

template struct engine::Class<framework::ZoSplineComponent>;
template struct engine::Class<framework::ZoSplineAnimator>;
template struct engine::Class<framework::ZoSplineAnimatorEvents>;
