/*
 * Gives the game one static front to its networking: the functions here look up the current
 * NetworkMachine through Me() and read its state or pass the call to a part registered in it. Init
 * loads the settings and builds the prefab provider and pooler, while the client, server, clock
 * and two managers arrive and leave through Attach and Detach. Switches such as the message queue
 * or clock syncing are stored in the machine first and forwarded to a part if one is there, so
 * they can be set before it exists. A call that needs an absent part mostly logs a warning and
 * returns zero or null instead of failing.
 */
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

// The default machine, made on first use. It is allocated once and not deleted here, and a loop
// reset assigns a fresh NetworkMachine into the same object, so references to it stay valid while
// its contents go back to defaults.
static NetworkMachine& OwnMachine() {
    static NetworkMachine* machine = [] {
        Loop::AtReset([] { OwnMachine() = NetworkMachine(); });
        return new NetworkMachine;
    }();
    return *machine;
}
NetworkMachine* NetworkMachine::s_Current = nullptr;
// While s_Current is set it wins over the default machine. The static functions in this file
// follow it, so whoever switches machines must do so before calling them.
NetworkMachine& NetworkMachine::Current() {
    return s_Current ? *s_Current : OwnMachine();
}

static NetworkMachine& Me() {
    return NetworkMachine::Current();
}

// Seconds passed on the server clock since the timestamp, limited to one week (604800 s) either
// way. With a server time of 100 and a timestamp of 97.5 the result is 2.5; a timestamp still in
// the future gives a negative number.
float Network::GetTimeFrom(float i_Timestamp) {
    constexpr float c_Week = 7 * 86400;
    return Clamp(serverTime() - i_Timestamp, -c_Week, c_Week);
}

void NetworkDebug::DoLog(LogType i_Type, const std::string& i_Text) {
    // A message is dropped when its type's number is above the level, so a higher level lets more
    // types through.
    if (Me().bDbgDisableLog || Me().dbgLogLevel < int(i_Type)) return;
    engine::Log::Write(i_Type, fmt::format("[Network][F: {}] => {}", Clock::frame, i_Text.empty() ? "()" : i_Text));
}

// --- Settings, roles and switches

