/*
 * Binds the components of a unit together, measures its colliders and shows its destruction.
 * OnCreated finds the parts and registers them with the container; NetworkAwake needs them found,
 * fills them from the spawn data and only then initializes them. While enabled, the unit is
 * registered with the UnitManager under its group id. UnitCollisionHandler and UnitGraphicsDamages
 * stand beside it and work without it, one from the colliders, the other from the events of
 * EntityHealth.
 */
#include "game/match/combat/places/unit.h"

#include "engine/objects/fields.h"
#include "engine/physics/collider.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/guns/gun_sockets.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/match/combat/teams.h"
#include "game/records/spawn_data.h"
#include "game/titledata/match/units.h"
#include "game/visuals/solid_shape.h"

#include <algorithm>

namespace game {

void Unit::Visit(Fields& v) {
    v("alignToTerrain", m_bAlignUnitToTerrain);
}
// The order of registration is the order in which everything runs. Who aims and fires comes last: it asks the others.
void Unit::OnCreated() {
    m_NetworkObject = GetComponent<NetworkObject>();
    m_TeamComponent = GetComponent<TeamComponent>();
    m_EntityHealth = GetComponent<EntityHealth>();
    m_Guns = GetComponent<Guns>();
    m_Armaments = GetComponent<Armaments>();
    std::vector<Tracked*> parts{m_NetworkObject.get(), m_TeamComponent.get(),
                                m_EntityHealth.get(),  GetComponent<SocketsController>(),
                                m_Guns.get(),          m_Armaments.get()};
    // Minds are found by interface, so one that is already among the parts could turn up again;
    // the search keeps it from being registered twice.
    for (IInjectable* mind : GetComponents<IInjectable>())
        if (auto* part = dynamic_cast<Tracked*>(mind); std::find(parts.begin(), parts.end(), part) == parts.end())
            parts.push_back(part);
    for (Tracked* part : parts) m_Container.Register(part);
    m_Container.Bind();
}
void Unit::OnEnabled() {
    UnitManager::RegisterUnitMain(this);
}
void Unit::OnDisabled() {
    UnitManager::UnregisterUnitMain(this);
}
void Unit::OnStart() {
    const auto colliders = GetComponentsInChildren<Collider>();
    // A unit without colliders keeps the default bounds.
    if (colliders.empty()) return;
    // Begins with the box of a real collider, so that the default box does not count as part of
    // the unit.
    m_Bounds = colliders.front()->worldBounds();
    for (const Collider* collider : colliders) m_Bounds.Encapsulate(collider->worldBounds());
}

Team* Unit::team() const {
    // Null also for a unit that has no TeamComponent.
    return m_TeamComponent ? m_TeamComponent->team() : nullptr;
}
bool Unit::bIsAlive() const {
    return !m_EntityHealth || m_EntityHealth->bIsAlive();
}
void Unit::SetUnitGroupId(int i_Id) {
    // Taken out while it still bears the old id, then entered under the new one. A disabled unit
    // only changes its number, and OnEnabled registers it later.
    if (IsActiveAndEnabled()) UnitManager::UnregisterUnitMain(this);
    m_UnitGroupId = i_Id;
    if (IsActiveAndEnabled()) UnitManager::RegisterUnitMain(this);
}

void Unit::NetworkAwake(const NetworkValues& i_Params) {
    // Without values there is no data, and each step below has its fallback: no unit id, group 0,
    // an empty team name, a regeneration multiplier of 1 and no weapons.
    const auto data = i_Params.empty() ? nullptr : i_Params[0].GetIf<std::shared_ptr<UnitSpawnData>>();
    m_UnitId = data ? data->unitId : "";
    m_TdUnit = GamePlayFab::Get<PTD_Units>()->GetEntryById(m_UnitId);
    SetUnitGroupId(data ? data->unitGroupId : 0);
    if (m_TeamComponent) m_TeamComponent->SetTeam(data ? data->teamName : "");
    if (m_EntityHealth) {
        // A unit that the title data does not know gets a health of 1.
        m_EntityHealth->SetTotalHealth(m_TdUnit ? float(m_TdUnit->hp) : 1);
        m_EntityHealth->SetHealthRegenMultiplier(data ? data->entityHealthRegenMultiplier : 1);
    }
    if (data && m_Guns)
        for (const auto& gun : data->guns) m_Guns->AddGun(gun.socketId, gun.gunId, gun.level);
    if (data && m_Armaments)
        for (const auto& armament : data->armaments)
            m_Armaments->AddArmament(armament.armamentSocketId, armament.armamentId, armament.level);
    // Comes last, so that the parts find team, health and weapons already set when they
    // initialize.
    m_Container.Initialize();
    m_Container.PostInitialize();
}

void UnitCollisionHandler::OnCreated() {
    // Gathered once: colliders added later are not seen, while ComputeBounds asks anew which of
    // these are active.
    for (Collider* collider : GetComponentsInChildren<Collider>(true)) m_Colliders.emplace_back(collider);
}
Bounds UnitCollisionHandler::ComputeBounds() const {
    Bounds bounds{transform().position(), Vector3::One() * 0.025f};
    bool bAny = false;
    for (const Ref<Collider>& collider : m_Colliders) {
        if (!collider || !collider->IsActiveAndEnabled()) continue;
        // The exchange gives the old value, so the first active collider replaces the tiny box and
        // the later ones widen it.
        if (std::exchange(bAny, true))
            bounds.Encapsulate(collider->worldBounds());
        else
            bounds = collider->worldBounds();
    }
    return bounds;
}
void UnitCollisionHandler::ComputeBoundingSphere(Vector3& o_Center, float& o_Radius) const {
    const Bounds bounds = ComputeBounds();
    o_Center = bounds.center;
    // The radius is the longest half side, but at least 0.05: extents of 2, 1 and 5 give 5, while
    // the tiny box of 0.025 gives 0.05.
    o_Radius = std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z, 0.05f});
}

