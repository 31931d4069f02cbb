#include "game/match/network/network.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/time/clock.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_clock.h"
#include "game/match/network/network_command.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_prefabs.h"
#include "game/match/network/network_server.h"

#include <algorithm>

namespace game {

static NetworkMachine& OwnMachine() {
    static NetworkMachine* machine = [] {
        Loop::AtReset([] { OwnMachine() = NetworkMachine(); });
        return new NetworkMachine;
    }();
    return *machine;
}
NetworkMachine* NetworkMachine::s_Current = nullptr;
NetworkMachine& NetworkMachine::Current() {
    return s_Current ? *s_Current : OwnMachine();
}

static NetworkMachine& Me() {
    return NetworkMachine::Current();
}

void NetworkDebug::DoLog(LogType i_Type, const std::string& i_Text) {
    if (Me().bDbgDisableLog || Me().dbgLogLevel < int(i_Type)) return;
    engine::Log::Write(i_Type, fmt::format("[Network][F: {}] => {}", Clock::frame, i_Text.empty() ? "()" : i_Text));
}

// --- Settings, roles and switches

void NetworkSettings::Visit(Fields& v) {
    v("startInOfflineMode", m_bStartInOfflineMode);
    v("objectsStateUpdateSendIntervalInMs", m_ObjectsStateUpdateSendIntervalInMs);
    v("cleanupDynamicObjectsOnDisconnect", m_bCleanupDynamicObjectsOnDisconnect);
    v("wildObjectsLogic", m_WildObjectsLogic);
    v("prefabProviderImplType", m_PrefabProviderImplType);
    v("clientPrefabs", m_ClientPrefabs);
    v("dbgDisableLog", m_bDbgDisableLog);
    v("dbgLogLevel", m_DbgLogLevel);
}
void GameNetworkSettings::Visit(Fields& v) {
    v("rollbackWindow", m_RollbackWindow);
    v("clientSimulateEverything", m_bClientSimulateEverything);
}

void Network::Init() {
    NetworkMachine& me = Me();
    if (me.bInit) return;
    constexpr const char* path = "Network/ClientNetworkSettings";
    me.settings = Assets::Load<NetworkSettings>(path);
    if (!me.settings) {
        me.bDbgDisableLog = false;
        me.dbgLogLevel = int(LogType::Exception);
        NetworkDebug::LogWarning(
            "[Network] Cannot find settings at resource path '{}'. Something may not work properly.", path);
    } else {
        SetOfflineMode(me.settings->m_bStartInOfflineMode);
        SetStateUpdateSendIntervalInMs(me.settings->m_ObjectsStateUpdateSendIntervalInMs);
        const ClassInfo* type = me.settings->m_PrefabProviderImplType.type();
        me.prefabProvider =
            std::make_shared<NetworkPrefabProvider>(type ? type : &ClassOf<ResourcesNetworkPrefabProviderImpl>());
        me.pooler = std::make_shared<NetworkPooler>(me.prefabProvider);
        me.bDbgDisableLog = me.settings->m_bDbgDisableLog;
        me.dbgLogLevel = me.settings->m_DbgLogLevel;
    }
    NetworkDebug::Log("[Network] Setup (offline mode = {}).", me.bOfflineMode ? "True" : "False");
    me.bInit = true;
}
void GameNetwork::Init() {
    NetworkMachine& me = Me();
    if (std::exchange(me.bGameInit, true)) return;
    constexpr const char* path = "Network/ClientGameNetworkSettings";
    if (auto settings = Assets::Load<GameNetworkSettings>(path)) {
        me.rollbackWindow = settings->m_RollbackWindow;
        me.bClientSimulateEverything = settings->m_bClientSimulateEverything;
    } else
        NetworkDebug::LogWarning(
            "[GameNetwork] Cannot find settings at resource path '{}'. Something may not work properly.", path);
}
int GameNetwork::rollbackWindow() {
    return Me().bGameInit && !Me().bOfflineMode ? Me().rollbackWindow : 0;
}
bool GameNetwork::bClientSimulateEverything() {
    return Me().bGameInit && Me().bClientSimulateEverything;
}

void Network::SetRoles(bool i_bIsServer, bool i_bIsClient) {
    Me().bIsServer = i_bIsServer;
    Me().bIsClient = i_bIsClient;
}
bool Network::bIsServer() {
    return Me().bIsServer;
}
bool Network::bIsClient() {
    return Me().bIsClient;
}
bool Network::bIsMaster() {
    return Me().bIsServer || Me().bOfflineMode;
}
bool Network::bOfflineMode() {
    return Me().bOfflineMode;
}
void Network::SetOfflineMode(bool i_bOffline) {
    NetworkDebug::Log("[Network] {} Mode", i_bOffline ? "Offline" : "Online");
    Me().bOfflineMode = i_bOffline;
}

bool Network::bMessageReceivedQueueRunning() {
    return Me().bMessageReceivedQueueRunning;
}
void Network::SetMessageReceivedQueueRunning(bool i_bRunning) {
    if (std::exchange(Me().bMessageReceivedQueueRunning, i_bRunning) == i_bRunning) return;
    if (Me().client) Me().client->SetMessageReceivedQueueRunning(i_bRunning);
    NetworkDebug::Log("Message received queue running: {}", i_bRunning ? "True" : "False");
}
int Network::stateUpdateSendIntervalInMs() {
    return Me().stateUpdateSendIntervalInMs;
}
void Network::SetStateUpdateSendIntervalInMs(int i_Milliseconds) {
    constexpr int least = 10;
    if (i_Milliseconds < least)
        NetworkDebug::LogWarning("[Network] StateUpdateIntervalInMs should not be to small (clamped to {}).", least);
    Me().stateUpdateSendIntervalInMs = std::max(i_Milliseconds, least);
}
bool Network::bStateUpdateLogicRunning() {
    return Me().bStateUpdateLogicRunning;
}
void Network::SetObjectStateUpdateLogic(bool i_bRunning) {
    if (std::exchange(Me().bStateUpdateLogicRunning, i_bRunning) != i_bRunning && Me().objectManager)
        Me().objectManager->SetStateUpdateLogic(i_bRunning);
}
bool Network::bClockSyncingRunning() {
    return Me().bClockSyncingRunning;
}
void Network::SetSyncingClock(bool i_bRunning) {
    if (std::exchange(Me().bClockSyncingRunning, i_bRunning) != i_bRunning && Me().clock)
        Me().clock->SetSyncingClock(i_bRunning);
}
bool Network::bDbgDisableLog() {
    return Me().bDbgDisableLog;
}
void Network::SetDbgDisableLog(bool i_bDisable) {
    Me().bDbgDisableLog = i_bDisable;
}
int Network::dbgLogLevel() {
    return Me().dbgLogLevel;
}
void Network::SetDbgLogLevel(int i_Level) {
    Me().dbgLogLevel = i_Level;
}

NetworkClient* Network::client() {
    return Me().client.get();
}
NetworkServer* Network::server() {
    return Me().server.get();
}
NetworkClock* Network::clock() {
    return Me().clock.get();
}
NetworkPrefabProvider* Network::prefabProvider() {
    return Me().prefabProvider.get();
}
NetworkPooler* Network::pooler() {
    return Me().pooler.get();
}
int Network::clientId() {
    return client() ? client()->clientId() : INVALID_CLIENT_ID;
}
bool Network::bIsConnected() {
    return client() && client()->bIsConnected();
}
float Network::ping() {
    return bIsMaster() || !bIsConnected() ? 0 : std::max(0.f, float(client()->latency()) * 0.001f);
}
bool Network::bCleanupDynamicObjectsOnDisconnect() {
    return Me().settings && Me().settings->m_bCleanupDynamicObjectsOnDisconnect;
}
WildObjectsLogic Network::wildObjectsLogic() {
    return Me().settings ? Me().settings->m_WildObjectsLogic : WildObjectsLogic::None;
}
bool Network::MayClientInstantiate(const std::string& i_Path) {
    if (!Me().settings) return false;
    const auto& allowed = Me().settings->m_ClientPrefabs;
    return std::find(allowed.begin(), allowed.end(), i_Path) != allowed.end();
}

// --- The components that do the work

template <class T>
static bool Register(Ref<T>& o_Slot, T* i_Component, const char* i_What) {
    if (!i_Component)
        NetworkDebug::LogWarning("[Network] Trying to register NULL {}.", i_What);
    else if (o_Slot == i_Component)
        NetworkDebug::LogWarning("[Network] {} is already registered as {}. Cannot register it again.",
                                 i_Component->name(), i_What);
    else if (o_Slot)
        NetworkDebug::LogWarning("[Network] {} is already registered as {}. Cannot register {}.", o_Slot->name(),
                                 i_What, i_Component->name());
    else {
        o_Slot = i_Component;
        return true;
    }
    return false;
}
template <class T>
static bool MayUnregister(const Ref<T>& i_Slot, T* i_Component, const char* i_What, const char* i_Other) {
    if (!i_Component)
        NetworkDebug::LogWarning("[Network] Trying to unregister NULL {}.", i_What);
    else if (!i_Slot)
        NetworkDebug::LogWarning("[Network] There is no {} registered. Impossible to unregister {}.", i_What,
                                 i_Component->name());
    else if (i_Slot != i_Component)
        NetworkDebug::LogWarning("[Network] {} is not the registered {} ({}). Unregister skipped.", i_Component->name(),
                                 i_Other, i_Slot->name());
    else
        return true;
    return false;
}

bool Network::RegisterNetworkCommandManager(NetworkCommandManager* i_Manager) {
    return Register(Me().commandManager, i_Manager, "NetworkCommandManager");
}
bool Network::UnregisterNetworkCommandManager(NetworkCommandManager* i_Manager) {
    if (!MayUnregister(Me().commandManager, i_Manager, "NetworkCommandManager", "NetworkCommandManager")) return false;
    Me().commandManager = nullptr;
    return true;
}
bool Network::RegisterNetworkObjectManager(NetworkObjectManager* i_Manager) {
    if (!Register(Me().objectManager, i_Manager, "NetworkObjectManager")) return false;
    i_Manager->SetStateUpdateLogic(Me().bStateUpdateLogicRunning);
    return true;
}
bool Network::UnregisterNetworkObjectManager(NetworkObjectManager* i_Manager) {
    if (!MayUnregister(Me().objectManager, i_Manager, "NetworkObjectManager", "NetworkObjectManager")) return false;
    i_Manager->SetStateUpdateLogic(false);
    Me().objectManager = nullptr;
    return true;
}
bool Network::RegisterNetworkClock(NetworkClock* i_Clock) {
    if (!Register(Me().clock, i_Clock, "NetworkClock")) return false;
    i_Clock->SetSyncingClock(Me().bClockSyncingRunning);
    return true;
}
bool Network::UnregisterNetworkClock(NetworkClock* i_Clock) {
    if (!MayUnregister(Me().clock, i_Clock, "NetworkClock", "NetworkClock")) return false;
    StopSyncingClock();
    Me().clock = nullptr;
    return true;
}
bool Network::RegisterNetworkClient(NetworkClient* i_Client) {
    if (!Register(Me().client, i_Client, "NetworkClient")) return false;
    i_Client->SetMessageReceivedQueueRunning(Me().bMessageReceivedQueueRunning);
    return true;
}
bool Network::UnregisterNetworkClient(NetworkClient* i_Client) {
    if (!MayUnregister(Me().client, i_Client, "NetworkClient", "client")) return false;
    Me().client = nullptr;
    return true;
}
bool Network::RegisterNetworkServer(NetworkServer* i_Server) {
    return Register(Me().server, i_Server, "NetworkServer");
}
bool Network::UnregisterNetworkServer(NetworkServer* i_Server) {
    if (!MayUnregister(Me().server, i_Server, "NetworkServer", "server")) return false;
    Me().server = nullptr;
    return true;
}

template <class T>
static T* Need(const Ref<T>& i_Component, const char* i_What, const char* i_Operation) {
    if (!i_Component) NetworkDebug::LogWarning("[Network] {} is NULL. {} will be skipped.", i_What, i_Operation);
    return i_Component.get();
}

// --- Time

float Network::localTime() {
    return float(Me().bByHand ? Clock::unscaledTime + double(Me().clockAhead) : Clock::realtime());
}
static NetworkClock* NeedClock(const char* i_What) {
    if (!Me().clock) NetworkDebug::LogWarning("[Network] NetworkClock is NULL. Cannot evaluate {}.", i_What);
    return Me().clock.get();
}
float Network::serverTimeOffset() {
    NetworkClock* clock = NeedClock("serverTimeOffset");
    return clock ? clock->serverTimeOffset() : 0;
}
bool Network::bClockSynced() {
    return Me().clock && Me().clock->bClockSynced();
}
float Network::lastRoundTripTime() {
    NetworkClock* clock = NeedClock("lastRoundTripTime");
    return clock ? clock->lastRoundTripTime() : 0;
}
float Network::smoothRoundTripTime() {
    NetworkClock* clock = NeedClock("smoothRoundTripTime");
    return clock ? clock->smoothRoundTripTime() : 0;
}

// --- Commands

static NetworkCommandManager* Commands() {
    return Need(Me().commandManager, "NetworkCommandManager", "SendCommand()");
}
void Network::SendCommand(NetworkCommandPtr i_Command, bool i_bExecuteLocally) {
    if (auto* manager = Commands()) manager->SendCommand(i_Command, i_bExecuteLocally);
}
void Network::SendCommand(NetworkCommandPtr i_Command, const NetworkServerClient* i_Client, bool i_bExecuteLocally) {
    if (auto* manager = Commands()) manager->SendCommand(i_Command, i_Client, i_bExecuteLocally);
}
void Network::SendCommandTo(int i_ClientId, NetworkCommandPtr i_Command, bool i_bExecuteLocally) {
    if (auto* manager = Commands()) manager->SendCommandTo(i_ClientId, i_Command, i_bExecuteLocally);
}
void Network::RunCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId, bool i_bIsLaunchedLocally) {
    if (!i_Command) return NetworkDebug::LogWarning("[Network] RunCommand called with a NULL network command.");
    NetworkMachine& me = Me();
    uint8_t id = i_Command->commandId();
    for (auto* event :
         {&me.fullCommandReceivers, &me.commandReceivers[id], &me.fullCommandCallbacks, &me.commandCallbacks[id]})
        event->RaiseGuarded([](const std::exception& error) { Log::Exception(error, "network command"); }, i_Command,
                            i_SourceHostId, i_bIsLaunchedLocally);
}