void NetworkSettings::Visit(Fields& v) {
    // The strings are the names the fields are visited under. They are separate from the member
    // names, so a member can be renamed without touching its string.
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

// Runs once per machine; later calls return at the flag. It counts as done even when the settings
// are not found, so loading is not tried again, and the provider and pooler then stay unset.
void Network::Init() {
    NetworkMachine& me = Me();
    if (me.bInit) return;
    constexpr const char* path = "Network/ClientNetworkSettings";
    me.settings = Assets::Load<NetworkSettings>(path);
    if (!me.settings) {
        // Without settings, logging is forced on and the level raised first, because the warning
        // below passes through the same filter in DoLog.
        me.bDbgDisableLog = false;
        me.dbgLogLevel = int(LogType::Exception);
        NetworkDebug::LogWarning(
            "[Network] Cannot find settings at resource path '{}'. Something may not work properly.", path);
    } else {
        // Going through the setters keeps their rules: a stored interval of 3 ms, for instance,
        // becomes 10. They log before the loaded log settings take effect further down, so their
        // messages are still filtered by the machine's earlier values.
        SetOfflineMode(me.settings->m_bStartInOfflineMode);
        SetStateUpdateSendIntervalInMs(me.settings->m_ObjectsStateUpdateSendIntervalInMs);
        // The settings may leave the provider type empty; the Resources implementation is then
        // used.
        const ClassInfo* type = me.settings->m_PrefabProviderImplType.type();
        me.prefabProvider =
            std::make_shared<NetworkPrefabProvider>(type ? type : &ClassOf<ResourcesNetworkPrefabProviderImpl>());
        // The pooler is handed the provider just made, so the provider must come first.
        me.pooler = std::make_shared<NetworkPooler>(me.prefabProvider);
        me.bDbgDisableLog = me.settings->m_bDbgDisableLog;
        me.dbgLogLevel = me.settings->m_DbgLogLevel;
    }
    NetworkDebug::Log("[Network] Setup (offline mode = {}).", me.bOfflineMode ? "True" : "False");
    me.bInit = true;
}
void GameNetwork::Init() {
    NetworkMachine& me = Me();
    // The flag is set before loading, so a missing asset is reported once and the machine keeps
    // the values it already had.
    if (std::exchange(me.bGameInit, true)) return;
    constexpr const char* path = "Network/ClientGameNetworkSettings";
    if (auto settings = Assets::Load<GameNetworkSettings>(path)) {
        me.rollbackWindow = settings->m_RollbackWindow;
        me.bClientSimulateEverything = settings->m_bClientSimulateEverything;
    } else
        NetworkDebug::LogWarning(
            "[GameNetwork] Cannot find settings at resource path '{}'. Something may not work properly.", path);
}
// Zero until GameNetwork::Init has run and whenever the machine is offline, whatever the settings
// say. The window is checked at each call, so switching the offline mode takes effect at once.
int GameNetwork::rollbackWindow() {
    return Me().bGameInit && !Me().bOfflineMode ? Me().rollbackWindow : 0;
}
bool GameNetwork::bClientSimulateEverything() {
    return Me().bGameInit && Me().bClientSimulateEverything;
}

// The two roles are independent flags, so a machine may hold both or neither.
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
// Offline play counts as master too, so code that asks this rather than bIsServer also works
// without a server.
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
    // Setting the value it already has does nothing, so the client is not told twice and the clock
    // is not made to ask again.
    if (std::exchange(Me().bMessageReceivedQueueRunning, i_bRunning) == i_bRunning) return;
    if (Me().client) Me().client->SetMessageReceivedQueueRunning(i_bRunning);
    // Only resuming makes the clock ask anew; pausing leaves it alone.
    if (Me().clock && i_bRunning) Me().clock->AskAnew();
    NetworkDebug::Log("Message received queue running: {}", i_bRunning ? "True" : "False");
}
int Network::stateUpdateSendIntervalInMs() {
    return Me().stateUpdateSendIntervalInMs;
}
// Values below 10 ms are raised to 10 with a warning: 3 becomes 10, while 50 is kept.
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
    // The new value is stored even when no object manager is registered; Begin hands it over when
    // one comes.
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
int Network::clientId() {
    return client() ? client()->clientId() : INVALID_CLIENT_ID;
}
bool Network::bIsConnected() {
    return client() && client()->bIsConnected();
}
// The latency is scaled by 0.001 and kept from going below zero, so a latency of 80 gives 0.08. A
// master or an unconnected machine gets 0, and the connection test also ensures that client() is
// not null in the last branch.
float Network::ping() {
    return bIsMaster() || !bIsConnected() ? 0 : std::max(0.f, float(client()->latency()) * 0.001f);
}
bool Network::bCleanupDynamicObjectsOnDisconnect() {
    return Me().settings && Me().settings->m_bCleanupDynamicObjectsOnDisconnect;
}
WildObjectsLogic Network::wildObjectsLogic() {
    return Me().settings ? Me().settings->m_WildObjectsLogic : WildObjectsLogic::None;
}
// The path must match an entry of the list exactly, and with no settings loaded nothing is
// allowed.
bool Network::MayClientInstantiate(const std::string& i_Path) {
    if (!Me().settings) return false;
    const auto& allowed = Me().settings->m_ClientPrefabs;
    return std::find(allowed.begin(), allowed.end(), i_Path) != allowed.end();
}

// --- The components that do the work

