/*
 * Makes, destroys and re-owns networked objects and carries their events and states between the
 * server and its clients. A local call changes the object here and sends a message. The receiving
 * side dispatches on the first byte, and the server checks the sender's right before it acts or
 * passes anything on. Reliable messages are built in one shared writer, so each must be sent
 * before anything else can begin another. State updates go out unreliably from a frame slot, paced
 * by a send interval. Ownership is read from the id alone, so giving out ids and checking them
 * must agree on the same ranges.
 */
#include "game/match/network/network_object_manager.h"

#include "engine/objects/loop.h"
#include "engine/udp/wire_values.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_prefabs.h"
#include "game/match/network/network_server.h"
#include "game/match/network/network_snapshot.h"

#include <set>

namespace game {

// What a peer needs to make the same object: template, place, id and parameters. The id stays 0
// until one has been allocated, and nothing is sent before that.
struct NetworkInstantiateParams {
    std::string prefab;
    Vector3 position;
    Quaternion rotation;
    int32_t id = 0;
    NetworkValues params;

    // One function serves reading and writing, so the order of the fields cannot differ between
    // the two sides.
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.prefab, s.position, s.rotation, s.id);
        TravelIfAny(w, s.params);
    }
};

// --- Ids

int NetworkObjectManager::AllocateId(int i_FirstId, int i_Count, int i_Start, int& io_LastUsedSubId) {
    int sub = io_LastUsedSubId;
    for (int i = 0; i < i_Count; ++i) {
        sub = (sub + 1) % i_Count;
        if (sub < i_Start || !NetworkObject::IsNetworkObjectIdFree(i_FirstId + sub)) continue;
        return i_FirstId + (io_LastUsedSubId = sub);
    }
    return NetworkObject::INVALID_OBJECT_ID;
}
// 1000 - 150 = 850, so a client gives itself places 1 to 849 of its block, and 850 to 999 are left
// to the server.
static constexpr int c_OwnIds = NetworkObject::MAX_OWNED_OBJECT_IDS - NetworkObject::OWNED_OBJECT_IDS_RESERVED;
// Client 0 begins at 1000 and client 2 at 3000. The first id of a block is itself not given out,
// as the clients' search starts at place 1.
static int FirstIdOf(int i_ClientId) {
    return NetworkObject::MAX_OWNED_OBJECT_IDS * (i_ClientId + 1);
}

// Gives 1 to 999. Place 0 is left out because 0 is the invalid id, which is also how a failure is
// told from a result.
int NetworkObjectManager::ServerAllocateNetworkObjectId() {
    int id = AllocateId(0, NetworkObject::MAX_OWNED_OBJECT_IDS, 1, m_ServerLastUsedObjectSubId);
    if (id == 0)
        NetworkDebug::LogWarning(
            "[NetworkObjectManager] AllocateServerNetworkObjectId() failed. Server is out of object ids. It seems all "
            "available are in use.");
    return id;
}
int NetworkObjectManager::ClientAllocateNetworkObjectId(int i_ClientId) {
    int id = AllocateId(FirstIdOf(i_ClientId), c_OwnIds, 1, m_ClientLastUsedObjectSubId);
    if (id == 0)
        NetworkDebug::LogWarning(
            "[NetworkObjectManager] AllocateClientNetworkObjectId({0}) failed. Client {0} is out of object ids. It "
            "seems all available are in use.",
            i_ClientId);
    return id;
}
// Takes from the end of the client's block: for client 2 that is 3000 + 850 = 3850 up to 3999. The
// start is 0 here because the first id of this part is a usable one. One counter serves all
// clients, which is harmless because each candidate is still looked up before it is given out.
int NetworkObjectManager::ServerAllocateNetworkObjectIdFor(int i_ClientId) {
    int id = AllocateId(FirstIdOf(i_ClientId) + c_OwnIds, NetworkObject::OWNED_OBJECT_IDS_RESERVED, 0,
                        m_ClientLastUsedObjectSubId);
    if (id == 0)
        NetworkDebug::LogWarning(
            "[NetworkObjectManager] ServerAllocateNetworkObjectIdFor({}) failed. Client is out of reserved object ids. "
            "It seems all available are in use.",
            i_ClientId);
    return id;
}

// --- Messages

NetDataWriter& NetworkObjectManager::Begin(uint8_t i_Message) {
    m_NetDataWriter.Reset();
    m_NetDataWriter(i_Message);
    return m_NetDataWriter;
}
// On the server it goes to the clients, without i_ExceptClientId when one is named; that is for
// passing on what this client has already done itself. On a client it goes to the server and the
// exception plays no part. Offline there is no one to tell, and that is no warning.
void NetworkObjectManager::Send(NetDataWriter& i_Message, int i_ExceptClientId) {
    if (Network::bOfflineMode()) return;
    constexpr auto method = DeliveryMethod::ReliableOrdered;
    if (Network::bIsServer()) {
        if (Network::server())
            return Network::server()->SendAll(i_Message, NetworkChannel::NETWORK_OBJECT, method, i_ExceptClientId);
        NetworkDebug::LogWarning("[NetworkObjectManager] NetworkServer is null on server-side.");
    } else {
        if (Network::client()) return Network::client()->Send(i_Message, NetworkChannel::NETWORK_OBJECT, method);
        NetworkDebug::LogWarning("[NetworkObjectManager] NetworkClient is null on client-side.");
    }
}

