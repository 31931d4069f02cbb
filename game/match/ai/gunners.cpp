/*
 * Steers and fires the weapons that have an automatic gunner. Before each physics step
 * OnPrePhysicsStep calls StepMount for every mount, provided that this machine may serve them.
 * StepMount goes from ReachOf through UpdateTarget to a lead position, lets TurnTowards make
 * deflections of it, and writes these and the trigger into Guns or Armaments. Each mount remembers
 * its target from step to step. Inject has to run before PostInitialize, which sizes the lists per
 * mount from the injected weapons.
 */
#include "game/match/ai/gunners.h"

#include "engine/objects/fields.h"
#include "framework/core/vector_libraries.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armament_sockets.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/teams.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>

template struct engine::Class<game::TurretsAIParams>;
template struct engine::Class<game::FlakCannonAIParams>;
template struct engine::Class<game::TurretsAI>;
template struct engine::Class<game::FlakCannonAI>;

namespace game {

void GunnersParams::Visit(Fields& v) {
    v("limitTolerance", limitTolerance);
    v("engageRangeScale", aircraftEngageRangeScale);
}
void TurretsAIParams::Visit(Fields& v) {
    // The shared fields have to be visited here too, since this override replaces the base
    // version.
    GunnersParams::Visit(v);
    v("maxRangeScale", aircraftMaxRangeScale);
    v("precisionFactor", precisionFactor);
    v("burst", burst);
    v("pause", pause);
}

// --- what all gunners do ---

SceneObject* Gunners::GetTarget(int i_Mount) const {
    return i_Mount < 0 || i_Mount >= int(m_Targets.size()) ? nullptr : m_Targets[size_t(i_Mount)].get();
}
void Gunners::Inject(EntityContainer& i_Container) {
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_TeamComponent = i_Container.GetComponent<TeamComponent>();
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
}
bool Gunners::MayServe() const {
    // A component that is absent forbids nothing: without a network object or a team component the
    // gunners still serve. HasWeapons is what lets StepMount use the weapons and m_Params without
    // a test.
    return (!m_NetworkObject || m_NetworkObject->bIsMine()) &&
           (!m_TeamComponent || !m_TeamComponent->teamName().empty()) && HasWeapons();
}
void Gunners::OnPrePhysicsStep(float i_DeltaTime) {
    if (!MayServe()) return;
    bool bAlive = !m_EntityHealth || m_EntityHealth->bIsAlive();
    if (!bAlive) std::ranges::fill(m_Targets, nullptr);
    // The dead are still stepped, with a time of 0. StepMount then sets the mount's aim to 0 and
    // returns early; skipping the call would leave the last order standing.
    for (int mount = 0; mount < int(m_Targets.size()); ++mount) StepMount(mount, bAlive ? i_DeltaTime : 0);
}

Gunners::Reach Gunners::ReachOf(const WeaponSocket& i_Mount, const GunnersParams& i_Params, float i_Range) {
    const SocketDescriptor& place = i_Mount.place();
    // Left and up are the negative sides, while the limits are stored as positive amounts. With a
    // tolerance of 1.1, limits of 60 left and 45 right become -66 to 49.5.
    float tolerance = i_Params.limitTolerance;
    return {.yaw = {-tolerance * place.leftLimit, tolerance * place.rightLimit},
            .pitch = {-tolerance * place.maxElevation, tolerance * place.maxDepression},
            .engageRange = i_Range * i_Params.aircraftEngageRangeScale,
            .keepRange = i_Range};
}
bool Gunners::CanEngage(const SceneObject& i_Target, const Transform& i_Pivot, const Reach& i_Reach) const {
    const Vector3& position = i_Target.transform().position();
    // Tests against keepRange only. The shorter range for new targets is UpdateTarget's business,
    // so a target already held may go beyond it.
    return AircraftAIUtils::IsOverAltitude(position, i_Reach.minAltitude) && AircraftAIUtils::IsAlive(&i_Target) &&
           AircraftAIUtils::AreOpponents(&i_Target, &object()) &&
           AircraftAIUtils::IsTargetable(&i_Pivot, position, i_Reach.yaw, i_Reach.pitch, i_Reach.keepRange);
}
SceneObject* Gunners::UpdateTarget(int i_Mount, const Transform& i_Pivot, const Reach& i_Reach) {
    Ref<SceneObject>& target = m_Targets[size_t(i_Mount)];
    // The present target is kept even when another aircraft is nearer; otherwise the mount would
    // swing to and fro between two enemies at similar distances.
    if (target && CanEngage(*target, i_Pivot, i_Reach)) return target.get();
    target = nullptr;
    // Distances are compared squared, which saves the roots: an engage range of 1000 becomes
    // 1000000. They are measured from the entity itself, whereas CanEngage judges from the pivot
    // of the mount.
    float nearest = i_Reach.engageRange * i_Reach.engageRange;
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
        Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
        if (!aircraft) continue;
        float distance = (aircraft->transform().position() - transform().position()).sqrMagnitude();
        if (distance >= nearest || !CanEngage(aircraft->object(), i_Pivot, i_Reach)) continue;
        nearest = distance;
        target = &aircraft->object();
    }
    return target.get();
}

