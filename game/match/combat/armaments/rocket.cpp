/*
 * Flies one rocket as two simulations and shows a blend of them. Launch fills the local one from
 * the place of this copy and the remote one from the launch message; Fly advances both and passes
 * the blend to MoveTo, from where the base class sweeps and shows it.
 */
#include "game/match/combat/armaments/rocket.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "game/match/network/network.h"
#include "game/titledata/hangar/equipment.h"

template struct engine::Class<game::Rocket>;

namespace game {

void RocketSimulation::Simulate(float i_DeltaTime) {
    // The time owed from the launch is taken once, on top of the first step, and is zero from then
    // on.
    const float dt = std::exchange(timeToSimulate, 0.f) + i_DeltaTime;
    simulatedTime += dt;
    const float thrustTime = std::min(dt, std::max(0.f, accelerationTime - simulatedTime));
    velocity += rotation * Vector3::Forward() * (acceleration * thrustTime);
    position += velocity * dt;
}

void Rocket::Visit(Fields& v) {
    FlyingProjectile::Visit(v);
    v("radius", m_Radius);
    v("realigning", m_RealigningTimeInterval);
}
void Rocket::Launch(const ArmamentLaunch& i_Launch) {
    if (!MarkLaunched()) return;
    const Vector3 place = transform().position();
    const Quaternion turn = transform().rotation();
    // Without a body to take the velocity from, the launch speed along the rocket's own nose
    // serves.
    const Body* body = owner() ? owner()->GetComponent<Body>() : nullptr;
    m_LocalRocket = {place, body ? body->state().velocity : turn * Vector3::Forward() * i_Launch.velocity.magnitude(),
                     turn};
    m_RemoteRocket = {i_Launch.position, i_Launch.velocity, i_Launch.rotation};
    // A timestamp ahead of the local clock would give a negative time, so it counts as zero.
    m_RemoteRocket.timeToSimulate = std::max(0.f, Network::GetTimeFrom(i_Launch.timestamp)); // it has flown as long
    const float thrustTime = m_TdRocketMatch ? std::max(m_TdRocketMatch->accelerationTime, 0.f) : 0;
    for (RocketSimulation* rocket : {&m_LocalRocket, &m_RemoteRocket}) {
        rocket->accelerationTime = thrustTime;
        // A speed of 320 over 0.8 s gives 400. Without data thrustTime is 0, so this test also
        // guards the null pointer.
        rocket->acceleration = thrustTime > c_Tiny ? m_TdRocketMatch->speedMS() / thrustTime : 0;
    }
    StartAt(place, turn);
    RaiseLaunched();
}
void Rocket::Fly(float i_DeltaTime) {
    m_LocalRocket.Simulate(i_DeltaTime);
    m_RemoteRocket.Simulate(i_DeltaTime);
    // Keeps the division below sound when both ends of the interval are equal or reversed.
    const float length = std::max(m_RealigningTimeInterval.y - m_RealigningTimeInterval.x, 0.01f);
    // With 1.5 to 3.5 s, a lifetime of 2.5 gives 0.5; before 1.5 the local motion alone is shown,
    // after 3.5 the remote one.
    const float part = Clamp01((lifetime() - m_RealigningTimeInterval.x) / length);
    MoveTo(Lerp(m_LocalRocket.position, m_RemoteRocket.position, part),
           Slerp(m_LocalRocket.rotation, m_RemoteRocket.rotation, part));
}

FlyingProjectile::Figures Rocket::figures() const {
    Figures f{.damageType = DamageType::Rocket, .sweepRadius = m_Radius, .longestFlight = 10, .maxColliders = 32};
    // Without data the damage stays 0, so CalculateDamage returns false, yet the rocket still
    // sweeps and expires.
    if (!m_TdRocketMatch) return f;
    f.damage = m_TdRocketMatch->baseDamage;
    f.fullRadius = m_TdRocketMatch->maxDamageRadius;
    f.outerRadius = m_TdRocketMatch->minDamageRadius;
    f.waterFactor = m_TdRocketMatch->waterFactor;
    f.sweepRadius = m_TdRocketMatch->radius;
    return f;
}

} // namespace game
