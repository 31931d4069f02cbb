// NetworkObject makes a scene object part of the match's network. It has an id that says who owns it, its events, and
// the components whose state travels.
//
//   class Guns : public Component, public INetworkAwake {
//       void NetworkAwake(const std::vector<Boxed>& i_Params) override;       // made by the network: with what it was
//       given void OnEnabled() override {
//           GetComponent<NetworkObject>()->RegisterOnEvent(this, &Guns::OnStartFire,
//           NetworkObjectEventId::MACHINE_GUNS_START_FIRE);
//       }
//       void OnStartFire(const NetworkObjectEvent& i_Event);
//   };
//   object->FireEvent(id, {3, 0.5f});              // to its listeners everywhere
//   object->FireEventForMaster(id, {3});           // to those of the deciding side only
//
// Its template lists what has state to send, the owner's and the deciding side's:
//   <NetworkObject masterStateSyncMode="Unreliable">
//     <ownerObserverComponents><o value="."/></ownerObserverComponents> ...
//
// Ids come in blocks of a thousand: 1 to 999 are the deciding side's, 1000 * (c + 1) and up are client c's, of which
// the last 150 are given out by the deciding side.
#pragma once

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/network/network.h"
#include "game/match/network/network_object_events.h"
#include "game/match/network/network_observer.h"
#include "game/match/network/resyncable_data.h"

#include <map>

namespace game {

class NetworkObjectSnapshot;

class INetworkAwake {
public:
    virtual void NetworkAwake(
        const NetworkValues& i_Params) = 0; // after creation and enabling; not for objects of the scene

protected:
    ~INetworkAwake() = default;
};

class INetworkObjectEventReceiver {
public:
    virtual ~INetworkObjectEventReceiver() = default;
    virtual void OnNetworkObjectEvent(const NetworkObjectEvent& i_Event) = 0;
};

enum class NetworkObjectStateSync : int32_t { Off, Unreliable };
ENUM_NAMES(NetworkObjectStateSync)

class NetworkObject final : public Component {
public:
    static constexpr int INVALID_OBJECT_ID = 0, MAX_OWNED_OBJECT_IDS = 1000, OWNED_OBJECT_IDS_RESERVED = 150;
    using EventCallback = Callback<const NetworkObjectEvent&>;

    static bool IsValidNetworkObjectId(int i_Id) { return i_Id > INVALID_OBJECT_ID; }
    static uint16_t ComputeRawOwnerId(int i_Id) { return uint16_t(std::abs(i_Id / MAX_OWNED_OBJECT_IDS)); }
    static bool TryExtractClientOwnerId(int i_Id, int& o_ClientId);
    static NetworkObject* Find(int i_Id);
    static SceneObject* FindGo(int i_Id);
    template <class T>
    static T* FindType(int i_Id) {
        SceneObject* found = FindGo(i_Id);
        return found ? found->GetComponent<T>() : nullptr;
    }
    static bool IsNetworkObjectIdFree(int i_Id) { return IsValidNetworkObjectId(i_Id) && !Find(i_Id); }
    static int networkObjectCount();
    static NetworkObject* Get(int i_Index);
    static int GetId(const SceneObject* i_Object); // 0 for one that is none
    static bool RegisterNetworkObject(NetworkObject* i_Object);
    static bool UnregisterNetworkObject(NetworkObject* i_Object);

    int networkObjectId() const { return m_NetworkObjectId; }
    void SetNetworkObjectId(int i_Id);
    bool bHasValidObjectId() const { return IsValidNetworkObjectId(m_NetworkObjectId); }
    bool bOwnedByMaster() const { return ComputeRawOwnerId(m_NetworkObjectId) == 0; }
    bool IsOwnedBy(int i_ClientId) const {
        return Network::IsValidClientId(i_ClientId) && i_ClientId + 1 == ComputeRawOwnerId(m_NetworkObjectId);
    }
    bool bIsMine() const; // offline everything is
    // Its owner is away: the deciding side does his part meanwhile. The id stays, so that he finds it when he is back.
    void SetOwnerAway(bool i_bAway) { m_bOwnerAway = i_bAway; }
    // Also what a client owns may be the deciding side's to give and to take: its aircraft.
    bool bMadeByMaster() const {
        return m_NetworkObjectId % MAX_OWNED_OBJECT_IDS >= MAX_OWNED_OBJECT_IDS - OWNED_OBJECT_IDS_RESERVED ||
               bOwnedByMaster();
    }
    bool bRegistered() const { return m_bRegistered; }
    const std::string& prefabResourcePath() const { return m_PrefabResourcePath; }
    void SetPrefabResourcePath(std::string i_Path) { m_PrefabResourcePath = std::move(i_Path); }
    const std::string& instantiateTag() const { return m_InstantiateTag; } // on the side that decides: "game_mode"
    void SetInstantiateTag(std::string i_Tag) { m_InstantiateTag = std::move(i_Tag); }
    bool bIsRuntimeInstantiated() const { return m_bIsRuntimeInstantiated; }
    void FlagAsRuntimeInstantiated() { m_bIsRuntimeInstantiated = true; }