// A full deflection turns the mount as fast as it can; a small error asks for exactly the step that closes it.
Gunners::Order Gunners::TurnTowards(const WeaponSocket& i_Mount, const Vector3& i_Lead, float i_DeltaTime) {
    auto turned = [](const Transform* i_Node) { return i_Node ? i_Node->localRotation() : Quaternion(); };
    // Rounding can push the height of a unit vector a little over 1, where asin would give NaN.
    auto raised = [](const Vector3& i_Way) { return std::asin(Clamp(i_Way.y, -1, 1)); };
    auto deflection = [=](float i_Error, float i_Speed) {
        // At 60 degrees/s and a step of 0.02 s the mount can turn 0.0209 rad: an error of 0.01
        // gives 0.48, and one of 0.1 is cut to 1. The floor of 0.01 keeps the division defined for
        // a mount with speed 0.
        return Clamp(i_Error / std::max(i_Speed * c_DegToRad * i_DeltaTime, 0.01f), -1, 1);
    };
    // The barrel and the lead are compared in the space of the pivot, so the attitude of the
    // aircraft or ship drops out. A mount without a yaw or pitch node counts as unturned on that
    // axis.
    Vector3 barrel = turned(i_Mount.attachYaw()) * (turned(i_Mount.attachPitch()) * Vector3::Forward());
    Vector3 lead = i_Mount.pivot()->InverseTransformVector(i_Lead - i_Mount.pivot()->position());
    Vector3 way = lead.normalized();
    Order order{.distance = lead.magnitude()};
    order.yawError = framework::ZoVector3FunctionLibrary::GetAngleBetween(barrel, way, Vector3::Up());
    // The difference of two elevations, independent of yaw: a barrel raised by 0.1 rad and a lead
    // at 0.25 give 0.15.
    order.pitchError = raised(way) - raised(barrel);
    order.horizontal = deflection(order.yawError, i_Mount.place().yawRotSpeed);
    order.vertical = deflection(order.pitchError, i_Mount.place().pitchRotSpeed);
    return order;
}

// --- turrets ---

void TurretsAI::Visit(Fields& v) {
    v("params", m_Params);
}
void TurretsAI::Inject(EntityContainer& i_Container) {
    // Without this call health, team and network object would remain unset, and MayServe would
    // take their absence for permission.
    Gunners::Inject(i_Container);
    m_Guns = i_Container.GetComponent<Guns>();
}
void TurretsAI::PostInitialize() {
    const size_t count = m_Guns ? m_Guns->turrets().size() : 0;
    PrepareMounts(count);
    m_Bursts.assign(count, 0);
}
void TurretsAI::StepMount(int i_Mount, float i_DeltaTime) {
    Guns::Actions& actions = m_Guns->rawActions();
    // Set to rest first, so that each early return below leaves the mount still and the trigger
    // released.
    actions.SetTurretActionAim(i_Mount, 0, 0);
    actions.SetTurretActionFire(i_Mount, false);
    const Gun* gun = i_Mount < int(m_Guns->turrets().size()) ? m_Guns->turrets()[size_t(i_Mount)].gun.get() : nullptr;
    const GunSocket* mount = gun && gun->tdGunMatch() ? gun->socket() : nullptr;
    if (i_DeltaTime <= 0 || !mount || !mount->bOperating() || !mount->pivot()) return;
    Reach reach = ReachOf(*mount, *m_Params, gun->ComputeRange());
    // With the default scales and a gun range of 1000, a new target must be within 1000 but is
    // kept up to 2000. An enemy hovering around the range is thus not dropped and taken again all
    // the time.
    reach.keepRange *= m_Params->aircraftMaxRangeScale;
    SceneObject* target = UpdateTarget(i_Mount, *mount->pivot(), reach);
    Vector3 lead;
    Vector3 later;
    // The target may be null here, and the use of *target below counts on this call returning
    // false then.
    if (!AircraftPredictionUtils::ComputeTurretAttackPosition(m_Guns.get(), i_Mount, target, 0, lead, later)) return;
    // Bullets keep the speed of the aircraft that fires them: aside and back they would drift off the target.
    float time;
    if (AircraftPredictionUtils::ComputeTurretPredictionTime(&object(), i_Mount, target, time))
        lead -= gun->ownerVelocity() * time;
    Order order = TurnTowards(*mount, lead, i_DeltaTime);
    actions.SetTurretActionAim(i_Mount, order.horizontal, order.vertical);
    const bool bAimed = IsAimed(order, gun->tdGunMatch()->bulletRadius, *target);
    // KeepsFiring is asked only in steps where the gun is aimed, so the clock of burst and pause
    // stands still in the others.
    actions.SetTurretActionFire(i_Mount, bAimed && KeepsFiring(i_Mount, i_DeltaTime));
}
bool TurretsAI::KeepsFiring(int i_Mount, float i_DeltaTime) {
    if (m_Params->pause <= 0) return true;
    float& burst = m_Bursts[size_t(i_Mount)];
    burst += i_DeltaTime;
    // One number holds both phases. With a burst of 2 and a pause of 1 it climbs from 0 to 2,
    // jumps to -1 and climbs back to 0, where firing resumes.
    if (burst > m_Params->burst) burst = -m_Params->pause;
    return burst >= 0;
}
bool TurretsAI::IsAimed(const Order& i_Order, float i_BulletRadius, const SceneObject& i_Target) const {
    float radius = 0;
    if (auto* collisions = i_Target.GetComponent<AircraftCollisionHandler>()) {
        const Vector3& half = collisions->localSpaceBounds().extents;
        // Takes the target for a sphere around its longest half extent, with a tenth added.
        // Without a collision handler only the bullet's radius counts.
        radius = 1.1f * std::max({half.x, half.y, half.z});
    }
    // Half extents of 5, 2 and 6 give a radius of 6.6. With a bullet radius of 0.1 and a distance
    // of 670, the cone is atan(6.7 / 670), about 0.01 rad, before the factor. The lower bound of
    // 0.1 prevents a division by 0.
    float cone = std::atan((i_BulletRadius + radius) / std::max(i_Order.distance, 0.1f)) * m_Params->precisionFactor;
    return std::abs(i_Order.yawError) < cone && std::abs(i_Order.pitchError) < cone;
}