static void Subscribe(NetworkMachine::CommandEvent& o_Event, INetworkCommandReceiver* i_Receiver) {
    if (i_Receiver) o_Event.port().Subscribe(i_Receiver, &INetworkCommandReceiver::ExecuteNetworkCommand);
}
static void Unsubscribe(NetworkMachine::CommandEvent& o_Event, INetworkCommandReceiver* i_Receiver) {
    if (i_Receiver) o_Event.port().Unsubscribe(i_Receiver, &INetworkCommandReceiver::ExecuteNetworkCommand);
}
void Network::SubscribeForCommands(INetworkCommandReceiver* r) {
    Subscribe(Me().fullCommandReceivers, r);
}
void Network::UnsubscribeFromCommands(INetworkCommandReceiver* r) {
    Unsubscribe(Me().fullCommandReceivers, r);
}
void Network::SubscribeForCommand(INetworkCommandReceiver* r, uint8_t i_CommandId) {
    Subscribe(Me().commandReceivers[i_CommandId], r);
}
void Network::UnsubscribeFromCommand(INetworkCommandReceiver* r, uint8_t i_CommandId) {
    Unsubscribe(Me().commandReceivers[i_CommandId], r);
}
void Network::SubscribeForCommands(const NetworkCommandCallback& c) {
    Me().fullCommandCallbacks.port().Subscribe(c);
}
void Network::UnsubscribeFromCommands(const NetworkCommandCallback& c) {
    Me().fullCommandCallbacks.port().Unsubscribe(c);
}
void Network::SubscribeForCommand(const NetworkCommandCallback& c, uint8_t i_CommandId) {
    Me().commandCallbacks[i_CommandId].port().Subscribe(c);
}
void Network::UnsubscribeFromCommand(const NetworkCommandCallback& c, uint8_t i_CommandId) {
    Me().commandCallbacks[i_CommandId].port().Unsubscribe(c);
}

