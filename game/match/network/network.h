// The way into the match's network. Game code never holds an endpoint or a manager: it asks Network for the roles of
// this process, sends commands, makes and destroys networked objects, and fires their events.
//
//   if (Network::bIsMaster())
//       Network::InstantiateObjectFor(clientId, "aircraft", path, position, rotation, {spawnData});
//   Network::SendCommand(std::make_shared<NC_ClientReady>(playerId));
//   Network::SubscribeForCommand(this, NetworkCommandId::MATCH_END);
//
// An offline match runs the same code: both endpoints are there, commands run where they are sent, and nothing but the
// greeting goes over the wire. The components that do the work attach themselves while they are enabled; one that is
// missing costs a warning and gives the neutral answer. What is only looked up or set, such as how much is logged, is a
// field of NetworkMachine.
#pragma once

#include "engine/json/boxed.h"
#include "engine/math/quaternion.h"
#include "engine/objects/asset.h"
#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/text/enum.h"
#include "framework/core/class_reference.h"
#include "game/common/namespace.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
class Template;
struct DisconnectInfo;
} // namespace engine

namespace game {

class NetworkClient;
class NetworkClock;
class NetworkCommand;
class NetworkCommandManager;
class NetworkObject;
class NetworkObjectManager;
class NetworkObjectManagerSnapshot;
class NetworkPooler;
class NetworkPrefabProvider;
class NetworkServer;
class NetworkServerClient;
struct NetworkClientMessageReceivedArgs;
struct NetworkMachine;
struct NetworkServerMessageReceivedArgs;

using NetworkValues = std::vector<Boxed>;
using NetworkCommandPtr = std::shared_ptr<NetworkCommand>; // subscribers may keep what they get; nobody changes it
// The command, the client that sent it (-1: the deciding side), and whether it was sent by this process.
using NetworkCommandCallback = Callback<const NetworkCommandPtr&, int, bool>;

class INetworkCommandReceiver {
public:
    virtual ~INetworkCommandReceiver() = default;
    virtual void ExecuteNetworkCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId,
                                       bool i_bIsLaunchedLocally) = 0;
};

struct NetworkCommandListener { // receivers hear a command before callbacks do
    NetworkCommandListener(INetworkCommandReceiver* i_Receiver);
    NetworkCommandListener(NetworkCommandCallback i_Callback) : callback(std::move(i_Callback)) {}
    NetworkCommandCallback callback;
    bool bIsReceiver = false;
};

// A networked object, told by its number, by itself or by the scene object that it stands on. 0 is none.
struct NetworkObjectId {
    NetworkObjectId(int i_Id) : value(i_Id) {}
    NetworkObjectId(const NetworkObject* i_Object);
    NetworkObjectId(const SceneObject* i_Object);
    int value;
};
// One player's program, told by its number or by what the server knows of it. -1 is none.
struct NetworkClientId {
    NetworkClientId(int i_Id) : value(i_Id) {}
    NetworkClientId(const NetworkServerClient* i_Client);
    int value;
};

enum class WildObjectsLogic : int32_t {
    None,
    MigrateToServer,
    Cleanup
}; // what becomes of the objects of a client that leaves
ENUM_NAMES(WildObjectsLogic)

class NetworkSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    bool m_bStartInOfflineMode = true;
    int32_t m_ObjectsStateUpdateSendIntervalInMs = 100;
    bool m_bCleanupDynamicObjectsOnDisconnect = true;
    WildObjectsLogic m_WildObjectsLogic = WildObjectsLogic::Cleanup;
    ZoClassTypeReference m_PrefabProviderImplType; // none: templates of the program's own content
    std::vector<std::string>
        m_ClientPrefabs; // what a client may instantiate by itself; the deciding side makes the rest
    bool m_bDbgDisableLog = false;
    int32_t m_DbgLogLevel = 3;
};

class Network {
public:
    static constexpr int INVALID_CLIENT_ID = -1;

    static void Init();
    // What this process is, said once at its start: the player's program is a client, apps/server is the server.
    static void SetRoles(bool i_bIsServer, bool i_bIsClient);
    static bool bIsServer();
    static bool bIsClient();
    static bool bIsMaster(); // the rules of the match are decided here
    static bool bOfflineMode();
    static void SetOfflineMode(bool i_bOffline);

    static NetworkClient* client();
    static NetworkServer* server();
    static NetworkClock* clock();
    static NetworkPrefabProvider* prefabProvider();
    static int clientId();
    static bool IsValidClientId(int i_Id) { return i_Id != INVALID_CLIENT_ID; }
    static bool TryGetClientId(int& o_Id) { return IsValidClientId(o_Id = clientId()); }
    static bool bIsConnected();
    static float ping(); // seconds
    static bool bCleanupDynamicObjectsOnDisconnect();
    static WildObjectsLogic wildObjectsLogic();
    static bool MayClientInstantiate(const std::string& i_Path);

    static bool bMessageReceivedQueueRunning();
    static void SetMessageReceivedQueueRunning(bool i_bRunning);
    static int stateUpdateSendIntervalInMs();
    static void SetStateUpdateSendIntervalInMs(int i_Milliseconds);
    static bool bStateUpdateLogicRunning();
    static void StartObjectStateUpdateLogic() { SetObjectStateUpdateLogic(true); }
    static void StopObjectStateUpdateLogic() { SetObjectStateUpdateLogic(false); }
    static void ToggleObjectStateUpdateLogic() { SetObjectStateUpdateLogic(!bStateUpdateLogicRunning()); }
    static void SetObjectStateUpdateLogic(bool i_bRunning);
    static bool bClockSyncingRunning();
    static void StartSyncingClock() { SetSyncingClock(true); }
    static void StopSyncingClock() { SetSyncingClock(false); }
    static void ToggleSyncingClock() { SetSyncingClock(!bClockSyncingRunning()); }
    static void SetSyncingClock(bool i_bRunning);

