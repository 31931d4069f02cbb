// A whole match on a server, with guests that are wire and nothing else. All clocks move with the frames.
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
namespace {

using namespace framework;
using namespace game;

struct Guest { // a player's program, as far as the server can tell
    NetworkMachine machine{.bByHand = true};
    std::string name;
    NetworkClient* client = nullptr;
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
        Network::SubscribeForCommand(
            NetworkCommandCallback(&life, [this](const NetworkCommandPtr& i_Command, int, bool) { Keep(i_Command); }));
    }
    void Keep(const NetworkCommandPtr& i_Command) {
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
        writer(NetworkChannel::NETWORK_OBJECT, NetworkObjectMessage::STATE_UPDATE, 1.f, int32_t(i_Object), true);
        client->Send(writer, DeliveryMethod::Unreliable);
    }
};

struct ServersNetwork { // outlives the world
    NetworkMachine machine{.bIsServer = true, .bIsClient = false, .bByHand = true};
    NetworkMachine::Turn turn{machine};
};
class ServerMatch : public testing::Test, ServersNetwork {
protected:
    ServerMatch() {
        folder = (std::filesystem::temp_directory_path() / ("server_match_" + std::to_string(getpid()))).string();
        std::filesystem::remove_all(folder);
        Files::SetPersistentData(folder);
        setenv("AIRGAME_SERVER_SECRET", "secret", 1);
        backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
        backend->SetServerSecret("secret");
        backend->ServeContent();
        line = std::make_shared<FaultyTransport>(backend);
        PlayFabClient::SetTransport(line);
        StartServices(Program::Server);
        Network::Init();
        Network::SetOfflineMode(false);
    }
    ~ServerMatch() override {
        Loop::ResetForTests(); // while the machines are there
        unsetenv("AIRGAME_SERVER_SECRET");
        SetOptions({});
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
    }
    static void SetOptions(std::vector<const char*> i_Options) {
        i_Options.insert(i_Options.begin(), "server");
        Device::SetCommandLine(int(i_Options.size()), const_cast<char**>(i_Options.data()));
    }
    void Begin(std::vector<const char*> i_Options) {
        i_Options.insert(i_Options.end(), {"--lan", "--port", "0"});
        SetOptions(i_Options);
        Scenes::Load("Server_Main");
        world.Run(2);
        master = FindComponent<GameFsmMaster>();
        ASSERT_TRUE(master);
    }
    bool Until(auto i_IsDone, double i_Seconds = 10) {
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
    void Authenticate(Guest& io_Guest) {
        io_Guest.client->SetPort(Network::server()->serverPort());
        io_Guest.client->Connect();
        EXPECT_TRUE(Until([&] { return io_Guest.client->clientId() >= 0; }));
        auto auth = std::make_shared<NC_Auth>();
        auth->m_PlayerId = io_Guest.name;
        auth->m_Authorization = "session of " + io_Guest.name;
        auth->m_TitleDataVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version;
        auth->m_AbVersion = 1;
        io_Guest.answer = nullptr;
        io_Guest.Send(auth);
        EXPECT_TRUE(Until([&] { return io_Guest.answer != nullptr; }));
    }

    std::deque<Guest> guests;
    TestWorld world;
    std::string folder;
    std::shared_ptr<EmbeddedBackend> backend;
    std::shared_ptr<FaultyTransport> line;
    Ref<GameFsmMaster> master;
};

TEST_F(ServerMatch, ThreePeopleAndBotsPlayToTheEnd) {
    LogCapture log;
    Begin({"--mode", "gm_dogfight", "--players", "16"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Guest &a = Come("a"), &b = Come("b"), &slow = Come("slow");
    EXPECT_TRUE(a.answer->m_bAccepted && !a.answer->m_bShouldWaitForSyncCommand);

    // Nobody else comes: after a while it begins with those who are there.
    ASSERT_TRUE(Until([&] { return a.config && b.config && slow.config; }, 30));
    EXPECT_EQ(Come("stranger").answer->m_RejectionReason, NC_ClientAccept::RejectionReason::GameClosed);
    const auto& teams = a.config->m_TeamDescriptors;
    ASSERT_EQ(teams.size(), 2u);
    std::set<std::string> known;
    for (const TeamDescriptor& team : teams) {
        EXPECT_EQ(team.competitors.size(), 5u);
        for (const CompetitorDescriptor& pilot : team.competitors) {
            EXPECT_TRUE(known.insert(pilot.playerId).second) << "flies twice";
            EXPECT_FALSE(pilot.data.hangar.aircrafts.empty());
        }
    }
    EXPECT_EQ(teams[0].competitors[1].playerId, "b");
    EXPECT_EQ(teams[1].competitors[0].networkClientId, slow.client->clientId());

    // One never has his map loaded: the others wait a minute for him, and no longer.
    a.Send(std::make_shared<NC_ClientReady>("a"));
    b.Send(std::make_shared<NC_ClientReady>("b"));
    world.Run(50 * 50);
    EXPECT_FALSE(a.ready);
    ASSERT_TRUE(Until([&] { return a.ready && a.start; }, 20));
    EXPECT_EQ(a.ready->m_Mode, NC_AllClientsReady::Mode::TimeOut);

    // Everybody is flying: people under their own number, since they steer by themselves.
    GameMode& mode = master->gameMode()->mode();
    PlayerInstance* player = mode.GetPlayerInstanceByPlayerId("a");
    ASSERT_TRUE(Until([&] { return player->HasAircraft(); }, 40));
    EXPECT_EQ(player->competitor().networkClientId, a.client->clientId());
    auto isFlownByBot = [&](const std::string& i_Player) {
        const Aircraft* aircraft = mode.GetPlayerInstanceByPlayerId(i_Player)->currentAircraft();
        return aircraft && aircraft->machinePilot()->aiMode() == AiMode::TeamAgent;
    };
    EXPECT_FALSE(isFlownByBot("a"));
    EXPECT_TRUE(Until([&] { return isFlownByBot("slow"); }, 40)) << "his map still loads";

    // His line breaks, and a bot flies on for him. Back under the same session he is who he was, and hears what has
    // happened; when he has rebuilt it all, the same aircraft is his again.
    const int before = a.client->clientId();
    const Ref<SceneObject> aircraft = player->currentAircraftGo();
    a.client->Disconnect();
    world.Run(50);
    EXPECT_TRUE(isFlownByBot("a"));
    const auto& actions = player->currentAircraft()->aircraftPhysics()->aircraftState().input;
    EXPECT_TRUE(Until([&] { return actions.control != Vector3(); }, 5)) << "somebody's hands are on the stick";
    Authenticate(a);
    EXPECT_TRUE(a.answer->m_bWasAlreadyAccepted && a.answer->m_bShouldWaitForSyncCommand);
    EXPECT_EQ(a.client->clientId(), before);
    ASSERT_TRUE(Until([&] { return a.sync != nullptr; }));
    EXPECT_EQ(a.sync->m_MatchConfigCmd.m_BattleId, a.config->m_BattleId);
    EXPECT_FALSE(a.sync->m_CustomGameSnapshots.empty());
    EXPECT_TRUE(isFlownByBot("a"));
    a.Send(std::make_shared<NC_ClientReady>("a"));
    EXPECT_TRUE(Until([&] { return !isFlownByBot("a"); }, 2));
    EXPECT_EQ(player->currentAircraftGo(), aircraft.get());

    // His game hangs while his line holds: nobody steers, so a bot does until he is heard again.
    EXPECT_TRUE(Until([&] { return isFlownByBot("a"); }, 3));
    a.SpeakOf(NetworkObject::GetId(aircraft.get()));
    EXPECT_TRUE(Until([&] { return !isFlownByBot("a"); }, 1));

    master->gameMode()->TriggerEndGame({"Fleet_1", GameMode::c_TimeExpired});
    ASSERT_TRUE(Until([&] { return a.end != nullptr; }));
    world.Run(100);
    EXPECT_FALSE(Loop::IsQuitRequested()) << "its guests still look at how it ended";
    for (Guest& guest : guests) guest.client->Disconnect();
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 2));
    EXPECT_EQ(log.Count(LogType::Exception), 0);
}

TEST_F(ServerMatch, ABackendThatFailsAtFirstIsAskedAgain) {
    LogCapture log;
    using Fault = FaultyTransport::Fault;
    line->Break("LoginWithCustomID", Fault::NoLine, 2);
    line->Break("GetHumanPlayers", Fault::SessionExpired);
    line->Break("GetAiPlayers", Fault::Nonsense, 2);
    line->Reply("GetPatchSegments", R"({"playerId":"patient","segments":["early"]})"); // objects, but as texts
    line->Reply("GetPatchedTitleData", R"({"MasterSettings":"{\"maxConnectionTime\":77}"})");
    Begin({"--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Guest& guest = Come("patient");
    ASSERT_TRUE(Until([&] { return guest.config != nullptr; }, 60));
    EXPECT_EQ(guest.config->m_TeamDescriptors[0].competitors.size(),
              guest.config->m_TeamDescriptors[1].competitors.size());
    EXPECT_EQ(GamePlayFab::Get<PTD_MasterSettings>()->maxConnectionTime, 77);
}

TEST_F(ServerMatch, EndsWhenTheBackendIsGoneWhilePlayersWait) {
    LogCapture log;
    line->Break("GetAiPlayers", FaultyTransport::Fault::NoLine, 1000);
    Begin({"--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Come("a");
    world.Run(50 * 50);
    EXPECT_FALSE(Loop::IsQuitRequested()) << "it may come back";
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 20));
    EXPECT_TRUE(std::exchange(GameFsmMaster::s_bFailed, false));
}

TEST_F(ServerMatch, KeepsWhatPlayersEarnedUntilTheBackendIsBack) {
    LogCapture log;
    Begin({"--mode", "gm_dogfight", "--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Guest& guest = Come("a");
    ASSERT_TRUE(Until([&] { return guest.config != nullptr; }, 10));
    guest.Send(std::make_shared<NC_ClientReady>("a"));
    ASSERT_TRUE(Until([&] { return guest.start != nullptr; }, 10));
    ASSERT_TRUE(Reaches(MasterState::Match, 10));
    line->Break("EndBattleServer", FaultyTransport::Fault::NoLine, 15);
    master->gameMode()->TriggerEndGame({"Fleet_1", GameMode::c_TimeExpired});
    ASSERT_TRUE(Until([&] { return guest.end != nullptr; }));
    EXPECT_TRUE(Until([&] { return !guest.client->bIsConnected(); }, 15)) << "he need not wait for it";
    ASSERT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 400));
    EXPECT_EQ(line->CountOf("EndBattleServer"), 16);
}

struct PatientHost : MatchHosting { // has no match for its server yet
    bool Initialize() override { return true; }
    bool ProcessReady(int, Callbacks) override { return true; }
};
TEST_F(ServerMatch, WhoComesBackToAServerThatBeganAnewHearsThatHisMatchIsOver) {
    LogCapture log;
    Services::Set<MatchHosting>(std::make_unique<PatientHost>());
    SetOptions({"--port", "0"});
    Scenes::Load("Server_Main");
    world.Run(10);
    master = FindComponent<GameFsmMaster>();
    ASSERT_EQ(master->fsmState(), MasterState::StartingGameSession);
    EXPECT_EQ(Come("lost").answer->m_RejectionReason, NC_ClientAccept::RejectionReason::GameEnded);
    Services::Set<MatchHosting>(std::make_unique<MatchHosting>());
}

TEST_F(ServerMatch, WithoutAHostNobodyGetsIn) {
    LogCapture log;
    Scenes::Load("Server_Main");
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 2));
    EXPECT_LT(Network::server()->serverPort(), 0);
}

} // namespace
} // namespace backend