// --- Objects

static NetworkObjectManager* Objects(const char* i_Operation) {
    return Need(Me().objectManager, "NetworkObjectManager", i_Operation);
}

SceneObject* Network::InstantiateObject(const std::string& i_Path, const Vector3& i_Position,
                                        const Quaternion& i_Rotation, const NetworkValues& i_Params) {
    return InstantiateObjectWithTag("", i_Path, i_Position, i_Rotation, i_Params);
}
SceneObject* Network::InstantiateObjectWithTag(const std::string& i_Tag, const std::string& i_Path,
                                               const Vector3& i_Position, const Quaternion& i_Rotation,
                                               const NetworkValues& i_Params) {
    auto* manager = Objects("Instantiate");
    return manager ? manager->InstantiateObjectWithTag(i_Tag, i_Path, i_Position, i_Rotation, i_Params) : nullptr;
}
SceneObject* Network::InstantiateObjectFor(int i_ClientId, const std::string& i_Tag, const std::string& i_Path,
                                           const Vector3& i_Position, const Quaternion& i_Rotation,
                                           const NetworkValues& i_Params) {
    auto* manager = Objects("InstantiateFor");
    return manager ? manager->InstantiateObjectFor(i_ClientId, i_Tag, i_Path, i_Position, i_Rotation, i_Params)
                   : nullptr;
}
SceneObject* Network::InstantiateObjectFor(const NetworkServerClient* i_Client, const std::string& i_Tag,
                                           const std::string& i_Path, const Vector3& i_Position,
                                           const Quaternion& i_Rotation, const NetworkValues& i_Params) {
    if (i_Client) return InstantiateObjectFor(i_Client->clientId(), i_Tag, i_Path, i_Position, i_Rotation, i_Params);
    if (Objects("InstantiateFor"))
        NetworkDebug::LogWarning("[NetworkObjectManager] InstantiateObjectFor({}) failed. Client is null.", i_Path);
    return nullptr;
}
void Network::DestroyObject(int i_ObjectId) {
    if (auto* manager = Objects("Destroy")) manager->DestroyObject(i_ObjectId);
}
static int IdOf(const NetworkObject* i_Object) {
    return i_Object ? i_Object->networkObjectId() : NetworkObject::INVALID_OBJECT_ID;
}
void Network::DestroyObject(const NetworkObject* i_Object) {
    DestroyObject(IdOf(i_Object));
}
void Network::DestroyObject(const SceneObject* i_Object) {
    DestroyObject(NetworkObject::GetId(i_Object));
}
void Network::FireObjectEvent(int i_ObjectId, uint8_t i_EventId, const NetworkValues& i_Params) {
    if (auto* manager = Objects("FireObjectEvent")) manager->FireObjectEvent(i_ObjectId, i_EventId, i_Params, false);
}
void Network::FireObjectEvent(const NetworkObject* o, uint8_t i_EventId, const NetworkValues& i_Params) {
    FireObjectEvent(IdOf(o), i_EventId, i_Params);
}
void Network::FireObjectEvent(const SceneObject* o, uint8_t i_EventId, const NetworkValues& i_Params) {
    FireObjectEvent(NetworkObject::GetId(o), i_EventId, i_Params);
}
void Network::FireObjectEventForMaster(int i_ObjectId, uint8_t i_EventId, const NetworkValues& i_Params) {
    if (auto* manager = Objects("FireObjectEventForMaster"))
        manager->FireObjectEvent(i_ObjectId, i_EventId, i_Params, true);
}
void Network::FireObjectEventForMaster(const NetworkObject* o, uint8_t i_EventId, const NetworkValues& i_Params) {
    FireObjectEventForMaster(IdOf(o), i_EventId, i_Params);
}
void Network::FireObjectEventForMaster(const SceneObject* o, uint8_t i_EventId, const NetworkValues& i_Params) {
    FireObjectEventForMaster(NetworkObject::GetId(o), i_EventId, i_Params);
}
std::shared_ptr<NetworkObjectManagerSnapshot> Network::CreateNetworkObjectManagerSnapshot() {
    auto* manager = Objects("CreateNetworkObjectManagerSnapshot");
    return manager ? manager->CreateSnapshot() : nullptr;
}
void Network::ApplyNetworkObjectManagerSnapshot(const NetworkObjectManagerSnapshot* i_Snapshot) {
    if (auto* manager = Objects("ApplyNetworkObjectManagerSnapshot")) manager->ApplySnapshot(i_Snapshot);
}

