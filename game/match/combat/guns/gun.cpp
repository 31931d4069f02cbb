/*
 * Fires a gun, flies its bullets and deals their damage. OnPostPhysicsStep turns elapsed time into
 * whole bullets, gathers them into groups, moves the groups in the air and sweeps each along its
 * way; OnHit then draws how many bullets strike. The same step advances magazine, heat and timers
 * in m_State. The numbers come from the title data that SetGunIdAndLevel looks up, changed by the
 * modifiers of the owner's aircraft; without that data the step does nothing. Extract and
 * ApplyState carry the running state across in one fixed order.
 */
#include "game/match/combat/guns/gun.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/gun_sockets.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/modifiers.h"

template struct engine::Class<game::Gun>;
template struct engine::NetworkRecordType<game::Gun::StateLogic>;

namespace game {

// --- Bullets in the air

void Gun::BulletGroup::Simulate(float i_DeltaTime) {
    timer += i_DeltaTime;
    prevVelocity = currentVelocity;
    currentVelocity += Physics::gravity * gravityScale * i_DeltaTime;
    prevPosition = currentPosition;
    currentPosition += currentVelocity * i_DeltaTime;
}
// Needs a preceding Simulate, as a group that hasn't moved has no way to sweep and hits nothing.
// o_Hit is written only when the result is true. The buffer is overwritten by each call.
bool Gun::BulletGroup::RunCollisionCheck(float i_Radius, uint32_t i_LayerMask, const SceneObject* i_Ignored,
                                         std::span<RayHit> i_Buffer, RayHit& o_Hit) const {
    Vector3 way = currentPosition - prevPosition;
    float length = way.magnitude();
    if (length <= 1e-5f) return false;
    int count = i_Radius > c_Tiny
                    ? Physics::SphereCast(prevPosition, i_Radius, way / length, length, i_Buffer, i_LayerMask, true)
                    : Physics::Raycast(prevPosition, way / length, length, i_Buffer, i_LayerMask, true);
    // The nearest contact may be the shooter's own collider or lie beyond the range, so the search
    // goes on to the first one that counts. i_Ignored covers the object itself and whatever has it
    // at its top.
    for (const RayHit& hit : i_Buffer.first(size_t(count))) { // nearest first
        if (!hit.collider || hit.distance <= 0 || Distance(hit.point, originPosition) > range) continue;
        SceneObject& object = hit.collider->object();
        if (&object == i_Ignored || &object.top() == i_Ignored) continue;
        o_Hit = hit;
        return true;
    }
    return false;
}
// Goes from 1 at i_From straight down to i_Least at i_To and stays level outside. From 100 to 500
// with a least of 0.4, a distance of 300 gives t = 0.5 and so 0.7. Equal distances would divide by
// zero, so they give 1 everywhere.
static float Falloff(float i_Distance, float i_From, float i_To, float i_Least) {
    float t = i_From == i_To ? 0 : Clamp01((i_Distance - i_From) / (i_To - i_From));
    return (i_Least - 1) * t + 1;
}
float Gun::BulletGroup::PrecisionAt(float i_Distance) const {
    return Falloff(i_Distance, maxPrecisionDistance, minPrecisionDistance, minPrecision);
}
// Each bullet is drawn by itself, so the count varies from call to call: 10 bullets at a precision
// of 0.7 give 7 on average.
int Gun::CalculateNumBulletsOnHit(int i_NumBullets, float i_Precision) {
    int hits = 0;
    for (int i = 0; i < i_NumBullets; ++i) hits += Random::Shared().Value() <= Clamp01(i_Precision);
    return hits;
}

// --- What it is

void Gun::Visit(Fields& v) {
    v("fireSource", m_FireSource);
    v("yaw", m_GraphicsYaw);
    v("pitch", m_GraphicsPitch);
}
void Gun::Mount(const Mounting& i_Mounting) {
    // The old id and level are put back after the copy, so that SetGunIdAndLevel can compare them
    // with the new ones. Otherwise it would find them equal, return early and never load the data.
    std::string id = m_Mounting.gunId;
    int level = m_Mounting.level;
    m_Mounting = i_Mounting;
    m_Mounting.gunId = id;
    m_Mounting.level = level;
    m_Owner = i_Mounting.owner;
    m_OwnerRigidbody = m_Owner ? m_Owner->GetComponent<Body>() : nullptr;
    m_OwnerAircraft = m_Owner ? m_Owner->GetComponent<IEntityAircraft>() : nullptr;
    SetGunIdAndLevel(i_Mounting.gunId, i_Mounting.level);
}
void Gun::SetGunIdAndLevel(const std::string& i_Id, int i_Level) {
    // Mounting the same gun again must not refill its magazine, so nothing happens without a
    // change.
    if (i_Id == m_Mounting.gunId && i_Level == m_Mounting.level) return;
    m_Mounting.gunId = i_Id;
    m_Mounting.level = i_Level;
    m_TdGunMatch = i_Id.empty() ? nullptr : GamePlayFab::Get<PTD_GunsMatch>()->GetByIdAndLevel(i_Id, i_Level);
    m_TdExtGun = i_Id.empty() ? nullptr : GamePlayFab::Get<EXT_Guns>()->GetByIdAndLevel(i_Id, i_Level);
    // A new gun starts with a full magazine, while heat and timers stay as they were. An empty id
    // leaves the gun without data and its magazine at 0.
    m_State.magazine = m_TdGunMatch ? m_TdGunMatch->magazineSize : 0;
    m_OnGunIdChangedEvent.Raise(i_Id);
}
Vector3 Gun::ownerVelocity() const {
    return m_OwnerRigidbody ? m_OwnerRigidbody->state().velocity : Vector3();
}
// The mounting's override goes before the gun's own fire source, and the gun's transform stands in
// when neither is set.
Transform& Gun::fireSource() const {
    return m_Mounting.fireSourceOverride ? *m_Mounting.fireSourceOverride : m_FireSource ? *m_FireSource : transform();
}
int Gun::numBarrels() const {
    return m_TdGunMatch ? m_TdGunMatch->numBarrels : 0;
}
float Gun::bulletSpeed() const {
    return m_TdGunMatch ? m_TdGunMatch->bulletSpeed : 0;
}

// --- Its numbers

float Gun::ComputeModifier(TargetProperty i_All, TargetProperty i_MachineGun, TargetProperty i_Turret) const {
    if (!m_OwnerAircraft) return 0;
    float total = m_OwnerAircraft->ComputeTotalModifierValue(i_All);
    if (gunType() != Type::Unknown)
        total += m_OwnerAircraft->ComputeTotalModifierValue(gunType() == Type::MachineGun ? i_MachineGun : i_Turret);
    return total;
}
using TP = TargetProperty;
// Modifiers are fractions: 0.1 for all guns and 0.05 for this type make 1000 into 1150. A sum
// below -1 would turn the range negative, hence the floor at 0.
float Gun::ComputeRange() const {
    return m_TdGunMatch ? std::max(0.f, m_TdGunMatch->bulletRange *
                                            (1 + ComputeModifier(TP::AirplaneGunRange, TP::AirplaneMachineGunRange,
                                                                 TP::AirplaneTurretRange)))
                        : 0;
}
// Here a positive modifier shortens the time: 4 s with 0.25 become 3 s. From a sum of 1 on, the
// time is 0.
float Gun::ComputeMagazineRechargeTime() const {
    return m_TdGunMatch ? std::max(0.f, m_TdGunMatch->magazineRechargeTime *
                                            (1 - ComputeModifier(TP::AirplaneGunReload, TP::AirplaneMachineGunReload,
                                                                 TP::AirplaneTurretReload)))
                        : 0;
}
float Gun::ComputeCooldownTime() const {
    return m_TdGunMatch ? std::max(0.f, m_TdGunMatch->cooldown * (1 - ComputeModifier(TP::AirplaneGunCooldown,
                                                                                      TP::AirplaneMachineGunCooldown,
                                                                                      TP::AirplaneTurretCooldown)))
                        : 0;
}
float Gun::ComputeOverheatChange(float i_DeltaTime, int i_NewBullets) const {
    if (!m_TdGunMatch) return 0;
    float both = ComputeModifier(TP::AirplaneGunOverheatTime, TP::AirplaneMachineGunOverheatTime,
                                 TP::AirplaneTurretOverheatTime);
    // Modifiers change times, so the rates are divided by them. A shared 0.5 makes heating take
    // 1.5 times as long and cooling half as long: the raise rate is divided by 1.5, the lower rate
    // by 0.5. A divisor near zero is replaced by 1.
    float slower = 1 + both +
                   ComputeModifier(TP::AirplaneGunOverheatTimeRaise, TP::AirplaneMachineGunOverheatTimeRaise,
                                   TP::AirplaneTurretOverheatTimeRaise);
    float faster = 1 - both -
                   ComputeModifier(TP::AirplaneGunOverheatTimeLower, TP::AirplaneMachineGunOverheatTimeLower,
                                   TP::AirplaneTurretOverheatTimeLower);
    float raise = m_TdGunMatch->overheatRaiseRate() / (std::abs(slower) > c_Tiny ? slower : 1);
    float lower = m_TdGunMatch->overheatLowerRate() / (std::abs(faster) > c_Tiny ? faster : 1);
    // At its full rate it heats by `raise` a second although it cools all the time; without either rate it never heats.
    bool bHeats = raise > c_Tiny && lower > c_Tiny && m_TdGunMatch->fireRate > c_Tiny;
    // With raise 0.2, lower 0.1 and 10 bullets a second, each bullet adds 0.03. A second of fire
    // adds 0.3 and cooling takes 0.1, which leaves the 0.2 wanted. Without new bullets the result
    // is negative.
    return (bHeats ? (raise + lower) / m_TdGunMatch->fireRate * float(i_NewBullets) : 0) - lower * i_DeltaTime;
}
// The fraction of a bullet is handed on, or a gun whose bullets take longer than a step would
// never fire. At 0.05 s a bullet, steps of 0.02 s add 0.4 each: 0.4, 0.8, then 1.2, which gives
// one bullet and a rest of 0.2.
int Gun::ComputeNewBullets(float i_DeltaTime, float& o_Rest) const {
    float one = m_TdGunMatch ? m_TdGunMatch->oneBulletTime() : 0;
    float total = m_FiringBulletAccumulator + (i_DeltaTime > c_Tiny && one > c_Tiny ? i_DeltaTime / one : 0);
    float whole = std::floor(total);
    o_Rest = total - whole;
    return int(whole);
}
// Drops the rest and leaves the accumulator alone, so asking doesn't change when the gun fires.
int Gun::PredictNewBullets(float i_DeltaTime) const {
    float rest;
    return m_TdGunMatch ? ComputeNewBullets(i_DeltaTime, rest) : 0;
}
// A figure for unbroken fire with every bullet striking: precision, heat and reloading aren't in
// it, nor is damageMultiplier, which OnHit applies as well.
float Gun::ComputeDamagePerSecond() const {
    const PTD_GunMatch* td = tdGunMatch();
    return td ? float(td->numBarrels) * td->bulletDamage * td->fireRate * m_Mounting.damageModifier *
                    m_Mounting.customDamageModifier
              : 0;
}

// --- Aiming

bool Gun::ComputeTimeToReach(float i_BulletSpeed, float i_Distance, float& o_Time) {
    o_Time = 0;
    if (i_Distance < c_Tiny) return true;
    if (i_BulletSpeed <= c_Tiny) return false;
    o_Time = i_Distance / i_BulletSpeed;
    return true;
}
bool Gun::ComputeTimeToReach(float i_Distance, float& o_Time) const {
    o_Time = 0;
    return m_TdGunMatch && ComputeTimeToReach(m_TdGunMatch->bulletSpeed, i_Distance, o_Time);
}
bool Gun::ComputePrecisionAtDistance(float i_Distance, bool i_bZeroOutOfRange, float& o_Precision) const {
    o_Precision = 0;
    float range = ComputeRange();
    if (!m_TdGunMatch || (i_bZeroOutOfRange && range < i_Distance)) return false;
    // An empty group, made only for its precision fields, so the answer follows the same rules as
    // a real shot. NewBulletGroup dereferences the gun's data, which is why the check above comes
    // first.
    BulletGroup group = NewBulletGroup(0);
    o_Precision = group.PrecisionAt(i_Distance);
    return true;
}
Vector3 Gun::ComputeBulletPositionAtDistance(float i_Distance, const Vector3& i_ExtraVelocity) const {
    if (!m_TdGunMatch) return {};
    const Transform& source = fireSource();
    Vector3 velocity = i_ExtraVelocity + source.forward() * m_TdGunMatch->bulletSpeed;
    Vector3 local = source.InverseTransformDirection(velocity),
            gravity = source.InverseTransformDirection(Physics::gravity * m_Mounting.gravityScale);
    // Solves distance = local.z * time + half * time² for the time along the barrel. When gravity
    // hardly acts along it, the plain quotient below is enough.
    float distance = std::max(i_Distance, 0.f), half = 0.5f * gravity.z, time;
    if (std::abs(half) > c_Tiny) {
        float root = local.z * local.z + 4 * half * distance;
        // No time solves it: gravity pulls the bullet back before it gets that far.
        if (root < 0) return source.position();
        // The usual form loses all digits when gravity hardly pulls along the barrel.
        float sum = std::sqrt(root) + local.z;
        time = sum > c_Tiny ? 2 * distance / sum : 0;
    } else if (local.z < c_Tiny)
        return source.position();
    else
        time = distance / local.z;
    float drop = local.y * time + 0.5f * gravity.y * time * time;
    return source.position() + velocity.normalized() * distance + source.up() * drop;
}

// --- Firing

void Gun::StartFire() {
    // A repeated call while firing must not reset the accumulator, which would hold back the next
    // bullet, nor raise the event twice.
    if (m_bFiring) return;
    m_bFiring = true;
    m_FiringBulletAccumulator = 0;
    m_FiringBulletMagazine = 0;
    m_FiringRaycastTimer = 0;
    m_OnStartFireEvent.Raise();
}
// The bullets gathered for the next group are dropped, while groups in the air fly on.
// i_bImmediate changes nothing here and is passed on to the listeners.
void Gun::StopFire(bool i_bImmediate) {
    if (!m_bFiring) return;
    m_bFiring = false;
    m_FiringBulletAccumulator = 0;
    m_FiringBulletMagazine = 0;
    m_FiringRaycastTimer = 0;
    m_OnStopFireEvent.Raise(i_bImmediate);
}
// Unlike StopFire it raises no event. The bullets left in the magazine stay; an empty magazine is
// filled in the next step, since its timer is now 0.
void Gun::ClearRuntime() {
    m_bFiring = false;
    m_FiringBulletAccumulator = 0;
    m_FiringBulletMagazine = 0;
    m_FiringRaycastTimer = 0;
    m_State.overheat = m_State.cooldownTimer = m_State.magazineRechargeTimer = 0;
}
void Gun::StateLogic::Clamp() {
    constexpr int32_t c_Most = 1'000'000; // seconds, and shots: what is larger can't be counted with
    overheat = Clamp01(overheat);
    // The namespace is needed, because inside this method the bare name would find the method
    // itself.
    cooldownTimer = engine::Clamp(cooldownTimer, 0, c_Most);
    magazine = std::clamp(magazine, 0, c_Most);
    magazineRechargeTimer = engine::Clamp(magazineRechargeTimer, 0, c_Most);
}
Gun::StateLogic Gun::ExtractStateLogic() const {
    StateLogic state = m_State;
    state.Clamp();
    return state;
}
void Gun::ApplyStateLogic(const StateLogic& i_State) {
    m_State = i_State;
    m_State.Clamp();
}

// ApplyState reads these values by position, so both must be changed together and keep the same
// order and types.
void Gun::Extract(ResyncableDataWriter& w) {
    w.WriteParam(int32_t(m_Mounting.instanceId));
    w.WriteParam(m_Mounting.damageMultiplier);
    w.WriteParam(m_Mounting.damageModifier);
    w.WriteParam(m_Mounting.customDamageModifier);
    w.WriteParam(m_bFiring);
    w.WriteParam(m_FiringRaycastTimer);
    w.WriteParam(m_FiringBulletAccumulator);
    w.WriteParam(int32_t(m_FiringBulletMagazine));
    w.WriteParam(m_State.overheat);
    w.WriteParam(m_State.cooldownTimer);
    w.WriteParam(m_State.magazine);
    w.WriteParam(m_State.magazineRechargeTimer);
    // A gun without a socket writes true, so that the number of values stays the same.
    w.WriteParam(!socket() || socket()->bOperating());
}
void Gun::ApplyState(float, ResyncableDataReader& r) {
    m_Mounting.instanceId = r.ReadNextParam<int32_t>(-1);
    m_Mounting.damageMultiplier = r.ReadNextParam<float>(1);
    m_Mounting.damageModifier = r.ReadNextParam<float>(1);
    m_Mounting.customDamageModifier = r.ReadNextParam<float>(1);
    // The old flag is kept to raise start or stop only on a change. The events wait until the
    // values below have been read and clamped, so listeners see the new state.
    bool bWasFiring = std::exchange(m_bFiring, r.ReadNextParam<bool>());
    m_FiringRaycastTimer = r.ReadNextParam<float>();
    m_FiringBulletAccumulator = r.ReadNextParam<float>();
    m_FiringBulletMagazine = r.ReadNextParam<int32_t>();
    m_State.overheat = r.ReadNextParam<float>();
    m_State.cooldownTimer = r.ReadNextParam<float>();
    m_State.magazine = r.ReadNextParam<int32_t>();
    m_State.magazineRechargeTimer = r.ReadNextParam<float>();
    constexpr int c_MostInGroup = 1000; // one leaves every tenth of a second
    m_State.Clamp();
    m_FiringBulletAccumulator = Clamp01(m_FiringBulletAccumulator);
    // m_State has to be clamped before this, as its magazine is the upper bound: 200 waiting
    // bullets with 50 in the magazine become 50.
    m_FiringBulletMagazine = std::clamp(m_FiringBulletMagazine, 0, std::min(m_State.magazine, c_MostInGroup));
    if (m_bFiring && !bWasFiring) m_OnStartFireEvent.Raise();
    if (!m_bFiring && bWasFiring) m_OnStopFireEvent.Raise(false);
    bool bOperating = r.ReadNextParam<bool>(true);
    if (socket()) socket()->SetOperating(bOperating);
}

// Turn moves the socket's nodes, not the gun, so their rotations are copied over to the gun and
// its graphics. A socket that can't rotate needs none of this.
void Gun::FollowSocket() {
    GunSocket* at = socket();
    if (!at || !at->CanRotate()) return;
    transform().SetLocalRotation(at->pivot()->localRotation());
    if (m_GraphicsYaw && at->attachYaw()) m_GraphicsYaw->SetLocalRotation(at->attachYaw()->localRotation());
    if (m_GraphicsPitch && at->attachPitch()) m_GraphicsPitch->SetLocalRotation(at->attachPitch()->localRotation());
}
// Needs the gun's data, which the callers check. Range and precision are fixed at this moment, so
// a modifier that changes later doesn't touch groups already in the air.
Gun::BulletGroup Gun::NewBulletGroup(int i_NumBullets) const {
    BulletGroup group;
    const Transform& source = fireSource();
    group.numBullets = i_NumBullets;
    group.gravityScale = m_Mounting.gravityScale;
    group.originPosition = group.prevPosition = group.currentPosition = source.position();
    group.originVelocity = group.prevVelocity = group.currentVelocity =
        ownerVelocity() + source.forward() * m_TdGunMatch->bulletSpeed;
    group.bulletDamage = m_TdGunMatch->bulletDamage;
    group.range = ComputeRange();
    const PTD_GunsConfig* config = GamePlayFab::Get<PTD_GunsConfig>();
    if (config->bUnifiedPrecisionLogic) {
        group.maxPrecisionDistance = config->maxPrecisionDistance;
        group.minPrecisionDistance = config->minPrecisionDistance;
        group.minPrecision = Clamp01(config->minPrecision);
    } else {
        // Without the shared rule the precision reaches its least value, the gun's own factor, at
        // the end of the range.
        group.minPrecisionDistance = group.range;
        group.minPrecision = Clamp01(m_TdGunMatch->precisionFactor);
    }
    return group;
}

void Gun::OnPostPhysicsStep(float i_DeltaTime) {
    if (!m_TdGunMatch) return;
    // Comes before the firing below, so that a new group starts from where the gun points in this
    // step.
    FollowSocket();
    if (m_State.magazine <= 0) {
        m_State.magazineRechargeTimer = std::max(m_State.magazineRechargeTimer - i_DeltaTime, 0.f);
        if (m_State.magazineRechargeTimer == 0) m_State.magazine = m_TdGunMatch->magazineSize;
    }
    m_FiringRaycastTimer = std::max(m_FiringRaycastTimer - i_DeltaTime, 0.f);
    int newBullets = 0;
    if (bReallyFiring()) {
        newBullets = ComputeNewBullets(i_DeltaTime, m_FiringBulletAccumulator);
        m_FiringBulletMagazine = std::min(m_State.magazine, m_FiringBulletMagazine + newBullets);
        if (m_FiringBulletMagazine >= 1) {
            m_State.magazine = std::max(m_State.magazine - newBullets, 0);
            // Bullets that come before the timer has run out wait in m_FiringBulletMagazine and
            // leave together, which limits how many groups have to be swept.
            if (m_FiringRaycastTimer < c_Tiny) {
                m_FiringRaycastTimer = 1 / s_MaxNewBulletGroupsPerSecond;
                // The magazine counts shots, not barrels: 3 waiting shots from 2 barrels make a
                // group of 6 bullets and cost 3.
                m_BulletGroups.push_back(
                    NewBulletGroup(std::exchange(m_FiringBulletMagazine, 0) * m_TdGunMatch->numBarrels));
                // Listeners get a copy, because a reference into the vector would dangle if one of
                // them made it grow.
                m_OnBulletGroupSpawnedEvent.Raise(BulletGroup(m_BulletGroups.back()));
            }
        }
    } else {
        m_FiringBulletAccumulator = 0;
        m_FiringBulletMagazine = 0;
    }
    if (newBullets > 0 || m_State.overheat > 0)
        m_State.overheat = Clamp01(m_State.overheat + ComputeOverheatChange(i_DeltaTime, newBullets));
    m_State.cooldownTimer = std::max(m_State.cooldownTimer - i_DeltaTime, 0.f);
    // A group made above already moves in this same step.
    if (!m_BulletGroups.empty()) SimulateBullets(i_DeltaTime);
    // Both timers are started after they have been counted down, so a new one keeps its full
    // length until the next step.
    if (m_State.magazine <= 0 && m_State.magazineRechargeTimer == 0)
        m_State.magazineRechargeTimer = ComputeMagazineRechargeTime();
    // Comparing with exactly 1 works because Clamp01 has cut the heat off there.
    if (m_State.overheat == 1 && m_State.cooldownTimer == 0 && !bIsMagazineRecharging())
        m_State.cooldownTimer = ComputeCooldownTime();
}
void Gun::SimulateBullets(float i_DeltaTime) {
    // Going backwards, an erased group doesn't shift those still to come, and groups that
    // listeners add at the end wait for the next step. The upper bound is tested again because a
    // listener may have shortened the list.
    for (int i = int(m_BulletGroups.size()) - 1; i >= 0 && i < int(m_BulletGroups.size()); --i) {
        BulletGroup group = m_BulletGroups[size_t(i)]; // a copy: whoever hears of it may fire this gun
        group.Simulate(i_DeltaTime);
        m_OnBulletGroupPostSimulationEvent.Raise(group, i);
        RayHit hit, closer;
        bool bHit = group.RunCollisionCheck(m_TdGunMatch->bulletRadius, m_Mounting.raycastLayerMask, owner(),
                                            m_BulletRaycastHits, hit);
        // A negative accurate radius turns the second sweep off. If the thinner sweep finds
        // nothing, the first hit still stands.
        if (bHit && m_TdGunMatch->bulletRadiusAccurate >= 0 && // a thinner sweep says better where
            group.RunCollisionCheck(m_TdGunMatch->bulletRadiusAccurate, m_Mounting.raycastLayerMask, owner(),
                                    m_BulletRaycastHits, closer))
            hit = closer;
        // A group lives on until it hits, grows too old or leaves its range. The distance is
        // compared squared, which saves the root.
        if (!bHit && group.timer <= maxBulletGroupTime && group.sqrDistanceFromOrigin() <= group.range * group.range) {
            m_BulletGroups[size_t(i)] = group;
            continue;
        }
        // The group leaves the list before anyone hears of its end, so listeners to that event and
        // to the hit don't find it there any more.
        m_BulletGroups.erase(m_BulletGroups.begin() + i);
        m_OnBulletGroupDestroyedEvent.Raise(group, i);
        if (bHit) OnHit(group, hit);
        if (!m_TdGunMatch) return; // a listener took the gun off
    }
}
void Gun::OnHit(const BulletGroup& i_Group, const RayHit& i_Hit) {
    std::string partId;
    EntityHealth* health = EntityHealthUtils::GetEntityHealth(i_Hit.collider, partId);
    // What has no health takes no draw and no damage, but the hit event at the end is still raised
    // for it.
    int hits = health ? CalculateNumBulletsOnHit(i_Group.numBullets,
                                                 i_Group.PrecisionAt(Distance(i_Hit.point, i_Group.originPosition)))
                      : 0;
    if (hits > 0) {
        float factor = m_Mounting.damageMultiplier * m_Mounting.damageModifier * m_Mounting.customDamageModifier;
        // Each modifier that fits the target multiplies the factor, so two of 1.5 make 2.25.
        for (const auto& modifier : m_EntityDamageModifiers)
            if (modifier->Check(health->entity())) factor *= modifier->damageMultiplier;
        Vector3 point, normal;
        health->ComputeLocalHit(partId, i_Hit.point, i_Hit.normal, point, normal);
        health->AddDamage(
            EntityHealthDamageSource::Of(owner()),
            EntityHealthUtils::BuildDamage(partId, std::nearbyint(i_Group.bulletDamage * float(hits) * factor),
                                           DamageType::Bullet, point, normal));
    }
    m_OnObjectHitEvent.Raise(*i_Hit.collider, i_Hit.point, i_Hit.normal);
}

} // namespace game