// --- Instantiation

SceneObject* NetworkObjectManager::Copy(const NetworkInstantiateParams& p) const {
    return NetworkUtility::LoadAndInstantiatePrefab(p.prefab, p.position, p.rotation);
}
// Turns a fresh copy into a networked object. Template, tag, parameters and id are set before the
// activation, so that code run by it already finds them; NetworkAwake comes next, and the
// listeners of i_Event hear of a finished object.
SceneObject* NetworkObjectManager::Wake(SceneObject& i_Copy, const std::string& i_Tag,
                                        const NetworkInstantiateParams& p, const Instantiated& i_Event) {
    auto* object = i_Copy.GetComponentInChildren<NetworkObject>(true); // the pool makes no others
    object->SetPrefabResourcePath(p.prefab);
    object->SetInstantiateTag(i_Tag);
    object->FlagAsRuntimeInstantiated();
    object->SetNetworkInstantiateParams(p.params);
    object->SetNetworkObjectId(p.id);
    // NetworkAwake or a listener may destroy the copy before this method ends, so the result is
    // taken from this reference and not from the address.
    Ref<SceneObject> made(&i_Copy);
    i_Copy.SetActive(true);
    object->CallNetworkAwake(p.params);
    // A listener that throws is logged; the object stays and the caller still gets it.
    i_Event.RaiseGuarded([](const std::exception& error) { engine::Log::Exception(error, "a new networked object"); },
                         i_Tag, i_Copy);
    return made.get();
}

// The copy is made before an id is sought, so a template that fails to load uses none up. When no
// id is left the copy is destroyed again. In both cases the caller gets null and no peer hears of
// it.
SceneObject* NetworkObjectManager::InstantiateObjectWithTag(const std::string& i_Tag, const std::string& i_Path,
                                                            const Vector3& i_Position, const Quaternion& i_Rotation,
                                                            const NetworkValues& i_Params) {
    NetworkInstantiateParams p{i_Path, i_Position, i_Rotation, 0, i_Params};
    SceneObject* copy = Copy(p);
    if (!copy) return nullptr;
    p.id = Network::bIsServer() ? ServerAllocateNetworkObjectId() : ClientAllocateNetworkObjectId(Network::clientId());
    if (p.id == 0) {
        Destroy(copy);
        return nullptr;
    }
    // Sent before Wake(), whose callbacks may fire events or make further objects. Those messages
    // use the same writer and the same ordered delivery, so they reach a peer after the object
    // they are about.
    NetDataWriter& message = Begin(NetworkObjectMessage::INSTANTIATE);
    message(i_Tag, p);
    Send(message);
    return Wake(*copy, i_Tag, p,
                Network::bIsServer() ? m_Machine->serverObjectInstantiated : m_Machine->clientObjectInstantiated);
}

// Makes an object that belongs to a client though the deciding side creates it. The peers get the
// client's id as well, so that each can tell whether the new object is its own and raise the
// matching event.
SceneObject* NetworkObjectManager::InstantiateObjectFor(int i_ClientId, const std::string& i_Tag,
                                                        const std::string& i_Path, const Vector3& i_Position,
                                                        const Quaternion& i_Rotation, const NetworkValues& i_Params) {
    if (!Network::bIsMaster()) {
        NetworkDebug::LogWarning(
            "[NetworkObjectManager] InstantiateObjectFor() can only be called on the master side.");
        return nullptr;
    }
    if (!Network::IsValidClientId(i_ClientId)) {
        NetworkDebug::LogWarning(
            "[NetworkObjectManager] NetworkInstantiateFor called with an invalid client id. Skipped");
        return nullptr;
    }
    NetworkInstantiateParams p{i_Path, i_Position, i_Rotation, 0, i_Params};
    SceneObject* copy = Copy(p);
    if (!copy) return nullptr;
    // On the server the id comes from the reserved end of the client's block, such as 3850 for
    // client 2. bMadeByMaster() goes by that place, and so the owner can neither destroy the
    // object nor have asked for that id itself.
    p.id =
        Network::bIsServer() ? ServerAllocateNetworkObjectIdFor(i_ClientId) : ClientAllocateNetworkObjectId(i_ClientId);
    if (p.id == 0) {
        Destroy(copy);
        return nullptr;
    }
    NetDataWriter& message = Begin(NetworkObjectMessage::INSTANTIATE_FOR);
    message(int32_t(i_ClientId), i_Tag, p);
    Send(message);
    const Instantiated& mine =
        Network::clientId() == i_ClientId ? m_Machine->myObjectInstantiated : m_Machine->nonMineObjectInstantiated;
    return Wake(*copy, i_Tag, p, Network::bIsClient() ? mine : m_Machine->serverObjectInstantiated);
}