// --- Templates

static NetworkPrefabProvider* Provider(const char* i_Operation) {
    if (!Me().prefabProvider)
        NetworkDebug::LogWarning("[Network] PrefabProvider is NULL. {} will be skipped.", i_Operation);
    return Me().prefabProvider.get();
}
static NetworkPooler* Pooler(const char* i_Operation) {
    if (!Me().pooler) NetworkDebug::LogWarning("[Network] Pooler is NULL. {} will be skipped.", i_Operation);
    return Me().pooler.get();
}
void Network::PreLoadPrefab(const std::string& i_Path) {
    if (auto* provider = Provider("PreLoadPrefab")) provider->PreLoadPrefab(i_Path);
}
void Network::PreLoadPrefabs(const std::vector<std::string>& i_Paths) {
    if (auto* provider = Provider("PreLoadPrefabs"))
        for (const auto& path : i_Paths) provider->PreLoadPrefab(path);
}
void Network::UnLoadPrefab(const std::string& i_Path) {
    if (auto* provider = Provider("UnLoadPrefab")) provider->UnLoadPrefab(i_Path);
}
void Network::UnLoadPrefabs(const std::vector<std::string>& i_Paths) {
    if (auto* provider = Provider("UnLoadPrefabs"))
        for (const auto& path : i_Paths) provider->UnLoadPrefab(path);
}
void Network::UnLoadAllPrefabs() {
    if (auto* provider = Provider("UnLoadAllPrefabs")) provider->UnLoadAllPrefabs();
}
Ref<Template> Network::GetPrefab(const std::string& i_Path) {
    auto* provider = Provider("GetPrefab");
    return provider ? provider->GetPrefab(i_Path) : nullptr;
}
void Network::Pool(const std::string& i_Path, int i_Size) {
    if (auto* pooler = Pooler("Pool")) pooler->Pool(i_Path, i_Size);
}
SceneObject* Network::Spawn(const std::string& i_Path) {
    auto* pooler = Pooler("Spawn");
    return pooler ? pooler->Spawn(i_Path) : nullptr;
}

