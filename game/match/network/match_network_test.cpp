// A server and its clients in one world, each with its own machine, on a line that tests make as bad as they like.
// Frames move all their clocks.
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "engine/udp/wire_values.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_clock.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_prefabs.h"
#include "game/match/network/network_server.h"
#include "game/match/session/client_admission.h"
#include "game/records/spawn_data.h"

#include <gtest/gtest.h>

namespace game {

using Event = NetworkObjectEventId;
using enum NC_ClientAccept::RejectionReason;

namespace {

// An aircraft as far as the network is concerned: a place that its pilot sends, a health that the server decides.
class PlaneOnWire : public Component, public INetworkAwake, public INetworkObjectEventReceiver, public IResyncable {
public:
    int health = 100;
    std::string spawnedAs;
    std::vector<std::pair<int, int>> events; // number and sender
    std::vector<int32_t> heard;              // what they said, also before this player came
    void NetworkAwake(const NetworkValues& i_Params) override {
        // The first parameter is the spawn data that Plane() passes; objects made without
        // parameters keep an empty name.
        if (!i_Params.empty()) spawnedAs = i_Params[0].Get<std::shared_ptr<AircraftSpawnData>>()->aircraftId;
    }
    void OnNetworkObjectEvent(const NetworkObjectEvent& i_Event) override {
        // The sender is the client's id, or -1 for the server.
        events.emplace_back(i_Event.id, i_Event.sender);
        if (!i_Event.params.empty()) heard.push_back(i_Event.Get<int32_t>(0));
    }
    // Must list the same values in the same order as ApplyState. What is in here is how a late
    // player learns of events fired before it came.
    void Extract(ResyncableDataWriter& w) override { w(int32_t(health), heard); }
    void ApplyState(float, ResyncableDataReader& r) override { r(health, heard); }

protected:
    void OnEnabled() override { GetComponent<NetworkObject>()->RegisterOnEvents(this); }
};
template <bool Owner>
class StateOnWire : public NetworkObserverComponent {
public:
    int32_t value = 0;
    // PilotState gives its value when it is written for the owner, ServerState when it is not. In
    // the wrong role they send -1, which the tests would notice.
    void OnStateSerialize(float, bool i_bOwner, NetDataWriter& w) override { w(i_bOwner == Owner ? value : -1); }
    std::vector<float> times; // of what arrived
    void OnStateDeserialize(float, float i_Time, bool, NetDataReader& r) override {
        r(value);
        // PlayAfter looks at these to see how evenly states were stamped.
        times.push_back(i_Time);
    }
};
using PilotState = StateOnWire<true>;
using ServerState = StateOnWire<false>;

// Two paths lead to the same template. The second lets a test ask for a prefab that exists but is
// not on the list of those a client may make.
struct TestPrefabs : INetworkPrefabProviderImpl {
    Ref<Template> plane;
    Ref<Template> GetPrefab(const std::string& i_Path) override {
        return i_Path == "plane" || i_Path == "other" ? plane : nullptr;
    }
};

// Machines share one process, so whatever a test does for one of them goes through Do.
struct Side { // one machine
    NetworkMachine machine;
    std::unique_ptr<NetworkSettings> settings = std::make_unique<NetworkSettings>();
    Ref<SceneObject> object;
    std::string told; // answers to authentication
    std::vector<std::shared_ptr<NC_FullSync>> syncs;
    bool bLoads = false; // it has a map to load before it can rebuild the match
    struct Listener : Tracked {
    } life;

    NetworkClient& client() { return *machine.client; }
    NetworkServer& server() { return *machine.server; }
    template <class F>
    auto Do(F i_Call) {
        // The machine is the current one while this guard lives, and calls to Network inside
        // i_Call act on it.
        NetworkMachine::Turn turn(machine);
        return i_Call();
    }
    // Null as long as this side does not have the object, which is what tests wait on.
    PlaneOnWire* plane(int i_Id) {
        return Do([&] { return NetworkObject::FindType<PlaneOnWire>(i_Id); });
    }
    template <class T>
    T* part(int i_Id) {
        return Do([&] { return NetworkObject::FindType<T>(i_Id); });
    }
    // Takes no turn itself, so it belongs inside Do or a callback of this side. At least one sync
    // must have come.
    void Rebuild() { RecreateNetworkObjects(syncs.back()->m_Timestamp, syncs.back()->GetSnapshots()); }
    int count() {
        return Do([] { return NetworkObject::networkObjectCount(); });
    }
};

struct Match {
    // A deque, because tests keep references to sides while more are added; a vector would move
    // them.
    std::deque<Side> sides; // the server is the first
    // Declared after the sides and therefore destroyed before them.
    TestWorld world;
    std::unique_ptr<Template> plane;
    ClientAdmission* admission = nullptr;

