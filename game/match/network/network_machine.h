// NetworkMachine holds everything that a process has one of in the match's network. The program has one machine and
// never hears of it; a test has several, a server and its clients side by side, and takes turns between them:
//
//   NetworkMachine server{.bIsServer = true, .bIsClient = false, .bByHand = true}, client{.bByHand = true};
//   TestWorld world;
//   { NetworkMachine::Turn turn(server); SceneObject::Make("Server")->AddComponent<NetworkServer>(); }
//
// Components of the network remember whose they are, so the frames of the one world serve all machines.
#pragma once

#include "engine/text/log.h"
#include "engine/udp/udp.h"
#include "game/match/network/network.h"

#include <map>
#include <unordered_map>

namespace game {

struct NetworkMachine {
    bool bIsServer = false, bIsClient = true;
    bool bByHand = false; // the time of the line is the world's: frames move it, nobody waits
    LineQuality line{};   // what its client connects through; perfect: as the environment says
    // Games and match servers are renewed at different times, so a game says what it understands. 2: who comes late is
    // brought up to date among the events of the match, and misses none. 1, which the first games do not say: that is a
    // command, and they may miss what happens meanwhile.
    uint8_t protocol = 2;
    // The clock of a match begins with the match. Times travel as floats, and those of a server that has waited for weeks
    // would be told in steps of a quarter second. What only this machine compares goes by now().
    double clockBegan = 0;
    float clockAhead = 0; // what its clock shows at its beginning, in seconds
    double now() const;
    void BeginClock() { clockBegan = now(); }
    // An honest client sends some ten messages a second, of 2 kB together.
    UdpLimits limits{.messages = 100, .bytes = 32 << 10, .longestMessage = 16 << 10};
    bool bOfflineMode = false;

    bool bInit = false, bGameInit = false;
    bool bMessageReceivedQueueRunning = true, bStateUpdateLogicRunning = false, bClockSyncingRunning = false;
    int stateUpdateSendIntervalInMs = 100;
    bool bDbgDisableLog = false;
    int dbgLogLevel = int(LogType::Info);
    Ref<NetworkSettings> settings;
    int rollbackWindow = 8;
    bool bClientSimulateEverything = false;
    std::shared_ptr<NetworkPrefabProvider> prefabProvider;
    std::shared_ptr<NetworkPooler> pooler;

    Ref<NetworkCommandManager> commandManager;
    Ref<NetworkObjectManager> objectManager;
    Ref<NetworkClock> clock;
    Ref<NetworkClient> client;
    Ref<NetworkServer> server;

    using CommandEvent = Event<const NetworkCommandPtr&, int, bool>;
    std::map<int, CommandEvent> commandReceivers, commandCallbacks; // by command; those of all under ANY_COMMAND

    Event<NetworkServer&, NetworkServerClient&> serverClientConnected, serverClientReconnected,
        serverClientDisconnected;
    Event<NetworkServer&, NetworkServerMessageReceivedArgs&> serverMessageReceived;
    Event<NetworkClient&, bool> clientConnected;
    Event<NetworkClient&, const DisconnectInfo&> clientDisconnected;
    Event<NetworkClient&, NetworkClientMessageReceivedArgs&> clientMessageReceived;
    Event<const std::string&, SceneObject&> serverObjectInstantiated, clientObjectInstantiated, myObjectInstantiated,
        nonMineObjectInstantiated;

    std::unordered_map<int, Ref<NetworkObject>> objects; // live ones, by id
    std::vector<Ref<NetworkObject>> objectList;          // the same in order of registration

    static NetworkMachine& Current();
    class Turn {
    public:
        explicit Turn(NetworkMachine& i_Machine) : m_Before(std::exchange(s_Current, &i_Machine)) {}
        ~Turn() { s_Current = m_Before; }
        Turn(const Turn&) = delete;

    private:
        NetworkMachine* m_Before;
    };

private:
    static NetworkMachine* s_Current;
};

namespace NetworkDebug {

void DoLog(LogType i_Type, const std::string& i_Text);
template <class... A>
void Log(fmt::format_string<A...> i_Format, A&&... args) {
    DoLog(LogType::Info, fmt::format(i_Format, std::forward<A>(args)...));
}
template <class... A>
void LogWarning(fmt::format_string<A...> i_Format, A&&... args) {
    DoLog(LogType::Warning, fmt::format(i_Format, std::forward<A>(args)...));
}
template <class... A>
void LogError(fmt::format_string<A...> i_Format, A&&... args) {
    DoLog(LogType::Error, fmt::format(i_Format, std::forward<A>(args)...));
}

} // namespace NetworkDebug

} // namespace game