namespace {

template <class Part>
struct Slot {
    // A reference to the machine's own field, so assigning through a Slot changes what is
    // registered.
    Ref<Part>& part;
    const char *name, *otherwise; // in the log; the second where another one is registered
};
// The overloads are picked by pointer type alone and never look at the pointer, which lets Need
// pass a typed null.
Slot<NetworkCommandManager> SlotOf(NetworkCommandManager*) {
    return {Me().commandManager, "NetworkCommandManager", "NetworkCommandManager"};
}
Slot<NetworkObjectManager> SlotOf(NetworkObjectManager*) {
    return {Me().objectManager, "NetworkObjectManager", "NetworkObjectManager"};
}
Slot<NetworkClock> SlotOf(NetworkClock*) {
    return {Me().clock, "NetworkClock", "NetworkClock"};
}
Slot<NetworkClient> SlotOf(NetworkClient*) {
    return {Me().client, "NetworkClient", "client"};
}
Slot<NetworkServer> SlotOf(NetworkServer*) {
    return {Me().server, "NetworkServer", "server"};
}

// A part that comes takes over the switches, which outlive it.
template <class Part>
void Begin(Part& io_Part) {
    // The tests are made at compile time, so each part needs to have only the setter meant for it.
    // Command managers and servers have no switch to take over.
    if constexpr (std::is_same_v<Part, NetworkObjectManager>)
        io_Part.SetStateUpdateLogic(Me().bStateUpdateLogicRunning);
    if constexpr (std::is_same_v<Part, NetworkClock>) io_Part.SetSyncingClock(Me().bClockSyncingRunning);
    if constexpr (std::is_same_v<Part, NetworkClient>)
        io_Part.SetMessageReceivedQueueRunning(Me().bMessageReceivedQueueRunning);
}
template <class Part>
void End(Part& io_Part) {
    // Only the leaving manager is stopped. The machine's own switch keeps its value, so the next
    // manager starts with the setting that was in force.
    if constexpr (std::is_same_v<Part, NetworkObjectManager>) io_Part.SetStateUpdateLogic(false);
    if constexpr (std::is_same_v<Part, NetworkClock>) Network::StopSyncingClock();
}

// The part that is needed for an operation, or none and a warning.
template <class Part>
Part* Need(const char* i_Operation) {
    const auto slot = SlotOf(static_cast<Part*>(nullptr));
    if (!slot.part) NetworkDebug::LogWarning("[Network] {} is NULL. {} will be skipped.", slot.name, i_Operation);
    return slot.part.get();
}

} // namespace

// Registers a part if its slot is empty. The first one stays: a null, the same part again or a
// second one is refused with a warning and false, so replacing a part means calling Detach first.
template <class Part>
bool Network::Attach(Part* i_Part) {
    auto [slot, name, otherwise] = SlotOf(i_Part);
    auto refuse = [](const std::string& i_Why) {
        NetworkDebug::LogWarning("[Network] {}", i_Why);
        return false;
    };
    if (!i_Part) return refuse(fmt::format("Trying to register NULL {}.", name));
    if (slot == i_Part)
        return refuse(fmt::format("{0} is already registered as {1}. Cannot register it again.", i_Part->name(), name));
    if (slot)
        return refuse(
            fmt::format("{} is already registered as {}. Cannot register {}.", slot->name(), name, i_Part->name()));
    // The slot is filled before Begin, so the part is already the registered one when it receives
    // its switches.
    slot = i_Part;
    Begin(*i_Part);
    return true;
}
// Clears the slot only when the caller passes the very part that sits in it. A late call from a
// part that has already been replaced therefore cannot remove its successor.
template <class Part>
bool Network::Detach(Part* i_Part) {
    auto [slot, name, otherwise] = SlotOf(i_Part);
    auto refuse = [](const std::string& i_Why) {
        NetworkDebug::LogWarning("[Network] {}", i_Why);
        return false;
    };
    if (!i_Part) return refuse(fmt::format("Trying to unregister NULL {}.", name));
    if (!slot)
        return refuse(fmt::format("There is no {} registered. Impossible to unregister {}.", name, i_Part->name()));
    if (slot != i_Part)
        return refuse(fmt::format("{} is not the registered {} ({}). Unregister skipped.", i_Part->name(), otherwise,
                                  slot->name()));
    // End comes before the slot is cleared, so the part is still registered while it is being
    // stopped.
    End(*i_Part);
    slot = nullptr;
    return true;
}
// Attach and Detach are templates defined in this source file, so other files can link only to the
// versions instantiated here. A new kind of part needs a SlotOf overload and a line in this list.
#define NETWORK_PART(Part)                \
    template bool Network::Attach(Part*); \
    template bool Network::Detach(Part*);