// The server's side of a client's INSTANTIATE. All checks come before the copy, so a refused
// request leaves nothing behind. The others are told only once the template has loaded here, and
// the sender is left out because it has its object already.
void NetworkObjectManager::RemoteInstantiate(int i_Sender, const std::string& i_Tag,
                                             const NetworkInstantiateParams& p) {
    int owner;
    // The id must lie in the part the client allocates from. For client 2, 3001 to 3849 pass; 3000
    // is no given id, 3850 is the server's to give, and 4001 belongs to client 3.
    if (!NetworkObject::TryExtractClientOwnerId(p.id, owner) || owner != i_Sender ||
        p.id % NetworkObject::MAX_OWNED_OBJECT_IDS == 0 || p.id % NetworkObject::MAX_OWNED_OBJECT_IDS >= c_OwnIds)
        throw WireError("an object under an id that is not the client's");
    if (!NetworkObject::IsNetworkObjectIdFree(p.id)) throw WireError("an object under an id that is taken");
    if (!Network::MayClientInstantiate(p.prefab)) throw WireError("a template that clients may not instantiate");
    SceneObject* copy = Copy(p);
    if (!copy) return;
    NetDataWriter& message = Begin(NetworkObjectMessage::INSTANTIATE);
    message(i_Tag, p);
    Send(message, i_Sender);
    Wake(*copy, i_Tag, p, m_Machine->serverObjectInstantiated);
}

// --- Destruction

void NetworkObjectManager::DestroyNow(NetworkObject& i_Object) {
    m_LastOwnerStateUpdateReceivedDic.erase(i_Object.networkObjectId());
    m_LastMasterStateUpdateReceivedDic.erase(i_Object.networkObjectId());
    Destroy(&i_Object.object());
}
// The deciding side may end any object. Another caller may end only its own, and of those not the
// ones that the server made for it. RemoteDestroy() holds a client to the same rule.
void NetworkObjectManager::DestroyObject(int i_Id) {
    if (!NetworkObject::IsValidNetworkObjectId(i_Id))
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] Requested destroy for an invalid id (called locally). Skipped.");
    NetworkObject* object = NetworkObject::Find(i_Id);
    if (!object)
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] Requested destroy for id '{}' that is not registered (called locally).", i_Id);
    if (!Network::bIsMaster() && (!object->bIsMine() || object->bMadeByMaster()))
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] Trying to destroy an object but it doesn't belong to you. You can only destroy "
            "your objects ({}).",
            object->name());
    if (object->object().IsBeingDestroyed()) return; // still present until the end of the frame, and told already
    DestroyNow(*object);
    NetDataWriter& message = Begin(NetworkObjectMessage::DESTROY);
    message(int32_t(i_Id));
    Send(message);
}
// An unknown id is passed over, since the server may have ended the object while the request was
// on its way. A known one that the sender may not end is an error. The end is passed on to the
// others but not to the sender, who has already carried it out.
void NetworkObjectManager::RemoteDestroy(int i_Sender, int i_Id) { // on the server
    NetworkObject* object = NetworkObject::Find(i_Id);
    if (!object) return; // it may just have gone
    if (!object->IsOwnedBy(i_Sender)) throw WireError("the end of an object that is not the client's");
    if (object->bMadeByMaster()) throw WireError("the end of an object that the server has made for the client");
    if (object->object().IsBeingDestroyed()) return;
    DestroyNow(*object);
    NetDataWriter& message = Begin(NetworkObjectMessage::DESTROY);
    message(int32_t(i_Id));
    Send(message, i_Sender);
}

// --- Events

namespace {

// What an event looks like in both directions. From a client one more flag stands before it, which
// RemoteEvent() reads first.
struct EventParams {
    int32_t objectId = 0;
    uint8_t eventId = 0;
    NetworkValues params;

    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.objectId, s.eventId);
        TravelIfAny(w, s.params);
    }
};

