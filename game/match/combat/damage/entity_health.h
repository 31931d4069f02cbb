// Whoever can be shot down has this: one health for the whole and one for each part. The deciding side says what a hit
// costs and sends it together with the health it met; every peer then does the same sum and raises the same events.
//
//   health->AddDamage(source, damage);                        // ignored where nothing is decided
//   health->onEntityDestroyedEvent().Subscribe(this, &Score::OnKill);
//
// For each hit part its damaged event comes first and, when it is through, its destroyed event; then the entity's, in the
// order pre, damaged, post. A respawn asked for by one of these listeners waits until all have heard.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/combat/damage/damage.h"

namespace game {

class NetworkObject;
class TeamComponent;
struct NetworkObjectEvent;

class EntityHealth : public Component, public IZoPhysicsObject, public IResyncable {
public:
    using EntityStateSnapshot = game::EntityStateSnapshot;
    using EntityPartStateSnapshot = game::EntityPartStateSnapshot;

    struct EntityPartSetup {
        std::string id;
        float damageMultiplier = 1;            // what its damage costs the whole
        Ref<Transform> hierarchyRoot;          // every collider below it is this part
        float damageRedirectionPercentage = 0; // how often a hit goes to a neighbour
        std::vector<std::string> adjacentPartsIdList;
        void Visit(Fields& v);
    };
    struct EntityPartRuntime {
        const EntityPartSetup* setup;
        float totalHealth = 0, currentHealth = 0;
        const std::string& id() const { return setup->id; }
        float currentHealthPercentage() const { return totalHealth > 0 ? Clamp01(currentHealth / totalHealth) : 0; }
        bool bIsAlive() const { return currentHealth > c_Tiny; }
        void SetCurrentHealth(float i_Health) { currentHealth = Clamp(i_Health, 0, totalHealth); }
        void ApplyDamage(float i_Damage) { SetCurrentHealth(currentHealth - i_Damage); }
    };

    static bool IsAlive(const SceneObject* i_Object); // whatever has no health lives

    IEntity* entity() const { return m_Entity.get(); }
    NetworkObject* networkObject() const { return m_NetworkObject.get(); }
    float totalHealth() const { return m_TotalHealth; }
    float currentHealth() const { return m_CurrentHealth; }
    float currentHealthPercentage() const {
        return m_TotalHealth > c_Tiny ? Clamp01(m_CurrentHealth / m_TotalHealth) : 0;
    }
    bool bIsAlive() const { return m_CurrentHealth > c_Tiny; }
    int partCount() const { return int(m_PartList.size()); }
    EntityPartRuntime* GetEntityPartByIndex(int i_Index) {
        return i_Index >= 0 && i_Index < partCount() ? &m_PartList[size_t(i_Index)] : nullptr;
    }
    EntityPartRuntime* GetEntityPartById(std::string_view i_Id) { return GetEntityPartByIndex(GetPartIndex(i_Id)); }
    int GetPartIndex(std::string_view i_Id) const;
    std::string GetPartIdFromCollider(const Collider* i_Collider) const;
    bool ComputeLocalHit(std::string_view i_PartId, const Vector3& i_Point, const Vector3& i_Normal,
                         Vector3& o_LocalPoint, Vector3& o_LocalNormal);

    void SetTotalHealth(float i_Total); // and everything whole again
    void SetHealthRegenMultiplier(float i_Multiplier) { m_HealthRegenMultiplier = i_Multiplier; }
    void ResetHealthRegen(float i_Cooldown) { m_HealthRegenCooldownTimer = i_Cooldown; }
    float damageScale() const { return m_DamageScale; }
    void SetDamageScale(float i_Scale) { m_DamageScale = i_Scale; }
    void SetDamageReduction(DamageType i_Type, float i_Reduction);
    float GetDamageReduction(DamageType i_Type) const;

    bool CanBeDamagedBy(const EntityHealthDamageSource& i_Source) const; // not by its own team
    void AddDamage(const EntityHealthDamage& i_Damage) { AddDamage({}, i_Damage); }
    void AddDamage(const EntityHealthDamageSource& i_Source, const EntityHealthDamage& i_Damage);
    void Reduce(EntityHealthDamage& io_Damage) const; // by what protects it
    // On this peer alone, what the deciding side has told all: nothing for the dead, and nothing from a friend.
    void AddDamageLocal(float i_Timestamp, const EntityHealthDamageSource& i_Source,
                        const EntityStateSnapshot& i_Before, const EntityHealthDamage& i_Damage) {
        if (bIsAlive() && CanBeDamagedBy(i_Source)) ApplyDamage(i_Timestamp, &i_Before, i_Source, i_Damage);
    }
    void ApplyDamage(float i_Timestamp, const EntityStateSnapshot* i_Before, const EntityHealthDamageSource& i_Source,
                     const EntityHealthDamage& i_Damage);
    void ApplyDamage(float i_Damage); // without a word
    void Respawn(bool i_bLocal = false);

