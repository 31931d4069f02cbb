/*
 * Carries the motion of a body forward in time and pulls a body towards a wanted motion. After
 * does the first in one closed formula, AircraftKinematicState in small steps that keep the
 * velocities fixed in the body's frame. Steer then changes velocities or pose of the applied
 * motion, and its caller hands the result to the body.
 */
#include "game/match/aircraft/body_motion.h"

#include "engine/objects/fields.h"
#include "framework/core/vector_libraries.h"
#include "game/records/spawn_data.h"

namespace game {

BodyMotion BodyMotion::After(float i_Time) const {
    const float speed = angularVelocity.magnitude();
    const float angle = speed * i_Time;
    // The formula below divides by the speed of turning, so a turn this small is taken as a
    // straight line. The absolute value lets a negative time go back along the same curve.
    if (std::abs(angle) < 1e-4f) return {position + velocity * i_Time, rotation, velocity, angularVelocity};
    // Velocities that stay as they are in the body's frame turn with it about one axis of the world.
    const Vector3 axis = angularVelocity / speed;
    // The part along the axis stays as it is, the part across it goes round a circle.
    const Vector3 along = axis * Dot(velocity, axis);
    const Vector3 across = velocity - along;
    const Vector3 aside = Cross(axis, across);
    const float sine = std::sin(angle);
    const float cosine = std::cos(angle);
    const float half = angle / 2;
    const Vector3 turn = axis * std::sin(half);
    // Flying 100 m/s along z while turning 1 rad/s about y, a quarter turn moves the body by (100,
    // 0, 100) and leaves a velocity of (100, 0, 0). The turn stands left of the rotation because
    // its axis is one of the world.
    return {position + along * i_Time + (across * sine + aside * (1 - cosine)) / speed,
            (Quaternion(turn.x, turn.y, turn.z, std::cos(half)) * rotation).normalized(),
            along + across * cosine + aside * sine, angularVelocity};
}

void BodyMotion::OnArrived() const {
    constexpr float c_FastestTurn = 1000; // radians a second
    if (velocity.magnitude() > AircraftSpawnData::c_Fastest || angularVelocity.magnitude() > c_FastestTurn)
        throw WireError("a motion that no aircraft can have");
}

// The inverse rotation brings the world's velocities into the body's frame, from where Step turns
// them back with each new attitude.
AircraftKinematicState::AircraftKinematicState(const BodyMotion& i_Motion)
    : m_Motion(i_Motion),
      m_LocalLinearVelocity(i_Motion.rotation.inverse() * i_Motion.velocity),
      m_LocalAngularVelocity(i_Motion.rotation.inverse() * i_Motion.angularVelocity) {}

// The velocities come from the attitude at the start of the step, and the position moves before
// the rotation turns. So the velocity that is kept belongs to the attitude before the turn.
void AircraftKinematicState::Step(float i_DeltaTime) {
    m_SimulatedTime += i_DeltaTime;
    m_Motion.velocity = m_Motion.rotation * m_LocalLinearVelocity;
    m_Motion.angularVelocity = m_Motion.rotation * m_LocalAngularVelocity;
    m_Motion.position += m_Motion.velocity * i_DeltaTime;
    m_Motion.rotation =
        ZoQuaternionFunctionLibrary::Integrate(m_Motion.rotation, m_Motion.angularVelocity, i_DeltaTime);
}
// With 0.05 s and steps of 0.02 s it makes two steps and returns 0.01 s, which the caller keeps
// for the next time. A time shorter than a step, or a step near zero, comes back whole and nothing
// moves.
float AircraftKinematicState::Evolve(float i_Time, float i_Step) {
    const float steps = i_Step < c_Tiny ? 0 : std::floor(i_Time / i_Step);
    if (!(steps >= 1) || !std::isfinite(steps)) return i_Time;
    for (int i = 0; i < int(steps); ++i) Step(i_Step);
    const float left = i_Time - steps * i_Step;
    return left < c_Tiny ? 0 : left;
}

void Reconciliation::Visit(Fields& v) {
    v("linearReconciliationWithVelocity", bLinearWithVelocity);
    v("linearReconciliationTime", linearTime);
    v("linearReconciliationInterpolationFactor", linearFactor);
    v("angularReconciliationWithVelocity", bAngularWithVelocity);
    v("angularReconciliationTime", angularTime);
    v("angularReconciliationUseShortestArc", bAngularUseShortestArc);
    v("angularReconciliationInterpolationFactor", angularFactor);
}
// With velocity, an error of 10 m and a linearTime of 0.5 s add 20 m/s to the target's velocity,
// and the position waits for the body to move. Without it, a factor of 0.1 shifts the position by
// 1 m at once and leaves the velocity alone.
template <class Motion>
void Reconciliation::Steer(Motion& io_Applied, const Motion& i_Target) const {
    auto perSecond = [](float i_Time) { return i_Time > c_Tiny ? 1 / i_Time : 1; };
    // A factor above 1 is cut to 1, so that the body does not jump past its target.
    auto part = [](float i_Factor) { return i_Factor > c_Tiny ? std::min(i_Factor, 1.f) : 1; };
    const Vector3 error = i_Target.position - io_Applied.position;
    if (bLinearWithVelocity)
        io_Applied.velocity = i_Target.velocity + error * perSecond(linearTime);
    else
        io_Applied.position += error * part(linearFactor);
    if (bAngularWithVelocity)
        io_Applied.angularVelocity =
            i_Target.angularVelocity + ZoQuaternionFunctionLibrary::ComputeRotationDelta(
                                           io_Applied.rotation, i_Target.rotation, bAngularUseShortestArc) *
                                           perSecond(angularTime);
    else
        io_Applied.rotation = Slerp(io_Applied.rotation, i_Target.rotation, part(angularFactor));
}
// The body of the template stands in this source file, so each type that others steer needs its
// own line here, or it will not link.
template void Reconciliation::Steer(BodyMotion&, const BodyMotion&) const;
template void Reconciliation::Steer(BodyState&, const BodyState&) const;

} // namespace game