// Decides by the event's right whether a client may fire it on this object. Owner and Request ask
// the same here; they part in RemoteEvent(), which passes on only the former. Master events and
// numbers that are not in the list end in the refusal, as RightOf() gives Master for an unknown
// number.
bool MayFire(int i_Sender, const NetworkObject& i_Object, const EventParams& i_Event) {
    switch (NetworkObjectEventId::RightOf(i_Event.eventId)) {
        case NetworkObjectEventRight::Owner:
        case NetworkObjectEventRight::Request:
            return i_Object.IsOwnedBy(i_Sender);
        // The object must be the deciding side's own and carry the game mode's tag. A first
        // parameter that is missing or no int32_t is refused too. From client 2, {2} passes and
        // {3} does not.
        case NetworkObjectEventRight::Player: // the first parameter says for whom
            return i_Object.bOwnedByMaster() && i_Object.instantiateTag() == "game_mode" && !i_Event.params.empty() &&
                   i_Event.params[0].GetIf<int32_t>(Network::INVALID_CLIENT_ID) == i_Sender;
        default:
            return false;
    }
}

} // namespace

// Sends first and calls the local listeners afterwards, so that events they fire in turn follow
// this one and do not overwrite it in the shared writer. A client that fires for the deciding side
// only sends the event but does not hear it itself.
void NetworkObjectManager::FireObjectEvent(int i_Id, uint8_t i_EventId, const NetworkValues& i_Params,
                                           bool i_bForMasterOnly) {
    if (!NetworkObject::IsValidNetworkObjectId(i_Id))
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] NetworkFireEvent called for an invalid network object id. Skipped (called "
            "locally).");
    NetworkObject* object = NetworkObject::Find(i_Id);
    if (!object)
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] NetworkFireEvent called for id '{}' that is not registered (called locally).",
            i_Id);
    // Nothing is sent offline, nor when the server fires for itself alone, since the local call
    // below already reaches everyone meant.
    if (!Network::bOfflineMode() && !(Network::bIsServer() && i_bForMasterOnly)) {
        NetDataWriter& message = Begin(NetworkObjectMessage::EVENT);
        // Only the way to the server carries this flag. Clients read the event straight away, so
        // writing it for them would shift all that follows.
        if (!Network::bIsServer()) message(i_bForMasterOnly);
        message(EventParams{i_Id, i_EventId, i_Params});
        Send(message);
    }
    int sender = Network::bIsMaster() ? Network::INVALID_CLIENT_ID : Network::clientId();
    if (!i_bForMasterOnly || Network::bIsMaster()) object->EventReceived({i_EventId, i_Params, true, sender});
}
// A client's event is checked, passed on where others may hear it, and then raised here with the
// client as its sender. An event for an object that no longer exists is dropped without a check of
// the right.
void NetworkObjectManager::RemoteEvent(int i_Sender, NetDataReader& i_Reader) { // on the server
    bool bForMasterOnly = i_Reader.Get<bool>();
    auto event = i_Reader.Get<EventParams>();
    NetworkObject* object = NetworkObject::Find(event.objectId);
    if (!object) return; // it may just have gone
    if (!MayFire(i_Sender, *object, event))
        throw WireError("event " + std::to_string(event.eventId) + ", which is not the client's to fire there");
    // Requests and player events stop at the server even if the client did not mark them so. Owner
    // events go to the others, without the flag, and not back to the sender, whose listeners heard
    // it when it was fired.
    if (!bForMasterOnly && NetworkObjectEventId::RightOf(event.eventId) == NetworkObjectEventRight::Owner) {
        NetDataWriter& message = Begin(NetworkObjectMessage::EVENT);
        message(event);
        Send(message, i_Sender);
    }
    object->EventReceived({event.eventId, event.params, false, i_Sender});
}

// --- Clients that leave

void NetworkObjectManager::CleanupPlayer(int i_ClientId) {
    if (!Network::IsValidClientId(i_ClientId))
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] CleanupPlayer() called with an invalid client id. Nothing will be done.");
    if (Network::bIsServer()) {
        NetDataWriter& message = Begin(NetworkObjectMessage::CLEANUP);
        message(int32_t(i_ClientId));
        Send(message);
    }
    // Goes over a copy of the list, since destroying objects may change the list itself.
    for (const auto& object : std::vector(m_Machine->objectList))
        if (object && object->IsOwnedBy(i_ClientId)) DestroyNow(*object);
}

