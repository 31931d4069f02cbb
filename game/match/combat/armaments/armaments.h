// All that an aircraft or a unit can launch: bombs, rockets, flak. The loadout is queued first and hung on the sockets by
// Initialize; from then on the HUD and the AI say what they want:
//
//   armaments->AddArmament("a1", "bomb113x2", 1);
//   armaments->Initialize();
//   armaments->SelectNextArmament(Armament::Type::Bomb);
//   armaments->SetLaunchSelectedArmamentAction();
//
// The owner asks, with the place and speed of that moment; the deciding side looks whether that can be, gives the piece its
// number and says when it leaves; and all peers launch it when their server clock has come to that time. Without a network
// object all of it happens at once.
#pragma once

#include "game/match/combat/armaments/armament.h"
#include "game/match/combat/armaments/armament_sockets.h"
#include "game/match/combat/guns/aim_observer.h"
#include "game/userdata/hangar/aircraft.h"

#include <map>

namespace game {

class NetworkObject;
struct NetworkObjectEvent;

// What is wished of one armament.
struct ArmamentActions {
    float horizontal = 0, vertical = 0; // -1..1: right, up
    bool bLaunch = false;
    Boxed customData;
};

class Armaments : public Component,
                  public IResyncable,
                  public IInjectable,
                  public IInitializable,
                  public IPhysicsComponent,
                  public IAimed {
public:
    using Type = Armament::Type;

    void AddArmament(const std::string& i_SocketId, const std::string& i_ArmamentId, int i_Level);
    void ClearArmaments();
    void Inject(EntityContainer& i_Container) override;
    void Initialize() override;
    void Uninitialize(); // the queue stays
    bool bInitialized() const { return m_bInitialized; }

    const std::vector<ArmamentSocketDescriptor>& armamentSocketDescriptors() const { return m_SocketDescriptors; }
    const std::vector<std::unique_ptr<ArmamentSocket>>& sockets() const { return m_Sockets; }
    ArmamentSocket* GetSocketById(std::string_view i_Id) const;
    void SetSocketOperating(const std::string& i_SocketId, bool i_bOperating); // for everybody, from the deciding side
    int aimCount() const override { return int(m_Sockets.size()); }
    Vector2 GetAim(int i_Index) const override { return m_Sockets[size_t(i_Index)]->aim(); }
    void SetAim(int i_Index, const Vector2& i_Aim) override { m_Sockets[size_t(i_Index)]->SetAim(i_Aim); }

    int armamentCount() const { return int(m_Armaments.size()); }
    Armament* GetArmament(int i_Index) const { return IsIndex(i_Index) ? At(i_Index).armament.get() : nullptr; }
    bool HasArmamentsOfType(Type i_Type, bool i_bConsiderSelected = true) const;

    // One of them is selected as soon as there is one. Selecting goes round; with a type, to the next of that type.
    int selectedArmamentIndex() const { return m_SelectedArmamentIndex; } // -1: none
    Armament* selectedArmament() const { return GetArmament(m_SelectedArmamentIndex); }
    void SelectArmamentIndex(int i_Index);
    void SelectFirstArmament() { SelectArmamentIndex(0); }
    void SelectNextArmament(Type i_Type = Type::None) { Select(1, i_Type, true); }
    void SelectPrevArmament(Type i_Type = Type::None) { Select(-1, i_Type, true); }
    void SelectNextArmamentNot(Type i_Type) { Select(1, i_Type, false); }
    void SelectPrevArmamentNot(Type i_Type) { Select(-1, i_Type, false); }

    // Wishes. Those for a number that no armament has are ignored.
    void SetHorizontalArmamentAction(int i_Index, float i_Value);
    void SetVerticalArmamentAction(int i_Index, float i_Value);
    void SetLaunchArmamentAction(int i_Index);
    void SetCustomDataArmamentAction(int i_Index, Boxed i_Data);
    void ClearLaunchActions() {
        for (Equipped& equipped : m_Armaments) equipped.raw.bLaunch = false;
    }
    void SetLaunchSelectedArmamentAction() { SetLaunchArmamentAction(m_SelectedArmamentIndex); }
    const ArmamentActions* GetArmamentRawActions(int i_Index) const {
        return IsIndex(i_Index) ? &At(i_Index).raw : nullptr;
    }
    const ArmamentActions* GetArmamentInputActions(int i_Index) const {
        return IsIndex(i_Index) ? &At(i_Index).input : nullptr;
    }

    void SetDamageMultiplier(float i_Factor);
    void SetDamageModifier(float i_Factor);
    void SetCustomDamageModifier(Type i_Type, float i_Factor);
    void AddEntityDamageModifier(std::shared_ptr<const EntityDamageModifier> i_Modifier);
    void SetBombRadiusModifier(float i_Factor);

    // Where a bomb would fall that is released here and now, whatever is carried. The origin: nowhere.
    Vector3 ComputeGenericDropPoint(float* o_Time = nullptr) const;

    auto& onSelectedArmamentChangedEvent() { return m_OnSelectedArmamentChangedEvent.port(); } // index, armament
    auto& onArmamentLaunchedEvent() { return m_OnArmamentLaunchedEvent.port(); }

    void Extract(ResyncableDataWriter& io_Writer) override;
    void ApplyState(float i_Timestamp, ResyncableDataReader& io_Reader) override;
    void OnPreparePhysics() override;
    void OnBeginPhysics() override;
    void OnPrePhysicsStep(float i_DeltaTime) override;
    void OnPhysicsStep(float i_DeltaTime) override;
    void OnPostPhysicsStep(float i_DeltaTime) override;
    void OnEndPhysics() override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { Listen(true); }
    void OnDisabled() override { Listen(false); }

private:
    struct Queued {
        std::string socketId, armamentId;
        int level;
    };
    struct Equipped {
        Ref<Armament> armament;
        ArmamentActions raw, input;
    };
    struct Due { // announced, and waiting for its time
        int armamentIndex;
        ArmamentLaunch launch;
    };
    bool IsIndex(int i_Index) const { return i_Index >= 0 && i_Index < armamentCount(); }
    Equipped& At(int i_Index) { return m_Armaments[size_t(i_Index)]; }
    const Equipped& At(int i_Index) const { return m_Armaments[size_t(i_Index)]; }
    bool IsOwners() const;
    void Equip(const Queued& i_Armament);
    void Select(int i_Direction, Type i_Type, bool i_bOfType);
    float CustomDamageModifier(Type i_Type) const;

    void Listen(bool i_bListen);
    void TakeWishes();
    void RequestLaunch(int i_Index);
    void OnLaunchRequested(const NetworkObjectEvent& i_Event);
    void DecideLaunch(int i_Index, float i_RequestTime, ArmamentLaunch i_Launch);
    bool IsPossible(const Armament& i_Armament, const ArmamentLaunch& i_Launch, float i_Age) const;
    void OnLaunchAnnounced(const NetworkObjectEvent& i_Event);
    void AnnounceLaunch(int i_Index, const ArmamentLaunch& i_Launch);
    void OnSocketFlag(const NetworkObjectEvent& i_Event);
    void OnArmamentLaunched(Armament& i_Armament) { m_OnArmamentLaunchedEvent.Raise(i_Armament); }

    static int s_NextArmamentInstanceId;

    float m_LaunchRequestsMinInterval = 0;
    uint32_t m_GroundLayerMask = 0;
    std::vector<ArmamentSocketDescriptor> m_SocketDescriptors;

    bool m_bInitialized = false;
    Ref<NetworkObject> m_NetworkObject;
    std::vector<Queued> m_Queue;
    std::vector<std::unique_ptr<ArmamentSocket>> m_Sockets;
    std::vector<Equipped> m_Armaments; // an armament's place is its number everywhere
    int m_SelectedArmamentIndex = -1;
    float m_LaunchRequestsIntervalTimer = 0;
    std::vector<Due> m_LaunchRequests;
    float m_DamageMultiplier = 1, m_DamageModifier = 1, m_BombRadiusModifier = 1;
    std::map<Type, float> m_CustomDamageModifiers;
    Armament::DamageModifiers m_EntityDamageModifiers;
    Event<Armaments&, int, Armament*> m_OnSelectedArmamentChangedEvent;
    Event<Armament&> m_OnArmamentLaunchedEvent;
};

} // namespace game
