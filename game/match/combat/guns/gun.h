// One weapon: its trigger, magazine, heat, and the bullets it has in the air. Bullets fly in groups, one a tenth of a second
// at most, each a single point that is swept through the physics world once a step; how many of a group hit depends on how
// far it flew. All peers fly them, for the eye; only the deciding side turns hits into damage.
//
// Guns sit on sockets and are run by the Guns of their entity (guns.h).
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/physics/physics.h"
#include "game/match/combat/damage/damage.h"

#include <array>
#include <memory>

namespace engine {
class Body;
}

namespace game {

class GunSocket;
struct EXT_Gun;
struct PTD_GunMatch;

// One weapon. The Guns of its entity carry its state along.
class Gun : public Component {
public:
    enum class Type : int32_t { Unknown, MachineGun, Turret };

    struct BulletGroup {
        int numBullets = 0; // of all barrels
        Vector3 originPosition, originVelocity;
        float bulletDamage = 0, range = 0;
        float maxPrecisionDistance = 0, minPrecisionDistance = 0,
              minPrecision = 0; // all hit up to the one, that part from the other on
        float gravityScale = 1;
        Vector3 prevPosition, currentPosition, prevVelocity, currentVelocity;
        float timer = 0;

        float sqrDistanceFromOrigin() const { return (currentPosition - originPosition).sqrMagnitude(); }
        void Simulate(float i_DeltaTime);
        bool RunCollisionCheck(float i_Radius, uint32_t i_LayerMask, const SceneObject* i_Ignored,
                               std::span<RayHit> i_Buffer, RayHit& o_Hit) const;
        float PrecisionAt(float i_Distance) const;
    };

    // What a start or a stop carries, so that everybody's gun is as hot and as empty.
    struct StateLogic final : NetworkRecordOf<StateLogic> {
        static constexpr const char* c_TypeName = "Game.GunStateLogic";
        float overheat = 0, cooldownTimer = 0;
        int32_t magazine = 0;
        float magazineRechargeTimer = 0;
        void Clamp();
        void OnArrived() { Clamp(); }
        template <class Wire, class Self>
        static void Travel(Wire& w, Self& s) {
            w(s.overheat, s.cooldownTimer, s.magazine, s.magazineRechargeTimer);
        }
    };

    static constexpr float maxBulletGroupTime = 2, s_MaxNewBulletGroupsPerSecond = 10;

    struct Mounting { // what Guns says when it puts the gun on a socket
        Type type = Type::Unknown;
        int instanceId = -1;
        bool bAmmoEnabled = false;
        std::string gunId;
        int level = 0;
        SceneObject* owner = nullptr;
        uint32_t raycastLayerMask = 0;
        float gravityScale = 1, damageMultiplier = 1, damageModifier = 1, customDamageModifier = 1;
        GunSocket* socket = nullptr;
        Transform* fireSourceOverride = nullptr;
    };
    void Mount(const Mounting& i_Mounting);
    void Unmount() {
        ClearRuntime();
        m_EntityDamageModifiers.clear();
        Mount({});
    }
    void SetDamageMultiplier(float i_Factor) { m_Mounting.damageMultiplier = i_Factor; }
    void SetDamageModifier(float i_Factor) { m_Mounting.damageModifier = i_Factor; }
    void SetCustomDamageModifier(float i_Factor) { m_Mounting.customDamageModifier = i_Factor; }
    void AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier) {
        m_EntityDamageModifiers.push_back(std::move(i_Modifier));
    }
    void SetGunIdAndLevel(const std::string& i_Id, int i_Level); // with a full magazine

    void StartFire();
    void StopFire(bool i_bImmediate);
    void ClearRuntime();
    StateLogic ExtractStateLogic() const;
    void ApplyStateLogic(const StateLogic& i_State);
    void Extract(ResyncableDataWriter& io_Writer);
    void ApplyState(float, ResyncableDataReader& io_Reader);

