// For tests: a whole match on a real server, with guests that are wire and nothing else. All clocks move with the frames.
#pragma once

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "framework/backend/faulty_transport.h"
#include "framework/backend/function_queue.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_server.h"
#include "game/match/session/game_fsm_master.h"
#include "game/startup/services.h"
#include "game/titledata/server_settings.h"

#include <gtest/gtest.h>

#include <unistd.h>
#include <cstdlib>
#include <filesystem>

namespace backend {

using namespace framework;
using namespace game;

struct Guest { // a player's program, as far as the server can tell
    // The guest and the server share one process. What a guest sends or sets up therefore happens
    // within a Turn of his own machine; otherwise it would count as done by the server, whose Turn
    // is held throughout.
    NetworkMachine machine{.bByHand = true};
    std::string name;
    NetworkClient* client = nullptr;
    // The latest command of each kind that has reached him, null until one comes. Tests wait for
    // these to be filled and set them to null to wait for another.
    std::shared_ptr<NC_ClientAccept> answer;
    std::shared_ptr<NC_MatchConfig> config;
    std::shared_ptr<NC_AllClientsReady> ready;
    std::shared_ptr<NC_MatchStart> start;
    std::shared_ptr<NC_MatchEnd> end;
    std::shared_ptr<NC_FullSync> sync;
    struct Life : Tracked {
    } life;

    explicit Guest(std::string i_Name) : name(std::move(i_Name)) {
        machine.bInit = machine.bGameInit = true;
        NetworkMachine::Turn turn(machine);
        SceneObject* object = SceneObject::Make("Guest");
        object->AddComponent<NetworkCommandManager>();
        client = object->AddComponent<NetworkClient>();
        // The callback holds this guest's address, so a Guest must stay where it was made.
        Network::SubscribeForCommand(
            NetworkCommandCallback(&life, [this](const NetworkCommandPtr& i_Command, int, bool) { Keep(i_Command); }));
    }
    void Keep(const NetworkCommandPtr& i_Command) {
        // The type of the place decides what fits: a command that cannot be cast to it leaves the
        // place alone.
        auto keep = [&](auto& o_Place) {
            using Command = typename std::decay_t<decltype(o_Place)>::element_type;
            if (auto command = std::dynamic_pointer_cast<Command>(i_Command)) o_Place = command;
        };
        keep(answer);
        keep(config);
        keep(ready);
        keep(start);
        keep(end);
        keep(sync);
    }
    template <class Command>
    void Send(std::shared_ptr<Command> i_Command) {
        NetworkMachine::Turn turn(machine);
        Network::SendCommand(i_Command);
    }
    void SpeakOf(int i_Object) { // the beginning of an aircraft's state
        NetworkMachine::Turn turn(machine);
        NetDataWriter writer;
        // The head of a state update with no state behind it, which is enough to let the server
        // hear from this object's owner.
        writer(NetworkChannel::NETWORK_OBJECT, NetworkObjectMessage::STATE_UPDATE, 1.f, int32_t(i_Object), true);
        client->Send(writer, DeliveryMethod::Unreliable);
    }
};

// As a base of the fixture it is built before the fixture's members and destroyed after them.
struct ServersNetwork { // outlives the world
    NetworkMachine machine{.bIsServer = true, .bIsClient = false, .bByHand = true};
    NetworkMachine::Turn turn{machine};
};
class ServerMatch : public testing::Test, protected ServersNetwork {
protected:
    ServerMatch() {
        // The process number keeps tests that run side by side out of each other's files.
        folder = (std::filesystem::temp_directory_path() / ("server_match_" + std::to_string(getpid()))).string();
        std::filesystem::remove_all(folder);
        Files::SetPersistentData(folder);
        // Must be the same text as the backend is given below, as the server shows it there.
        setenv("AIRGAME_SERVER_SECRET", "secret", 1);
        backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
        backend->SetServerSecret("secret");
        backend->ServeContent();
        // Stands between the server and the backend, so that a test can break, replace or count
        // single calls.
        line = std::make_shared<FaultyTransport>(backend);
        PlayFabClient::SetTransport(line);
        StartServices(Program::Server);
        Network::Init();
        Network::SetOfflineMode(false);
    }
    ~ServerMatch() override {
        Loop::ResetForTests(); // while the machines are there
        unsetenv("AIRGAME_SERVER_SECRET");
        // Leaves nothing but the program's name, so no option reaches the next test.
        SetOptions({});
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
    }
    static void SetOptions(std::vector<const char*> i_Options) {
        i_Options.insert(i_Options.begin(), "server");
        Device::SetCommandLine(int(i_Options.size()), const_cast<char**>(i_Options.data()));
    }
    void Begin(std::vector<const char*> i_Options) {
        // Port 0 lets the system choose a free one; Authenticate asks the server which it became.
        i_Options.insert(i_Options.end(), {"--lan", "--port", "0"});
        SetOptions(i_Options);
        Scenes::Load("Server_Main");
        world.Run(2);
        master = FindComponent<GameFsmMaster>();
        ASSERT_TRUE(master);
    }
    bool Until(auto i_IsDone, double i_Seconds = 10) {
        // Fifty frames make a second, so the usual 10 seconds are at most 500 frames. The
        // condition is tried before each frame, and one that already holds costs none.
        for (int i = 0; i < int(i_Seconds * 50) && !i_IsDone(); ++i) world.Run(1);
        return i_IsDone();
    }
    bool Reaches(MasterState i_State, double i_Seconds) {
        return Until([&] { return master->fsmState() == i_State; }, i_Seconds);
    }
    Guest& Come(const std::string& i_Name) {
        Guest& guest = guests.emplace_back(i_Name);
        Authenticate(guest);
        return guest;
    }
    // Also serves a guest who comes back. The client number has to be there before he can
    // introduce himself.
    void Authenticate(Guest& io_Guest) {
        io_Guest.client->SetPort(Network::server()->serverPort());
        io_Guest.client->Connect();
        EXPECT_TRUE(Until([&] { return io_Guest.client->clientId() >= 0; }));
        auto auth = std::make_shared<NC_Auth>();
        auth->m_PlayerId = io_Guest.name;
        // Made from the name alone, so the same guest shows the same session when he returns and
        // can be recognized.
        auth->m_Authorization = "session of " + io_Guest.name;
        auth->m_TitleDataVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version;
        auth->m_AbVersion = 1;
        // Forgets the answer to an earlier visit, or the wait below would end at once with the old
        // one.
        io_Guest.answer = nullptr;
        io_Guest.Send(auth);
        EXPECT_TRUE(Until([&] { return io_Guest.answer != nullptr; }));
    }

    // A deque, because adding to its end moves no element: the callbacks and the references that
    // Come returns stay valid.
    std::deque<Guest> guests;
    TestWorld world;
    std::string folder;
    std::shared_ptr<EmbeddedBackend> backend;
    std::shared_ptr<FaultyTransport> line;
    Ref<GameFsmMaster> master;
};

} // namespace backend
