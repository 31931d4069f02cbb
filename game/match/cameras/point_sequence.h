// A way through points, and somebody who goes along it at a steady pace: how the camera of those who wait passes the islands.
#pragma once

#include "engine/math/vector.h"
#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "game/common/namespace.h"

#include <vector>

namespace game {

class PointSequence {
public:
    int pointsListCount() const { return int(m_Points.size()); }
    float length() const { return m_Length; }
    Vector3 GetPointAtIndex(int i_Index) const { // beyond the ends: the origin
        return IsIndex(i_Index) ? m_Points[size_t(i_Index)] : Vector3();
    }
    float GetPercentageAtPointIndex(int i_Index) const { // of the length, up to there
        return IsIndex(i_Index) ? m_Percentages[size_t(i_Index)] : 0;
    }
    void AddPoint(const Vector3& i_Position);
    void RemovePoint(int i_Index);
    void Clear() { ParsePointSequence({}); }
    void ParsePointSequence(std::vector<Vector3> i_Positions);
    // Where it is at a part of the way, and where it leads there.
    void ComputePositionAndRotationAtPercentage(float i_Percentage, Vector3& o_Position, Vector3& o_Direction) const;

private:
    bool IsIndex(int i_Index) const { return i_Index >= 0 && i_Index < pointsListCount(); }
    void UpdateInfo();
    std::vector<Vector3> m_Points;
    std::vector<float> m_Percentages;
    float m_Length = 0;
};

class PointSequenceComponent : public Component {
public:
    PointSequence& sequence() { return m_PointSequence; }
    const PointSequence& sequence() const { return m_PointSequence; }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override { m_PointSequence.ParsePointSequence(m_Points); }

private:
    std::vector<Vector3> m_Points; // as authored
    PointSequence m_PointSequence;
};

// Moves its own object along the points, from the start on.
class PointSequenceFollower : public Component {
public:
    void StartMovement();
    void StopMovement(); // where it is
    void SetPointSequenceComponent(PointSequenceComponent* i_Sequence) { m_PointSequenceComponent = i_Sequence; }
    auto& onMovementStarted() { return m_OnMovementStarted.port(); }
    auto& onMovementStopped() { return m_OnMovementStopped.port(); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    Ref<PointSequenceComponent> m_PointSequenceComponent;
    bool m_bLoopMovement = false, m_bStarted = false;
    float m_Speed = 10, m_SmoothTime = 0.2f; // m/s; s, for its gaze
    Vector3 m_Velocity;
    float m_CurrentTraveledDistance = 0;
    Event<> m_OnMovementStarted, m_OnMovementStopped;
};

} // namespace game
