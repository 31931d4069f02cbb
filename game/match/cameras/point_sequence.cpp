/*
 * Measures a line through points and moves an object along it at constant speed. Each change of
 * the points rebuilds the total length and the part of it reached at each point, and the lookup
 * relies on these to turn a part of the way into a place and a direction. The follower adds up the
 * distance travelled, asks for the matching place, and smooths only its gaze, so it keeps exactly
 * to the line while turning softly at corners.
 */
#include "game/match/cameras/point_sequence.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"

#include <cmath>

namespace game {

void PointSequence::AddPoint(const Vector3& i_Position) {
    m_Points.push_back(i_Position);
    UpdateInfo();
}
void PointSequence::RemovePoint(int i_Index) {
    if (!IsIndex(i_Index)) return;
    m_Points.erase(m_Points.begin() + i_Index);
    UpdateInfo();
}
void PointSequence::ParsePointSequence(std::vector<Vector3> i_Positions) {
    m_Points = std::move(i_Positions);
    UpdateInfo();
}
void PointSequence::UpdateInfo() {
    m_Length = 0;
    m_Percentages.assign(m_Points.size(), 0);
    for (size_t i = 1; i < m_Points.size(); ++i) {
        m_Length += Distance(m_Points[i - 1], m_Points[i]);
        m_Percentages[i] = m_Length;
    }
    // Points at 0, 3 and 7 along the way become 0, 3/7 and 1. If all points coincide, the length
    // is 0 and so is each part, which avoids dividing by zero.
    for (float& part : m_Percentages) part = m_Length > 0 ? part / m_Length : 0;
}
void PointSequence::ComputePositionAndRotationAtPercentage(float i_Percentage, Vector3& o_Position,
                                                           Vector3& o_Direction) const {
    o_Position = o_Direction = {};
    if (m_Points.empty()) return;
    const float wanted = Clamp01(i_Percentage);
    // Ends at the last point whose part is not beyond the wanted one, which also steps over points
    // that lie on the same spot.
    int from = 0;
    while (from + 1 < pointsListCount() && m_Percentages[size_t(from) + 1] <= wanted) ++from;
    const bool bEnd = from + 1 == pointsListCount();
    const int to = bEnd ? from : from + 1;
    const float way = m_Percentages[size_t(to)] - m_Percentages[size_t(from)];
    const float part = way > 0 ? Clamp01((wanted - m_Percentages[size_t(from)]) / way) : 0;
    o_Position = Lerp(m_Points[size_t(from)], m_Points[size_t(to)], part);
    const int last = bEnd && from > 0 ? from - 1 : from; // at the end it still looks along the last stretch
    o_Direction = (GetPointAtIndex(last + 1) - m_Points[size_t(last)]).normalized();
    // With a single point, the line above has looked up an index past the end and got the origin,
    // so its direction means nothing.
    if (pointsListCount() == 1) o_Direction = {};
}

void PointSequenceComponent::Visit(Fields& v) {
    v("points", m_Points);
}

void PointSequenceFollower::Visit(Fields& v) {
    v("sequence", m_PointSequenceComponent);
    v("loop", m_bLoopMovement);
    v("speed", m_Speed);
    v("smoothTime", m_SmoothTime);
}
void PointSequenceFollower::OnStart() {
    m_CurrentTraveledDistance = 0;
    StartMovement();
}
void PointSequenceFollower::StartMovement() {
    // The exchange lets a second call pass without raising the event again. The distance is not
    // reset, so after a stop the movement goes on from the same place.
    if (!std::exchange(m_bStarted, true)) m_OnMovementStarted.Raise();
}
void PointSequenceFollower::StopMovement() {
    if (!m_bStarted) return;
    m_OnMovementStopped.Raise();
    m_bStarted = false;
}
void PointSequenceFollower::OnUpdate() {
    if (!m_bStarted || !m_PointSequenceComponent) return;
    const PointSequence& sequence = m_PointSequenceComponent->sequence();
    const float length = sequence.length();
    // Compared before the step, so the step that passes the end is still carried out: on a length
    // of 7, a distance of 7.1 is held to the last point, and later frames leave the object alone.
    if (!m_bLoopMovement && m_CurrentTraveledDistance > length) return;
    m_CurrentTraveledDistance += m_Speed * Clock::deltaTime;
    // On a loop the surplus carries over: 7.1 of 7 goes on at 0.1, with no halt at the seam.
    if (m_bLoopMovement) m_CurrentTraveledDistance = length > 0 ? std::fmod(m_CurrentTraveledDistance, length) : 0;
    Vector3 position, direction;
    sequence.ComputePositionAndRotationAtPercentage(length > 0 ? m_CurrentTraveledDistance / length : 0, position,
                                                    direction);
    const Vector3 forward = SmoothDamp(transform().forward(), direction, m_Velocity, m_SmoothTime, Clock::deltaTime);
    // A smoothed gaze can shrink to almost nothing, as when the way turns straight back; there is
    // then no direction to look along, and the old rotation stays.
    transform().SetPose(position, forward.sqrMagnitude() > c_Tiny
                                      ? Quaternion::LookRotation(forward.normalized(), Vector3::Up())
                                      : transform().rotation());
}

} // namespace game

template struct engine::Class<game::PointSequenceComponent>;
template struct engine::Class<game::PointSequenceFollower>;
