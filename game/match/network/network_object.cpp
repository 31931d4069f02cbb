/*
 * Gives an object its identity in the match and carries its events, states and snapshots. While
 * enabled it stands in its machine's registry, a map by id and a list in order of registration,
 * and m_bRegistered has to agree with both. State travels in two groups of observers, the owner's
 * and the master's, which are written and read by position. Snapshots match resyncable components
 * by position, too, so both sides need the same components in the same order.
 */
#include "game/match/network/network_object.h"

#include "engine/objects/scene_object.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_snapshot.h"

#include <algorithm>

namespace game {

// The raw owner id is one more than the client's: raw 3 is client 2, and raw 0 becomes -1, which
// is no client. For an invalid object id the result is false and o_ClientId is INVALID_CLIENT_ID.
bool NetworkObject::TryExtractClientOwnerId(int i_Id, int& o_ClientId) {
    o_ClientId = IsValidNetworkObjectId(i_Id) ? int(ComputeRawOwnerId(i_Id)) - 1 : Network::INVALID_CLIENT_ID;
    return Network::IsValidClientId(o_ClientId);
}
// Looks only in the machine whose turn it is, so one id can lead to different objects on different
// machines. Null if the id has no entry.
NetworkObject* NetworkObject::Find(int i_Id) {
    const auto& objects = NetworkMachine::Current().objects;
    auto found = objects.find(i_Id);
    return found == objects.end() ? nullptr : found->second.get();
}
SceneObject* NetworkObject::FindGo(int i_Id) {
    NetworkObject* found = Find(i_Id);
    return found ? &found->object() : nullptr;
}
int NetworkObject::networkObjectCount() {
    return int(NetworkMachine::Current().objectList.size());
}
// The index is a place in the list, not an id, and places move: when the first of three objects is
// unregistered, the one at 1 is then found at 0. A loop that unregisters on its way forward would
// skip objects.
NetworkObject* NetworkObject::Get(int i_Index) {
    return i_Index < 0 || i_Index >= networkObjectCount() ? nullptr
                                                          : NetworkMachine::Current().objectList[size_t(i_Index)].get();
}
int NetworkObject::GetId(const SceneObject* i_Object) {
    auto* found = i_Object ? i_Object->GetComponent<NetworkObject>() : nullptr;
    return found && found->bHasValidObjectId() ? found->m_NetworkObjectId : INVALID_OBJECT_ID;
}

// Enters the object in the map and the list and sets its flag, all three or none. An id belongs to
// one living object at a time, and whoever holds it keeps it.
bool NetworkObject::RegisterNetworkObject(NetworkObject* i_Object) {
    auto refuse = [](const std::string& i_Why) {
        NetworkDebug::LogWarning("[NetworkObject] Trying to register {}", i_Why);
        return false;
    };
    if (!i_Object) return refuse("NULL network object.");
    const std::string quoted = "'" + i_Object->name() + "'";
    int id = i_Object->m_NetworkObjectId;
    if (i_Object->m_bRegistered) return refuse(quoted + " that is flagged as registered.");
    if (!IsValidNetworkObjectId(id)) return refuse(quoted + " with invalid id.");
    NetworkMachine& machine = NetworkMachine::Current();
    // For an id not seen before this creates an empty entry. That is not the same as an entry
    // whose object was destroyed, which WasDestroyed tells apart below.
    Ref<NetworkObject>& entry = machine.objects[id];
    const std::string taken = quoted + " with id " + std::to_string(id) + " that is already assigned to ";
    if (entry) return refuse(taken + "'" + entry->name() + "'.");
    // The object that held the id was destroyed without being unregistered. Here refuse serves
    // only to log, its result is dropped, and the newcomer takes the entry over. The list is rid
    // of dead references as well, or networkObjectCount would go on counting them.
    if (entry.WasDestroyed()) {
        refuse(taken + "a NULL network object. Registration is performed anyway.");
        std::erase_if(machine.objectList, [](const Ref<NetworkObject>& o) { return !o; });
    }
    entry = i_Object;
    machine.objectList.push_back(i_Object);
    return i_Object->m_bRegistered = true;
}

// The reverse of registering. Each refusal comes before the first change, so a refused call leaves
// map, list and flag as they were.
bool NetworkObject::UnregisterNetworkObject(NetworkObject* i_Object) {
    auto refuse = [](const std::string& i_Why) {
        NetworkDebug::LogWarning("[NetworkObject] Trying to unregister {}", i_Why);
        return false;
    };
    if (!i_Object) return refuse("NULL network object.");
    const std::string quoted = "'" + i_Object->name() + "'";
    int id = i_Object->m_NetworkObjectId;
    if (!i_Object->m_bRegistered) return refuse(quoted + " that is flagged as unregistered.");
    if (!IsValidNetworkObjectId(id)) return refuse(quoted + " with invalid id.");
    NetworkMachine& machine = NetworkMachine::Current();
    const std::string withId = quoted + " with id " + std::to_string(id) + " but ";
    auto entry = machine.objects.find(id);
    if (entry == machine.objects.end()) return refuse(withId + "it wasn't registered.");
    if (!entry->second) return refuse(withId + "the id was assigned to a NULL network object.");
    // The id may stand for another object by now, and that one's entry must not be erased.
    if (entry->second != i_Object) return refuse(withId + "the id was assigned to '" + entry->second->name() + "'.");
    machine.objects.erase(entry);
    std::erase(machine.objectList, i_Object);
    i_Object->m_bRegistered = false;
    return true;
}

// An invalid id is only logged, and the object keeps the one it has. An object that is not active
// gets its number here and is registered by OnEnabled later.
void NetworkObject::SetNetworkObjectId(int i_Id) {
    if (!IsValidNetworkObjectId(i_Id))
        return NetworkDebug::Log("[NetworkObject] Attention: {} network object id changed to an invalid id.", name());
    if (i_Id == m_NetworkObjectId) return;
    // This has to come before the number changes, since UnregisterNetworkObject looks the entry up
    // by m_NetworkObjectId. Going from 5 to 9, entry 5 is removed first and entry 9 made
    // afterwards.
    if (m_bRegistered) UnregisterNetworkObject(this);
    m_NetworkObjectId = i_Id;
    if (IsActiveAndEnabled()) RegisterNetworkObject(this);
}

// Offline every object with a valid id is ours. The master also counts as its own those whose
// owner is away; a client has only what carries its own id.
bool NetworkObject::bIsMine() const {
    if (!bHasValidObjectId()) return false;
    if (Network::bOfflineMode()) return true;
    return Network::bIsMaster() ? bOwnedByMaster() || m_bOwnerAway : IsOwnedBy(Network::clientId());
}

// Listeners are called in a fixed order: receivers of all events, receivers of this id, then
// callbacks of all and callbacks of this id. Every receiver has thus had its turn before the first
// callback.
void NetworkObject::EventReceived(const NetworkObjectEvent& i_Event) {
    // A listener may destroy this object. The reference notices, and each step asks it before
    // touching the lists, which are gone with the object.
    Ref<NetworkObject> self(this);
    auto guarded = [&](const Events& i_Events) { // one listener's error is no reason to leave out the others
        if (self)
            i_Events.RaiseGuarded(
                [](const std::exception& e) { engine::Log::Exception(e, "event of a networked object"); }, i_Event);
    };
    auto forThis = [&](std::map<uint8_t, Events>& i_Map) {
        if (!self) return;
        if (auto found = i_Map.find(i_Event.id); found != i_Map.end()) guarded(found->second);
    };
    guarded(m_FullReceivers);
    forThis(m_EventReceivers);
    guarded(m_FullCallbacks);
    forThis(m_EventCallbacks);
}

// Empty values are left out, so later ones move up: from a, empty, b there remain two, with b at
// index 1.
void NetworkObject::AddNetworkInstantiateParams(const Boxed& i_Value) {
    if (!i_Value.IsEmpty()) m_NetworkInstantiateParams.push_back(i_Value);
}
void NetworkObject::SetNetworkInstantiateParams(const NetworkValues& i_Params) {
    m_NetworkInstantiateParams.clear();
    for (const Boxed& value : i_Params) AddNetworkInstantiateParams(value);
}
void NetworkObject::CallNetworkAwake(const NetworkValues& i_Params) {
    // References to all components are gathered before the first is called, because a NetworkAwake
    // may destroy some of them. Those are skipped, and components added meanwhile are not called.
    // An exception from one is logged and the rest still get their call.
    std::vector<Ref<INetworkAwake>> all;
    for (INetworkAwake* component : object().GetComponents<INetworkAwake>()) all.push_back(component);
    for (const auto& component : all)
        if (component) try {
                component->NetworkAwake(i_Params);
            } catch (const std::exception& error) {
                engine::Log::Exception(error, "network awake");
            }
}

// Makes the whole group dirty, so that a change in one observer has the others sent along with it.
// The flag is set before the observers are told, so a call that comes back here from one of them
// ends at once.
void NetworkObject::StateGroup::MakeDirty() {
    if (std::exchange(bDirty, true)) return;
    for (const auto& observer : observers)
        if (observer) observer->MakeDirty(false);
}
// Works only on a dirty group, and clears the observers together with the flag so that the two do
// not drift apart.
void NetworkObject::StateGroup::ResetDirty() {
    if (!std::exchange(bDirty, false)) return;
    for (const auto& observer : observers)
        if (observer) observer->ResetDirtyState();
}
// Tells whether two clients need different bytes. If one observer concerns client 1 but not client
// 2, the answer is true; if each concerns both or neither, one state serves both. Whether an
// observer is dirty plays no part.
bool NetworkObject::StateGroup::DiffersByClient(int i_ClientA, int i_ClientB) const {
    for (const auto& observer : observers)
        if (observer && observer->ConcernsClient(i_ClientA) != observer->ConcernsClient(i_ClientB)) return true;
    return false;
}
// Writes the count, then for each observer its index and whether its state follows. With three
// observers of which only the second is dirty that is 3, then 0 false, 1 true and its state, 2
// false. Observers that are gone keep their place, so the numbering stays that of the template.
// Without a valid receiver all dirty ones are written, whomever they concern.
void NetworkObject::StateGroup::Serialize(float i_Time, bool i_bOwnerState, NetDataWriter& io_Writer,
                                          int i_ReceiverClientId) const {
    io_Writer.PutCount(observers.size());
    for (size_t i = 0; i < observers.size(); ++i) {
        const auto& observer = observers[i];
        bool bSend = observer && observer->bIsDirty() &&
                     (!Network::IsValidClientId(i_ReceiverClientId) || observer->ConcernsClient(i_ReceiverClientId));
        io_Writer(int32_t(i), bSend);
        if (bSend) observer->SerializeState(i_Time, i_bOwnerState, io_Writer);
    }
}
void NetworkObject::StateGroup::Deserialize(float i_PrevTime, float i_Time, bool i_bOwnerState,
                                            NetDataReader& io_Reader) const {
    // Both sides copied the same template. Another number of observers means bytes that nobody here can read.
    if (io_Reader.Get<int32_t>() != int32_t(observers.size()))
        throw WireError("a state with other observers than the object has");
    for (size_t i = 0; i < observers.size(); ++i) {
        // The index is also a check on the observer before: if that one read more or fewer bytes
        // than were written for it, the number found here is most likely wrong.
        if (io_Reader.Get<int32_t>() != int32_t(i)) throw WireError("a state whose observers are not in order");
        if (!io_Reader.Get<bool>()) continue;
        // The length of a state is not sent, so the bytes of a missing observer cannot be skipped
        // to get to the next.
        if (!observers[i]) throw WireError("the state of an observer that is gone");
        observers[i]->DeserializeState(i_PrevTime, i_Time, i_bOwnerState, io_Reader);
    }
}

std::shared_ptr<NetworkObjectSnapshot> NetworkObject::CreateSnapshot() {
    auto snapshot = std::make_shared<NetworkObjectSnapshot>();
    snapshot->m_GameObjectName = name();
    snapshot->m_PrefabResourcePath = m_PrefabResourcePath;
    snapshot->SetNetworkObjectId(m_NetworkObjectId);
    snapshot->m_bIsRuntimeInstantiated = m_bIsRuntimeInstantiated;
    snapshot->m_Position = transform().localPosition();
    snapshot->m_Rotation = transform().localRotation();
    snapshot->m_Scale = transform().localScale();
    snapshot->m_NetworkInstantiateParams = m_NetworkInstantiateParams;
    for (const auto& component : m_ResyncableComponents) {
        // An entry is added even for a component that is gone, or all later data would be read by
        // the wrong component. The writer is done with its entry before the next one is added,
        // which may move the list's elements.
        ResyncableDataWriter writer(&snapshot->m_ResyncableDataList.emplace_back());
        if (component) component->Extract(writer);
    }
    return snapshot;
}
// Takes over who the object is, not yet where or in what state. The id comes after path and
// parameters because setting it registers an active object, which then has both already.
void NetworkObject::ApplySnapshot_State_PreAwake(float, const NetworkObjectSnapshot& i_Snapshot) {
    SetPrefabResourcePath(i_Snapshot.m_PrefabResourcePath);
    SetNetworkInstantiateParams(i_Snapshot.m_NetworkInstantiateParams);
    SetNetworkObjectId(i_Snapshot.m_NetworkObjectId);
    if (i_Snapshot.m_bIsRuntimeInstantiated) FlagAsRuntimeInstantiated();
}
void NetworkObject::ApplySnapshot_State_PostAwake(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot) {
    // Local values, as CreateSnapshot took them, so they hold only under the same parent. They are
    // set before ApplyState, and the components find the object in its place.
    transform().SetLocalPosition(i_Snapshot.m_Position);
    transform().SetLocalRotation(i_Snapshot.m_Rotation);
    transform().SetLocalScale(i_Snapshot.m_Scale);
    for (size_t i = 0; i < m_ResyncableComponents.size(); ++i) {
        ResyncableDataReader reader(&i_Snapshot.GetResyncableData(int(i)));
        if (m_ResyncableComponents[i]) m_ResyncableComponents[i]->ApplyState(i_Timestamp, reader);
    }
}
// A second pass over the same data: each component gets a new reader that begins at the start of
// its entry, wherever ApplyState stopped reading.
void NetworkObject::ApplySnapshot_Dependencies(float i_Timestamp, const NetworkObjectSnapshot& i_Snapshot) {
    for (size_t i = 0; i < m_ResyncableComponents.size(); ++i) {
        ResyncableDataReader reader(&i_Snapshot.GetResyncableData(int(i)));
        if (m_ResyncableComponents[i]) m_ResyncableComponents[i]->ApplyDependencies(i_Timestamp, reader);
    }
}

// Whether a group is dirty or observed is not among these fields; OnCreated works that out from
// the mode and the observers.
void NetworkObject::Visit(Fields& v) {
    v("networkObjectId", m_NetworkObjectId);
    v("ownerStateSyncMode", m_Owner.mode);
    v("ownerObserverComponents", m_Owner.observers);
    v("masterStateSyncMode", m_Master.mode);
    v("masterObserverComponents", m_Master.observers);
}

void NetworkObject::OnCreated() {
    m_Machine = &NetworkMachine::Current();
    // A group counts as observed only if its mode is not Off and it has observers, and then it
    // begins dirty.
    for (StateGroup* group : {&m_Owner, &m_Master})
        group->bDirty = group->bObserved = group->mode != NetworkObjectStateSync::Off && !group->observers.empty();
    // This order is the one snapshots go by. The list is made once, so components added later are
    // in no snapshot.
    for (IResyncable* component : object().GetComponentsInChildren<IResyncable>(true))
        m_ResyncableComponents.push_back(component);
}
void NetworkObject::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    // SetNetworkObjectId may have registered the object already, and a second attempt would be
    // refused with a warning.
    if (!m_bRegistered) RegisterNetworkObject(this);
    for (const auto& observer : m_Owner.observers)
        if (observer) observer->onBecomeDirtyEvent().Subscribe(this, &NetworkObject::OnOwnerDirty);
    for (const auto& observer : m_Master.observers)
        if (observer) observer->onBecomeDirtyEvent().Subscribe(this, &NetworkObject::OnMasterDirty);
}
// Observers get their frame only in groups that are not Off, although OnEnabled subscribes to
// those of both groups whatever the mode.
void NetworkObject::OnUpdate() {
    for (StateGroup* group : {&m_Owner, &m_Master})
        if (group->mode != NetworkObjectStateSync::Off)
            for (const auto& observer : group->observers)
                if (observer) observer->Frame();
}
void NetworkObject::OnDisabled() {
    // The entry must be removed from the registry it was made in. With another machine current,
    // the id could be missing there or belong to that machine's own object.
    NetworkMachine::Turn turn(*m_Machine);
    for (const auto& observer : m_Master.observers)
        if (observer) observer->onBecomeDirtyEvent().Unsubscribe(this, &NetworkObject::OnMasterDirty);
    for (const auto& observer : m_Owner.observers)
        if (observer) observer->onBecomeDirtyEvent().Unsubscribe(this, &NetworkObject::OnOwnerDirty);
    if (m_bRegistered) UnregisterNetworkObject(this);
}

} // namespace game

template struct engine::Class<game::NetworkObject>;
