#include "game/match/aircraft/body_motion.h"

#include "engine/objects/fields.h"
#include "framework/core/vector_libraries.h"

namespace game {

AircraftKinematicState::AircraftKinematicState(const BodyMotion& i_Motion)
    : m_Motion(i_Motion),
      m_LocalLinearVelocity(i_Motion.rotation.inverse() * i_Motion.velocity),
      m_LocalAngularVelocity(i_Motion.rotation.inverse() * i_Motion.angularVelocity) {}

void AircraftKinematicState::Step(float i_DeltaTime) {
    m_SimulatedTime += i_DeltaTime;
    m_Motion.velocity = m_Motion.rotation * m_LocalLinearVelocity;
    m_Motion.angularVelocity = m_Motion.rotation * m_LocalAngularVelocity;
    m_Motion.position += m_Motion.velocity * i_DeltaTime;
    m_Motion.rotation =
        ZoQuaternionFunctionLibrary::Integrate(m_Motion.rotation, m_Motion.angularVelocity, i_DeltaTime);
}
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
    v("angularReconciliationInterpolationFactor", angularFactor);
}
template <class Motion>
void Reconciliation::Steer(Motion& io_Applied, const Motion& i_Target) const {
    auto perSecond = [](float i_Time) { return i_Time > c_Tiny ? 1 / i_Time : 1; };
    auto part = [](float i_Factor) { return i_Factor > c_Tiny ? std::min(i_Factor, 1.f) : 1; };
    const Vector3 error = i_Target.position - io_Applied.position;
    if (bLinearWithVelocity)
        io_Applied.velocity = i_Target.velocity + error * perSecond(linearTime);
    else
        io_Applied.position += error * part(linearFactor);
    if (bAngularWithVelocity)
        io_Applied.angularVelocity = i_Target.angularVelocity + ZoQuaternionFunctionLibrary::ComputeRotationDelta(
                                                                    io_Applied.rotation, i_Target.rotation) *
                                                                    perSecond(angularTime);
    else
        io_Applied.rotation = Slerp(io_Applied.rotation, i_Target.rotation, part(angularFactor));
}
template void Reconciliation::Steer(BodyMotion&, const BodyMotion&) const;
template void Reconciliation::Steer(BodyState&, const BodyState&) const;

} // namespace game
