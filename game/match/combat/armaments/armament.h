// One launcher in one socket: a bomb rack, a rocket rail, a flak cannon. It keeps what all of them have in common: what it
// carries and at which level, how many pieces are left, the pauses between launches, and what makes its damage larger.
// Which pieces hang on it is seen: each has a place of its own, and is gone once it has fallen.
//
// Its entity's Armaments puts it on the socket, aims it and tells it when to launch. A launch comes in two steps, to all
// peers: PreLaunch when it is announced, Launch when its time has come. The pauses run on the deciding side only.
#pragma once

#include "engine/json/boxed.h"
#include "engine/math/quaternion.h"
#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/udp/wire_values.h"
#include "game/match/combat/entity_container.h"
#include "game/match/network/resyncable_data.h"
#include "game/titledata/hangar/equipment.h"

#include <memory>
#include <vector>

namespace engine {
class Body;
}

namespace game {

class ArmamentSocket;
class EntityDamageModifier;
class EntityHealth;
struct EntityDamagedEventParams;
struct EntityHealthDamageSource;
struct EntityStateUpdatedEventParams;

// What is said of one launch, the same for all peers.
struct ArmamentLaunch {
    int instanceId = 0;  // of what is launched
    float timestamp = 0; // server time
    Vector3 position;
    Quaternion rotation;
    Vector3 velocity; // of the owner
    Boxed customData; // of the kind: where a flak shell bursts
};

class Armament : public Component, public IPhysicsComponent {
public:
    using Type = ArmamentType;
    using DamageModifiers = std::vector<std::shared_ptr<const EntityDamageModifier>>;

    struct StateLogic final : NetworkRecordOf<StateLogic> { // for who joins late
        static constexpr const char* c_TypeName = "Game.ArmamentStateLogic";
        float damageMultiplier = 0, damageModifier = 0, customDamageModifier = 0;
        float cooldownTimer = 0;
        int32_t magazine = 0;
        float magazineRechargeTimer = 0;
        template <class Wire, class Self>
        static void Travel(Wire& w, Self& s) {
            w(s.damageMultiplier, s.damageModifier, s.customDamageModifier, s.cooldownTimer, s.magazine,
              s.magazineRechargeTimer);
        }
    };

    virtual Type armamentType() const = 0;
    virtual int armamentCount() const = 0;          // of a full magazine
    virtual float armamentCooldown() const = 0;     // s between launches
    virtual float armamentRechargeTime() const = 0; // s for a new magazine

    const std::string& armamentId() const { return m_ArmamentId; }
    int level() const { return m_Level; }
    ArmamentSocket* socket() const { return m_Socket; }
    SceneObject* owner() const { return m_Owner.get(); }
    IEntityAircraft* ownerAircraft() const { return m_OwnerAircraft.get(); }
    EntityHealth* ownerEntityHealth() const { return m_OwnerEntityHealth.get(); }
    Vector3 ownerVelocity() const;
    virtual Transform& fireSource() const; // where the next piece leaves

    int magazineAvailability() const { return m_MagazineAvailability; } // launches that may still be asked for
    int magazine() const { return m_Magazine; }
    float magazineRechargeTimer() const { return m_MagazineRechargeTimer; }
    float cooldownTimer() const { return m_CooldownTimer; }
    bool bIsMagazineRecharging() const { return m_MagazineRechargeTimer > c_Tiny; }
    bool bIsInCooldown() const { return m_CooldownTimer > c_Tiny; }
    bool CanLaunch() const { return !bIsInCooldown() && !bIsMagazineRecharging() && m_MagazineAvailability > 0; }
    float ComputeMagazineRechargeTime() const;

    float damageMultiplier() const { return m_DamageMultiplier; }
    float damageModifier() const { return m_DamageModifier; }
    float customDamageModifier() const { return m_CustomDamageModifier; }
    void SetDamageMultiplier(float i_Factor) { m_DamageMultiplier = i_Factor; }
    void SetDamageModifier(float i_Factor) { m_DamageModifier = i_Factor; }
    void SetCustomDamageModifier(float i_Factor) { m_CustomDamageModifier = i_Factor; }
    const DamageModifiers& entityDamageModifiers() const { return m_EntityDamageModifiers; }
    void AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier) {
        if (i_Modifier) m_EntityDamageModifiers.push_back(std::move(i_Modifier));
    }

    // What Armaments does with it.
    void SetOwner(SceneObject* i_Owner);
    void SetSocket(ArmamentSocket* i_Socket);
    void SetArmamentIdAndLevel(const std::string& i_Id, int i_Level); // another one comes with a full magazine
    void SetArmamentId(const std::string& i_Id) { SetArmamentIdAndLevel(i_Id, m_Level); }
    void SetLevel(int i_Level) { SetArmamentIdAndLevel(m_ArmamentId, i_Level); }
    void ClearRuntime();
    virtual void Unmount(); // as it was before it had an owner
    void PreLaunch();
    void Launch(const ArmamentLaunch& i_Launch) { OnLaunch(i_Launch); }
    void UpdateModelVisibility();
    void OnPostPhysicsStep(float i_DeltaTime) override;

    // Where a piece that is released now, or from there, comes down. No kind but the bomb knows: the origin then.
    Vector3 ComputeImpactPoint() const;
    Vector3 ComputeImpactPoint(float& o_Time) const;
    Vector3 ComputeImpactPoint(const Vector3& i_Position, const Vector3& i_Velocity, float& o_Time) const {
        return ImpactPointComputation(i_Position, i_Velocity, o_Time);
    }

    StateLogic ExtractStateLogic() const;
    void ApplyStateLogic(const StateLogic& i_State);
    void Extract(ResyncableDataWriter& io_Writer) const; // by its Armaments, so that it travels once
    void ApplyState(ResyncableDataReader& io_Reader);

    auto& onArmamentLaunchedEvent() { return m_OnArmamentLaunchedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    virtual void OnLaunch(const ArmamentLaunch& i_Launch) = 0;
    virtual void OnArmamentIdChanged() = 0;
    virtual void ShowModel(bool i_bShow);
    virtual Vector3 ImpactPointComputation(const Vector3&, const Vector3&, float& o_Time) const {
        o_Time = 0;
        return {};
    }
    void ConsumeMagazine(int i_Count);
    void RaiseLaunched() { m_OnArmamentLaunchedEvent.Raise(*this); }

private:
    void Listen(bool i_bListen);
    void OnOwnerDestroyed(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) {
        UpdateModelVisibility();
    }
    void OnOwnerRespawned(EntityHealth&) { UpdateModelVisibility(); }
    void OnOwnerStateUpdated(EntityHealth&, const EntityStateUpdatedEventParams&) { UpdateModelVisibility(); }

    Ref<Transform> m_FireSource, m_GraphicsYaw, m_GraphicsPitch;
    Ref<SceneObject> m_Hook; // shown together with the model: a rail

    std::string m_ArmamentId;
    int m_Level = 0;
    ArmamentSocket* m_Socket = nullptr;
    Ref<SceneObject> m_Owner;
    Ref<Body> m_OwnerRigidbody;
    Ref<IEntityAircraft> m_OwnerAircraft;
    Ref<EntityHealth> m_OwnerEntityHealth;
    int m_MagazineAvailability = 0, m_Magazine = 0;
    float m_MagazineRechargeTimer = 0, m_CooldownTimer = 0;
    float m_DamageMultiplier = 1, m_DamageModifier = 1, m_CustomDamageModifier = 1;
    DamageModifiers m_EntityDamageModifiers;
    bool m_bListening = false;
    Event<Armament&> m_OnArmamentLaunchedEvent;
};

} // namespace game