NETWORK_PART(NetworkCommandManager)
NETWORK_PART(NetworkObjectManager)
NETWORK_PART(NetworkClock)
NETWORK_PART(NetworkClient)
NETWORK_PART(NetworkServer)
#undef NETWORK_PART

// --- Time

double NetworkMachine::now() const {
    // A machine driven by hand reads the engine's unscaled time; otherwise the real-time clock is
    // read at the moment of the call.
    return bByHand ? Clock::unscaledTime : Clock::realtime();
}
float Network::localTime() {
    // The start is subtracted in double and the result narrowed to float last, which keeps
    // fractions that a large clock value would lose in a float. With now at 1000.5, a start of
    // 1000 and 0.25 ahead, the local time is 0.75.
    return float(Me().now() - Me().clockBegan + Me().clockAhead);
}
// Returns null after a warning when no clock is registered, and the callers then answer 0. That 0
// looks like a real measurement, so use bClockSynced, which stays silent without a clock, to tell
// them apart.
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

void Network::SendCommand(NetworkCommandPtr i_Command, bool i_bExecuteLocally) {
    if (auto* manager = Need<NetworkCommandManager>("SendCommand()"))
        manager->SendCommand(i_Command, i_bExecuteLocally);
}
void Network::SendCommandTo(NetworkClientId i_Client, NetworkCommandPtr i_Command, bool i_bExecuteLocally) {
    if (auto* manager = Need<NetworkCommandManager>("SendCommand()"))
        manager->SendCommandTo(i_Client.value, i_Command, i_bExecuteLocally);
}
// Delivers a command to four lists in a fixed order: receivers of any command, receivers of this
// id, then callbacks of any command and callbacks of this id. For id 7, a receiver subscribed to 7
// thus runs before a callback subscribed to ANY_COMMAND.
void Network::RunCommand(const NetworkCommandPtr& i_Command, int i_SourceHostId, bool i_bIsLaunchedLocally) {
    if (!i_Command) return NetworkDebug::LogWarning("[Network] RunCommand called with a NULL network command.");
    NetworkMachine& me = Me();
    const int id = i_Command->commandId();
    for (auto* event : {&me.commandReceivers[ANY_COMMAND], &me.commandReceivers[id], &me.commandCallbacks[ANY_COMMAND],
                        &me.commandCallbacks[id]})
        event->RaiseGuarded([](const std::exception& error) { Log::Exception(error, "network command"); }, i_Command,
                            i_SourceHostId, i_bIsLaunchedLocally);
}
NetworkCommandListener::NetworkCommandListener(INetworkCommandReceiver* i_Receiver) : bIsReceiver(true) {
    // A null receiver leaves the callback empty, and both subscribing and unsubscribing then do
    // nothing.
    if (i_Receiver) callback = {i_Receiver, &INetworkCommandReceiver::ExecuteNetworkCommand};
}
// Receivers and plain callbacks live in separate lists. To unsubscribe, pass the same kind of
// listener and the same command id as when subscribing, or the wrong list is searched.
static auto& PortFor(const NetworkCommandListener& i_Listener, int i_CommandId) {
    auto& lists = i_Listener.bIsReceiver ? Me().commandReceivers : Me().commandCallbacks;
    return lists[i_CommandId].port();
}
void Network::SubscribeForCommand(const NetworkCommandListener& i_Listener, int i_CommandId) {
    if (i_Listener.callback) PortFor(i_Listener, i_CommandId).Subscribe(i_Listener.callback);
}
void Network::UnsubscribeFromCommand(const NetworkCommandListener& i_Listener, int i_CommandId) {
    if (i_Listener.callback) PortFor(i_Listener, i_CommandId).Unsubscribe(i_Listener.callback);
}

