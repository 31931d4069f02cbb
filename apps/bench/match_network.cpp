// Ten minutes of a match for 16, on a clock that counts instead of waiting: every client far away on a line that loses 5 %,
// and every ten seconds one of them vanishes without a word and comes back. The clients are light, wire and nothing else.
// Must stay: lost 0, and grown near 0; and with GameFsmMaster there, who decides about a real match, as fast as without.
#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/udp/wire_values.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_clock.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_prefabs.h"
#include "game/match/network/network_server.h"
#include "game/match/session/client_admission.h"
#include "game/match/session/game_fsm_master.h"
#include "game/startup/services.h"
#include "game/titledata/server_settings.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {

using namespace game;
using Message = NetworkObjectMessage;
using ObjectEvent = NetworkObjectEventId;

// Lets a server and sixteen small clients talk over local UDP in simulated time, and counts gaps
// in the numbered events of both directions. Each step runs the server's frame first and then
// every client's. A client sends its name, answers its first id with AUTH, and after CLIENT_ACCEPT
// is given a plane by TenMinutes; from then on it sends states and events. One client is restarted
// every 500 frames and finds its plane again by its id. The vectors here are the content of those
// states.
class BenchState : public NetworkObserverComponent { // as much as an aircraft says ten times a second
public:
    Vector3 values[8];
    // No count is written, so reading must take as many vectors as writing puts in.
    // LightClient::Frame builds the same eight by hand and has to change with them.
    void OnStateSerialize(float, bool, NetDataWriter& w) override {
        for (auto& v : values) w(v);
    }
    void OnStateDeserialize(float, float, bool, NetDataReader& r) override {
        for (auto& v : values) r(v);
    }
};

struct BenchPrefabs : INetworkPrefabProviderImpl {
    std::unique_ptr<Template> plane;
    BenchPrefabs() {
        auto* root = World::Get().Make("Plane", nullptr, true);
        auto* object = root->AddComponent<NetworkObject>();
        // The owner's state and the master's state get a component each, so that the two do not
        // share their values.
        object->ownerState().observers = {root->AddComponent<BenchState>()};
        object->masterState() = {NetworkObjectStateSync::Unreliable, {root->AddComponent<BenchState>()}};
        plane = std::make_unique<Template>(*root);
    }
    // Every name gets the same template, so the game mode and the aircraft are alike to the
    // network.
    Ref<Template> GetPrefab(const std::string&) override { return plane.get(); }
};

struct LightClient : UdpListener {
    std::unique_ptr<UdpManager> udp;
    std::string name;
    // An id of -1 means that the server has not given one yet, and a plane of 0 that there is no
    // aircraft yet.
    int server = 0, id = -1, plane = 0;
    // Begin does not set sent back, so the numbers run on through a return; heard starts again at
    // -1.
    int32_t sent = 0, heard = -1;
    int64_t lost = 0, received = 0, bytes = 0;
    bool bIn = false;

