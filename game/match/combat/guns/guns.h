// All guns of one entity: the fixed ones, whose bullets meet at a point ahead, and the turrets. The loadout is queued first
// and put on the sockets by Initialize; from then on the HUD, the AI and the assists write what they want into rawActions.
//
//   guns->AddGun("wing_left", "mg77", 3);
//   guns->Initialize();
//   guns->rawActions().SetMachineGunActionFire(0, true);
//
// The entity's owner turns wishes into requests; the deciding side answers with the state of its own guns and its time, and
// everybody's guns start or stop from that state. Without a network object all of it happens at once.
#pragma once

#include "engine/objects/transform.h"
#include "game/match/combat/guns/aim_observer.h"
#include "game/match/combat/guns/gun.h"
#include "game/match/combat/guns/gun_sockets.h"

namespace game {

class NetworkObject;
struct NetworkObjectEvent;

class Guns : public Component,
             public IResyncable,
             public IInjectable,
             public IInitializable,
             public IPhysicsComponent,
             public IAimed {
public:
    struct Actions {
        struct Entry {
            bool bFire = false;
            float horizontal = 0, vertical = 0; // of turrets
            void BlendTo(const Entry& i_Other, float i_Factor);
        };
        std::vector<Entry> machineGuns, turrets;

        void Init(size_t i_MachineGuns, size_t i_Turrets) {
            machineGuns.assign(i_MachineGuns, {});
            turrets.assign(i_Turrets, {});
        }
        void Clear() { Init(machineGuns.size(), turrets.size()); }
        void ClearMachineGuns() { machineGuns.assign(machineGuns.size(), {}); }
        void ClearTurrets() { turrets.assign(turrets.size(), {}); }
        void SetMachineGunActionFire(int i_Index, bool i_bFire) {
            Set(machineGuns, i_Index, [=](Entry& e) { e.bFire = i_bFire; });
        }
        void SetMachineGunsFire(bool i_bFire) {
            for (Entry& e : machineGuns) e.bFire = i_bFire;
        }
        void SetTurretActionFire(int i_Index, bool i_bFire) {
            Set(turrets, i_Index, [=](Entry& e) { e.bFire = i_bFire; });
        }
        void SetTurretActionAim(int i_Index, float i_Horizontal, float i_Vertical) {
            Set(turrets, i_Index, [=](Entry& e) {
                e.horizontal = Clamp(i_Horizontal, -1, 1);
                e.vertical = Clamp(i_Vertical, -1, 1);
            });
        }
        void CopyFrom(const Actions& i_Other); // what only this one has ends up cleared
        void BlendTo(const Actions& i_Other, float i_Factor);

    private:
        template <class F>
        static void Set(std::vector<Entry>& o_List, int i_Index, F i_Set) {
            if (i_Index >= 0 && i_Index < int(o_List.size())) i_Set(o_List[size_t(i_Index)]);
        }
    };
    enum class MasterRequestType : int32_t { None, StartFire, StopFire };
    struct Mounted {
        Ref<Gun> gun;
        bool bWantsFire = false;
        float fireTimer = 0; // it is not stopped before this has run out
        MasterRequestType lastRequest =
            MasterRequestType::None; // so that none is sent again while the answer is on its way
    };
    struct Readiness { // of the machine guns that reach so far
        int inRange = 0, reloading = 0, coolingDown = 0;
        float minReloadTime = std::numeric_limits<float>::max(), minCooldownTime = std::numeric_limits<float>::max();
        bool bAny = false; // one could fire now
    };

    void AddGun(const std::string& i_SocketId, const std::string& i_GunId, int i_Level, bool i_bAmmo = false);
    void ClearGuns();
    void Inject(EntityContainer& i_Container) override;
    void Initialize() override;
    void Uninitialize(); // the queue stays
    bool bInitialized() const { return m_bInitialized; }
    Actions& rawActions() { return m_RawActions; }
    const std::vector<Mounted>& machineGuns() const { return m_MachineGuns; }
    const std::vector<Mounted>& turrets() const { return m_Turrets; }
    GunSocket* GetGunSocketById(std::string_view i_Id) const;
    // Those of a template say what may be mounted before anything is made of it.
    const std::vector<MachineGunSocketDescriptor>& machineGunSocketDescriptors() const {
        return m_MachineGunSocketDescriptors;
    }
    const std::vector<TurretSocketDescriptor>& turretSocketDescriptors() const { return m_TurretSocketDescriptors; }
    int aimCount() const override { return int(m_Turrets.size()); }
    Vector2 GetAim(int i_Turret) const override;
    void SetAim(int i_Turret, const Vector2& i_Aim) override;

    // Where the bullets of the fixed guns meet.
    Transform& convergenceSource() const { return m_ConvergenceSource ? *m_ConvergenceSource : transform(); }
    float convergenceDistance() const { return m_ConvergenceDistance; }
    Vector3 convergencePosition() const {
        return convergenceSource().position() + convergenceSource().forward() * m_ConvergenceDistance;
    }
    Vector3 graphicsConvergencePosition() const {
        return convergenceSource().position() + convergenceSource().forward() * m_GraphicsConvergenceDistance;
    }
    void SetConvergenceSourceDefault(bool i_bAdjustSockets) {
        SetConvergenceSource(m_ConvergenceSourceDefault, i_bAdjustSockets);
    }
    void SetConvergenceSourcePerspective(bool i_bAdjustSockets) {
        SetConvergenceSource(m_ConvergenceSourcePerspective, i_bAdjustSockets);
    }
    float ComputeConvergenceBulletSpeed() const; // of the fastest
    bool TryGetConvergenceTime(float& o_Time) const {
        return Gun::ComputeTimeToReach(ComputeConvergenceBulletSpeed(), m_ConvergenceDistance, o_Time);
    }

    void SetDamageMultiplier(float i_Factor);
    void SetDamageModifier(float i_Factor);
    void SetMachineGunDamageModifier(float i_Factor);
    void SetTurretDamageModifier(float i_Factor);
    void AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier);

