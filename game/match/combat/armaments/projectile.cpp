/*
 * Carries a projectile from its set-up to its end. SetUp gives it a number and an owner; once
 * launched, a flying one is moved by Fly in the physics step and then swept along the stretch it
 * has just covered. A hit calls TriggerExplode, which hides the copy and, on the master, hands the
 * explosion to ArmamentsNetworkHelper. Explode puts the copy where it is told, and there the
 * master adds the damage. The flags for launched, triggered and exploded steer this: it flies
 * while the first is set and the other two are not.
 */
#include "game/match/combat/armaments/projectile.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/match/combat/armaments/armaments_network_helper.h"
#include "game/match/network/network_object.h"

namespace game {

void ProjectileLayers::Visit(Fields& v) {
    v("harms", damage, LayerNames{});
    v("ground", ground, LayerNames{});
    v("sea", sea, LayerNames{});
    v("hits", extra, LayerNames{});
}

void Projectile::Visit(Fields& v) {
    v("model", m_Model);
}
void Projectile::OnEnabled() {
    ZoPhysicsManager::RegisterObjectMain(this);
    ArmamentsNetworkHelper::RegisterMain(this);
}
void Projectile::OnDisabled() {
    ArmamentsNetworkHelper::UnregisterMain(this);
    ZoPhysicsManager::UnregisterObjectMain(this);
}
void Projectile::SetUp(Setup i_Setup) {
    ArmamentsNetworkHelper::UnregisterMain(this); // it is known by its number
    m_Setup = std::move(i_Setup);
    // Later code asks this reference, not the bare pointer in m_Setup, which cannot tell whether
    // the owner still exists.
    m_Owner = m_Setup.owner;
    m_Source = EntityHealthDamageSource::Of(m_Setup.owner);
    m_Source.bValidSourcePlayerId = !m_Source.sourcePlayerId.empty();
    // While disabled it stays unregistered; OnEnabled does it later, under the new number.
    if (IsActiveAndEnabled()) ArmamentsNetworkHelper::RegisterMain(this);
}
// Works on a copy, so the player and aircraft remembered at set-up still get the credit after the
// owner is gone.
EntityHealthDamageSource Projectile::source() const {
    EntityHealthDamageSource source = m_Source;
    if (!m_Owner) source.sourceNetworkObjectId = NetworkObject::INVALID_OBJECT_ID; // it may be another's by now
    return source;
}
bool Projectile::IsOwners(const Collider& i_Collider) const {
    return m_Owner && (&i_Collider.object() == m_Owner.get() || &i_Collider.object().top() == m_Owner.get());
}
bool Projectile::MarkLaunched() {
    return !std::exchange(m_bLaunched, true);
}
bool Projectile::MarkExploded() {
    return !std::exchange(m_bExploded, true);
}
void Projectile::TriggerExplode(float i_Factor, bool i_bWater) {
    // The first touch counts. The flag also ends IsFlying(), so the copy neither moves nor sweeps
    // while it waits.
    if (std::exchange(m_bExplodeTriggered, true)) return;
    if (m_Model) m_Model->SetActive(false);
    if (Network::bIsMaster()) ArmamentsNetworkHelper::ExplodeMain(this, i_Factor, i_bWater);
}
// Damage 900 with a damageFactor of 1.2 gives 1080; both radii take radiusFactor instead. The
// modifiers go by address, so the blast must not outlive this projectile.
Blast Projectile::NewBlast(DamageType i_Type, float i_Damage, float i_FullRadius, float i_OuterRadius) const {
    return {.type = i_Type,
            .damage = i_Damage * m_Setup.damageFactor,
            .fullRadius = i_FullRadius * m_Setup.radiusFactor,
            .outerRadius = i_OuterRadius * m_Setup.radiusFactor,
            .layerMask = m_Setup.layers.damage,
            .spared = m_Owner.get(),
            .entityDamageModifiers = &m_Setup.entityDamageModifiers};
}

// --- Flying

void FlyingProjectile::StartAt(const Vector3& i_Position, const Quaternion& i_Rotation) {
    // Equal poses leave no way to sweep and nothing to interpolate, so a jump to a new place
    // strikes nothing in between.
    m_PrevPosition = m_Position = i_Position;
    m_PrevRotation = m_Rotation = i_Rotation;
}
// To be called once a step: a second call would drop the first stretch from the sweep.
void FlyingProjectile::MoveTo(const Vector3& i_Position, const Quaternion& i_Rotation) {
    m_PrevPosition = std::exchange(m_Position, i_Position);
    m_PrevRotation = std::exchange(m_Rotation, i_Rotation);
}
void FlyingProjectile::OnLateUpdate() {
    if (!IsFlying()) return;
    const float part = Physics::interpolation();
    transform().SetPose(Lerp(m_PrevPosition, m_Position, part), Slerp(m_PrevRotation, m_Rotation, part));
}
void FlyingProjectile::PhysicsStep(float i_DeltaTime) {
    // Fly comes before the time is added, so in the first step lifetime() is still 0.
    if (IsFlying()) Fly(i_DeltaTime);
    if (bLaunched()) m_Lifetime += i_DeltaTime; // also while it waits for word of its end, which may never come
}
void FlyingProjectile::PostPhysicsStep(float) {
    const Vector3 way = m_Position - m_PrevPosition;
    const float length = way.magnitude();
    // Also keeps the division by length below from dividing by zero.
    if (!IsFlying() || length <= 1e-5f) return;
    const Figures f = figures();
    const uint32_t layers = setup().layers.all();
    RayHit hits[32];
    const int count = f.sweepRadius > c_Tiny
                          ? Physics::SphereCast(m_PrevPosition, f.sweepRadius, way / length, length, hits, layers, true)
                          : Physics::Raycast(m_PrevPosition, way / length, length, hits, layers, true);
    for (const RayHit& hit : std::span(hits).first(size_t(count))) { // nearest first
        // Distance 0 means that the sweep began inside the collider, which counts only with
        // bStartsInside.
        if (!hit.collider || IsOwners(*hit.collider) || (hit.distance <= 0 && !f.bStartsInside)) continue;
        // Set before the trigger, which passes on a factor and the water but no place; position()
        // answers with this one.
        m_Position = hit.distance > 0 ? hit.point : m_PrevPosition;
        const bool bWater = setup().layers.sea & 1u << hit.collider->object().layer();
        return TriggerExplode(bWater ? f.waterFactor : 1, bWater);
    }
}
void FlyingProjectile::EndPhysics(int, float) {
    if (bLaunched() && m_Lifetime > figures().longestFlight) Destroy(&object());
}

// Changes no health. It returns false when the figures hold no damage, but true when nobody was
// struck; then o_Source stays empty.
bool FlyingProjectile::CalculateDamage(const Vector3& i_Point, float i_Factor, EntityHealthDamageSource& o_Source,
                                       EntityHealthNetworkHelper::Damages& o_Damages) const {
    o_Source = {};
    o_Damages.Clear();
    const Figures f = figures();
    if (f.damage <= 0) return false;
    Blast blast = NewBlast(f.damageType, f.damage, f.fullRadius, f.outerRadius);
    blast.strength = std::max(i_Factor, 0.f);
    blast.maxColliders = f.maxColliders;
    blast.Strike(i_Point, o_Damages);
    if (o_Damages.damageCount() > 0) o_Source = source();
    return true;
}
void FlyingProjectile::Explode(const Explosion& i_Explosion) {
    // A repeated call ends here, so damage and event come once.
    if (!MarkExploded()) return;
    StartAt(i_Explosion.position, i_Explosion.rotation);
    transform().SetPose(i_Explosion.position, i_Explosion.rotation);
    const float factor = std::max(i_Explosion.factor, 0.f);
    if (Network::bIsMaster()) {
        EntityHealthDamageSource source;
        EntityHealthNetworkHelper::Damages damages;
        if (CalculateDamage(i_Explosion.position, factor, source, damages))
            EntityHealthNetworkHelper::AddDamagesMain(source, damages);
    }
    // An outer radius of 18 with radiusFactor 1 and factor 0.5 is told as 9. Listeners hear it
    // before the object is destroyed.
    RaiseExploded(i_Explosion.position, figures().outerRadius * setup().radiusFactor * factor, i_Explosion.bWater);
    Destroy(&object());
}

} // namespace game