    // Called at the start and after every disappearance. It resets what belongs to one connection,
    // while lost, received and bytes add up over all of them.
    void Begin() {
        id = -1;
        plane = 0;
        heard = -1;
        bIn = false;
        udp = std::make_unique<UdpManager>(*this);
        udp->line = LineQuality::FromText("loss 0.05 doubled 0.01 delay 75 jitter 20");
        udp->Start({.bLocalOnly = true, .bByHand = true});
        udp->Connect("127.0.0.1", server, NetworkConnection::c_Key);
    }
    template <class... T>
    void Send(uint8_t i_Channel, DeliveryMethod i_Method, const T&... i_Fields) {
        NetDataWriter w;
        w(i_Fields...);
        // Without a connected peer the message is dropped without a word.
        if (UdpPeer* peer = udp->firstPeer(); peer && peer->IsConnected()) peer->Send(w, i_Channel, i_Method);
    }
    void OnPeerConnected(UdpPeer&) override {
        Send(NetworkChannel::LOW_LEVEL, DeliveryMethod::ReliableOrdered, uint8_t(0), name);
    }
    void OnPeerDisconnected(UdpPeer&, const DisconnectInfo&) override { bIn = false; }
    void OnMessageReceived(UdpPeer&, NetDataReader& r, uint8_t i_Channel, DeliveryMethod i_Method) override {
        // Counted before unreliable messages are turned away, so that states, which nobody reads
        // here, still show in the rate.
        bytes += int64_t(r.remaining());
        if (i_Method == DeliveryMethod::Unreliable) return;
        auto kind = r.Get<uint8_t>();
        if (i_Channel == NetworkChannel::LOW_LEVEL) {
            // Only the first id of a connection is answered with AUTH; a later message of this
            // kind just replaces the id.
            bool bFirst = id < 0;
            id = r.Get<int32_t>();
            if (bFirst)
                Send(NetworkChannel::COMMAND, DeliveryMethod::ReliableOrdered, NetworkCommandId::AUTH, false, name,
                     false, "session " + name, int32_t(GamePlayFab::Get<PTD_ServerConfigs>()->Version), int32_t(0),
                     int32_t(1));
        } else if (i_Channel == NetworkChannel::COMMAND && kind == NetworkCommandId::CLIENT_ACCEPT)
            bIn = r.Get<bool>();
        else if (i_Channel == NetworkChannel::NETWORK_OBJECT && kind == Message::EVENT) {
            // These three values are read only to move the reader on to the array, whose first
            // entry is the number.
            r.Get<int32_t>();
            r.Get<uint8_t>();
            r.Get<bool>();
            int32_t number = NetworkSerializationUtility::GetObjArray(r)[0].Get<int32_t>();
            // A gap counts as one however wide it is: 7 after 4 adds 1. The first number after
            // Begin has nothing to be compared with and is only kept.
            if (heard >= 0) lost += number != heard + 1;
            heard = number;
            ++received;
        }
    }
    void Frame(int i_Frame, uint32_t i_Now) {
        udp->Service(i_Now);
        udp->Poll();
        // With 50 frames a second this lets ten states a second through. The check for events
        // further down leaves one a second, as 50 is a multiple of 5.
        if (!bIn || !plane || i_Frame % 5) return;
        NetDataWriter state;
        // The channel is written into the state itself, which travels on channel 0; the event
        // below leaves it out and names its channel in Send.
        state(NetworkChannel::NETWORK_OBJECT, Message::STATE_UPDATE, 1.f, int32_t(plane), true, int32_t(1), int32_t(0),
              true);
        for (int i = 0; i < 8; ++i) state(Vector3(float(i), 1, 2));
        if (UdpPeer* peer = udp->firstPeer(); peer && peer->IsConnected())
            peer->Send(state, 0, DeliveryMethod::Unreliable);
        if (i_Frame % 50) return;
        NetDataWriter event;
        event(Message::EVENT, true, int32_t(plane), ObjectEvent::MACHINE_GUNS_REQUEST_START_FIRE, true);
        // The number is used up even if the peer is not connected after all, so such an event
        // shows as a gap at the server.
        NetworkSerializationUtility::PutObjArray(event, {sent++});
        if (UdpPeer* peer = udp->firstPeer(); peer && peer->IsConnected())
            peer->Send(event, NetworkChannel::NETWORK_OBJECT, DeliveryMethod::ReliableOrdered);
    }
};

// A server as apps/server has it, with a backend of its own; it waits for more players than there are.
struct Master {
    std::unique_ptr<Template> components;
    Master() {
        // The environment and the backend get the same value before the services start. The
        // destructor takes it out again, because the environment outlives this object.
        setenv("AIRGAME_SERVER_SECRET", "bench", 1);
        auto backend = std::make_shared<backend::EmbeddedBackend>(":memory:", "content/documents");
        backend->SetServerSecret("bench");
        backend->ServeContent();
        framework::PlayFabClient::SetTransport(backend);
        StartServices(Program::Server);
        components = ReadTemplate(
            R"(<object name="Server"><NetworkServer/><ClientAdmission/><GameFsmMaster ignoreHosting="true" maxClients="99" maxConnectionTime="9999"/></object>)",
            "bench");
    }
    ~Master() { unsetenv("AIRGAME_SERVER_SECRET"); }
    SceneObject* Begin() const {
        SceneObject* object = Instantiate(components->root());
        const auto* master = object->GetComponent<GameFsmMaster>();
        // Waits at most 1000 frames of 0.02, which is 20 simulated seconds, and returns the object
        // in either case.
        for (int i = 0; i < 1000 && master->fsmState() != MasterState::ListeningForClients; ++i) Loop::Frame(0.02);
        return object;
    }
};