// --- flak ---

void FlakCannonAI::Visit(Fields& v) {
    v("params", m_Params);
}
void FlakCannonAI::Inject(EntityContainer& i_Container) {
    Gunners::Inject(i_Container);
    m_Armaments = i_Container.GetComponent<Armaments>();
}
void FlakCannonAI::PostInitialize() {
    // Counts armaments of all kinds, so that a mount's number is also its index in Armaments.
    PrepareMounts(m_Armaments ? size_t(m_Armaments->armamentCount()) : 0);
}
void FlakCannonAI::StepMount(int i_Mount, float i_DeltaTime) {
    // Other kinds of armament come through here as well. They leave before the zeroes below, so
    // their actions are not overwritten.
    const auto* flak = dynamic_cast<const ArmamentFlak*>(m_Armaments->GetArmament(i_Mount));
    const ArmamentSocket* mount = flak && flak->tdFlakMatch() ? flak->socket() : nullptr;
    if (!mount) return; // a bomb rack has no gunner
    m_Armaments->SetHorizontalArmamentAction(i_Mount, 0);
    m_Armaments->SetVerticalArmamentAction(i_Mount, 0);
    if (i_DeltaTime <= 0 || !mount->bOperating() || !mount->pivot()) return;
    Reach reach = ReachOf(*mount, *m_Params, flak->tdFlakMatch()->range);
    // Sets the floor for targets, which turrets leave at its lowest default. keepRange is not
    // scaled either, so flak drops a target at its plain range.
    reach.minAltitude = flak->tdFlakMatch()->minAltitude;
    SceneObject* target = UpdateTarget(i_Mount, *mount->pivot(), reach);
    Vector3 lead;
    Vector3 later;
    if (!AircraftPredictionUtils::ComputeFlakCannonAttackPosition(m_Armaments.get(), i_Mount, target, 0, lead, later))
        return;
    Order order = TurnTowards(*mount, lead, i_DeltaTime);
    // Written before the question whether it can launch, so the mount goes on following the target
    // in the meantime.
    m_Armaments->SetHorizontalArmamentAction(i_Mount, order.horizontal);
    m_Armaments->SetVerticalArmamentAction(i_Mount, order.vertical);
    if (!flak->CanLaunch()) return; // it asks when it can fire: the wish carries a record of its own
    // The launch does not wait for the errors in order to close, because the place of the burst
    // goes along as data.
    m_Armaments->SetCustomDataArmamentAction(i_Mount, std::make_shared<ArmamentFlakCustomData>(lead));
    m_Armaments->SetLaunchArmamentAction(i_Mount);
}

} // namespace game