// Gives a client's objects ids of the server's block and leaves the objects themselves as they
// are. The server calls it without lists and draws up the pairs; a client calls it with the lists
// from the message, so that both sides end with the same ids.
void NetworkObjectManager::MigratePlayerToServer(int i_ClientId, std::vector<int32_t> i_Originals,
                                                 std::vector<int32_t> i_Targets) {
    if (!Network::IsValidClientId(i_ClientId))
        return NetworkDebug::LogWarning(
            "[NetworkObjectManager] MigratePlayerToServer() called with an invalid client id. Nothing will be done.");
    const std::string who = fmt::format("[NetworkObjectManager] Migration for client '{}'", i_ClientId);
    if (Network::bIsServer() && i_Originals.empty() && i_Targets.empty()) {
        std::set<int> taken; // an id counts as free until its new object has it
        for (const auto& object : m_Machine->objectList)
            if (object && object->IsOwnedBy(i_ClientId)) {
                int target = ServerAllocateNetworkObjectId();
                for (int tries = 0; target != 0 && !taken.insert(target).second;
                     target = ServerAllocateNetworkObjectId())
                    if (++tries > NetworkObject::MAX_OWNED_OBJECT_IDS) target = 0;
                i_Originals.push_back(object->networkObjectId());
                i_Targets.push_back(target);
            }
    }
    if (i_Originals.size() != i_Targets.size())
        return NetworkDebug::LogWarning("{} has as many original ids as {}, and {} targets.", who, i_Originals.size(),
                                        i_Targets.size());
    // Bad pairs are dropped one by one and the others go ahead. When the server has no id left the
    // target is 0, as in 3001 to 0, and that object keeps its old id.
    std::vector<std::pair<int, int>> pairs;
    for (size_t i = 0; i < i_Originals.size(); ++i) {
        int from = i_Originals[i], to = i_Targets[i];
        if (NetworkObject::IsValidNetworkObjectId(from) && NetworkObject::IsValidNetworkObjectId(to))
            pairs.emplace_back(from, to);
        else
            NetworkDebug::LogWarning(
                "{} is trying to migrate id '{}' to '{}', and one of them is invalid. The migration will be skipped.",
                who, from, to);
    }
    if (pairs.empty())
        return NetworkDebug::LogWarning("{} has no valid migration id pair. The entire migration will be skipped.",
                                        who);
    if (Network::bIsServer()) {
        NetDataWriter& message = Begin(NetworkObjectMessage::MIGRATE_TO_SERVER);
        // The lists go out whole, with the bad pairs still in them; clients apply the same test
        // and drop the same ones. Each array has a flag before it, which the reader takes first to
        // know whether an array follows.
        message(int32_t(i_ClientId), true);
        message.PutArray(i_Originals);
        message(true);
        message.PutArray(i_Targets);
        Send(message);
    }
    // The ids change only now, after the message is out. An original that is gone or a target
    // already in use costs just that pair.
    for (auto [from, to] : pairs) {
        NetworkObject *object = NetworkObject::Find(from), *other = NetworkObject::Find(to);
        if (!object)
            NetworkDebug::LogWarning("{}: cannot find original object trying to migrate '{}' to '{}'.", who, from, to);
        else if (other)
            NetworkDebug::LogWarning("{}: trying to migrate '{}' to '{}' but the target id is already used by '{}'.",
                                     who, object->name(), to, other->name());
        else
            object->SetNetworkObjectId(to);
    }
}

// --- Snapshots

std::shared_ptr<NetworkObjectManagerSnapshot> NetworkObjectManager::CreateSnapshot() const {
    auto snapshot = std::make_shared<NetworkObjectManagerSnapshot>();
    snapshot->SetTimestamp(Network::serverTime());
    // An object on its way out is still in the list until the end of the frame; in a snapshot it
    // would be made anew by whoever applies it.
    for (const auto& object : m_Machine->objectList)
        if (object && !object->object().IsBeingDestroyed()) snapshot->AddObjectSnapshot(object->CreateSnapshot());
    return snapshot;
}
// The collected pointers belong to the snapshot, which must therefore live until the call is over.
// Null is accepted and does nothing.
void NetworkObjectManager::ApplySnapshot(const NetworkObjectManagerSnapshot* i_Snapshot) {
    if (!i_Snapshot) return;
    std::vector<const NetworkObjectSnapshot*> all;
    for (int i = 0; i < i_Snapshot->objectSnapshotCount(); ++i) all.push_back(i_Snapshot->GetObjectSnapshotByIndex(i));
    RecreateNetworkObjects(i_Snapshot->timestamp(), all);
}

// --- State updates