    explicit Match(UdpLimits i_Limits = NetworkMachine().limits) {
        auto* root = World::Get().Make("Plane", nullptr, true);
        plane = std::make_unique<Template>(*root);
        auto* object = root->AddComponent<NetworkObject>();
        root->AddComponent<PlaneOnWire>();
        root->AddComponent<TeamComponent>();
        object->ownerState().observers = {root->AddComponent<PilotState>()};
        object->masterState() = {NetworkObjectStateSync::Unreliable, {root->AddComponent<ServerState>()}};
        Side& server = Add(true, {});
        // Set before StartServer below, so that the server starts with them.
        server.machine.limits = i_Limits;
        server.Do([&] {
            // Port 0 lets the system pick a free one. Connect asks the server which it became.
            server.object->AddComponent<NetworkServer>()->StartServer(0);
            admission = server.object->AddComponent<ClientAdmission>();
        });
        admission->generateFullSync = [this] {
            auto sync = std::make_shared<NC_FullSync>();
            sync->m_Timestamp = Network::serverTime();
            for (const auto& o : sides[0].machine.objectList)
                if (!o->object().IsBeingDestroyed()) sync->m_CustomGameSnapshots.push_back(o->CreateSnapshot());
            return sync;
        };
    }
    ~Match() { Loop::ResetForTests(); } // while the machines are there

