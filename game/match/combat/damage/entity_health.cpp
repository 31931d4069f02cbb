/*
 * Keeps the health of an entity and its parts in step on all peers. AddDamage decides on the
 * master, then sends the finished damage with a snapshot of the state it meets; each peer runs
 * both through ApplyDamage, which changes the health and raises the events. PrePhysicsStep heals
 * after a cooldown and reports it through the same damage events. While either is at work,
 * m_bApplyingDamage holds back a respawn until EndApplying. SimulateDamage does the same sums on a
 * copy, and the snapshot methods carry a whole state over to another peer.
 */
#include "game/match/combat/damage/entity_health.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_object.h"

template struct engine::Class<game::EntityHealth>;

namespace game {

// An error of one who listens must not keep the others from hearing, nor the entity from dying.
template <class... A>
static void Tell(const Event<A...>& i_Event, std::type_identity_t<A>... i_Args) {
    // The type_identity keeps these arguments out of deduction: A comes from the event alone,
    // which lets callers pass braced lists for the parameters.
    i_Event.RaiseGuarded([](const std::exception& error) { Log::Exception(error, "health"); }, i_Args...);
}

void EntityHealth::EntityPartSetup::Visit(Fields& v) {
    v("id", id);
    v("damageMultiplier", damageMultiplier);
    v("hierarchyRoot", hierarchyRoot);
    v("redirection", damageRedirectionPercentage);
    v("adjacent", adjacentPartsIdList);
}
void EntityHealth::Visit(Fields& v) {
    v("totalHealth", m_TotalHealth);
    v("regenRate", m_HealthRegenRate);
    v("regenCooldown", m_HealthRegenCooldown);
    v("partFraction", m_HealthFraction);
    v("damagedPartsWhenDestroyed", m_DamagedPartsWhenDestroyed);
    v("parts", m_PartsSetup);
}

void EntityHealth::OnCreated() {
    m_Entity = GetComponent<IEntity>();
    m_TeamComponent = GetComponent<TeamComponent>();
    m_NetworkObject = GetComponent<NetworkObject>();
    for (const EntityPartSetup& setup : m_PartsSetup) {
        // At this point partCount() is the index of the part pushed below, so the push has to stay
        // after the colliders. The runtime part points into m_PartsSetup, which must not be
        // resized afterwards.
        if (setup.hierarchyRoot)
            for (const Collider* collider : setup.hierarchyRoot->GetComponentsInChildren<Collider>(true))
                m_Colliders.emplace_back(collider, partCount());
        m_PartList.push_back({&setup});
    }
    // Comes last because it also fills the health of the parts just listed.
    SetTotalHealth(m_TotalHealth);
}
void EntityHealth::OnEnabled() {
    ZoPhysicsManager::RegisterObjectMain(this);
    if (!m_NetworkObject) return;
    m_NetworkObject->RegisterOnEvent(this, &EntityHealth::Network_AddDamage, NetworkObjectEventId::ADD_DAMAGE);
    m_NetworkObject->RegisterOnEvent(this, &EntityHealth::Network_ExecuteRespawn, NetworkObjectEventId::RESPAWN);
}
void EntityHealth::OnDisabled() {
    if (m_NetworkObject) {
        m_NetworkObject->UnregisterFromEvent(this, &EntityHealth::Network_AddDamage, NetworkObjectEventId::ADD_DAMAGE);
        m_NetworkObject->UnregisterFromEvent(this, &EntityHealth::Network_ExecuteRespawn,
                                             NetworkObjectEventId::RESPAWN);
    }
    ZoPhysicsManager::UnregisterObjectMain(this);
}

// --- What it is

bool EntityHealth::IsAlive(const SceneObject* i_Object) {
    // An object without health counts as alive, but no object at all does not.
    auto* health = i_Object ? i_Object->GetComponent<EntityHealth>() : nullptr;
    return i_Object && (!health || health->bIsAlive());
}
int EntityHealth::GetPartIndex(std::string_view i_Id) const {
    for (int i = 0; i < partCount(); ++i)
        if (m_PartList[size_t(i)].id() == i_Id) return i;
    return -1;
}
// If the roots of two parts are nested, a collider is listed for both and the earlier setup wins.
// An unknown collider gives an empty id.
std::string EntityHealth::GetPartIdFromCollider(const Collider* i_Collider) const {
    for (const auto& [collider, part] : m_Colliders)
        if (collider == i_Collider) return m_PartList[size_t(part)].id();
    return {};
}
// Gives the hit relative to the root of the part, the form that ApplyDamage turns back into world
// space, so it still fits when the entity has moved meanwhile. The outputs are set even when it
// returns false.
bool EntityHealth::ComputeLocalHit(std::string_view i_PartId, const Vector3& i_Point, const Vector3& i_Normal,
                                   Vector3& o_LocalPoint, Vector3& o_LocalNormal) {
    o_LocalPoint = {};
    o_LocalNormal = Vector3::Up();
    EntityPartRuntime* part = GetEntityPartById(i_PartId);
    if (!part || !part->setup->hierarchyRoot) return false;
    o_LocalPoint = part->setup->hierarchyRoot->InverseTransformPoint(i_Point);
    o_LocalNormal = part->setup->hierarchyRoot->InverseTransformDirection(i_Normal);
    return true;
}
// This also heals fully, and zero leaves everything as it was. The fraction counts for each part
// by itself: a total of 1000 at 0.3 gives every part 300.
void EntityHealth::SetTotalHealth(float i_Total) {
    if (i_Total == 0) return;
    m_TotalHealth = m_CurrentHealth = i_Total;
    for (EntityPartRuntime& part : m_PartList) part.totalHealth = part.currentHealth = m_HealthFraction * i_Total;
}
void EntityHealth::SetDamageReduction(DamageType i_Type, float i_Reduction) {
    if (size_t(i_Type) < m_DamageReductions.size()) m_DamageReductions[size_t(i_Type)] = std::max(i_Reduction, 0.f);
}
float EntityHealth::GetDamageReduction(DamageType i_Type) const {
    return size_t(i_Type) < m_DamageReductions.size() ? m_DamageReductions[size_t(i_Type)] : 0;
}

// --- Damage

bool EntityHealth::CanBeDamagedBy(const EntityHealthDamageSource& i_Source) const {
    // A source object is judged by its own team; the team of the player counts only when there is
    // no object. Whoever has no team, on either side, is no friend, so the damage goes through.
    if (!m_TeamComponent) return true;
    if (SceneObject* source = i_Source.GetSourceGo()) {
        auto* team = source->GetComponent<TeamComponent>();
        return !team || team->teamName() != m_TeamComponent->teamName();
    }
    const Team* team = i_Source.GetPlayerIdTeam();
    return !team || team->teamName() != m_TeamComponent->teamName();
}
void EntityHealth::Reduce(EntityHealthDamage& io_Damage) const {
    // The factors multiply: 100 damage at scale 0.5 and reduction 0.2 leaves 40. A reduction above
    // 1 is cut to no damage at all, since a negative factor would heal.
    for (auto& entry : io_Damage.entries) {
        entry.ScaleDamage(m_DamageScale);
        entry.ScaleDamage(Clamp01(1 - GetDamageReduction(entry.damageType)));
    }
}
// Whatever is random or a matter of judgement happens here, once, on the master. ApplyDamage takes
// the result as it is and must not redirect or reduce again, or the peers would drift apart.
void EntityHealth::AddDamage(const EntityHealthDamageSource& i_Source, const EntityHealthDamage& i_Damage) {
    if (!Network::bIsMaster() || !bIsAlive() || !CanBeDamagedBy(i_Source)) return;
    auto damage = std::make_shared<EntityHealthDamage>(i_Damage);
    for (auto& entry : damage->entries) {
        EntityPartRuntime* part = entry.partId.empty() ? nullptr : GetEntityPartById(entry.partId);
        // The redirection is a chance from 0 to 1: at 0.25 about one hit in four goes to a random
        // neighbour, at 0 none. An entry moves at most once, because the neighbour's own chance is
        // not tried.
        if (!part || part->setup->damageRedirectionPercentage <= Random::Shared().Value()) continue;
        const auto& neighbours = part->setup->adjacentPartsIdList;
        size_t at = neighbours.empty() ? 0 : size_t(Random::Shared().Range(0, int32_t(neighbours.size())));
        if (at < neighbours.size() && !neighbours[at].empty()) entry.partId = neighbours[at];
    }
    Reduce(*damage);
    // Must follow the redirection, since it records the health of the parts that the entries name
    // now.
    auto before = std::make_shared<EntityStateSnapshot>(NewStateSnapshotFromDamage(*damage));
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(
            NetworkObjectEventId::ADD_DAMAGE,
            {Network::serverTime(), before, std::make_shared<EntityHealthDamageSource>(i_Source), damage});
    else
        ApplyDamage(0, before.get(), i_Source, *damage);
}
// The positions 0 to 3 have to match the list in AddDamage: time, state before, source, damage.
void EntityHealth::Network_AddDamage(const NetworkObjectEvent& i_Event) {
    auto before = i_Event.Get<std::shared_ptr<EntityStateSnapshot>>(1);
    auto source = i_Event.Get<std::shared_ptr<EntityHealthDamageSource>>(2);
    if (auto damage = i_Event.Get<std::shared_ptr<EntityHealthDamage>>(3))
        ApplyDamage(i_Event.Get<float>(0), before.get(), source ? *source : EntityHealthDamageSource(), *damage);
}

// The part loses the plain damage; its multiplier counts only towards the entity. Damage is told
// even for a part already dead, destruction only at the step from alive to dead.
void EntityHealth::HitPart(int i_Index, const EntityHealthDamageSource& i_Source, DamageType i_Type, float i_Damage,
                           const Vector3& i_Point, const Vector3& i_Normal) {
    EntityPartRuntime& part = m_PartList[size_t(i_Index)];
    float health = part.currentHealth, percentage = part.currentHealthPercentage();
    bool bWasAlive = part.bIsAlive();
    part.ApplyDamage(i_Damage);
    Tell(m_OnPartDamagedEvent, *this, part.id(), i_Index, i_Source,
         {i_Type, i_Damage, part.totalHealth > 0 ? Clamp01(i_Damage / part.totalHealth) : 0, health, part.currentHealth,
          percentage, part.currentHealthPercentage(), i_Point, i_Normal});
    if (bWasAlive && !part.bIsAlive()) Tell(m_OnPartDestroyedEvent, *this, part.id(), i_Index, i_Source);
}
// Picks among the parts still alive those with the smallest share of health left. With 0.2, 0 and
// 0.6 left and a count of 1, only the first is hit. Damage equal to its total health is enough to
// finish any part.
void EntityHealth::DestroyWeakestParts(const EntityHealthDamageSource& i_Source) {
    std::vector<int> order;
    for (int i = 0; i < partCount(); ++i)
        if (m_PartList[size_t(i)].currentHealthPercentage() > 0) order.push_back(i);
    std::stable_sort(order.begin(), order.end(), [this](int a, int b) {
        return m_PartList[size_t(a)].currentHealthPercentage() < m_PartList[size_t(b)].currentHealthPercentage();
    });
    order.resize(std::min(order.size(), size_t(std::max(m_DamagedPartsWhenDestroyed, 0))));
    for (int index : order) {
        const Ref<Transform>& root = m_PartList[size_t(index)].setup->hierarchyRoot;
        HitPart(index, i_Source, DamageType::Generic, m_PartList[size_t(index)].totalHealth,
                root ? root->position() : Vector3(), root ? root->up() : Vector3());
    }
}
void EntityHealth::RaiseDamaged(const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams& i_Params) {
    for (EntityEvent* event : {&m_OnEntityPreDamagedEvent, &m_OnEntityDamagedEvent, &m_OnEntityPostDamagedEvent})
        Tell(*event, *this, i_Source, i_Params);
}

void EntityHealth::ApplyDamage(float i_Timestamp, const EntityStateSnapshot* i_Before,
                               const EntityHealthDamageSource& i_Source, const EntityHealthDamage& i_Damage) {
    // A listener may ask for a respawn during the events below. Carried out at once, it would
    // refill the health in the middle of these sums, so it is only noted.
    m_bApplyingDamage = true;
    // Sets this peer to the entity state of the master, so that both subtract from the same
    // health.
    if (i_Before) ApplyEntityStateSnapshot(*i_Before);
    float health = m_CurrentHealth, percentage = currentHealthPercentage(), total = 0;
    bool bWasAlive = bIsAlive();
    for (const auto& entry : i_Damage.entries) {
        int index = GetPartIndex(entry.partId);
        float multiplier = 1;
        // An entry that names no known part still hurts the entity, with multiplier 1: 100 on a
        // part with 1.5 and 40 on none take 190 off in total.
        if (EntityPartRuntime* part = GetEntityPartByIndex(index)) {
            const auto* state = i_Before ? i_Before->FindPartState(entry.partId) : nullptr;
            // The snapshot holds what the part had before all entries, so it counts for the first one that strikes it.
            if (state && i_Damage.FindEntryIndexByPartId(entry.partId) == int(&entry - i_Damage.entries.data()))
                part->SetCurrentHealth(state->currentHealth);
            multiplier = part->setup->damageMultiplier;
            const Ref<Transform>& root = part->setup->hierarchyRoot;
            HitPart(index, i_Source, entry.damageType, entry.damage,
                    root ? root->TransformPoint(entry.localSpaceImpactPoint) : Vector3(),
                    root ? root->TransformDirection(entry.localSpaceImpactNormal) : Vector3());
        }
        total += entry.damage * multiplier;
    }
    m_CurrentHealth = Clamp(m_CurrentHealth - total, 0, m_TotalHealth);
    m_HealthRegenCooldownTimer = m_HealthRegenCooldown;
    bool bDied = bWasAlive && !bIsAlive();
    // Done before the entity events, so that whoever hears of the death finds the parts already
    // broken.
    if (bDied) DestroyWeakestParts(i_Source);
    EntityDamagedEventParams params{i_Damage.damageType(), total,      Clamp01(total / m_TotalHealth), health,
                                    m_CurrentHealth,       percentage, currentHealthPercentage()};
    RaiseDamaged(i_Source, params);
    if (bDied)
        for (EntityEvent* event :
             {&m_OnEntityPreDestroyedEvent, &m_OnEntityDestroyedEvent, &m_OnEntityPostDestroyedEvent})
            Tell(*event, *this, i_Source, params);
    else if (!m_bRespawnRequest && m_NetworkObject) { // it healed while the message was on its way
        // Catches up on the time since the master sent it. With 0.5 seconds gone and a cooldown of
        // 0.2, the timer ends at 0 and 0.3 seconds of healing follow; with a cooldown of 5, 4.5
        // remain.
        float elapsed = std::max(0.f, Network::GetTimeFrom(i_Timestamp)), timer = m_HealthRegenCooldownTimer;
        m_HealthRegenCooldownTimer = std::max(0.f, timer - elapsed);
        Regen(std::max(0.f, elapsed - timer));
    }
    // Regen may have ended this already, in which case no request is left and the call changes
    // nothing. It is still needed, because Regen returns early when there is nothing to heal.
    EndApplying();
}
// Touches the entity's health alone: no part is hit and no event is raised, not even when the
// health reaches zero.
void EntityHealth::ApplyDamage(float i_Damage) {
    m_CurrentHealth = Clamp(m_CurrentHealth - i_Damage, 0, m_TotalHealth);
    m_HealthRegenCooldownTimer = m_HealthRegenCooldown;
}
// The flag has to fall first, or Respawn would only note the request again.
void EntityHealth::EndApplying() {
    m_bApplyingDamage = false;
    if (std::exchange(m_bRespawnRequest, false)) Respawn(std::exchange(m_bRespawnRequestLocal, false));
}

// Only the time after the cooldown heals: with 0.1 left, a step of 0.25 gives 0.15 seconds. The
// dead stay dead until a respawn.
void EntityHealth::PrePhysicsStep(float i_DeltaTime) {
    if (!bIsAlive()) return;
    float timer = m_HealthRegenCooldownTimer;
    m_HealthRegenCooldownTimer = std::max(0.f, timer - i_DeltaTime);
    if (m_HealthRegenCooldownTimer == 0) Regen(std::max(0.f, i_DeltaTime - timer));
}
// Healing is told as negative damage of type HealthRegen, so listeners to damage must expect that
// sign. The amount told is the one offered, even when the clamp lets in less.
void EntityHealth::Regen(float i_Time) {
    float amount = m_HealthRegenRate * i_Time * m_HealthRegenMultiplier;
    if (amount <= c_Tiny) return;
    m_bApplyingDamage = true;
    float health = m_CurrentHealth, percentage = currentHealthPercentage();
    m_CurrentHealth = Clamp(m_CurrentHealth + amount, 0, m_TotalHealth);
    RaiseDamaged({}, {DamageType::HealthRegen, -amount, -Clamp01(amount / m_TotalHealth), health, m_CurrentHealth,
                      percentage, currentHealthPercentage()});
    for (int i = 0; i < partCount(); ++i) {
        EntityPartRuntime& part = m_PartList[size_t(i)];
        // The reverse of a hit, where the entity loses damage times multiplier: 30 for the entity
        // is 20 for a part with 1.5. A multiplier near zero would make this huge, so the plain
        // amount is used.
        float partAmount = part.setup->damageMultiplier > c_Tiny ? amount / part.setup->damageMultiplier : amount;
        float prevHealth = part.currentHealth, prevPercentage = part.currentHealthPercentage();
        part.ApplyDamage(-partAmount);
        Tell(m_OnPartDamagedEvent, *this, part.id(), i, {},
             {DamageType::HealthRegen,
              -partAmount,
              part.totalHealth > 0 ? -Clamp01(partAmount / part.totalHealth) : 0,
              prevHealth,
              part.currentHealth,
              prevPercentage,
              part.currentHealthPercentage(),
              {},
              Vector3::Up()});
    }
    EndApplying();
}

// A local respawn happens on this peer alone and needs no master. Any other is for the master to
// start, and the event carries it to the peers. Of several requests noted during damage, the last
// one decides.
void EntityHealth::Respawn(bool i_bLocal) {
    if (!i_bLocal && !Network::bIsMaster()) return;
    if (m_bApplyingDamage) {
        m_bRespawnRequest = true;
        m_bRespawnRequestLocal = i_bLocal;
    } else if (i_bLocal || !m_NetworkObject)
        ExecuteRespawn();
    else
        m_NetworkObject->FireEvent(NetworkObjectEventId::RESPAWN);
}
// The health is full before the event goes out, so listeners can read it. Damage scale and
// reductions stay as they are.
void EntityHealth::ExecuteRespawn() {
    m_HealthRegenCooldownTimer = 0;
    m_CurrentHealth = m_TotalHealth;
    for (EntityPartRuntime& part : m_PartList) part.currentHealth = part.totalHealth;
    Tell(m_OnEntityRespawnedEvent, *this);
}

// --- What would be

void EntityHealth::SimulateDamage(float i_Delay, const EntityHealthDamageSource& i_Source, EntityHealthDamage i_Damage,
                                  EntityStateSnapshot& o_State) const {
    // Only o_State changes, and no event is raised. Redirection is left out because it is random.
    // For a friendly source the present state is the answer.
    o_State = NewStateSnapshot();
    if (!CanBeDamagedBy(i_Source)) return;
    Reduce(i_Damage);
    // Healing until the impact comes first: a delay of 3 with 1 left on the timer and a rate of 10
    // gives 20 at multiplier 1.
    float amount = std::max(0.f, i_Delay - m_HealthRegenCooldownTimer) * m_HealthRegenRate * m_HealthRegenMultiplier;
    if (amount > 0) {
        o_State.currentHealth = Clamp(o_State.currentHealth + amount, 0, m_TotalHealth);
        // The indices agree because NewStateSnapshot writes every part in the order of m_PartList.
        for (size_t i = 0; i < m_PartList.size(); ++i) {
            float multiplier = m_PartList[i].setup->damageMultiplier;
            o_State.parts[i].currentHealth =
                Clamp(o_State.parts[i].currentHealth + amount / (multiplier > c_Tiny ? multiplier : 1), 0,
                      m_PartList[i].totalHealth);
        }
    }
    for (const auto& entry : i_Damage.entries) SimulateDamage(entry, o_State);
}
void EntityHealth::SimulateDamage(const EntityHealthDamageEntry& i_Entry, EntityStateSnapshot& io_State) const {
    // These sums must stay the same as in ApplyDamage, or the forecast and the real hit would
    // differ.
    float multiplier = 1;
    int index = GetPartIndex(i_Entry.partId);
    if (auto* state = index >= 0 ? io_State.FindPartState(i_Entry.partId) : nullptr) {
        const EntityPartRuntime& part = m_PartList[size_t(index)];
        multiplier = part.setup->damageMultiplier;
        state->currentHealth = Clamp(state->currentHealth - i_Entry.damage, 0, part.totalHealth);
    }
    io_State.currentHealth = Clamp(io_State.currentHealth - multiplier * i_Entry.damage, 0, m_TotalHealth);
}

// --- Snapshots

EntityStateSnapshot EntityHealth::NewEntityState() const {
    EntityStateSnapshot state;
    state.damageScale = m_DamageScale;
    state.damageReductions = m_DamageReductions;
    state.currentHealth = m_CurrentHealth;
    state.healthRegenCooldownTimer = m_HealthRegenCooldownTimer;
    return state;
}
EntityStateSnapshot EntityHealth::NewStateSnapshot() const {
    EntityStateSnapshot state = NewEntityState();
    for (const EntityPartRuntime& part : m_PartList) state.parts.push_back({part.id(), part.currentHealth});
    return state;
}
// Holds only the struck parts, which keeps the message small. Two entries on one part share a
// record, since ApplyDamage uses it only for the first.
EntityStateSnapshot EntityHealth::NewStateSnapshotFromDamage(const EntityHealthDamage& i_Damage) const {
    EntityStateSnapshot state = NewEntityState();
    for (const auto& entry : i_Damage.entries)
        if (int index = GetPartIndex(entry.partId); index >= 0)
            state.UpdateOrAddPartState({entry.partId, m_PartList[size_t(index)].currentHealth});
    return state;
}
void EntityHealth::ApplyEntityStateSnapshot(const EntityStateSnapshot& i_Snapshot) {
    m_DamageScale = i_Snapshot.damageScale;
    m_DamageReductions = i_Snapshot.damageReductions;
    // If the snapshot brings fewer reductions, the rest become zero and there is again one for
    // each damage type.
    m_DamageReductions.resize(c_DamageTypeCount);
    m_CurrentHealth = Clamp(i_Snapshot.currentHealth, 0, m_TotalHealth);
    m_HealthRegenCooldownTimer = i_Snapshot.healthRegenCooldownTimer;
}
// Takes over a state without a hit: listeners get the state events, but none for damage or
// destruction, even at zero health. Parts not known here are skipped.
void EntityHealth::ApplyStateSnapshot(const EntityStateSnapshot& i_Snapshot) {
    ApplyEntityStateSnapshot(i_Snapshot);
    Tell(m_OnEntityStateUpdatedEvent, *this, {m_CurrentHealth, currentHealthPercentage()});
    for (size_t i = 0; i < i_Snapshot.parts.size(); ++i)
        if (EntityPartRuntime* part = GetEntityPartById(i_Snapshot.parts[i].partId)) {
            part->SetCurrentHealth(i_Snapshot.parts[i].currentHealth);
            Tell(m_OnPartStateUpdatedEvent, *this, part->id(), int(i),
                 {part->currentHealth, part->currentHealthPercentage()});
        }
}
void EntityHealth::ApplyState(float, ResyncableDataReader& io_Reader) {
    EntityStateSnapshot state;
    io_Reader(state);
    ApplyStateSnapshot(state);
}

} // namespace game