    // In seconds. The server's clock is what all peers compare their times by.
    static float localTime(); // since its match began, read now
    static float serverTime() { return localTime() - serverTimeOffset(); }
    // What is told may lie anywhere: nothing of a match is farther off than a week, and whoever counts steps by this can.
    static float GetTimeFrom(float i_Timestamp);
    static float serverTimeOffset();
    static bool bClockSynced();
    static float lastRoundTripTime();
    static float smoothRoundTripTime();

    static void SendCommand(NetworkCommandPtr i_Command, bool i_bExecuteLocally = false);
    static void SendCommandTo(NetworkClientId i_Client, NetworkCommandPtr i_Command, bool i_bExecuteLocally = false);
    static void RunCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId, bool i_bIsLaunchedLocally);
    static constexpr int ANY_COMMAND = -1;
    static void SubscribeForCommand(const NetworkCommandListener& i_Listener, int i_CommandId = ANY_COMMAND);
    static void UnsubscribeFromCommand(const NetworkCommandListener& i_Listener, int i_CommandId = ANY_COMMAND);

    static SceneObject* InstantiateObject(const std::string& i_Path, const Vector3& i_Position,
                                          const Quaternion& i_Rotation, const NetworkValues& i_Params = {}) {
        return InstantiateObjectWithTag("", i_Path, i_Position, i_Rotation, i_Params);
    }
    static SceneObject* InstantiateObjectWithTag(const std::string& i_Tag, const std::string& i_Path,
                                                 const Vector3& i_Position, const Quaternion& i_Rotation,
                                                 const NetworkValues& i_Params = {});
    // The client owns it, the deciding side makes it.
    static SceneObject* InstantiateObjectFor(NetworkClientId i_Client, const std::string& i_Tag,
                                             const std::string& i_Path, const Vector3& i_Position,
                                             const Quaternion& i_Rotation, const NetworkValues& i_Params = {});
    static void DestroyObject(NetworkObjectId i_Object);
    static void FireObjectEvent(NetworkObjectId i_Object, uint8_t i_EventId, const NetworkValues& i_Params = {});
    static void FireObjectEventForMaster(NetworkObjectId i_Object, uint8_t i_EventId,
                                         const NetworkValues& i_Params = {});
    static std::shared_ptr<NetworkObjectManagerSnapshot> CreateNetworkObjectManagerSnapshot();
    static void ApplyNetworkObjectManagerSnapshot(const NetworkObjectManagerSnapshot* i_Snapshot);

    static void Pool(const std::string& i_Path, int i_Size = 1); // copies of a template, made ahead of need
    static SceneObject* Spawn(const std::string& i_Path);        // inactive

    static EventPort<NetworkServer&, NetworkServerClient&>& on_Server_ClientConnectedEvent();
    static EventPort<NetworkServer&, NetworkServerClient&>& on_Server_ClientReconnectedEvent();
    static EventPort<NetworkServer&, NetworkServerClient&>& on_Server_ClientDisconnectedEvent();
    static EventPort<NetworkServer&, NetworkServerMessageReceivedArgs&>& on_Server_ClientMessageReceivedEvent();
    static EventPort<NetworkClient&, bool>& on_Client_ConnectedEvent(); // with success
    static EventPort<NetworkClient&, const DisconnectInfo&>& on_Client_DisconnectedEvent();
    static EventPort<NetworkClient&, NetworkClientMessageReceivedArgs&>& on_Client_MessageReceivedEvent();
    // With the creator's tag.
    static EventPort<const std::string&, SceneObject&>& on_Server_ObjectInstantiatedEvent();
    static EventPort<const std::string&, SceneObject&>& on_Client_ObjectInstantiatedEvent();
    static EventPort<const std::string&, SceneObject&>& on_Client_MyObjectInstantiatedByServerEvent();
    static EventPort<const std::string&, SceneObject&>& on_Client_NonMineObjectInstantiatedByServerEvent();

    // For the components that do the work, while they are enabled: NetworkClient, NetworkServer, NetworkClock and the two
    // managers. There is room for one of each.
    template <class Part>
    static bool Attach(Part* i_Part);
    template <class Part>
    static bool Detach(Part* i_Part);
};

class GameNetworkSettings : public SettingsAsset {
public:
    void Visit(Fields& v) override;
    int32_t m_RollbackWindow = 8; // fixed steps
    bool m_bClientSimulateEverything = false;
};
class GameNetwork {
public:
    static void Init();
    static int rollbackWindow(); // 0 offline
    static bool bClientSimulateEverything();
};

// In a scene that serves both kinds of match: takes its object away in the one where it has no place.
class DestroyInOfflineOnlineMode : public Component {
public:
    enum class DestroyCondition : int32_t { Never, DestroyInOfflineMode, DestroyInOnlineMode };
    ENUM_NAMES_FRIEND(DestroyCondition)
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    DestroyCondition m_DestroyCondition = DestroyCondition::Never;
};

} // namespace game