void NetworkObjectManager::SetStateUpdateLogic(bool i_bRunning) {
    // Only the change from stopped to running makes a sending due at once. Calling it again with
    // true keeps the current pace.
    if (i_bRunning && !m_bStateUpdateLogicRunning) m_NextStateUpdateSendTime = 0;
    m_bStateUpdateLogicRunning = i_bRunning;
}
void NetworkObjectManager::SendStates() {
    NetworkMachine::Turn turn(*m_Machine);
    // In milliseconds, to match the interval. With an interval of 50 and a round at 1000, the next
    // one goes in the first frame after 1050.
    const double now = m_Machine->now() * 1000;
    // States are stamped with the server's time, so none are sent before the clock is
    // synchronised.
    if (Network::bOfflineMode() || !m_bStateUpdateLogicRunning || now <= m_NextStateUpdateSendTime ||
        !Network::bClockSynced())
        return;
    float time = Network::serverTime();
    // The count is taken at the start, so objects added during the round wait for the next one.
    // The size is asked again each time because the list may also become shorter meanwhile.
    for (size_t i = 0, count = m_Machine->objectList.size(); i < count && i < m_Machine->objectList.size(); ++i) {
        NetworkObject* object = m_Machine->objectList[i].get();
        if (!object) continue;
        // The two groups are sent apart and both may go in one round. A group that is dirty on a
        // side that has no right to send it is left as it is.
        if (object->ownerState().bObserved && object->ownerState().bDirty && object->bIsMine())
            SendState(*object, true, time);
        if (object->masterState().bObserved && object->masterState().bDirty && Network::bIsMaster())
            SendState(*object, false, time);
    }
    // Counted from this round and not from the time it was due, so a long frame is not followed by
    // a burst to catch up.
    m_NextStateUpdateSendTime = now + Network::stateUpdateSendIntervalInMs();
}
// Writes the group for one receiver at a time, since observers may have different things to say to
// different clients.
void NetworkObjectManager::SendState(NetworkObject& i_Object, bool i_bOwnerState, float i_Time) {
    auto& state = i_bOwnerState ? i_Object.ownerState() : i_Object.masterState();
    auto write = [&](int i_Receiver) {
        m_NetDataWriter.Reset();
        // The channel is written here by hand, as the sends below are not given NETWORK_OBJECT the
        // way Send() gives it. Time, id and group follow in the order in which
        // ProcessStateUpdateMessage() reads them.
        m_NetDataWriter(NetworkChannel::NETWORK_OBJECT, NetworkObjectMessage::STATE_UPDATE, i_Time,
                        int32_t(i_Object.networkObjectId()), i_bOwnerState);
        state.Serialize(i_Time, i_bOwnerState, m_NetDataWriter, i_Receiver);
    };
    if (!Network::bIsServer()) {
        write(Network::INVALID_CLIENT_ID);
        if (Network::client()) Network::client()->Send(m_NetDataWriter, DeliveryMethod::Unreliable);
    } else if (NetworkServer* server = Network::server()) {
        NetworkServerClient* before = nullptr; // most clients get the same bytes
        for (int i = 0; i < server->clientCount(); ++i) {
            NetworkServerClient* client = server->GetClientByIndex(i);
            if (!client->bFollows()) continue;
            // The writer still holds what the client before was sent, and is filled again only
            // where this one's would differ. If clients 0 and 1 agree and 2 differs, it is written
            // for 0 and for 2. Clients that do not follow are passed over and are not compared
            // with.
            if (!before || state.DiffersByClient(before->clientId(), client->clientId())) write(client->clientId());
            before = client;
            client->SendMessage(m_NetDataWriter, NetworkChannel::COMMON, DeliveryMethod::Unreliable);
        }
    }
    // Cleared without knowing whether anything arrived. A lost packet is not repeated; the group
    // goes out again when something makes it dirty.
    state.ResetDirty();
}

// The time that the owner's last accepted state carried, not the local time of its arrival. 0
// means that none has come since the object was made or the connection ended.
float NetworkObjectManager::WhenOwnerSpoke(int i_ObjectId) const {
    const auto found = m_LastOwnerStateUpdateReceivedDic.find(i_ObjectId);
    return found == m_LastOwnerStateUpdateReceivedDic.end() ? 0 : found->second;
}
// After a full sync, messages about objects not known here are to be expected, so they are only
// logged and not warned of.
void NetworkObjectManager::TellOfUnknown(const std::string& i_What) const {
    m_bCameLate ? NetworkDebug::Log("{}", i_What) : NetworkDebug::LogWarning("{}", i_What);
}
// Takes a state on either side. What no honest peer would send throws, what can happen through
// timing is dropped, and only then does the group read the rest.
void NetworkObjectManager::ProcessStateUpdateMessage(NetDataReader& i_Reader, int i_Sender) {
    float time = i_Reader.Get<float>();
    int id = i_Reader.Get<int32_t>();
    bool bOwnerState = i_Reader.Get<bool>();
    if (!NetworkObject::IsValidNetworkObjectId(id)) throw WireError("a state of no object");
    // One from the far future would be the last that counts.
    constexpr float c_Hour = 3600;
    // The time is stored below and handed to the next Deserialize() as the previous one. More than
    // an hour ahead is refused; smaller differences between the clocks pass.
    if (Network::bClockSynced() && Network::GetTimeFrom(time) < -c_Hour) throw WireError("a state that is yet to come");
    NetworkObject* object = NetworkObject::Find(id);
    if (!object) {                 // its making is still on the way, or its end is
        constexpr int c_Many = 30; // worth a word when it stays so for seconds
        // The comparison is for equality, so each id is reported once, at its 30th state, and not
        // with every one after it. The server does not count.
        if (!Network::bIsServer() && ++m_UnknownIds[id] == c_Many)
            TellOfUnknown(
                fmt::format("[NetworkObjectManager] Received StateUpdate with id '{}' but there isn't a "
                            "network object registered with that id. ",
                            id));
        return;
    }
    // From a client the server takes only the owner's group, and only of the client's own objects.
    // What the deciding side decides never comes in this way.
    if (Network::bIsServer() && !(bOwnerState && object->IsOwnedBy(i_Sender)))
        throw WireError("the state of an object that is not the client's");
    auto refuse = [&](const char* i_Which, const char* i_Why) {
        NetworkDebug::LogWarning("[NetworkObjectManager] Received {} for {} ({}) but {}!.", i_Which, object->name(), id,
                                 i_Why);
    };
    // While the server plays the owner's part the object counts as its own. The state is not
    // applied, but its time is kept so that WhenOwnerSpoke() shows the owner is sending again.
    // This must come before the next two tests, which would drop the message without noting that.
    if (bOwnerState && Network::bIsServer() && object->bIsMine()) { // a bot does his part, and he is back
        m_LastOwnerStateUpdateReceivedDic[id] = time;
        return;
    }
    if (bOwnerState && object->bIsMine() && m_bCameLate) return;
    if (bOwnerState && object->bIsMine()) return refuse("OwnerStateUpdate", "this object is mine");
    auto& state = bOwnerState ? object->ownerState() : object->masterState();
    if (state.mode == NetworkObjectStateSync::Off)
        return refuse("StateUpdate", "this object has NetworkObjectStateSync equal to Off");
    // The first state of an object creates its entry with 0, which is then the previous time.
    float& last = (bOwnerState ? m_LastOwnerStateUpdateReceivedDic : m_LastMasterStateUpdateReceivedDic)[id];
    state.Deserialize(last, time, bOwnerState, i_Reader);
    // Set only after the group has read its part, which needs the older time. If reading throws,
    // the older time stays.
    last = time;
}

