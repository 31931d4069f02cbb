// Paths through points: straight between them, asked by metre or by part of the whole, and an animator that moves an
// object along one.
#pragma once

#include "engine/math/curve.h"
#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"
#include "framework/core/namespace.h"

#include <memory>

namespace framework {

struct ZoSplinePointInfo {
    float meter = 0, percentage = 0;
    Vector3 tangent = Vector3::Forward(), side = Vector3::Right();
};

class ZoSpline {
public:
    static constexpr int s_InvalidPointIndex = -1;
    struct Loading { // how points come in
        bool bSimplify = false;
        float simplifyTolerance = 0; // how far two directions may differ (1 - cosine) for the point between them to go
        bool bClamp = false;
        float minMeter = 0, maxMeter = 0;
        Vector3 posOffset;
        Quaternion rotOffset;
    };
    static ZoSpline BuildSplineFromFile(const std::string& i_FileContent,
                                        const Loading& i_Loading); // "x,y,z" lines; others are skipped
    static ZoSpline LoadAndBuildSplineFromFile(const std::string& i_ResourceFilePath, const Loading& i_Loading);

    int pointCount() const { return int(m_Points.size()); }
    float length() const { return m_Length; }
    Vector3 GetCenter() const;
    const Vector3* GetPointAtIndex(int i_Index) const;
    const ZoSplinePointInfo* GetPointInfoAtIndex(int i_Index) const; // the nearest valid index
    // The hint is the segment of the last answer: a mover that advances steadily finds the next one at once.
    bool GetPositionAtPercentage(float i_Percentage, int i_FromIndex, int& o_NewIndex, Vector3& o_Position,
                                 Vector3& o_Tangent) const;
    void GetPositionAtPercentage(float i_Percentage, Vector3& o_Position, Vector3& o_Tangent) const;
    bool GetPositionAtMeter(float i_Meter, int i_FromIndex, int& o_NewIndex, Vector3& o_Position,
                            Vector3& o_Tangent) const;
    void GetPositionAtMeter(float i_Meter, Vector3& o_Position, Vector3& o_Tangent) const;
    Vector3 GetNearestPointTo(const Vector3& i_Point, float& o_Meter) const;

    void AddPoint(const Vector3& i_SplinePoint) { InsertPoint(pointCount(), i_SplinePoint); }
    void InsertPoint(int i_Index, const Vector3& i_SplinePoint); // outside the list: throws RangeError
    void RemovePoint(int i_Index);
    void SetPointPosition(int i_Index, const Vector3& i_SplinePointPosition);
    void Visit(Fields& v);

private:
    void Refresh();
    void Simplify(float i_Tolerance);
    int FindSegment(float i_Percentage, int i_FromIndex) const;
    float PercentageAt(float i_Meter) const {
        return m_Length == 0 || i_Meter < 0 ? 0 : std::min(i_Meter / m_Length, 1.f);
    }

    std::vector<Vector3> m_Points;
    std::vector<ZoSplinePointInfo> m_PointInfo;
    float m_Length = 0;
};

class ZoSplineComponent : public Component {
public:
    ZoSpline m_Spline;
    bool m_AssumesInLocalSpace = false;
    std::string m_ResourceFilePath; // loaded when the component is created
    ZoSpline::Loading m_Loading;    // how; its offsets are those of the component
    void LoadSplineFromFile(const std::string& i_ResourceFilePath, ZoSpline::Loading i_Loading = {});
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
};

class ZoSplineAnimator : public Component {
public:
    enum class StartMethod : int32_t { Percentage, Meter };
    ENUM_NAMES_FRIEND(StartMethod)

    Ref<Transform> m_Target;
    Ref<ZoSplineComponent> m_Spline;
    bool m_UseUnscaledTime = false, m_IsSpeedControlledByExternalSource = false, m_UseFixedSpeed = true,
         m_UseLocalSearch = true;
    float m_Speed = 0.5f;
    Curve m_SpeedCurve; // over the metre
    Vector2 m_SpeedCurveShift, m_SpeedCurveScale{1, 1};
    StartMethod m_StartMethod = StartMethod::Percentage;
    float m_StartAtPercentage = 0, m_StartAtMeter = 0;
    bool m_SmoothPosition = false, m_FollowSplineRotation = true, m_SmoothRotation = false;
    float m_PositionSmoothingTime = 0, m_PositionSmoothingMaxSpeed = 0, m_RotationSmoothingTime = 0,
          m_RotationSmoothingMaxSpeed = 0;

    void StartMovement();
    void StopMovement();
    void Restart();
    void SetSpeed(float i_Speed); // only when the speed is controlled from outside
    void SetSpline(ZoSplineComponent* i_Spline) { m_Spline = i_Spline; }
    bool isStarted() const { return m_Started; }
    float speed() const { return m_CurrentSpeed; }
    float originalSpeed() const { return SpeedAt(m_CurrentMeter); }
    float originalSpeedAtStart() const;
    float animationTime() const;
    float currentTime() const { return m_CurrentTime; }
    float currentMeter() const { return m_CurrentMeter; }
    float currentPercentage() const { return m_CurrentPercentage; }
    float splineLength() const { return m_Spline ? m_Spline->m_Spline.length() : 0; }
    auto& onStartMovement() { return m_OnStartMovementEvent.port(); }
    auto& onStopMovementEvent() { return m_OnStopMovementEvent.port(); }
    auto& onRestartEvent() { return m_OnRestartEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    float SpeedAt(float i_Meter) const;
    float StartMeter() const;
    void TakePose(float i_Meter);
    void Apply();
    bool m_Started = false;
    float m_CurrentTime = 0, m_CurrentMeter = 0, m_CurrentPercentage = 0, m_CurrentSpeed = 0;
    int m_IndexCache = -1;
    Vector3 m_SplinePosition, m_CurrentPosition, m_SmoothingVelocity, m_SmoothingAngularVelocity;
    Quaternion m_SplineRotation, m_CurrentRotation;
    Event<> m_OnStartMovementEvent, m_OnStopMovementEvent, m_OnRestartEvent;
};

// Calls back when the animator beside it passes given places.
class ZoSplineAnimatorEvents : public Component {
public:
    int AddEventAtMeter(float i_Meter, std::function<void()> i_Callback);
    int AddEventAtPercentage(float i_Percentage, std::function<void()> i_Callback);
    void RemoveEvent(int i_EventId);
    void Clear() { m_Events.clear(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStart() override { OnSplineAnimatorRestart(); }
    void OnUpdate() override;

private:
    struct ZoSplineEvent {
        int id;
        float percentage;
        std::function<void()> callback;
    };
    void OnSplineAnimatorRestart();
    static inline int s_NextId = 0;
    std::vector<ZoSplineEvent> m_Events;
    Ref<ZoSplineAnimator> m_SplineAnimator;
    float m_PrevPercentage = 0;
};

} // namespace framework