    const Gun* ComputeMachineGunMinTimeToReach(float i_Distance, float& o_Time) const; // the one that is there first
    float ComputeMachineGunZeroDamageDistance() const;
    float ComputeMachineGunsDps() const;
    bool ComputeMachineGunsPrecisionAtDistance(float i_Distance, bool i_bZeroOutOfRange,
                                               float& o_Precision) const; // their mean
    Readiness CanMachineGunsFireAtDistance(float i_Distance) const;

    void SetSocketOperating(const std::string& i_SocketId, bool i_bOperating); // for everybody, from the deciding side

    void Extract(ResyncableDataWriter& io_Writer) override;
    void ApplyState(float i_Timestamp, ResyncableDataReader& io_Reader) override;
    void OnPhysicsStep(float i_DeltaTime) override;
    void OnPostPhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { Listen(true); }
    void OnDisabled() override { Listen(false); }

private:
    struct Queued {
        std::string socketId, gunId;
        int level;
        bool bAmmo;
    };
    void SetConvergenceSource(const Ref<Transform>& i_Source, bool i_bAdjustSockets);
    void MountGun(const Queued& i_Gun);
    void AdjustSockets();
    template <class F>
    void ForAllGuns(F i_Call) {
        for (auto* list : {&m_MachineGuns, &m_Turrets})
            for (size_t i = 0; i < list->size(); ++i) i_Call(*(*list)[i].gun);
    }
    std::vector<Mounted>& ListOf(bool i_bMachineGun) { return i_bMachineGun ? m_MachineGuns : m_Turrets; }

    void Listen(bool i_bListen);
    void OnFireRequest(const NetworkObjectEvent& i_Event);
    void OnFireOrder(const NetworkObjectEvent& i_Event);
    void OnSocketFlag(const NetworkObjectEvent& i_Event);
    void ControlFire();
    bool WantsRequest(Mounted& io_Gun, bool& o_bStart);
    void Send(uint8_t i_EventId, const std::vector<Boxed>& i_Params);
    bool MayFire(bool i_bStart) const;
    void RequestFire(int i_InstanceId, bool i_bStart, bool i_bMachineGun); // on the deciding side
    void MachineGunsRequestFire(bool i_bStart);
    void SetFire(int i_InstanceId, float i_Timestamp, Gun::StateLogic i_State, bool i_bStart, bool i_bMachineGun);

    Ref<Transform> m_Root, m_ConvergenceSourceDefault, m_ConvergenceSourcePerspective, m_ConvergenceSource;
    uint32_t m_RaycastLayerMask = 0;
    float m_ConvergenceDistance = 400, m_GraphicsConvergenceDistance = 400, m_GravityScale = 1, m_MinFireTime = 0;
    std::vector<MachineGunSocketDescriptor> m_MachineGunSocketDescriptors;
    std::vector<TurretSocketDescriptor> m_TurretSocketDescriptors;

    bool m_bInitialized = false;
    Ref<NetworkObject> m_NetworkObject;
    Actions m_RawActions;
    float m_DamageMultiplier = 1, m_DamageModifier = 1, m_MachineGunDamageModifier = 1, m_TurretDamageModifier = 1;
    std::vector<std::shared_ptr<const EntityDamageModifier>> m_EntityDamageModifiers;
    std::vector<Queued> m_Queue;
    std::vector<std::unique_ptr<GunSocket>> m_MachineGunSockets, m_TurretSockets;
    std::vector<Ref<Transform>>
        m_MachineGunFireSources;                   // of each machine-gun socket; none where bullets leave the barrels
    std::vector<Mounted> m_MachineGuns, m_Turrets; // a gun's place is its instance id
};

} // namespace game