// --- What arrives

void NetworkObjectManager::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
// The role at this moment decides which messages are listened to. The state slot is joined in any
// case, as SendStates() itself checks whether there is anything to do.
void NetworkObjectManager::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::Attach(this);
    if (Network::bIsServer()) {
        Network::on_Server_ClientDisconnectedEvent().Subscribe(this,
                                                               &NetworkObjectManager::On_Server_ClientDisconnected);
        Network::on_Server_ClientMessageReceivedEvent().Subscribe(this,
                                                                  &NetworkObjectManager::On_Server_MessageReceived);
    } else if (Network::bIsClient()) {
        Network::on_Client_DisconnectedEvent().Subscribe(this, &NetworkObjectManager::On_Client_Disconnected);
        Network::on_Client_MessageReceivedEvent().Subscribe(this, &NetworkObjectManager::On_Client_MessageReceived);
    }
    Loop::On(FrameSlot::NetworkState, this, &NetworkObjectManager::SendStates);
}
// Takes back the subscriptions of both roles without asking for the current one, which may no
// longer be that of OnEnabled().
void NetworkObjectManager::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Loop::On(FrameSlot::NetworkState).Unsubscribe(this, &NetworkObjectManager::SendStates);
    Network::on_Server_ClientMessageReceivedEvent().Unsubscribe(this, &NetworkObjectManager::On_Server_MessageReceived);
    Network::on_Server_ClientDisconnectedEvent().Unsubscribe(this, &NetworkObjectManager::On_Server_ClientDisconnected);
    Network::on_Client_MessageReceivedEvent().Unsubscribe(this, &NetworkObjectManager::On_Client_MessageReceived);
    Network::on_Client_DisconnectedEvent().Unsubscribe(this, &NetworkObjectManager::On_Client_Disconnected);
    Network::Detach(this);
}

void NetworkObjectManager::On_Server_ClientDisconnected(NetworkServer&, NetworkServerClient& i_Client) {
    if (Network::wildObjectsLogic() == WildObjectsLogic::Cleanup) CleanupPlayer(i_Client.clientId());
    if (Network::wildObjectsLogic() == WildObjectsLogic::MigrateToServer) MigratePlayerToServer(i_Client.clientId());
}
void NetworkObjectManager::On_Server_MessageReceived(NetworkServer&, NetworkServerMessageReceivedArgs& i_Args) {
    if (i_Args.channel != NetworkChannel::NETWORK_OBJECT) return;
    // A copy of the reader, so that reading here does not move the position for other listeners of
    // the same message.
    NetDataReader reader = i_Args.reader;
    switch (reader.Get<uint8_t>()) {
        case NetworkObjectMessage::INSTANTIATE: {
            // Read in a statement of its own: the order in which arguments are evaluated is not
            // fixed, and the tag stands before the parameters in the message.
            auto tag = reader.Get<std::string>();
            return RemoteInstantiate(i_Args.clientId, tag, reader.Get<NetworkInstantiateParams>());
        }
        case NetworkObjectMessage::DESTROY:
            return RemoteDestroy(i_Args.clientId, reader.Get<int32_t>());
        case NetworkObjectMessage::EVENT:
            return RemoteEvent(i_Args.clientId, reader);
        case NetworkObjectMessage::STATE_UPDATE:
            return ProcessStateUpdateMessage(reader, i_Args.clientId);
        // INSTANTIATE_FOR, CLEANUP, MIGRATE_TO_SERVER and FULL_SYNC end here too, for only the
        // server may send them.
        default:
            throw WireError("a message about objects that is not a client's to send");
    }
}