    // What would be left: nothing changes and nobody hears of it. After a delay, with what heals until then.
    void SimulateDamage(float i_Delay, const EntityHealthDamageSource& i_Source, EntityHealthDamage i_Damage,
                        EntityStateSnapshot& o_State) const;
    void SimulateDamage(const EntityHealthDamageEntry& i_Entry, EntityStateSnapshot& io_State) const;

    EntityStateSnapshot NewStateSnapshot() const;
    EntityStateSnapshot NewStateSnapshotFromDamage(const EntityHealthDamage& i_Damage) const;
    void ApplyStateSnapshot(const EntityStateSnapshot& i_Snapshot);
    void Extract(ResyncableDataWriter& io_Writer) override { io_Writer(NewStateSnapshot()); }
    void ApplyState(float, ResyncableDataReader& io_Reader) override;

    using EntityEvent = Event<EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&>;
    auto& onPartDamagedEvent() { return m_OnPartDamagedEvent.port(); } // id, index, source, what happened
    auto& onPartDestroyedEvent() { return m_OnPartDestroyedEvent.port(); }
    auto& onPartStateUpdatedEvent() { return m_OnPartStateUpdatedEvent.port(); }
    auto& onEntityPreDamagedEvent() { return m_OnEntityPreDamagedEvent.port(); }
    auto& onEntityDamagedEvent() { return m_OnEntityDamagedEvent.port(); }
    auto& onEntityPostDamagedEvent() { return m_OnEntityPostDamagedEvent.port(); }
    auto& onEntityPreDestroyedEvent() { return m_OnEntityPreDestroyedEvent.port(); }
    auto& onEntityDestroyedEvent() { return m_OnEntityDestroyedEvent.port(); }
    auto& onEntityPostDestroyedEvent() { return m_OnEntityPostDestroyedEvent.port(); }
    auto& onEntityStateUpdatedEvent() { return m_OnEntityStateUpdatedEvent.port(); }
    auto& onEntityRespawnedEvent() { return m_OnEntityRespawnedEvent.port(); }

    void PrePhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Network_AddDamage(const NetworkObjectEvent& i_Event);
    void Network_ExecuteRespawn(const NetworkObjectEvent&) { ExecuteRespawn(); }
    void ExecuteRespawn();
    void EndApplying(); // and do what was asked for meanwhile
    void Regen(float i_Time);
    void RaiseDamaged(const EntityHealthDamageSource& i_Source, const EntityDamagedEventParams& i_Params);
    void HitPart(int i_Index, const EntityHealthDamageSource& i_Source, DamageType i_Type, float i_Damage,
                 const Vector3& i_Point, const Vector3& i_Normal);
    void DestroyWeakestParts(const EntityHealthDamageSource& i_Source);
    void ApplyEntityStateSnapshot(const EntityStateSnapshot& i_Snapshot);
    EntityStateSnapshot NewEntityState() const;

    float m_TotalHealth = 1000, m_HealthRegenRate = 0, m_HealthRegenCooldown = 10, m_HealthFraction = 0.2f;
    std::vector<EntityPartSetup> m_PartsSetup;
    int32_t m_DamagedPartsWhenDestroyed = 1;

    Ref<IEntity> m_Entity;
    Ref<TeamComponent> m_TeamComponent;
    Ref<NetworkObject> m_NetworkObject;
    float m_CurrentHealth = 0, m_HealthRegenCooldownTimer = 0, m_HealthRegenMultiplier = 1, m_DamageScale = 1;
    std::vector<float> m_DamageReductions = std::vector<float>(c_DamageTypeCount);
    bool m_bApplyingDamage = false, m_bRespawnRequest = false, m_bRespawnRequestLocal = false;
    std::vector<EntityPartRuntime> m_PartList;
    std::vector<std::pair<const Collider*, int>> m_Colliders;

    Event<EntityHealth&, const std::string&, int, const EntityHealthDamageSource&, const PartDamagedEventParams&>
        m_OnPartDamagedEvent;
    Event<EntityHealth&, const std::string&, int, const EntityHealthDamageSource&> m_OnPartDestroyedEvent;
    Event<EntityHealth&, const std::string&, int, const PartStateUpdatedEventParams&> m_OnPartStateUpdatedEvent;
    EntityEvent m_OnEntityPreDamagedEvent, m_OnEntityDamagedEvent, m_OnEntityPostDamagedEvent;
    EntityEvent m_OnEntityPreDestroyedEvent, m_OnEntityDestroyedEvent, m_OnEntityPostDestroyedEvent;
    Event<EntityHealth&, const EntityStateUpdatedEventParams&> m_OnEntityStateUpdatedEvent;
    Event<EntityHealth&> m_OnEntityRespawnedEvent;
};

} // namespace game