    Type gunType() const { return m_Mounting.type; }
    int instanceId() const { return m_Mounting.instanceId; }
    const std::string& gunId() const { return m_Mounting.gunId; }
    int level() const { return m_Mounting.level; }
    bool bAmmoEnabled() const { return m_Mounting.bAmmoEnabled; }
    GunSocket* socket() const { return m_Mounting.socket; }
    const PTD_GunMatch* tdGunMatch() const { return m_TdGunMatch.get(); }
    const EXT_Gun* tdExtGun() const { return m_TdExtGun.get(); }
    SceneObject* owner() const { return m_Owner.get(); }
    Vector3 ownerVelocity() const;
    Transform& fireSource() const;
    bool bFiring() const { return m_bFiring; }
    bool bReallyFiring() const { return m_bFiring && !bIsInCooldown() && !bIsMagazineRecharging(); }
    bool bIsInCooldown() const { return m_State.cooldownTimer > c_Tiny; }
    bool bIsMagazineRecharging() const { return m_State.magazineRechargeTimer > c_Tiny; }
    float overheat() const { return m_State.overheat; }
    float cooldownTimer() const { return m_State.cooldownTimer; }
    int magazine() const { return m_State.magazine; }
    float magazineRechargeTimer() const { return m_State.magazineRechargeTimer; }
    int numBarrels() const;
    float bulletSpeed() const;
    int totalMagazine() const { return magazine() * numBarrels(); }
    const std::vector<BulletGroup>& bulletGroups() const { return m_BulletGroups; } // oldest first

    // With what the aircraft's modifiers make of it.
    float ComputeRange() const;
    float ComputeMagazineRechargeTime() const;
    float ComputeCooldownTime() const;
    float ComputeOverheatChange(float i_DeltaTime, int i_NewBullets) const;
    int PredictNewBullets(float i_DeltaTime) const;
    float ComputeDamagePerSecond() const;

    // Aiming. Gravity and the owner's speed do not enter the times.
    static bool ComputeTimeToReach(float i_BulletSpeed, float i_Distance, float& o_Time);
    bool ComputeTimeToReach(float i_Distance, float& o_Time) const;
    bool ComputePrecisionAtDistance(float i_Distance, bool i_bZeroOutOfRange, float& o_Precision) const;
    Vector3 ComputeBulletPositionAtDistance(float i_Distance, const Vector3& i_ExtraVelocity = {}) const;
    static int CalculateNumBulletsOnHit(int i_NumBullets, float i_Precision);

    auto& onStartFireEvent() { return m_OnStartFireEvent.port(); }
    auto& onStopFireEvent() { return m_OnStopFireEvent.port(); } // at once?
    auto& onObjectHitEvent() { return m_OnObjectHitEvent.port(); }
    auto& onBulletGroupSpawnedEvent() { return m_OnBulletGroupSpawnedEvent.port(); }
    auto& onBulletGroupPostSimulationEvent() {
        return m_OnBulletGroupPostSimulationEvent.port();
    }                                                                                    // with its place in the list
    auto& onBulletGroupDestroyedEvent() { return m_OnBulletGroupDestroyedEvent.port(); } // with the place it had
    auto& onGunIdChangedEvent() { return m_OnGunIdChangedEvent.port(); }

    void OnPostPhysicsStep(float i_DeltaTime); // the gun's whole step
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { StopFire(false); }
    void OnDisabled() override { StopFire(true); }

private:
    int ComputeNewBullets(float i_DeltaTime, float& o_Rest) const;
    float ComputeModifier(TargetProperty i_All, TargetProperty i_MachineGun, TargetProperty i_Turret) const;
    void FollowSocket();
    BulletGroup NewBulletGroup(int i_NumBullets) const;
    void SimulateBullets(float i_DeltaTime);
    void OnHit(const BulletGroup& i_Group, const RayHit& i_Hit);

    Ref<Transform> m_FireSource, m_GraphicsYaw, m_GraphicsPitch;
    Mounting m_Mounting; // its plain pointers live as long as the entity's Guns
    Ref<SceneObject> m_Owner;
    Ref<Body> m_OwnerRigidbody;
    Ref<IEntityAircraft> m_OwnerAircraft;
    std::shared_ptr<const PTD_GunMatch> m_TdGunMatch;
    std::shared_ptr<const EXT_Gun> m_TdExtGun;
    std::vector<std::shared_ptr<const EntityDamageModifier>> m_EntityDamageModifiers;
    bool m_bFiring = false;
    float m_FiringRaycastTimer = 0;      // until the next group may leave
    float m_FiringBulletAccumulator = 0; // part of a bullet carried on
    int m_FiringBulletMagazine = 0;      // fired since the last group left, a barrel
    StateLogic m_State;
    std::vector<BulletGroup> m_BulletGroups;
    std::array<RayHit, 32> m_BulletRaycastHits;

    Event<> m_OnStartFireEvent;
    Event<bool> m_OnStopFireEvent;
    Event<Collider&, const Vector3&, const Vector3&> m_OnObjectHitEvent;
    Event<const BulletGroup&> m_OnBulletGroupSpawnedEvent;
    Event<const BulletGroup&, int> m_OnBulletGroupPostSimulationEvent, m_OnBulletGroupDestroyedEvent;
    Event<const std::string&> m_OnGunIdChangedEvent;
};

} // namespace game
