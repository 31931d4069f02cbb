// A truck, a gun or a ship: whatever stands below the aircraft, can be shot to pieces, and may shoot back. Like an aircraft
// it neither fights nor burns by itself, but ties together the components that do; its group drives it (unit_groups.h).
// They come in groups, from the deciding side (unit_group_spawner.h).
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "game/match/combat/damage/damage.h"
#include "game/match/combat/entity_container.h"
#include "game/match/network/network_object.h"

namespace engine {
class Collider;
}

namespace game {

class Armaments;
class EntityHealth;
class Guns;
class Team;
class TeamComponent;
struct PTD_Unit;

class Unit : public Component, public IEntityUnit, public INetworkAwake {
public:
    bool bAlignUnitToTerrain() const { return m_bAlignUnitToTerrain; } // else it stands upright on any slope
    const std::string& unitId() const { return m_UnitId; }
    int unitGroupId() const { return m_UnitGroupId; }
    const PTD_Unit* tdUnit() const { return m_TdUnit.get(); }
    const Bounds& bounds() const { return m_Bounds; } // of its colliders, where they were in its first frame

    NetworkObject* networkObject() const { return m_NetworkObject.get(); }
    TeamComponent* teamComponent() const { return m_TeamComponent.get(); }
    EntityHealth* entityHealth() const { return m_EntityHealth.get(); }
    Guns* gunsComponent() const { return m_Guns.get(); }
    Armaments* armamentsComponent() const { return m_Armaments.get(); }
    EntityContainer& container() { return m_Container; }
    Team* team() const;
    bool bIsAlive() const; // whatever has no health lives

    void NetworkAwake(const NetworkValues& i_Params) override; // with its UnitSpawnData
    void SetUnitGroupId(int i_Id);

    std::string entityId() const override { return m_UnitId; }
    Category entityCategory() const override { return Category::Unit; }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnDisabled() override;
    void OnDestroyed() override { m_Container.Destroy(); }

private:
    bool m_bAlignUnitToTerrain = true;
    std::string m_UnitId;
    int m_UnitGroupId = 0;
    std::shared_ptr<const PTD_Unit> m_TdUnit;
    Bounds m_Bounds;
    EntityContainer m_Container;
    Ref<NetworkObject> m_NetworkObject;
    Ref<TeamComponent> m_TeamComponent;
    Ref<EntityHealth> m_EntityHealth;
    Ref<Guns> m_Guns;
    Ref<Armaments> m_Armaments;
};

// Where a unit is and how large: what who attacks it aims at.
class UnitCollisionHandler : public Component {
public:
    int colliderCount() const { return int(m_Colliders.size()); }
    Collider* GetCollider(int i_Index) const {
        return i_Index < 0 || i_Index >= colliderCount() ? nullptr : m_Colliders[size_t(i_Index)].get();
    }
    Bounds ComputeBounds() const; // of the colliders that are active now; a tiny box around its place without any
    void ComputeBoundingSphere(Vector3& o_Center, float& o_Radius) const;

protected:
    void OnCreated() override;

private:
    std::vector<Ref<Collider>> m_Colliders;
};

// Burns the paint off a unit and all that it carries when it is destroyed, and paints it anew when it rises again.
class UnitGraphicsDamages : public Component {
public:
    void SetDamageLevel(float i_Level); // 0 whole .. 1 destroyed

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnPreDestroyed(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) {
        SetDamageLevel(1);
    }
    void OnRespawned(EntityHealth&) { SetDamageLevel(0); }
    void OnStateUpdated(EntityHealth&, const EntityStateUpdatedEventParams& i_Params) {
        SetDamageLevel(i_Params.currEntityHealth > 0 ? 0 : 1);
    }
    Ref<EntityHealth> m_EntityHealth;
};

} // namespace game
