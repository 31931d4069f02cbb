/*
 * Moves a bomb along a parabola that depends only on the values of its release and the time since,
 * and foretells where it will land and what it will hurt. Launch stores those values; Fly and
 * VelocityAt reckon from them, while the predictions go on from the present place and velocity.
 */
#include "game/match/combat/armaments/bomb.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "game/match/combat/armaments/armaments_utility.h"
#include "game/match/combat/places/altimetry.h"
#include "game/titledata/hangar/equipment.h"

template struct engine::Class<game::Bomb>;

namespace game {

void Bomb::Launch(const Vector3& i_StartVelocity, const Vector3& i_CorrectionVelocity) {
    if (!MarkLaunched()) return;
    m_StartPosition = transform().position();
    m_StartRotation = transform().rotation();
    m_StartVelocity = i_StartVelocity;
    m_CorrectionVelocity = i_CorrectionVelocity;
    StartAt(m_StartPosition, m_StartRotation);
    // Comes last, so that whoever listens finds the path already set.
    RaiseLaunched();
}
Vector3 Bomb::VelocityAt(float i_Time) const {
    return m_StartVelocity + m_CorrectionVelocity + Physics::gravity * i_Time;
}
void Bomb::Fly(float i_DeltaTime) {
    constexpr float c_TimeToTurn = 1.5f; // s, until it falls nose first
    const float time = lifetime() + i_DeltaTime;
    const Vector3 velocity = VelocityAt(time);
    Quaternion rotation = m_StartRotation;
    // At 1 m/s or less the direction says too little, so the first rotation stays. Otherwise the
    // turn grows with time: after 0.75 s it is half done.
    if (velocity.sqrMagnitude() > 1)
        rotation = Slerp(m_StartRotation, Quaternion::LookRotation(velocity, m_StartRotation * Vector3::Up()),
                         Clamp01(time / c_TimeToTurn));
    // From its start, not from its last place: so no step adds an error, however long it falls.
    MoveTo(m_StartPosition + (m_StartVelocity + m_CorrectionVelocity) * time + Physics::gravity * (0.5f * time * time),
           rotation);
}

FlyingProjectile::Figures Bomb::figures() const {
    Figures f{.damageType = DamageType::Bomb, .sweepRadius = 0.2f, .longestFlight = 50, .bStartsInside = true};
    // Without data the figures for damage keep their defaults.
    if (!m_TdBombMatch) return f;
    f.damage = m_TdBombMatch->baseDamage;
    f.fullRadius = m_TdBombMatch->maxDamageRadius;
    f.outerRadius = m_TdBombMatch->minDamageRadius;
    f.waterFactor = m_TdBombMatch->waterFactor;
    return f;
}

Vector3 Bomb::PredictImpactPoint() const {
    float time;
    return ArmamentsUtility::ComputeBombImpactPoint(position(), velocity(), setup().layers.ground | setup().layers.sea,
                                                    time);
}
bool Bomb::PredictDamage(EntityHealthDamageSource& o_Source, EntityHealthNetworkHelper::Damages& o_Damages) const {
    const Vector3 point = PredictImpactPoint();
    // Only a point that is practically all sea counts as water; on the shore the blast keeps its
    // full strength.
    const bool bWater = AltimetryManager::GetSeaFactorMain(point.x, point.z) > 0.99f;
    return CalculateDamage(point, bWater ? figures().waterFactor : 1, o_Source, o_Damages);
}

} // namespace game
