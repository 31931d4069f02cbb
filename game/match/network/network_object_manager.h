// Makes, destroys and messages networked objects, one in the match's scene. Reached through Network.
//
// The server does what a client asks after it has checked the right to it, and only then passes it on: a client makes
// allowed templates under free ids of its own, destroys what is its own, and fires the events that are open to it.
#pragma once

#include "engine/objects/component.h"
#include "engine/udp/wire.h"
#include "game/match/network/network.h"

#include <map>
#include <unordered_map>

namespace game {

struct NetworkObjectMessage {
    static constexpr uint8_t INSTANTIATE = 0, INSTANTIATE_FOR = 1, DESTROY = 2, EVENT = 3, STATE_UPDATE = 4,
                             CLEANUP = 5, MIGRATE_TO_SERVER = 6, FULL_SYNC = 7;
};
struct NetworkInstantiateParams;

class NetworkObjectManager final : public Component {
public:
    SceneObject* InstantiateObjectWithTag(const std::string& i_Tag, const std::string& i_Path,
                                          const Vector3& i_Position, const Quaternion& i_Rotation,
                                          const NetworkValues& i_Params);
    SceneObject* InstantiateObjectFor(int i_ClientId, const std::string& i_Tag, const std::string& i_Path,
                                      const Vector3& i_Position, const Quaternion& i_Rotation,
                                      const NetworkValues& i_Params);
    void DestroyObject(int i_Id);
    void FireObjectEvent(int i_Id, uint8_t i_EventId, const NetworkValues& i_Params, bool i_bForMasterOnly);
    std::shared_ptr<NetworkObjectManagerSnapshot> CreateSnapshot() const;
    void ApplySnapshot(const NetworkObjectManagerSnapshot* i_Snapshot);
    void CleanupPlayer(int i_ClientId);
    // The objects of one who leaves stay, as the server's. Without ids the server chooses them.
    void MigratePlayerToServer(int i_ClientId, std::vector<int32_t> i_Originals = {},
                               std::vector<int32_t> i_Targets = {});

    // The time that its owner's last word about it bears. 0: the server has heard none.
    float WhenOwnerSpoke(int i_ObjectId) const;

    bool bStateUpdateLogicRunning() const { return m_bStateUpdateLogicRunning; }
    void SetStateUpdateLogic(bool i_bRunning);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int AllocateId(int i_FirstId, int i_Count, int i_Start, int& io_LastUsedSubId);
    int ServerAllocateNetworkObjectId();
    int ClientAllocateNetworkObjectId(int i_ClientId);
    int ServerAllocateNetworkObjectIdFor(int i_ClientId);

    using Instantiated = Event<const std::string&, SceneObject&>;
    SceneObject* Copy(const NetworkInstantiateParams& i_Params) const;
    SceneObject* Wake(SceneObject& i_Copy, const std::string& i_Tag, const NetworkInstantiateParams& i_Params,
                      const Instantiated& i_Event);
    void RemoteInstantiate(int i_Sender, const std::string& i_Tag, const NetworkInstantiateParams& i_Params);
    void RemoteDestroy(int i_Sender, int i_Id);
    void RemoteEvent(int i_Sender, NetDataReader& i_Reader);
    void DestroyNow(NetworkObject& i_Object);

    void Send(NetDataWriter& i_Message, int i_ExceptClientId = -1); // to the server, or to all clients
    NetDataWriter& Begin(uint8_t i_Message);

    void SendStates();
    void SendState(NetworkObject& i_Object, bool i_bOwnerState, float i_Time);
    void TellOfUnknown(const std::string& i_What) const;
    void ProcessStateUpdateMessage(NetDataReader& i_Reader, int i_Sender);

    void On_Server_ClientDisconnected(NetworkServer& i_Server, NetworkServerClient& i_Client);
    void On_Server_MessageReceived(NetworkServer& i_Server, NetworkServerMessageReceivedArgs& i_Args);
    void On_Client_Disconnected(NetworkClient& i_Client, const DisconnectInfo& i_Info);
    void On_Client_MessageReceived(NetworkClient& i_Client, NetworkClientMessageReceivedArgs& i_Args);

    NetworkMachine* m_Machine = nullptr;
    NetDataWriter m_NetDataWriter;
    int m_ServerLastUsedObjectSubId = 0, m_ClientLastUsedObjectSubId = 0;
    bool m_bStateUpdateLogicRunning = false;
    double m_NextStateUpdateSendTime = 0; // milliseconds
    std::unordered_map<int, float> m_LastOwnerStateUpdateReceivedDic, m_LastMasterStateUpdateReceivedDic;
    // This client came into a running match. The server goes on about wrecks that were not worth showing it, and about
    // its aircraft until it hears that its pilot is back. Neither is a fault.
    bool m_bCameLate = false;
    std::map<int, int> m_UnknownIds; // how many states of each have come
};

} // namespace game