// --- Events

#define NETWORK_EVENT(name, member)                            \
    decltype(NetworkMachine().member.port()) Network::name() { \
        return Me().member.port();                             \
    }
NETWORK_EVENT(on_Server_ClientConnectedEvent, serverClientConnected)
NETWORK_EVENT(on_Server_ClientReconnectedEvent, serverClientReconnected)
NETWORK_EVENT(on_Server_ClientDisconnectedEvent, serverClientDisconnected)
NETWORK_EVENT(on_Server_ClientMessageReceivedEvent, serverMessageReceived)
NETWORK_EVENT(on_Client_ConnectedEvent, clientConnected)
NETWORK_EVENT(on_Client_DisconnectedEvent, clientDisconnected)
NETWORK_EVENT(on_Client_MessageReceivedEvent, clientMessageReceived)
NETWORK_EVENT(on_Server_ObjectInstantiatedEvent, serverObjectInstantiated)
NETWORK_EVENT(on_Client_ObjectInstantiatedEvent, clientObjectInstantiated)
NETWORK_EVENT(on_Client_MyObjectInstantiatedByServerEvent, myObjectInstantiated)
NETWORK_EVENT(on_Client_NonMineObjectInstantiatedByServerEvent, nonMineObjectInstantiated)
#undef NETWORK_EVENT

void DestroyInOfflineOnlineMode::Visit(Fields& v) {
    v("destroyCondition", m_DestroyCondition);
}
void DestroyInOfflineOnlineMode::OnCreated() {
    if (m_DestroyCondition ==
        (Network::bOfflineMode() ? DestroyCondition::DestroyInOfflineMode : DestroyCondition::DestroyInOnlineMode)) {
        object().SetActive(false); // what stands on it would still begin its work
        Destroy(&object());
    }
}

} // namespace game

template struct engine::Class<game::NetworkSettings>;
template struct engine::Class<game::GameNetworkSettings>;
template struct engine::Class<game::DestroyInOfflineOnlineMode>;