// One iteration is a whole match in a world of its own. With argument 0 the server is started
// directly, with 1 it is left to Master.
void TenMinutes(benchmark::State& state) {
    constexpr int players = 16, seconds = 600;
    for (auto _ : state) {
        LogCapture silent;
        // Settings and machine are declared before the world and so are destroyed after it; the
        // machine holds only a pointer to the settings.
        NetworkSettings settings;
        settings.m_WildObjectsLogic = WildObjectsLogic::None;
        NetworkMachine machine{.bIsServer = true, .bIsClient = false, .bByHand = true};
        machine.bInit = machine.bGameInit = machine.bStateUpdateLogicRunning = true;
        machine.settings = &settings;
        machine.bDbgDisableLog = true; // the capture would keep every line
        TestWorld world;
        machine.prefabProvider = std::make_shared<NetworkPrefabProvider>(std::make_unique<BenchPrefabs>());
        machine.pooler = std::make_shared<NetworkPooler>(machine.prefabProvider);
        NetworkMachine::Turn turn(machine);
        SceneObject* object = SceneObject::Make("Network");
        object->AddComponent<NetworkClock>();
        object->AddComponent<NetworkCommandManager>();
        object->AddComponent<NetworkObjectManager>();
        std::optional<Master> master;
        if (state.range(0)) {
            master.emplace().Begin();
        } else {
            // No fixed port is asked for, so the clients have to take theirs from serverPort()
            // once the server runs.
            object->AddComponent<NetworkServer>()->StartServer(0);
            object->AddComponent<ClientAdmission>();
        }

        std::vector<int32_t> heard(players, -1);
        int64_t lost = 0, received = 0;
        std::vector<std::unique_ptr<LightClient>> clients;
        for (int i = 0; i < players; ++i) {
            auto& client = *clients.emplace_back(std::make_unique<LightClient>());
            client.name = "player " + std::to_string(i);
            client.server = Network::server()->serverPort();
            client.Begin();
        }
        auto* mode = Network::InstantiateObjectWithTag("game_mode", "plane", {}, {})->GetComponent<NetworkObject>();
        std::vector<int> planes(players);
        int32_t announced = 0;
        size_t memory = 0;
        double server = 0; // seconds of the server's own work
        for (int frame = 1; frame <= seconds * 50; ++frame) {
            // Only Loop::Frame stands between the two readings of the real clock, which keeps the
            // clients' work out of the server's time.
            double before = Clock::realtime();
            Loop::Frame(0.02);
            server += Clock::realtime() - before;
            for (int i = 0; i < players; ++i) {
                LightClient& c = *clients[size_t(i)];
                // The clients get the simulated time in milliseconds, so their lines' delays pass
                // as fast as the frames do.
                c.Frame(frame, uint32_t(Clock::unscaledTime * 1000));
                if (!c.bIn || c.plane) continue;
                // The id is used as an index, which needs ids from 0 to 15 and the same one for a
                // client that returns.
                int& plane = planes[size_t(c.id)]; // back again: its aircraft has waited
                if (!plane) {
                    auto* made =
                        Network::InstantiateObjectFor(c.id, "aircraft", "plane", {}, {})->GetComponent<NetworkObject>();
                    plane = made->networkObjectId();
                    made->RegisterOnEvent(
                        NetworkObject::EventCallback([&, id = size_t(c.id)](const NetworkObjectEvent& e) {
                            int32_t number = e.Get<int32_t>(0);
                            if (heard[id] >= 0) lost += number != heard[id] + 1;
                            heard[id] = number;
                            ++received;
                        }),
                        ObjectEvent::MACHINE_GUNS_REQUEST_START_FIRE);
                }
                c.plane = plane;
            }
            // Twice a simulated second, which makes 1200 numbers in the ten minutes.
            if (frame % 25 == 0) mode->FireEvent(ObjectEvent::KOTH_WIN_TIMER_STARTED, {announced++});
            if (frame % 500 == 0) {
                // Frame 500 picks client 1, frame 1000 client 2 and frame 8000 client 0, since 16
                // % 16 is 0.
                LightClient& gone = *clients[size_t(frame / 500 % players)];
                // A client may be due before it has an id, and then there is no entry to reset.
                if (gone.id >= 0 && gone.id < players)
                    heard[size_t(gone.id)] = -1; // what was on its way is gone with it
                gone.udp->Stop(false);
                gone.Begin();
            }
            // Taken after one minute, so that what is set up at the start does not count as
            // growth.
            if (frame == 60 * 50) memory = mallinfo2().uordblks;
        }
        int64_t bytes = 0;
        for (auto& c : clients) {
            // The server's gaps are already in lost; with the clients' added, the counter speaks
            // for both directions.
            lost += c->lost;
            received += c->received;
            bytes += c->bytes;
        }
        state.counters["lost"] = double(lost);
        state.counters["reliable"] = double(received);
        state.counters["kB/s down"] = double(bytes) / players / seconds / 1000;
        state.counters["kB grown"] = (double(mallinfo2().uordblks) - double(memory)) / 1000;
        // Simulated seconds for each real second spent in the server's frames: 600 seconds done in
        // 6 give 100.
        state.counters["server x real time"] = seconds / server;
        clients.clear();
    }
}
BENCHMARK(TenMinutes)
    ->Name("match network, 16 clients, ten minutes")
    ->ArgName("led by GameFsmMaster")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kSecond)
    ->Iterations(1);

} // namespace