    Side& Add(bool i_bServer, LineQuality i_Line) {
        Side& side = sides.emplace_back();
        NetworkMachine& m = side.machine;
        m.bIsServer = i_bServer;
        m.bIsClient = !i_bServer;
        m.bByHand = true;
        m.line = i_Line;
        // The size already includes this side: the server's clock is 10 ahead, the first client's
        // 20, the next one's 30. No two sides agree, so a time that was not converted stands out.
        m.clockAhead = float(sides.size() * 10);
        m.bInit = m.bGameInit = m.bStateUpdateLogicRunning = m.bClockSyncingRunning = true;
        // The machine keeps a pointer, so a test can change the settings while the match runs.
        m.settings = side.settings.get();
        auto prefabs = std::make_unique<TestPrefabs>();
        prefabs->plane = plane.get();
        m.prefabProvider = std::make_shared<NetworkPrefabProvider>(std::move(prefabs));
        m.pooler = std::make_shared<NetworkPooler>(m.prefabProvider);
        side.Do([&] {
            side.object = SceneObject::Make(i_bServer ? "Server" : "Client");
            side.object->AddComponent<NetworkClock>();
            side.object->AddComponent<NetworkCommandManager>();
            side.object->AddComponent<NetworkObjectManager>();
        });
        return side;
    }
    // Subscribes before there is a connection, so no answer and no sync can be missed.
    Side& Client(LineQuality i_Line = {}) {
        Side& side = Add(false, i_Line);
        side.Do([&] {
            side.object->AddComponent<NetworkClient>();
            Network::SubscribeForCommand(
                NetworkCommandCallback(&side.life,
                                       [&side](const NetworkCommandPtr& c, int, bool) {
                                           auto& accept = dynamic_cast<NC_ClientAccept&>(*c);
                                           // Answers are strung together in the order they came: a
                                           // player admitted and then recognized has "in again ".
                                           side.told += accept.m_bAccepted
                                                            ? accept.m_bWasAlreadyAccepted ? "again " : "in "
                                                            : NameOf(accept.m_RejectionReason) + " ";
                                       }),
                NetworkCommandId::CLIENT_ACCEPT);
            Network::SubscribeForCommand(
                NetworkCommandCallback(&side.life,
                                       [&side](const NetworkCommandPtr& c, int, bool) {
                                           side.syncs.push_back(std::dynamic_pointer_cast<NC_FullSync>(c));
                                           // A side that loads stops its queue, so what follows
                                           // the sync waits until the test has rebuilt the match
                                           // and lets the queue run again. Other sides rebuild at
                                           // once.
                                           side.bLoads ? Network::SetMessageReceivedQueueRunning(false)
                                                       : side.Rebuild();
                                       }),
                NetworkCommandId::FULL_SYNC);
        });
        return side;
    }
    void Connect(Side& i_Side) {
        i_Side.client().SetPort(sides[0].server().serverPort());
        i_Side.client().Connect();
        // The id turns 0 or higher once the server has given one. At this point the player is
        // connected but not yet admitted.
        Until([&] { return i_Side.client().clientId() >= 0; });
    }
    void Auth(Side& i_Side, const std::string& i_Player, const std::string& i_Session) {
        auto auth = std::make_shared<NC_Auth>();
        auth->m_PlayerId = i_Player;
        auth->m_Authorization = i_Session;
        size_t before = i_Side.told.size();
        i_Side.Do([&] { Network::SendCommand(auth); });
        // Waits for an answer of either kind, as a refusal makes the text longer too.
        Until([&] { return i_Side.told.size() > before; });
    }
    Side& Player(const std::string& i_Name, LineQuality i_Line = {}) {
        Side& side = Client(i_Line);
        Connect(side);
        // The session follows from the name, so a second call with the same name is the same
        // player coming back.
        Auth(side, i_Name, "session of " + i_Name);
        return side;
    }
    template <class F>
    void Until(F i_Is) {
        // Gives up after 1000 frames and notes a failure, but the test goes on. The condition is
        // asked once more at the end, so it should change nothing.
        for (int i = 0; i < 1000 && !i_Is(); ++i) world.Run();
        EXPECT_TRUE(i_Is());
    }
    // Made by the server on behalf of a client, and returns the id that both know it by.
    int Plane(int i_ClientId) {
        return sides[0].Do([&] {
            auto data = std::make_shared<AircraftSpawnData>();
            data->aircraftId = "fumk2";
            return NetworkObject::GetId(
                Network::InstantiateObjectFor(i_ClientId, "aircraft", "plane", {1, 2, 3}, {}, {data}));
        });
    }
};

} // namespace

TEST(MatchNetwork, PlayersFarAwaySeeTheSameWorld) {
    LogCapture silent;
    Match match;
    auto bad = LineQuality::FromText("loss 0.05 delay 75 jitter 10");
    Side &server = match.sides[0], &a = match.Player("a", bad), &b = match.Player("b", bad);
    // Times can be compared only after both clients have worked out the server's.
    match.Until([&] { return a.machine.clock->bClockSynced() && b.machine.clock->bClockSynced(); });
    auto time = [](Side& i_Side) { return i_Side.Do([] { return Network::serverTime(); }); };
    EXPECT_NEAR(time(a), time(server), 0.1);
    // This client's clock was started 20 ahead and the server's 10, so about 10 lie between them.
    EXPECT_GT(a.Do([] { return Network::serverTimeOffset(); }), 9);

    int plane = match.Plane(0);
    EXPECT_EQ(plane, 1851) << "of the server's share of client 0's ids";
    match.Until([&] { return a.plane(plane) && b.plane(plane); });
    EXPECT_EQ(a.plane(plane)->spawnedAs, "fumk2");
    // The server made the object, yet it belongs to client 0, for whom it was made.
    a.Do([&] { EXPECT_TRUE(NetworkObject::Find(plane)->bIsMine()); });
    b.Do([&] { EXPECT_FALSE(NetworkObject::Find(plane)->bIsMine()); });

    // One value for each direction: the pilot's has to reach the server, the server's has to reach
    // both clients.
    a.part<PilotState>(plane)->value = 7;
    server.part<ServerState>(plane)->value = 9;
    match.Until([&] {
        return server.part<PilotState>(plane)->value == 7 && a.part<ServerState>(plane)->value == 9 &&
               b.part<ServerState>(plane)->value == 9;
    });

    // Goes to the server alone. That is why the client's own list below holds just the server's
    // event and not its request.
    a.Do([&] { NetworkObject::Find(plane)->FireEventForMaster(Event::MACHINE_GUNS_REQUEST_START_FIRE); });
    match.Until([&] { return !server.plane(plane)->events.empty(); });
    server.Do([&] { NetworkObject::Find(plane)->FireEvent(Event::MACHINE_GUNS_START_FIRE, {1.5f}); });
    match.Until([&] { return !a.plane(plane)->events.empty() && !b.plane(plane)->events.empty(); });
    using Events = std::vector<std::pair<int, int>>;
    EXPECT_EQ(server.plane(plane)->events,
              (Events{{Event::MACHINE_GUNS_REQUEST_START_FIRE, 0}, {Event::MACHINE_GUNS_START_FIRE, -1}}));
    EXPECT_EQ(a.plane(plane)->events, (Events{{Event::MACHINE_GUNS_START_FIRE, -1}}));

    // One comes late, and one comes back as who it was.
    server.plane(plane)->health = 40;
    // From this phase on a newcomer is sent the state of the running match.
    match.admission->SetPhase(ClientAdmission::Phase::Match);
    Side& late = match.Player("late", bad);
    match.Until([&] { return !late.syncs.empty(); });
    ASSERT_TRUE(late.plane(plane));
    // The 40 was set in the server's memory and sent by no event or state, so it can have come
    // only with the full sync.
    EXPECT_EQ(late.plane(plane)->health, 40);
    EXPECT_EQ(late.plane(plane)->spawnedAs, "fumk2");

    server.settings->m_WildObjectsLogic = WildObjectsLogic::None; // its aircraft waits for it
    a.client().Disconnect();
    match.Until([&] { return a.count() == 0; });
    match.Connect(a);
    // Ids 0, 1 and 2 are taken by the three players, so the new connection is 3 at first.
    // Authentication then gives it back its old 0.
    EXPECT_EQ(a.client().clientId(), 3);
    match.Auth(a, "a", "session of a");
    EXPECT_EQ(a.told, "in again ");
    EXPECT_EQ(a.client().clientId(), 0);
    match.Until([&] { return a.plane(plane) != nullptr; });
    a.Do([&] { EXPECT_TRUE(NetworkObject::Find(plane)->bIsMine()); });

    server.Do([&] { Network::DestroyObject(plane); });
    // The sum is 0 only when the object is gone from the server and all three clients.
    match.Until([&] { return a.count() + b.count() + late.count() + server.count() == 0; });
}

TEST(MatchNetwork, WhoComesLateHearsEverythingOnce) {
    LogCapture log;
    Match match;
    Side& server = match.sides[0];
    match.admission->SetPhase(ClientAdmission::Phase::Match);
    const int plane = match.Plane(0);
    std::vector<int32_t> said;
    std::vector<int> others; // they come and go all the time
    auto frame = [&] {
        server.Do([&] {
            // The numbers run 0, 1, 2 and so on, so a lost, repeated or misplaced event shows when
            // the lists are compared.
            said.push_back(int32_t(said.size()));
            NetworkObject::Find(plane)->FireEvent(Event::MACHINE_GUNS_START_FIRE, {said.back()});
            others.push_back(NetworkObject::GetId(Network::InstantiateObject("plane", {}, {})));
            // From the sixth on, the fifth from the end goes: with six there, index 1. So objects
            // appear and vanish while somebody joins.
            if (others.size() > 5) Network::DestroyObject(others[others.size() - 5]);
        });
        match.world.Run();
    };
    for (int i = 0; i < 12; ++i) {
        // Players 0, 3, 6 and 9 have a line without loss, the others lose some of their packets.
        const bool bLossy = i % 3 != 0;
        Side& late = match.Client(LineQuality::FromText(bLossy ? "loss 0.04 delay 40 jitter 20" : "delay 40"));
        late.bLoads = true;
        match.Connect(late);
        auto auth = std::make_shared<NC_Auth>();
        auth->m_PlayerId = "late " + std::to_string(i);
        // Sent by hand and not through Auth, which would run the world without frame() and let the
        // server fall silent meanwhile.
        late.Do([&] { Network::SendCommand(auth); });
        for (int tries = 0; tries < 500 && late.syncs.empty(); ++tries) frame();
        // Has to stop the test, because Rebuild reads the last sync.
        ASSERT_EQ(late.syncs.size(), 1u);
        EXPECT_EQ(late.client().clientId(), i) << "it knows who it is before it rebuilds what is its own";
        // For 200 frames everything the server says piles up in the stopped queue.
        for (int loading = 0; loading < 200; ++loading) frame();
        late.Do([&] {
            // Rebuild comes first: the waiting messages speak of objects that have to exist before
            // the queue runs.
            late.Rebuild();
            Network::SetMessageReceivedQueueRunning(true);
        });
        for (int playing = 0; playing < 20; ++playing) frame();
        auto time = [](Side& i_Side) { return i_Side.Do([] { return Network::serverTime(); }); };
        EXPECT_NEAR(time(late), time(server), bLossy ? 2 : 0.05)
            << "what the server said about the time has waited, too";
        // Until no longer calls frame(), so the server says nothing new and the client can catch
        // up.
        match.Until([&] { return late.plane(plane)->heard.size() >= said.size(); });
        // The beginning came with the sync and the rest as events. Equal lists mean that the two
        // met without a gap or an overlap.
        EXPECT_EQ(late.plane(plane)->heard, said);
        EXPECT_EQ(late.count(), server.count());
    }
    for (const auto& line : log.lines) EXPECT_NE(line.type, LogType::Warning) << line.text;
}

TEST(MatchNetwork, EachConnectionIsBroughtUpToDateOnce) {
    LogCapture silent;
    Match match;
    match.admission->SetPhase(ClientAdmission::Phase::Match);
    Side& a = match.Player("a");
    for (int i = 0; i < 5; ++i) match.Auth(a, "a", "session of a");
    match.world.Run(20);
    // One admission and five repeats, all answered, but with no further sync on the same
    // connection.
    EXPECT_EQ(a.told, "in again again again again again ");
    EXPECT_EQ(a.syncs.size(), 1u);
    a.client().Disconnect();
    match.world.Run(5);
    match.Connect(a);
    match.Auth(a, "a", "session of a");
    match.world.Run(20);
    // A new connection lost what the old one had, so it is sent a second sync.
    EXPECT_EQ(a.syncs.size(), 2u);
}

TEST(MatchNetwork, AnOlderGameIsBroughtUpToDateAsItExpects) {
    LogCapture silent;
    Match match;
    match.admission->SetPhase(ClientAdmission::Phase::Match);
    const int plane = match.Plane(0);
    Side& old = match.Client();
    // Set before Connect, so the connection is made with the older protocol from the beginning.
    old.machine.protocol = 1;
    match.Connect(old);
    bool bAsCommand = false;
    old.machine.clientMessageReceived.port().Subscribe(
        {&old.life, [&](NetworkClient&, NetworkClientMessageReceivedArgs& i_Args) {
             // Reads the id through a reader of its own, so the message's reader stays where it
             // was for whoever handles it next.
             bAsCommand |= i_Args.channel == NetworkChannel::COMMAND &&
                           NetDataReader(i_Args.reader).Get<uint8_t>() == NetworkCommandId::FULL_SYNC;
         }});
    match.Auth(old, "old", "");
    // The plane was made before this client came, so it can know it only from the sync.
    match.Until([&] { return old.plane(plane) != nullptr; });
    EXPECT_TRUE(bAsCommand);
}

// What a match is like on a server that waited for it: states a second, and how far off their times are.
static std::pair<size_t, float> PlayAfter(double i_Days) {
    LogCapture silent;
    Match match;
    match.world.Run(10);
    // Thirty days are 2,592,000 seconds. A float of that size moves in steps of 0.25 s, so a time
    // kept in one would fail the limit of 0.03 below.
    Clock::unscaledTime += i_Days * 24 * 60 * 60;
    match.world.Run(10);
    Side& a = match.Player("a");
    match.Until([&] { return a.machine.clock->bClockSynced(); });
    const int plane = match.Plane(0);
    match.world.Run(500);
    const std::vector<float>& times = a.part<ServerState>(plane)->times;
    float unevenness = 0;
    // Compares each gap with the one before and so needs three times: 1.0, 1.1 and 1.3 have gaps
    // of 0.1 and 0.2, an unevenness of 0.1. Evenly stamped states give 0.
    for (size_t i = 2; i < times.size(); ++i)
        unevenness = std::max(unevenness, std::abs((times[i] - times[i - 1]) - (times[i - 1] - times[i - 2])));
    return {times.size(), unevenness};
}
TEST(MatchNetwork, AServerThatWaitedForWeeksIsAsGoodAsNew) {
    // A fresh server has to meet the same limits, so a failure at 30 alone points to the waiting.
    for (double days : {0, 30}) {
        const auto [states, unevenness] = PlayAfter(days);
        EXPECT_GT(states, 80u) << days;
        EXPECT_LT(unevenness, 0.03f) << days;
    }
}

TEST(MatchNetwork, OnlyWhoIsProvenTakesPart) {
    LogCapture log;
    Match match;
    match.admission->maxClients = 3;
    Side &server = match.sides[0], &a = match.Player("a"), &thief = match.Client();
    match.Connect(thief);
    int plane = match.Plane(0);
    match.Until([&] { return a.plane(plane) != nullptr; });
    // Sent before any authentication, which is what the complaint in the log is about.
    thief.Do([&] { Network::SendCommand(std::make_shared<NC_ClientReady>("thief")); });
    // First another's name with a wrong session, then another's session under its own name. Both
    // have to be refused.
    match.Auth(thief, "a", "a guess");
    match.Auth(thief, "thief", "session of a");
    EXPECT_EQ(thief.told, "InvalidPlayerSession InvalidPlayerSession ");
    EXPECT_EQ(thief.count(), 0) << "no broadcast reaches who is not admitted";
    // The thief connected second and so has id 1, but a connection alone admits nobody.
    EXPECT_FALSE(server.server().GetClient(1)->bIsAdmitted());
    EXPECT_TRUE(log.Contains("sends messages before it is admitted"));

    // With the first player these fill the three places. The thief takes none, since it was not
    // admitted.
    match.Player("b");
    match.Player("c");
    EXPECT_EQ(match.Player("d").told, "GameClosed ");
    // The connection is lost, and only one side knows: the player is faster than the time-out.
    Side& again = match.Player("a");
    EXPECT_EQ(again.told, "again ");
    EXPECT_EQ(again.client().clientId(), 0);
    EXPECT_FALSE(a.client().bIsConnected());
    // Sessions are secrets of the players and must not turn up in the log.
    for (const auto& line : log.lines) EXPECT_EQ(line.text.find("session of"), std::string::npos) << line.text;
}

TEST(MatchNetwork, ALiarChangesNothing) {
    LogCapture log;
    Match match;
    Side &server = match.sides[0], &liar = match.Player("liar"), &other = match.Player("other");
    // The one prefab a client may make for itself; "other" stays forbidden though it exists.
    server.settings->m_ClientPrefabs = {"plane"};
    // The first belongs to the liar, client 0, the second to client 1. The object below belongs to
    // neither.
    int mine = match.Plane(0), theirs = match.Plane(1);
    int mode = server.Do(
        [&] { return NetworkObject::GetId(Network::InstantiateObjectWithTag("game_mode", "plane", {}, {})); });
    match.Until([&] { return other.count() == 3 && liar.count() == 3; });
    bool bEnded = false;
    server.Do([&] {
        // Without a list of ids it hears of every command, so a single forged one that gets
        // through sets the flag.
        Network::SubscribeForCommand(
            NetworkCommandCallback(&server.life, [&](const NetworkCommandPtr&, int, bool) { bEnded = true; }));
    });

    using Kind = NetworkObjectMessage;
    constexpr uint8_t object = NetworkChannel::NETWORK_OBJECT;
    // Writes the fields straight to the channel, past whatever an honest client goes through.
    // Their types decide the bytes, hence the casts at the callers.
    auto lie = [&](uint8_t i_Channel, auto... i_Fields) {
        NetDataWriter w;
        w(i_Fields...);
        liar.client().Send(w, i_Channel, DeliveryMethod::ReliableOrdered);
    };
    auto instantiate = [&](int i_Id, std::string i_Path, float x = 0) {
        lie(object, Kind::INSTANTIATE, std::string(), i_Path, Vector3(x, 0, 0), Quaternion(), int32_t(i_Id), false);
    };
    auto fire = [&](int i_Id, uint8_t i_Event) { lie(object, Kind::EVENT, false, int32_t(i_Id), i_Event, false); };
    auto state = [&](int i_Id, bool i_bOwner, int i_Count) {
        lie(object, Kind::STATE_UPDATE, 1.f, int32_t(i_Id), i_bOwner, int32_t(i_Count), int32_t(0), true, int32_t(666));
    };
    // Three rounds of the same lies, so that repeated complaints would be seen.
    for (int round = 0; round < 3; ++round) {
        for (uint8_t id = 0; id < 12; ++id)
            if (!NetworkCommandId::IsFromClient(id))
                lie(NetworkChannel::COMMAND, id, 0.f, int64_t(0), std::string("liar"), int32_t(0));
        instantiate(5, "plane");
        instantiate(2001, "plane");
        instantiate(1900, "plane");
        // The client's own ids begin at 1001 and the server's share of them at 1851, so 1000 is
        // just too low and 1900 lies in the server's part. The next line has a good id but a
        // forbidden prefab.
        instantiate(1000, "plane");
        instantiate(1001, "other");
        instantiate(mine, "plane");
        // Here id and prefab are both allowed, and only the place is not a number.
        instantiate(1001, "plane", NAN);
        instantiate(-1001, "plane");
        lie(object, Kind::DESTROY, int32_t(theirs));
        lie(object, Kind::DESTROY, int32_t(mine)); // and a whole one, please
        lie(object, Kind::DESTROY, int32_t(mode));
        lie(object, Kind::CLEANUP, int32_t(1));
        lie(object, Kind::INSTANTIATE_FOR, int32_t(1));
        fire(theirs, Event::MACHINE_GUNS_REQUEST_START_FIRE);
        fire(mine, Event::ADD_DAMAGE);
        fire(mode, Event::KOTH_WIN_TIMER_STARTED);
        fire(mine, 33);
        fire(mode, 200);
        for (int32_t client : {0, 1}) { // the aircraft of another, and one from who gives none
            NetDataWriter w;
            w(Kind::EVENT, true, int32_t(client == 0 ? mine : mode), Event::AIRCRAFT_REQUEST, true);
            NetworkSerializationUtility::PutObjArray(w, {client, int32_t(0)});
            liar.client().Send(w, object, DeliveryMethod::ReliableOrdered);
        }
        // Another's aircraft, then its own but in the server's role, then wrong counts: the
        // template has one owner observer, so 2 is too many and 2,000,000,000 must not be believed
        // either.
        state(theirs, true, 1);
        state(mine, false, 1);
        state(mine, true, 2);
        state(mine, true, 2000000000);
        state(mode, true, 1);
        // An empty message, an unknown kind, and a clock message that breaks off after its first
        // byte.
        lie(object);
        lie(object, uint8_t(77));
        lie(NetworkChannel::CLOCK, uint8_t(1));
        lie(NetworkChannel::LOW_LEVEL, uint8_t(0), std::string("other device"));
        match.world.Run(10);
    }
    EXPECT_FALSE(bEnded);
    for (Side* side : {&server, &other}) {
        EXPECT_EQ(side->count(), 3);
        for (int id : {mine, theirs, mode}) EXPECT_TRUE(side->plane(id)->events.empty()) << id;
        // The forged states carried 666. It must not have reached the server or the other client.
        EXPECT_EQ(side->part<PilotState>(theirs)->value, 0);
    }
    std::vector<std::string> complaints;
    for (const auto& line : log.lines)
        if (line.text.find("Client '0':") != std::string::npos)
            complaints.push_back(line.text.substr(line.text.find("Client '0'")));
    // Sorting brings equal lines together, which adjacent_find needs in order to see a repetition.
    std::sort(complaints.begin(), complaints.end());
    EXPECT_GT(complaints.size(), 10u);
    EXPECT_EQ(std::adjacent_find(complaints.begin(), complaints.end()), complaints.end()) << "each told once";

    // The match goes on, for the liar too.
    liar.Do([&] {
        // The same client now asks for what it may do. Being caught lying has not cost it the
        // connection.
        Network::InstantiateObject("plane", {}, {});
        Network::FireObjectEvent(mine, Event::MACHINE_GUNS_REQUEST_START_FIRE);
        Network::FireObjectEventForMaster(mode, Event::AIRCRAFT_REQUEST, {int32_t(0), int32_t(2)});
    });
    match.Until([&] { return other.count() == 4 && !server.plane(mode)->events.empty(); });
    EXPECT_EQ(server.plane(mine)->events.size(), 1u);
    EXPECT_TRUE(other.plane(mine)->events.empty()) << "a request is for the server alone";
    // The forged attempts with id 1001 have not used it up.
    EXPECT_TRUE(other.plane(1001));
    EXPECT_EQ(server.plane(mode)->events[0].second, 0);
    liar.client().Disconnect();
    // Two of the four objects were the liar's and leave with it. The other player's aircraft and
    // the server's object remain.
    match.Until([&] { return other.count() == 2; });
}

TEST(MatchNetwork, NoiseHurtsNobody) {
    LogCapture log;
    Match match(UdpLimits{});
    Side &server = match.sides[0], &noisy = match.Player("noisy"), &other = match.Player("other");
    server.settings->m_ClientPrefabs = {"plane"};
    const int planes[] = {match.Plane(0), match.Plane(1)};
    match.Until([&] { return other.count() == 2 && noisy.count() == 2; });
    // A fixed seed, so the same noise comes on each run.
    Random random(1);
    auto noise = [&] { // well-formed enough to get far
        NetDataWriter w;
        // A first byte from 0 to 7, then up to 11 fields of the types that real messages are made
        // of, since Range leaves out its upper end.
        w(uint8_t(random.Range(0, 8)));
        for (int i = random.Range(0, 12); i > 0; --i) switch (random.Range(0, 7)) {
                case 0:
                    w(int32_t(planes[random.Range(0, 2)]));
                    break;
                case 1:
                    w(int32_t(random.Range(-1, 3)));
                    break;
                case 2:
                    w(random.Range(0, 2) == 1);
                    break;
                case 3:
                    w(std::string("plane"));
                    break;
                case 4:
                    w(Vector3(1, 2, 3), Quaternion());
                    break;
                case 5:
                    w(random.Next());
                    break;
                default:
                    w(uint8_t(random.Range(0, 42)));
            }
        return w;
    };
    for (int i = 0; i < 3000; ++i) {
        noisy.client().Send(noise(), uint8_t(random.Range(0, 8)), DeliveryMethod::ReliableOrdered);
        noisy.client().Send(noise(), DeliveryMethod::Unreliable);
        // A frame after 50 rounds of two messages, so the server meets about a hundred at a time.
        if (i % 50 == 0) match.world.Run();
    }
    match.world.Run(20);
    // The aircraft of the other player is the one checked; what the noise does to the sender's own
    // is left open.
    EXPECT_TRUE(server.plane(planes[1]) && other.plane(planes[1]));
    EXPECT_TRUE(other.plane(planes[1])->events.empty());
    EXPECT_EQ(log.Count(LogType::Exception), 0);
    // Far fewer warnings than the 6000 messages, so noise cannot fill the log.
    EXPECT_LT(log.Count(LogType::Warning), 100);

    // A server may be anybody's too.
    for (int i = 0; i < 3000; ++i) {
        // This time the other client is the target. A client has to obey its server, so its world
        // may change, and only exceptions are counted.
        server.server().Send(1, noise(), uint8_t(random.Range(0, 8)), DeliveryMethod::ReliableOrdered);
        if (i % 50 == 0) match.world.Run();
    }
    match.world.Run(20);
    EXPECT_EQ(log.Count(LogType::Exception), 0);
}

TEST(MatchNetwork, NobodyTakesAPlaceForGood) {
    LogCapture log;
    Match match;
    // Both places go to the two players; the silent client connects after them and is not
    // admitted.
    match.admission->maxClients = 2;
    Side &server = match.sides[0], &silent = match.Client(), &gone = match.Player("gone"), &here = match.Player("here");
    match.Connect(silent); // and says no more
    // Counts the silent connection too.
    EXPECT_EQ(server.server().clientCount(), 3);
    EXPECT_EQ(match.Player("early").told, "GameClosed ");
    // Long enough for the server to drop who connected but was not admitted.
    match.world.Run(350);
    EXPECT_FALSE(silent.client().bIsConnected());
    EXPECT_TRUE(here.client().bIsConnected());
    EXPECT_EQ(server.server().clientCount(), 2) << "only who was admitted is remembered";
    gone.client().Disconnect();
    // Even after 1000 more frames the place of the player who left is kept, so a new name is
    // refused and he himself is let in.
    match.world.Run(1000);
    EXPECT_EQ(match.Player("next").told, "GameClosed ") << "he may come back";
    EXPECT_EQ(match.Player("gone").told, "again ");
}

TEST(MatchNetwork, OfflineEverythingIsMineAndNothingIsSent) {
    LogCapture silent;
    Match match;
    Side& side = match.Client();
    side.machine.bOfflineMode = true;
    match.Connect(side);
    side.Do([&] {
        int ran = 0;
        Network::SubscribeForCommand(
            NetworkCommandCallback(&side.life, [&](const NetworkCommandPtr&, int, bool i_bLocal) { ran += i_bLocal; }),
            NetworkCommandId::MATCH_END);
        Network::SendCommand(std::make_shared<NC_MatchEnd>());
        // Checked without running a frame: offline a command is carried out within the call that
        // sends it.
        EXPECT_EQ(ran, 1);
        auto* object = Network::InstantiateObjectFor(0, "aircraft", "plane", {}, {})->GetComponent<NetworkObject>();
        EXPECT_EQ(object->networkObjectId(), 1001);
        EXPECT_TRUE(object->bIsMine());
        object->FireEventForMaster(Event::ADD_DAMAGE);
        // A request to the server is answered on this machine, which stands in for it, and again
        // at once.
        EXPECT_EQ(object->GetComponent<PlaneOnWire>()->events.size(), 1u);
    });
    match.world.Run(20);
    // After 20 frames the real server still has no object, so the client kept its own to itself.
    EXPECT_EQ(match.sides[0].count(), 0);
}

} // namespace game