// --- Objects

NetworkObjectId::NetworkObjectId(const NetworkObject* i_Object)
    : value(i_Object ? i_Object->networkObjectId() : NetworkObject::INVALID_OBJECT_ID) {}
NetworkObjectId::NetworkObjectId(const SceneObject* i_Object) : value(NetworkObject::GetId(i_Object)) {}
NetworkClientId::NetworkClientId(const NetworkServerClient* i_Client)
    : value(i_Client ? i_Client->clientId() : Network::INVALID_CLIENT_ID) {}

SceneObject* Network::InstantiateObjectWithTag(const std::string& i_Tag, const std::string& i_Path,
                                               const Vector3& i_Position, const Quaternion& i_Rotation,
                                               const NetworkValues& i_Params) {
    // Callers must expect null here: it is returned after a warning when no object manager is
    // registered.
    auto* manager = Need<NetworkObjectManager>("Instantiate");
    return manager ? manager->InstantiateObjectWithTag(i_Tag, i_Path, i_Position, i_Rotation, i_Params) : nullptr;
}
SceneObject* Network::InstantiateObjectFor(NetworkClientId i_Client, const std::string& i_Tag,
                                           const std::string& i_Path, const Vector3& i_Position,
                                           const Quaternion& i_Rotation, const NetworkValues& i_Params) {
    auto* manager = Need<NetworkObjectManager>("InstantiateFor");
    return manager ? manager->InstantiateObjectFor(i_Client.value, i_Tag, i_Path, i_Position, i_Rotation, i_Params)
                   : nullptr;
}
void Network::DestroyObject(NetworkObjectId i_Object) {
    if (auto* manager = Need<NetworkObjectManager>("Destroy")) manager->DestroyObject(i_Object.value);
}
void Network::FireObjectEvent(NetworkObjectId i_Object, uint8_t i_EventId, const NetworkValues& i_Params) {
    if (auto* manager = Need<NetworkObjectManager>("FireObjectEvent"))
        manager->FireObjectEvent(i_Object.value, i_EventId, i_Params, false);
}
// Differs from FireObjectEvent only in the last argument, which tells the manager to address the
// master.
void Network::FireObjectEventForMaster(NetworkObjectId i_Object, uint8_t i_EventId, const NetworkValues& i_Params) {
    if (auto* manager = Need<NetworkObjectManager>("FireObjectEventForMaster"))
        manager->FireObjectEvent(i_Object.value, i_EventId, i_Params, true);
}
std::shared_ptr<NetworkObjectManagerSnapshot> Network::CreateNetworkObjectManagerSnapshot() {
    auto* manager = Need<NetworkObjectManager>("CreateNetworkObjectManagerSnapshot");
    return manager ? manager->CreateSnapshot() : nullptr;
}
void Network::ApplyNetworkObjectManagerSnapshot(const NetworkObjectManagerSnapshot* i_Snapshot) {
    if (auto* manager = Need<NetworkObjectManager>("ApplyNetworkObjectManagerSnapshot"))
        manager->ApplySnapshot(i_Snapshot);
}

// Init creates the pooler only when the settings load. Before that, or without them, Pool does
// nothing and Spawn returns null, each with a warning.
static NetworkPooler* Pooler(const char* i_Operation) {
    if (!Me().pooler) NetworkDebug::LogWarning("[Network] Pooler is NULL. {} will be skipped.", i_Operation);
    return Me().pooler.get();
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
// Each accessor returns the event's port, which is what listeners subscribe through, and not the
// event itself. The port belongs to the machine that is current at the time of the call.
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
    // The current mode selects which condition leads to destruction: offline, an object marked
    // DestroyInOfflineMode goes and one marked DestroyInOnlineMode stays. The mode is read once at
    // creation, so it must be settled by then; a later switch does not bring this check back.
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