// What was noted about ids and times belongs to the session that has ended, where the same ids may
// have meant other objects. Objects made at run time go too if the setting asks for it; those of
// the scene stay.
void NetworkObjectManager::On_Client_Disconnected(NetworkClient&, const DisconnectInfo&) {
    m_bCameLate = false;
    m_UnknownIds.clear();
    m_LastOwnerStateUpdateReceivedDic.clear();
    m_LastMasterStateUpdateReceivedDic.clear();
    if (!Network::bCleanupDynamicObjectsOnDisconnect()) return;
    for (const auto& object : std::vector(m_Machine->objectList))
        if (object && object->bIsRuntimeInstantiated()) DestroyNow(*object);
}
void NetworkObjectManager::On_Client_MessageReceived(NetworkClient&, NetworkClientMessageReceivedArgs& i_Args) {
    if (i_Args.channel != NetworkChannel::NETWORK_OBJECT) return;
    NetDataReader r = i_Args.reader;
    const uint8_t kind = r.Get<uint8_t>();
    switch (kind) {
        case NetworkObjectMessage::INSTANTIATE:
        case NetworkObjectMessage::INSTANTIATE_FOR: {
            const bool bFor = kind == NetworkObjectMessage::INSTANTIATE_FOR;
            // Only INSTANTIATE_FOR has the client's id, and it stands before the tag.
            const int client = bFor ? r.Get<int32_t>() : Network::INVALID_CLIENT_ID;
            auto tag = r.Get<std::string>();
            auto p = r.Get<NetworkInstantiateParams>();
            NetworkDebug::Log("[NetworkObjectManager] Client received {} ({}, {}, {}, [{:.2f}, {:.2f}, {:.2f}]",
                              bFor ? "INSTANTIATE_FOR" : "INSTANTIATE", tag, p.id, p.prefab, p.position.x, p.position.y,
                              p.position.z);
            if (!NetworkObject::IsValidNetworkObjectId(p.id)) throw WireError("an object without an id");
            // An object that is just being destroyed does not count as present, so a new one under
            // its id is still made.
            if (NetworkObject* live = NetworkObject::Find(p.id); live && !live->object().IsBeingDestroyed())
                return; // a snapshot was faster
            SceneObject* copy = Copy(p);
            if (!copy) return;
            const Instantiated& mine =
                client == Network::clientId() ? m_Machine->myObjectInstantiated : m_Machine->nonMineObjectInstantiated;
            Wake(*copy, tag, p, bFor ? mine : m_Machine->clientObjectInstantiated);
            return;
        }
        case NetworkObjectMessage::DESTROY: {
            int id = r.Get<int32_t>();
            NetworkDebug::Log("[NetworkObjectManager] Client received DESTROY ({})", id);
            if (NetworkObject* object = NetworkObject::Find(id)) DestroyNow(*object);
            return;
        }
        case NetworkObjectMessage::EVENT: {
            auto event = r.Get<EventParams>();
            if (NetworkObject* object = NetworkObject::Find(event.objectId))
                return object->EventReceived({event.eventId, event.params, false, Network::INVALID_CLIENT_ID});
            return TellOfUnknown(
                fmt::format("[NetworkObjectManager] NetworkFireEvent called for id '{}' that is not "
                            "registered (called by a remote host).",
                            event.objectId));
        }
        case NetworkObjectMessage::FULL_SYNC: // its content is the session's affair
            m_bCameLate = true;
            return;
        case NetworkObjectMessage::STATE_UPDATE:
            // While the logic is stopped, states are dropped unread; this also keeps them out of
            // the count of unknown ids.
            if (m_bStateUpdateLogicRunning) ProcessStateUpdateMessage(r, Network::INVALID_CLIENT_ID);
            return;
        case NetworkObjectMessage::CLEANUP:
            return CleanupPlayer(r.Get<int32_t>());
        case NetworkObjectMessage::MIGRATE_TO_SERVER: {
            int client = r.Get<int32_t>();
            // Reads the flag and then the array, if there is one. The originals are read in a
            // statement before the call so that they surely come before the targets.
            auto ids = [&] { return r.Get<bool>() ? r.GetArray<int32_t>() : std::vector<int32_t>(); };
            auto originals = ids();
            return MigratePlayerToServer(client, originals, ids());
        }
        // A client ignores kinds it does not know, where the server throws.
        default:
            return;
    }
}

} // namespace game

template struct engine::Class<game::NetworkObjectManager>;