    // Listeners for all events hear one before those for that event; receivers before callbacks.
    void RegisterOnEvents(INetworkObjectEventReceiver* i_Receiver) { Subscribe(m_FullReceivers, i_Receiver); }
    void UnregisterFromEvents(INetworkObjectEventReceiver* i_Receiver) { Unsubscribe(m_FullReceivers, i_Receiver); }
    void RegisterOnEvent(INetworkObjectEventReceiver* i_Receiver, uint8_t i_EventId) {
        Subscribe(m_EventReceivers[i_EventId], i_Receiver);
    }
    void UnregisterFromEvent(INetworkObjectEventReceiver* i_Receiver, uint8_t i_EventId) {
        Unsubscribe(m_EventReceivers[i_EventId], i_Receiver);
    }
    void RegisterOnEvents(const EventCallback& i_Callback) { m_FullCallbacks.port().Subscribe(i_Callback); }
    void UnregisterFromEvents(const EventCallback& i_Callback) { m_FullCallbacks.port().Unsubscribe(i_Callback); }
    void RegisterOnEvent(const EventCallback& i_Callback, uint8_t i_EventId) {
        m_EventCallbacks[i_EventId].port().Subscribe(i_Callback);
    }
    void UnregisterFromEvent(const EventCallback& i_Callback, uint8_t i_EventId) {
        m_EventCallbacks[i_EventId].port().Unsubscribe(i_Callback);
    }
    template <class T, class M>
    void RegisterOnEvent(T* i_Owner, M i_Method, uint8_t i_EventId) {
        RegisterOnEvent(EventCallback(i_Owner, i_Method), i_EventId);
    }
    template <class T, class M>
    void UnregisterFromEvent(T* i_Owner, M i_Method, uint8_t i_EventId) {
        UnregisterFromEvent(EventCallback(i_Owner, i_Method), i_EventId);
    }
    void FireEvent(uint8_t i_EventId, const NetworkValues& i_Params = {}) const {
        Network::FireObjectEvent(this, i_EventId, i_Params);
    }
    void FireEventForMaster(uint8_t i_EventId, const NetworkValues& i_Params = {}) const {
        Network::FireObjectEventForMaster(this, i_EventId, i_Params);
    }
    void EventReceived(const NetworkObjectEvent& i_Event);

    int networkInstantiateParamsCount() const { return int(m_NetworkInstantiateParams.size()); }
    const NetworkValues& networkInstantiateParams() const { return m_NetworkInstantiateParams; }
    void SetNetworkInstantiateParams(const NetworkValues& i_Params);
    void AddNetworkInstantiateParams(const Boxed& i_Value);
    template <class T>
    T GetNetworkInstantiateParams(int i_Index, T i_Default = {}) const { // throws CastError for another type
        return i_Index < 0 || i_Index >= networkInstantiateParamsCount()
                   ? i_Default
                   : m_NetworkInstantiateParams[size_t(i_Index)].Get<T>(i_Default);
    }

    // The two groups of observers: the owner's and the deciding side's.
    struct StateGroup {
        NetworkObjectStateSync mode;
        std::vector<Ref<NetworkObserverComponent>> observers;
        bool bObserved = false, bDirty = false;

        void MakeDirty();
        void ResetDirty();
        // The number of observers, then each: its place, whether it has something to say, and that.
        void Serialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer, int i_ReceiverClientId) const;
        void Deserialize(float i_PrevTime, float i_Time, bool i_bOwnerState, NetDataReader& io_Reader) const;
        bool DiffersByClient(int i_ClientA, int i_ClientB) const;
    };
    StateGroup& ownerState() { return m_Owner; }
    StateGroup& masterState() { return m_Master; }

    std::shared_ptr<NetworkObjectSnapshot> CreateSnapshot();
    void ApplySnapshot_State_PreAwake(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot);
    void ApplySnapshot_State_PostAwake(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot);
    void ApplySnapshot_Dependencies(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot);
    void CallNetworkAwake(const NetworkValues& i_Params);

    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    using Events = Event<const NetworkObjectEvent&>;
    static void Subscribe(Events& o_Events, INetworkObjectEventReceiver* i_Receiver) {
        if (i_Receiver) o_Events.port().Subscribe(i_Receiver, &INetworkObjectEventReceiver::OnNetworkObjectEvent);
    }
    static void Unsubscribe(Events& o_Events, INetworkObjectEventReceiver* i_Receiver) {
        o_Events.port().Unsubscribe(i_Receiver, &INetworkObjectEventReceiver::OnNetworkObjectEvent);
    }
    void OnOwnerDirty(NetworkObserverComponent&) { m_Owner.bDirty = true; }
    void OnMasterDirty(NetworkObserverComponent&) { m_Master.bDirty = true; }

    NetworkMachine* m_Machine = nullptr;
    int m_NetworkObjectId = INVALID_OBJECT_ID;
    bool m_bRegistered = false, m_bIsRuntimeInstantiated = false, m_bOwnerAway = false;
    StateGroup m_Owner{NetworkObjectStateSync::Unreliable, {}}, m_Master{NetworkObjectStateSync::Off, {}};
    Events m_FullReceivers, m_FullCallbacks;
    std::map<uint8_t, Events> m_EventReceivers, m_EventCallbacks;
    std::vector<Ref<IResyncable>> m_ResyncableComponents;
    std::string m_PrefabResourcePath, m_InstantiateTag;
    NetworkValues m_NetworkInstantiateParams;
};

} // namespace game