void UnitGraphicsDamages::OnCreated() {
    m_EntityHealth = GetComponent<EntityHealth>();
}
void UnitGraphicsDamages::OnEnabled() {
    if (!m_EntityHealth) return;
    m_EntityHealth->onEntityPreDestroyedEvent().Subscribe(this, &UnitGraphicsDamages::OnPreDestroyed);
    m_EntityHealth->onEntityRespawnedEvent().Subscribe(this, &UnitGraphicsDamages::OnRespawned);
    // This handler goes by the current health alone: 40 left of 100 is still level 0, and only 0
    // or less is level 1.
    m_EntityHealth->onEntityStateUpdatedEvent().Subscribe(this, &UnitGraphicsDamages::OnStateUpdated);
}
void UnitGraphicsDamages::OnDisabled() {
    if (!m_EntityHealth) return;
    // Mirrors OnEnabled; a subscription left here would be doubled when the component is enabled
    // again.
    m_EntityHealth->onEntityPreDestroyedEvent().Unsubscribe(this, &UnitGraphicsDamages::OnPreDestroyed);
    m_EntityHealth->onEntityRespawnedEvent().Unsubscribe(this, &UnitGraphicsDamages::OnRespawned);
    m_EntityHealth->onEntityStateUpdatedEvent().Unsubscribe(this, &UnitGraphicsDamages::OnStateUpdated);
}
void UnitGraphicsDamages::SetDamageLevel(float i_Level) {
    // The models are looked up at each call, so weapons mounted since the last one change with the
    // unit.
    for (SolidModel* model : GetComponentsInChildren<SolidModel>(true)) model->SetDamage(i_Level);
}

} // namespace game

template struct engine::Class<game::Unit>;
template struct engine::Class<game::UnitGraphicsDamages>;
template struct engine::Class<game::UnitCollisionHandler>;
